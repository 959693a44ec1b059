import type { PageProps } from '@/frame/BasePage';
import { StockList } from './StockList';
import { STOCK_OUT } from './ways';

export default class SupplierOutboundList extends StockList {
  constructor(props: PageProps) {
    super(props, STOCK_OUT);
  }
}

import type { PageProps } from '@/pages/BasePage';
import { StockList } from './StockList';
import { STOCK_OUT } from './ways';

export default class SupplierOutboundList extends StockList {
  constructor(props: PageProps) {
    super(props, STOCK_OUT);
  }
}

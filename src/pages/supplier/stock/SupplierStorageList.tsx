import type { PageProps } from '@/frame/BasePage';
import { StockList } from './StockList';
import { STOCK_IN } from './ways';

export default class SupplierStorageList extends StockList {
  constructor(props: PageProps) {
    super(props, STOCK_IN);
  }
}

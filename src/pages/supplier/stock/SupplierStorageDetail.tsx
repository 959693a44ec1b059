import type { PageProps } from '@/pages/BasePage';
import { StockDetail } from './StockDetail';
import { STOCK_IN } from './ways';

export default class SupplierStorageDetail extends StockDetail {
  constructor(props: PageProps) {
    super(props, STOCK_IN);
  }
}

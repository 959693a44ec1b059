import type { PageProps } from '@/pages/BasePage';
import { StockDetail } from './StockDetail';
import { STOCK_OUT } from './ways';

export default class SupplierOutboundDetail extends StockDetail {
  constructor(props: PageProps) {
    super(props, STOCK_OUT);
  }
}

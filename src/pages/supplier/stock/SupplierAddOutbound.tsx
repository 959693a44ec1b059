import type { PageProps } from '@/frame/BasePage';
import { StockEditor } from './StockEditor';
import { STOCK_OUT } from './ways';

export default class SupplierAddOutbound extends StockEditor {
  constructor(props: PageProps) {
    super(props, STOCK_OUT);
  }
}

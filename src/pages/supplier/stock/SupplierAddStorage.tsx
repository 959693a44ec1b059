import type { PageProps } from '@/frame/BasePage';
import { StockEditor } from './StockEditor';
import { STOCK_IN } from './ways';

export default class SupplierAddStorage extends StockEditor {
  constructor(props: PageProps) {
    super(props, STOCK_IN);
  }
}

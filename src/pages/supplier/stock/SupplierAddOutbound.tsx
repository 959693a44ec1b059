import { StockEditor } from './StockEditor';
import { STOCK_OUT } from './ways';

export default class SupplierAddOutbound extends StockEditor {
  protected override get way() {
    return STOCK_OUT;
  }
}

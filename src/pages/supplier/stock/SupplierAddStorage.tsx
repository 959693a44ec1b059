import { StockEditor } from './StockEditor';

export default class SupplierAddStorage extends StockEditor {}

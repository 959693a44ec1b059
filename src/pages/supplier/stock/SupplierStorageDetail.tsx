import type { PageProps } from '@/frame/BasePage';
import { DocumentPage } from '@/frame/DocumentPage';
import { stockDetail } from './stockDetail';
import { STOCK_IN } from './ways';

export default class SupplierStorageDetail extends DocumentPage {
  constructor(props: PageProps) {
    super(props, stockDetail(STOCK_IN));
  }
}

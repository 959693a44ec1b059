import type { PageProps } from '@/pages/BasePage';
import { DocumentPage } from '@/pages/DocumentPage';
import { stockDetail } from './stockDetail';
import { STOCK_IN } from './ways';

export default class SupplierStorageDetail extends DocumentPage {
  constructor(props: PageProps) {
    super(props, stockDetail(STOCK_IN));
  }
}

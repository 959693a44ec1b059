import type { PageProps } from '@/pages/BasePage';
import { DocumentPage } from '@/pages/DocumentPage';
import { stockDetail } from './stockDetail';
import { STOCK_OUT } from './ways';

export default class SupplierOutboundDetail extends DocumentPage {
  constructor(props: PageProps) {
    super(props, stockDetail(STOCK_OUT));
  }
}

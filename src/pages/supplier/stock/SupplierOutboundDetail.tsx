import type { PageProps } from '@/frame/BasePage';
import { DocumentPage } from '@/frame/DocumentPage';
import { stockDetail } from './stockDetail';
import { STOCK_OUT } from './ways';

export default class SupplierOutboundDetail extends DocumentPage {
  constructor(props: PageProps) {
    super(props, stockDetail(STOCK_OUT));
  }
}

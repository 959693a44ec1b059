import { stampDate } from '@/core/utils/dates';
import type { PageProps } from '@/frame/BasePage';
import { DasService, type ReturningCustomer } from '@/services/figures/das';
import { DasCustomerPage } from './DasCustomerPage';
import { terminalName } from './terminalName';

export default class SupplierDasVisit extends DasCustomerPage<ReturningCustomer> {
  constructor(props: PageProps) {
    super(props, {
      title: '熟客回头',
      ask: DasService.getVisitPage,
      head: () => '最近有谁访问过',
      facts: ({ views = 0, pageTitle = '', viewTime, terminalId }) => [
        ['访问次数', views],
        ['最后停留页面', pageTitle],
        ['最后访问时间', stampDate(viewTime)],
        ['最后访问终端', terminalName(terminalId)],
      ],
    });
  }
}

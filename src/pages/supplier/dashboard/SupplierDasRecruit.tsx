import { calcDistDays, stampDate } from '@/core/utils/dates';
import type { PageProps } from '@/frame/BasePage';
import { DasService, type NewCustomer } from '@/services/figures/das';
import { DasCustomerPage } from './DasCustomerPage';

export default class SupplierDasRecruit extends DasCustomerPage<NewCustomer> {
  constructor(props: PageProps) {
    super(props, {
      title: '新客到店',
      ask: DasService.getRecruitPage,
      head: (count) => `最近有${count}位新客户`,
      facts: ({ addTime }) => [
        ['注册时间', stampDate(addTime)],
        ['距今注册天数', stampDate(addTime) && `${calcDistDays(addTime)}天`],
      ],
    });
  }
}

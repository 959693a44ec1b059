import type { PageProps } from '@/frame/BasePage';
import { GroupOrderPage } from './GroupOrderPage';

const tabs = [
  { key: 0, name: '全部' },
  { key: 1, name: '待付款' },
  { key: 5, name: '已作废' },
  { key: 3, name: '交易成功' },
];

export default class Presale extends GroupOrderPage {
  constructor(props: PageProps) {
    super(props, { flag: 2, word: '预售', tabs });
  }
}

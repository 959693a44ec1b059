import type { PageProps } from '@/frame/BasePage';
import { GroupOrderPage } from './GroupOrderPage';

const tabs = [
  { key: 0, name: '全部' },
  { key: 1, name: '待付定金' },
  { key: 2, name: '已付定金' },
  { key: 3, name: '拼团成功' },
  { key: 4, name: '拼团失败' },
  { key: 5, name: '已作废' },
];

export default class Group extends GroupOrderPage {
  constructor(props: PageProps) {
    super(props, { flag: 1, word: '拼团', tabs });
  }
}

import { View } from 'react-native';
import { CustomerList } from '@/components/customers/customerList';
import type { PageProps } from '@/frame/BasePage';
import { pageStyles } from '@/kit/pageStyles';
import { amountText } from '@/models/goods/prices';
import { customerMenu } from './menus';
import { SupplierTabHeader } from './SupplierTabHeader';
import { TabDeskPage, tabState } from './TabDeskPage';

/** The customer tab: who waits for a visit, who owes, who is new. */
export default class SupplierStoreMain extends TabDeskPage {
  protected override identity = 'customer';
  protected override countsOrders = false;

  constructor(props: PageProps) {
    super(props);
    this.state = tabState();
  }

  override _render() {
    const { desk } = this.state;
    const { figures } = desk;
    const code = 'YD_M_KH';
    const counts = this.renderFigures([
      [
        {
          name: '超期未跟进的客户',
          value: figures && (figures.OverVisitFrequencyCount ?? 0),
          code,
          link: ['SupplierStoreList', { pageType: CustomerList.all, followUp: 'over' }],
        },
        {
          name: '客户应收金额',
          value: figures && amountText(figures.NoPayAmount),
          code,
          link: ['SupplierStoreList', { pageType: CustomerList.toCollect }],
        },
      ],
      [
        {
          name: '未拜访的客户',
          value: figures && (figures.NeverVisitedCount ?? 0),
          code,
          link: ['SupplierStoreList', { pageType: CustomerList.all, followUp: 'never' }],
        },
        {
          name: '本月新增客户',
          value: figures && (figures.MonthStoreCount ?? 0),
          code,
          link: ['SupplierStoreList', { pageType: CustomerList.all, currentType: 'month' }],
        },
      ],
    ]);
    return (
      <View style={pageStyles.flex1}>
        <SupplierTabHeader />
        {this.renderSections(counts, [{ title: '客户', itemSource: customerMenu(desk) }])}
      </View>
    );
  }
}

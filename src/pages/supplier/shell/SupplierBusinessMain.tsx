import { View } from 'react-native';
import { CustomerList } from '@/components/customers/customerList';
import type { PageProps } from '@/frame/BasePage';
import { pageStyles } from '@/kit/pageStyles';
import { amountText } from '@/models/goods/prices';
import { businessMenu, depotMenu, orderMenu, performanceMenu, serviceMenu } from './menus';
import { SupplierTabHeader } from './SupplierTabHeader';
import { TabDeskPage, tabState } from './TabDeskPage';

/** The business tab: today's orders and the way to the work with them. */
export default class SupplierBusinessMain extends TabDeskPage {
  protected override identity = 'main';

  constructor(props: PageProps) {
    super(props);
    this.state = tabState();
  }

  override _render() {
    const { desk } = this.state;
    const { figures } = desk;
    const today = this.renderFigures([
      [
        {
          name: '今日下单金额',
          value: figures && amountText(figures.TodayOrderAmount),
          code: 'YD_M_OV',
          link: ['SupplierOrderList'],
        },
        {
          name: '今日下单客户',
          value: figures && (figures.TodayUserCount ?? 0),
          code: 'YD_M_KH',
          link: ['SupplierStoreList', { pageType: CustomerList.ordered, currentType: 'todayorder' }],
        },
      ],
    ]);
    return (
      <View style={pageStyles.flex1}>
        <SupplierTabHeader />
        {this.renderSections(today, [
          this.orderSection(orderMenu(desk, '待付款')),
          { title: '业务', itemSource: businessMenu(desk) },
          { title: '商品与库存', columns: 3, itemSource: depotMenu(desk) },
          { title: '经营', itemSource: serviceMenu(desk) },
          { title: '业绩', itemSource: performanceMenu(desk) },
        ])}
      </View>
    );
  }
}

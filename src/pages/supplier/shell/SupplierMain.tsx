import { StyleSheet, View } from 'react-native';
import { CustomerList } from '@/components/customers/customerList';
import { user } from '@/core/context/account';
import type { CoreConfig } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import { GlobalContext } from '@/core/GlobalContext';
import { statusBarHeight } from '@/core/utils/device';
import type { PageProps } from '@/frame/BasePage';
import { HeadIcon, MessagesIcon } from '@/kit/bars/HeadIcon';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { AuthorizeService } from '@/services/account/authorize';
import { DeskPage } from './DeskPage';
import { emptyDesk } from './desk';
import { analysisMenu, depotMenu, orderMenu, workMenu } from './menus';
import { checkSite } from './siteCheck';

interface Info {
  company: string;
  name: string;
  account: string;
}

interface State {
  info: Info;
  hasNew: boolean;
}

const ofLogin = (company: string): Info => {
  const { ManagerName = '', UserName = '' } = user.manager;
  return { company, name: ManagerName, account: UserName };
};

/** The management centre: what came in today, what waits, and the way to all work. */
export default class SupplierMain extends DeskPage<State> {
  constructor(props: PageProps) {
    super(props);
    this.state = {
      showTitleBar: false,
      statusBarStyle: 'light-content',
      desk: emptyDesk(),
      refreshing: false,
      info: ofLogin(AuthorizeService.getEntity().name ?? ''),
      hasNew: false,
    };
  }

  override _componentDidMount() {
    this.onReturn();
    this.start();
  }

  private start() {
    this.initInfo();
    this.initialize(true);
    checkSite((dutyType) => dutyType !== 1);
    GlobalContext.getHasNewMessage();
  }

  private initInfo = () => {
    const taken = this.latest('info', ({ SiteName = '' }: CoreConfig, ok: boolean) => {
      if (ok) this.setState({ info: ofLogin(SiteName) });
    });
    this.withSettings(taken, true);
  };

  override account_login_refresh() {
    if (!user.isStaff()) return;
    this.setState({ desk: emptyDesk(), hasNew: false });
    this.start();
  }

  override parseCommander([command, told]: Command) {
    if (command === 'app_has_newmessage') this.setState({ hasNew: told.hasMessage });
    else if (command === 'refresh_order_count') this.refresh();
    else if (command === 'supplier_account_update') this.initInfo();
  }

  private renderHeader() {
    const { info, hasNew } = this.state;
    return (
      <View style={styles.header}>
        <View style={pageStyles.flex1}>
          <Label type="white" size="xl" bold role="heading" numberOfLines={2} text={info.company} />
          <Label type="white" size="sm" text={[info.name, info.account].filter(Boolean).join('  ')} />
        </View>
        <HeadIcon icon="icon_set" name="设置" link={['SupplierSetting']} />
        <MessagesIcon hasNew={hasNew} />
      </View>
    );
  }

  override _render() {
    const { desk } = this.state;
    const { figures } = desk;
    const customers = { code: 'YD_M_KH' };
    const today = this.renderFigures([
      [
        {
          name: '今日下单金额',
          value: figures && amountText(figures.TodayOrderAmount),
          code: 'YD_M_OV',
          link: ['SupplierOrderList', { isToday: true }],
        },
        {
          name: '待收款金额',
          value: figures && amountText(figures.NoPayAmount),
          ...customers,
          link: ['SupplierStoreList', { pageType: CustomerList.toCollect }],
        },
      ],
      [
        {
          name: '今日下单客户',
          value: figures && (figures.TodayUserCount ?? 0),
          ...customers,
          link: ['SupplierStoreList', { pageType: CustomerList.all, currentType: 'todayorder' }],
        },
        {
          name: '本月新增客户',
          value: figures && (figures.MonthStoreCount ?? 0),
          ...customers,
          link: ['SupplierStoreList', { pageType: CustomerList.all, currentType: 'month' }],
        },
        {
          name: '待送货客户',
          value: figures && (figures.SendUserCount ?? 0),
          code: 'YD_M_SH',
          link: ['SupplierStoreList', { pageType: CustomerList.toDeliver }],
        },
      ],
    ]);
    return (
      <View style={pageStyles.flex1}>
        {this.renderHeader()}
        {this.renderSections(<UnderHead>{today}</UnderHead>, [
          this.orderSection(orderMenu(desk)),
          { title: '便捷工作', itemSource: workMenu(desk) },
          { title: '商品与库存', columns: 3, itemSource: depotMenu(desk) },
          { title: '经营分析', itemSource: analysisMenu(desk) },
        ])}
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      gap: 22,
      padding: 20,
      paddingTop: 20 + statusBarHeight(),
      paddingBottom: 21,
      // Leaves no line between it and the strip below.
      marginBottom: -1,
      backgroundColor: theme.primaryColor,
    },
  }),
);

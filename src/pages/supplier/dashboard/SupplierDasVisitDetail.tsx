import { StyleSheet, View } from 'react-native';
import { Block } from '@/components/figures/Block';
import { FigureGrid } from '@/components/figures/FigureGrid';
import { tellingWhy } from '@/core/feedback';
import { calcDistDays, stampDate } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { lineBelow, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { type CustomerFigures, DasService, type ViewedPage } from '@/services/figures/das';
import { CustomerName } from './CustomerCard';
import type { SupplierDasVisitDetailCustomer } from './routes';
import { terminalName } from './terminalName';

type Category = 'day' | 'product' | 'other';

const tabs: { key: Category; name: string }[] = [
  { key: 'day', name: '当天访问' },
  { key: 'product', name: '商品访问统计' },
  { key: 'other', name: '其它' },
];

interface State extends FrameState {
  /** Not known before the day's visits have come. */
  todayViews?: number;
}

/** How one customer uses the mall. */
export default class SupplierDasVisitDetail extends BasePage<State> {
  private customer = this.getNavigationParams<SupplierDasVisitDetailCustomer>();
  private lists = this.tabbedLists<ViewedPage, null, Category>({
    tab: 'day',
    query: null,
    load: (type, _, pageIndex, pageSize, answer) =>
      DasService.getCustomerVisited(
        { userId: this.userId(), type, pageIndex, pageSize },
        tellingWhy((...reply) => {
          if (reply[0] && type === 'day' && this.alive) this.setState({ todayViews: reply[1].views });
          answer(...reply);
        }),
      ),
  });

  override state: State = { pageTitle: '客户访问详情' };
  private figures = this.askedFigures<CustomerFigures>((done) => DasService.getVisitDetail(this.userId(), done));

  private userId = () => Number(this.customer.userId) || 0;

  override _componentDidMount() {
    this.onNewDay(() => {
      this.setState({ todayViews: undefined });
      this.lists.refresh();
    });
    this.figures.load();
    this.lists.show('day');
  }

  private renderPage = ({ item }: { item: ViewedPage }) => (
    <View style={styles.row}>
      <View style={pageStyles.line}>
        <Label style={pageStyles.flex1} text={item.pageTitle || '未知页面'} />
        <Label number text={`${item.views ?? 0}次`} />
      </View>
      {this.lists.tab === 'product' && item.detailText ? (
        <Label type="gray" size="sm" text={`商品名称：${item.detailText}`} />
      ) : null}
      <View style={pageStyles.line}>
        <Label type="gray" size="xs" style={pageStyles.flex1} text={`访问终端：${terminalName(item.terminalId)}`} />
        <Label type="lightgray" size="xs" number text={stampDate(item.lastViewTime)} />
      </View>
    </View>
  );

  override _render() {
    const { todayViews } = this.state;
    const { name, Name, code, Code, tel, Tel } = this.customer;
    return (
      <View style={pageStyles.flex1}>
        <Card style={styles.head}>
          {name || Name ? (
            <View style={styles.name}>
              <CustomerName name={name || Name} code={code || Code} tel={tel || Tel} />
            </View>
          ) : null}
          <Block of={this.figures} height={150}>
            {({ registerTime, payables, orders = 0, orderTime }) => (
              <>
                <FigureGrid
                  figures={[
                    { name: '距今未下单天数', text: orderTime ? Math.max(0, calcDistDays(orderTime)) : 0, unit: '天' },
                    { name: '当天访问次数', text: todayViews ?? '-', unit: todayViews === undefined ? '' : '次' },
                  ]}
                />
                <Facts>
                  <Fact name="下单金额" value={amountText(payables)} />
                  <Fact name="订单数量" value={orders} />
                  <Fact name="注册时间" value={stampDate(registerTime, 'yyyy-MM-dd HH:mm')} />
                  <Fact name="最后下单" value={stampDate(orderTime, 'yyyy-MM-dd HH:mm')} />
                </Facts>
              </>
            )}
          </Block>
        </Card>
        <TabbedListView
          lists={this.lists}
          tabs={tabs}
          keyExtractor={(_, at) => String(at)}
          emptyText="暂无访问记录"
          renderItem={this.renderPage}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: { margin: theme.cardGap },
  name: { padding: theme.cardPadding, paddingBottom: 4 },
  row: { ...lineBelow, gap: 4, padding: theme.cardPadding, backgroundColor: theme.cardColor },
});

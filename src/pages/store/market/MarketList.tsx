import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Label, Run } from '@/kit/Label';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { type MarketModel, toMarketModels } from '@/models/marketing/markets';
import { MarketActivityService } from '@/services/marketing/market';
import { ActivityRow, afterCountdown, Stage } from './ActivityRow';

interface Query {
  /** 1 group buys, 2 presales. */
  flag: number;
  fkWay: number;
}

const RUNNING = 1;
const COMING = 0;
const tabs = [
  { key: RUNNING, name: '正在进行' },
  { key: COMING, name: '即将开始' },
];

/** The group buys, or the presales, that run or begin soon. */
export default class MarketList extends BasePage {
  private lists = this.tabbedLists<MarketModel, Query, number>({
    tab: RUNNING,
    elseTab: COMING,
    // What begins and ends moves from one tab to the other.
    alwaysFresh: true,
    query: this.query(),
    load: (groupStatus, query, pageIndex, pageSize, answer) =>
      MarketActivityService.getMarketListPage(
        pageIndex,
        pageSize,
        { ...query, groupStatus, buyerId: user.fkId },
        (ok, page) =>
          ok
            ? answer(true, { rows: toMarketModels(query.flag, page?.Data), total: page?.TotalCount ?? 0 })
            : answer(false, page),
      ),
  });

  private query(): Query {
    const { groupType, fkWay } = this.getNavigationParams<'MarketList'>();
    return { flag: Number(groupType) === 2 ? 2 : 1, fkWay: Number(fkWay) === 1 ? 1 : 2 };
  }

  private isPresale = () => this.query().flag === 2;
  private title = () => (this.isPresale() ? '预售' : '拼团');

  override state: FrameState = {
    pageTitle: this.title(),
    menuLeftIcon: isOff(this.getNavigationParams<'MarketList'>().showBack) ? '' : undefined,
  };

  override _componentDidMount() {
    this.withSettings();
    this.lists.show(RUNNING);
    this.pageVisit(this.isPresale() ? 'PresellList' : 'GroupList');
  }

  private open({ FKId: sellerId, productId, id: discountId }: MarketModel) {
    const discountType = this.isPresale() ? 2 : 1;
    NavigateHelper.navigate('ProductDetail', { sellerId, productId, discountType, discountId });
    // The route's name is spelt like this.
    this.pageVisit(this.isPresale() ? 'PresellDeail' : 'GroupDetail');
  }

  private renderRow = ({ item: row }: { item: MarketModel }) => {
    const { showType } = row;
    const [action, done, begins] = this.isPresale() ? ['去抢购', '已售', '开售'] : ['去拼团', '已拼', '开团'];
    return (
      <ActivityRow
        row={row}
        priceDigits={wholesale.coreConfig.PriceDigits}
        hasTime={false}
        action={action}
        onOpen={showType < Stage.soldOut ? () => this.open(row) : undefined}
        onEnd={() => this.lists.edit((rows) => rows.map((one) => (one.id === row.id ? afterCountdown(one) : one)))}
      >
        {showType === Stage.coming ? (
          <Label type="success" size="xs" number text={formatDateTime(row.beginTime, 'MM月dd日 HH:mm') + begins} />
        ) : (
          <Label type="gray" size="xs" number>
            {done}
            <Run type="default">{row.actualQuantity}</Run>
            {row.unit}
          </Label>
        )}
      </ActivityRow>
    );
  };

  override _render() {
    return (
      <TabbedListView
        lists={this.lists}
        tabs={tabs}
        emptyText={`暂无${this.title()}活动`}
        renderItem={this.renderRow}
      />
    );
  }
}

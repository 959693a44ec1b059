import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { DayRows } from '@/kit/fields/DayRows';
import { PullPicker } from '@/kit/fields/pickers';
import { ListRow } from '@/kit/lists/ListRow';
import { CustomerRow, FilterPage, NO_COMMISSION_FILTER } from './FilterPage';
import type { ClerkAradFilterValue } from './routes';

interface State extends FrameState {
  filter: ClerkAradFilterValue;
}

/** By the server's numbers. */
const KINDS = ['管理提成', '销售提成'];

/** What the commissions are narrowed by. */
export default class ClerkAradFilter extends BasePage<State> {
  constructor(props: PageProps) {
    super(props);
    const { callback: _, ...given } = this.getNavigationParams<'ClerkAradFilter'>();
    this.state = { pageTitle: '筛选', filter: { ...NO_COMMISSION_FILTER, ...given } };
  }

  private set = (part: Partial<ClerkAradFilterValue>) =>
    this.setState(({ filter }) => ({ filter: { ...filter, ...part } }));

  private confirmSearch = () => {
    if (!this.isOnTop()) return;
    this.onNavigationCallBack(this.state.filter);
    this.goToBack();
  };

  override _render() {
    const { filter } = this.state;
    const chooseKind = () =>
      PullPicker.show('选择提成类型', KINDS, filter.royaltyType, (_, royaltyType) => this.set({ royaltyType }));
    return (
      <FilterPage onReset={() => this.set(NO_COMMISSION_FILTER)} onConfirm={this.confirmSearch}>
        <Card>
          <CustomerRow title="客户" filter={filter} set={this.set} />
          <ListRow title="提成类型" detail={KINDS[filter.royaltyType]} placeholder="请选择" onPress={chooseKind} />
          <DayRows title="提成" filter={filter} set={this.set} />
        </Card>
      </FilterPage>
    );
  }
}

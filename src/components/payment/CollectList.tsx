import { View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { wholesale } from '@/core/context/wholesale';
import type { PageAnswer } from '@/core/flow/pagedList';
import { onWake } from '@/core/life/wake';
import { SearchBar } from '@/kit/fields/SearchBar';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { ChosenDues, type Due } from '@/models/payment/dues';
import { collect } from '@/services/payment/collecting';
import { DueRow, type DueRowProps } from './DueRow';
import { DuesBar } from './DuesBar';

interface CollectListProps<T> {
  customer?: string;
  /** Which of the customer's documents are listed. */
  note?: string;
  load: (query: { keyword: string; pageIndex: number; pageSize: number }, answer: PageAnswer<T>) => void;
  /** A row's id and what is open; without a due it can't be chosen. */
  read: (row: T) => { id: number; due?: Partial<Due> };
  show: (row: T) => Pick<DueRowProps<T>, 'title' | 'note' | 'mark' | 'name' | 'open'>;
  placeholder: string;
  emptyText: string;
  button: string;
  payTypeId: number;
  /** Money may have come in. */
  paid: () => void;
  /** The cashier opens only over the page that asked for it. */
  isOnTop: () => boolean;
}

/** What a customer owes; whoever may collect takes any of it with one payment. */
export class CollectList<T> extends Part<CollectListProps<T>> {
  private chosen = new ChosenDues<T>((row) => this.props.read(row));
  private list = this.pagedList<T, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      this.props.load({ keyword, pageIndex, pageSize }, this.chosen.renewing(answer, pageIndex === 1 && !keyword)),
  });
  private isAtCashier = false;
  private paying = this.writeAction();

  override componentDidMount() {
    this.refresh();
    this.ends.push(onWake(this.list.wake));
  }

  override componentWillUnmount() {
    super.componentWillUnmount();
    this.tell();
  }

  refresh = (): void => {
    this.tell();
    if (this.alive) this.list.refresh();
  };

  /** The cashier does not say what came of it, and may lead back past this list. */
  private tell() {
    if (this.isAtCashier) this.props.paid();
    this.isAtCashier = false;
  }

  private collect = () => {
    const { ids } = this.chosen;
    const { customer, payTypeId, isOnTop } = this.props;
    const refresh = () => {
      this.chosen.drop(ids);
      this.tell();
    };
    this.paying.run((end) =>
      collect(
        { orderIds: ids.join(','), customer, payTypeId, mergePayType: 3, refresh, isWanted: isOnTop },
        (isOpen) => {
          end(false);
          this.isAtCashier = isOpen;
          // Some may have been paid elsewhere.
          if (isOpen || !ids.length || !this.alive) return;
          this.chosen.doubt(this.list, this.redraw);
        },
      ),
    );
  };

  override render() {
    const { customer, note, show, placeholder, emptyText, button } = this.props;
    return (
      // While it is being paid, nothing else can be ticked.
      <View style={pageStyles.flex1} pointerEvents={this.paying.running ? 'none' : 'auto'}>
        <CustomerLine name={customer} note={note} />
        <SearchBar placeholder={placeholder} onPress={(text) => this.list.refresh(text.trim())} />
        <RefreshListView
          list={this.list}
          shape="rows"
          emptyText={this.list.query ? '没有符合条件的单据' : emptyText}
          renderItem={({ item }) => <DueRow chosen={this.chosen} row={item} {...show(item)} changed={this.redraw} />}
        />
        {wholesale.canOperate('XS_DD_SK') ? (
          <DuesBar
            chosen={this.chosen}
            list={this.list}
            name="合计"
            unit="单"
            button={this.paying.running ? '提交中...' : button}
            isBusy={this.paying.busy}
            changed={this.redraw}
            pay={this.collect}
          />
        ) : null}
      </View>
    );
  }
}

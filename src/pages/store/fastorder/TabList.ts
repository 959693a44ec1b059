import { type Command, onCommander } from '@/core/events';
import { type ListDone, ListStatus, type PageAnswer } from '@/core/flow/pagedList';
import { onNewDay } from '@/core/life/newDay';
import { Part } from '@/kit/Part';

export interface TabListProps {
  /** Another number each time a tab is chosen: one that is left is not drawn again to hear of it. */
  visit: number;
  isShown: () => boolean;
  /** The user pulls the list down: the settings may have changed too. */
  onPull: () => void;
}

/** A list that loads when its tab is first chosen, and again whenever it is shown without rows. It draws itself alone. */
export abstract class TabList<T, P extends TabListProps = TabListProps> extends Part<P> {
  /** A new one empties the list when it loads. */
  private round = 0;
  protected list = this.pagedList<T, number>({
    query: 0,
    load: (_, pageIndex, pageSize, answer) => this.ask(pageIndex, pageSize, answer),
  });

  protected abstract ask(pageIndex: number, pageSize: number, answer: PageAnswer<T>): void;

  /** Commands of the app-wide channel. */
  protected hear(_command: Command): void {}

  override componentDidMount() {
    this.ends.push(
      onCommander((command) => {
        // The page goes back to its first tab: whoever comes next is asked for his own rows.
        if (command[0] === 'account_login_refresh') this.clear();
        else this.hear(command);
      }),
      // Each day has prices and offers of its own.
      onNewDay(() => this.empty()),
    );
    this.loadOnce();
  }

  override componentDidUpdate({ visit }: P) {
    if (this.props.visit !== visit) this.loadOnce();
  }

  private clear() {
    this.list.close();
    this.list.edit(() => []);
  }

  private loadAnew() {
    this.round += 1;
    this.list.refresh(this.round);
  }

  private loadOnce() {
    const { rows, refreshStatus } = this.list.state;
    if (!rows.length && refreshStatus !== ListStatus.loading) this.loadAnew();
  }

  /** The rows no longer hold. Those that are shown load again at once, others when their tab is chosen. */
  protected empty() {
    this.clear();
    if (this.props.isShown()) this.loadAnew();
  }

  protected loadPage = (isReload: boolean, isHeader?: boolean, done?: (result: ListDone) => void) => {
    if (isHeader) this.props.onPull();
    this.list.loadPage(isReload, isHeader, done);
  };

  /** What a refresh list takes besides how its rows look. */
  protected listProps() {
    return { list: this.list, loadPage: this.loadPage };
  }
}

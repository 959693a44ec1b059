import { ifReadable } from '@/components/orders/orderSteps';
import { type Data, type Done, reasonOf } from '@/core/answer';
import { type Command, pushCommander } from '@/core/events';
import { Toast } from '@/kit/overlays/Toast';
import { type DetailOrder, readOrder } from '@/models/orders/detailOrder';
import { BasePage, type FrameState } from './BasePage';

interface State extends FrameState {
  order?: DetailOrder;
  /** Why the last load failed; empty when it did not. */
  lost: string;
}

/** The page of one order, for either side. It reads the order again whenever others may have changed it. */
export abstract class OrderPage extends BasePage<State> {
  protected oddNumber = String(this.getNavigationParams<{ oddNumber: string }>().oddNumber ?? '');
  /** Counts the loads. */
  protected version = 0;

  override state: State = { pageTitle: '订单详情', isShowLoadAnim: true, isLoad: true, lost: '' };

  protected abstract readonly actions: { isBusy(order: DetailOrder): boolean };
  protected abstract ask(done: Done<Data>): void;
  /** Shows the order as it is now. */
  protected abstract take(order: DetailOrder): void;

  override _componentDidMount() {
    this.withSettings(() => this.refresh());
    // A page that was open above this one may have changed the order.
    this.onReturn(this.renew);
    this.onWake(() => ifReadable(this.oddNumber, this.renew));
  }

  /** An action that was started in the list may end after this page has opened. */
  override parseCommander([command]: Command) {
    if (command === 'refresh_order_count' && this.isOnTop()) this.renew();
  }

  /** A running action loads the order itself when it ends. */
  private renew = () => {
    const { order } = this.state;
    if (!order || !this.actions.isBusy(order)) this.refresh();
  };

  override refresh() {
    this.ask(
      this.latest('order', (ok, source) => {
        if (!ok) {
          if (this.state.order) Toast.outdated(source);
          return this.setState({ isLoad: false, lost: reasonOf(source) || '订单加载失败' });
        }
        this.version += 1;
        const order = readOrder(source);
        const { Id, OddNumber, Status, Payables } = order;
        if (!this.state.order) pushCommander('document_read', { Id, OddNumber, Status, Payables });
        this.take(order);
      }),
    );
  }

  /** The order has been deleted. */
  protected deleted = () => {
    this.refreshNavigation();
    if (this.isOnTop()) this.goToBack();
  };
}

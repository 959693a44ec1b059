import { reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { feedback } from '@/core/feedback';
import { NavigateHelper } from '@/core/navigation/navigate';
import { AnnexService, type Logistics, type PickPoint } from '@/services/orders/annex';
import type { AreaAddress } from '@/services/places/address';
import { AreaService } from '@/services/places/area';
import type { Checkout } from './checkout';
import { awaitedAddress, lostAddress, noAddress } from './draft';
import { deliveryDayFault } from './order';

/** Settles where the goods go, who brings them and when. */
export class Place {
  pickHint = '正在获取附近自提点……';

  constructor(readonly checkout: Checkout) {}

  getLogisticsList(done: () => void): void {
    const { fkFlag, fkId, token } = user;
    this.checkout.change({ logisticsFault: undefined });
    this.checkout.insist<Logistics[]>(
      (answer) => AnnexService.getLogisticsList({ fkFlag, fkId, token }, answer),
      (ok, answer) => {
        if (ok) this.checkout.change({ logistics: answer, deliveryId: answer[0]?.Id ?? 0 });
        else this.checkout.change({ logisticsFault: reasonOf(answer) || '加载失败' });
        done();
      },
    );
  }

  /** Loads the default address. The order waits for it, unless another one is chosen or the goods are picked up. */
  getDefaultAddress = (): void => {
    const { checkout } = this;
    const { draft } = checkout;
    if (draft.consignee === awaitedAddress) return;
    checkout.change({ consignee: awaitedAddress });
    checkout.insist<AreaAddress | null>(
      (done) => AreaService.getAddress(draft.buyerId, done),
      (ok, address) => {
        if (draft.consignee !== awaitedAddress) return;
        if (ok && address) {
          draft.usualAddressId = address.id;
          return void this.onCallBackEvent('set', address);
        }
        checkout.change({ consignee: ok ? noAddress : lostAddress });
        if (!ok) feedback.message(address);
      },
    );
  };

  /** What the address list asks ("get") and hands back ("set"); anything else opens it. */
  onCallBackEvent = (kind: string, address?: AreaAddress): Partial<AreaAddress> | undefined => {
    const { checkout } = this;
    const { worker, buyerId, site, consignee } = checkout.draft;
    if (kind === 'get') return consignee;
    if (kind !== 'set') {
      const params = { worker, fkId: buyerId, fkFlag: 1, onCallBackEvent: this.onCallBackEvent };
      NavigateHelper.navigate('AddressList', params);
    } else if (address && checkout.alive) {
      // The first address of a buyer becomes his usual one.
      if (consignee === noAddress) checkout.draft.usualAddressId = address.id;
      checkout.change({ consignee: address });
      checkout.fees.calFreight();
      if (site.AddressAssignDepot) AreaService.deliverTo(address);
    }
    return undefined;
  };

  /** The user is back: a new login knows no area yet, and staff may have served another customer meanwhile. */
  settleArea = (): void => {
    const { worker, buyerId, site, consignee } = this.checkout.draft;
    if (worker) user.serve(buyerId);
    if (site.AddressAssignDepot && consignee.id) AreaService.deliverTo(consignee as AreaAddress);
    // The buyer may have added his first address.
    if (!site.AddressAssignDepot && consignee === noAddress) this.getDefaultAddress();
  };

  setFetched(isFetched: boolean): void {
    const { draft, fees } = this.checkout;
    draft.isFetched = isFetched;
    fees.calFreight();
    if (isFetched && !draft.pickPoint.Id) this.getCurrentLocation();
    if (!isFetched && !draft.consignee.id) this.getDefaultAddress();
  }

  /** Without a position the buyer chooses among all points. */
  private letPick = (): void => {
    this.pickHint = '请选择自提点';
    this.checkout.redraw();
  };

  private getCurrentLocation(): void {
    AreaService.getCurrentLocation(
      ({ latitude, longitude }) => this.getPickPointList(latitude, longitude),
      this.letPick,
    );
  }

  private getPickPointList(latitude: number, longitude: number): void {
    AnnexService.getPickPointPage({ latitude, longitude, pageIndex: 1, pageSize: 1 }, (ok, page) => {
      if (!this.checkout.alive || this.checkout.draft.pickPoint.Id) return;
      if (!ok) {
        feedback.message(page);
        this.letPick();
      } else if (page.rows[0]) this.onSelectPickPoint(page.rows[0]);
      else feedback.message('附近没有可选自提点噢！');
    });
  }

  onSelectPickPoint = (pickPoint: PickPoint): void => this.checkout.change({ pickPoint });

  onClickPickPoint = (): void => {
    const defaultId = this.checkout.draft.pickPoint.Id ?? 0;
    NavigateHelper.navigate('PickPointList', { defaultId, callback: this.onSelectPickPoint });
  };

  onLogisticsChangeEvent = (index: number): void => {
    const { draft, fees } = this.checkout;
    draft.deliveryId = draft.logistics?.[index]?.Id ?? 0;
    fees.calFreight();
  };

  /** The first of them brings the goods until another one is chosen. */
  reloadLogistics = (): void => this.getLogisticsList(() => this.checkout.fees.calFreight());

  onChangeDeliveryTime = (deliveryTime: string): void => {
    const fault = deliveryDayFault(deliveryTime, this.checkout.draft.site.DeliveryDeadLine);
    if (fault) feedback.message(fault, 3);
    // After a refusal too: the field is drawn again and shows the old day.
    this.checkout.change(fault ? {} : { deliveryTime });
  };
}

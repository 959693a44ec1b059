import { reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { feedback } from '@/core/feedback';
import { NavigateHelper } from '@/core/navigation/navigate';
import { AnnexService, type Logistics, type PickPoint } from '@/services/orders/annex';
import type { AreaAddress } from '@/services/places/address';
import { AreaService } from '@/services/places/area';
import type { Desk } from './desk';
import { awaitedAddress, lostAddress, noAddress } from './draft';
import { deliveryDayFault } from './order';

/** Settles where the goods go, who brings them and when. */
export class Place {
  pickHint = '正在获取附近自提点……';

  constructor(readonly desk: Desk) {}

  getLogisticsList(done: () => void): void {
    const { fkFlag, fkId, token } = user;
    this.desk.change({ logisticsFault: undefined });
    this.desk.insist<Logistics[]>(
      (answer) => AnnexService.getLogisticsList({ fkFlag, fkId, token }, answer),
      (ok, answer) => {
        if (ok) this.desk.change({ logistics: answer, deliveryId: answer[0]?.Id ?? 0 });
        else this.desk.change({ logisticsFault: reasonOf(answer) || '加载失败' });
        done();
      },
    );
  }

  /** The order waits for the address, unless another one is chosen meanwhile or the goods are fetched. */
  getDefaultAddress = (): void => {
    const { desk } = this;
    const { draft } = desk;
    if (draft.consignee === awaitedAddress) return;
    desk.change({ consignee: awaitedAddress });
    desk.insist<AreaAddress | null>(
      (done) => AreaService.getAddress(draft.buyerId, done),
      (ok, address) => {
        if (draft.consignee !== awaitedAddress) return;
        if (ok && address) return void this.onCallBackEvent('set', address);
        desk.change({ consignee: ok ? noAddress : lostAddress });
        if (!ok) feedback.message(address);
      },
    );
  };

  /** What the address list asks ("get") and hands back ("set"); anything else opens it. */
  onCallBackEvent = (kind: string, address?: AreaAddress): Partial<AreaAddress> | undefined => {
    const { desk } = this;
    const { worker, buyerId, site, consignee } = desk.draft;
    if (kind === 'get') return consignee;
    if (kind !== 'set') {
      const params = { worker, fkId: buyerId, fkFlag: 1, onCallBackEvent: this.onCallBackEvent };
      NavigateHelper.navigate('AddressList', params);
    } else if (address && desk.alive) {
      desk.change({ consignee: address });
      desk.fees.calFreight();
      if (site.AddressAssignDepot) AreaService.deliverTo(address);
    }
    return undefined;
  };

  switchDeliveryType = (kind: number): void => {
    const { draft, fees } = this.desk;
    draft.deliveryType = kind;
    fees.calFreight();
    if (kind === 1 && !draft.pickPoint.Id) this.getCurrentLocation();
    if (kind === 0 && !draft.consignee.id) this.getDefaultAddress();
  };

  /** Without a position the buyer chooses among all points. */
  private letPick = (): void => {
    this.pickHint = '请选择自提点';
    this.desk.redraw();
  };

  private getCurrentLocation(): void {
    AreaService.getCurrentLocation(
      ({ latitude, longitude }) => this.getPickPointList(latitude, longitude),
      this.letPick,
    );
  }

  private getPickPointList(latitude: number, longitude: number): void {
    AnnexService.getPickPointPage({ latitude, longitude, pageIndex: 1, pageSize: 1 }, (ok, page) => {
      if (!this.desk.alive || this.desk.draft.pickPoint.Id) return;
      if (!ok) {
        feedback.message(page);
        this.letPick();
      } else if (page.rows[0]) this.onSelectPickPoint(page.rows[0]);
      else feedback.message('附近没有可选自提点噢！');
    });
  }

  onSelectPickPoint = (pickPoint: PickPoint): void => this.desk.change({ pickPoint });

  onClickPickPoint = (): void => {
    const defaultId = this.desk.draft.pickPoint.Id ?? 0;
    NavigateHelper.navigate('PickPointList', { defaultId, callback: this.onSelectPickPoint });
  };

  onLogisticsChangeEvent = (index: number): void => {
    const { draft, fees } = this.desk;
    draft.deliveryId = draft.logistics?.[index]?.Id ?? 0;
    fees.calFreight();
  };

  /** The first of them brings the goods until another one is chosen. */
  reloadLogistics = (): void => this.getLogisticsList(() => this.desk.fees.calFreight());

  onChangeDeliveryTime = (deliveryTime: string): void => {
    const fault = deliveryDayFault(deliveryTime, this.desk.draft.site.DeliveryDeadLine);
    if (fault) feedback.message(fault, 3);
    // Drawn again, the field shows the day that holds.
    this.desk.change(fault ? {} : { deliveryTime });
  };
}

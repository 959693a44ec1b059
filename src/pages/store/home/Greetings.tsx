import { type ReactNode, useEffect, useRef } from 'react';
import { Advert } from '@/components/marketing/Advert';
import { GiftShadow } from '@/components/marketing/GiftShadow';
import { type Done, reading } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { onCommander } from '@/core/events';
import { lookFirst } from '@/core/flow/lookFirst';
import { sendOnce } from '@/core/flow/write';
import { GlobalContext } from '@/core/GlobalContext';
import { askLogin, NavigateHelper } from '@/core/navigation/navigate';
import { StorageUtils } from '@/core/storage/storage';
import { getCurrentDate } from '@/core/utils/dates';
import { Toast } from '@/kit/overlays/Toast';
import { Part } from '@/kit/Part';
import { onBackKey } from '@/platform/back';
import { CouponService, type GiftPackage } from '@/services/marketing/coupon';
import { type AdvertScreen, PromotionService } from '@/services/marketing/promotion';
import { DecorateService } from '@/services/site/decorate';

const PAUSE = 5000;
const MOST = 3;
const DAY = 86_400_000;

const shownKey = ({ Id }: AdvertScreen) => `adv_${Id}_${getCurrentDate()}`;
const shownToday = (advert: AdvertScreen) => Number(StorageUtils.getItem(shownKey(advert))) || 0;

interface State {
  advertItem?: AdvertScreen;
  /** The gift package on the screen. */
  gift?: GiftPackage;
}

/** What greets a store at home: the site's adverts one after another, then its package of coupons. */
export class Greetings extends Part<object, State> {
  override state: State = {};
  private advertScreens: AdvertScreen[] = [];
  private currentAdvertIndex = -1;
  private showAdvertIsEnd = false;
  private advertTimer?: ReturnType<typeof setTimeout>;
  private showGift?: GiftPackage;
  private receiving = this.writeAction();

  override componentDidMount() {
    this.ends.push(onCommander(([command]) => command === 'account_login_refresh' && this.loadAdvertScreen()));
    this.loadAdvertScreen();
  }

  override componentWillUnmount() {
    super.componentWillUnmount();
    clearTimeout(this.advertTimer);
  }

  // ---- adverts

  private loadAdvertScreen() {
    this.showGift = undefined;
    PromotionService.getAdvertScreen(
      this.latest('adverts', (ok, adverts) => {
        if (ok) {
          this.advertScreens = adverts;
          this.showAdvertScreen();
        } else this.showAdvertIsEnd = true;
        this.loadGifts();
      }),
    );
  }

  private showAdvertScreen = () => {
    clearTimeout(this.advertTimer);
    const next = this.advertScreens.findIndex(
      (advert, place) => place > this.currentAdvertIndex && advert.AdvertPic && shownToday(advert) < MOST,
    );
    const advertItem = this.advertScreens[next];
    this.setState({ advertItem });
    this.showAdvertIsEnd = !advertItem;
    if (!advertItem) return this.showGifts();
    this.currentAdvertIndex = next;
    StorageUtils.setItem(shownKey(advertItem), shownToday(advertItem) + 1, DAY);
    PromotionService.updateAdvertScreen(1, advertItem.Id);
  };

  private onCloseAdvert = () => {
    this.setState({ advertItem: undefined });
    clearTimeout(this.advertTimer);
    this.advertTimer = setTimeout(this.showAdvertScreen, PAUSE);
  };

  private onClickAdvert = ({ Id, Link }: AdvertScreen) => {
    DecorateService.linkTo(Link);
    PromotionService.updateAdvertScreen(2, Id);
    this.onCloseAdvert();
  };

  // ---- the gift package

  /** Offers the package without waiting for the adverts. */
  offerGift() {
    this.showAdvertIsEnd = true;
    this.loadGifts();
  }

  private loadGifts() {
    CouponService.getGift(
      this.latest('gift', (ok, gift) => {
        if (!ok || !gift) return;
        this.showGift = gift;
        this.showGifts();
      }),
    );
  }

  private showGifts() {
    const gift = this.showGift;
    if (!this.showAdvertIsEnd || this.state.gift || !gift?.id || !gift.items.length) return;
    if (!GlobalContext.gifts.show(user.fkFlag, user.fkId, gift.id)) return;
    this.setState({ gift });
    CouponService.totalGift(1, gift.id);
  }

  private onClickClose = () => this.alive && this.setState({ gift: undefined });

  private onClickReceive = ({ id }: GiftPackage) => {
    if (!flags.isLogin) {
      return void Toast.message('请先登录，再领取！', 1, () => {
        this.onClickClose();
        askLogin();
      });
    }
    // One that has been taken is offered no more.
    const isTaken = (done: Done<true | null>) =>
      CouponService.getGift(reading((gift) => gift?.id !== id || null, done));
    const received = lookFirst<object, unknown>({ name: `gift ${id}`, find: (_, told) => isTaken(told) });
    const receive = (done: Done<unknown>) => {
      CouponService.totalGift(2, id);
      received.write({}, (sent) => CouponService.receiveGift(id, sent), done);
    };
    sendOnce(this.receiving, receive, {
      success: '恭喜您，领取成功！',
      again: true,
      over: (ok, _) =>
        ok ? this.onClickClose() : isTaken((isKnown, taken) => isKnown && taken && this.onClickClose()),
    });
  };

  override render() {
    const { advertItem, gift } = this.state;
    if (advertItem) {
      return (
        <Closing key={advertItem.Id} close={this.onCloseAdvert}>
          <Advert
            source={ApiConfig.imgDomain + advertItem.AdvertPic}
            onClickAdvert={() => this.onClickAdvert(advertItem)}
            onCloseShadow={this.onCloseAdvert}
          />
        </Closing>
      );
    }
    if (!gift) return null;
    return (
      <Closing close={this.onClickClose}>
        <GiftShadow
          title={gift.title}
          dataSource={gift.items}
          onClickReceive={() => this.onClickReceive(gift)}
          onClickClose={this.onClickClose}
        />
      </Closing>
    );
  }
}

/** The back key closes what stands over the page. */
function Closing({ close, children }: { close: () => void; children: ReactNode }) {
  const last = useRef(close);
  last.current = close;
  useEffect(
    () =>
      onBackKey(() => {
        const isOnTop = NavigateHelper.currently() === 'Home';
        if (isOnTop) last.current();
        return isOnTop;
      }),
    [],
  );
  return children;
}

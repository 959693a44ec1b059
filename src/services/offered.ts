import { type Data, type Done, reading } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { configState, type StartPicture } from '@/core/config/state';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { call, callCheck, callList, callNumber, callOptional, callText } from '@/core/http/http';
import { toFloat } from '@/core/utils/numbers';
import { cdata, toXml } from '@/core/utils/xml';
import { type CartSeller, cart } from '@/models/cart';
import type { ServerProduct, ServerSeller } from '@/models/cart/records';
import { managerToken, partyFields, siteFields, userToken } from './identity';
import type { PhotoOrder } from './orders/placing';
import type { CheckInRule } from './payment/integral';
import { PaymentService } from './payment/payment';
import { ending } from './refusals';

/*
 * Operations of the server that are offered to pages still to come: no page of this app calls them. What pages do call
 * stands in the folders of this one.
 */

const GET = { method: 'GET' } as const;
const V2 = { version: '2.0' } as const;
const managerFields = () => ({ ...partyFields(), Token: managerToken(), UserId: user.manager.ManagerId });

// The site

export function getStartupPicture(done: Done<StartPicture[]>): void {
  const terminalId = configState.appConfig.app_terminalId;
  callList('annex.app.startup.picture', { terminalId }, done, { url: `${ApiConfig.apiDomain}/route.axd` });
}

/** One group of a party's settings by its name, as the server keeps it. */
export const getRoleConfig = (
  { fkFlag, fkId, group, module }: { fkFlag: number; fkId: number; group: string; module: string },
  done: Done<Data | null>,
): void =>
  callOptional('core.role.config.get', { FKFlag: fkFlag, FKId: fkId, GroupName: group, ModuleKey: module }, done, V2);

export const getProprietorConfig = (group: string, module: string, done: Done<Data | null>): void =>
  callOptional(
    'core.proprietor.config.get',
    { ProprietorId: dns.proprietorId, GroupName: group, ModuleKey: module },
    done,
    V2,
  );

export const getPrivacyAgreement = (done: Done<unknown>): void =>
  callCheck('annex.privacyagreement.get', siteFields(), done, GET);

export const getServiceAgreement = (done: Done<unknown>): void =>
  callCheck('annex.serviceagreement.get', siteFields(), done, GET);

/** How deliveries are charged: 1 unless the site says otherwise. */
export function getFeeMode(done: Done<number>): void {
  const fields = { FKFlag: dns.proprietor, FKId: dns.proprietorId, Token: managerToken() };
  const read = (answer: { FeeMode?: number } | null) => answer?.FeeMode ?? 1;
  callOptional('annex.delivery.getfeemode', fields, reading(read, done));
}

export const getSellerScore = (
  { sellerId, sellerFlag = 2 }: { sellerId: number; sellerFlag?: number },
  done: Done<Data | null>,
): void => callOptional('supplier.comments.score', { FKId: sellerId, FKFlag: sellerFlag }, done);

// The account

interface WeChatAccount {
  Id: number;
}

/** The WeChat accounts bound to the login. */
export const getWeChatAccounts = (done: Done<WeChatAccount[]>): void =>
  callList('store.authbind.list', managerFields(), done);

/** Switches messages to a WeChat account on or off. */
export const switchWeChatMessages = (Id: number, done: Done<unknown>): void =>
  call('store.authbind.SetIsReceiveMsg', { Id, ...managerFields() }, done);

/** The web page of a customer's logistics, which leads back to the app. */
export function getLogisticsPage(customerId: number, done: Done<string>): void {
  const returnUrl = `${dns.h5Domain || ApiConfig.h5Domain}/backApp.html`;
  // Misspelt on the server.
  callText('sync.qct.wlzurl', { CutomerId: customerId, Token: userToken(), ...siteFields(), returnUrl }, done);
}

export const hasCreditAccount = (done: Done<unknown>): void =>
  callCheck('credit.account.exist', { Token: managerToken() }, done);

export const getCheckInRule = (done: Done<CheckInRule[]>): void =>
  callOptional(
    'integral.integralrule.get',
    { FKWay: 2 },
    reading((answer: { CheckinIntegral?: CheckInRule[] } | null) => answer?.CheckinIntegral ?? [], done),
  );

/** Starts a recharge, provided that the server still grants the reward that the user was shown. */
export function rechargeAsShown(amount: number, reward: number, done: Done<string>): void {
  const fields = { FKFlag: user.fkFlag, Amount: amount, ProprietorId: dns.proprietorId };
  callNumber('finance.reward.amount', fields, (ok, granted) => {
    if (!ok) return done(false, granted);
    if (toFloat(granted) !== toFloat(reward)) return done(false, '充值奖励金额发生变化!请重新发起.');
    const recharge = { FKFlag: user.fkFlag, FKId: user.fkId, rechargeAmount: amount, rechargeReward: reward };
    PaymentService.rechargePay(recharge, done);
  });
}

// Cart and orders

/** The buyer's cart as one list of goods, without what promotions hold together: the cart's tree with one rule a seller. */
export function getPlainCart(done: Done<CartSeller[]>): void {
  type PlainSeller = Omit<ServerSeller, 'PromotRules'> & { Products?: ServerProduct[] };
  const ruled = ({ Products, ...seller }: PlainSeller) => ({ ...seller, PromotRules: [{ Products }] });
  const toTree = (sellers: PlainSeller[]) => cart.parseList(sellers.map(ruled)).sources;
  callList('order.cart.list', { UserId: user.fkId }, reading(toTree, done));
}

/** A goods to be put into the cart, in base units. */
export interface CartEntry {
  fkFlag?: number;
  fkId: number;
  productId: number;
  goodsId: number;
  specValue?: string;
  quantity: number;
}

/** Puts several goods into the cart at once and answers with what to say of it. */
export function addToPlainCart(goods: CartEntry[], done: Done<string>): void {
  const Cart = goods.map((one) => ({
    FKFlag: one.fkFlag ?? 2,
    FKId: one.fkId,
    ProductId: one.productId,
    GoodsId: one.goodsId,
    SpecValue: cdata(one.specValue),
    Quantity: one.quantity,
  }));
  call('order.cart.batchadd', { UserId: user.fkId, Carts: toXml({ Cart }) }, ending('加购成功！', '', done));
}

/** Whether the buyer may take part in a group buy or presale: a refusal says why not. */
export function mayJoinGroup(
  group: { SellerFKId: number; GroupId: number; GoodsInfo: string },
  done: Done<null>,
): void {
  const fields = { ...siteFields(), FKWay: dns.fkWay, BuyerFKId: user.fkId, ...group };
  callText('market.groupbuy.canbuy', fields, (ok, why) => (ok && !why ? done(true, null) : done(false, why)));
}

export const getPhotoOrder = (id: number, done: Done<PhotoOrder | null>): void =>
  callOptional('order.takephotos.get', { Id: id, Token: userToken() }, done);

export const deletePhotoOrder = (id: number, done: Done<unknown>): void =>
  call('order.takephotos.delete', { Id: id, Token: userToken() }, done);

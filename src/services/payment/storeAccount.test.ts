import { expect, test } from 'vitest';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { StoreProfileService } from '@/services/account/profile';
import { InteractionService, type NewPost } from '@/services/feed/interaction';
import { CouponService } from '@/services/marketing/coupon';
import { PrizeGameService } from '@/services/marketing/prizeGame';
import { PromotionService } from '@/services/marketing/promotion';
import { rechargeAsShown } from '@/services/offered';
import { ask, withTenant } from '@/services/testTenant';
import type { Logged } from '../../../tenant/control';
import { CreditService } from './credit';
import { IntegralService } from './integral';
import { PaymentService } from './payment';

const { control } = withTenant();
const operations = async () => ((await control('log')) as Logged[]).map((one) => one.operation);

test('a coupon is taken once and then is among the store’s own', async () => {
  const own = async () => (await ask(CouponService.getMyCouponCount))?.UnUsed ?? 0;
  const before = await own();
  const { rows } = await ask(CouponService.getCouponPage, {});
  const fresh = rows.find((one) => one.Id === 3);
  expect(fresh?.PullCount).toBe(1);
  await ask(CouponService.receiveOnline, 3);
  expect(await own()).toBe(before + 1);
  await expect(ask(CouponService.receiveOnline, 3)).rejects.toThrow('您已领取过该优惠券');
});

test('points of the check-in are listed and add up to the balance', async () => {
  const { latestIntegral, isCheckin } = await ask(IntegralService.checkIn);
  expect(isCheckin).toBe(true);
  const { rows } = await ask(IntegralService.getIntegralPage, 1, 99);
  expect(rows[0]?.Integral).toBe(latestIntegral);
  const sum = rows.reduce((total, row) => total + Number(row.Integral), 0);
  expect((await ask(IntegralService.getIntegral))?.Integral).toBe(sum);
  await expect(ask(IntegralService.checkIn)).rejects.toThrow();
});

const tokenOf = async (billId: number) => {
  const repay = await ask(CreditService.loadRepay, { billId });
  return ask(PaymentService.getRecordToken, repay?.PaySign?.replace('data=', ''));
};

test('the newest order of a bill is repaid by itself', async () => {
  const accountId = (await ask(CreditService.getAccount))?.Id ?? 0;
  const [{ Id }] = (await ask(CreditService.getBillPage, { billType: 1 })).rows;
  const open = () => ask(CreditService.getBillOrdersById, Id);
  const [{ PayAmount: amount = 0, OrderId = 0 }, ...older] = await open();
  await ask(CreditService.requestRepay, { amount, accountId, billIds: [Id], orderIds: [OrderId] });
  const { package: prepay } = await ask(PaymentService.requestWxPay, { recordToken: await tokenOf(Id) });
  await fetch(String(prepay).replace('prepay_id=', ''));
  expect(await open()).toEqual(older);
});

test('a repayment holds its bill, and paid from the balance it frees credit', async () => {
  const account = await ask(CreditService.getAccount);
  const bill = async () => (await ask(CreditService.getBillPage, { billType: 1 })).rows[0];
  const before = await bill();
  const repay = { amount: 100, accountId: account?.Id ?? 0, billIds: [before.Id] };
  const asked = await ask(CreditService.requestRepay, repay);
  expect((await bill()).Status).toBe(1);
  await expect(ask(CreditService.requestRepay, repay)).rejects.toThrow('账单正在还款中');
  await ask(CreditService.cancelRepay, asked?.Id ?? 0);
  expect(await bill()).toEqual(before);

  await ask(CreditService.requestRepay, repay);
  const recordToken = await tokenOf(before.Id);
  // Staff have no list of repayments on which they could book a remittance.
  const { Data } = await ask(PaymentService.getPayments, recordToken);
  expect(Data?.map((one) => one.PaymentName)).not.toContain('转账汇款');
  await ask(PaymentService.requestPrePay, { recordToken, passport: '888888' });
  expect(await bill()).toMatchObject({ AccountPaid: (before.AccountPaid ?? 0) + 100, Status: 3 });
  expect((await ask(CreditService.getAccount))?.EnbBalance).toBeCloseTo((account?.EnbBalance ?? 0) + 100);
  const ledger = await ask(PaymentService.getRechargePage, { fkId: user.fkId, fkFlag: 1 });
  expect(ledger.rows[0]).toMatchObject({ depositMoney: -100 });
});

test('a recharge starts only with the reward that the user was shown', async () => {
  await expect(ask(rechargeAsShown, 2100, 60)).rejects.toThrow('充值奖励金额发生变化');
  expect(await ask(rechargeAsShown, 2100, 63.0000001)).toMatch(/./);
});

test('saved shop data join the login, whose site stays', async () => {
  const site = { url: ApiConfig.apiDomain, virtualDir: 'baichuan', softwareVersion: 1 };
  await ask(StoreProfileService.saveSetting, { Tel: { value: '13900000000', validate: 'isnull|mobile' } });
  expect(user.role).toMatchObject({ Name: '林溪便利店', Tel: '13900000000' });
  expect(user.source).toMatchObject(site);
  expect(dns).toMatchObject({ h5Domain: ApiConfig.apiDomain, invitationCode: 'baichuan' });
});

const stored = (idKey: string, imageUrl: string) => ({ idKey, imageUrl, imageUri: { uri: '' }, exist: true });
const post: NewPost = { type: 1, title: 'A & B ]]> <C>', content: '正文', couponIds: '1,2' };

test('a post comes back as it was written, with what it links', async () => {
  const Image = [stored('b', '/b.png'), stored('a', '/a.png')];
  const [{ id: promotId }] = (await ask(PromotionService.allPromotion, { dataType: 1 })).rows;
  const id = await ask(InteractionService.saveInteraction, { ...post, promotId, Image });
  const found = await ask(InteractionService.getInteractionInfo, id);
  expect(found).toMatchObject({
    Title: post.title,
    Image: '/b.png,/a.png',
    Promotions: [{ Id: promotId }],
    Products: [],
  });
  expect(found?.Coupons).toHaveLength(2);
});

test('a post whose pictures or video are not stored is not published', async () => {
  const Image = [{ ...stored('a', 'file:///a.png'), exist: false }];
  const Video = [{ imageUrl: 'file:///v.mp4', coverUri: 'file:///c.png' }];
  for (const files of [{ Image }, { type: 2 as const, Video }]) {
    await expect(ask(InteractionService.saveInteraction, { ...post, ...files })).rejects.toThrow();
  }
  expect(await operations()).not.toContain('market.interaction.save');
});

test('a prize is claimed once, with an address that holds any character', async () => {
  const { rows } = await ask(PrizeGameService.loadList, 1, 20);
  const won = rows.find((one) => !one.AwardStatus)?.Id ?? 0;
  const form = { ContactMan: { value: '王' }, ContactTel: { value: '1' }, ContactAddress: { value: '甲 & 乙 <1>' } };
  await ask(PrizeGameService.submitReceivedAward, form, won);
  expect(await ask(PrizeGameService.getLastInfo)).toMatchObject({ ContactAddress: '甲 & 乙 <1>' });
  await expect(ask(PrizeGameService.submitReceivedAward, form, won)).rejects.toThrow('失败：该奖品已经领取');
});

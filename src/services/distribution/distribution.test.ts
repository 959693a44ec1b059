import { expect, test } from 'vitest';
import { ask, login, loginManager, withTenant } from '@/services/testTenant';
import { DistributionService } from './distribution';

const { control } = withTenant();

test('earned commission can be withdrawn once', async () => {
  const figures = async () => (await ask(DistributionService.getDistributionStatistics))?.WithdrawableAmount ?? 0;
  const before = await figures();
  const [account] = await ask(DistributionService.getDistributionAccountList);
  const wish = { inPoints: false, amount: 100, cashAccountId: account.Id };
  await ask(DistributionService.applyCashOut, wish);
  expect(await figures()).toBeCloseTo(before - 100);
  await expect(ask(DistributionService.applyCashOut, { ...wish, amount: before })).rejects.toThrow('可提现金额');
  const { rows } = await ask(DistributionService.getDistributionCashListPage, { status: 1 });
  expect(rows[0]).toMatchObject({ Amount: 100, Name: '银行卡' });
  const refused = await ask(DistributionService.getDistributionCashListPage, { status: 0 });
  expect(refused.rows.every((row) => row.AuditReason && !row.ConfirmTime)).toBe(true);
});

test('commission is the sum of what each layer of customers brought', async () => {
  const layers = await Promise.all(
    ([1, 2] as const).map((layer) => ask(DistributionService.getSubDistributorPage, { layer })),
  );
  expect(layers.map((one) => one.total)).toEqual(layers[0].counts);
  const rows = layers.flatMap((one) => one.rows);
  const total = (await ask(DistributionService.getDistributionStatistics))?.CumulativeCommission;
  expect(rows.reduce((sum, row) => sum + Number(row.Cash), 0)).toBeCloseTo(Number(total));

  const [{ DistributorId: distributorId, Name }] = rows;
  const through = await ask(DistributionService.getDistributionCommissionPage, { status: 2, distributorId });
  const own = await ask(DistributionService.getDistributionCommissionPage, { status: 2, distributorId: 0 });
  expect(new Set(through.rows.map((row) => row.BuyerName))).toEqual(new Set([Name]));
  expect(own.total).toBeGreaterThan(through.total ?? 0);
});

test('a store that has bought enough applies once to bring others', async () => {
  await login('13800002103', 'laojie888');
  const { ApplyStatus, Consume, Target } = await ask(DistributionService.getDistributorLimit);
  expect([ApplyStatus, Number(Consume) >= Number(Target)]).toEqual([0, true]);
  expect(await ask(DistributionService.applyDistributor, false)).toBe(1);
  await expect(ask(DistributionService.applyDistributor, false)).rejects.toThrow('请勿重复提交');
});

test('staff see whom they have won, and their goal', async () => {
  await loginManager();
  const year = { dateType: 4, dateTime: String(new Date().getFullYear()) } as const;
  const points = await ask(DistributionService.getAddCustomerReport, year);
  const { NewExpandCount } = await ask(DistributionService.getCompletionRatio, year);
  expect(points.reduce((sum, one) => sum + Number(one.CustomCount), 0)).toBe(NewExpandCount);
  expect(await control('unknown')).toEqual([]);
});

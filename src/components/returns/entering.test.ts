import { expect, test } from 'vitest';
import { RetreatService } from '@/services/returns/retreat';
import type { ManualReturn } from '@/services/returns/supplierReturns';
import { ask, loginManager, withTenant } from '@/services/testTenant';
import { returnEntry } from './entering';

const { fault } = withTenant();

test('a return that a colleague has refused while nobody had heard of it can be entered again', async () => {
  await loginManager();
  const xml = '<RetreatItem><GoodsId>10011</GoodsId><Quantity>2</Quantity><Price>40</Price></RetreatItem>';
  const wanted: ManualReturn = { storeId: 102, storeName: '老街坊超市', amount: 80, xml };
  const enter = returnEntry();
  await fault({ operation: 'order.manual.retreat', kind: 'drop', times: 1 });
  await expect(ask(enter, wanted)).rejects.toThrow('暂未收到');
  // It has arrived all the same.
  await ask(RetreatService.submitRetreatApply, wanted);
  const newest = async () => (await ask(RetreatService.getRetreatList, {})).rows[0];
  const { Id } = await newest();
  await ask(RetreatService.rejectApply, { id: Id, remark: '重复' });
  await ask(enter, wanted);
  expect(await newest()).toMatchObject({ Status: 0, RefundAmount: 80 });
});

import { expect, it } from 'vitest';
import { coreDefaults } from '@/core/context/wholesale';
import { newDraft } from './draft';
import { deliveryDayFault, orderTerms, readOutcome } from './order';

it.each([
  ['2026-12-24', '', ''],
  ['2026-12-23', '16:00', ''],
  ['2026-12-23', '9:30', '送货时间只能晚于今天'],
  ['2026-12-23', '', '送货时间只能晚于今天'],
  ['2026-12-22', '16:00', '送货时间不能前于今天'],
])('judges a delivery on %s with the deadline "%s"', (day, deadline, fault) => {
  expect(deliveryDayFault(day, deadline, new Date(2026, 11, 23, 15, 59))).toBe(fault);
});

it.each([
  [undefined, null],
  [{ IsBack: 0 }, null],
  [{ IsBack: 1, Success: 1, Content: { Result: 1, Data: 'pay' } }, [true, { Result: 1, Data: 'pay' }]],
  [{ IsBack: 1, Success: 1, Content: { Result: 0, Error: '库存不足' } }, [false, '订单提交失败！库存不足']],
  [{ IsBack: 1, Success: 1, Content: '' }, [false, '订单提交失败！请稍后再试！']],
  [{ IsBack: 1, Success: 0, Content: '商品已下架' }, [false, '订单提交失败！商品已下架']],
])('reads the outcome %j', (outcome, read) => {
  expect(readOutcome(outcome)).toEqual(read);
});

it('sends no receiver who has not been chosen', () => {
  expect(orderTerms(newDraft(coreDefaults)).Consignee).toEqual({});
});

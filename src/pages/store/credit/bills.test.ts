import { expect, test } from 'vitest';
import { dueOf } from './bills';

test('a bill comes to what was neither given back nor repaid, and its interest', () => {
  const bill = { Id: 1, AccountId: 1, RepayAmount: 100.1, RefundAmount: 30, AccountPaid: 20, ShouldOverdueAmount: 1.5 };
  expect(dueOf(bill)).toEqual({ should: 50.1, interest: 1.5, total: 51.6 });
});

import { expect, test } from 'vitest';
import { pageOfNotice } from './notices';

test.each([
  ['store', 1, 'b2corder', 'OrderDetail'],
  ['supplier', 2, 'supplierorder', 'SupplierOrderDetail'],
  ['supplier', 7, 'retreat', 'SupplierRetreatDetail'],
  ['supplier', 2, 'coupon', undefined],
  // On one phone first a clerk was logged in, then a store.
  ['store', 2, 'supplierorder', undefined],
  ['supplier', 1, 'b2corder', undefined],
] as const)('to a %s a notice for %i about a %s opens %s', (reader, ReceiverFlag, RelateType, page) => {
  const extras = { RelateType, ReceiverFlag, RelateContent: 'B1' };
  expect(pageOfNotice({ extras }, reader)?.[0]).toBe(page);
});

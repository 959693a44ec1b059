import { expect, it } from 'vitest';
import { rowKeys } from './rowKeys';
import { sectionRows } from './sectionRows';

it('gives a row that the server repeats a key of its own', () => {
  expect(rowKeys([7, 8, 7, 7], String)).toEqual(['7', '8', '7+1', '7+2']);
  expect(rowKeys([{ Id: 5 }, { id: 6 }, 'a', { Id: 5 }])).toEqual(['5', '6', '2', '5+1']);
});

it('runs sections together and finds their heads', () => {
  const sections = [{ data: ['a', 'b'] }, { data: [] }, { data: ['a'] }];
  const { rows, headers } = sectionRows(sections, { hasHeader: true, hasFooter: false, keyExtractor: String });
  expect(rows.map((row) => row.key)).toEqual(['0:header', '0:a', '0:b', '1:header', '2:header', '2:a']);
  expect(headers).toEqual([0, 3, 4]);
});

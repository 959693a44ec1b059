import { expect, test } from 'vitest';
import { picture } from './pictures.ts';
import { createState } from './state.ts';

test('every picture that the records name exists, and every product shows three', () => {
  const { products, ...state } = createState();
  const names = [...JSON.stringify([products, state]).matchAll(/\/images\/([\w-]+)\.png/g)].map(
    ([, name = '']) => name,
  );
  const views = products.flatMap(({ DefaultPic }) => ['-2', '-near'].map((end) => DefaultPic.slice(8, -4) + end));
  expect([...new Set([...names, ...views])].filter((name) => !picture(name, 8))).toEqual([]);
  expect(picture('nothing', 8)).toBeUndefined();
});

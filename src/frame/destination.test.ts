import { expect, it, vi } from 'vitest';
import { GlobalContext } from '@/core/GlobalContext';
import { destination, wayOn, wayTo } from './destination';

const open = (...names: string[]) => ({ routes: names.map((name) => ({ name })), index: names.length - 1 });
const tab = (screen: string) => ({ name: 'Home', params: { screen, params: { a: 1 } } });
const page = (name: string) => ({ name, params: { a: 1 } });

it.each([
  ['Cart', open('StartUp', 'Home', 'ProductDetail'), tab('Cart')],
  ['Cart', open('StartUp', 'PerfectProfile'), tab('Cart')],
  ['Brand', open('StartUp', 'Home', 'ProductDetail'), tab('Brand')],
  // Staff look at the mall without its home.
  ['Brand', open('StartUp', 'SupplierMain', 'SupplierMall'), page('Brand')],
  ['FastOrder', open('StartUp', 'Home'), page('FastOrder')],
  // A tab of its own kind takes no pages from elsewhere.
  ['MessageList', open('StartUp', 'Home'), page('MessageList')],
  ['Home', open('StartUp', 'Home', 'OrderList'), tab('Home')],
  ['Home', open('StartUp', 'Home', 'Login'), page('Home')],
  ['Home', open('StartUp'), page('Home')],
])('%s leads to its tab or page', (name, state, expected) => {
  GlobalContext.footbars.sources = ['Home', 'Brand', 'Cart', 'MessageList'].map((Keyword) => ({ Keyword }));
  expect(destination(state, name, { a: 1 })).toEqual(expected);
});

it('a tab is found before its home has told which there are', () => {
  GlobalContext.footbars.sources = [];
  // The second one has been opened by a start picture.
  for (const state of [open('StartUp', 'Home', 'ProductDetail'), open('StartUp', 'ProductDetail')])
    expect(destination(state, 'Cart', { a: 1 })).toEqual(tab('Cart'));
  // From there staff would find no way back to their own home.
  vi.spyOn(GlobalContext.user, 'isStaff').mockReturnValueOnce(true);
  expect(destination(open('StartUp', 'SupplierMain', 'ProductDetail'), 'Cart', { a: 1 })).toEqual(page('Cart'));
});

const stack = {
  index: 2,
  routes: [{ name: 'StartUp' }, { name: 'OrderList', params: { orderStatus: 2 } }, { name: 'Post', params: { id: 1 } }],
};
const back = { pop: true, merge: true };

it.each([
  ['another subject opens on a screen of its own', 'Post', { id: 2 }, { type: 'PUSH' }],
  ['what is in front already stays', 'Post', { id: 1, refresh: () => {} }, { type: 'NAVIGATE', payload: back }],
  ['a page beneath keeps what stands above it', 'OrderList', { orderStatus: 2 }, { type: 'PUSH' }],
  ['a finished task leads back to the open list', 'OrderList', undefined, { type: 'NAVIGATE', payload: back }],
  ['a link without parameters too', 'OrderList', {}, { type: 'NAVIGATE', payload: back }],
  ['a login is asked for above the page that needs it', 'Login', { canBack: true }, { type: 'PUSH' }],
])('%s', (_, name, params, step) => {
  expect(wayTo(stack, name, params)).toMatchObject(step);
});

it.each([
  ['the list beneath is gone back to', 'OrderList', { orderStatus: 2 }, { type: 'POP', payload: { count: 1 } }],
  ['one with other rows is not', 'OrderList', { orderStatus: 3 }, { type: 'PUSH' }],
  [
    'nor one that would hand back what is chosen',
    'OrderList',
    { orderStatus: 2, callback: () => {} },
    { type: 'PUSH' },
  ],
  ['what stands in front opens once more', 'Post', { id: 1 }, { type: 'PUSH' }],
])('%s', (_, name, params, step) => {
  expect(wayOn(stack, name, params)).toMatchObject(step);
});

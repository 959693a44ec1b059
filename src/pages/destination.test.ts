import { expect, it } from 'vitest';
import { GlobalContext } from '@/core/GlobalContext';
import { destination } from './destination';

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

import { type ComponentType, memo } from 'react';
import { Cart, type CartProps, PickCart, type PickCartProps } from './CartLines';
import { BarCode, type BarCodeProps, Choose, type ChooseProps, Scanty, type ScantyProps } from './Choosing';
import { Guess, type GuessProps } from './Guess';
import { Normal, type NormalProps } from './Normal';
import { Order, OrderItem, type OrderItemProps, type OrderProps, Retreat, type RetreatProps } from './OrderLines';

export type GoodsProps =
  | NormalProps
  | OrderItemProps
  | OrderProps
  | RetreatProps
  | CartProps
  | PickCartProps
  | BarCodeProps
  | ScantyProps
  | ChooseProps
  | GuessProps;

const layouts = {
  normal: Normal,
  orderItem: OrderItem,
  order: Order,
  retreat: Retreat,
  cart: Cart,
  pickcart: PickCart,
  barCode: BarCode,
  scanty: Scanty,
  choose: Choose,
  guess: Guess,
};

/**
 * One goods, wherever the app lists goods. Owners spread its model into the card; a row brings its own inner space and
 * the line below it. A card whose properties are the same is not drawn again: hand it callbacks that stay the same too.
 */
export const Goods = memo(function Goods(props: GoodsProps) {
  // Each layout is paired with its properties by `type`.
  const Layout = (layouts[props.type ?? 'normal'] ?? Normal) as ComponentType<GoodsProps>;
  return <Layout {...props} />;
});

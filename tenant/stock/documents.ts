import { type Call, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { ago, stamp } from '../dates.ts';
import { records } from '../records.ts';
import { sendOut, stockIn, takeIn, takeOut } from './stock.ts';

/** What brings goods into a depot or takes them out of it. */
export interface StockDocument extends Header {
  Id: number;
  ODDNumber: string;
  /** 1 a draft, which moves nothing; 0 posted; -1 cancelled. */
  IsDraft: 1 | 0 | -1;
  AddTime: string;
  Items: StockItem[];
}

export interface StockItem {
  GoodsId: number;
  /** In base units, as the document moves them; `PreStock` lay in the depot before. */
  Quantity: number;
  PreStock: number;
}

interface Header {
  IsOut: 0 | 1;
  /** See `MODES`. */
  Mode: number;
  DepotId: number;
  Operator: string;
  Remark: string;
  Brokerage?: string;
  MoveMode?: string;
  MoveUnit?: string;
  MoveCode?: string;
  ContactMode?: string;
  ShipAddressProvince?: string;
  ShipAddressCity?: string;
  ShipAddressArea?: string;
  ShipAddressDetail?: string;
}

const MODES: Record<0 | 1, Record<number, string>> = {
  0: { 8: '采购入库', 1: '手动入库', 3: '批量入库', 4: '退换货入库' },
  1: { 6: '发货出库', 0: '手动出库', 2: '批量出库', 5: '退换货出库', 9: '采购退货出库' },
};

export const modeName = ({ IsOut, Mode }: Pick<Header, 'IsOut' | 'Mode'>): string => MODES[IsOut][Mode] ?? '';

const numberOf = (IsOut: 0 | 1, time: string, Id: number) =>
  `${IsOut ? 'CK' : 'RK'}${time.slice(0, 10).replaceAll('-', '')}${Id}`;

/** Newest first. What they moved lies in the depots already. */
export const documents = records((state): StockDocument[] => {
  const goods = state.products.flatMap((product) => product.Goods.map((one) => ({ ...one, rate: product.AuxRate })));
  const clerks = state.staff.filter((one) => one.Department === '仓储部');
  return Array.from({ length: 56 }, (_, at): StockDocument => {
    const IsOut = at % 2 ? 1 : 0;
    const modes = Object.keys(MODES[IsOut]).map(Number);
    const AddTime = ago(Math.floor(at / 2), `${10 + (at % 8)}:2${at % 6}:00`);
    const Id = 600 - at;
    const DepotId = 1 + (at % 3);
    const IsDraft = at === 2 || at === 3 ? 1 : at === 8 || at === 9 ? -1 : 0;
    const Items = [0, 1, 2].slice(0, 1 + (at % 3)).flatMap((i) => {
      const one = goods[(at * 5 + i * 17) % goods.length];
      if (!one) return [];
      const Quantity = one.rate * (1 + ((at + i) % 4));
      const now = stockIn(one, DepotId);
      return [
        {
          GoodsId: one.GoodsId,
          Quantity,
          PreStock: IsDraft ? now : IsOut ? now + Quantity : Math.max(0, now - Quantity),
        },
      ];
    });
    return {
      Id,
      IsOut,
      DepotId,
      IsDraft,
      AddTime,
      Items,
      ODDNumber: numberOf(IsOut, AddTime, Id),
      Mode: IsDraft ? (IsOut ? 0 : 1) : (modes[Math.floor(at / 2) % modes.length] ?? 1),
      Operator: clerks[at % clerks.length]?.Name ?? '',
      Brokerage: clerks[0]?.Name ?? '',
      Remark: '',
      MoveMode: at % 5 ? 'DELIVERY' : 'ZT',
      ShipAddressProvince: '浙江省',
      ShipAddressCity: '杭州市',
      ShipAddressArea: '余杭区',
      ShipAddressDetail: '良渚物流园6号库',
    };
  });
});

/** Files a document and moves its goods; a draft only keeps them in mind. With an id it takes that draft's place. */
export function fileDocument(
  call: Call,
  header: Header,
  items: Pick<StockItem, 'GoodsId' | 'Quantity'>[],
  { isDraft = false, id = 0 } = {},
): StockDocument {
  const all = documents(call);
  const former = all.find((one) => one.Id === id);
  if (id && former?.IsDraft !== 1) refuse('单据状态已变化，请刷新后重试');
  if (!call.state.depots.some((one) => one.Id === header.DepotId)) refuse('请选择仓库');
  const { IsOut, DepotId } = header;
  const lines = items.map(({ GoodsId, Quantity }) => {
    const { goods, product } = findGoods(call.state, GoodsId) ?? refuse('商品不存在');
    if (!(Quantity > 0)) refuse(`请填写${product.ProductName}的数量`);
    const PreStock = stockIn(goods, DepotId);
    if (IsOut && !isDraft && !product.ZeroStockBuy && PreStock < Quantity) refuse(`${product.ProductName}库存不足`);
    return { goods, GoodsId, Quantity, PreStock };
  });
  if (!lines.length) refuse('请选择商品');
  // What leaves for an order was promised before.
  const move = IsOut ? (header.Mode === 6 ? sendOut : takeOut) : takeIn;
  if (!isDraft) for (const { goods, Quantity } of lines) move(goods, DepotId, Quantity);
  const AddTime = stamp(new Date());
  const Id = former?.Id ?? Math.max(0, ...all.map((one) => one.Id)) + 1;
  const document: StockDocument = {
    ...header,
    Id,
    AddTime,
    ODDNumber: former?.ODDNumber ?? numberOf(IsOut, AddTime, Id),
    IsDraft: isDraft ? 1 : 0,
    Items: lines.map(({ GoodsId, Quantity, PreStock }) => ({ GoodsId, Quantity, PreStock })),
  };
  if (former) all.splice(all.indexOf(former), 1, document);
  else all.unshift(document);
  return document;
}

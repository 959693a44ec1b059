import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { clean } from '../money.ts';
import { staffOf } from '../orders/finding.ts';
import { documents, fileDocument, modeName, type StockDocument } from './documents.ts';

const named = (call: Call) =>
  documents(call).find((one) => one.Id === call.number('InventoryId')) ?? refuse('单据不存在');

const depotName = (call: Call, id: number) => call.state.depots.find((one) => one.Id === id)?.Name ?? '';

const headOf = (call: Call, { Items: _items, ...head }: StockDocument) => ({
  ...head,
  ModeName: modeName(head),
  DepotName: depotName(call, head.DepotId),
});

function list(call: Call) {
  const [from, to, mode] = [call.text('StrTime'), call.text('EntTime'), call.text('Mode')];
  const rows = documents(call).filter(
    (one) =>
      one.IsOut === call.number('IsOut') &&
      (!mode || one.Mode === Number(mode)) &&
      one.ODDNumber.includes(call.text('KeyWord')) &&
      one.AddTime >= from &&
      (!to || one.AddTime.slice(0, 10) <= to.slice(0, 10)),
  );
  return call.counted(rows.map((one) => headOf(call, one)));
}

function detail(call: Call) {
  const document = named(call);
  const Items = document.Items.flatMap((item) => {
    const found = findGoods(call.state, item.GoodsId);
    if (!found) return [];
    const { product, goods } = found;
    const { SpecValue, GoodsCode, BarCode, DefaultPic } = goods;
    const AfterStock = clean(item.PreStock + (document.IsOut ? -item.Quantity : item.Quantity));
    const { ProductId, ProductName, Unit } = product;
    return [
      {
        ...item,
        AfterStock,
        ProductId,
        ProductName,
        Name: ProductName,
        Unit,
        SpecValue,
        GoodsCode,
        BarCode,
        DefaultPic,
      },
    ];
  });
  return [{ Inventory: [headOf(call, document)], Items }];
}

function save(call: Call) {
  const { name } = staffOf(call);
  const head = call.xml('Inventory');
  const get = (name: string) => head.get(name);
  const IsOut = get('IsOut') === '1' ? 1 : 0;
  const mode = Number(get('Mode')) || 0;
  const header = {
    IsOut,
    // The app writes 1 for both ways by hand.
    Mode: IsOut && mode === 1 ? 0 : mode,
    DepotId: Number(get('DepotId')),
    // The app only knows the login, which says nothing to whoever reads the document.
    Operator: name,
    Brokerage: name,
    Remark: get('Remark'),
    MoveMode: get('MoveMode'),
    MoveUnit: get('MoveUnit'),
    MoveCode: get('MoveCode'),
    ContactMode: get('ContactMode'),
    ShipAddressProvince: get('ShipAddressProvince'),
    ShipAddressCity: get('ShipAddressCity'),
    ShipAddressArea: get('ShipAddressArea'),
    ShipAddressDetail: get('ShipAddressDetail'),
  } as const;
  // What counts is the quantity: the stock that the app saw may have changed since.
  const items = call
    .xml('Goods')
    .all('Good')
    .map((good) => ({ GoodsId: Number(good.get('GoodsId')), Quantity: Number(good.get('Quantity')) }));
  fileDocument(call, header, items, { isDraft: get('IsDraft') === '1', id: call.number('InStorageId') });
}

/** Stock-in and stock-out documents. */
export const operations: Operations = {
  'supplier.manager.getcrkdbysupplierid': list,
  'supplier.manager.getinventorydetail': detail,
  'supplier.manager.saveinventory': save,
  'supplier.manager.InventoryCancel': (call) => {
    const document = staffOf(call) && named(call);
    if (document.IsDraft !== 1) refuse('只能取消草稿');
    document.IsDraft = -1;
  },
};

import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { cents } from '../money.ts';
import { staffOf } from '../orders/finding.ts';
import { remove } from '../records.ts';
import { type Purchase, type PurchaseLine, purchases } from './purchases.ts';
import { VENDORS } from './seed.ts';

const SHIP = [
  'MoveMode',
  'MoveUnit',
  'MoveCode',
  'ContactMode',
  'ShipAddressProvince',
  'ShipAddressCity',
  'ShipAddressArea',
  'ShipAddressDetail',
];

const find = (call: Call) => purchases(call).find((one) => one.Id === call.number('Id')) ?? refuse('单据不存在');

/** Only what the office has not posted yet changes. */
function open(call: Call): Purchase {
  const purchase = staffOf(call) && find(call);
  return purchase.BillStatus === '草稿' ? purchase : refuse('单据状态已变化，请刷新后重试');
}

function save(call: Call): number {
  const { name: EName } = staffOf(call);
  const former = call.number('Id') ? open(call) : undefined;
  const all = purchases(call);
  const Bills = call
    .xml('Bills')
    .all('row')
    .map((row): PurchaseLine => {
      const read = (name: string) => Number(row.get(name)) || 0;
      const money = { Price: read('Price'), TotalMoney: read('TotalMoney') };
      const size = { Weight: read('Weight'), Volume: read('Volume'), Radix: read('Radix') || 1 };
      return { GID: read('GID'), Qty: read('Qty'), Unit: row.get('Unit'), ...size, ...money };
    });
  if (!Bills.length || Bills.some((one) => one.Qty <= 0)) refuse('请选择商品并填写数量');
  const [Discount, Tax, CutOffMoney, RealDealMoney] = ['Discount', 'Tax', 'CutOffMoney', 'RealDealMoney'].map((name) =>
    call.number(name),
  );
  const goods = Bills.reduce((sum, one) => sum + one.TotalMoney, 0);
  if (cents(goods - Discount + Tax - CutOffMoney) !== RealDealMoney) refuse('付款金额与商品金额不符');
  const Id = former?.Id ?? Math.max(0, ...all.map((one) => one.Id)) + 1;
  const BillDate = call.text('BillDate');
  const purchase: Purchase = {
    Id,
    BillType: call.text('BillType'),
    BillDate,
    BillStatus: '草稿',
    IfClosed: 0,
    BillCode: former?.BillCode ?? `CG${BillDate.slice(0, 10).replaceAll('-', '')}${Id}`,
    DID: call.number('DID'),
    DName: call.text('DName'),
    EName,
    Discount,
    Tax,
    CutOffMoney,
    RealDealMoney,
    SINID: call.number('SINID'),
    SINName: call.text('SINName'),
    Remark: call.text('Remark'),
    ship: Object.fromEntries(SHIP.map((name) => [name, call.text(name)])),
    Bills,
  };
  if (former) all.splice(all.indexOf(former), 1, purchase);
  else all.unshift(purchase);
  return Id;
}

function detail(call: Call) {
  const { ship, Bills, ...fields } = find(call);
  const rows = Bills.flatMap((line) => {
    const found = findGoods(call.state, line.GID);
    if (!found) return [];
    const { ProductId: PID, ProductName, AuxiliaryUnits } = found.product;
    const { GoodsId, SpecValue, GoodsCode, BarCode, DefaultPic } = found.goods;
    return [{ ...line, GoodsId, PID, ProductName, AuxiliaryUnits, SpecValue, GoodsCode, BarCode, DefaultPic }];
  });
  return { ...fields, ...ship, Bills: rows };
}

/** What is bought from vendors. */
export const operations: Operations = {
  'supplier.manager.getvendor': (call) =>
    call.counted(VENDORS.filter((one) => one.Name.includes(call.text('KeyWord')))),
  'supplier.manager.getinventorylist': (call) => {
    const [from, to] = [call.text('BeginDate'), call.text('EndDate')];
    const rows = purchases(call).filter(
      (one) =>
        one.BillCode.includes(call.text('BillCode')) &&
        one.BillDate >= from &&
        (!to || one.BillDate.slice(0, 10) <= to.slice(0, 10)),
    );
    return call.counted(rows.map(({ ship: _ship, Bills: _bills, ...row }) => row));
  },
  'supplier.manager.getinstoragedetail': detail,
  'supplier.manager.savecgrkstorage': save,
  'supplier.manager.cancelcgrkstorage': (call) => void Object.assign(open(call), { BillStatus: '已取消', IfClosed: 1 }),
  'supplier.manager.deletegrkstorage': (call) => {
    const gone = open(call);
    remove(purchases(call), (one) => one === gone);
  },
};

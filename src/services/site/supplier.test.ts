import { expect, test, vi } from 'vitest';
import { OrderService } from '@/services/orders/order';
import { ask, login, loginManager, withTenant } from '@/services/testTenant';
import { type SalesOrderRequest, SupplierService } from './supplier';

withTenant();

const TEA = { productName: '乌龙茶', productId: 1001, goodsId: 10011, auxUnit: '箱', auxRate: 15 };
const order = (rest: Partial<SalesOrderRequest>): SalesOrderRequest => ({
  storeId: 101,
  clerkId: -1,
  clerkName: '请选择',
  depotId: 1,
  payTypeId: 5,
  taxes: 0,
  freight: 13,
  isFreight: 0,
  totalAmount: 80,
  discount: 5,
  payables: 88,
  invoiceType: 0,
  invoice: '<Invoice><InvType>0</InvType></Invoice>',
  moveMode: 'DELIVERY',
  collectionMoney: 0,
  consignee: '王女士',
  mobile: '13800002046',
  province: '浙江省',
  city: '杭州市',
  area: '余杭区',
  address: '后门 <3号> & 地下]]>层',
  goodslist: [
    { ...TEA, auxQty: 2, quantity: 30, auxPrice: 40 },
    { ...TEA, auxQty: 1, quantity: 15, auxPrice: 0, giftTypeText: '赠品' },
  ],
  ...rest,
});

test('an order that staff write stands in the store’s list as written', async () => {
  await loginManager();
  await ask(SupplierService.saveSalesOrder, order({ remark: '先<打>电话 & 再送]]>' }));
  await login();
  const [placed] = (await ask(OrderService.getOrderPage, 1, 5, { FKId: 101, FKFlag: 1, Status: -1 })).rows;
  expect(placed).toMatchObject({
    Payables: 88,
    OrderDiscount: 5,
    BuyRemark: '先<打>电话 & 再送]]>',
    Address: '后门 <3号> & 地下]]>层',
    Children: [
      { AuxQty: 2, AuxPrice: 40, IsGift: 0 },
      { AuxQty: 1, AuxPrice: 0, IsGift: 1, GiftTypeText: '赠品' },
    ],
  });
});

test('an order is not sent while a goods has no quantity', async () => {
  await loginManager();
  const goodslist = [...order({}).goodslist, { ...TEA, productName: '可乐', auxQty: 0, quantity: 0, auxPrice: 1 }];
  await expect(ask(SupplierService.saveSalesOrder, order({ goodslist }))).rejects.toThrow('请为可乐录入数量');
});

test('a server that foresees no freight has not lost the reply', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ Success: true, Code: '200', Message: '', Content: null }));
  const asked = [
    ask(SupplierService.getPredictFreight, { goodslist: [] }),
    ask(SupplierService.getPredictFreightByOrderId, 4795, 'NEXTDAY'),
  ];
  expect(await Promise.all(asked)).toEqual([0, null]);
  vi.unstubAllGlobals();
});

test('what a draft holds lies in the depot once it is posted', async () => {
  await loginManager();
  const save = (IsDraft: number, inventoryId = 0) => {
    const inventoryXml = `<IsOut>0</IsOut><Mode>1</Mode><DepotId>2</DepotId><IsDraft>${IsDraft}</IsDraft>`;
    const goodsXml = '<Good><GoodsId>10011</GoodsId><Quantity>30</Quantity></Good>';
    return ask(SupplierService.saveInventory, { inventoryId, inventoryXml, goodsXml });
  };
  const lies = async () =>
    (await ask(SupplierService.getProductProStockByDepotId, { depotId: 2, goodsIds: [10011] }))[0].Stock;
  const before = Number(await lies());
  await save(1);
  const [draft] = (await ask(SupplierService.getInventoryPages, { isOut: 0, mode: 1 })).rows;
  expect([draft.IsDraft, await lies()]).toEqual([1, before]);
  await save(0, draft.Id);
  const { Inventory, Items } = await ask(SupplierService.getInventoryDetail, draft.Id);
  expect(Inventory).toMatchObject([{ ODDNumber: draft.ODDNumber, IsDraft: 0 }]);
  expect(Items).toMatchObject([{ PreStock: before, Quantity: 30, AfterStock: before + 30 }]);
  expect(await lies()).toBe(before + 30);
});

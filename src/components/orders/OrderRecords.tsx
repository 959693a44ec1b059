import { StyleSheet, View } from 'react-native';
import { PictureRow } from '@/components/site/PictureRow';
import { NavigateHelper } from '@/core/navigation/navigate';
import { pictureUrls } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { deUnicode } from '@/core/utils/text';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { OrderModel } from '@/models/orders/orderRecord';
import type { InvoiceRow } from '@/services/cart/fee';
import type { Dispatch, DispatchGoods, RetreatRow } from '@/services/orders/order';
import { OrderFact } from './OrderParts';

export type FactPair = [name: string, value?: string | number];

interface GoodsFactsProps<T> {
  goods?: readonly T[];
  factsOf: (one: T) => FactPair[];
}

/** The goods that a parcel or a return consists of. */
export function GoodsFacts<T>({ goods = [], factsOf }: GoodsFactsProps<T>) {
  return (
    <LongRows
      rows={goods}
      draw={(one) => (
        <View style={styles.goods}>
          {factsOf(one).map(([name, value]) => (
            <OrderFact key={name} name={name} value={value} />
          ))}
        </View>
      )}
    />
  );
}

/** What is ordered by the box is sent and returned by the piece, and only the order says what that is. */
export function pieces(order: OrderModel, name?: string, quantity = 0): string {
  const product = deUnicode(name);
  return `${toFloat(quantity, 4)}${order.data.find((line) => line.productName === product)?.unit ?? ''}`;
}

interface LinkedFactProps {
  name: string;
  value?: string;
  link: string;
  /** Without it there is only the fact. */
  onPress?: () => void;
}

/** A fact with a way on behind it. */
export const LinkedFact = ({ name, value, link, onPress }: LinkedFactProps) => (
  <OrderFact name={name}>
    <View style={styles.linked}>
      <Label size="sm" selectable text={value} />
      {onPress ? (
        <Touch role="link" reach={12} onPress={onPress}>
          <Label type="link" size="sm" style={styles.link} text={link} />
        </Touch>
      ) : null}
    </View>
  </OrderFact>
);

/** Entries that are made up of others stand for themselves only in the first place. */
const sentGoods = (goods: readonly DispatchGoods[] = []): DispatchGoods[] =>
  goods.filter(({ childs }, at) => at === 0 || !childs?.length);

interface DispatchFactsProps {
  dispatch: Dispatch;
  order: OrderModel;
  print?: () => void;
}

/** One parcel: what was in it, where it is. */
export function DispatchFacts({ dispatch, order, print }: DispatchFactsProps) {
  const { OddNumber, Status, LogisticsName: name = '', LogisticsOdd: number = '', DeliveryTime, UpTime } = dispatch;
  const pictures = pictureUrls(dispatch.Voucher);
  return (
    <>
      <GoodsFacts
        goods={sentGoods(dispatch.childs)}
        factsOf={({ BarCode, Name, SpecValue, Quantity }) => [
          ['商品条码', deUnicode(BarCode)],
          ['商品名称', deUnicode(Name)],
          ['商品规格', deUnicode(SpecValue)],
          ['发货数量', pieces(order, Name, Quantity)],
        ]}
      />
      <LinkedFact name="发货单号" value={OddNumber} link="打印发货单" onPress={OddNumber ? print : undefined} />
      <OrderFact name="当前状态" value={Number(Status) === 0 ? '待收货' : '已收货'} />
      <OrderFact name="快递公司" value={name} />
      <LinkedFact
        name="快递单号"
        value={number}
        link="物流跟踪"
        onPress={
          number ? () => NavigateHelper.navigate('Logistics', { mobile: order.Mobile, name, number }) : undefined
        }
      />
      {DeliveryTime ? <OrderFact name="发货时间" value={DeliveryTime} /> : null}
      {UpTime ? <OrderFact name="收货时间" value={UpTime} /> : null}
      {pictures.length ? (
        <OrderFact name="发货凭证">
          <PictureRow size={50} pictures={pictures} />
        </OrderFact>
      ) : null}
    </>
  );
}

interface RetreatFactsProps {
  retreat: RetreatRow;
  order: OrderModel;
}

export const RetreatFacts = ({ retreat: { children = [], ...row }, order }: RetreatFactsProps) => (
  <>
    <GoodsFacts
      goods={children}
      factsOf={({ GoodsName, Quantity }) => [
        ['商品名称', GoodsName],
        ['数量', pieces(order, GoodsName, Quantity)],
      ]}
    />
    <OrderFact name="返修退换货单号" value={row.OddNumber} />
    <OrderFact name="类型" value={row.ReTypeDesc} />
    <OrderFact name="申请时间" value={row.AddTime} />
    <OrderFact name="状态" value={row.StatusDesc} />
    <OrderFact name="申请原因" value={row.Reason} />
  </>
);

/** What an invoice says, by its kind. */
function invoiceFacts(invoice: InvoiceRow): FactPair[] {
  const isCompany = Number(invoice.TaxpayerType) !== 0;
  switch (Number(invoice.InvType)) {
    case 1:
      return [
        ['发票类型', `普通发票(${isCompany ? '单位' : '个人'})`],
        ['发票抬头', invoice.InvTitle],
        ['发票内容', invoice.Content],
        ...(isCompany ? [['纳税人识别号', invoice.Code] as FactPair] : []),
      ];
    case 2:
      return [
        ['发票类型', '增值税发票'],
        ['单位名称', invoice.Name],
        ['纳税人识别号', invoice.Code],
        ['注册地址', invoice.Address],
        ['注册电话', invoice.Tel],
        ['开户银行', invoice.Bank],
        ['银行账户', invoice.Account],
        ['寄送地址', invoice.PostAddress],
      ];
    default:
      return [];
  }
}

export function InvoiceFacts({ invoice }: { invoice: InvoiceRow }) {
  const facts = invoiceFacts(invoice);
  if (!Number(invoice.InvType)) return <Label size="sm" text="无需发票" />;
  return facts.map(([name, value]) => <OrderFact key={name} name={name} value={value} />);
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    goods: {
      marginBottom: 8,
      paddingVertical: 6,
      paddingHorizontal: 10,
      borderRadius: 6,
      backgroundColor: theme.fieldColor,
    },
    linked: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 10 },
    link: { textDecorationLine: 'underline' },
  }),
);

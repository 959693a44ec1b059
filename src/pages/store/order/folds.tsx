import { StyleSheet, View } from 'react-native';
import { PictureRow } from '@/components/site/PictureRow';
import type { Data } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { deUnicode } from '@/core/utils/common';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { InvoiceRow } from '@/services/cart/fee';
import { type Dispatch, type DispatchGoods, OrderService, type RetreatRow } from '@/services/orders/order';
import { pictureUrls } from './orderRecord';
import { Fact, Fold } from './parts';

/** Entries that are made up of others stand for themselves only in the first place. */
const sentGoods = (goods: readonly DispatchGoods[] = []): DispatchGoods[] =>
  goods.filter(({ childs }, at) => at === 0 || !childs?.length);

const getBatchDispatchInfo = ({ BarCode, Name, SpecValue, Quantity }: DispatchGoods, at: number) => (
  <View key={at} style={styles.goods}>
    <Fact name="商品条码" value={deUnicode(BarCode)} />
    <Fact name="商品名称" value={deUnicode(Name)} />
    <Fact name="商品规格" value={deUnicode(SpecValue)} />
    <Fact name="发货数量" value={Quantity ?? 0} />
  </View>
);

const getDispatchComponent = (mobile: string) => (sent: Dispatch) => {
  const { OddNumber, Status, LogisticsName: name = '', LogisticsOdd: number = '', DeliveryTime, UpTime } = sent;
  const pictures = pictureUrls(sent.Voucher);
  return (
    <>
      {sentGoods(sent.childs).map(getBatchDispatchInfo)}
      <Fact name="发货单号" value={OddNumber} />
      <Fact name="当前状态" value={Number(Status) === 0 ? '待收货' : '已收货'} />
      <Fact name="快递公司" value={name} />
      <Fact name="快递单号">
        <View style={styles.number}>
          <Label size="sm" wrap selectable text={number} />
          {number ? (
            <Touch
              role="link"
              reach={12}
              onPress={() => NavigateHelper.navigate('Logistics', { mobile, name, number })}
            >
              <Label type="link" size="sm" style={styles.link} text="物流跟踪" />
            </Touch>
          ) : null}
        </View>
      </Fact>
      {DeliveryTime ? <Fact name="发货时间" value={DeliveryTime} /> : null}
      {UpTime ? <Fact name="收货时间" value={UpTime} /> : null}
      {pictures.length ? (
        <Fact name="发货凭证">
          <PictureRow size={50} pictures={pictures} />
        </Fact>
      ) : null}
    </>
  );
};

const getRetreatComponent = ({ children = [], ...row }: RetreatRow) => (
  <>
    {children.map(({ GoodsName, Quantity }, at) => (
      <View key={at} style={styles.goods}>
        <Fact name="商品名称" value={GoodsName} />
        <Fact name="数量" value={Quantity} />
      </View>
    ))}
    <Fact name="返修退换货单号" value={row.OddNumber} />
    <Fact name="类型" value={row.ReTypeDesc} />
    <Fact name="申请时间" value={row.AddTime} />
    <Fact name="状态" value={row.StatusDesc} />
    <Fact name="申请原因" value={row.Reason} />
  </>
);

/** What an invoice says, by its kind. */
function invoiceFacts(invoice: InvoiceRow): [name: string, value?: string][] {
  const isCompany = Number(invoice.TaxpayerType) !== 0;
  switch (Number(invoice.InvType)) {
    case 1:
      return [
        ['发票类型', `普通发票(${isCompany ? '单位' : '个人'})`],
        ['发票抬头', invoice.InvTitle],
        ['发票内容', invoice.Content],
        ...(isCompany ? [['纳税人识别码', invoice.Code] as [string, string?]] : []),
      ];
    case 2:
      return [
        ['发票类型', '增值税发票'],
        ['单位名称', invoice.Name],
        ['纳税人识别码', invoice.Code],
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

function getInvoiceComponent(invoice: Data) {
  const facts = invoiceFacts(invoice);
  if (!facts.length) return <Label size="sm" text="无需发票" />;
  return facts.map(([name, value]) => <Fact key={name} name={name} value={value} />);
}

/** What became of the order: its parcels, its returns, its invoice. */
export const Folds = ({ orderId, mobile }: { orderId: number; mobile: string }) => (
  <>
    <Fold
      title="发货信息"
      emptyText="暂无发货信息"
      load={(done) => OrderService.getDispatchInfo(orderId, done)}
      render={getDispatchComponent(mobile)}
    />
    <Fold
      title="返修退换"
      emptyText="暂无返修退换信息"
      load={(done) => OrderService.getRetreatInfo(orderId, done)}
      render={getRetreatComponent}
    />
    <Fold
      title="发票信息"
      emptyText="暂无发票信息"
      load={(done) => OrderService.getInvoiceInfo(orderId, done)}
      render={getInvoiceComponent}
    />
  </>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    goods: {
      marginBottom: 8,
      paddingVertical: 6,
      paddingHorizontal: 10,
      borderRadius: 6,
      backgroundColor: theme.fieldColor,
    },
    number: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 10 },
    link: {
      textDecorationLine: 'underline',
    },
  }),
);

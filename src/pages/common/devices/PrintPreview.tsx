import { ScrollView, StyleSheet, View } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { writeAction } from '@/core/flow/write';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { toPrintDetail } from '@/models/office/print';
import type { PrintDetail, PrintedField } from '@/platform/printer';
import { print } from '@/services/office/printing';
import { type SampleGoods, sampleGoods, sampleOrder } from './sampleOrder';

interface State extends FrameState {
  siteName: string;
  detailList: PrintDetail;
}

const codes = [
  ['GoodsCode', '编号'],
  ['BarCode', '条码'],
  ['SpecValue', '规格'],
] as const;

const withPoints = (amount: number, points: number) => (points > 0 ? `${amount}+${points}积分` : String(amount));

function Fields({ rows }: { rows: PrintedField[] }) {
  return rows.map(({ name, value }) => (
    <View key={name} style={styles.line}>
      <Label type="gray" size="sm" text={name} />
      <Label size="sm" number align="right" style={styles.value} text={value} />
    </View>
  ));
}

function Columns({ texts }: { texts: string[] }) {
  if (!texts.length) return null;
  return (
    <View style={styles.columns}>
      {texts.map((text, index) => (
        <Label
          type="gray"
          size="xs"
          number
          align={index > 0 && index === texts.length - 1 ? 'right' : undefined}
          key={index}
          style={styles.column}
          text={text}
        />
      ))}
    </View>
  );
}

function Goods({ goodsField, goodsList }: PrintDetail['body']) {
  const shown = codes.filter(([key]) => goodsField[key]);
  return (
    <View style={styles.goods}>
      <Label size="sm" bold text="商品名称" />
      <Columns texts={shown.map(([, caption]) => caption)} />
      <Columns texts={['单价', '数量/单位', '小计']} />
      {(goodsList as SampleGoods[]).map((row) => (
        <View key={row.GoodsCode} style={styles.row}>
          <Label size="sm" bold text={row.Name} />
          <Columns texts={shown.map(([key]) => row[key])} />
          <Columns
            texts={[
              withPoints(row.AuxPrice, row.AuxSalesIntegral),
              `${row.AuxQty}${row.AuxUnit}`,
              withPoints(row.Payables, row.PayableIntegral),
            ]}
          />
        </View>
      ))}
    </View>
  );
}

/** A sample order as the printer would put it on paper. */
export default class PrintPreview extends BasePage<State> {
  private type: number;
  private printing = writeAction();

  constructor(props: PageProps) {
    super(props);
    const { type = 1, printList } = this.getNavigationParams<'PrintPreview'>();
    this.type = type;
    this.state = {
      pageTitle: type === 2 ? '发货单打印预览' : '购物单打印预览',
      menuRightText: '打印',
      siteName: ApiConfig.appName,
      detailList: toPrintDetail(printList ?? { header: [], body: [], footer: [] }, sampleOrder, sampleGoods),
    };
  }

  override _componentDidMount() {
    this.withSettings(({ SiteName }) => SiteName && this.setState({ siteName: SiteName }));
  }

  override onRightPress = () => {
    const { siteName, detailList } = this.state;
    this.printing.run((end) =>
      print({ title: siteName, type: this.type, data: detailList }, (failure) => {
        end(false);
        if (failure) Toast.message(failure.message, 2);
      }),
    );
  };

  override _render() {
    const { siteName, detailList } = this.state;
    return (
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.paper}>
          <Label size="sm" align="center" text={siteName} />
          <Label
            size="xxl"
            bold
            align="center"
            role="heading"
            style={styles.heading}
            text={this.type === 2 ? '发货单' : '购物单'}
          />
          <Fields rows={detailList.header} />
          <Goods {...detailList.body} />
          <Fields rows={detailList.footer} />
        </View>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  content: { padding: theme.cardGap },
  paper: { gap: 4, padding: 16, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  heading: { marginBottom: 10 },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  value: { flexShrink: 1 },
  goods: {
    gap: 2,
    marginVertical: 8,
    paddingVertical: 8,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderStyle: 'dashed',
    borderColor: theme.textDisabled,
  },
  row: { gap: 2, marginTop: 6 },
  columns: { flexDirection: 'row', gap: 4 },
  column: { flex: 1 },
});

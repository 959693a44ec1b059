import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { formatFloat } from '@/core/utils/numbers';
import { PullPicker } from '@/kit/fields/pickers';
import { Stepper } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { Tag } from '@/kit/Tag';
import { lineAbove, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { lineName } from '@/models/orders/goodsLines';
import { count, fromDepot, isShipped, packageStep, type SendRow } from './shipment';

interface SendRowsProps {
  rows: readonly SendRow[];
  /** In an assignment each line has a depot of its own. */
  choosesDepot: boolean;
  /** The goods leave by batches: what goes now stays as it is. */
  chooseBatch?: (row: SendRow) => void;
  /** What the customer has written on these goods. */
  remarkOf: (row: SendRow) => string;
  priceDigits: number;
  quantityDigits: number;
  change: (at: number, row: SendRow) => void;
}

/** The goods of the order, each with how much of it goes now. */
export function SendRows(props: SendRowsProps) {
  const { rows, choosesDepot, chooseBatch, remarkOf, priceDigits, quantityDigits, change } = props;

  const chooseDepot = (row: SendRow, at: number) =>
    PullPicker.show(
      '选择发货仓库',
      row.depots.map(({ name }) => name),
      row.depots.findIndex(({ id }) => id === row.depotId),
      (_, index) => change(at, fromDepot(row, row.depots[index])),
    );

  const draw = (row: SendRow, at: number) => {
    const { item, stock, left, quantity } = row;
    const amount = (value: number) => `${formatFloat(value, quantityDigits)}${item.unit}`;
    const shipped = item.sippingQuantity;
    const remark = remarkOf(row);
    return (
      <View style={at > 0 && styles.next}>
        <Goods
          type="order"
          pic={item.imageSource}
          name={lineName(item)}
          spec={specText(item.specValue)}
          auxPrice={item.auxPrice}
          hasPrice={item.isGift !== 1}
          diGrade={item.auxDeductionIntegral}
          priceDigits={priceDigits}
          quantityDigits={quantityDigits}
          quantity={item.quantity}
          unit={item.unit}
          auxQty={item.auxQty}
          auxUnit={item.auxUnit}
          style={styles.goods}
        >
          {remark ? <Label size="sm" text={`备注：${remark}`} /> : null}
        </Goods>
        {choosesDepot && !isShipped(row) ? (
          <ListRow
            title="发货仓库："
            detail={row.depots.find(({ id }) => id === row.depotId)?.name}
            placeholder="请选择发货仓库"
            onPress={() => chooseDepot(row, at)}
          />
        ) : null}
        <View style={styles.count}>
          <Label text="发货数量：" />
          {chooseBatch ? (
            <>
              <Label number text={amount(quantity)} />
              <Label type="link" onPress={() => chooseBatch(row)} text="选择批次号" />
            </>
          ) : isShipped(row) ? (
            <Tag tone="success" text="此货品已完成发货" />
          ) : (
            <>
              <Stepper
                isMost
                value={quantity}
                max={Math.min(stock, left)}
                isDefaultStock={false}
                multipleBuy={packageStep(row)}
                quantityDigits={quantityDigits}
                unit={item.unit}
                primaryId={item.Id}
                onChange={({ value }) => change(at, count(row, value))}
              />
              {/* Ordered by the box, shipped by the piece. */}
              <Label
                size="sm"
                number
                text={packageStep(row) > 1 ? `${item.unit} (1${item.auxUnit}=${item.auxRate}${item.unit})` : item.unit}
              />
              <Label type="gray" size="sm" number text={`库存 ${amount(stock)}`} />
            </>
          )}
          {shipped > 0 ? (
            <Label
              type="gray"
              size="sm"
              number
              align="right"
              style={styles.shipped}
              text={`(已发：${amount(shipped)})`}
            />
          ) : null}
        </View>
      </View>
    );
  };
  return <LongRows rows={rows} mark={remarkOf} keyOf={({ item }) => item.Id} draw={draw} />;
}

const styles = StyleSheet.create({
  next: lineAbove,
  goods: { borderBottomWidth: 0 },
  count: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
    paddingBottom: 10,
  },
  shipped: { flex: 1 },
});

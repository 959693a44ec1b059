import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Setting } from '@/core/site/settings';
import { formatFloat } from '@/core/utils/numbers';
import { num, text } from '@/core/utils/read';
import { Label } from '@/kit/Label';
import { openSheet } from '@/kit/overlays/Sheet';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import type { ItemModel } from '@/models/goods/itemModel';
import { type DepotStock, type GoodsDetail, ProductService } from '@/services/goods/product';
import { Goods } from './Goods';

export interface StockViewProps {
  product: Partial<ItemModel>;
  /** The customer for whom it is asked. */
  userId?: number;
}

type Row = DepotStock & { SpecValue?: unknown; Unit?: unknown };

/** How much of a product's goods lies in which depot. The body of a sheet: see `openStock`. */
export function StockView({ product, userId = 0 }: StockViewProps) {
  const [goods, setGoods] = useState<NonNullable<GoodsDetail['Goods']>>([]);
  const [stocks, setStocks] = useState<Row[]>([]);
  const [digits, setDigits] = useState(0);
  const { height } = useWindowDimensions();

  // biome-ignore lint/correctness/useExhaustiveDependencies: the sheet stands for one product
  useEffect(() => {
    const { fkId = 0, fkFlag = 2, goodsId = 0, productId = 0 } = product;
    const query = { fkId, fkFlag, productId, userId };
    Setting.Wholesale.loadConfig((site) => setDigits(site.QuantityDigits));
    ProductService.getGoodsByIds({ ...query, goodsId }, (ok, answer) => ok && setGoods(answer?.Goods ?? []));
    ProductService.getProductStockDistribution(query, (ok, answer) => ok && setStocks(answer ?? []));
  }, []);

  const rows = goods.length ? stocks.filter((row) => num(row.Stock) > 0 || num(row.UseStock) > 0) : [];
  const share = rows.length > 5 ? 0.8 : rows.length > 3 ? 0.5 : 0.4;
  return (
    <View style={{ height: height * share - 50 }}>
      <Goods {...product} type="barCode" isShowPrice={false} />
      <View style={[styles.row, styles.head]}>
        {['规格', '仓库', '实际', '可用'].map((title) => (
          <Label type="gray" size="xs" key={title} style={styles.title} text={title} />
        ))}
      </View>
      <ScrollView>
        {rows.map((row) => {
          const { SpecValue, Unit } = goods.find((each) => num(each.GoodsId) === num(row.GoodsId)) ?? row;
          const unit = text(Unit);
          const cells = [
            text(SpecValue).trim(),
            row.DepotName,
            `${formatFloat(num(row.Stock), digits)}${unit}`,
            `${formatFloat(num(row.UseStock), digits)}${unit}`,
          ];
          return (
            <View key={`${row.GoodsId} ${row.DepotName}`} style={styles.row}>
              {cells.map((cell, at) => (
                <Label size="sm" number key={at} style={styles.cell} text={cell} />
              ))}
            </View>
          );
        })}
      </ScrollView>
    </View>
  );
}

/** Shows the distribution in a sheet; the result closes it. */
export const openStock = (props: StockViewProps): (() => void) =>
  openSheet({ title: '库存分布', render: () => <StockView {...props} /> });

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { ...lineBelow, flexDirection: 'row', paddingVertical: 10, paddingHorizontal: theme.cardPadding },
    head: { backgroundColor: theme.fieldColor },
    title: { flex: 1 },
    cell: { flex: 1 },
  }),
);

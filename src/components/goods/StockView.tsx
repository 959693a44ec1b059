import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { askedBlock, Block } from '@/components/figures/Block';
import { type Data, reading } from '@/core/answer';
import { Setting } from '@/core/site/settings';
import { formatFloat } from '@/core/utils/numbers';
import { num, text } from '@/core/utils/read';
import { Label } from '@/kit/Label';
import { openSheet } from '@/kit/overlays/Sheet';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import type { ItemModel } from '@/models/goods/itemModel';
import { type DepotStock, ProductService } from '@/services/goods/product';
import { Goods } from './Goods';

export interface StockViewProps {
  product: Partial<ItemModel>;
  /** The customer for whom it is asked. */
  userId?: number;
}

type Row = DepotStock & { spec: string; unit: string };

/** How much of a product's goods lies in which depot. The body of a sheet: see `openStock`. */
export function StockView({ product, userId = 0 }: StockViewProps) {
  const [digits, setDigits] = useState(0);
  const redraw = useRedraw();
  const { height } = useWindowDimensions();
  const [stock] = useState(() =>
    askedBlock<Row[]>((done) => {
      const { fkId = 0, fkFlag = 2, goodsId = 0, productId = 0 } = product;
      const query = { fkId, fkFlag, productId, userId };
      ProductService.getGoodsByIds({ ...query, goodsId }, (ok, answer) => {
        if (!ok) return done(false, answer);
        const goods = new Map((answer?.Goods ?? []).map((each) => [num(each.GoodsId), each]));
        const isThere = (row: DepotStock) => goods.size > 0 && (num(row.Stock) > 0 || num(row.UseStock) > 0);
        const toRow = (row: DepotStock): Row => {
          const { SpecValue, Unit }: Data = goods.get(num(row.GoodsId)) ?? { ...row };
          return { ...row, spec: text(SpecValue).trim(), unit: text(Unit) };
        };
        const loaded = reading((rows: DepotStock[]) => rows.filter(isThere).map(toRow), done);
        ProductService.getProductStockDistribution(query, loaded);
      });
    }, redraw),
  );
  useEffect(() => {
    Setting.Wholesale.loadConfig((site) => setDigits(site.QuantityDigits));
    stock.load();
  }, [stock]);

  const count = stock.content?.length ?? 0;
  const share = stock.fault || count > 5 ? 0.8 : count > 3 ? 0.5 : 0.4;
  return (
    <View style={{ height: height * share - 50 }}>
      <Goods {...product} type="barCode" isShowPrice={false} />
      <View style={[styles.row, styles.head]}>
        {['规格', '仓库', '实际', '可用'].map((title) => (
          <Label type="gray" size="xs" key={title} style={styles.title} text={title} />
        ))}
      </View>
      <ScrollView>
        <Block of={stock} height={120} shape="rows">
          {(rows) =>
            rows.map(({ GoodsId, DepotName, Stock, UseStock, spec, unit }) => (
              <View key={`${GoodsId} ${DepotName}`} style={styles.row}>
                {[
                  spec,
                  DepotName,
                  `${formatFloat(num(Stock), digits)}${unit}`,
                  `${formatFloat(num(UseStock), digits)}${unit}`,
                ].map((cell, at) => (
                  <Label size="sm" number key={at} style={styles.cell} text={cell} />
                ))}
              </View>
            ))
          }
        </Block>
      </ScrollView>
    </View>
  );
}

/** Shows the distribution in a sheet, which the returned function closes. */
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

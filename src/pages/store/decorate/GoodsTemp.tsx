import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { openProduct } from '@/components/goods/openProduct';
import { ProductCard } from '@/components/goods/ProductCard';
import { isInStock } from '@/components/goods/rules';
import { inGroups } from '@/core/utils/records';
import type { ItemModel } from '@/models/goods/itemModel';
import { InSight } from './InSight';
import { headOf, WidgetBox } from './WidgetBox';
import { classNumber, type WidgetProps } from './widget';

type Show = 'line' | 'view' | 'three';

/** How many cells stand in a row, and about how high one is. */
const ROWS: Record<Show, { columns: number; height: number }> = {
  line: { columns: 1, height: 124 },
  view: { columns: 2, height: 300 },
  three: { columns: 3, height: 230 },
};

/** Free room beside cells. */
const SIDE = 7;

interface GoodsRowsProps {
  show: Show;
  items: readonly ItemModel[];
  width: number;
  renderItem: (item: ItemModel, at: number, width: number) => ReactNode;
}

/** Cards in rows, a few rows at a time. */
export function GoodsRows({ show, items, width, renderItem }: GoodsRowsProps) {
  const { columns, height } = ROWS[show];
  const size = columns * Math.ceil(600 / height);
  const parts = inGroups(items, size);
  return parts.map((part, at) => (
    <InSight key={at} first={at === 0} height={height * Math.ceil(part.length / columns)}>
      <View style={columns > 1 && styles.cells}>
        {part.map((item, each) => renderItem(item, each, columns > 1 ? width - 2 * SIDE : width))}
      </View>
    </InSight>
  ));
}

interface GoodsTempProps extends WidgetProps {
  priceDigits: number;
}

interface CardProps {
  item: ItemModel;
  /** Its activities have been bound since. */
  market: ItemModel['market'];
  show: Show;
  width: number;
  priceDigits: number;
}

const Card = memo(function Card({ item, show, width, priceDigits }: CardProps) {
  return (
    <ProductCard
      item={{
        ...item,
        show,
        viewWidth: width,
        priceDigits,
        enableZero: true,
        enableStepper: false,
        // Narrow cells keep their lines for the name.
        enableMark: show !== 'three',
        showStepper: false,
        onItemClick: () => openProduct(item),
      }}
      shown={{
        picture: true,
        bigPicture: true,
        soldOut: !isInStock(item),
        ladders: show !== 'three',
        limit: true,
        packageSpec: true,
        price: true,
        datesAlways: true,
      }}
    />
  );
});

/** Products to look at. */
export function GoodsTemp({ widget, width, onLinkTo, priceDigits }: GoodsTempProps) {
  const show = (['line', 'view'] as const)[classNumber(widget.CssName, 'show-') - 1] ?? 'three';
  return (
    <WidgetBox {...headOf(widget, onLinkTo)}>
      <GoodsRows
        show={show}
        items={widget.items ?? []}
        width={width}
        renderItem={(item, at, room) => (
          <Card key={at} item={item} market={item.market} show={show} width={room} priceDigits={priceDigits} />
        )}
      />
    </WidgetBox>
  );
}

const styles = StyleSheet.create({ cells: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: SIDE } });

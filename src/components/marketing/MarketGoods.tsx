import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { Facts, type GoodsFacts, GoodsName, GoodsPicture } from '@/components/goods/parts';
import { Tap } from '@/components/goods/Tap';
import { formatDateTime, getTimeDiff } from '@/core/utils/dates';
import type { ImageSource } from '@/core/utils/images';
import { type Flag, isOn } from '@/core/utils/read';
import { format } from '@/core/utils/text';
import { TimeBoxes } from '@/kit/bars/TimeBoxes';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { useWhileSeen } from '@/kit/whileSeen';

export interface MarketGoodsProps extends GoodsFacts {
  /** A row of a list, or a part of a page of the shop's own design. */
  type?: 'normal' | 'decorate';
  /** "decorate": a row, or one of two or three cards beside one another. */
  show?: string;
  /** Of a card beside others; its share of the window without it. */
  width?: number;
  hasTime?: Flag;
  /** 0 not started, 1 running, 2 and more: without a time. */
  showType?: number;
  /** The moment counted down to. */
  downTime?: string;
  beginTime?: string;
  defaultPic?: ImageSource;
  productName?: string;
  price?: number;
  /** The regular price. */
  salePrice?: number;
  priceDigits?: number;
  /** Of group buys and presales: their price falls as more is bought. */
  groupType?: number;
  /** Right of the price, in narrow cards under it. */
  children?: ReactNode;
  onPressCallback?: () => void;
  /** The moment has come. */
  onEndCallback?: () => void;
}

/** Counts down, and tells once when the moment has come; only this part is drawn every second. */
function Countdown({ item, boxes }: { item: MarketGoodsProps; boxes?: boolean }) {
  const { downTime, showType = 2, beginTime } = item;
  const [left, setLeft] = useState(() => getTimeDiff(downTime));
  const repeat = useWhileSeen();
  const end = useRef(item.onEndCallback);
  end.current = item.onEndCallback;

  // biome-ignore lint/correctness/useExhaustiveDependencies: another stage starts the count anew
  useEffect(() => {
    if (!downTime) return;
    setLeft(getTimeDiff(downTime));
    const stop = repeat(() => {
      const now = getTimeDiff(downTime);
      if (!now.isEnd) return setLeft(now);
      stop();
      end.current?.();
    }, 1000);
    return stop;
  }, [downTime, showType]);

  if (!isOn(item.hasTime) || showType > 1) return null;
  const { days, hours, minutes, seconds } = left;
  const running = showType === 1;
  const tone = running ? 'warning' : 'success';
  if (!boxes) {
    return (
      <View role="timer" style={styles.time}>
        <Icon icon="time" size={14} color={running ? theme.warningColor : theme.successColor} />
        <Label type={tone} size="xs" number text={format('{0}天{1}小时{2}分{3}秒', days, hours, minutes, seconds)} />
      </View>
    );
  }
  if (!running) {
    return <Label type={tone} size="xs" number text={`${formatDateTime(beginTime, 'MM月dd日 HH:mm')}开始`} />;
  }
  return (
    <View role="timer" style={styles.time}>
      <Label type="gray" size="xs" number text="距结束" />
      <TimeBoxes parts={[days, hours, minutes, seconds]} />
    </View>
  );
}

/** One goods of an activity with its price and the time that is left. */
export function MarketGoods(props: MarketGoodsProps) {
  const { type, show, defaultPic, productName, price = 0, salePrice = 0, children, onPressCallback } = props;
  const window = useWindowDimensions();
  const decorated = type === 'decorate';
  const columns = decorated ? ({ view: 2, three: 3 }[show ?? ''] ?? 1) : 1;
  const priceDigits = props.priceDigits || 2;
  const prices = (
    <View style={styles.prices}>
      <Price
        price={price}
        priceDigits={priceDigits}
        size={columns === 3 ? 'lg' : 'xl'}
        isFrom={props.groupType !== undefined}
      />
      {salePrice > 0 ? <Price disabled price={salePrice} priceDigits={priceDigits} /> : null}
    </View>
  );

  if (columns > 1) {
    const width = props.width ?? window.width / columns;
    return (
      <View style={[styles.cell, { width }]}>
        <Tap onPress={onPressCallback} style={styles.about}>
          <GoodsPicture source={defaultPic} size={width - 10} />
          <Label size="sm" numberOfLines={1} text={productName} />
          {prices}
        </Tap>
        {children}
        <Countdown item={{ ...props, hasTime: false }} />
      </View>
    );
  }
  return (
    <View style={styles.row}>
      <GoodsPicture source={defaultPic} size={decorated ? 100 : 80} onPress={onPressCallback} />
      <View style={styles.details}>
        <Tap onPress={onPressCallback}>
          <GoodsName name={productName} />
          <Facts {...props} />
          <Countdown boxes={decorated} item={props} />
        </Tap>
        <View style={styles.priceRow}>
          {prices}
          {children}
        </View>
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { ...lineBelow, flexDirection: 'row', gap: 10, padding: theme.cardPadding, backgroundColor: theme.cardColor },
    details: { flex: 1, minWidth: 0, gap: 2 },
    cell: { padding: 5, gap: 4 },
    about: { gap: 4 },
    priceRow: { flexDirection: 'row', alignItems: 'center', marginTop: 'auto', gap: 8 },
    prices: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 4 },
    time: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  }),
);

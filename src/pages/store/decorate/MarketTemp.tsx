import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MarketGoods } from '@/components/marketing/MarketGoods';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getTimeDiff } from '@/core/utils/dates';
import { inGroups } from '@/core/utils/records';
import { Button } from '@/kit/Button';
import { Progress } from '@/kit/bars/Progress';
import { TimeBoxes } from '@/kit/bars/TimeBoxes';
import { Label } from '@/kit/Label';
import { useWhileSeen } from '@/kit/whileSeen';
import { type MarketModel, soldShare, toMarketModels } from '@/models/marketing/markets';
import { Slides } from './Slides';
import { COMING, ENDED, nextStage, RUNNING } from './stages';
import { headOf, WidgetBox } from './WidgetBox';
import { classNumber, type WidgetProps } from './widget';

/** Free room beside cards that stand beside one another. */
const SIDE = 7;

interface Settings {
  /** The kind of its records. */
  kind: 1 | 3;
  discountType: (item: MarketModel) => number;
  /** What the button of a running activity says. */
  running: string;
  sold: (item: MarketModel) => [sold: number, total: number];
  more: string;
}

const group: Pick<Settings, 'kind' | 'sold'> = {
  kind: 1,
  sold: ({ actualQuantity, totalQuantity }) => [actualQuantity, totalQuantity],
};

const groupBuy: Settings = { ...group, discountType: () => 1, running: '去拼团', more: 'supplier/fight-groups' };
const preSale: Settings = { ...group, discountType: () => 2, running: '马上抢', more: 'supplier/presale' };
const panicBuy: Settings = {
  kind: 3,
  // Before its start the product opens at its usual price.
  discountType: ({ showType }) => (showType === RUNNING ? 3 : 0),
  running: '马上抢',
  sold: ({ buyQuantity, quantity }) => [buyQuantity, quantity],
  more: 'supplier/supplier/sp-price',
};

/** The time until the first of the activities ends, beside their title. */
function Countdown({ until }: { until: string }) {
  const [left, setLeft] = useState(() => getTimeDiff(until));
  const repeat = useWhileSeen();
  useEffect(() => {
    setLeft(getTimeDiff(until));
    return repeat(() => setLeft(getTimeDiff(until)), 1000);
  }, [until, repeat]);
  const { days, hours, minutes, seconds, isEnd } = left;
  if (isEnd) return null;
  return (
    <View role="timer" aria-label={`距结束${days}天${hours}小时${minutes}分`} style={styles.time}>
      {days > 0 ? <Label size="xs" bold text={`${days}天`} /> : null}
      <TimeBoxes parts={[hours, minutes, seconds]} />
    </View>
  );
}

interface StateButtonProps {
  item: MarketModel;
  settings: Settings;
  onPress: () => void;
}

/** Why an activity sells nothing now. */
const stageText = ({ showType }: MarketModel) => ({ [COMING]: '即将开始', [ENDED]: '已结束' })[showType] ?? '已抢光';

function StateButton({ item, settings, onPress }: StateButtonProps) {
  if (item.showType === COMING) {
    return <Button size="sm" title={stageText(item)} onPress={onPress} />;
  }
  if (item.showType !== RUNNING) {
    return <Button size="sm" disabled type="gray" title={stageText(item)} />;
  }
  return (
    <View style={styles.running}>
      <Button size="sm" type="secondary" title={settings.running} onPress={onPress} />
      <Progress count={soldShare(...settings.sold(item))} />
    </View>
  );
}

interface MarketTempProps extends WidgetProps {
  settings: Settings;
}

function MarketTemp({ widget, width, onLinkTo, settings }: MarketTempProps) {
  const { Datas, CssName, Style } = widget;
  const [shown, setShown] = useState(() => ({ Datas, items: toMarketModels(settings.kind, Datas) }));
  // New data begin at their own stages.
  if (shown.Datas !== Datas) setShown({ Datas, items: toMarketModels(settings.kind, Datas) });

  const [highest, setHighest] = useState(0);
  const number = classNumber(CssName, 'style-');
  const columns = number > 3 ? 1 : number || 1;
  const show = ['line', 'view', 'three'][columns - 1];
  const ends = shown.items.filter(({ showType }) => showType === RUNNING).map(({ endTime }) => endTime);

  const onEndCallback = (item: MarketModel) =>
    setShown(({ items, ...rest }) => ({ ...rest, items: items.map((one) => (one === item ? nextStage(one) : one)) }));

  const card = (item: MarketModel) => {
    const open = () =>
      NavigateHelper.navigate('ProductDetail', {
        sellerId: item.FKId,
        productId: item.productId,
        discountType: settings.discountType(item),
        discountId: item.id,
      });
    return (
      <MarketGoods
        key={item.id}
        type="decorate"
        hasTime
        {...item}
        show={show}
        width={(width - 2 * SIDE) / columns}
        onPressCallback={item.showType <= RUNNING ? open : undefined}
        onEndCallback={() => onEndCallback(item)}
      >
        {columns > 1 ? (
          item.showType === RUNNING ? (
            <Progress count={soldShare(...settings.sold(item))} />
          ) : (
            <Label type="gray" size="xs" text={stageText(item)} />
          )
        ) : number === 1 ? (
          <StateButton item={item} settings={settings} onPress={open} />
        ) : null}
      </MarketGoods>
    );
  };

  const pages = inGroups(shown.items, columns);
  return (
    <WidgetBox
      {...headOf(widget, onLinkTo, settings.more)}
      title={widget.WidgetTitle}
      beside={columns > 1 && ends.length ? <Countdown until={ends.sort()[0]} /> : null}
    >
      {CssName === 'undefined' ? null : classNumber(Style, 'mode-') === 1 ? (
        <Slides
          dotsBelow
          slides={pages}
          width={width}
          height={highest || (columns === 1 ? 180 : width / columns + 90)}
          renderItem={({ item }) => (
            <View
              style={columns > 1 && styles.cells}
              onLayout={({ nativeEvent: { layout } }) => setHighest((now) => Math.max(now, layout.height))}
            >
              {item.map(card)}
            </View>
          )}
        />
      ) : (
        <View style={columns > 1 && styles.cells}>{shown.items.map(card)}</View>
      )}
    </WidgetBox>
  );
}

export const GroupBuyTemp = (props: WidgetProps) => <MarketTemp {...props} settings={groupBuy} />;
export const PreSaleTemp = (props: WidgetProps) => <MarketTemp {...props} settings={preSale} />;
export const PanicBuyTemp = (props: WidgetProps) => <MarketTemp {...props} settings={panicBuy} />;

const styles = StyleSheet.create({
  cells: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: SIDE, paddingBottom: 7 },
  time: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  running: { width: 80, gap: 4 },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MarketGoods } from '@/components/marketing/MarketGoods';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import type { MarketModel } from '@/models/marketing/markets';

/** How far an activity has come. */
export const Stage = { coming: 0, running: 1, soldOut: 2, over: 3 } as const;

/** The row once its time has run out: it begins, or it is over. */
export function afterCountdown(row: MarketModel): MarketModel {
  if (row.showType === Stage.coming) return { ...row, showType: Stage.running, downTime: row.endTime };
  return { ...row, showType: Stage.over };
}

interface ActivityRowProps {
  row: MarketModel;
  priceDigits: number;
  hasTime: boolean;
  /** What the button of a running activity says. */
  action: string;
  /** Under the button. */
  children?: ReactNode;
  onOpen?: () => void;
  onEnd: () => void;
}

/** An activity of a list, with what can be done now at its right. */
export function ActivityRow({ row, priceDigits, hasTime, action, children, onOpen, onEnd }: ActivityRowProps) {
  const { showType } = row;
  const isComing = showType === Stage.coming;
  return (
    <MarketGoods {...row} priceDigits={priceDigits} hasTime={hasTime} onPressCallback={onOpen} onEndCallback={onEnd}>
      {showType === Stage.soldOut || showType === Stage.over ? (
        <Label type="lightgray" size="sm" text={showType === Stage.over ? '已结束' : '已抢光'} />
      ) : (
        <View style={styles.side}>
          <Button
            size="sm"
            type="secondary"
            title={isComing ? <Label type="success" size="sm" text="即将开始" /> : action}
            style={isComing && styles.coming}
            onPress={onOpen}
          />
          {children}
        </View>
      )}
    </MarketGoods>
  );
}

const styles = StyleSheet.create({
  side: { alignItems: 'flex-end', gap: 4 },
  coming: { backgroundColor: theme.successTint },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { type DaySpan, daysText } from '@/kit/fields/DayRows';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { RefreshListView, type RefreshListViewProps } from '@/kit/lists/RefreshListView';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { AmountBoxes, knownAmount, type NamedAmount } from './AmountBoxes';
import { BalanceHead } from './BalanceHead';

interface DealingListProps<T> extends RefreshListViewProps<T> {
  /** Whose account it is, where staff look at one. */
  customer?: string;
  balance: number | undefined;
  /** The days that the balance is of; without any, all that was ever open. */
  days: DaySpan;
  /** What the balance consists of. */
  amounts: readonly NamedAmount[];
  /** The panel that narrows the list. */
  renderFilter: (close: () => void) => ReactNode;
  isNarrowed: boolean;
  /** Opens what is kept outside the app. */
  openOffline: () => void;
}

/** A running account: its balance, what stands behind it, and a list that can be narrowed. */
export function DealingList<T>({
  customer = '',
  balance,
  days,
  amounts,
  renderFilter,
  isNarrowed,
  openOffline,
  ...list
}: DealingListProps<T>) {
  const openFilter = () => {
    const key = Overlay.show(<Overlay.PullView side="right">{renderFilter(() => Overlay.hide(key))}</Overlay.PullView>);
  };
  return (
    <View style={pageStyles.flex1}>
      <BalanceHead title={`${customer} 往来余额`.trim()} text={knownAmount(balance)} note={daysText(days)}>
        <Touch aria-pressed={isNarrowed} reach={12} onPress={openFilter} style={styles.filter}>
          <Icon icon={isNarrowed ? 'filter_on' : 'filter'} size={18} color={theme.textInverse} />
          <Label type="white" text="筛选" />
        </Touch>
      </BalanceHead>
      <RefreshListView
        {...list}
        renderHeader={
          <View style={styles.top}>
            <UnderHead>
              <Card>
                <AmountBoxes amounts={amounts} />
                <ListRow title="点击查看线下往来" bottomSeparator="none" onPress={openOffline} />
              </Card>
            </UnderHead>
          </View>
        }
      />
    </View>
  );
}

const styles = StyleSheet.create({
  filter: { flexDirection: 'row', alignItems: 'center', gap: 4, alignSelf: 'flex-start' },
  top: { padding: theme.cardGap },
});

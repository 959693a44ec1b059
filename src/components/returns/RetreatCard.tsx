import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { RetreatModel } from '@/models/orders/orderRecord';
import { retreatTone } from '@/models/returns/retreat';

interface RetreatCardProps {
  item: RetreatModel;
  /** Whoever stands on the other side. */
  party: string;
  open: () => void;
  children: ReactNode;
}

/** A return in its list, on both sides. */
export const RetreatCard = ({ item, party, open, children }: RetreatCardProps) => (
  <Touch role="link" style={[pageStyles.listCard, styles.card]} onPress={open}>
    <View style={pageStyles.line}>
      <Label
        type="gray"
        size="sm"
        number
        style={pageStyles.flex1}
        text={`${item.Type || item.RetreatType}单号：${item.OddNumber}`}
      />
      <Tag tone={retreatTone(item.Status)} text={item.StatusText} />
    </View>
    <View style={pageStyles.line}>
      <Icon icon="ft_user" size={16} color={theme.textSecond} />
      <Label bold style={pageStyles.flex1} text={party} />
      <Label type="lightgray" size="sm" text={item.RetreatType} />
    </View>
    {children}
  </Touch>
);

const styles = sheetOnUse(() => StyleSheet.create({ card: { gap: 6, padding: theme.cardPadding } }));

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { callCustomer } from '@/components/customers/reach';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { DasCustomer } from '@/services/figures/das';

export const CustomerName = ({ name, code, tel }: Partial<DasCustomer>) => (
  <View style={pageStyles.line}>
    <Label bold ellipsizeMode="middle" style={pageStyles.flex1}>
      {name || '游客'}
      {code ? (
        <Run type="lightgray" size="xs" bold={false}>
          【{code}】
        </Run>
      ) : null}
    </Label>
    {tel ? (
      <Touch reach={12} aria-label={`拨打${tel}`} onPress={() => callCustomer(tel)} style={styles.phone}>
        <Icon icon="tel" size={16} color={theme.linkColor} />
        <Label type="link" size="sm" number text={tel} />
      </Touch>
    ) : null}
  </View>
);

interface CustomerCardProps {
  customer: DasCustomer;
  /** What is told of the customer: name and value, a line each. */
  facts: readonly (readonly [name: string, value: ReactNode])[];
  onPress?: () => void;
}

/** A customer of the statistics, with the way to call and to more about it. */
export const CustomerCard = ({ customer, facts, onPress }: CustomerCardProps) => (
  <View style={[pageStyles.listCard, styles.card]}>
    <CustomerName {...customer} />
    <Touch role={onPress ? 'link' : 'none'} disabled={!onPress} onPress={onPress} style={pageStyles.line}>
      <View style={styles.facts}>
        {facts.map(([name, value]) => (
          <Label key={name} type="gray" size="sm" number>
            {name}：{value || '-'}
          </Label>
        ))}
      </View>
      {onPress ? <Onward /> : null}
    </Touch>
  </View>
);

const styles = StyleSheet.create({
  card: { gap: 8, padding: theme.cardPadding },
  phone: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  facts: { flex: 1, gap: 4 },
});

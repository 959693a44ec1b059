import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';

interface SectionProps {
  title: string;
  /** At the right end of the title's line. */
  side?: ReactNode;
  children: ReactNode;
}

/** A card with a heading. */
export function Section({ title, side, children }: SectionProps) {
  return (
    <Card>
      <View style={styles.head}>
        <Label bold role="heading" text={title} />
        {side}
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
  },
});

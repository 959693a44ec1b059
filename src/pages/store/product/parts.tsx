import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';

/** One of the white cards that the page consists of. */
export function Section({ title, children }: { title?: string; children: ReactNode }) {
  return (
    <View style={styles.section}>
      {title ? <Label bold role="heading" style={styles.title} text={title} /> : null}
      {children}
    </View>
  );
}

interface EntryProps {
  /** Another entry stands above. */
  isNext?: boolean;
  title?: ReactNode;
  /** Right of the title, before the arrow. */
  note?: ReactNode;
  onPress?: () => void;
  children?: ReactNode;
}

/** A row that leads on. */
export function Entry({ isNext, title, note, onPress, children }: EntryProps) {
  return (
    <Touch
      role={onPress ? 'link' : 'none'}
      disabled={!onPress}
      onPress={onPress}
      style={[pageStyles.line, styles.entry, isNext && styles.next]}
    >
      {title ? <Label bold>{title}</Label> : null}
      <View style={[pageStyles.line, pageStyles.flex1]}>{children}</View>
      {note ? (
        <Label type="gray" size="sm">
          {note}
        </Label>
      ) : null}
      {onPress ? <Onward /> : null}
    </Touch>
  );
}

const styles = StyleSheet.create({
  section: {
    marginTop: theme.cardGap,
    marginHorizontal: theme.cardGap,
    borderRadius: theme.cardRadius,
    overflow: 'hidden',
    backgroundColor: theme.cardColor,
  },
  title: { paddingTop: theme.cardPadding, paddingHorizontal: theme.cardPadding },
  entry: {
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
    paddingVertical: 8,
  },
  next: { ...lineAbove, marginHorizontal: theme.cardPadding, paddingHorizontal: 0 },
});

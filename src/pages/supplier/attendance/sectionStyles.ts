import { StyleSheet } from 'react-native';
import { lineAbove, theme } from '@/kit/theme';

/** What the tabs of the section have in common. */
export const sectionStyles = StyleSheet.create({
  page: { gap: theme.cardGap, padding: theme.cardGap },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: theme.cardPadding,
  },
  line: lineAbove,
  texts: { flex: 1, gap: 2 },
  photo: { width: 60, height: 60, borderRadius: 8, overflow: 'hidden' },
});

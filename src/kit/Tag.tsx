import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from './Label';
import { sheetOnUse, theme } from './theme';

export type TagTone = 'accent' | 'gray' | 'link' | 'warning' | 'success';

interface TagProps {
  text: string;
  /** Promotions are pale red, other facts grey; a state is amber while open, green when done, grey when closed. */
  tone?: TagTone;
  /** A stronger word in front. */
  head?: string;
}

/** A small mark with a word or two. */
export const Tag = memo(({ text, tone = 'accent', head }: TagProps) => (
  <View style={[styles.tag, styles[tone]]}>
    {head ? <Label type={tone} size="xxs" bold text={head} style={styles.head} /> : null}
    <Label type={tone} size="xxs" number text={text} style={styles.text} />
  </View>
));

const styles = sheetOnUse(() =>
  StyleSheet.create({
    tag: { flexDirection: 'row', gap: 4, maxWidth: '100%', paddingHorizontal: 5, paddingVertical: 1, borderRadius: 4 },
    head: { flexShrink: 0 },
    text: { flexShrink: 1 },
    accent: { backgroundColor: theme.primaryTint },
    gray: { backgroundColor: theme.groundColor },
    link: { backgroundColor: theme.linkTint },
    warning: { backgroundColor: theme.warningTint },
    success: { backgroundColor: theme.successTint },
  }),
);

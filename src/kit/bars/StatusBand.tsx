import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';

/** A state is open (somebody has to act), done or closed. */
export type StatusTone = 'warning' | 'success' | 'gray';

const icons = { warning: 'time', success: 'icon_success', gray: 'icon_close' } as const;

interface StatusBandProps {
  tone?: StatusTone;
  text: string;
  /** Under the state: why, until when. */
  note?: string;
  /** At the right end. */
  children?: ReactNode;
}

/** The state of a document, across the top of its page. */
export const StatusBand = ({ tone = 'warning', text, note, children }: StatusBandProps) => (
  <View style={[styles.band, styles[tone]]}>
    <Icon icon={icons[tone]} size={20} color={theme[colours[tone]]} />
    <View style={children ? styles.beside : styles.texts}>
      <Label type={tone} size="lg" bold role="heading" text={text} />
      {note ? <Label type={tone} size="sm" text={note} /> : null}
    </View>
    {children}
  </View>
);

const colours = { warning: 'warningColor', success: 'successColor', gray: 'textSecond' } as const;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    band: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: 8,
      minHeight: 40,
      paddingVertical: 8,
      paddingHorizontal: theme.cardPadding + theme.cardGap,
    },
    texts: { flex: 1 },
    beside: { flexGrow: 1 },
    warning: { backgroundColor: theme.warningTint },
    success: { backgroundColor: theme.successTint },
    gray: { backgroundColor: theme.hairlineColor },
  }),
);

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { tidied } from '@/core/utils/text';
import { Button } from '@/kit/Button';
import { Incoming } from '@/kit/overlays/Incoming';
import { useTitleId } from '@/kit/overlays/layers';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { ScrollView } from '@/platform/scroll';

interface FilterFrameProps {
  onReset: () => void;
  onConfirm: () => void;
  children: ReactNode;
}

/** Whether a filter narrows a list, unlike `none`. */
export const narrows = <F extends object>(filter: F, none: Partial<F>): boolean =>
  (Object.keys(none) as (keyof F)[]).some((name) => filter[name] !== none[name]);

/** What was typed, without the blanks that came along. */
export const trimmed = <F extends object>(filter: F): F =>
  Object.fromEntries(
    Object.entries(filter).map(([name, value]) => [name, typeof value === 'string' ? tidied(value) : value]),
  ) as F;

/** The body of a sheet from the right that narrows a list: what is set in it counts once it is confirmed. */
export function FilterFrame({ onReset, onConfirm, children }: FilterFrameProps) {
  return (
    <View style={styles.panel}>
      <View id={useTitleId()} role="heading" aria-label="筛选" />
      <Incoming>
        <ScrollView style={pageStyles.flex1} keyboardShouldPersistTaps="handled">
          {children}
        </ScrollView>
      </Incoming>
      <View style={overlayStyles.footer}>
        <Button size="lg" title="重置" style={overlayStyles.footerBtn} onPress={onReset} />
        <Button size="lg" type="primary" title="确定" style={overlayStyles.footerBtn} onPress={onConfirm} />
      </View>
    </View>
  );
}

const styles = sheetOnUse(() => StyleSheet.create({ panel: { flex: 1, backgroundColor: theme.cardColor } }));

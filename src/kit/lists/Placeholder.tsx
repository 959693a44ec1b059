import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';
import { EmptyPicture } from './EmptyPicture';
import { Shape, type ShapeName } from './Shape';

export interface PlaceholderProps {
  state?: 'loading' | 'empty' | 'failed';
  /** Why there is nothing: the server's message, or what is missing. */
  text?: string;
  /** Offers to load again. */
  again?: () => void;
  /** What comes, drawn in grey while it loads. */
  shape?: ShapeName;
  /** A way on from an empty page, as a button. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

const texts = { loading: '正在加载，请稍候', empty: '暂无数据', failed: '加载失败' };

/** What stands in the place of a content that loads, that is empty or that could not be had. */
export function Placeholder({ state = 'empty', text, again, shape = 'rows', children, style }: PlaceholderProps) {
  const message = text || texts[state];
  if (state === 'loading') {
    return (
      <View style={[styles.loading, style]} accessibilityRole="progressbar" accessibilityLabel={message}>
        <Shape name={shape} />
      </View>
    );
  }
  return (
    <View style={[styles.box, style]} role={state === 'failed' ? 'alert' : undefined}>
      <EmptyPicture />
      <Label type="gray" size="sm" align="center" text={message} />
      <View style={styles.way}>
        {again ? <Button type="primary" title="点击重新加载" onPress={again} /> : children}
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    loading: { flex: 1, minHeight: 260, overflow: 'hidden' },
    box: { flexGrow: 1, minHeight: 260, alignItems: 'center', justifyContent: 'center', gap: 10, padding: 24 },
    way: { minHeight: theme.buttonHeight, justifyContent: 'center' },
  }),
);

import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { FitLabel } from '@/kit/FitLabel';
import { Label } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { LinkTo, Widget } from './widget';

interface HeadProps {
  hasHead?: boolean;
  title?: string;
  /** Right of the title. */
  beside?: ReactNode;
  onMore?: () => void;
}

/** The head that the tenant has given a part. */
export const headOf = (widget: Widget, onLinkTo: LinkTo, more = widget.MoreUrl): HeadProps => ({
  hasHead: widget.IsShowTitle === 1,
  title: widget.Title,
  onMore: widget.IsShowMore === 1 ? () => onLinkTo(more) : undefined,
});

/** The title of a part, and the way to all that it shows a few of. */
export function WidgetHead({ hasHead, title, beside, onMore }: HeadProps) {
  if (!hasHead) return null;
  return (
    <View style={styles.head}>
      <FitLabel size="lg" bold role="heading" style={styles.title} text={title} />
      {beside}
      <View style={styles.fill} />
      {onMore ? (
        <Touch
          role="link"
          aria-label={`更多${title ?? ''}`}
          reach={{ top: 4, bottom: 4 }}
          style={styles.more}
          onPress={onMore}
        >
          <Label type="gray" size="sm" text="更多" />
          <Onward color={theme.textSecond} />
        </Touch>
      ) : null}
    </View>
  );
}

interface BoxProps extends HeadProps {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The white card around a part. */
export const WidgetBox = ({ style, children, ...head }: BoxProps) => (
  <View style={[styles.box, style]}>
    <WidgetHead {...head} />
    {children}
  </View>
);

const styles = StyleSheet.create({
  box: { overflow: 'hidden', borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  head: { flexDirection: 'row', alignItems: 'center', height: 40, gap: 10, paddingLeft: theme.cardPadding },
  title: { flexShrink: 1 },
  fill: { flex: 1 },
  more: { flexDirection: 'row', alignItems: 'center', height: 36, gap: 2, paddingHorizontal: theme.cardPadding },
});

import { StyleSheet, View, type ViewProps } from 'react-native';
import { Label } from '@/kit/Label';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';

export interface ProgressProps extends ViewProps {
  /** "outside": the percentage beside the bar, for coloured grounds. */
  type?: 'inside' | 'outside';
  /** The sold share in percent. */
  count?: number;
  finishingText?: string;
  finishedText?: string;
  width?: number;
  height?: number;
}

/** How much of an offer is sold. */
export function Progress({
  type = 'inside',
  count = 0,
  finishingText = '即将抢完',
  finishedText = '已抢完',
  width = 100,
  height = 10,
  style,
  ...others
}: ProgressProps) {
  const outside = type === 'outside';
  const label = count >= 80 ? (count === 100 ? finishedText : finishingText) : '';
  const share = `${count}%`;
  const bar = (
    <View style={[styles.track, outside && [styles.outerTrack, { width, height: Math.max(height, 13) }]]}>
      <View style={[styles.fill, outside && styles.outerFill, { width: `${Math.min(Math.max(count, 0), 100)}%` }]}>
        {label ? <Label size="xxs" align="center" style={styles.label} text={label} /> : null}
      </View>
      {label || outside ? null : <Label size="xxs" align="center" style={[styles.label, styles.share]} text={share} />}
    </View>
  );
  return (
    <View
      role="progressbar"
      aria-label="已售"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={count}
      aria-valuetext={label || share}
      {...others}
      style={[outside && styles.row, style]}
    >
      {bar}
      {outside && !label ? <Label type="white" size="xs" text={share} /> : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: 5 },
    track: { height: 14 * enlarged(), borderRadius: 7, overflow: 'hidden', backgroundColor: theme.progressTrackColor },
    fill: { height: '100%', justifyContent: 'center', borderRadius: 7, backgroundColor: theme.progressColor },
    outerTrack: { backgroundColor: 'rgba(255, 255, 255, 0.35)' },
    outerFill: { backgroundColor: theme.cardColor },
    label: { color: theme.progressTextColor },
    share: { position: 'absolute', right: 6, top: 0 },
  }),
);

import { StyleSheet } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { SegmentedCarousel } from '@/kit/pictures/SegmentedCarousel';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { WidgetBox } from './WidgetBox';
import type { Widget } from './widget';

interface TipsTempProps {
  widget: Widget;
  onClickNotice?: (id: number) => void;
}

/** The shop's notices, one line at a time. */
export function TipsTemp({ widget, onClickNotice }: TipsTempProps) {
  return (
    <WidgetBox style={styles.row}>
      <Icon icon="horn" size={20} color={theme.primaryColor} />
      <SegmentedCarousel horizontal={false} style={styles.lines}>
        {widget.Datas?.map(({ Id, Title }, at) => (
          <Touch key={at} role="link" style={styles.line} onPress={() => onClickNotice?.(Number(Id) || 0)}>
            <Label size="sm" numberOfLines={1} text={Title} />
          </Touch>
        ))}
      </SegmentedCarousel>
    </WidgetBox>
  );
}

const HEIGHT = 40;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, height: HEIGHT, paddingHorizontal: theme.cardPadding },
  lines: { flex: 1, height: HEIGHT },
  line: { height: HEIGHT, justifyContent: 'center' },
});

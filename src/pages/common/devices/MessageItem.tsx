import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import type { PictureSource } from '@/kit/pictures/Imager';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';

interface MessageItemProps {
  icon?: PictureSource;
  title: string;
  time?: string;
  desc: string;
  onPress: () => void;
}

/** One conversation of a list. */
export function MessageItem({ icon, title, time, desc, onPress }: MessageItemProps) {
  return (
    <Touch style={styles.row} onPress={onPress}>
      {icon ? <Imager source={icon} resizeMode="contain" style={styles.icon} /> : null}
      <View style={styles.body}>
        <View style={pageStyles.line}>
          <Label bold style={pageStyles.flex1} text={title} />
          {time ? <Label type="lightgray" size="xs" text={time} /> : null}
        </View>
        <Label type="gray" size="sm" numberOfLines={2} text={desc} />
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
  icon: { width: 44, height: 44 },
  body: { ...lineBelow, flex: 1, gap: 4, paddingVertical: 12, paddingRight: theme.cardPadding },
});

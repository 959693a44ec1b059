import { StyleSheet, Text, View } from 'react-native';
import type { PictureSource } from '@/kit/pictures/Imager';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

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
        <View style={styles.head}>
          <Text numberOfLines={1} style={styles.title}>
            {title}
          </Text>
          {time ? <Text style={styles.time}>{time}</Text> : null}
        </View>
        <Text numberOfLines={2} style={styles.text}>
          {desc}
        </Text>
      </View>
    </Touch>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingLeft: theme.cardPadding,
      backgroundColor: theme.cardColor,
    },
    icon: { width: 44, height: 44 },
    body: {
      flex: 1,
      gap: 4,
      paddingVertical: 12,
      paddingRight: theme.cardPadding,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
    },
    head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    title: { flex: 1, color: theme.textColor, fontSize: theme.labelFontSizeMD, fontWeight: '600' },
    time: { color: theme.textHint, fontSize: theme.labelFontSizeXS },
    text: { color: theme.textSecond, fontSize: theme.labelFontSizeSM, lineHeight: 20 },
  }),
);

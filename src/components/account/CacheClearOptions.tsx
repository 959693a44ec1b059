import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

/** 0: everything, 1: pictures, 2: what the network left, 3: files. */
export type CacheKind = 0 | 1 | 2 | 3;

export interface CacheClearOptionsProps {
  /** Sizes in megabytes. */
  imageSize?: number | string;
  httpSize?: number | string;
  fileSize?: number | string;
  onChecked?: (kind: CacheKind) => void;
}

/** What is to be cleared. */
export function CacheClearOptions({ imageSize = 0, httpSize = 0, fileSize = 0, onChecked }: CacheClearOptionsProps) {
  const [chosen, setChosen] = useState<CacheKind>(0);
  const options: { kind: CacheKind; text: string }[] = [
    { kind: 1, text: `图片 ${imageSize}M` },
    { kind: 2, text: `网络 ${httpSize}M` },
    { kind: 3, text: `文件 ${fileSize}M` },
    { kind: 0, text: '所有' },
  ];
  return (
    <View role="radiogroup">
      {options.map(({ kind, text }) => (
        <Touch
          key={kind}
          role="radio"
          aria-checked={kind === chosen}
          style={styles.row}
          onPress={() => {
            setChosen(kind);
            onChecked?.(kind);
          }}
        >
          <Label text={text} />
          <Icon
            icon={kind === chosen ? 'radio_on' : 'radio'}
            size={20}
            color={kind === chosen ? theme.primaryColor : theme.radioUncheckedTintColor}
          />
        </Touch>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      minHeight: theme.rowHeight,
      paddingHorizontal: 16,
    },
  }),
);

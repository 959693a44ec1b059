import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { FitLabel } from '@/kit/FitLabel';

import { Imager, type PictureSource } from '@/kit/pictures/Imager';
import { Touch, type TouchProps } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

export interface ChoseItemProps extends Omit<TouchProps, 'reach' | 'children'> {
  text?: ReactNode;
  /** Makes a picture chip. */
  img?: PictureSource;
  checked?: boolean;
  /** Only dims the chip: its owner decides what a press does. */
  disabled?: boolean;
}

/** A chip among others to choose from. */
export function ChoseItem({ text, img, checked = false, disabled = false, style, ...others }: ChoseItemProps) {
  return (
    <Touch
      role="radio"
      aria-checked={checked}
      {...others}
      reach={{ top: 7, bottom: 7, left: 4, right: 4 }}
      style={[
        styles.chip,
        img && styles.picture,
        checked && styles.on,
        img && checked && styles.onPicture,
        disabled && styles.off,
        style,
      ]}
    >
      {typeof text === 'string' || typeof text === 'number' ? (
        <FitLabel type={checked ? 'accent' : 'default'} bold={checked} text={text} />
      ) : (
        text
      )}
      {img ? <Imager source={img} style={styles.image} /> : null}
    </Touch>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      height: 32,
      margin: 4,
      paddingHorizontal: 12,
      borderWidth: 1,
      borderColor: theme.groundColor,
      borderRadius: 6,
      backgroundColor: theme.groundColor,
    },
    picture: { height: 36, paddingHorizontal: 2 },
    on: { borderColor: theme.primaryTint, backgroundColor: theme.primaryTint },
    onPicture: { borderColor: theme.primaryColor },
    off: { opacity: 0.5 },
    image: { width: 30, height: 30, borderRadius: 4 },
  }),
);

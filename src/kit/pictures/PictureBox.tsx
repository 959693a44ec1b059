import type { ReactNode } from 'react';
import {
  Image,
  type ImageSourcePropType,
  type ImageStyle,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { FitLabel } from '@/kit/FitLabel';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';

import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

export interface AddButtonLook {
  buttonText?: string;
  /** Takes the place of the plus. */
  buttonImage?: ImageSourcePropType;
  buttonStyle?: StyleProp<ViewStyle>;
  iconStyle?: StyleProp<ImageStyle>;
  textStyle?: StyleProp<TextStyle>;
}

interface AddButtonProps extends AddButtonLook {
  label: string;
  icon?: IconName;
  onPress: () => void;
}

export function AddButton(props: AddButtonProps) {
  const { buttonText, buttonImage, buttonStyle, iconStyle, textStyle, label, icon = 'add-line', onPress } = props;
  return (
    <Touch accessibilityLabel={buttonText || label} style={[styles.box, styles.free, buttonStyle]} onPress={onPress}>
      {buttonImage ? (
        <Image source={buttonImage} style={[styles.icon, iconStyle]} />
      ) : (
        <Icon icon={icon} size={26} color={theme.textHint} />
      )}
      {!!buttonText && <FitLabel type="lightgray" size="xs" style={[styles.text, textStyle]} text={buttonText} />}
    </Touch>
  );
}

interface PictureBoxProps {
  source?: ImageSourcePropType;
  /** What screen readers call it. */
  label: string;
  style?: StyleProp<ViewStyle>;
  onRemove: () => void;
  children?: ReactNode;
}

/** A small picture with a mark that removes it. */
export function PictureBox({ source, label, style, onRemove, children }: PictureBoxProps) {
  return (
    <View style={[styles.box, style]}>
      {source && (
        <Image
          source={source}
          resizeMode="contain"
          resizeMethod="resize"
          accessibilityLabel={label}
          style={styles.picture}
        />
      )}
      {children}
      <Touch reach={11} accessibilityLabel={`删除${label}`} style={styles.remove} onPress={onRemove}>
        <Icon icon="close-line" size={14} color={theme.textInverse} />
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: theme.hairlineColor,
    borderRadius: 6,
    backgroundColor: theme.fieldColor,
  },
  // Nothing stands there yet.
  free: { borderStyle: 'dashed', borderColor: theme.textDisabled, backgroundColor: theme.cardColor },
  icon: { width: 30, height: 30 },
  text: { marginTop: 4, paddingHorizontal: 4 },
  picture: { width: '100%', height: '100%', borderRadius: 5 },
  remove: {
    position: 'absolute',
    top: -7,
    right: -7,
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 11,
    backgroundColor: theme.textSecond,
  },
});

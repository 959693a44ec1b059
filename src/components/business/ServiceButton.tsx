import { StyleSheet, Text, View, type ViewProps } from 'react-native';
import { Icon } from '../Icon';
import { Touch } from '../kit/Touch';
import { sheetOnUse, theme } from '../theme';

export interface ServiceButtonProps extends ViewProps {
  isShowServer?: boolean;
  isShowPhone?: boolean;
  onClickServer?: () => void;
  onClickPhone?: () => void;
}

/** Customer service and phone, floating over the lower right corner of the parent. */
export function ServiceButton({
  isShowServer,
  isShowPhone,
  onClickServer,
  onClickPhone,
  style,
  ...others
}: ServiceButtonProps) {
  if (!isShowServer && !isShowPhone) return null;
  return (
    <View {...others} style={[styles.box, style]}>
      {isShowServer ? (
        <Touch style={styles.button} onPress={onClickServer}>
          <Icon icon="service" size={24} color={theme.textInverse} />
          <Text style={styles.text}>客服</Text>
        </Touch>
      ) : null}
      {isShowPhone ? (
        <>
          <View style={styles.line} />
          <Touch style={styles.button} onPress={onClickPhone}>
            <Icon icon="icon_tel" size={20} color={theme.textInverse} />
            <Text style={styles.text}>电话</Text>
          </Touch>
        </>
      ) : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    box: {
      position: 'absolute',
      right: 15,
      bottom: 15,
      width: 45,
      zIndex: 99,
      alignItems: 'center',
      borderRadius: 12,
      backgroundColor: 'rgba(0, 0, 0, 0.5)',
    },
    button: { width: 45, minHeight: 48, alignItems: 'center', justifyContent: 'center', gap: 2 },
    line: { width: 40, height: 1, backgroundColor: theme.textInverse },
    text: { color: theme.textInverse, fontSize: theme.labelFontSizeXS },
  }),
);

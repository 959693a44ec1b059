import { Animated, type NativeScrollEvent, StyleSheet, View, type ViewProps } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { move } from '@/kit/overlays/motion';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

export interface ServiceButtonProps extends ViewProps {
  isShowServer?: boolean;
  isShowPhone?: boolean;
  onClickServer?: () => void;
  onClickPhone?: () => void;
  /** How far they have stepped aside, see `stepAside`. */
  aside?: Animated.Value;
}

const ASIDE = 75;
/** About half a screen: whoever scrolls up so far is on the way back. */
const WAY_BACK = 400;

/** Gets the buttons out of the way while the page is read downwards, so that all under them can be pressed. */
export function stepAside() {
  const aside = new Animated.Value(0);
  let isAside = false;
  /** Where the page last turned. */
  let turn = 0;
  return {
    aside,
    onScroll({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent): void {
      // A page springs back at its ends.
      const y = Math.max(0, Math.min(contentOffset.y, contentSize.height - layoutMeasurement.height));
      const moved = isAside ? turn - y : y - turn;
      if (moved < 0) turn = y;
      if (isAside ? moved < WAY_BACK && y > 0 : moved < 8) return;
      isAside = !isAside;
      turn = y;
      move(aside, isAside ? ASIDE : 0);
    },
  };
}

/** Customer service and phone, floating over the lower right corner of the parent. */
export function ServiceButton({
  isShowServer,
  isShowPhone,
  onClickServer,
  onClickPhone,
  aside,
  style,
  ...others
}: ServiceButtonProps) {
  if (!isShowServer && !isShowPhone) return null;
  return (
    <Animated.View {...others} style={[styles.box, style, aside && { transform: [{ translateX: aside }] }]}>
      {isShowServer ? (
        <Touch style={styles.button} onPress={onClickServer}>
          <Icon icon="service" size={24} color={theme.textInverse} />
          <Label type="white" size="xs" text="客服" />
        </Touch>
      ) : null}
      {isShowPhone ? (
        <>
          <View style={styles.line} />
          <Touch style={styles.button} onPress={onClickPhone}>
            <Icon icon="icon_tel" size={20} color={theme.textInverse} />
            <Label type="white" size="xs" text="电话" />
          </Touch>
        </>
      ) : null}
    </Animated.View>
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
  }),
);

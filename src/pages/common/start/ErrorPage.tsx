import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import Svg, { Circle, Ellipse, Path, Rect } from '@/platform/svg';

const UNKNOWN = '未知错误';

function Picture() {
  const { width } = useWindowDimensions();
  const side = Math.min(width, 480);
  return (
    <Svg width={side * 0.8} height={side * 0.62} viewBox="0 0 312 242" aria-hidden>
      <Ellipse cx={156} cy={214} rx={110} ry={10} fill={theme.hairlineColor} />
      <Rect x={76} y={52} width={160} height={112} rx={12} fill={theme.cardColor} stroke={theme.textDisabled} />
      <Path d="M76 76h160" stroke={theme.textDisabled} />
      {[92, 106, 120].map((x) => (
        <Circle key={x} cx={x} cy={64} r={4} fill={theme.hairlineColor} />
      ))}
      <Path
        d="m156 90 34 58a4 4 0 0 1-3.4 6h-61.2a4 4 0 0 1-3.4-6l34-58Z"
        fill={theme.primaryTint}
        stroke={theme.primaryColor}
        strokeWidth={3}
        strokeLinejoin="round"
      />
      <Path d="M156 112v18M156 140v1" stroke={theme.primaryColor} strokeWidth={5} strokeLinecap="round" />
      <Path d="M128 206h56M146 164v42M166 164v42" stroke={theme.textDisabled} strokeWidth={3} strokeLinecap="round" />
    </Svg>
  );
}

/** Says why a page can't show what it was opened for; the buttons are its opener's. */
export default class ErrorPage extends BasePage<FrameState> {
  override state: FrameState = { pageTitle: '系统提示' };

  protected override detour() {
    return () => NavigateHelper.navigate(this.getNavigationParams<'Error'>().routeName || 'Home');
  }

  override _render() {
    const { title, message, messages = [], buttons = [] } = this.getNavigationParams<'Error'>();
    const reasons = message && message !== UNKNOWN ? [...messages, message] : messages;
    return (
      <View style={styles.page}>
        <Picture />
        <Label
          type="lightgray"
          align="center"
          style={styles.title}
          text={title || `哎呀，访问出现错误啦${reasons.length ? '，可能的原因：' : ''}`}
        />
        {reasons.map((reason, at) => (
          <Label
            type="lightgray"
            size="sm"
            align="center"
            key={reason}
            style={styles.reason}
            text={`${at + 1}、${reason}`}
          />
        ))}
        <View style={styles.buttons}>
          {buttons.map((button) => (
            <Button
              key={button.title}
              type="primary"
              size="lg"
              title={button.title}
              style={styles.button}
              onPress={() => button.callback?.()}
            />
          ))}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 20, paddingBottom: 60 },
  title: { marginVertical: 10 },
  reason: { lineHeight: 24 },
  buttons: { flexDirection: 'row', gap: 12, width: '80%', marginTop: 24 },
  button: { flex: 1 },
});

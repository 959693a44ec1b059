import picLine from '@iconify-icons/mingcute/pic-line';
import { Component } from 'react';
import {
  ActivityIndicator,
  Animated,
  type GestureResponderEvent,
  Image,
  type NativeTouchEvent,
  PanResponder,
  StyleSheet,
  View,
} from 'react-native';
import { movesFreely } from '@/platform/drag';
import { Glyph } from './kit/Glyph';
import { move } from './kit/motion';
import { theme } from './theme';

export interface ZoomPictureProps {
  uri: string;
  label: string;
  width: number;
  height: number;
  onTap: () => void;
  /** A long press, or the right button of a mouse. */
  onHold: () => void;
  onZoom: (zoomed: boolean) => void;
}

const HOLD = 500;
const DOUBLE_TAP = 260;
const LARGEST = 4;

const between = (value: number, low: number, high: number): number => Math.min(Math.max(value, low), high);
const distance = ([a, b]: NativeTouchEvent[]): number => Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY);

/** A picture that two fingers or a double tap enlarge. */
export class ZoomPicture extends Component<ZoomPictureProps, { status: 'loading' | 'shown' | 'failed' }> {
  override state = { status: 'loading' as 'loading' | 'shown' | 'failed' };
  private scale = new Animated.Value(1);
  private x = new Animated.Value(0);
  private y = new Animated.Value(0);
  /** What the three values above show. */
  private now = { scale: 1, x: 0, y: 0 };
  private last = { fingers: 0, x: 0, y: 0, distance: 1 };
  private moved = false;
  private hold?: ReturnType<typeof setTimeout>;
  private tap?: ReturnType<typeof setTimeout>;

  override componentWillUnmount(): void {
    clearTimeout(this.hold);
    clearTimeout(this.tap);
  }

  private place(scale: number, x: number, y: number, slowly = false): void {
    const { width, height, onZoom } = this.props;
    const wide = (width * (scale - 1)) / 2;
    const high = (height * (scale - 1)) / 2;
    if (scale > 1 !== this.now.scale > 1) onZoom(scale > 1);
    this.now = { scale, x: between(x, -wide, wide), y: between(y, -high, high) };
    for (const name of ['scale', 'x', 'y'] as const) {
      if (slowly) move(this[name], this.now[name]);
      else this[name].setValue(this.now[name]);
    }
  }

  private follow = ({ nativeEvent }: GestureResponderEvent): void => {
    const touches = nativeEvent.touches.length ? nativeEvent.touches : [nativeEvent];
    const fingers = Math.min(touches.length, 2);
    const at = { fingers, x: touches[0].pageX, y: touches[0].pageY, distance: fingers > 1 ? distance(touches) : 1 };
    if (fingers === this.last.fingers) {
      const { scale, x, y } = this.now;
      const grown = between((scale * at.distance) / this.last.distance, 1, LARGEST);
      if (fingers > 1) this.place(grown, (x * grown) / scale, (y * grown) / scale);
      else if (scale > 1) this.place(scale, x + at.x - this.last.x, y + at.y - this.last.y);
    }
    this.last = at;
  };

  private release = (): void => {
    clearTimeout(this.hold);
    if (this.moved) return;
    this.moved = true;
    if (!this.tap) {
      this.tap = setTimeout(() => {
        this.tap = undefined;
        this.props.onTap();
      }, DOUBLE_TAP);
      return;
    }
    clearTimeout(this.tap);
    this.tap = undefined;
    this.place(this.now.scale > 1 ? 1 : 2.5, 0, 0, true);
  };

  private pan = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    // An enlarged picture keeps the finger.
    onPanResponderTerminationRequest: () => this.now.scale === 1,
    onPanResponderGrant: () => {
      this.moved = false;
      this.last.fingers = 0;
      this.hold = setTimeout(() => {
        this.moved = true;
        this.props.onHold();
      }, HOLD);
    },
    onPanResponderMove: (event, { dx, dy, numberActiveTouches }) => {
      if (Math.abs(dx) + Math.abs(dy) > 6 || numberActiveTouches > 1) {
        this.moved = true;
        clearTimeout(this.hold);
      }
      this.follow(event);
    },
    onPanResponderRelease: this.release,
    onPanResponderTerminate: () => clearTimeout(this.hold),
  });

  override render() {
    const { uri, label, width, height, onHold } = this.props;
    const { status } = this.state;
    const { x: translateX, y: translateY, scale } = this;
    const menu = {
      onContextMenu: (event: Event) => {
        event.preventDefault();
        clearTimeout(this.hold);
        this.moved = true;
        onHold();
      },
    };
    return (
      <View {...this.pan.panHandlers} {...menu} style={[{ width, height }, movesFreely]}>
        <Animated.View style={{ transform: [{ translateX }, { translateY }, { scale }] }}>
          {uri !== '' && (
            <Image
              source={{ uri }}
              resizeMode="contain"
              accessibilityLabel={label}
              style={{ width, height }}
              onLoad={() => this.setState({ status: 'shown' })}
              onError={() => this.setState({ status: 'failed' })}
            />
          )}
        </Animated.View>
        {status !== 'shown' && (
          <View style={styles.middle} pointerEvents="none">
            {status === 'loading' && uri !== '' ? (
              <ActivityIndicator size="large" color={theme.primaryColor} />
            ) : (
              <Glyph data={picLine} size={72} color={theme.textHint} />
            )}
          </View>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  middle: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});

import { Component, type ReactNode } from 'react';
import {
  Animated,
  type GestureResponderEvent,
  type LayoutChangeEvent,
  type NativeTouchEvent,
  PanResponder,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native';
import { move } from '@/kit/overlays/motion';
import { movesFreely } from '@/platform/drag';

export interface TransformViewProps {
  /** How far it can be enlarged. */
  maxScale?: number;
  onTap?: () => void;
  /** A long press, or the right button of a mouse. */
  onHold?: () => void;
  onZoom?: (zoomed: boolean) => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

const HOLD = 500;
const DOUBLE_TAP = 260;

const between = (value: number, low: number, high: number): number => Math.min(Math.max(value, low), high);
const distance = ([a, b]: NativeTouchEvent[]): number => Math.hypot(a.pageX - b.pageX, a.pageY - b.pageY);

/** Content that two fingers or a double tap enlarge, and that one finger then moves about. */
export class TransformView extends Component<TransformViewProps> {
  private scale = new Animated.Value(1);
  private x = new Animated.Value(0);
  private y = new Animated.Value(0);
  private size = { width: 0, height: 0 };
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
    const wide = (this.size.width * (scale - 1)) / 2;
    const high = (this.size.height * (scale - 1)) / 2;
    if (scale > 1 !== this.now.scale > 1) this.props.onZoom?.(scale > 1);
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
      const grown = between((scale * at.distance) / this.last.distance, 1, this.props.maxScale ?? 4);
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
        this.props.onTap?.();
      }, DOUBLE_TAP);
      return;
    }
    clearTimeout(this.tap);
    this.tap = undefined;
    this.place(this.now.scale > 1 ? 1 : 2.5, 0, 0, true);
  };

  private pan = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    // Enlarged, it keeps the finger.
    onPanResponderTerminationRequest: () => this.now.scale === 1,
    onPanResponderGrant: () => {
      this.moved = false;
      this.last.fingers = 0;
      this.hold = setTimeout(() => {
        this.moved = true;
        this.props.onHold?.();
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
    const { x: translateX, y: translateY, scale } = this;
    const menu = {
      onContextMenu: (event: Event) => {
        event.preventDefault();
        clearTimeout(this.hold);
        this.moved = true;
        this.props.onHold?.();
      },
    };
    return (
      <View
        {...this.pan.panHandlers}
        {...menu}
        onLayout={({ nativeEvent }: LayoutChangeEvent) => {
          this.size = nativeEvent.layout;
        }}
        style={[{ overflow: 'hidden' }, movesFreely, this.props.style]}
      >
        <Animated.View style={{ transform: [{ translateX }, { translateY }, { scale }] }}>
          {this.props.children}
        </Animated.View>
      </View>
    );
  }
}

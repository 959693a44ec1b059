import { Component, type ReactNode } from 'react';
import {
  Animated,
  PanResponder,
  type PanResponderGestureState,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { theme } from '@/kit/theme';
import { ignoreNextClick, movesSideways } from '@/platform/drag';

export interface SwiperRowProps {
  /** Width of the actions; 0 for none. */
  actWidth: number;
  style?: StyleProp<ViewStyle>;
  /** The actions, then the row's content. */
  children: [ReactNode, ReactNode];
}

const isSideways = ({ dx, dy }: PanResponderGestureState) => Math.abs(dx) > 50 && Math.abs(dy) < 10;

/** A list row that slides aside and uncovers its actions. */
export class SwiperRow extends Component<SwiperRowProps> {
  private offset = new Animated.Value(0);
  /** Where the row rests between two gestures. */
  private rest = 0;
  /** How far the finger had come when the row took the gesture from a button. */
  private before = 0;

  private move = (_event: unknown, gesture: PanResponderGestureState): void => {
    const dx = this.before + gesture.dx;
    if (Math.abs(gesture.dy) > Math.abs(dx)) return;
    this.offset.setValue(Math.max(Math.min(this.rest + dx, 10), -2 * this.props.actWidth));
  };

  private end = (_event: unknown, gesture: PanResponderGestureState): void => {
    const dx = this.before + gesture.dx;
    const { dy } = gesture;
    if (Math.abs(dx) > 3) ignoreNextClick();
    // Scrolling the list with a slanting finger opens nothing.
    this.rest = dx < -10 && Math.abs(dx) > Math.abs(dy) ? -this.props.actWidth : 0;
    this.offset.setValue(this.rest);
  };

  private pan = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    onStartShouldSetPanResponderCapture: () => {
      this.before = 0;
      return false;
    },
    onMoveShouldSetPanResponderCapture: (_event, gesture) => {
      const takes = isSideways(gesture);
      if (takes) this.before = gesture.dx;
      return takes;
    },
    // A touch that only begins here must leave the list its movement up and down.
    onShouldBlockNativeResponder: (_event, gesture) => isSideways(gesture),
    onPanResponderMove: this.move,
    onPanResponderRelease: this.end,
    onPanResponderTerminate: this.end,
  });

  override render() {
    const [actions, content] = this.props.children;
    return (
      <View {...this.pan.panHandlers} style={[movesSideways, this.props.style]}>
        <View style={styles.actions}>{actions}</View>
        <Animated.View style={{ transform: [{ translateX: this.offset }] }}>{content}</Animated.View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  actions: {
    ...StyleSheet.absoluteFill,
    flexDirection: 'row',
    justifyContent: 'flex-end',
    overflow: 'hidden',
    backgroundColor: theme.groundColor,
  },
});

import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { theme } from '@/kit/theme';

/** The same dot, moved by the browser itself: drawn step by step, it would keep a slow phone from the next press. */
export class StepperParabolic extends Component {
  private dot = createRef<View>();

  run = (fromX: number, fromY: number, toX: number, toY: number): void => {
    const at = (x: number, y: number, opacity: number) => ({ transform: `translate(${x}px, ${y}px)`, opacity });
    const rising = { ...at(fromX + (toX - fromX) * 0.05, fromY - 10, 0.95), offset: 0.05 };
    const flight = [at(fromX, fromY, 1), rising, at(toX, toY, 0)];
    const dot = this.dot.current as unknown as HTMLElement | null;
    dot?.animate(flight, { duration: 1000, easing: 'ease-in-out' });
  };

  override render() {
    return <View ref={this.dot} pointerEvents="none" aria-hidden style={styles.dot} />;
  }
}

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    left: 0,
    top: 0,
    zIndex: 999,
    width: 10,
    height: 10,
    borderRadius: 5,
    opacity: 0,
    backgroundColor: theme.primaryColor,
  },
});

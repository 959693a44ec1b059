import { Component, createRef } from 'react';
import { View } from 'react-native';
import { dot } from './flyingDot';

/** The same dot, moved by the browser itself: drawn step by step, it would keep a slow phone from the next press. */
export class StepperParabolic extends Component {
  private dot = createRef<View>();

  run = (fromX: number, fromY: number, toX: number, toY: number): void => {
    const at = (x: number, y: number, opacity: number) => ({ transform: `translate(${x}px, ${y}px)`, opacity });
    const rising = { ...at(fromX + (toX - fromX) * 0.05, fromY - 10, 0.95), offset: 0.05 };
    const flight = [at(fromX, fromY, 1), rising, at(toX, toY, 0)];
    const shown = this.dot.current as unknown as HTMLElement | null;
    shown?.animate(flight, { duration: 1000, easing: 'ease-in-out' });
  };

  override render() {
    return <View ref={this.dot} pointerEvents="none" aria-hidden style={[dot, { opacity: 0 }]} />;
  }
}

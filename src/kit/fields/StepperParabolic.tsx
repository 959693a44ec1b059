import { Component } from 'react';
import { Animated } from 'react-native';
import { nativeDriver } from '@/kit/overlays/motion';
import { dot } from './flyingDot';

interface Flight {
  fromX: number;
  fromY: number;
  toX: number;
  toY: number;
}

/** The dot that flies to the cart when goods are added; a page places one over its content and calls `run`. */
export class StepperParabolic extends Component<object, { flight: Flight | null }> {
  override state = { flight: null as Flight | null };
  private progress = new Animated.Value(0);

  run = (fromX: number, fromY: number, toX: number, toY: number): void => {
    this.progress.stopAnimation();
    this.progress = new Animated.Value(0);
    const { progress } = this;
    this.setState({ flight: { fromX, fromY, toX, toY } }, () =>
      Animated.timing(progress, { toValue: 1, duration: 1000, useNativeDriver: nativeDriver }).start(),
    );
  };

  override componentWillUnmount(): void {
    this.progress.stopAnimation();
  }

  override render() {
    const { flight } = this.state;
    if (!flight) return null;
    const { fromX, fromY, toX, toY } = flight;
    const along = (inputRange: number[], outputRange: number[]) =>
      this.progress.interpolate({ inputRange, outputRange });
    return (
      <Animated.View
        pointerEvents="none"
        aria-hidden
        style={[
          dot,
          {
            opacity: along([0, 1], [1, 0]),
            transform: [
              { translateX: along([0, 1], [fromX, toX]) },
              { translateY: along([0, 0.05, 1], [fromY, fromY - 10, toY]) },
            ],
          },
        ]}
      />
    );
  }
}

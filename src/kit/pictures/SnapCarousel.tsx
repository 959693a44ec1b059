import { NavigationContext } from '@react-navigation/native';
import { Component, type ReactNode } from 'react';
import { Animated, PanResponder, View } from 'react-native';
import { nativeDriver } from '@/kit/overlays/motion';
import { type Navigation, whileSeen } from '@/kit/whileSeen';
import { ignoreNextClick, movesSideways } from '@/platform/drag';

export interface SnapCarouselProps<T> {
  data: readonly T[];
  renderItem: (slide: { item: T; index: number }) => ReactNode;
  sliderWidth: number;
  /** Width of one slide; the slider's when absent. */
  itemWidth?: number;
  sliderHeight?: number;
  itemHeight?: number;
  /** The last slide is followed by the first. */
  loop?: boolean;
  autoplay?: boolean;
  autoplayInterval?: number;
  firstItem?: number;
  /** False leaves every movement to the slides. */
  scrollEnabled?: boolean;
  onSnapToItem?: (index: number) => void;
}

interface State {
  /** Where the carousel rests or goes to. A looping one counts on, so this may lie outside the list. */
  page: number;
  /** The slides that may come into view. */
  from: number;
  to: number;
}

const modulo = (value: number, by: number): number => ((value % by) + by) % by;

/** A row of slides that comes to rest on one slide at a time. */
export class SnapCarousel<T> extends Component<SnapCarouselProps<T>, State> {
  static override contextType = NavigationContext;
  override state: State = this.around(this.props.firstItem ?? 0);
  private position = new Animated.Value(this.state.page);
  /** The position as the finger took it over. */
  private grabbed = 0;
  private reported = this.state.page;
  private stop = () => {};

  /** Index of the slide shown. */
  get currentIndex(): number {
    return modulo(this.state.page, Math.max(this.props.data.length, 1));
  }

  override componentDidMount(): void {
    this.play();
  }

  override componentDidUpdate(before: SnapCarouselProps<T>): void {
    const { data, autoplay, autoplayInterval } = this.props;
    const resized = data.length !== before.data.length;
    if (resized) {
      const index = before.data.length ? modulo(this.state.page, before.data.length) : this.state.page;
      this.rest(index < data.length ? index : 0);
    }
    if (resized || autoplay !== before.autoplay || autoplayInterval !== before.autoplayInterval) this.play();
  }

  override componentWillUnmount(): void {
    this.stop();
    this.position.stopAnimation();
  }

  snapToItem(index: number): void {
    this.goTo(this.state.page + index - this.currentIndex);
  }

  private get loops(): boolean {
    return this.props.loop === true && this.props.data.length > 1;
  }

  private get step(): number {
    return this.props.itemWidth || this.props.sliderWidth || 1;
  }

  private around(page: number): State {
    const { sliderWidth, itemWidth = sliderWidth } = this.props;
    const reach = itemWidth < sliderWidth ? 2 : 1;
    return { page, from: page - reach, to: page + reach };
  }

  private play(): void {
    this.stop();
    const { autoplay, autoplayInterval = 4000, data } = this.props;
    if (!autoplay || data.length < 2) return;
    const next = () => this.goTo(this.loops ? this.state.page + 1 : (this.state.page + 1) % data.length);
    this.stop = whileSeen(this.context as Navigation, next, autoplayInterval, () => {});
  }

  private rest(page: number): void {
    this.position.setValue(page);
    this.setState(this.around(page), () => this.report());
  }

  private report(): void {
    if (this.currentIndex === this.reported) return;
    this.reported = this.currentIndex;
    this.props.onSnapToItem?.(this.reported);
  }

  private goTo(page: number): void {
    const there = this.around(page);
    this.setState(({ from, to }) => ({ page, from: Math.min(from, there.from), to: Math.max(to, there.to) }));
    Animated.timing(this.position, { toValue: page, duration: 280, useNativeDriver: nativeDriver }).start(
      ({ finished }) => {
        if (!finished) return;
        this.setState(there);
        this.report();
      },
    );
  }

  private release(dx: number, speed: number): void {
    ignoreNextClick();
    const last = this.props.data.length - 1;
    const at = this.grabbed - dx / this.step;
    const flung = Math.abs(speed) > 0.3 ? this.state.page - Math.sign(speed) : Math.round(at);
    const near = Math.min(Math.max(flung, this.state.page - 1), this.state.page + 1);
    this.goTo(this.loops ? near : Math.min(Math.max(near, 0), last));
    this.play();
  }

  private pan = PanResponder.create({
    onMoveShouldSetPanResponder: (_event, { dx, dy, numberActiveTouches }) =>
      this.props.scrollEnabled !== false &&
      this.props.data.length > 1 &&
      numberActiveTouches < 2 &&
      Math.abs(dx) > 6 &&
      Math.abs(dx) > Math.abs(dy),
    onPanResponderTerminationRequest: () => false,
    onPanResponderGrant: () => {
      this.stop();
      this.grabbed = this.state.page;
      this.position.stopAnimation((value) => {
        this.grabbed = value;
      });
    },
    onPanResponderMove: (_event, { dx }) => {
      const at = this.grabbed - dx / this.step;
      const last = this.props.data.length - 1;
      const over = this.loops ? 0 : at - Math.min(Math.max(at, 0), last);
      this.position.setValue(at - over * 0.7);
    },
    onPanResponderRelease: (_event, { dx, vx }) => this.release(dx, vx),
    onPanResponderTerminate: (_event, { dx }) => this.release(dx, 0),
  });

  override render() {
    const { data, renderItem, sliderWidth, sliderHeight, itemHeight } = this.props;
    const { step } = this;
    const count = data.length;
    const { from, to } = this.state;
    const pages = Array.from({ length: to - from + 1 }, (_, i) => from + i).filter(
      (page) => count > 0 && (this.loops || (page >= 0 && page < count)),
    );
    // A short loop shows a slide twice, at both ends of the pages drawn: six at most.
    const kinds = count * Math.ceil(6 / Math.max(count, 1));
    return (
      <View
        {...this.pan.panHandlers}
        style={[{ width: sliderWidth, height: sliderHeight ?? itemHeight, overflow: 'hidden' }, movesSideways]}
      >
        <Animated.View
          style={{
            flex: 1,
            marginLeft: (sliderWidth - step) / 2,
            transform: [{ translateX: Animated.multiply(this.position, -step) }],
          }}
        >
          {pages.map((page) => (
            <View
              key={modulo(page, kinds)}
              style={{ position: 'absolute', left: page * step, width: step, height: itemHeight ?? '100%' }}
            >
              {renderItem({ item: data[modulo(page, count)], index: modulo(page, count) })}
            </View>
          ))}
        </Animated.View>
      </View>
    );
  }
}

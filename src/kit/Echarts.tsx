import { Component, createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { ChartFrame, type ChartFrameHandle } from './chart/ChartFrame';
import { ChartInitScript, optionText } from './chart/script';
import { Shape } from './lists/Shape';

export { chartFunction } from './chart/script';

export interface ChartPress {
  name: string;
  seriesName?: string;
  seriesIndex?: number;
  dataIndex: number;
  value: unknown;
  data: unknown;
}

export interface EchartsProps {
  /** Functions in it are written with `chartFunction`. */
  option?: object;
  /** Without it the chart takes the width of its place. */
  width?: number;
  height?: number;
  backgroundColor?: string;
  onPress?: (params: ChartPress) => void;
}

/** One chart, drawn from an option record; a changed option is merged into it. */
export class Echarts extends Component<EchartsProps, { isReady: boolean }> {
  override state = { isReady: false };
  private frame = createRef<ChartFrameHandle>();
  /** Scripts that wait for the chart; null once it runs them itself. */
  private waiting: string[] | null = [];
  private drawn = '';
  private handImage: (image: string | null) => void = () => {};

  override componentDidUpdate(): void {
    if (!this.waiting && optionText(this.props.option ?? {}) !== this.drawn) this.setOption(this.props.option ?? {});
  }

  setOption(option: object, notMerge = false, lazyUpdate = false): void {
    this.drawn = optionText(option);
    this.run(`chart.setOption(${this.drawn}, ${notMerge}, ${lazyUpdate})`);
  }

  /** Offered, as `getImage` is, to pages still to come: no page of this app calls them. */
  clear(): void {
    this.drawn = '';
    this.run('chart.clear()');
  }

  /** Hands over the chart as a data address, or null. */
  getImage(callback: (image: string | null) => void): void {
    this.handImage = callback;
    this.run('chart.getImage()');
  }

  private run(script: string): void {
    if (this.waiting) this.waiting.push(script);
    else this.frame.current?.run(script);
  }

  private onReady = (): void => {
    const scripts = [ChartInitScript(this.props), ...(this.waiting ?? [])];
    this.waiting = null;
    this.drawn = optionText(this.props.option ?? {});
    for (const script of scripts) this.run(script);
    this.setState({ isReady: true });
  };

  private onMessage = (text: string): void => {
    let message: { types?: string; payload?: string };
    try {
      message = JSON.parse(text);
    } catch {
      return;
    }
    if (message.types === 'ON_PRESS') this.props.onPress?.(JSON.parse(message.payload ?? '{}'));
    if (message.types === 'GET_IMAGE') this.handImage(message.payload || null);
  };

  override render() {
    const { width, height, backgroundColor = 'transparent' } = this.props;
    return (
      <View style={{ width, height: height || 400, backgroundColor }}>
        <ChartFrame ref={this.frame} onReady={this.onReady} onMessage={this.onMessage} />
        {this.state.isReady ? null : (
          <View style={[StyleSheet.absoluteFill, styles.shape]} pointerEvents="none">
            <Shape name="figures" />
          </View>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({ shape: { overflow: 'hidden' } });

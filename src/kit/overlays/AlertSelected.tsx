import { Component } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import { Overlay } from './Overlay';

type Choose = (index: number) => void;

const LEAVING = 200;

/** The action sheet of choices. A page places it once and opens it through its reference. */
export class AlertSelected extends Component {
  private title = '';
  private items: readonly string[] = [];
  private color = theme.textColor;
  private callback: Choose = () => {};
  private key = 0;
  private timer?: ReturnType<typeof setTimeout>;

  override componentWillUnmount(): void {
    clearTimeout(this.timer);
    Overlay.hide(this.key);
  }

  show(title: string, items: readonly string[], textColor: string, callback: Choose): void {
    this.items = items;
    this.callback = callback;
    if (this.key) return Overlay.update(this.key, this.sheet());
    if (!items.length) return;
    this.title = title;
    this.color = textColor || theme.textColor;
    this.key = Overlay.show(this.sheet());
  }

  cancel = (): void => {
    Overlay.hide(this.key);
    // A sheet on its way out no longer counts: a choice may open the next one.
    this.key = 0;
  };

  choose(index: number): void {
    if (!this.key || this.timer) return;
    const chosen = this.callback;
    this.cancel();
    this.timer = setTimeout(() => {
      this.timer = undefined;
      chosen(index);
    }, LEAVING);
  }

  private sheet() {
    return (
      <Overlay.PullView modal name={this.title} overlayOpacity={0.3} style={styles.sheet} onCloseRequest={this.cancel}>
        <View style={styles.block}>
          <Label type="gray" size="sm" align="center" style={styles.title} text={this.title} />
          <ScrollView style={styles.list}>
            {this.items.map((item, index) => (
              <Touch key={index} style={styles.row} onPress={() => this.choose(index)}>
                <Label size="lg" align="center" style={{ color: this.color }} text={item} />
              </Touch>
            ))}
          </ScrollView>
        </View>
        <Touch style={[styles.block, styles.cancel]} onPress={this.cancel}>
          <Label type="link" size="lg" bold align="center" text="取消" />
        </Touch>
      </Overlay.PullView>
    );
  }

  override render() {
    return null;
  }
}

const styles = StyleSheet.create({
  sheet: { paddingHorizontal: 10, gap: 10, backgroundColor: 'transparent' },
  block: { flexShrink: 1, overflow: 'hidden', borderRadius: 14, backgroundColor: theme.cardColor },
  title: { lineHeight: 56 },
  list: { flexGrow: 0 },
  row: { ...lineAbove, height: 56, justifyContent: 'center' },
  cancel: { flexShrink: 0, height: 57, justifyContent: 'center' },
});

import { ScrollView, StyleSheet, View } from 'react-native';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { rowKeys } from '@/kit/lists/rowKeys';
import { SwipeCard } from '@/kit/lists/SwipeCard';
import { Onward } from '@/kit/Onward';
import { ask } from '@/kit/overlays/ask';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

interface Params<T> {
  selectedList: T[];
  callback: (list: T[]) => void;
}

/** The hours or the places of a rule. What is changed here counts at once, also after the back arrow. */
export abstract class RulePartList<T> extends BasePage<{ list: T[] }> {
  protected abstract emptyText: string;
  protected abstract factsOf(item: T): [name: string, value: string][];
  /** Opens the page on which one is changed, or without `index` added. */
  protected abstract edit(index?: number): void;

  constructor(props: PageProps, pageTitle: string) {
    super(props);
    this.state = { pageTitle, menuRightIcon: 'add', list: this.getNavigationParams<Params<T>>().selectedList ?? [] };
  }

  protected change = (list: T[]): void => {
    this.setState({ list });
    this.getNavigationParams<Params<T>>().callback?.(list);
  };

  override onRightPress() {
    this.edit();
  }

  private remove = (item: T) =>
    ask({
      title: '您确定要删除吗？',
      buttons: [
        { text: '取消' },
        { text: '确认', main: true, press: () => this.change(this.state.list.filter((one) => one !== item)) },
      ],
    });

  override _render() {
    const { list } = this.state;
    // By its place a row would stay aside when the one above it is deleted, and offer to delete the next.
    const keys = rowKeys(list, (item) => this.factsOf(item).join());
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.page}>
          {list.length ? null : (
            <Placeholder text={this.emptyText}>
              <Button type="secondary" title="添加" onPress={() => this.edit()} />
            </Placeholder>
          )}
          {list.map((item, at) => (
            <SwipeCard key={keys[at]} actions={[{ title: '删除', danger: true, onPress: () => this.remove(item) }]}>
              <Touch style={styles.row} onPress={() => this.edit(at)}>
                <View style={styles.facts}>
                  {this.factsOf(item).map(([name, value]) => (
                    <View key={name} style={styles.fact}>
                      <Label type="gray" style={styles.name} text={name} />
                      <Label number style={pageStyles.flex1} text={value} />
                    </View>
                  ))}
                </View>
                <Onward />
              </Touch>
            </SwipeCard>
          ))}
        </ScrollView>
        <FootBar>
          <Button type="primary" size="lg" title="确定" onPress={() => this.goToBack()} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingTop: theme.cardGap },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 12, backgroundColor: theme.cardColor },
  facts: { flex: 1, gap: 6 },
  fact: { flexDirection: 'row' },
  name: { width: 70 },
});

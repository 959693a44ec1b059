import { ScrollView, StyleSheet, View } from 'react-native';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { InteractionRangeView } from './InteractionRangeView';
import { isChosenBy } from './ranges';

interface State extends FrameState {
  scopeType: number;
  /** How the chosen entries were chosen; they stay while another range is tried. */
  chosenBy: number;
  chooseIds: number[];
  chooseNames: string[];
}

const OPTIONS = [
  ['公开', '所有'],
  ['仅员工可见', '所有员工'],
  ['指定客户可见', '仅选择范围内的客户可见'],
] as const;

/** Who may see a post. */
export default class InteractionRange extends BasePage<State> {
  private params = this.getNavigationParams<'InteractionRange'>();
  override state: State = this.start();

  private start(): State {
    const { scopeType = 0, chooseIds = [], chooseNames = [] } = this.params;
    const known = isChosenBy(scopeType) ? { chooseIds: [...chooseIds], chooseNames: [...chooseNames] } : null;
    return { pageTitle: '可见范围', scopeType, chosenBy: scopeType, ...(known ?? { chooseIds: [], chooseNames: [] }) };
  }

  protected override isUnsent() {
    const { scopeType, chooseIds } = this.start();
    return JSON.stringify([scopeType, chooseIds]) !== JSON.stringify([this.state.scopeType, this.state.chooseIds]);
  }

  private onChoose(place: number) {
    if (place < 2) return this.setState({ scopeType: place });
    const { chosenBy, chooseIds } = this.state;
    const scopeType = chooseIds.length ? chosenBy : 2;
    this.setState({ scopeType, chosenBy: scopeType }, this.openSheet);
  }

  private openSheet = () => {
    const { scopeType, chooseIds, chooseNames } = this.state;
    const close = () => Overlay.hide(key);
    const key = Overlay.show(
      <Overlay.PullView side="right" style={styles.sheet}>
        <InteractionRangeView
          title="指定客户可见"
          scopeType={scopeType}
          chooseIds={chooseIds}
          chooseNames={chooseNames}
          onClosed={close}
          onSave={(chosenBy, ids, names) => {
            this.setState({ scopeType: chosenBy, chosenBy, chooseIds: ids, chooseNames: names });
            close();
          }}
        />
      </Overlay.PullView>,
    );
  };

  private onRemove(at: number) {
    const { chooseIds, chooseNames } = this.state;
    const others = <T,>(all: T[]) => all.filter((_, place) => place !== at);
    this.setState({ chooseIds: others(chooseIds), chooseNames: others(chooseNames) });
  }

  private onCallBackEvent = () => {
    if (!this.isOnTop()) return;
    const { scopeType, chooseIds, chooseNames } = this.state;
    this.params.onCallBack?.(scopeType, chooseIds, chooseNames);
    this.goToBack();
  };

  override _render() {
    const { scopeType, chooseNames } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.page}>
          <Card>
            {OPTIONS.map(([title, detail], place) => {
              const isChosen = Math.min(scopeType, 2) === place;
              return (
                <Touch
                  key={title}
                  role="radio"
                  aria-checked={isChosen}
                  onPress={() => this.onChoose(place)}
                  style={styles.option}
                >
                  <View style={styles.tick}>
                    {isChosen ? <Icon icon="check" size={22} color={theme.primaryColor} /> : null}
                  </View>
                  <View style={pageStyles.flex1}>
                    <Label text={title} />
                    <Label type="gray" size="sm" text={detail} />
                  </View>
                  {place === 2 ? <Onward /> : null}
                </Touch>
              );
            })}
            {chooseNames.length ? (
              <View style={styles.names}>
                {chooseNames.map((name, at) => (
                  <View key={at} style={styles.name}>
                    <Label size="sm" style={styles.shrink} text={name} />
                    <Touch aria-label={`移除${name}`} reach={10} onPress={() => this.onRemove(at)}>
                      <Icon icon="icon_delete" size={18} color={theme.priceColor} />
                    </Touch>
                  </View>
                ))}
              </View>
            ) : null}
          </Card>
        </ScrollView>
        <FootBar>
          <Button size="lg" type="primary" title="确定" onPress={this.onCallBackEvent} />
        </FootBar>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    page: { padding: theme.cardGap },
    sheet: { width: '100%' },
    option: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: 64,
      paddingRight: theme.cardPadding,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
    },
    tick: { width: 44, alignItems: 'center' },
    names: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, padding: theme.cardPadding },
    name: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      maxWidth: '100%',
      height: 34,
      paddingHorizontal: 12,
      borderRadius: 17,
      backgroundColor: theme.groundColor,
    },
    shrink: { flexShrink: 1 },
  }),
);

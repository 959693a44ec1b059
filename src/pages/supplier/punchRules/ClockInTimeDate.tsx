import { ScrollView, StyleSheet, View } from 'react-native';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { hasDay, namesOf, WEEKDAYS, type WeekDay } from '@/models/office/rules';

/** The weekdays for which hours hold; each belongs to one slot of the rule. */
export default class ClockInTimeDate extends BasePage<{ chosen: WeekDay[] }> {
  private params = this.getNavigationParams<'ClockInTimeDate'>();
  private taken = this.params.disabledDays ?? [];
  private former: string;

  constructor(props: PageProps) {
    super(props);
    const { selectedDays = [] } = this.params;
    const chosen = WEEKDAYS.filter((day) => hasDay(selectedDays, day) && !hasDay(this.taken, day));
    this.state = { pageTitle: '打卡时间', chosen };
    this.former = namesOf(chosen);
  }

  protected override isUnsent() {
    return namesOf(this.state.chosen) !== this.former;
  }

  private toggle = (day: WeekDay) =>
    this.setState(({ chosen }) => ({
      chosen: WEEKDAYS.filter((one) => chosen.includes(one) !== (one === day)),
    }));

  private onSave = () => {
    this.params.callback?.(this.state.chosen);
    this.goToBack();
  };

  override _render() {
    const { chosen } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.page}>
          <Card>
            {WEEKDAYS.map((day) =>
              hasDay(this.taken, day) ? (
                <ListRow
                  key={day.value}
                  title={<Label type="off" text={day.name} />}
                  detail="已在其他时段"
                  detailType="off"
                />
              ) : (
                <ListRow
                  key={day.value}
                  role="checkbox"
                  aria-checked={chosen.includes(day)}
                  title={day.name}
                  accessory={chosen.includes(day) ? 'check' : 'none'}
                  onPress={() => this.toggle(day)}
                />
              ),
            )}
          </Card>
        </ScrollView>
        <FootBar>
          <Button type="primary" size="lg" title="确定" onPress={this.onSave} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { padding: theme.cardGap } });

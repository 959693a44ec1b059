import { ScrollView, StyleSheet } from 'react-native';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { ListRow } from '@/kit/lists/ListRow';
import { Placeholder } from '@/kit/lists/Placeholder';
import { theme } from '@/kit/theme';
import type { HolidayBalance as Balance } from '@/services/office/approvals';
import { SupplierWorkService } from '@/services/office/work';

interface State extends FrameState {
  sources: Balance[];
}

/** How much leave of each kind is left. */
export default class HolidayBalance extends BasePage<State> {
  override state: State = { pageTitle: '假期余额', sources: [] };

  override refresh() {
    this.load(SupplierWorkService.getHolidayBalance, (sources) => this.setState({ sources }));
  }

  override _render() {
    const { sources } = this.state;
    if (!sources.length) return <Placeholder />;
    return (
      <ScrollView contentContainerStyle={styles.body}>
        <Card>
          {sources.map(({ vacationname, days, quotaType }, at) => (
            <ListRow
              key={vacationname}
              title={vacationname}
              detail={`${days || 0}${Number(quotaType) === 3 ? '次' : '天'}`}
              bottomSeparator={at === sources.length - 1 ? 'none' : 'indent'}
            />
          ))}
        </Card>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({ body: { padding: theme.cardGap } });

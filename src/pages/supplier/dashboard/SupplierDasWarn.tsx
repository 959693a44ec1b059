import { ScrollView, StyleSheet, View } from 'react-native';
import { Block } from '@/components/figures/Block';
import { type Done, reading } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat } from '@/core/utils/numbers';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label, type LabelType } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { type Activity, DasService, type Debts, type WarnKind } from '@/services/figures/das';
import { isClerk } from '@/services/identity';

const optional =
  (ask: (done: Done<Activity | undefined>) => void) =>
  (done: Done<Activity>): void =>
    ask(reading((found) => found ?? {}, done));

const sections: {
  kind: 'login' | 'order' | 'visit';
  title: string;
  type: 1 | 2 | 3;
  active: string;
  quiet: string;
  ask: (done: Done<Activity>) => void;
}[] = [
  {
    kind: 'login',
    title: '登录预警',
    type: 1,
    active: '天登录过',
    quiet: '天未登录',
    ask: optional(DasService.getCustomerLoginOverall),
  },
  {
    kind: 'order',
    title: '下单预警',
    type: 2,
    active: '天活跃下单用户',
    quiet: '天未下单',
    ask: optional(DasService.getCustomerOrderOverall),
  },
  {
    kind: 'visit',
    title: '拜访预警',
    type: 3,
    active: '天拜访过',
    quiet: '天未拜访',
    ask: DasService.getCustomerVisitOverall,
  },
];

const open = (type: WarnKind, days: number, refresh?: () => void) => () =>
  NavigateHelper.navigate('SupplierDasWarnList', { type, days, refresh });

interface CountRowProps {
  count: number;
  tone: LabelType;
  text: string;
  note?: string;
  onPress: () => void;
}

const CountRow = ({ count, tone, text, note, onPress }: CountRowProps) => (
  <ListRow
    bottomSeparator="full"
    onPress={onPress}
    title={
      <View style={styles.line}>
        <Figure size="xl" type={tone} text={count} style={styles.count} />
        <View>
          <Label type="gray" number text={text} />
          {note ? <Label type="lightgray" size="xs" number text={note} /> : null}
        </View>
      </View>
    }
  />
);

/** Customers who have gone quiet or owe money; each count leads to them. */
export default class SupplierDasWarn extends BasePage {
  private sections = sections
    .filter(({ kind }) => kind !== 'visit' || isClerk())
    .map((section) => ({ ...section, counts: this.askedFigures<Activity>(section.ask) }));

  private debts = this.askedFigures<Debts[]>(DasService.getCustomerDebtOverall);

  override state: FrameState = { pageTitle: '客情预警' };

  private renderActivity = ({ kind, title, type, active, quiet, counts }: (typeof this.sections)[number]) => {
    const inactive = -type as WarnKind;
    return (
      <Card key={kind} title={title}>
        <Block of={counts} height={150}>
          {({ lt7 = 0, gt7 = 0, gt15 = 0 }) => (
            <>
              <CountRow count={lt7} tone="link" text={`家最近7${active}`} onPress={open(type, -7)} />
              <CountRow count={gt7} tone="warning" text={`家超过7${quiet}`} onPress={open(inactive, 7)} />
              <CountRow count={gt15} tone="danger" text={`家超过15${quiet}`} onPress={open(inactive, 15)} />
            </>
          )}
        </Block>
      </Card>
    );
  };

  override _render() {
    return (
      <ScrollView contentContainerStyle={pageStyles.cards}>
        {this.sections.map(this.renderActivity)}
        <Card title="欠款预警">
          <Block of={this.debts} height={150}>
            {(debts) =>
              debts.length ? (
                debts.map(({ customers = 0, days, orders = 0, payables = 0 }) => (
                  <CountRow
                    key={days}
                    count={customers}
                    tone="link"
                    text={`家欠款超过${days}天`}
                    note={`共${orders}笔订单欠款${formatFloat(payables, 2)}元`}
                    onPress={open(4, days, this.debts.load)}
                  />
                ))
              ) : (
                <Placeholder text="没有欠款的客户" style={styles.none} />
              )
            }
          </Block>
        </Card>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 8 },
  // The texts of all rows begin at one place.
  count: { minWidth: 30 },
  none: { minHeight: 150 },
});

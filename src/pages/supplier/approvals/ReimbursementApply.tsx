import { StyleSheet, View } from 'react-native';
import { addUp, toFloat } from '@/core/utils/numbers';
import type { PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { lineAbove, theme } from '@/kit/theme';
import { ApplyForm } from './ApplyForm';
import { FieldRows, type Values } from './FieldRows';
import { feeFields, forms } from './forms';

/** Expenses to be paid back, line by line. */
export default class ReimbursementApply extends ApplyForm {
  private lastId = 1;

  constructor(props: PageProps) {
    super(props, forms.ReimbursementApply);
  }

  onAddFeeItem = () => {
    this.lastId += 1;
    const fee = { id: this.lastId };
    this.setState(({ sources }) => ({ sources: [...sources, fee] }));
  };

  onRemoveFeeItem = (id: number) =>
    this.setState(({ sources }) => ({ sources: sources.filter((fee) => fee.id !== id) }));

  onChangeItemValue = (id: number, part: Values) =>
    this.setState(({ sources }) => ({ sources: sources.map((fee) => (fee.id === id ? { ...fee, ...part } : fee)) }));

  protected override renderBetween() {
    const { sources } = this.state;
    const isOne = sources.length < 2;
    return sources.map((fee, at) => (
      <View key={fee.id}>
        <View style={styles.head}>
          <Label type="gray" size="sm" text={`报销明细${isOne ? '' : at + 1}`} />
          {isOne ? null : <Button type="link" size="sm" title="删除" onPress={() => this.onRemoveFeeItem(fee.id)} />}
        </View>
        <Card>
          <FieldRows fields={feeFields} values={fee} onChange={(part) => this.onChangeItemValue(fee.id, part)} />
          {at === sources.length - 1 ? (
            <View style={styles.more}>
              <Button type="link" title="+ 添加报销明细" onPress={this.onAddFeeItem} />
            </View>
          ) : null}
        </Card>
      </View>
    ));
  }

  protected override renderDepartment() {
    const total = addUp(this.state.sources, ({ amount }) => toFloat(amount, 2), 2);
    return (
      <>
        {super.renderDepartment()}
        <View style={styles.total}>
          <Label type="gray" text="费用总金额：" />
          <Label bold number text={total} />
        </View>
      </>
    );
  }
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 30,
    paddingHorizontal: theme.cardPadding,
  },
  more: { ...lineAbove, alignItems: 'center' },
  total: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', height: 40 },
});

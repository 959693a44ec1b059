import { ScrollView, StyleSheet, View } from 'react-native';
import { ApprovalProcess } from '@/components/office/ApprovalProcess';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Input } from '@/kit/fields/Input';
import { Label } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { Fact, Facts } from '@/kit/lists/Facts';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { theme } from '@/kit/theme';
import { type ApprovalKind, approvalKinds } from './kinds';

interface State {
  modelName: string;
  name: string;
}

/** Reasons and places take the whole line. */
const isLong = (value: string) => value.length > 10 && !/^\d{4}-/.test(value);

const Rows = ({ rows }: { rows: ApprovalKind['details'] }) => (
  <Facts>
    {rows.map(([label, value]) => (
      <Fact key={label} name={label} value={value} wide={isLong(value)} />
    ))}
  </Facts>
);

/** One request: who asks for what, and who decides. */
export default class ApprovalDetail extends BasePage<State> {
  private kind?: ApprovalKind;

  constructor(props: PageProps) {
    super(props);
    const { Model = 0, Name = '' } = this.getNavigationParams<'ApprovalDetail'>();
    this.kind = approvalKinds[Model];
    const modelName = this.kind?.name ?? '审批';
    this.state = { pageTitle: `${modelName}详情`, modelName, name: Name };
  }

  override _render() {
    const { modelName, name } = this.state;
    const { kind } = this;
    const card = kind ? (
      <Card title={`${modelName}详情（示例）`}>
        <Rows rows={kind.details} />
        {kind.fees ? (
          <>
            <Label bold style={styles.part} text="报销明细" />
            <Rows rows={kind.fees.rows} />
            <Label bold number style={[styles.part, styles.total]} text={`总费用金额：${kind.fees.total}`} />
          </>
        ) : null}
      </Card>
    ) : null;
    return (
      <>
        <ScrollView style={pageStyles.flex1} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.body}>
          <View style={styles.head}>
            <View style={styles.portrait}>
              <Logo size={44} />
            </View>
            <Label type="white" size="lg" bold style={pageStyles.flex1} text={`${name}的${modelName}`} />
            <Tag text="审核中" tone="warning" />
          </View>
          <View style={styles.cards}>
            {card ? <UnderHead>{card}</UnderHead> : null}
            <Card title="审批流程（示例）">
              <ApprovalProcess type="view" />
            </Card>
          </View>
        </ScrollView>
        <View style={[pageStyles.footer, styles.foot]}>
          <Input multiline numberOfLines={1} maxLength={100} placeholder="写备注" style={styles.note} />
        </View>
      </>
    );
  }
}

const styles = StyleSheet.create({
  body: { paddingBottom: theme.cardGap },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: theme.cardPadding + theme.cardGap,
    paddingTop: 6,
    backgroundColor: theme.primaryColor,
  },
  portrait: { borderRadius: 22, overflow: 'hidden' },
  cards: { padding: theme.cardGap, paddingTop: 0, gap: theme.cardGap },
  part: { paddingHorizontal: theme.cardPadding, paddingBottom: 8 },
  total: { paddingBottom: theme.cardPadding },
  foot: { paddingHorizontal: theme.cardPadding },
  note: { flex: 1, paddingHorizontal: 16, paddingVertical: 9, borderRadius: theme.buttonHeight / 2 },
});

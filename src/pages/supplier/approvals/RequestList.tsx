import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { type ApprovalRecord, approvalKinds } from './kinds';

interface RequestListProps {
  /** What the rows are ordered by, named above them. */
  heads: readonly string[];
  /** Also offers to begin again. */
  hasReset?: boolean;
  /** Names who asks. */
  hasNames?: boolean;
  records: readonly ApprovalRecord[];
}

function Row({ record, hasNames }: { record: ApprovalRecord; hasNames?: boolean }) {
  const kind = approvalKinds[record.Model];
  if (!kind) return null;
  const title = hasNames ? `${record.Name}的${kind.name}` : kind.name;
  return (
    <Touch
      role="link"
      aria-label={`${title} ${record.Status}`}
      onPress={() => NavigateHelper.navigate('ApprovalDetail', { ...record })}
      style={styles.row}
    >
      <View style={pageStyles.line}>
        <Label size="lg" bold text={title} />
        <Tag text={record.Status} tone="warning" />
      </View>
      <View style={styles.body}>
        <View style={styles.lines}>
          {kind.lines.map(([label, field]) => (
            <View key={label} style={styles.line}>
              <Label type="gray" size="sm" text={label} />
              <Label size="sm" number style={pageStyles.flex1}>
                {record[field] ?? ''}
                {field === 'Amount' ? '元' : ''}
              </Label>
            </View>
          ))}
        </View>
        <View style={styles.picture}>
          <Icon icon={kind.icon} size={26} color={theme.linkColor} />
        </View>
      </View>
    </Touch>
  );
}

/** Requests, each drawn as its kind asks for. */
export const RequestList = ({ heads, hasReset, hasNames, records }: RequestListProps) => (
  <View style={styles.page}>
    {records.length ? <Label type="gray" size="sm" align="center" text="以下为示例，审批暂未开通" /> : null}
    <View style={styles.heads}>
      {heads.map((text) => (
        <View key={text} style={styles.cell}>
          <Label type="gray" size="sm" text={text} />
          <Icon icon="arrow_down" size={14} color={theme.textHint} />
        </View>
      ))}
      {hasReset ? (
        <View style={styles.cell}>
          <Label type="link" size="sm" text="重置" />
        </View>
      ) : null}
    </View>
    <RefreshListView
      data={records.filter(({ Model }) => approvalKinds[Model])}
      onHeaderRefresh={(done) => done()}
      renderItem={({ item }) => <Row record={item} hasNames={hasNames} />}
    />
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, paddingHorizontal: theme.cardGap, paddingTop: theme.cardGap, gap: theme.cardGap },
  heads: {
    flexDirection: 'row',
    height: theme.rowHeight,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  cell: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 2 },
  row: {
    gap: 10,
    marginBottom: theme.cardGap,
    padding: theme.cardPadding,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  body: { flexDirection: 'row', alignItems: 'flex-start', gap: 10 },
  lines: { flex: 1, gap: 6 },
  line: { flexDirection: 'row' },
  picture: {
    width: 48,
    height: 48,
    borderRadius: theme.cardRadius,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.linkTint,
  },
});

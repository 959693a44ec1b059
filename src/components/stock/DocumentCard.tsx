import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { type RowStep, RowSteps } from '@/kit/lists/RowSteps';
import { pageStyles } from '@/kit/pageStyles';
import { Tag, type TagTone } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineAbove, sheetOnUse, theme } from '@/kit/theme';

interface DocumentCardProps {
  /** "入库单号：RK2026…". */
  number: string;
  state?: string;
  tone?: TagTone;
  /** Whose goods they are. */
  party?: string;
  /** "入库时间：2026-…". */
  time: string;
  /** Right of the time: how the goods came, what they cost. */
  children?: ReactNode;
  open: () => void;
  /** What can still be done; the next step stands last. */
  actions?: readonly RowStep[];
  isBusy?: boolean;
}

/** A document of the depot in its list. */
export function DocumentCard(props: DocumentCardProps) {
  const { number, state, tone, party, time, children, open, actions = [], isBusy } = props;
  return (
    <View style={pageStyles.listCard}>
      <Touch role="link" onPress={open} style={styles.body}>
        <View style={pageStyles.line}>
          <Label bold number style={pageStyles.flex1} text={number} />
          {state ? <Tag tone={tone} text={state} /> : null}
        </View>
        {party ? <Label text={party} /> : null}
        <View style={pageStyles.line}>
          <Label type="gray" size="sm" number style={pageStyles.flex1} text={time} />
          {children}
        </View>
      </Touch>
      {actions.length ? <RowSteps steps={actions} isBusy={isBusy} style={styles.steps} /> : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    body: { gap: 8, padding: theme.cardPadding },
    steps: { ...lineAbove, marginHorizontal: theme.cardPadding, paddingVertical: 8 },
  }),
);

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { RowSteps } from '@/kit/lists/RowSteps';
import { pageStyles } from '@/kit/pageStyles';
import { Tag, type TagTone } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineAbove, sheetOnUse, theme } from '@/kit/theme';

const STEPS = { delete: '删除', cancel: '取消', modify: '修改' };

interface DocumentCardProps<S> {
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
  /** What can still be done. */
  steps: readonly S[];
  run: (step: S) => void;
  isBusy?: boolean;
}

/** A document of the depot in its list. */
export function DocumentCard<S extends keyof typeof STEPS>(props: DocumentCardProps<S>) {
  const { number, state, tone, party, time, children, open, steps, run, isBusy } = props;
  const buttons = steps.map((step) => ({ text: STEPS[step], isMain: step === 'modify', press: () => run(step) }));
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
      {buttons.length ? <RowSteps steps={buttons} isBusy={isBusy} style={styles.steps} /> : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    body: { gap: 8, padding: theme.cardPadding },
    steps: { ...lineAbove, marginHorizontal: theme.cardPadding, paddingVertical: 8 },
  }),
);

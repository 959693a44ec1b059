import { Fragment, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StatusTone } from '@/kit/bars/StatusBand';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { sheetOnUse, theme } from '@/kit/theme';

interface PartProps {
  title: string;
  note?: string;
  children: ReactNode;
}

const Part = ({ title, note, children }: PartProps) => (
  <View style={styles.part}>
    <View style={pageStyles.line}>
      <Label text={title} />
      {note ? <Tag tone="gray" text={note} /> : null}
    </View>
    {children}
  </View>
);

/** People are known by the end of their names. */
const Portrait = ({ name }: { name: string }) => (
  <View style={styles.portrait}>
    <Label type="gray" size="sm" text={name.slice(-2)} />
  </View>
);

/** Approvers in their order, and the place for one more. */
const Chain = ({ names = [] }: { names?: readonly string[] }) => (
  <View style={styles.chain}>
    {names.map((name) => (
      <Fragment key={name}>
        <View style={styles.chip}>
          <Portrait name={name} />
          <View style={styles.remove}>
            <Icon icon="close-line" size={12} color={theme.cardColor} />
          </View>
          <Label size="xs" text={name} />
        </View>
        <Icon icon="arrow_right" size={16} color={theme.textHint} style={styles.next} />
      </Fragment>
    ))}
    <View style={styles.chip}>
      <View style={[styles.portrait, styles.add]}>
        <Icon icon="add" size={18} color={theme.textSecond} />
      </View>
      <Label type="gray" size="xs" text="添加" />
    </View>
  </View>
);

interface StepProps {
  name: string;
  status: string;
  tone: StatusTone;
}

const Step = ({ name, status, tone }: StepProps) => (
  <View style={styles.step}>
    <Portrait name={name} />
    <Label text={name} />
    <Tag tone={tone} text={status} />
    <Label type="gray" size="xs" number style={styles.time} text="12-21 09:30" />
  </View>
);

export interface ApprovalProcessProps {
  type?: 'edit' | 'view';
}

/** How a request travels: a sample of the chain, without data or presses of its own. */
export const ApprovalProcess = ({ type }: ApprovalProcessProps) =>
  type === 'view' ? (
    <View style={styles.panel}>
      <Part title="审批人">
        <Step name="陈思远" status="已同意" tone="success" />
        <Step name="王建国" status="待审核" tone="warning" />
      </Part>
      <Part title="抄送人">
        <Step name="林晓彤" status="已抄送" tone="gray" />
      </Part>
    </View>
  ) : (
    <View style={styles.panel}>
      <Part title="审批人" note="依次审批">
        <Chain names={['赵文博', '陈思远', '周明慧']} />
      </Part>
      <Part title="指定审批人">
        <Chain />
      </Part>
      <Part title="终审人">
        <Chain names={['王建国']} />
      </Part>
      <Part title="抄送人">
        <Chain names={['林晓彤']} />
      </Part>
    </View>
  );

const SIZE = 40;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    panel: { gap: 16, paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding },
    part: { gap: 10 },
    chain: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 10 },
    chip: { alignItems: 'center', gap: 6, minWidth: SIZE },
    portrait: {
      width: SIZE,
      height: SIZE,
      borderRadius: SIZE / 2,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.hairlineColor,
    },
    remove: {
      position: 'absolute',
      top: -4,
      right: -4,
      width: 18,
      height: 18,
      borderRadius: 9,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.textSecond,
    },
    next: { marginTop: (SIZE - 16) / 2 },
    add: { borderWidth: 1, borderStyle: 'dashed', borderColor: theme.textHint, backgroundColor: theme.cardColor },
    step: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    time: { marginLeft: 'auto' },
  }),
);

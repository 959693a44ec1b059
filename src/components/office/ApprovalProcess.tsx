import { Fragment, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { sheetOnUse, theme } from '@/kit/theme';

interface PartProps {
  picture: IconName;
  color: string;
  title: string;
  badge?: string;
  /** Joins this part to the next one. */
  line?: boolean;
  children: ReactNode;
}

function Part({ picture, color, title, badge, line, children }: PartProps) {
  return (
    <View style={styles.part}>
      <View style={styles.rail}>
        <Icon icon={picture} size={30} color={color} />
        {line ? <View style={styles.line} /> : null}
      </View>
      <View style={styles.body}>
        <View style={styles.head}>
          <Label bold wrap text={title} />
          {badge ? <Label type="white" size="xs" wrap style={styles.badge} text={badge} /> : null}
        </View>
        {children}
      </View>
    </View>
  );
}

const Portrait = () => (
  <View style={styles.portrait}>
    <Logo size={40} />
  </View>
);

/** Approvers in their order, and the place for one more. */
function Chain({ names = [] }: { names?: readonly string[] }) {
  return (
    <View style={styles.chain}>
      {names.map((name) => (
        <Fragment key={name}>
          <View style={styles.chip}>
            <Portrait />
            <Label type="white" size="xs" align="center" style={styles.remove} text="×" />
            <Label size="xs" wrap text={name} />
          </View>
          <Icon icon="arrow_right" size={16} color={theme.textHint} />
        </Fragment>
      ))}
      <View style={styles.chip}>
        <Label type="lightgray" size="xxl" align="center" style={styles.add} text="+" />
        <Label size="xs" text="添加" />
      </View>
    </View>
  );
}

const Step = ({ name, status }: { name: string; status: string }) => (
  <View style={styles.step}>
    <Portrait />
    <Label size="xs" wrap text={name} />
    <Label type="lightgray" size="xs" wrap style={styles.status}>
      {status} · 8/20 09:30
    </Label>
  </View>
);

export interface ApprovalProcessProps {
  type?: 'edit' | 'view';
}

/** How a request travels: a sample of the chain, without data or presses of its own. */
export function ApprovalProcess({ type }: ApprovalProcessProps) {
  const approvers = { picture: 'check-circle-fill' as const, color: theme.successColor, title: '审批人' };
  const copied = { picture: 'copy-2-fill' as const, color: theme.linkColor, title: '抄送人' };
  if (type === 'view') {
    return (
      <View style={styles.panel}>
        <Part {...approvers} line>
          <Step name="陈晓" status="已同意" />
          <Step name="周敏" status="待审核" />
        </Part>
        <Part {...copied}>
          <Step name="林静" status="已抄送" />
        </Part>
      </View>
    );
  }
  return (
    <View style={styles.panel}>
      <Part {...approvers} badge="依次审批" line>
        <Chain names={['王磊', '陈晓', '李娜']} />
      </Part>
      <Part picture="user-4-fill" color={theme.linkColor} title="指定审批人" line>
        <Chain />
      </Part>
      <Part picture="time-fill" color={theme.warningColor} title="终审人" line>
        <Chain names={['周敏']} />
      </Part>
      <Part {...copied}>
        <Chain names={['林静']} />
      </Part>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    panel: { padding: theme.cardPadding, backgroundColor: theme.cardColor },
    part: { flexDirection: 'row', gap: 10 },
    rail: { alignItems: 'center', width: 30 },
    line: { flex: 1, width: 1, backgroundColor: theme.successColor },
    body: { flex: 1, paddingBottom: 16 },
    head: { flexDirection: 'row', alignItems: 'center', gap: 8, height: 30 },
    badge: {
      paddingVertical: 2,
      paddingHorizontal: 8,
      borderRadius: 10,
      overflow: 'hidden',

      backgroundColor: theme.linkColor,
    },
    chain: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, rowGap: 10, marginTop: 8 },
    chip: { alignItems: 'center', gap: 4, width: 48 },
    portrait: { width: 40, height: 40, borderRadius: 20, overflow: 'hidden' },
    remove: {
      position: 'absolute',
      top: -4,
      right: 0,
      width: 16,
      height: 16,
      borderRadius: 8,
      overflow: 'hidden',

      backgroundColor: theme.textHint,
    },
    add: {
      width: 40,
      height: 40,
      borderRadius: 20,
      overflow: 'hidden',

      backgroundColor: theme.groundColor,

      lineHeight: 40,
    },
    step: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 52 },
    status: { marginLeft: 'auto' },
  }),
);

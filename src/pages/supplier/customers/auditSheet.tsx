import { useState } from 'react';
import { useAsked } from '@/components/figures/Block';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { TextRow } from '@/kit/fields/InputRow';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import type { Audit } from '@/services/customers/saveCustomer';
import { type NamedClerk, SupplierService } from '@/services/site/supplier';

/** What stands in the sheet when it opens: who looks after the customer now, or what was refused before. */
type Start = Pick<Audit, 'clerkId' | 'reason'>;

interface AuditFormProps {
  start: Start;
  audit: (audit: Audit) => void;
}

function AuditForm({ start, audit }: AuditFormProps) {
  const asked = useAsked<NamedClerk[]>(SupplierService.getManagerClerks);
  const clerks = asked.content ?? [];
  const [chosen, setChosen] = useState(start.clerkId);
  const [reason, setReason] = useState(start.reason);
  const decide = (passed: 1 | -1) => {
    if (!reason.trim()) return void Toast.message('请输入审核意见');
    audit({ passed, clerkId: chosen, reason });
  };
  return (
    <>
      <ChoiceRow
        title="归属业务员"
        none="请选择归属业务员"
        asked={asked}
        items={clerks.map(({ Name }) => Name)}
        index={clerks.findIndex(({ Id }) => Id === chosen)}
        onSelected={(at) => setChosen(clerks[at]?.Id ?? 0)}
      />
      <TextRow isLast title="审核意见" value={reason} placeholder="输入审核意见" onChangeText={setReason} />
      <FootBar>
        <Button size="lg" title="拒绝" onPress={() => decide(-1)} />
        <Button type="primary" size="lg" title="通过" onPress={() => decide(1)} />
      </FootBar>
    </>
  );
}

/** Asks what becomes of a customer who waits; `audit` closes the sheet itself once that is settled. */
export const openAuditSheet = (start: Start, audit: (audit: Audit, close: () => void) => void): void =>
  void openSheet({
    title: '审核客户',
    render: (close) => <AuditForm start={start} audit={(verdict) => audit(verdict, close)} />,
  });

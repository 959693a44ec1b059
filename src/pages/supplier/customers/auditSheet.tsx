import { useState } from 'react';
import { useAsked } from '@/components/figures/Block';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { TextRow } from '@/kit/fields/InputRow';
import { Overlay } from '@/kit/overlays/Overlay';
import { Sheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import type { Audit } from '@/services/customers/saveCustomer';
import { type NamedClerk, SupplierService } from '@/services/site/supplier';

/** What stands in the sheet when it opens: who looks after the customer now, or what was refused before. */
type Start = Pick<Audit, 'clerkId' | 'reason'>;

interface AuditSheetProps {
  start: Start;
  /** Keeps the verdict, whatever comes of it: the next sheet starts with it. */
  audit: (audit: Audit, close: () => void) => void;
}

function AuditSheet({ start, audit }: AuditSheetProps) {
  const asked = useAsked<NamedClerk[]>(SupplierService.getManagerClerks);
  const clerks = asked.content ?? [];
  const [chosen, setChosen] = useState(start.clerkId);
  const [reason, setReason] = useState(start.reason);
  const [kept, setKept] = useState(start.reason);
  const decide = (passed: 1 | -1) => (close: () => void) => {
    if (!reason.trim()) return void Toast.message('请输入审核意见');
    setKept(reason);
    // One who has left is not in the list, and the row shows nobody.
    const isGone = asked.content && !clerks.some(({ Id }) => Id === chosen);
    audit({ passed, clerkId: isGone ? 0 : chosen, reason }, close);
  };
  return (
    <Sheet
      title="审核客户"
      isUnsent={() => reason.trim() !== kept.trim()}
      buttons={[
        { text: '拒绝', press: decide(-1) },
        { text: '通过', main: true, press: decide(1) },
      ]}
      render={() => (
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
        </>
      )}
    />
  );
}

/** Asks what becomes of a customer who waits; `audit` closes the sheet itself once that is settled. */
export const openAuditSheet = (start: Start, audit: AuditSheetProps['audit']): void =>
  void Overlay.show(<AuditSheet start={start} audit={audit} />);

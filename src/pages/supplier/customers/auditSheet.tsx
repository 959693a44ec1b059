import { useEffect, useState } from 'react';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { TextRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { ListRow } from '@/kit/lists/ListRow';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import type { Audit } from '@/services/customers/saveCustomer';
import { SupplierService } from '@/services/site/supplier';

/** What stands in the sheet when it opens: who looks after the customer now, or what was refused before. */
type Start = Pick<Audit, 'clerkId' | 'reason'>;

interface AuditFormProps {
  start: Start;
  audit: (audit: Audit) => void;
}

const NOBODY = '请选择归属业务员';

function AuditForm({ start, audit }: AuditFormProps) {
  const [clerks, setClerks] = useState<{ ClerkId: number; Name?: string }[]>([]);
  const [chosen, setChosen] = useState(start.clerkId);
  const [reason, setReason] = useState(start.reason);
  useEffect(() => {
    let isHere = true;
    SupplierService.getManagerClerks((ok, rows) => ok && isHere && setClerks(rows));
    return () => {
      isHere = false;
    };
  }, []);

  const names = [NOBODY, ...clerks.map((clerk) => clerk.Name ?? '')];
  const at = clerks.findIndex((clerk) => clerk.ClerkId === chosen) + 1;
  const decide = (passed: 1 | -1) => {
    if (!reason.trim()) return void Toast.message('请输入审核意见');
    audit({ passed, clerkId: chosen, reason });
  };
  return (
    <>
      <ListRow
        title="归属业务员"
        detail={at > 0 && names[at]}
        placeholder={NOBODY}
        onPress={() =>
          PullPicker.show('选择归属业务员', names, at, (_, index) => setChosen(clerks[index - 1]?.ClerkId ?? 0))
        }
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

import type { Done } from '@/core/answer';
import { lookFirst } from '@/core/flow/lookFirst';
import { num } from '@/core/utils/read';
import type { RetreatModel } from '@/models/orders/orders';
import { RetreatService } from '@/services/returns/retreat';
import type { ManualReturn } from '@/services/returns/supplierReturns';

const DONE = '您的申请提交成功，我们会尽快为您处理！';

/** Enters returns for customers; one without an answer is looked for among the newest before another one is sent. */
export function returnEntry(isHeard: () => boolean) {
  /** The newest document when the page opened. */
  let last: number | undefined;
  let wanted: ManualReturn | undefined;
  const newest = (of: Partial<ManualReturn>, done: Done<RetreatModel[]>) =>
    RetreatService.getRetreatList({ storeId: of.storeId, reType: of.isRecycle ? 4 : undefined }, (ok, page) =>
      ok ? done(true, page.rows) : done(false, page),
    );
  const learn = (done: Done<unknown>) =>
    newest({}, (ok, rows) => {
      if (!ok) return done(false, rows);
      last ??= Math.max(0, ...rows.map(({ Id }) => Id));
      done(true, last);
    });
  const sent = lookFirst<{ xml: string }, string>({
    name: 'return_entry',
    isHeard,
    find({ xml }, done) {
      const of = wanted;
      if (!of || of.xml !== xml) return done(true, null);
      newest(of, (ok, rows) => {
        if (!ok) return done(false, rows);
        const found = rows.some(({ Id, RefundAmount }) => Id > num(last) && RefundAmount === num(of.amount));
        done(true, found ? DONE : null);
      });
    },
  });
  learn(() => {});

  return {
    submit(of: ManualReturn, done: Done<string>): void {
      // Changing a document twice leaves it as it is.
      if (of.inventoryId) return RetreatService.submitRetreatApply(of, done);
      wanted = of;
      const send = () => sent.write({ xml: of.xml }, (answer) => RetreatService.submitRetreatApply(of, answer), done);
      if (last !== undefined) return send();
      learn((ok, answer) => (ok ? send() : done(false, String(answer))));
    },
  };
}

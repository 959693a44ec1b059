import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    ApprovalMain: undefined;
    /** The approval record itself is the params; the lists hand over all its fields. */
    ApprovalDetail: { Model: number; Name: string };
    ReimbursementApply: undefined;
    BorrowingApply: undefined;
    BusinessApply: undefined;
    ChapterApply: undefined;
    LeaveApply: undefined;
    EvectionApply: undefined;
    ErrandsApply: undefined;
    OvertimeApply: undefined;
    SupplementApply: undefined;
    ReserveApply: undefined;
    HolidayBalance: undefined;
  }
}

const form = (name: keyof typeof import('./plainForms')) => () =>
  import('./plainForms').then((forms) => ({ default: forms[name] }));

export const routes = {
  ApprovalMain: { load: () => import('./ApprovalMain') },
  ApprovalDetail: { load: () => import('./ApprovalDetail') },
  ReimbursementApply: { load: () => import('./ReimbursementApply') },
  BorrowingApply: { load: form('BorrowingApply') },
  BusinessApply: { load: form('BusinessApply') },
  ChapterApply: { load: form('ChapterApply') },
  LeaveApply: { load: form('LeaveApply') },
  EvectionApply: { load: form('EvectionApply') },
  ErrandsApply: { load: form('ErrandsApply') },
  OvertimeApply: { load: form('OvertimeApply') },
  SupplementApply: { load: form('SupplementApply') },
  ReserveApply: { load: form('ReserveApply') },
  HolidayBalance: { load: () => import('./HolidayBalance') },
} satisfies PageEntries;

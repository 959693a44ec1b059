import { comingSoon, type PageEntries } from '../../entries';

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

export const routes = {
  ApprovalMain: { load: comingSoon },
  ApprovalDetail: { load: comingSoon },
  ReimbursementApply: { load: comingSoon },
  BorrowingApply: { load: comingSoon },
  BusinessApply: { load: comingSoon },
  ChapterApply: { load: comingSoon },
  LeaveApply: { load: comingSoon },
  EvectionApply: { load: comingSoon },
  ErrandsApply: { load: comingSoon },
  OvertimeApply: { load: comingSoon },
  SupplementApply: { load: comingSoon },
  ReserveApply: { load: comingSoon },
  HolidayBalance: { load: comingSoon },
} satisfies PageEntries;

import type { PageEntries } from '@/frame/entries';
import type { ChosenStaff } from '@/models/office/chosenStaff';

declare module '@/core/navigation/pages' {
  interface Pages {
    ReportMain: { refresh?: () => void };
    ReportAdd: { refresh?: (force: boolean) => void };
    ReportDetail: { id: number; refresh?: () => void };
    /** Absent `isDisableMe` counts as true: only false lists the current user. Compare `Id` by value, it may be text. */
    ApprovalManagerList: {
      pageTitle?: string;
      isDisableMe?: boolean;
      ruleId?: number;
      selectedList?: ChosenStaff[];
      callback?: (list: ChosenStaff[]) => void;
    };
  }
}

export const routes = {
  ReportMain: { load: () => import('./ReportMain') },
  ReportAdd: { load: () => import('./ReportAdd') },
  ReportDetail: { load: () => import('./ReportDetail') },
  ApprovalManagerList: { load: () => import('./ApprovalManagerList') },
} satisfies PageEntries;

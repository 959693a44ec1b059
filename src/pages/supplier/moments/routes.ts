import type { PageEntries } from '@/frame/entries';
import type { ChosenStaff } from '@/models/office/chosenStaff';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** `mentionMeHistory` 0 lists only mentions, absent lists all: never default it to 0. The page itself never calls `refresh`. */
    WorkMomentList: { managerId?: number; mentionMeHistory?: number; refresh: () => void };
    WorkMomentAdd: { refresh: (force: boolean) => void };
    /** Hands back a record, not the bare list that `ApprovalManagerList` hands back. */
    ManagerList: {
      selectedList: ChosenStaff[];
      isSelectAll: boolean;
      callback: (result: { selectedList: ChosenStaff[]; isSelectAll: boolean }) => void;
    };
  }
}

export const routes = {
  WorkMomentList: { load: () => import('./WorkMomentList') },
  WorkMomentAdd: { load: () => import('./WorkMomentAdd') },
  ManagerList: { load: () => import('./ManagerList') },
} satisfies PageEntries;

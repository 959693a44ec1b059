import type { ApprovalManagerListItem } from '@/models/office/chosenStaff';
import { comingSoon, type PageEntries } from '../../entries';

export interface ClockInPositionListItem {
  id: string;
  name: string;
  address: string;
  location: string;
  scopeValue?: number;
}

export interface ClockInTimeDateDay {
  name: string;
  value: number | string;
  selected: boolean;
  disabled: boolean;
}

export interface ClockInTimeListItem {
  id?: number;
  workDays: ClockInTimeDateDay[];
  beginTime: string;
  endTime: string;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    /** `ruleId` 0 opens a new rule; the personal statistics tab passes the rule's `GroupId`, not its `Id`. */
    ClockInRuleAdd: { ruleId: number; refresh: (force: boolean) => void };
    ClockInUserList: {
      ruleId: number;
      selectedList: ApprovalManagerListItem[];
      callback: (list: ApprovalManagerListItem[]) => void;
    };
    /** What was changed counts at once, also after the back arrow: hand a new list to `callback` at every change. */
    ClockInTimeList: { selectedList: ClockInTimeListItem[]; callback: (list: ClockInTimeListItem[]) => void };
    /** What was changed counts at once, also after the back arrow: hand a new list to `callback` at every change. */
    ClockInTimeAdd: { list: ClockInTimeListItem[]; index?: number; callback: (list: ClockInTimeListItem[]) => void };
    /** Compare `value` as a number: slots from the server hold it as text. */
    ClockInTimeDate: {
      selectedDays: ClockInTimeDateDay[];
      disabledDays: ClockInTimeDateDay[];
      callback: (days: ClockInTimeDateDay[]) => void;
    };
    /** What was changed counts at once, also after the back arrow: hand a new list to `callback` at every change. */
    ClockInPositionList: {
      selectedList: ClockInPositionListItem[];
      callback: (list: ClockInPositionListItem[]) => void;
    };
    /** What was changed counts at once, also after the back arrow: hand a new list to `callback` at every change. */
    ClockInPositionAdd: {
      list: ClockInPositionListItem[];
      index?: number;
      callback: (list: ClockInPositionListItem[]) => void;
    };
  }
}

export const routes = {
  ClockInRuleAdd: { load: comingSoon },
  ClockInUserList: { load: comingSoon },
  ClockInTimeList: { load: comingSoon },
  ClockInTimeAdd: { load: comingSoon },
  ClockInTimeDate: { load: comingSoon },
  ClockInPositionList: { load: comingSoon },
  ClockInPositionAdd: { load: comingSoon },
} satisfies PageEntries;

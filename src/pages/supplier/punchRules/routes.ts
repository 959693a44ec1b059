import type { PageEntries } from '@/frame/entries';
import type { ChosenStaff } from '@/models/office/chosenStaff';
import type { RuleSlot, WeekDay } from '@/models/office/rules';

export interface ClockInPositionListItem {
  id: string;
  name: string;
  address: string;
  location: string;
  scopeValue?: number;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    /** `ruleId` 0 opens a new rule; the personal statistics tab passes the rule's `GroupId`, not its `Id`. */
    ClockInRuleAdd: { ruleId: number; refresh: (force: boolean) => void };
    ClockInUserList: {
      ruleId: number;
      selectedList: ChosenStaff[];
      callback: (list: ChosenStaff[]) => void;
    };
    /** What was changed counts at once, also after the back arrow: hand a new list to `callback` at every change. */
    ClockInTimeList: { selectedList: RuleSlot[]; callback: (list: RuleSlot[]) => void };
    /** What was changed counts at once, also after the back arrow: hand a new list to `callback` at every change. */
    ClockInTimeAdd: { list: RuleSlot[]; index?: number; callback: (list: RuleSlot[]) => void };
    ClockInTimeDate: {
      selectedDays: WeekDay[];
      disabledDays: WeekDay[];
      callback: (days: WeekDay[]) => void;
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
  ClockInRuleAdd: { load: () => import('./ClockInRuleAdd') },
  ClockInUserList: { load: () => import('./ClockInUserList') },
  ClockInTimeList: { load: () => import('./ClockInTimeList') },
  ClockInTimeAdd: { load: () => import('./ClockInTimeAdd') },
  ClockInTimeDate: { load: () => import('./ClockInTimeDate') },
  ClockInPositionList: { load: () => import('./ClockInPositionList') },
  ClockInPositionAdd: { load: () => import('./ClockInPositionAdd') },
} satisfies PageEntries;

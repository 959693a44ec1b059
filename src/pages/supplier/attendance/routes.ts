import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    ClockInMain: { routeName?: 'ClockIn' | 'Algorithm' | 'Statistic' | 'Rule' };
    ClockInDetail: { clockInId: number };
    /** `queryMonth` is a month (yyyy-MM) or a day (yyyy-MM-dd). */
    ClockInList: {
      pageTitle: string;
      queryMonth: string;
      isPersonal: boolean;
      exceptionType: 'Late' | 'LeaveEarly' | 'CardMissing' | 'Miner' | 'Normal' | 'Out';
    };
  }
}

export const routes = {
  ClockInMain: { load: () => import('./ClockInMain') },
  ClockInDetail: { load: () => import('./ClockInDetail') },
  ClockInList: { load: () => import('./ClockInList') },
} satisfies PageEntries;

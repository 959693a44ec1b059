import { ago } from '../dates.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';

/** What someone has done on a day, as written to colleagues. */
export interface Report {
  Id: number;
  StaffId: number;
  SubmitTime: string;
  SubmitContent: string;
  PlanContent: string;
  OtherContent: string;
  /** 1: it stands in the work circle too. */
  WorkMoment: 0 | 1;
  receivers: number[];
  files: string[];
  readBy: number[];
}

export interface ReportComment {
  Id: number;
  ReportId: number;
  StaffId: number;
  Content: string;
  CommentsTime: string;
}

/** Department: what its people do, and plan to. */
const WORK: Record<string, [done: string, plan: string][]> = {
  销售部: [
    ['拜访老客户五家，整理两处货架，收回一笔货款。', '跟进年货节报价，给三家客户补货。'],
    ['陪新客户选品，当天下单牛奶和饮料。<br />处理一单破损退货。', '走访文三路片区，更新门店资料。'],
    ['电话回访十二家，六家确认本周订单。', '上午开早会，下午送样品。'],
  ],
  仓储部: [['完成饮料区盘点，差异两箱，已登记。', '整理冷藏库，准备年货到仓。']],
  配送部: [['余杭线送货十八家，全部签收。', '西湖线加一车粮油。']],
  财务部: [['核对本周收款，开出发票九张。', '催收逾期账单，准备月结。']],
  客服部: [['接待咨询三十余次，处理退换货四单。', '回访昨天的投诉客户。']],
};

const LEADERS = [11, 14, 17, 24];
const DAYS = 12;

/** Newest first. Everybody writes to the manager of the house, sales clerks to their own one too. */
export const reports = records(({ staff, accounts }): Report[] => {
  // Who can log in here writes today's report in the app.
  const own = new Set(accounts.filter((one) => one.partyId === SITE.ProprietorId).map((one) => one.managerId));
  const rows = Array.from({ length: DAYS }, (_, age) =>
    staff.flatMap(({ Id, Department }, at): Omit<Report, 'Id'>[] => {
      const texts = WORK[Department];
      if (!texts || (age === 0 && (own.has(Id) || at % 3))) return [];
      const [SubmitContent, PlanContent] = texts[(at + age) % texts.length] as [string, string];
      return [
        {
          StaffId: Id,
          SubmitTime: ago(age, `17:${10 + ((at * 7) % 49)}:20`),
          SubmitContent,
          PlanContent,
          OtherContent: (at + age) % 9 ? '' : '明天上午请半小时假去办证。',
          WorkMoment: at % 4 ? 0 : 1,
          receivers: Department === '销售部' && Id !== 14 ? [11, 14] : [11],
          files: (at + age) % 6 ? [] : ['/images/shelf-drinks.png'],
          readBy: age > 1 ? LEADERS : [],
        },
      ];
    }),
  ).flat();
  return rows
    .sort((a, b) => b.SubmitTime.localeCompare(a.SubmitTime))
    .map((one, at) => ({ Id: rows.length - at, ...one }));
});

export const reportComments = records((state): ReportComment[] =>
  reports({ state })
    .filter((one) => one.readBy.length && one.Id % 3 === 0)
    .map(({ Id }, at) => ({
      Id: at + 1,
      ReportId: Id,
      StaffId: 11,
      Content: at % 2 ? '辛苦了，继续跟进。' : '货款进度明天早会说一下。',
      CommentsTime: ago(1, '19:05:00'),
    })),
);

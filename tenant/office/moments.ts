import { visits } from '../customers/visits.ts';
import { ago } from '../dates.ts';
import { spanAround } from '../periods.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';
import { punches } from './attendance.ts';
import { reports } from './reports.ts';

/** What someone shares with the colleagues. */
export interface Share {
  Id: number;
  StaffId: number;
  Text: string;
  /** Paths joined by "|". */
  PhotoURL: string;
  LocationDetail: string;
  AddTime: string;
  /** -1: everybody. */
  receivers: number[];
}

export interface Said {
  Id: number;
  /** 1 a comment, 0 a like. */
  CommentType: number;
  Userid: number;
  Name: string;
  Comment: string;
  receiver: string;
  receiverId: number;
  PKid: string;
  AddTime: string;
}

const TEXTS: [text: string, photos: string[], place: string][] = [
  ['年货堆头搭好了，欢迎大家提意见。', ['shelf-snacks', 'shelf-drinks'], '杭州市西湖区文三路259号'],
  ['新到的车厘子样品，明天早会试吃。', ['mandarins'], ''],
  ['客户送来的锦旗，感谢配送部的兄弟。', [], '杭州市余杭区五常大道168号'],
  ['冷藏车已检修完毕，明天恢复出车。', ['depot'], '杭州市余杭区良渚物流园'],
  ['学会了新的陈列方法，三步就能整齐。', ['shelf-dairy', 'shelf-snacks', 'shelf-drinks'], ''],
];

const mark = (name: string) => `<span class='correlation'>@${name}</span>`;

const SEEDED = 24;

/** Newest first. */
export const shares = records(({ staff }): Share[] =>
  Array.from({ length: SEEDED }, (_, at) => {
    const [text, photos, LocationDetail] = TEXTS[at % TEXTS.length] as (typeof TEXTS)[number];
    const author = staff[(3 + at * 5) % staff.length];
    const receivers = at % 6 === 1 ? [11, 15] : [];
    const names = receivers.map((id) => mark(staff.find((one) => one.Id === id)?.Name ?? ''));
    return {
      Id: SEEDED - at,
      StaffId: author?.Id ?? 11,
      Text: [text, names.join(',')].filter(Boolean).join('<br />'),
      PhotoURL: photos.map((name) => `/images/${name}.png`).join('|'),
      LocationDetail,
      AddTime: ago(at, `${10 + (at % 8)}:24:00`),
      receivers,
    };
  }),
);

export const mentions = ({ receivers, StaffId }: Share, id: number): boolean =>
  StaffId !== id && receivers.some((one) => one === id || one === -1);

export const said = records((state): Said[] =>
  shares({ state })
    .filter((one) => one.Id <= SEEDED && one.Id > SEEDED - 8)
    .flatMap(({ Id, StaffId, AddTime }) => {
      const others = state.staff.filter((one) => one.Id !== StaffId && one.Id % 4 === Id % 4);
      return others.slice(0, 4).map(({ Id: Userid, Name }, at) => ({
        Id: Id * 10 + at,
        CommentType: at === 3 ? 1 : 0,
        Userid,
        Name,
        Comment: at === 3 ? '收到，做得不错！' : '',
        receiver: '',
        receiverId: 0,
        PKid: `moment-${Id}`,
        AddTime,
      }));
    }),
);

export interface Moment {
  Id: number;
  TextType: 'checkin' | 'daily' | 'visit' | 'moment' | 'checkinEarly' | 'checkinLate';
  StaffId: number;
  Text: string;
  PhotoURL: string;
  LocationDetail: string;
  AddTime: string;
}

const PUNCHES = ['上班打卡', '下班打卡', '外出打卡'];

/** The work circle of the last two weeks, newest first: what staff share, and what they did in the app. */
export function moments(state: State): Moment[] {
  const since = spanAround('day', 14).from;
  const today = spanAround('day').from;
  const of = { state };
  const rows: Moment[] = shares(of).map(({ receivers: _, ...one }) => ({ ...one, TextType: 'moment' }));
  for (const one of reports(of).filter((report) => report.WorkMoment && report.SubmitTime > since)) {
    const base = { Id: one.Id, TextType: 'daily' as const, StaffId: one.StaffId, AddTime: one.SubmitTime };
    const Text = `今日工作：${one.SubmitContent}${one.PlanContent && `<br />明日计划：${one.PlanContent}`}`;
    rows.push({ ...base, Text, PhotoURL: '', LocationDetail: '' });
  }
  for (const one of visits(of).filter((visit) => visit.AddTime > since)) {
    const base = { Id: one.Id, TextType: 'visit' as const, StaffId: one.ClerkId, AddTime: one.AddTime };
    const name = state.stores.find((store) => store.Id === one.StoreId)?.Name ?? '新客户';
    const LocationDetail = one.City + one.Area + one.Address;
    const PhotoURL = one.Picture.replaceAll(',', '|');
    rows.push({ ...base, Text: `拜访${name}<br />${one.Content}`, PhotoURL, LocationDetail });
  }
  const days = new Map<string, Moment[]>();
  for (const one of punches(of).filter((punch) => punch.time > since)) {
    const { Id, StaffId, type, time: AddTime, PhotoURL, Notes } = one;
    const Text = [PUNCHES[type], Notes].filter(Boolean).join('<br />');
    const { LocationTitle: title, LocationDetail: detail } = one;
    // What the app sends from outside names the street in both.
    const where = { LocationDetail: detail.includes(title) ? detail : detail + title };
    const row: Moment = { Id, TextType: 'checkin', StaffId, Text, PhotoURL, AddTime, ...where };
    rows.push(row);
    days.set(AddTime.slice(0, 10), [...(days.get(AddTime.slice(0, 10)) ?? []), row]);
  }
  for (const [day, own] of days) {
    const [last, first] = [own[0], own.at(-1)];
    if (first) rows.push({ ...first, TextType: 'checkinEarly', Text: '今天第一个打卡，早！' });
    if (last && day < today) rows.push({ ...last, TextType: 'checkinLate', Text: '今天最晚打卡，辛苦了！' });
  }
  return rows.sort((a, b) => b.AddTime.localeCompare(a.AddTime));
}

import { ListRow } from '@/kit/lists/ListRow';
import { pickDate } from './DateSelect';

/** The first and the last day of a span, as "2026-01-05"; empty texts leave it open. */
export interface DaySpan {
  beginTime: string;
  endTime: string;
}

/** The span as it is to be read; nothing where all days count. */
export const daysText = ({ beginTime, endTime }: DaySpan): string =>
  beginTime || endTime ? `${beginTime || '最早'} 至 ${endTime || '今天'}` : '';

interface DayRowsProps {
  /** Stands in front of the rows' names. */
  title?: string;
  filter: DaySpan;
  set: (part: Partial<DaySpan>) => void;
}

const ROWS = [
  ['beginTime', '开始时间'],
  ['endTime', '结束时间'],
] as const;

/** The rows of a filter for the days between which something happened. */
export const DayRows = ({ title = '', filter, set }: DayRowsProps) =>
  ROWS.map(([field, name]) => (
    <ListRow
      key={field}
      title={title + name}
      detail={filter[field]}
      placeholder={`请选择${name}`}
      onPress={() => pickDate('day', filter[field], (day) => set({ [field]: day }))}
    />
  ));

import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { FilterFrame } from '@/kit/bars/FilterFrame';
import { DateSelect } from '@/kit/fields/DateSelect';
import { ListRow } from '@/kit/lists/ListRow';
import { Overlay } from '@/kit/overlays/Overlay';

/** The days between which documents were written, as "2026-01-05"; empty texts narrow nothing. */
export interface DaySpan {
  beginTime: string;
  endTime: string;
}

export const ALL_DAYS: DaySpan = { beginTime: '', endTime: '' };

interface InventoryFilterPanelProps extends DaySpan {
  onFilter: (span: DaySpan) => void;
}

const ROWS: [field: keyof DaySpan, title: string][] = [
  ['beginTime', '开始时间'],
  ['endTime', '结束时间'],
];

function InventoryFilterPanel({ onFilter, ...now }: InventoryFilterPanelProps) {
  const [span, setSpan] = useState<DaySpan>(now);
  return (
    <FilterFrame onReset={() => setSpan(ALL_DAYS)} onConfirm={() => onFilter(span)}>
      {ROWS.map(([field, title]) => (
        <ListRow
          key={field}
          title={title}
          accessory="indicator"
          bottomSeparator="full"
          detail={
            <DateSelect
              currentDate={span[field]}
              placeholder={`请选择${title}`}
              aria-label={`${title} ${span[field]}`.trim()}
              onChanged={(day) => setSpan((former) => ({ ...former, [field]: day }))}
            />
          }
        />
      ))}
    </FilterFrame>
  );
}

/** Narrows a list of documents to some days: `filter` hears of them once they are confirmed. */
export function openDayFilter(now: DaySpan, filter: (span: DaySpan) => void): void {
  const key = Overlay.show(
    <Overlay.PullView side="right" style={styles.panel}>
      <InventoryFilterPanel
        {...now}
        onFilter={(span) => {
          Overlay.hide(key);
          filter(span);
        }}
      />
    </Overlay.PullView>,
  );
}

const styles = StyleSheet.create({ panel: { width: '85%' } });

import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { FilterFrame } from '@/kit/bars/FilterFrame';
import { DayRows, type DaySpan } from '@/kit/fields/DayRows';
import { Overlay } from '@/kit/overlays/Overlay';

export const ALL_DAYS: DaySpan = { beginTime: '', endTime: '' };

interface InventoryFilterPanelProps extends DaySpan {
  onFilter: (span: DaySpan) => void;
}

function InventoryFilterPanel({ beginTime, endTime, onFilter }: InventoryFilterPanelProps) {
  // A list's query may hold more, such as what was searched for before.
  const [span, setSpan] = useState<DaySpan>({ beginTime, endTime });
  return (
    <FilterFrame onReset={() => setSpan(ALL_DAYS)} onConfirm={() => onFilter(span)}>
      <DayRows filter={span} set={(part) => setSpan((former) => ({ ...former, ...part }))} />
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

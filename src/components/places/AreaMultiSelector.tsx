import { useEffect, useState } from 'react';
import { ListRow, type ListRowProps } from '@/kit/lists/ListRow';
import { firstRegion, type Region, type RegionNames, toRegion, useRegionPicker } from './RegionPicker';

export interface AreaMultiSelectorProps extends Omit<ListRowProps, 'detail' | 'onPress'> {
  title: string;
  /** Chosen at first; without it the first region is, and is reported. */
  item?: RegionNames;
  /** Hears province, city and area one after the other. */
  onCallBack?: (part: { name: 'province' | 'city' | 'area'; value: string }) => void;
}

/** A row of a form for province, city and area as three values. */
export function AreaMultiSelector({ item, onCallBack, ...row }: AreaMultiSelectorProps) {
  const [region, setRegion] = useState(() => toRegion(item));
  const pickRegion = useRegionPicker();

  const choose = ([province, city, area]: Region) => {
    setRegion([province, city, area]);
    onCallBack?.({ name: 'province', value: province });
    onCallBack?.({ name: 'city', value: city });
    onCallBack?.({ name: 'area', value: area });
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the first draw lacks a region
  useEffect(() => {
    if (item) return;
    let open = true;
    firstRegion((first) => open && choose(first));
    return () => {
      open = false;
    };
  }, []);

  const names = region.join('');
  return (
    <ListRow
      placeholder="请选择"
      {...row}
      detail={names}
      aria-label={`${row.title} ${names || '请选择'}`}
      onPress={() => pickRegion(region, choose)}
    />
  );
}

import { useEffect, useState } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { Button, type ButtonProps } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { firstRegion, type Region, type RegionNames, toRegion, useRegionPicker } from './RegionPicker';

export interface AreaSelectProps extends Omit<ButtonProps, 'onPress' | 'title' | 'style'> {
  selectType?: 'button' | 'text';
  /** The button's caption. */
  title?: string;
  /** Chosen at first. */
  item?: RegionNames;
  style?: StyleProp<TextStyle>;
  onCallBack?: (region: Region) => void;
}

/** A button, or the chosen names as a text, that asks for a province, city and area. */
export function AreaSelect({
  selectType = 'button',
  title = '请选择',
  item,
  style,
  onCallBack,
  ...others
}: AreaSelectProps) {
  const [region, setRegion] = useState(() => toRegion(item));
  const pickRegion = useRegionPicker();
  const isText = selectType === 'text';

  // biome-ignore lint/correctness/useExhaustiveDependencies: only the first draw lacks a region
  useEffect(() => {
    if (isText && !region[0]) firstRegion((first) => setRegion((now) => (now[0] ? now : first)));
  }, []);

  const press = () =>
    pickRegion(region, (chosen) => {
      setRegion(chosen);
      onCallBack?.(chosen);
    });
  if (isText) return <Label role="button" text={region.filter(Boolean).join('-')} style={style} onPress={press} />;
  return <Button {...others} title={title} style={style} onPress={press} />;
}

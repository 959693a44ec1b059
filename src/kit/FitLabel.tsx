import { memo, useRef } from 'react';
import { useFitting } from '@/platform/fit';
import { Label, type LabelProps, type LabelRef } from './Label';

export type FitLabelProps = Omit<LabelProps, 'ref' | 'numberOfLines'>;

/** One line of which nothing gets lost: its letters become smaller where the room is too narrow. */
export const FitLabel = memo(function FitLabel(props: FitLabelProps) {
  const line = useRef<LabelRef>(null);
  useFitting(line);
  return <Label {...props} ref={line} adjustsFontSizeToFit />;
});

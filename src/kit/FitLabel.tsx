import { useRef } from 'react';
import { useFitting } from '@/platform/fit';
import { Label, type LabelProps, type LabelRef } from './Label';

export type FitLabelProps = Omit<LabelProps, 'ref' | 'numberOfLines'>;

/**
 * One line of which nothing gets lost: its letters become smaller where the room is too narrow. It is fitted at each
 * redraw of what is around it: a line that was made smaller doesn't notice that its room has grown.
 */
export function FitLabel(props: FitLabelProps) {
  const line = useRef<LabelRef>(null);
  useFitting(line);
  return <Label {...props} ref={line} adjustsFontSizeToFit />;
}

import { FitLabel, type FitLabelProps } from './FitLabel';
import { type LabelSize, Run } from './Label';

/** How large sign, decimals and unit stand beside a figure. */
export const beside: Record<LabelSize, LabelSize> = {
  xxs: 'xxs',
  xs: 'xs',
  sm: 'xxs',
  md: 'xs',
  lg: 'xs',
  xl: 'sm',
  xxl: 'md',
  hero: 'lg',
  clock: 'xxl',
};

interface FigureProps extends Omit<FitLabelProps, 'text' | 'children'> {
  /** The number as it is to be read: "¥12480.50", "1286". */
  text: string | number;
  unit?: string;
}

/** A large number: its whole part stands out, sign, decimals and unit step back. */
export function Figure({ text, unit, size = 'xl', ...others }: FigureProps) {
  const [, sign, whole, decimals] = /^(\D*)([\d,]*)(.*)$/s.exec(String(text)) ?? [];
  return (
    <FitLabel bold number {...others} size={size}>
      {sign ? <Run size={beside[size]}>{sign}</Run> : null}
      {whole}
      {decimals ? <Run size={beside[size]}>{decimals}</Run> : null}
      {unit ? (
        <Run size={beside[size]} bold={false}>
          {unit}
        </Run>
      ) : null}
    </FitLabel>
  );
}

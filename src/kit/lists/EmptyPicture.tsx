import { theme } from '@/kit/theme';
import Svg, { Ellipse, Path, Rect } from '@/platform/svg';

/** An open, empty box: what the app shows where there is nothing yet. */
export function EmptyPicture() {
  return (
    <Svg width={120} height={80} viewBox="0 0 120 80" aria-hidden>
      <Ellipse cx={60} cy={72} rx={44} ry={5} fill={theme.hairlineColor} />
      <Path d="M32 34 60 24l28 10v26L60 71 32 60Z" fill={theme.cardColor} stroke={theme.textDisabled} strokeWidth={2} />
      <Path d="m32 34 28 10 28-10M60 44v27" fill="none" stroke={theme.textDisabled} strokeWidth={2} />
      <Path
        d="m32 34-10 9 28 11 10-10M88 34l10 9-28 11-10-10"
        fill={theme.fieldColor}
        stroke={theme.textDisabled}
        strokeWidth={2}
      />
      <Rect x={58.5} y={6} width={3} height={10} rx={1.5} fill={theme.textDisabled} />
      <Rect x={76} y={10} width={3} height={8} rx={1.5} fill={theme.textDisabled} transform="rotate(30 77 14)" />
      <Rect x={41} y={10} width={3} height={8} rx={1.5} fill={theme.textDisabled} transform="rotate(-30 42 14)" />
    </Svg>
  );
}

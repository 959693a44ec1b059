import Svg, { Path, Rect } from '@/platform/svg';
import { theme } from './theme';

/** The app's mark: a parcel whose tape makes a T. */
export function Logo({ size = 60 }: { size?: number }) {
  return (
    <Svg width={size} height={size} viewBox="0 0 60 60" aria-hidden>
      <Rect width={60} height={60} rx={14} fill={theme.primaryColor} />
      <Path d="M15 15h30a3 3 0 0 1 3 3v27a3 3 0 0 1-3 3H15a3 3 0 0 1-3-3V18a3 3 0 0 1 3-3Z" fill={theme.textInverse} />
      <Path d="M12 22h36v6H33v14l-3-2.4-3 2.4V28H12Z" fill={theme.primaryColor} />
    </Svg>
  );
}

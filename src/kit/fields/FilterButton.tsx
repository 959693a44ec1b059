import { Icon } from '@/kit/Icon';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

interface FilterButtonProps {
  /** The filter narrows the list. */
  isNarrowed?: boolean;
  onPress: () => void;
}

/** The way to a list's filter. */
export const FilterButton = ({ isNarrowed, onPress }: FilterButtonProps) => (
  <Touch aria-label="筛选" aria-pressed={isNarrowed} reach={10} onPress={onPress}>
    <Icon
      icon={isNarrowed ? 'filter_on' : 'filter'}
      size={24}
      color={isNarrowed ? theme.primaryColor : theme.textSecond}
    />
  </Touch>
);

import { ListRow } from '@/kit/lists/ListRow';
import { amountText } from '@/models/goods/prices';
import { clean } from './costs';

export const money = (amount: number): string => amountText(clean(amount));

interface RowProps {
  title: string;
  value: string;
  isLast?: boolean;
  press?: () => void;
}

/** A choice of the order; it opens where it can be changed. */
export const TermRow = ({ title, value, isLast, press }: RowProps) => (
  <ListRow
    title={title}
    detail={value}
    aria-label={`${title} ${value}`}
    bottomSeparator={isLast ? 'none' : 'indent'}
    onPress={press}
  />
);

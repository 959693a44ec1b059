import { formatFloat } from '@/core/utils/numbers';
import { type Flag, isOn } from '@/core/utils/read';
import { ProductCard, type ProductProps } from './ProductCard';
import { Note } from './parts';

export interface GuessProps extends ProductProps {
  type: 'guess';
  showProductSells?: Flag;
}

/** A recommended product: a row or a cell of two columns. */
export function Guess(props: GuessProps) {
  const { showProductSells, sells = 0, quantityDigits = 0 } = props;
  return (
    <ProductCard
      item={{ ...props, show: (props.show ?? 'line') === 'line' ? 'line' : 'view' }}
      shown={{
        picture: true,
        ladders: true,
        limit: true,
        packageSpec: true,
        price: true,
        below: isOn(showProductSells) ? <Note text={`已售：${formatFloat(sells, quantityDigits)}`} /> : null,
        unitAlways: true,
      }}
    />
  );
}

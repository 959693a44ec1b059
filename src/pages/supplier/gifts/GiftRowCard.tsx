import { Goods } from '@/components/goods/Goods';
import { wholesale } from '@/core/context/wholesale';
import { Card } from '@/kit/Card';
import type { GiftRow } from '@/services/goods/gifts';

interface GiftRowCardProps {
  gift: GiftRow;
  /** In a chooser: whether it is ticked. */
  chosen?: boolean;
  onPress?: () => void;
}

/** A gift with its price and what is left of it. */
export const GiftRowCard = ({ gift, chosen, onPress }: GiftRowCardProps) => (
  <Card>
    <Goods
      {...gift}
      type="choose"
      optional={chosen !== undefined}
      isChosen={chosen}
      priceDigits={wholesale.coreConfig.PriceDigits}
      quantityDigits={wholesale.coreConfig.QuantityDigits}
      onClickEvent={onPress}
    />
  </Card>
);

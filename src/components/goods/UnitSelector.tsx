import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { pageStyles } from '@/kit/pageStyles';
import type { AuxiliaryUnit } from '@/models/goods/prices';

export interface UnitSelectorProps {
  auxiliaryUnits?: readonly AuxiliaryUnit[];
  /** The base unit. */
  unit?: string;
  /** How many base units the chosen unit holds. */
  translated?: number;
  /** Tells how many base units each holds. */
  showTrans?: boolean;
  goodsKey?: string;
  goodsId?: number;
  goodsIndex?: number;
  onUnitClick?: (goodsKey: string, goodsId: number, goodsIndex: number, unit: AuxiliaryUnit, name: string) => void;
}

/** The units of a goods as chips. */
export function UnitSelector(props: UnitSelectorProps) {
  const { auxiliaryUnits, unit = '', translated = 1, showTrans, onUnitClick } = props;
  const { goodsKey = '', goodsId = 0, goodsIndex = 0 } = props;
  const [chosen, choose] = useState(translated);
  useEffect(() => choose(translated), [translated]);
  if (!auxiliaryUnits?.length) return null;
  return (
    <View role="radiogroup" aria-label="单位" style={pageStyles.choices}>
      {auxiliaryUnits.map((each) => {
        const { Name = '', Translated: rate = 1 } = each;
        return (
          <ChoseItem
            key={`${Name} ${rate}`}
            text={showTrans && rate !== 1 ? `${Name}=${rate}${unit}` : Name}
            checked={rate === chosen}
            onPress={() => {
              choose(rate);
              onUnitClick?.(goodsKey, goodsId, goodsIndex, each, Name || '件');
            }}
          />
        );
      })}
    </View>
  );
}

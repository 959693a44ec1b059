import type { SupplierGoodsChooseItem } from '@/models/goods/chosenGoods';

/** Lines with the goods that a chooser hands back: those still ticked stay as they are, new ones stand at the end. */
export function mergeGoods<L extends { id: number }>(
  lines: readonly L[],
  ids: readonly number[],
  chosen: readonly SupplierGoodsChooseItem[],
  toLine: (goods: SupplierGoodsChooseItem) => L,
): L[] {
  const kept = lines.filter((line) => ids.includes(line.id));
  const known = new Set(kept.map((line) => line.id));
  return [...kept, ...chosen.filter((goods) => !known.has(goods.goodsId)).map(toLine)];
}

export interface LineUnit {
  Name: string;
  /** How many base units it holds. */
  Translated: number;
}

/** The units in which a chosen goods can stand in a document, and the place of the one that it was shown in. */
export function unitsFor({ auxiliaryUnits, auxRate, auxUnit, unit }: SupplierGoodsChooseItem): {
  auxiliaryUnits: LineUnit[];
  unitindex: number;
} {
  const rate = auxRate || 1;
  const offered = auxiliaryUnits.map(({ Name = '', Translated = 1 }) => ({
    Name,
    Translated: Number(Translated) || 1,
  }));
  const own = { Name: auxUnit || unit, Translated: rate };
  const units = offered.length ? offered : rate === 1 ? [own] : [{ Name: unit, Translated: 1 }, own];
  return { auxiliaryUnits: units, unitindex: unitAt(units, rate) };
}

export const unitAt = (units: readonly LineUnit[], rate: number): number =>
  Math.max(
    0,
    units.findIndex((one) => one.Translated === rate),
  );

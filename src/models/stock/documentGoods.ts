import type { ItemModel } from '@/models/goods/itemModel';
import type { AuxiliaryUnit } from '@/models/goods/prices';

/**
 * Lines with the goods that a chooser hands back: new ones stand at the end. Those pressed there once more, as if they were
 * missing, stay with what was typed; only where nothing is ticked any more, all go.
 */
export function mergeGoods<L extends { id: number }>(
  lines: readonly L[],
  ids: readonly number[],
  chosen: readonly ItemModel[],
  toLine: (goods: ItemModel) => L,
): L[] {
  if (!ids.length) return [];
  const known = new Set(lines.map((line) => line.id));
  return [...lines, ...chosen.filter((goods) => !known.has(goods.goodsId)).map(toLine)];
}

/** Says of which goods less will leave than was counted, `word` being how. */
export function shortText(goods: readonly { name: string; spec: string }[], word: string): string {
  const names = goods.slice(0, 3).map(({ name, spec }) => [name, spec].filter(Boolean).join(' '));
  const more = goods.length > names.length ? `等${goods.length}种商品` : '';
  return `${names.join('、')}${more}库存不足，${word}数量已按库存减少`;
}

export interface LineUnit {
  Name: string;
  /** How many base units it holds. */
  Translated: number;
}

/** The units in which a goods can stand in a document, and the place of its own, which stays though it is not offered. */
export function unitsWith(
  own: LineUnit,
  offered: readonly AuxiliaryUnit[] = [],
): { auxiliaryunits: LineUnit[]; unitindex: number } {
  const units = offered.map(({ Name = '', Translated }) => ({ Name, Translated: Number(Translated) || 1 }));
  const at = units.findIndex(({ Translated }) => Translated === own.Translated);
  return at < 0
    ? { auxiliaryunits: [...units, own], unitindex: units.length }
    : { auxiliaryunits: units, unitindex: at };
}

/** The same for a chosen goods, with the unit that it was shown in. */
export function unitsFor({ auxiliaryUnits, auxRate, auxUnit, unit }: ItemModel) {
  const rate = auxRate || 1;
  const base = rate === 1 ? [] : [{ Name: unit }];
  return unitsWith({ Name: auxUnit || unit, Translated: rate }, auxiliaryUnits.length ? auxiliaryUnits : base);
}

import type { Data } from '@/core/answer';
import { toFloat } from '@/core/utils/numbers';
import type { AuxiliaryUnit } from '@/models/goods/prices';

/** A unit that holds several pieces, while it is edited. */
export interface EditedUnit {
  /** Tells new ones apart, which have no id yet. */
  key: number;
  Id: number;
  Name: string;
  Translated: number | null;
  /** What else the server keeps of it. */
  source: Data;
}

/** In what a product is sold. `least` and `usual` name the smallest unit on sale and the one shown first; 0: pieces. */
export interface UnitModel {
  unit: string;
  multiUnit: boolean;
  auxiliaryUnits: EditedUnit[];
  least: number;
  usual: number;
}

const MOST = 3;
const LONGEST = 10;

const newUnit = ({ auxiliaryUnits }: UnitModel): EditedUnit => ({
  key: Math.max(0, ...auxiliaryUnits.map((one) => one.key)) + 1,
  Id: 0,
  Name: '',
  Translated: null,
  source: {},
});

export function toUnitModel(
  unit: string,
  units: readonly AuxiliaryUnit[],
  { minSaleUnitId = 0, defaultUnitId = 0 } = {},
): UnitModel {
  const auxiliaryUnits = units.map((one, at): EditedUnit => {
    const { Id = 0, Name = '', Translated } = one as { Id?: number; Name?: string; Translated?: number };
    return { key: at + 1, Id, Name, Translated: Number(Translated) || null, source: one as unknown as Data };
  });
  const keyOf = (id: number) => (id && auxiliaryUnits.find((one) => one.Id === id)?.key) || 0;
  const chosen = { least: keyOf(minSaleUnitId), usual: keyOf(defaultUnitId) };
  return { unit, multiUnit: auxiliaryUnits.length > 0, auxiliaryUnits, ...chosen };
}

export const switchMulti = (model: UnitModel, multiUnit: boolean): UnitModel => ({
  ...model,
  multiUnit,
  auxiliaryUnits: multiUnit && !model.auxiliaryUnits.length ? [newUnit(model)] : model.auxiliaryUnits,
});

/** One more unit; null: there are as many as there may be. */
export const addUnit = (model: UnitModel): UnitModel | null =>
  model.auxiliaryUnits.length < MOST ? { ...model, auxiliaryUnits: [...model.auxiliaryUnits, newUnit(model)] } : null;

/** What was chosen stays chosen, unless it is the unit that goes. */
export function removeUnit(model: UnitModel, key: number): UnitModel {
  const least = model.least === key ? 0 : model.least;
  const usual = model.usual === key ? least : model.usual;
  return { ...model, auxiliaryUnits: model.auxiliaryUnits.filter((one) => one.key !== key), least, usual };
}

export const changeUnit = (model: UnitModel, key: number, part: Partial<EditedUnit>): UnitModel => ({
  ...model,
  auxiliaryUnits: model.auxiliaryUnits.map((one) => (one.key === key ? { ...one, ...part } : one)),
});

export const isTooLong = (name: string): boolean => name.length > LONGEST;
export const shortName = (name: string): string => name.slice(0, LONGEST);

/** The smallest unit on sale never comes after the one shown first. */
export function chooseUnit(model: UnitModel, which: 'least' | 'usual', key: number): UnitModel {
  const place = (of: number) => model.auxiliaryUnits.findIndex((one) => one.key === of);
  const next = { ...model, [which]: key };
  if (place(next.least) > place(next.usual)) next[which === 'least' ? 'usual' : 'least'] = key;
  return next;
}

/** What is wrong with the units, as the user reads it. */
export function unitFault({ unit, multiUnit, auxiliaryUnits }: UnitModel, digits: number): string {
  if (!unit) return '基础单位名称不能为空！';
  for (const [at, { Name, Translated }] of (multiUnit ? auxiliaryUnits : []).entries()) {
    const title = `辅助单位${at + 1}`;
    if (!Name) return `${title}，名称不能为空！`;
    if (Translated === null || toFloat(Translated, digits) !== Translated)
      return `${title}，换算关系不正确！最多支持${digits}位小数`;
    if (Translated <= 0) return `${title}，换算关系不正确！必须要大于0`;
    if (Translated === 1) return `${title}，换算关系不能等于基础单位！`;
  }
  return '';
}

/** The units as they are sent. */
export function sentUnits({ unit, multiUnit, auxiliaryUnits, least, usual }: UnitModel) {
  const units = multiUnit ? auxiliaryUnits : [];
  const named = (key: number) => {
    const { Id = 0, Name = unit } = units.find((one) => one.key === key) ?? {};
    return { Id, Name };
  };
  return {
    AuxiliaryUnit: units.map(({ source, Id, Name, Translated }) => ({ ...source, Id, Name, Translated })),
    MinSaleUnit: named(least),
    DefaultSaleUnit: named(usual),
  };
}

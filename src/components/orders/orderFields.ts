import type { AreaNode } from '@/core/site/loaders';
import type { SelectImage } from '@/core/utils/fileUtils';
import { getImageUrl } from '@/core/utils/images';
import type { FormField } from '@/services/orders/forms';
import type { CustomizeField } from '@/services/orders/placing';

/** One of the site's own order fields as it is being filled in. */
export interface CustomFieldEntry extends FormField {
  /** What the order carries. */
  value: string;
  field: CustomizeField;
  /** The labels ticked, or the codes of the region. */
  values: string[];
  /** The names of a region that the user picked. */
  areas?: string[];
  images: SelectImage[];
}

export type CustomForm = Record<string, CustomFieldEntry>;

const only: Record<string, string> = {
  english: '仅支持英文',
  chinese: '仅支持中文',
  num: '仅支持数字',
  letter_number: '仅支持字母和数字',
};

/** The choices of a field as [key, label]. */
export const choicesOf = ({ Items }: CustomizeField): [key: string, label: string][] => Object.entries(Items ?? {});

export const isPicture = ({ FieldType }: CustomizeField): boolean => FieldType === 'image' || FieldType === 'file';

/** What the user is told when a field fails its rule. */
export const ruleText = (name: string, express = ''): string =>
  Object.hasOwn(only, express) ? name + only[express] : `请输入正确的${name}`;

/** The stored pictures of a field, as its grid shows them. */
export const storedImages = (value: string, key: string): SelectImage[] =>
  value.split(',').flatMap((path, at) => (path ? [storedImage(path, `${key}_image_${at}`)] : []));

const storedImage = (path: string, idKey: string): SelectImage => ({
  imageUri: getImageUrl(path, 800, 800),
  imageUrl: path,
  idKey,
  exist: true,
});

/** What an order carries already. */
interface SavedField {
  Id?: unknown;
  ChooseValue?: unknown;
  /** The codes of a region. */
  CandidateValue?: unknown;
}

/**
 * The choice that a text stands for. Radio buttons write its key, the others its label, which may be the key of another
 * one; what was saved may be written the other way.
 */
export function choiceOf(field: CustomizeField, value: string): [key: string, label: string] | undefined {
  const choices = choicesOf(field);
  const [byKey, byLabel] = [0, 1].map((at) => choices.find((choice) => choice[at] === value));
  return field.FieldType === 'radio' ? (byKey ?? byLabel) : (byLabel ?? byKey);
}

type Start = Pick<CustomFieldEntry, 'value' | 'values' | 'images' | 'areas'>;

/** What was saved goes out as it was until the user changes it. */
function startOf(field: CustomizeField, key: string, saved?: SavedField): Start {
  const { FieldType, Value } = field;
  const own = (FieldType === 'select_area' && saved?.CandidateValue) || saved?.ChooseValue;
  const value = String(own ?? Value ?? '');
  const start: Start = { value, values: [], images: [] };
  const pieces = (separator: string | RegExp) => value.split(separator).filter(Boolean);
  switch (FieldType) {
    case 'select':
      return own ? start : { ...start, value: choicesOf(field)[0]?.[1] ?? '' };
    case 'radio':
      return own ? start : { ...start, value: choicesOf(field)[0]?.[0] ?? value };
    case 'checkbox':
      return { ...start, values: pieces(',').map((one) => choiceOf(field, one)?.[1] ?? one) };
    case 'select_area':
      if (value === '--') return { ...start, value: '' };
      return /\d/.test(value) ? { ...start, values: pieces(/[-,]/) } : { ...start, areas: pieces('-') };
    case 'image':
    case 'file':
      return { ...start, images: storedImages(value, key) };
    default:
      return start;
  }
}

export function toForm(fields: readonly CustomizeField[], saved: readonly SavedField[] = []): CustomForm {
  const entries = fields.map((field): [string, CustomFieldEntry] => {
    const { Id, FieldName, Express = '', IsRequired } = field;
    const key = `item_${Id}`;
    const validate = (Number(IsRequired) === 1 ? 'isnull' : '') + (Express ? `|${Express}` : '');
    const own = saved.find((one) => Number(one.Id) === Id);
    return [key, { ...startOf(field, key, own), field, validate, error: ruleText(FieldName, Express) }];
  });
  return Object.fromEntries(entries);
}

/** The fields of an order that has become another one: what was changed here stays, the rest is taken over. */
export function renewed(form: CustomForm, before?: readonly SavedField[], now?: readonly SavedField[]): CustomForm {
  const fields = Object.values(form).map(({ field }) => field);
  const [was, next] = [toForm(fields, before), toForm(fields, now)];
  const start = ({ value, values, areas }: Start) => JSON.stringify([value, values, areas]);
  const entries = Object.entries(form).map(([key, entry]) => [
    key,
    start(entry) === start(was[key]) ? next[key] : entry,
  ]);
  return Object.fromEntries(entries);
}

/** The form with the stored paths in place of its pictures. */
export function withStored(form: CustomForm, stored: readonly { idKey: string; path: string }[]): CustomForm {
  const entries = Object.entries(form).map(([key, entry]): [string, CustomFieldEntry] => {
    if (!isPicture(entry.field)) return [key, entry];
    const paths = stored.filter(({ idKey }) => idKey.startsWith(`${key}_image`)).map(({ path }) => path);
    return [key, { ...entry, value: paths.join(',') }];
  });
  return Object.fromEntries(entries);
}

type Step = (node: AreaNode) => unknown;

/** The nodes that the steps lead to; a node with fewer than `least` children ends the way. */
function follow(nodes: readonly AreaNode[], steps: readonly (string | number)[], by: Step, least: number): AreaNode[] {
  const found = nodes.find((node) => String(by(node)) === String(steps[0]));
  if (!found) return [];
  const rest = steps.slice(1);
  const further = rest[0] && found.children.length >= least;
  return [found, ...(further ? follow(found.children, rest, by, least) : [])];
}

/** The codes of a region by its names. An order leaves out the only city or district of a region. */
export const getAreaCode = (tree: readonly AreaNode[], names: readonly string[], least = 2): string[] =>
  follow(tree, names, ({ name }) => name, least).map(({ codeId }) => String(codeId));

export const getAreaName = (tree: readonly AreaNode[], codes: readonly string[]): string[] =>
  follow(tree, codes, ({ codeId }) => codeId, 1).map(({ name }) => name);

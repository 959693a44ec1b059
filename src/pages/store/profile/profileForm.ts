import { ruleText, storedImages } from '@/components/orders/orderFields';
import type { StoredPicture } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { ids } from '@/core/utils/read';
import type { ProfileField } from '@/services/account/profile';
import type { FormField } from '@/services/orders/forms';

/** What a field of the form holds; the form sends `value`. */
export interface Entry {
  value: string;
  /** The expiry date of its pictures. */
  time: string;
  /** The chosen business scopes by name. */
  names: string[];
  images: SelectImage[];
}

export const keyOf = (field: ProfileField): string => `item_${field.Id}`;
export const isPicture = (field: ProfileField): boolean => field.InputType === 'image' || field.InputType === 'file';
export const hasExpiry = (field: ProfileField): boolean => isPicture(field) && Number(field.Type) === 2;

/** Options may come as numbers; the form keeps and sends texts. */
export const toField = (field: ProfileField): ProfileField => ({
  ...field,
  Items: field.Items?.map((item) => ({ ...item, value: String(item.value) })),
});

/** What stands in a field at first: the stored value, else the options that are ticked by themselves. */
export function toEntry(field: ProfileField): Entry {
  const { InputType: type = 'text', Value = '', Items = [] } = field;
  const stored = String(Value);
  const ticked = Items.filter((item) => Number(item.checked) === 1).map((item) => item.value);
  let value = stored;
  if (!stored && (type === 'select' || type === 'radio')) value = ticked[0] ?? '';
  if (!stored && type === 'checkbox') value = ticked.join(',');
  const images = isPicture(field) ? storedImages(stored, keyOf(field)) : [];
  return { value, time: field.TimeValue ?? '', names: ids(field.Tips), images };
}

/** The options of a field that are chosen, in their own order. */
export const toggled = ({ Items = [] }: ProfileField, value: string, option: string): string => {
  const chosen = new Set(ids(value));
  if (!chosen.delete(option)) chosen.add(option);
  return Items.map((item) => item.value)
    .filter((item) => chosen.has(item))
    .join(',');
};

/** The form as it is checked and sent; an expiry date goes before its pictures. */
export function toForm(
  fields: readonly ProfileField[],
  entries: Record<string, Entry>,
  stored?: readonly StoredPicture[],
): Record<string, FormField> {
  const form: Record<string, FormField> = {};
  for (const field of fields) {
    const key = keyOf(field);
    const { value, time, images } = entries[key];
    const required = Number(field.Required) === 1 ? 'isnull' : '';
    if (hasExpiry(field)) {
      form[`${key}_time`] = { value: time, validate: required, error: `请选择${field.Name}到期日期` };
    }
    const pictures = stored
      ? stored.filter(({ idKey }) => idKey.startsWith(`${key}_image`)).map(({ path }) => path)
      : images.map(({ imageUrl }) => imageUrl);
    form[key] = {
      value: isPicture(field) ? pictures.join(',') : value === '--' ? '' : value,
      validate: [required, field.Express].filter(Boolean).join('|'),
      error: ruleText(field.Name, field.Express),
    };
  }
  return form;
}

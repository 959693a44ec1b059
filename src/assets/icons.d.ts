import type family from '@iconify-json/mingcute/icons.json';

/** Every icon of the family; those that the sources name come along. */
export type FamilyIcon = keyof (typeof family)['icons'];

/** A path of a drawing in a box of 24 x 24: filled, or stroked when it has a width. */
export interface Shape {
  d: string;
  fillRule?: 'evenodd';
  fillOpacity?: number;
  strokeWidth?: number;
  strokeLinecap?: 'round';
  strokeLinejoin?: 'round';
}

export const icons: Partial<Record<FamilyIcon, readonly Shape[]>>;

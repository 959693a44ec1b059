/** Halves count as halves, whatever floating-point arithmetic made of them. */
const clean = (value: number): number => Math.round(value * 1e6) / 1e6;

/** Amounts are kept in whole cents. */
export const cents = (value: number): number => Math.round(clean(value * 100)) / 100;

export const centsUp = (value: number): number => Math.ceil(clean(value * 100)) / 100;

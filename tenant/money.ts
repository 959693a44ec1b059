/** Halves count as halves, and 0.1 kg and 0.7 kg are 0.8 kg, whatever floating-point arithmetic made of them. */
export const clean = (value: number): number => Math.round(value * 1e6) / 1e6;

/** Amounts are kept in whole cents. */
export const cents = (value: number): number => Math.round(clean(value * 100)) / 100;

export const centsUp = (value: number): number => Math.ceil(clean(value * 100)) / 100;

declare module 'address-parse' {
  export interface Result {
    province: string;
    city: string;
    area: string;
    code: string;
    name: string;
    phone: string;
    details: string;
  }
  /** Names of regions by their codes. */
  export const AREA: { area_list: Record<string, string> };
  export const ParseAddress: { ParseArea: { constructor: { init(): void } } };
  const parser: { parse(text: string): Result[] };
  export default parser;
}

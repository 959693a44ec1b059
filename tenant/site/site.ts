/** The wholesaler: it runs the site (role 2) and sells on it. */
export const SITE = {
  Proprietor: 2,
  ProprietorId: 8,
  name: '百川食品批发',
  company: '百川食品批发有限公司',
  code: 'baichuan',
};

/** Tax in percent, by the kind of invoice. */
export const TAX_RATES: Record<number, number> = { 1: 6, 2: 13 };

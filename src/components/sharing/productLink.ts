import { mallLink, referralCode } from './links';

/** A product's address in the mall, which says who has shared it. */
export const productLink = (productId: number, sellerId: number, more = ''): string =>
  mallLink(`/product/detail?pid=${productId}&sid=${sellerId}&ikcqr=${referralCode()}${more}`);

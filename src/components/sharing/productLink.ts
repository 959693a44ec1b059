import { ApiConfig } from '@/core/config/apiConfig';
import { dns } from '@/core/context/site';
import { Authorize } from '@/services/account/authorize';

/** A product's address in the mall, which says who has shared it. */
export function productLink(productId: number, sellerId: number, more = ''): string {
  const { fkFlag, fkId, manager } = Authorize.getEntity();
  const sharer = [fkFlag, fkId, manager.ManagerId || fkId].join('_');
  const mall = dns.h5Domain || ApiConfig.h5Domain;
  return `${mall}/#/supplier/product/detail?pid=${productId}&sid=${sellerId}&ikcqr=${sharer}${more}`;
}

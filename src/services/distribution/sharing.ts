import type { Done } from '@/core/answer';
import { callList } from '@/core/http/http';
import { AuthorizeService } from '@/services/account/authorize';
import { siteFields } from '@/services/identity';

/** How the supplier words what is shared. */
export interface ShareTemplate {
  Title?: string;
  TempContent?: string;
  ImgSrc?: string;
  /** 0 hides the price of a product. */
  SharePrice?: number;
}

export interface ShareSubject {
  type: 'mall' | 'card' | 'product' | 'promot';
  promotId?: number;
  productId?: number;
}

export const sharing = {
  /** The words for sharing something; the first row counts. */
  getShareInfoByType({ type, promotId = 0, productId = 0 }: ShareSubject, done: Done<ShareTemplate[]>): void {
    const { fkFlag, fkId } = AuthorizeService.getEntity();
    const subject = {
      ...(type === 'promot' && { PromotId: promotId }),
      ...(type === 'product' && { ProductId: productId }),
    };
    callList('core.share.mapper', { FKFlag: fkFlag, FKId: fkId, ...siteFields(), Type: type, ...subject }, done);
  },
};

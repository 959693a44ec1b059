import { ApiConfig } from '@/core/config/apiConfig';
import { dns } from '@/core/context/site';
import { AuthorizeService } from '@/services/account/authorize';
import type { ShareTemplate } from '@/services/distribution/sharing';

/** Who shares: customers that come through a link with this code are his. */
export function referralCode(): string {
  const { fkFlag, fkId, manager } = AuthorizeService.getEntity();
  return [fkFlag, fkId, manager.ManagerId || fkId].join('_');
}

/** A page of the mall on the web. */
export const mallLink = (path: string): string => `${dns.h5Domain || ApiConfig.h5Domain}/#/supplier${path}`;

/** How something is worded when it is shared. */
export interface ShareWords {
  title: string;
  description: string;
  /** Relative to the image domain. */
  imagePath: string;
}

/** The supplier's own words in place of the app's, where there are any. */
export const inOwnWords = (words: ShareWords, [template]: readonly ShareTemplate[]): ShareWords => ({
  title: template?.Title || words.title,
  description: template?.TempContent || words.description,
  imagePath: template?.ImgSrc || words.imagePath,
});

export const pictureOf = ({ imagePath }: ShareWords): string => (imagePath ? ApiConfig.imgDomain + imagePath : '');

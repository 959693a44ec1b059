import { inOwnWords, mallLink, pictureOf, referralCode, type ShareWords } from '@/components/sharing/links';
import { openShare } from '@/components/sharing/openShare';
import { ApiConfig } from '@/core/config/apiConfig';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { DistributionService } from '@/services/distribution/distribution';
import { MallHome } from '../../MallHome';

/** The shop's home page as its customers see it, to be shared. */
export default class SupplierMall extends BasePage<FrameState> {
  private words: ShareWords = { title: '', description: '', imagePath: '' };

  override state: FrameState = { pageTitle: '商城首页', menuRightIcon: 'share' };

  override _componentDidMount() {
    this.withSettings(({ SiteName, SiteLogo }) => {
      const description = `${SiteName || ApiConfig.appName}诚邀您体验全新在线订购服务！`;
      this.words = { title: SiteName || '', description, imagePath: SiteLogo || '' };
      DistributionService.getShareInfoByType(
        { type: 'mall' },
        this.latest('words', (ok, templates) => {
          if (ok) this.words = inOwnWords(this.words, templates);
        }),
      );
    });
  }

  override onRightPress() {
    const { title, description } = this.words;
    const linkUrl = mallLink(`?ikcqr=${referralCode()}`);
    openShare({ type: 'news', title, description, imageUrl: pictureOf(this.words), linkUrl, haslink: 1 });
  }

  override _render() {
    return <MallHome isPreview hasAdjust={false} />;
  }
}

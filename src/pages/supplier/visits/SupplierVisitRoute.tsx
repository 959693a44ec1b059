import { RegionMap } from '@/components/places/RegionMap';
import { BasePage, type FrameState } from '@/frame/BasePage';

/** The map on which visits are planned. */
export default class SupplierVisitRoute extends BasePage {
  override state: FrameState = { pageTitle: '拜访路线' };

  override _render() {
    return <RegionMap />;
  }
}

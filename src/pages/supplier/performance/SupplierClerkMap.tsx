import { RegionMap } from '@/components/places/RegionMap';
import { BasePage, type FrameState } from '@/frame/BasePage';

/** The region in which the clerks are at work. */
export default class SupplierClerkMap extends BasePage {
  override state: FrameState = { pageTitle: '业务员地图' };

  override _render() {
    return <RegionMap />;
  }
}

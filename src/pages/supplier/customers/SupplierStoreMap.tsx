import { RegionMap } from '@/components/places/RegionMap';
import { BasePage, type FrameState } from '@/frame/BasePage';

/** Where customers are. */
export default class SupplierStoreMap extends BasePage {
  override state: FrameState = { pageTitle: '客户分布' };

  override _render() {
    return <RegionMap />;
  }
}

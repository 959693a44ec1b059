import { BarCodeSearch } from '@/components/goods/BarCodeSearch';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { customerCart } from '@/services/cart/customerCart';

/** Finds goods for a customer by their bar code. */
export default class SupplierRetailScanner extends BasePage {
  override state: FrameState = { pageTitle: '扫码' };
  private putIn = customerCart();

  override _render() {
    const { buyerId = 0 } = this.getNavigationParams<'SupplierRetailScanner'>();
    // The scanner may still be closing.
    const isWanted = () => /^(SupplierRetailScanner|Scanner)$/.test(NavigateHelper.currently());
    return <BarCodeSearch worker buyerId={buyerId} putIn={this.putIn} isWanted={() => this.alive && isWanted()} />;
  }
}

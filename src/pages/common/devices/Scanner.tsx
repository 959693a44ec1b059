import { BasePage, type FrameState } from '@/frame/BasePage';
import { Scanner } from '@/kit/fields/Scanner';

/** Reads a code for the page that opened it, and goes back there with it. */
export default class ScannerPage extends BasePage<FrameState> {
  override state: FrameState = { showTitleBar: false, statusBarStyle: 'light-content' };

  private back = () => this.goLeftBack();

  override _render() {
    const { onScanCallback } = this.getNavigationParams<'Scanner'>();
    return <Scanner onScanCallback={onScanCallback} onLeftPress={this.back} onRead={this.back} />;
  }
}

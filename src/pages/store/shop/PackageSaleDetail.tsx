import { BasePage, type FrameState } from '@/frame/BasePage';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { PackageSalePanel } from './PackageSalePanel';

/** One package, or several under tabs. */
export default class PackageSaleDetail extends BasePage {
  override state: FrameState = { pageTitle: '优惠套餐' };

  override _componentDidMount() {
    this.withSettings();
  }

  /** A guest who has logged in may buy. */
  override refresh() {
    this.redraw();
  }

  /** Staff go on ordering where they came from. */
  private onJoined = () => {
    if (!this.isOnTop()) return;
    this.getNavigationParams<'PackageSaleDetail'>().joined?.();
    this.goToBack();
  };

  override _render() {
    const { packageList = [] } = this.getNavigationParams<'PackageSaleDetail'>();
    if (packageList.length < 2) {
      const leave = () => this.isOnTop() && this.goToBack();
      return <PackageSalePanel record={packageList[0] ?? {}} onJoined={this.onJoined} leave={leave} />;
    }
    return (
      <SegmentedView justifyItem="scrollable">
        {packageList.map((record, at) => (
          <SegmentedView.Sheet key={record.Id} title={`套餐${at + 1}`}>
            <PackageSalePanel record={record} />
          </SegmentedView.Sheet>
        ))}
      </SegmentedView>
    );
  }
}

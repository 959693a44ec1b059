import { type CoreConfig, coreDefaults } from '@/core/context/wholesale';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { PackageSalePanel } from './PackageSalePanel';

/** One package, or several under tabs. */
export default class PackageSaleDetail extends BasePage<{ site: CoreConfig }> {
  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '优惠套餐', site: coreDefaults };
  }

  override _componentDidMount() {
    this.withSettings((site) => this.setState({ site }));
  }

  /** Staff go on ordering where they came from. */
  private onJoined = () => {
    if (!this.isOnTop()) return;
    this.getNavigationParams<'PackageSaleDetail'>().joined?.();
    this.goToBack();
  };

  override _render() {
    const { site } = this.state;
    const { packageList = [] } = this.getNavigationParams<'PackageSaleDetail'>();
    if (packageList.length < 2) {
      const leave = () => this.isOnTop() && this.goToBack();
      return <PackageSalePanel record={packageList[0] ?? {}} site={site} onJoined={this.onJoined} leave={leave} />;
    }
    return (
      <SegmentedView justifyItem="scrollable">
        {packageList.map((record, at) => (
          <SegmentedView.Sheet key={record.Id} title={`套餐${at + 1}`}>
            <PackageSalePanel record={record} site={site} />
          </SegmentedView.Sheet>
        ))}
      </SegmentedView>
    );
  }
}

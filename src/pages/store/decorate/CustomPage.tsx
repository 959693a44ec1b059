import { loadWebPage } from '@/core/site/loaders';
import { BasePage, type FrameState } from '@/frame/BasePage';
import Decorate from './Decorate';

/** A further page that the tenant has laid out, under its own title. */
export default class CustomPage extends BasePage<FrameState> {
  override state: FrameState = { pageTitle: '' };
  private pageId = Number(this.getNavigationParams<'CustomPage'>().pageId) || 0;

  override _componentDidMount() {
    loadWebPage<{ Title?: string; Name?: string }>({ pageId: this.pageId }, (ok, page) => {
      if (ok && this.alive) this.setState({ pageTitle: page?.Title || page?.Name || '' });
    });
  }

  override _render() {
    return <Decorate pageId={this.pageId} hasAdjust={false} navigation={this.props.navigation} />;
  }
}

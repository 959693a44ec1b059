import { createRef } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { safeUrl } from '@/core/config/build';
import { dns } from '@/core/context/site';
import { isOff } from '@/core/utils/read';
import { getUrlRelativePath } from '@/core/utils/text';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { WebPage, type WebPageHandle } from '@/platform/webPage';
import { WeChat, type WeChatReply } from '@/platform/wechat';
import { DecorateService } from '@/services/site/decorate';
import { callScript, readExtension, readMessage } from './bridge';

interface State extends FrameState {
  thirdUrl: string;
  status: 'loading' | 'ready' | 'failed';
}

/** Links that the site has set up may leave out its own domain. */
const withDomain = (url: string) => (/^\/(?!\/)/.test(url) ? (dns.h5Domain || ApiConfig.h5Domain) + url : url);

/** A web page inside the app; its links to pages of the app open those. */
export default class TransferContainer extends BasePage<State> {
  private web = createRef<WebPageHandle>();
  private watches: (() => void)[] = [];
  private hasLeft = false;

  constructor(props: PageProps) {
    super(props);
    const { url, title, showBack } = this.getNavigationParams<'TransferContainer'>();
    this.state = {
      pageTitle: title || url || '加载中……',
      menuLeftIcon: isOff(showBack) ? '' : undefined,
      thirdUrl: '',
      status: 'loading',
    };
  }

  override _componentDidMount() {
    const heard = (type: string) => (reply: WeChatReply) => {
      if (reply.type === type) this.miniProgramCallback(reply.extMsg);
    };
    this.watches = [WeChat.onRequest(heard('LaunchMiniProgram.Req')), WeChat.onReply(heard('LaunchMiniProgram.Resp'))];
    const url = withDomain(this.getNavigationParams<'TransferContainer'>().url ?? '');
    if (!url) return;
    if (this.mayLoad(url)) return this.setState({ thirdUrl: url });
    // The address was a page of the app, which stands open now. Once it has gone, nothing is left to be seen here.
    const leave = () => this.later(this.leave, 500);
    leave();
    this.onReturn(leave);
  }

  override _componentWillUnmount() {
    for (const end of this.watches) end();
  }

  private leave = () => {
    if (this.hasLeft) return;
    this.hasLeft = true;
    this.goToBack();
  };

  /** A mini program's link in a page carries the page's own address before it. */
  private mayLoad = (url: string) => DecorateService.linkUrl(url.replace(/^https?:.*\/(?=wxa\.redirect)/i, ''));

  private onNavigationStateChange = (url: string) => {
    if (getUrlRelativePath(url).endsWith('backApp.html')) this.leave();
  };

  private onLoadEnd = (title?: string, url?: string) =>
    this.setState(({ pageTitle }) => ({ status: 'ready', pageTitle: title || url || pageTitle }));

  private handleMessage = (message: string) => {
    const request = readMessage(message);
    if (request?.kind === 'program') {
      void DecorateService.launchWXMiniProgram(request.program, () => this.launchCallback(request.callback));
    } else if (request?.kind === 'paid' && !this.hasLeft) {
      this.hasLeft = true;
      this.launchCallback(request.callback);
      this.goToBack();
      this.onNavigationCallBack(request.params);
    }
  };

  private launchCallback(name: string, code = 0, message = 'success', data = '') {
    if (name) this.web.current?.run(callScript(name, { code, message, data }));
  }

  private miniProgramCallback(extMsg?: string) {
    if (extMsg) this.web.current?.run(callScript('MicroPayExternal.notifyPayResult', readExtension(extMsg)));
  }

  override _render() {
    const { thirdUrl, status } = this.state;
    return (
      <View style={pageStyles.container}>
        {thirdUrl ? (
          <WebPage
            ref={this.web}
            uri={safeUrl(thirdUrl)}
            mayLoad={this.mayLoad}
            onMoved={this.onNavigationStateChange}
            onLoaded={this.onLoadEnd}
            onFailed={() => this.setState({ status: 'failed' })}
            onMessage={this.handleMessage}
          />
        ) : null}
        {thirdUrl && status !== 'ready' ? (
          <View style={styles.cover}>
            {status === 'failed' ? (
              <Label type="gray" text="页面加载失败" />
            ) : (
              <ActivityIndicator size="large" color={theme.primaryColor} />
            )}
          </View>
        ) : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.cardColor,
  },
});

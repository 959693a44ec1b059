import { StyleSheet, View } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { PLATFORM } from '@/core/http/http';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { lineAbove } from '@/kit/theme';
import { qiYuChat } from '@/platform/serviceChat';
import { attempt, qiYuUser, qiYuWindow } from '@/services/site/serviceChat';
import { MessageItem } from './MessageItem';

interface ProductCard {
  title?: string;
  description?: string;
  pictureUrl?: string;
  link?: string;
  note?: string;
}

interface State extends FrameState {
  commodityInfo: ProductCard;
  isShowProduct: boolean;
}

/** The way into the customer-service chat, from a product or from nowhere in particular. */
export default class QiYuChat extends BasePage<State> {
  constructor(props: PageProps) {
    super(props);
    const { commodityInfo, isShowProduct } = this.getNavigationParams<Partial<State>>();
    this.state = {
      pageTitle: '在线客服',
      menuRightText: '结束',
      commodityInfo: commodityInfo ?? {},
      isShowProduct: commodityInfo ? isShowProduct === true : true,
    };
  }

  override _componentDidMount() {
    void attempt(() => qiYuChat().registerAppId(ApiConfig.qiyuyAppId, ApiConfig.appName));
  }

  override _componentWillUnmount() {
    void attempt(() => qiYuChat().logout());
  }

  override onRightPress = () => {
    void attempt(() => qiYuChat().logout());
    NavigateHelper.goBack();
  };

  private window() {
    const { commodityInfo, isShowProduct } = this.state;
    const source = {
      sourceTitle: ApiConfig.appName + PLATFORM,
      sourceUrl: ApiConfig.apiDomain,
      sourceCustomInfo: PLATFORM,
    };
    return qiYuWindow(source, {
      commodityInfoTitle: commodityInfo.title,
      commodityInfoDesc: commodityInfo.description,
      pictureUrl: commodityInfo.pictureUrl,
      commodityInfoUrl: commodityInfo.link,
      note: commodityInfo.note,
      show: isShowProduct,
    });
  }

  /** The SDK takes its calls in their order, and may never answer one. */
  private chatInitialize = () => {
    void attempt(() => qiYuChat().setUserInfo(qiYuUser()));
    void attempt(() => qiYuChat().openServiceWindow(this.window()));
  };

  override _render() {
    const { title, note = '' } = this.state.commodityInfo;
    return (
      <View style={styles.page}>
        <MessageItem
          title={title || '在线客服'}
          desc={`${note}      点击进入>>`.trimStart()}
          onPress={this.chatInitialize}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { ...lineAbove, flex: 1 } });

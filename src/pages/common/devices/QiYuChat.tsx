import { StyleSheet, View } from 'react-native';
import { sheetOnUse, theme } from '@/components/theme';
import { ApiConfig } from '@/core/config/apiConfig';
import { PLATFORM } from '@/core/http/http';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState, type PageProps } from '@/pages/BasePage';
import { type ChatWindow, qiYuChat } from '@/platform/serviceChat';
import { qiYuUser } from '@/services/online';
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

/** The chat tells of its failures itself; hosts carry different versions of it. */
async function quietly(step: () => unknown): Promise<void> {
  try {
    await step();
  } catch {}
}

/** The way into the customer-service chat, from a product or from nowhere in particular. */
export default class QiYuChat extends BasePage<State> {
  constructor(props: PageProps) {
    super(props);
    const { commodityInfo, isShowProduct } = this.getNavigationParams<Partial<State>>();
    this.state = {
      pageTitle: '在线客户',
      menuRightText: '结束',
      commodityInfo: commodityInfo ?? {},
      isShowProduct: commodityInfo ? isShowProduct === true : true,
    };
  }

  override _componentDidMount() {
    quietly(() => qiYuChat().registerAppId(ApiConfig.qiyuyAppId, ApiConfig.appName));
  }

  override _componentWillUnmount() {
    quietly(() => qiYuChat().logout());
  }

  override onRightPress = () => {
    quietly(() => qiYuChat().logout());
    NavigateHelper.goBack();
  };

  private window(): ChatWindow {
    const { commodityInfo, isShowProduct } = this.state;
    return {
      source: {
        sourceTitle: ApiConfig.appName + PLATFORM,
        sourceUrl: ApiConfig.apiDomain,
        sourceCustomInfo: PLATFORM,
      },
      commodityInfo: {
        commodityInfoTitle: commodityInfo.title,
        commodityInfoDesc: commodityInfo.description,
        pictureUrl: commodityInfo.pictureUrl,
        commodityInfoUrl: commodityInfo.link,
        note: commodityInfo.note,
        show: isShowProduct,
      },
      sessionTitle: ApiConfig.appName,
      groupId: 0,
      staffId: 0,
      robotId: 0,
      robotFirst: false,
      faqTemplateId: 0,
      vipLevel: 0,
      showQuitQueue: true,
      showCloseSessionEntry: true,
    };
  }

  private chatInitialize = async () => {
    await quietly(() => qiYuChat().setUserInfo(qiYuUser()));
    quietly(() => qiYuChat().openServiceWindow(this.window()));
  };

  override _render() {
    const { title, note = '' } = this.state.commodityInfo;
    return (
      <View style={styles.page}>
        <MessageItem title={title || '在线客服'} desc={`${note}      点击进入>>`} onPress={this.chatInitialize} />
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({ page: { flex: 1, borderTopWidth: theme.hairline, borderTopColor: theme.hairlineColor } }),
);

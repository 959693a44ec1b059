import { ScrollView, StyleSheet } from 'react-native';
import { FuncSec, type MenuEntry, openEntry } from '@/components/site/FuncSec';
import { BuildSettings } from '@/core/config/build';
import { NavigateHelper } from '@/core/navigation/navigate';
import { statusBarHeight } from '@/core/utils/device';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';

type FuncSecItem = MenuEntry;

const entry = (title: string, link?: 'ProductCategory' | 'ProductList' | 'TestLog'): FuncSecItem => ({
  title,
  link,
  icon: 'icon_order',
  dot: 0,
  show: true,
});
const payment = (title: string, link: 'TradePay' | 'TradeSuccess', recordToken = ''): FuncSecItem => ({
  title,
  link,
  linkParameter: { recordToken },
  icon: 'icon_order',
  dot: 0,
  show: true,
});

function tools(): FuncSecItem[] {
  const [online, cash, credit, remittance] = BuildSettings.debugRecordTokens;
  return [
    { ...entry('商品目录页', 'ProductCategory'), dot: 52 },
    entry('商品列表页', 'ProductList'),
    payment('在线支付', 'TradePay', online),
    payment('货到付款', 'TradePay', cash),
    payment('授信支付', 'TradePay', credit),
    payment('转账汇款', 'TradePay', remittance),
    payment('付款成功页', 'TradeSuccess', cash),
    entry('线下收款'),
    entry('系统日志', 'TestLog'),
  ];
}

const further = (): FuncSecItem[] => [
  { ...entry('销售订单'), dot: 52 },
  entry('销售收入'),
  { ...entry('返修/退换货'), icon: 'icon_retreat_order' },
  ...['零售会员', '预览店铺', '申请提现', '核销', '线下收款', '零售开单'].map((title) => entry(title)),
];

/** The developers' menu. */
export default class TestPage extends BasePage<FrameState> {
  override state: FrameState = { showTitleBar: false };

  private onClickIcon = (item: FuncSecItem) => {
    if (item.link) openEntry(item);
    else Toast.message('此功能正在开发进行中！', 2);
  };

  override _render() {
    return (
      <ScrollView contentContainerStyle={[styles.content, { paddingTop: statusBarHeight() }]}>
        <FuncSec title="调试工具" itemSource={tools()} onClickIcon={this.onClickIcon} />
        <FuncSec title="扩展工具" itemSource={further()} onClickIcon={this.onClickIcon} />
        <Button size="lg" title="控件一览" onPress={() => NavigateHelper.navigate('Gallery')} style={styles.gallery} />
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  content: { gap: theme.cardGap, paddingBottom: 30 },
  gallery: { marginHorizontal: theme.cardPadding },
});

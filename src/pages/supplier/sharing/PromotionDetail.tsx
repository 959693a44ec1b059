import { ScrollView, StyleSheet, View } from 'react-native';
import { inOwnWords, mallLink, pictureOf, referralCode, type ShareWords } from '@/components/sharing/links';
import { openShare } from '@/components/sharing/openShare';
import type { Data } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { theme } from '@/kit/theme';
import { type InfoRow, type LadderEntry, toPromotionInfo } from '@/models/marketing/promotionDetail';
import { DistributionService } from '@/services/distribution/distribution';
import { PromotionService } from '@/services/marketing/promotion';
import type { PromotionInfoGoods } from './routes';

interface State extends FrameState {
  /** None: there is no such promotion. */
  prom: Data | null;
}

/** A rule, and under it what it brings. */
const Ladder = ({ ladder }: { ladder: LadderEntry }) => (
  <View style={styles.ladder}>
    <Label text={ladder.name} />
    {ladder.detail.map(({ name, data }) => (
      <View key={name} style={styles.group}>
        <Label type="gray" size="sm" text={`${name}：`} />
        <View style={pageStyles.flex1}>
          {data.map((item, at) => (
            <View key={at} style={styles.item}>
              <Label size="sm" style={pageStyles.flex1} text={item.name} />
              <Label type="gray" size="sm" number text={`×${item.num}`} />
            </View>
          ))}
        </View>
      </View>
    ))}
  </View>
);

/** One promotion: its rules, its period, and for staff whom and what it covers. */
export default class PromotionDetail extends BasePage<State> {
  private params = this.getNavigationParams<'PromotionDetail'>();
  private words: ShareWords = { title: '', description: '', imagePath: '' };

  override state: State = { pageTitle: '促销详情', menuRightIcon: 'share', prom: null };

  override _componentDidMount() {
    this.withSettings(({ SiteName, SiteLogo }) => {
      const description = `我在${SiteName || ApiConfig.appName}上发现了一个不错的促销活动，赶快来看看吧。`;
      this.words = { ...this.words, description, imagePath: SiteLogo || '' };
      this.refresh();
    });
  }

  override refresh() {
    const { id = 0, fkId = 0, fkFlag = 2 } = this.params;
    this.load<Data | null>(
      (done) => PromotionService.getPromotionDetail({ promId: id, fkId, fkFlag }, done),
      (prom) => {
        this.setState({ prom });
        this.words.title = String(prom?.Name ?? '');
        DistributionService.getShareInfoByType(
          { type: 'promot', promotId: id },
          this.latest('words', (ok, templates) => {
            if (ok) this.words = inOwnWords(this.words, templates);
          }),
        );
      },
      (message) => message || '获取促销信息失败!',
    );
  }

  override onRightPress() {
    const { prom } = this.state;
    if (!prom) return;
    const { title, description } = this.words;
    const linkUrl = mallLink(`/product/list?promid=${num(prom.Id)}&ikcqr=${referralCode()}`);
    openShare({ type: 'news', title, description, imageUrl: pictureOf(this.words), linkUrl });
  }

  private opener({ type, list }: InfoRow): (() => void) | undefined {
    const { prom } = this.state;
    if (type === 'Customer') return () => NavigateHelper.navigate('PromotionInfo', { pageType: 0, datas: list });
    if (type === 'Goods') {
      const datas = list as unknown as PromotionInfoGoods[];
      return () => NavigateHelper.navigate('PromotionInfo', { pageType: 1, datas });
    }
    if (type !== 'Product') return undefined;
    return () => NavigateHelper.pushTo('ProductList', { supplierId: num(prom?.FKId), ruleId: num(prom?.Id) });
  }

  override _render() {
    const { prom } = this.state;
    if (!prom) return <Placeholder text="促销活动不存在" />;
    const { name, terminal, detail, promotLadder, goodsList, promoteList } = toPromotionInfo(prom, user.isSupplier());
    return (
      <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
        <Card inside>
          <Label size="lg" bold role="heading" text={name + terminal} />
          <View style={styles.tag}>
            <Tag text={detail} />
          </View>
          {goodsList.map((goods) => (
            <View key={goods.name} style={styles.goods}>
              <Label bold text={goods.name} />
              {goods.ladders.map((ladder, at) => (
                <Ladder key={at} ladder={ladder} />
              ))}
            </View>
          ))}
          {goodsList.length ? null : promotLadder.map((ladder, at) => <Ladder key={at} ladder={ladder} />)}
        </Card>
        <Card>
          {promoteList.map((row, at) => (
            <ListRow
              key={row.name}
              title={row.name}
              detail={row.values.join('\n') || '全部客户'}
              // Both ends of the period, to the second, need the whole line.
              titlePlace={row.type === 'Term' ? 'top' : 'left'}
              onPress={this.opener(row)}
              bottomSeparator={at === promoteList.length - 1 ? 'none' : 'indent'}
            />
          ))}
        </Card>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  tag: { flexDirection: 'row', marginTop: 6 },
  goods: { marginTop: 12 },
  ladder: { gap: 6, marginTop: 10 },
  group: { flexDirection: 'row', padding: 10, borderRadius: 8, backgroundColor: theme.fieldColor },
  item: { flexDirection: 'row', gap: 8 },
});

import { createRef } from 'react';
import { type ScrollView as Scroller, StyleSheet, View } from 'react-native';
import { callService } from '@/components/site/openLink';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat } from '@/core/utils/numbers';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { ScrollView } from '@/platform/scroll';
import { OnlineService } from '@/services/site/serviceChat';
import { ActivityBand } from './ActivityBand';
import { Attachments } from './Attachments';
import { BaseDetail } from './BaseDetail';
import { BottomBar } from './BottomBar';
import { GoodsChooser } from './Choosers';
import { Details, DetailTabs } from './Details';
import { Header } from './Header';
import { Information } from './Information';
import { Offers } from './Offers';
import { Packages } from './Packages';
import { Entry, Section } from './parts';
import { RecommendedProducts } from './RecommendedProducts';

/** One product of the mall. */
export default class ProductDetail extends BaseDetail {
  private scroll = createRef<Scroller>();
  /** Where the tabs of the details stand, and how far the page is scrolled. */
  private tabsTop = 0;
  private scrolled = 0;

  /** What a tab opens is read from its beginning, also where the tabs are pinned to the top. */
  private openTab = (tabIndex: number) => {
    this.setState({ tabIndex });
    if (this.scrolled > this.tabsTop) this.scroll.current?.scrollTo({ y: this.tabsTop, animated: false });
  };

  private renderFailure() {
    return (
      <Placeholder state="failed" text={this.data.message || '商品加载失败，请稍后重试'} again={this.data.initialize} />
    );
  }

  private renderProduct() {
    const { data } = this;
    const { model, site, isGroup, comments } = data;
    const { detailAddress, areaName } = user.area;
    return (
      <>
        <ActivityBand data={data} />
        <Information data={data} nameRef={this.name} onCopy={this.showCopyShadow} />
        <Offers data={data} />
        <GoodsChooser data={data} addScanty={this.showOutOfStock} />
        {site.AddressAssignDepot ? (
          <Section>
            <Entry title="配送至" onPress={this.showDelivery}>
              <Label size="sm" style={pageStyles.flex1} text={detailAddress || areaName || '请选择'} />
            </Entry>
          </Section>
        ) : null}
        {site.OpenComment ? (
          <Section>
            <Entry
              title={[
                '商品评价',
                comments && <Label type="lightgray" size="xs" key="count" text={`（${comments.count}人）`} />,
              ]}
              note={comments?.count ? `好评率${formatFloat(comments.score, 2)}%` : undefined}
              onPress={() =>
                NavigateHelper.navigate('ProductComment', { productId: data.productId, sellerId: data.sellerId })
              }
            />
          </Section>
        ) : null}
        <Attachments annexs={model.annexs} />
        {isGroup ? null : <Packages data={data} />}
      </>
    );
  }

  override _render() {
    const { data } = this;
    const { site, model, isGroup, phase, digits } = data;
    const { userCartCount, tabIndex = site.MIntroDefaultTab } = this.state;
    if (phase === 'failed') return this.renderFailure();
    const isReady = phase === 'ready';
    return (
      <View style={pageStyles.flex1}>
        <ScrollView
          ref={this.scroll}
          stickyHeaderIndices={[1]}
          keyboardShouldPersistTaps="handled"
          scrollEventThrottle={100}
          onScroll={({ nativeEvent }) => {
            this.scrolled = nativeEvent.contentOffset.y;
          }}
          style={pageStyles.flex1}
        >
          <View
            onLayout={({ nativeEvent }) => {
              this.tabsTop = nativeEvent.layout.height;
            }}
            style={styles.head}
          >
            <Header data={data} />
            {isReady ? this.renderProduct() : <Placeholder state="loading" shape="cards" style={styles.coming} />}
          </View>
          <View>
            <DetailTabs tabIndex={tabIndex} onChange={this.openTab} />
          </View>
          <View style={styles.end}>
            <Details model={model} tabIndex={tabIndex} />
            {isReady && !isGroup ? (
              <RecommendedProducts
                {...digits}
                productId={data.productId}
                isScanty={site.IsScanty}
                enableZeroStockBuy={site.EnableZeroStockBuy}
                showProductSells={site.ShowProductSells}
              />
            ) : null}
          </View>
        </ScrollView>
        <BottomBar
          data={data}
          userCartCount={userCartCount}
          deeds={this.deeds}
          isFavourite={this.isFavourite}
          onFavourite={this.onFavourite}
          contact={{
            chat: OnlineService.isInitOnlineService() ? this.contactCustomer : undefined,
            call: ApiConfig.showServiceTel ? callService : undefined,
          }}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: { paddingBottom: theme.cardGap },
  // Two cards.
  coming: { minHeight: 204, maxHeight: 204 },
  end: { paddingBottom: theme.cardGap },
});

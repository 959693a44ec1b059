import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { ParamList } from '@/components/goods/ParamList';
import { Price } from '@/components/goods/Price';
import { ProductSwiper } from '@/components/goods/ProductSwiper';
import { tagsOf } from '@/components/goods/parts';
import { openShare } from '@/components/sharing/openShare';
import { productLink } from '@/components/sharing/productLink';
import { Html } from '@/components/site/Html';
import { type Done, isLost } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat } from '@/core/utils/numbers';
import { isOff, text } from '@/core/utils/read';
import { deUnicode } from '@/core/utils/text';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import type { ItemModel } from '@/models/goods/itemModel';
import type { ManagedProduct } from '@/models/goods/managedProduct';
import { amountText } from '@/models/goods/prices';
import { type ShareTemplate, sharing } from '@/services/distribution/sharing';
import { SupplierMallService } from '@/services/goods/supplierMall';

interface State extends FrameState {
  product?: ManagedProduct;
}

/** Facts of medicines, and what they are called where the product does not say it. */
const EDITION = { ModelSpec: '药品规格', Manufacturer: '生产厂商', ApprovalNumber: '批准文号' };

const money = (amount: number) => amountText(amount, wholesale.coreConfig.PriceDigits);
/** Each step of a ladder on a line of its own. */
const steps = (ladder: string) => ladder.trim().replace(/\s+(?=≥|\d+-\d)/g, '\n');

const quantity = (amount: number) => formatFloat(amount, wholesale.coreConfig.QuantityDigits);

/** One product as its supplier keeps it: shelved, edited and shared from here. */
export default class SupplierProductDetail extends BasePage<State> {
  private productId = this.getNavigationParams<'SupplierProductDetail'>().productId ?? 0;
  private shelving = this.writeAction();
  private words: ShareTemplate = {};

  override state: State = { pageTitle: '商品详情', menuRightIcon: 'fenxiang' };

  override _componentDidMount() {
    this.renewRights();
    this.withSettings(() => this.refresh());
    this.onWake();
    sharing.getShareInfoByType(
      { type: 'product', productId: this.productId },
      this.latest('words', (ok, rows) => {
        if (ok && rows[0]) this.words = rows[0];
      }),
    );
  }

  override refresh() {
    this.load<ManagedProduct>(
      (done) => SupplierMallService.getManageProductInfo(this.productId, done),
      (product) => this.setState({ product }),
    );
  }

  private setShelved = (shelved: boolean) => {
    const word = shelved ? '上架' : '下架';
    const failure = `很抱歉，设置${word}状态失败！请稍后重试。`;
    const send = (done: Done<unknown>) =>
      SupplierMallService.setShelved(this.productId, shelved, (ok, answer) => {
        if (!ok) return done(false, isLost(answer) ? answer : failure);
        this.setState(({ product }) => ({ product: product && { ...product, shelved: shelved ? 1 : 0 } }));
        done(ok, answer);
      });
    const success = `恭喜您，${word}商品成功！`;
    this.commit(this.shelving, send, { success, stays: true, again: true });
  };

  private edit = () => {
    const { product } = this.state;
    if (!product) return;
    if (product.shelved === 1) return Toast.message('该商品处于上架状态,无法进行编辑哦！', 1);
    if (product.enableSKUTranslated === 1) {
      return Toast.message('该商品属于不同规格单位换算关系不相同商品，无法在手机端编辑哦，请前往PC端编辑！', 1);
    }
    NavigateHelper.navigate('SupplierProductAdd', { productId: this.productId, refresh: this.refreshAll });
  };

  override onRightPress() {
    const { product } = this.state;
    if (!product) return;
    const { SiteName, SiteLogo, PriceDigits } = wholesale.coreConfig;
    const picture = this.words.ImgSrc || product.images[0]?.imageUrl || SiteLogo;
    const linkUrl = productLink(product.productId, product.sellerId);
    openShare(
      {
        type: 'news',
        haslink: true,
        title: this.words.Title || product.productName,
        description:
          this.words.TempContent || `我在${SiteName || ApiConfig.appName}上发现了一个不错的商品，赶快来看看吧。`,
        imageUrl: picture ? getImageUrl(picture).uri : '',
        linkUrl,
      },
      {
        type: 'product',
        title: '好东西，值得分享',
        logo: SiteLogo,
        product: { ...product, defaultPic: product.images[0]?.imageUrl },
        // It may be a box's, where the product's own unit is a can.
        price: product.salesPrice,
        priceDigits: PriceDigits,
        sharePrice: !isOff(this.words.SharePrice),
        qrUrl: linkUrl,
      },
    );
  }

  private renderHead(product: ManagedProduct) {
    const { productName, viceTitle, tags, stock, editionInfo, unit } = product;
    return (
      <Card>
        <View style={styles.head}>
          <View style={pageStyles.flex1}>
            <Label size="lg" bold selectable text={productName} />
            {viceTitle ? <Label type="gray" size="sm" text={viceTitle} /> : null}
            <View style={styles.tags}>{tagsOf(tags)}</View>
          </View>
          <View style={styles.stock}>
            <Label size="lg" bold number text={quantity(stock)} />
            <Label type="gray" size="xs" text="总库存" />
          </View>
        </View>
        <Facts>
          {Object.entries(EDITION).flatMap(([key, name]) => {
            const { Name, Value } = editionInfo[key] ?? {};
            return Value ? [<Fact key={key} wide name={text(Name) || name} value={text(Value)} />] : [];
          })}
          <Fact name="商品编号" value={product.productCode} />
          <Fact name="商品目录" value={product.categoryText} />
          <Fact name="商品品牌" value={deUnicode(product.brandName)} />
          <Fact name="包装规格" value={product.packageSpec} />
          <Fact name="单位" value={unit} />
          <Fact name="起订量" value={product.limitText} />
          <Fact name="倍数购买" value={product.multipleBuy} />
        </Facts>
      </Card>
    );
  }

  private renderGoods = (goods: ItemModel) => {
    const { PriceDigits } = wholesale.coreConfig;
    return (
      <Card key={goods.Id} title={`规格：${goods.specValue.trim() || '无'}`}>
        <Facts>
          <Fact name="条码" value={deUnicode(goods.barCode)} />
          <Fact name="库存" value={`${quantity(goods.stock)} ${goods.unit}`} />
          {this.state.product?.costAuthorize === 1 ? <Fact name="成本价" value={money(goods.cost ?? 0)} /> : null}
          <Fact name="市场价" value={money(goods.price)} />
          {goods.ladderText ? (
            <Fact wide name="阶梯售价" value={steps(goods.ladderText)} />
          ) : (
            <Fact
              name="销售价"
              value={<Price price={goods.salesPrice} grade={goods.salesIntegral} priceDigits={PriceDigits} />}
            />
          )}
          {goods.auxiliaryUnitsText ? <Fact wide name="辅助单位" value={goods.auxiliaryUnitsText.trim()} /> : null}
        </Facts>
      </Card>
    );
  };

  private renderFoot({ status, shelved }: ManagedProduct) {
    const mayShelve = wholesale.canOperate('SP_S_F');
    const mayEdit = status === 1 && wholesale.canOperate('SP_S_M');
    if (!mayShelve && !mayEdit) return null;
    return (
      <View style={[pageStyles.footer, styles.foot]}>
        {mayShelve ? (
          <View style={pageStyles.line}>
            <Label text="上架销售" />
            <SwitchBar
              aria-label="上架销售"
              value={shelved === 1}
              disabled={this.shelving.busy}
              onValueChange={this.setShelved}
            />
          </View>
        ) : null}
        {mayEdit ? <Button size="lg" type="primary" title="编辑" style={pageStyles.flex1} onPress={this.edit} /> : null}
      </View>
    );
  }

  override _render() {
    const { product } = this.state;
    if (!product) return null;
    const { productId } = this;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1}>
          <Pictures images={product.images.map((one) => one.imageUri)} />
          <View style={pageStyles.cards}>
            {this.renderHead(product)}
            {product.goods.map(this.renderGoods)}
            {wholesale.canOperate('SP_S_M') ? (
              <Card>
                <ListRow
                  title="赠品"
                  placeholder="查看和设置"
                  bottomSeparator="none"
                  onPress={() => NavigateHelper.navigate('SupplierProductGiftList', { productId })}
                />
              </Card>
            ) : null}
            {product.params.length ? (
              <Card inside title="商品参数">
                <ParamList params={product.params} />
              </Card>
            ) : null}
            {product.intro ? (
              <Card inside title="商品介绍">
                <Html source={product.intro} />
              </Card>
            ) : null}
            {product.guarantee ? (
              <Card inside title="售后保障">
                <Html source={product.guarantee} />
              </Card>
            ) : null}
          </View>
        </ScrollView>
        {this.renderFoot(product)}
      </View>
    );
  }
}

function Pictures({ images }: { images: { uri: string }[] }) {
  const { width } = useWindowDimensions();
  if (!images.length) return null;
  const { ProprietorWaterMark } = wholesale.coreConfig;
  return <ProductSwiper images={images} swiperWidth={width} swiperHeight={width} waterMark={ProprietorWaterMark} />;
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', gap: 12, padding: theme.cardPadding },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginTop: 6 },
  stock: { alignItems: 'flex-end' },
  foot: { gap: 16, paddingHorizontal: 12 },
});

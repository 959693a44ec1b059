import { createRef, type ReactNode, useEffect, useState } from 'react';
import { ActivityIndicator, Dimensions, ScrollView, StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { user } from '@/core/context/account';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { QrCode } from './QrCode';
import { ShareView } from './ShareView';
import { savePicture, takePhoto } from './savePicture';

export interface PosterProduct {
  defaultPic?: string;
  productName?: string;
  viceTitle?: string;
}

export interface PosterOrder {
  BuyerName?: string;
  OddNumber?: string;
  /** The order's goods; only their number counts. */
  data?: readonly unknown[];
  children?: readonly unknown[];
  ProductNum?: number;
  Payables?: number;
}

export interface PosterViewProps {
  /** "order"; anything else is the poster of a product. */
  type?: string;
  title?: string;
  /** Path of the site's logo. */
  logo?: string;
  /** What the QR code says. */
  qrUrl: string;
  close?: () => void;

  product?: PosterProduct;
  price?: number | string;
  priceDigits?: number;
  /** What the price is for. */
  unit?: string;
  /** Not everybody gets it for so little. */
  isFrom?: boolean;
  /** Shows the price, if there is one: not every product has a suggested retail price. */
  sharePrice?: unknown;
  mark?: string;

  siteName?: string;
  orderInfo?: PosterOrder;
  quantityDigits?: number;
  shareTitle?: string;
  shareDescription?: string;
}

interface PictureProps {
  path?: string;
  width: number;
  height: number;
  onSettled: () => void;
}

/** A picture of the server in its own proportions, as large as its room allows. */
function Fitted({ path, width, height, onSettled }: PictureProps) {
  const { uri } = getImageUrl(path);
  const isRemote = /^https?:/.test(uri);
  const [size, setSize] = useState({ width, height });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a picture that is not loaded is there at once
  useEffect(() => {
    if (!isRemote) onSettled();
  }, []);
  return (
    <View style={[styles.centred, { width, height }]}>
      <Imager
        source={{ uri }}
        priority="high"
        isTaken
        style={size}
        onLoad={({ nativeEvent: own }) => {
          const scale = Math.min(width / own.width, height / own.height) || 1;
          setSize({ width: own.width * scale, height: own.height * scale });
        }}
        onLoadEnd={onSettled}
      />
    </View>
  );
}

/** How long a poster has been there when its picture is taken, and how long that waits for what is still missing. */
const SHOWN = 1000;
const PATIENCE = 10_000;

const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

interface State {
  /** The picture's file; empty until it has been taken. */
  imgUri: string;
  /** The user waits for the picture. */
  isAwaited: boolean;
}

/** A product or an order as a picture that can be sent on. It fills the screen. */
export class PosterView extends Part<PosterViewProps, State> {
  override state: State = { imgUri: '', isAwaited: false };
  private card = createRef<View>();
  private timer?: ReturnType<typeof setTimeout>;
  private isTaking = false;
  private missing = new Set([
    'code',
    ...(this.props.logo ? ['logo'] : []),
    ...(this.props.type === 'order' ? [] : ['picture']),
  ]);
  private complete = () => {};
  private completed = new Promise<void>((resolve) => {
    this.complete = resolve;
  });

  override componentDidMount(): void {
    this.timer = setTimeout(this.takePhoto, SHOWN);
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    clearTimeout(this.timer);
  }

  private settle(part: string): void {
    this.missing.delete(part);
    if (!this.missing.size) this.complete();
  }

  /** One picture for everything that is done with it; after a failure the next wish takes it anew. */
  private takePhoto = async (): Promise<void> => {
    if (this.isTaking) return;
    this.isTaking = true;
    const late = pause(PATIENCE).then(() => Promise.reject(new Error('图片还没有加载完，请稍后再试')));
    // What has just loaded is drawn with the next frames.
    const imgUri = await takePhoto(
      this.card,
      Promise.race([this.completed, late]).then(() => pause(100)),
    );
    this.isTaking = false;
    if (!this.alive) return;
    const { isAwaited } = this.state;
    this.setState({ imgUri, isAwaited: false });
    if (imgUri && isAwaited) savePicture(imgUri);
  };

  private shareSave = (): void => {
    const { imgUri } = this.state;
    if (imgUri) return savePicture(imgUri);
    this.setState({ isAwaited: true });
    void this.takePhoto();
  };

  private renderCode(size: number): ReactNode {
    return (
      <View style={styles.centred}>
        <QrCode value={this.props.qrUrl} size={size} onDrawn={() => this.settle('code')} />
        <Label type="gray" size="xs" text="扫描/长按识别" />
      </View>
    );
  }

  private renderProduct(width: number): ReactNode {
    const { product = {}, price, priceDigits, unit, isFrom, sharePrice, mark } = this.props;
    const side = width - 30;
    return (
      <>
        <Fitted path={product.defaultPic} width={side} height={side} onSettled={() => this.settle('picture')} />
        <View style={styles.row}>
          <View style={styles.facts}>
            {sharePrice && num(price) > 0 ? (
              <Price price={price} priceDigits={priceDigits} unit={unit} isFrom={isFrom} size="xxl" />
            ) : null}
            {mark ? <Label type="danger" size="xxs" style={styles.mark} text={mark} /> : null}
            <Label numberOfLines={2} text={product.productName} />
            {product.viceTitle ? <Label type="lightgray" size="xs" numberOfLines={2} text={product.viceTitle} /> : null}
          </View>
          {this.renderCode(100)}
        </View>
      </>
    );
  }

  private renderOrder(): ReactNode {
    const { orderInfo: order = {}, siteName = '', quantityDigits = 2 } = this.props;
    const goods = order.data ?? order.children ?? [];
    return (
      <>
        {user.isSupplier() ? (
          <View style={styles.centred}>
            <Label size="lg" bold>
              [{order.BuyerName}]
            </Label>
            <Label align="center" text="我们帮您下了一个订单，请赶紧确认哟" />
          </View>
        ) : (
          <Label align="center">我在{siteName}上下了一个订单，赶快来看看吧</Label>
        )}
        {this.renderCode(150)}
        <View style={styles.order}>
          <Label type="gray" size="sm">
            订单编号：{order.OddNumber}
          </Label>
          <View style={styles.counts}>
            <Label type="gray" size="sm">
              商品种类：{goods.length}
            </Label>
            <Label type="gray" size="sm">
              商品数量：{formatFloat(order.ProductNum || 0, quantityDigits)}
            </Label>
          </View>
          <View style={styles.amount}>
            <Label type="gray" size="sm" text="订单金额：" />
            <Price price={order.Payables || 0} priceDigits={2} enableZero />
          </View>
        </View>
      </>
    );
  }

  override render() {
    const { type, title, logo, close, product, shareTitle, shareDescription } = this.props;
    const isOrder = type === 'order';
    const width = Dimensions.get('window').width * 0.8;
    return (
      <View style={styles.screen}>
        <View style={styles.middle}>
          <ScrollView style={styles.scroll} contentContainerStyle={styles.content}>
            {title ? <Label type="white" size="xl" align="center" style={styles.title} text={title} /> : null}
            <View style={styles.corners}>
              <View ref={this.card} collapsable={false} style={[styles.card, { width }]}>
                {logo ? (
                  <Fitted path={logo} width={200} height={40} onSettled={() => this.settle('logo')} />
                ) : (
                  <Logo size={40} />
                )}
                {isOrder ? this.renderOrder() : this.renderProduct(width)}
              </View>
              {this.state.isAwaited ? (
                <ActivityIndicator size="large" color={theme.primaryColor} style={styles.awaited} />
              ) : null}
            </View>
          </ScrollView>
          <Touch onPress={() => close?.()} aria-label="关闭" style={styles.close}>
            <Icon icon="icon_close" size={24} color={theme.textInverse} />
          </Touch>
        </View>
        <View style={[overlayStyles.footerBox, pageStyles.iosXAdjustFooter, styles.share]}>
          <ShareView
            type="news"
            title={isOrder ? shareTitle : product?.productName}
            description={isOrder ? shareDescription : undefined}
            imageUrl={this.state.imgUri}
            imageType="local"
            hasQQ={0}
            hasQQZone={0}
            hasSaveImg={1}
            shareSave={this.shareSave}
          />
        </View>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    centred: { alignItems: 'center', justifyContent: 'center' },
    screen: { flex: 1, alignSelf: 'stretch' },
    middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
    scroll: { flexGrow: 0, flexShrink: 1, alignSelf: 'stretch' },
    content: { alignItems: 'center', paddingTop: 10 },
    title: { marginBottom: 10 },
    // The corners are cut outside the card: its picture is a whole rectangle.
    corners: { borderRadius: theme.cardRadius, overflow: 'hidden' },
    card: { alignItems: 'center', gap: 10, padding: 15, backgroundColor: theme.cardColor },
    awaited: { ...StyleSheet.absoluteFill, backgroundColor: theme.cardColor, opacity: 0.8 },
    row: { flexDirection: 'row', gap: 10, alignSelf: 'stretch' },
    facts: { flex: 1, alignItems: 'flex-start', gap: 6 },
    mark: { maxWidth: '100%', paddingHorizontal: 4, borderWidth: 1, borderColor: theme.priceColor, borderRadius: 3 },
    order: { alignSelf: 'stretch', gap: 4 },
    amount: { flexDirection: 'row', alignItems: 'baseline' },
    counts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 20 },
    close: { width: theme.touchSize, height: theme.touchSize, alignItems: 'center', justifyContent: 'center' },
    share: { flexWrap: 'wrap', paddingHorizontal: 10 },
  }),
);

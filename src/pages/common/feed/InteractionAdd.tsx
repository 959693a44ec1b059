import { StyleSheet, View } from 'react-native';
import { ShareForm, tileSide } from '@/components/feed/ShareForm';
import { type Done, reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { lookFirst } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { now } from '@/core/utils/clock';
import { isSince } from '@/core/utils/dates';
import type { SelectImage } from '@/core/utils/fileUtils';
import { getImageUrl } from '@/core/utils/images';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { InputRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { AddButton, PictureBox } from '@/kit/pictures/PictureBox';
import { sheetOnUse, theme } from '@/kit/theme';
import { pictureFault } from '@/models/feed/pictures';
import { type DeletedPost, InteractionService, type PostRow, type Section } from '@/services/feed/interaction';
import { isChosenBy, rangeText } from './ranges';

interface PostGoods {
  productId: number;
  productName: string;
  defaultPic: string;
}

interface State extends FrameState {
  content: string;
  linkSrc: string;
  promotion?: { id: number; name: string };
  couponIds: number[];
  productList: PostGoods[];
  scopeType: number;
  chooseIds: number[];
  chooseNames: string[];
  sectionList: Section[];
  sectionIndex: number;
}

const PRODUCTS = 30;
const COUPONS = 10;

/** Writes a post with pictures. One just deleted can be written anew; a published one can't be changed. */
export default class InteractionAdd extends BasePage<State> {
  private params = this.getNavigationParams<'InteractionAdd'>();
  private deletedId = Number(this.params.interactionId) || 0;
  override state: State = {
    pageTitle: '发布图文',
    isShowLoadAnim: this.deletedId > 0,
    content: '',
    linkSrc: '',
    couponIds: [],
    productList: [],
    scopeType: 0,
    chooseIds: [],
    chooseNames: [],
    sectionList: [],
    sectionIndex: 0,
  };
  protected override shape = 'form' as const;
  private images: SelectImage[] = [];
  private title = '';
  /** What stood here before anybody wrote or chose, as for a deleted post. */
  private former = this.written(this.state);
  private isTakenOver = false;
  private saving = this.writeAction();

  private sent = lookFirst<{ content: string; since: number }, number>({
    name: 'post',
    what: () => [this.snapshot()],
    find: ({ content, since }, done) => {
      InteractionService.getDiscoverList({ flag: 0 }, (ok, page) => {
        if (!ok) return done(false, page);
        const isOwn = ({ Content = '', PublishTime }: PostRow) =>
          Content.trim() === content.trim() && isSince(PublishTime, since);
        const own = page.rows.find(isOwn);
        done(true, own?.Id ?? null);
      });
    },
  });

  override _componentDidMount() {
    if (this.deletedId) this.refresh();
    else this.getInteractionSection();
  }

  /** The deleted post is read once: what has been written since stays. */
  override refresh() {
    if (!this.deletedId || this.isTakenOver) return;
    this.load<DeletedPost | null>(
      (done) => InteractionService.getDeleteInteraction(this.deletedId, done),
      (post) => {
        this.isTakenOver = true;
        if (post) this.takeOver(post);
        this.getInteractionSection(post?.SectionId);
      },
    );
  }

  private written({ content, linkSrc, promotion, couponIds, productList, scopeType, chooseIds }: State): string {
    const products = productList.map(({ productId }) => productId);
    const images = this.images.map(({ idKey }) => idKey);
    return JSON.stringify([content, linkSrc, promotion?.id, couponIds, products, scopeType, chooseIds, images]);
  }

  protected override isUnsent() {
    return this.written(this.state) !== this.former;
  }

  private takeOver(post: DeletedPost) {
    this.title = post.Title || '';
    this.images = (post.Image || '')
      .split(',')
      .filter(Boolean)
      .map((path, at) => ({ imageUrl: path, imageUri: getImageUrl(path), idKey: `exist${at}`, exist: true }));
    const [promotion] = post.Promotions ?? [];
    const taken = {
      content: post.Content || '',
      linkSrc: post.LinkSrc || '',
      scopeType: post.ScopeType || 0,
      promotion: promotion && { id: promotion.Id, name: promotion.Name || '' },
      couponIds: (post.Coupons ?? []).map(({ Id }) => Id).filter((id) => id > 0),
      productList: (post.Products ?? [])
        .filter(({ ProductId }) => ProductId > 0)
        .map(({ ProductId, ProductName = '', DefaultPic = '' }) => ({
          productId: ProductId,
          productName: ProductName,
          defaultPic: DefaultPic,
        })),
    };
    this.former = this.written({ ...this.state, ...taken });
    this.setState(taken);
  }

  private getInteractionSection = (sectionId = 0) =>
    InteractionService.getInteractionSection(
      this.latest('sections', (ok, sectionList) => {
        if (!ok) return void Toast.message(reasonOf(sectionList) || '发布板块加载失败', 1);
        const at = sectionList.findIndex(({ Id }) => Id === sectionId);
        this.setState({ sectionList, sectionIndex: Math.max(0, at) });
      }),
    );

  // ---- choosing

  private selectSection = () => {
    const { sectionList, sectionIndex } = this.state;
    if (!sectionList.length) return this.getInteractionSection();
    const names = sectionList.map(({ Name }) => Name);
    PullPicker.show('选择发布板块', names, sectionIndex, (_, at) => this.setState({ sectionIndex: at }));
  };

  private chooseGoods = () => {
    const productIds = this.state.productList.map(({ productId }) => productId);
    const chosen = { productIds, maxCount: PRODUCTS, onCallBack: this.onChooseProductCallback };
    if (user.isStaff()) NavigateHelper.navigate('SupplierProductChoose', chosen);
    else NavigateHelper.navigate('ProductChoose', chosen);
  };

  /** Choosers know only the products that they have loaded; the others stay as they are. */
  private onChooseProductCallback = (ids: number[], items: readonly PostGoods[] = []) => {
    const known = new Map([...this.state.productList, ...items].map((item) => [item.productId, item]));
    this.setState({
      productList: ids.map((productId) => known.get(productId) ?? { productId, productName: '', defaultPic: '' }),
    });
  };

  private choosePromotion = () =>
    NavigateHelper.navigate('PromotionList', {
      pageType: 1,
      onCallBack: ({ id, name }) => this.setState({ promotion: { id, name } }),
    });

  private chooseCoupons = () =>
    NavigateHelper.navigate('SupplierCouponList', {
      maxCount: COUPONS,
      couponIds: this.state.couponIds,
      onCallBack: (ids) => this.setState({ couponIds: ids ?? [] }),
    });

  private chooseRange = () => {
    const { scopeType, chooseIds, chooseNames } = this.state;
    const onCallBack: Pages['InteractionRange']['onCallBack'] = (kind, ids, names) =>
      this.setState({ scopeType: kind || 0, chooseIds: ids ?? [], chooseNames: names ?? [] });
    NavigateHelper.navigate('InteractionRange', { scopeType, chooseIds, chooseNames, onCallBack });
  };

  private onRemoveGoods = (at: number) =>
    this.setState(({ productList }) => ({ productList: productList.filter((_, place) => place !== at) }));

  // ---- publishing

  private onSave = () => {
    const { content, scopeType, chooseIds } = this.state;
    const { images } = this;
    if (!images.length) return Toast.message('请添加图片！');
    const fault = pictureFault(images);
    if (fault) return Toast.message(fault);
    if (!content) return Toast.message('请输入文章内容！');
    if (user.isStaff() && isChosenBy(scopeType) && !chooseIds.length) return this.chooseRange();
    const trace = { content, since: now() };
    const send = (sent: Done<number>) => InteractionService.saveInteraction(this.post(), sent);
    const next = (id: number) => {
      this.goToBack();
      NavigateHelper.navigate('InteractionSuccess', { id, type: 1 });
    };
    this.commit(this.saving, (done: Done<number>) => this.sent.write(trace, send, done), {
      success: '发布成功！',
      failure: '',
      next,
    });
  };

  /** Tells one post from another. By their sizes pictures are known again after a reload. */
  private snapshot = () =>
    JSON.stringify({ ...this.post(), Image: this.images.map(({ size, imageUrl }) => size ?? imageUrl) });

  private post() {
    const { content, linkSrc, promotion, couponIds, productList } = this.state;
    const { scopeType, chooseIds, sectionList, sectionIndex } = this.state;
    return {
      type: 1 as const,
      title: this.title,
      content,
      linkSrc,
      productIds: productList.map(({ productId }) => productId).join(','),
      promotId: promotion?.id || 0,
      couponIds: couponIds.join(','),
      scopeType,
      scopeValue: isChosenBy(scopeType) ? chooseIds.join(',') : '',
      sectionId: sectionList[sectionIndex]?.Id || 0,
      Image: this.images,
    };
  }

  // ---- drawing

  private renderStaffRows() {
    const { promotion, couponIds, linkSrc } = this.state;
    return (
      <>
        <ListRow
          title="促销"
          detail={promotion?.name}
          placeholder="可添加一条促销活动"
          onPress={this.choosePromotion}
        />
        <ListRow
          title="优惠券"
          detail={couponIds.length ? `已选${couponIds.length}张优惠券` : ''}
          placeholder="可添加10张优惠券"
          onPress={this.chooseCoupons}
        />
        <InputRow
          title="链接"
          placeholder="请输入链接地址"
          keyboardType="url"
          autoCapitalize="none"
          value={linkSrc}
          onChangeText={(text) => this.setState({ linkSrc: text })}
          side={<Icon icon="share_link" size={18} color={theme.textHint} />}
        />
      </>
    );
  }

  override _render() {
    const { content, productList, sectionList, sectionIndex, scopeType } = this.state;
    const side = tileSide();
    const square = { width: side, height: side };
    return (
      <ShareForm
        images={this.images}
        content={content}
        placeholder="说点什么吧"
        isSaving={this.saving.running}
        onImages={(images) => {
          this.images = images;
          // A swipe asks as well, once the page is drawn with them.
          this.redraw();
        }}
        onContent={(text) => this.setState({ content: text })}
        onSave={this.onSave}
      >
        <Card inside title={`商品（${productList.length}/${PRODUCTS}）`}>
          <View style={styles.goods}>
            {productList.map(({ productId, productName, defaultPic }, at) => (
              <PictureBox
                key={productId}
                source={defaultPic ? getImageUrl(defaultPic) : undefined}
                label={productName || '商品'}
                style={square}
                onRemove={() => this.onRemoveGoods(at)}
              />
            ))}
            <AddButton label="添加商品" buttonText="添加商品" buttonStyle={square} onPress={this.chooseGoods} />
          </View>
        </Card>
        <Card>
          {user.isStaff() ? this.renderStaffRows() : null}
          <ListRow
            title="发布板块"
            detail={sectionList[sectionIndex]?.Name}
            placeholder="请选择发布板块"
            bottomSeparator={user.isStaff() ? 'indent' : 'none'}
            onPress={this.selectSection}
          />
          {user.isStaff() ? (
            <ListRow title="可见范围" detail={rangeText(scopeType)} bottomSeparator="none" onPress={this.chooseRange} />
          ) : null}
        </Card>
        <Label type="gray" size="xs" align="center" text="发布后不可修改，请确认后再发布" />
      </ShareForm>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    goods: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, paddingTop: 11, paddingRight: 11 },
  }),
);

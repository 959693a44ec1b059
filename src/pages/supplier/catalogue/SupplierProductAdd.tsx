import { StyleSheet, View } from 'react-native';
import { Classify } from '@/components/goods/Classify';
import { SteppedPrice } from '@/components/goods/SteppedPrice';
import { scanOnce } from '@/components/goods/scanOnce';
import { type Done, isLost, reading } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { beforehand, lookFirst } from '@/core/flow/lookFirst';
import type { ListPage } from '@/core/flow/pagedList';
import { asStored, storePictures } from '@/core/http/upload';
import { regular } from '@/core/utils/validation';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { editedRecord } from '@/frame/editedRecord';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { InputRow, NumberRow, TextRow } from '@/kit/fields/InputRow';
import { NumberInput } from '@/kit/fields/NumberInput';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { ManagedProduct, ManagedRow } from '@/models/goods/managedProduct';
import { newStep } from '@/models/goods/priceSteps';
import { ScrollView } from '@/platform/scroll';
import type { BrandChoice, SpecGroup } from '@/services/goods/management';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { BatchGoodsEditor, batchFault } from './BatchGoodsEditor';
import { openPanel } from './EditorPanel';
import {
  type Digits,
  joinVariants,
  type ProductDraft,
  productFault,
  toDraft,
  toSaveRecord,
  writtenIn,
} from './productDraft';
import { SpecPicker } from './SpecPicker';
import { combine, copySteps, differences, offeredGroups, withBarCode } from './specGoods';
import { UnitEditor } from './UnitEditor';
import { unitFault } from './units';

interface State extends FrameState {
  draft: ProductDraft;
}

const TEXTS = { intro: ['商品介绍', '暂无介绍'], guarantee: ['售后保障', '售后保障，介绍'] } as const;
const inHtml = (title: string) => `${title}，包含样式(HTML)标签，请在PC端进行编辑！`;

interface NewProduct {
  productName: string;
  shelved: boolean;
  /** Products that had the same name before. */
  known: number[];
}

function sameNamed({ productName, shelved }: Omit<NewProduct, 'known'>, done: Done<number[]>): void {
  const query = { keyword: productName, listType: shelved ? ('shelved' as const) : ('noshelved' as const) };
  const idsIn = ({ rows }: ListPage<ManagedRow>) =>
    rows.filter((row) => row.productName === productName).map((row) => row.productId);
  SupplierMallService.getMallList(query, reading(idsIn, done));
}

/** Writes a product, new or known. */
export default class SupplierProductAdd extends BasePage<State> {
  private productId = Number(this.getNavigationParams<'SupplierProductAdd'>().productId) || 0;
  private saving = this.writeAction();
  private brands = this.askedChoices<BrandChoice[]>(SupplierMallService.getBrandList);
  private specs = this.askedChoices<SpecGroup[]>(SupplierMallService.getSpecificationList);
  /** The product as it was. */
  private former = toDraft(SupplierMallService.getManageProductModel());
  /** The product when its bar code was entered. */
  private entered = this.former;
  /** There are orders for the product: its variants can't be removed. */
  private isQuoted = false;

  constructor(props: PageProps) {
    super(props);
    const pageTitle = this.productId > 0 ? '编辑商品' : '新增商品';
    this.state = { pageTitle, draft: toDraft(SupplierMallService.getManageProductModel()) };
  }

  override _componentDidMount() {
    this.withSettings();
    this.brands.load();
    this.specs.load();
    if (this.productId > 0) this.refresh();
  }

  override _componentWillUnmount() {
    // Products are taken off the shelf before they are edited.
    if (this.productId > 0 && !this.saving.busy && !this.former.shelved) Toast.message('商品未上架');
  }

  private product = editedRecord<ManagedProduct, ProductDraft>({
    ...this.pageHooks,
    name: `product ${this.productId}`,
    read: (done) =>
      SupplierMallService.getManageProductInfo(this.productId, (ok, product) => {
        if (!ok) return done(false, product);
        SupplierMallService.changeQuoted(this.productId, (...quoted) => {
          if (!quoted[0] && isLost(quoted[1])) return done(...quoted);
          // If the server refuses to tell, there may be some.
          this.isQuoted = !quoted[0] || quoted[1];
          this.former = toDraft(product);
          done(true, product);
        });
      }),
    opened: this.productId > 0 ? undefined : SupplierMallService.getManageProductModel(),
    toForm: toDraft,
    written: writtenIn,
    join: joinVariants,
    form: () => this.state.draft,
    fill: (part) => this.change(part),
  });

  override refresh() {
    this.load(this.product.read, this.change);
  }

  protected override isUnsent() {
    return this.product.isChanged();
  }

  private digits = (): Digits => ({
    price: wholesale.coreConfig.PriceDigits,
    quantity: wholesale.coreConfig.QuantityDigits,
  });

  private change = (part: Partial<ProductDraft>) => this.setState(({ draft }) => ({ draft: { ...draft, ...part } }));

  private enterBarCode = () => {
    this.entered = this.state.draft;
  };

  /** The variants get the bar code, too. */
  private setBarCode = (barCode: string) =>
    this.change({ barCode, goods: withBarCode(this.state.draft.goods, barCode, this.entered) });

  private openCategories = () => {
    const { categoryId, categoryName, categoryText } = this.state.draft;
    openPanel({
      title: '商品目录',
      value: { categoryId, categoryName, categoryText },
      render: (value, change) => (
        <Classify type="special" hasAll={false} categoryId={value.categoryId} style={styles.fill} onChanged={change} />
      ),
      save: this.change,
    });
  };

  private openBrands = (brands: BrandChoice[]) => {
    const { brandId, brandName } = this.state.draft;
    openPanel({
      title: '商品品牌',
      value: { brandId, brandName },
      render: (value, change) =>
        brands.length ? (
          <ScrollView>
            <LongRows
              rows={brands}
              mark={({ id }) => id === value.brandId}
              keyOf={({ id }) => id}
              draw={({ id, name }) => (
                <ListRow
                  title={name}
                  role="radio"
                  aria-checked={id === value.brandId}
                  accessory={id === value.brandId ? 'check' : 'empty'}
                  onPress={() => change({ brandId: id, brandName: name })}
                />
              )}
            />
          </ScrollView>
        ) : (
          <Placeholder state="empty" text="暂无品牌" />
        ),
      save: this.change,
    });
  };

  private openUnits = () =>
    openPanel({
      title: '单位设置',
      value: this.state.draft.units,
      render: (model, onChange) => (
        <UnitEditor model={model} quantityDigits={this.digits().quantity} onChange={onChange} />
      ),
      fault: (model) => unitFault(model, this.digits().quantity),
      save: (units) => this.change({ units }),
    });

  private openSpecs = (specs: SpecGroup[]) => {
    const { goods, barCode } = this.state.draft;
    const groups = offeredGroups(specs, this.former.goods, this.former.specification, this.isQuoted);
    openPanel({
      title: '商品规格',
      value: new Set(goods.flatMap((one) => one.SpecValue.map((value) => value.id))),
      render: (ticked, onChange) => <SpecPicker groups={groups} ticked={ticked} onChange={onChange} />,
      save: (ticked) =>
        this.change({
          goods: combine(groups, ticked, goods, barCode),
          specification: differences(groups, ticked),
        }),
    });
  };

  private openBatch = () => {
    const { goods, units } = this.state.draft;
    if (!goods.length) return Toast.message('请先设置规格信息!');
    const { price, quantity } = this.digits();
    const common = { steps: [newStep()], isPending: false };
    openPanel({
      title: '批量设置',
      // Ladders are edited in place.
      value: goods.map((one) => ({ ...one, PriceRule: copySteps(one.PriceRule) })),
      render: (value, onChange) => (
        <BatchGoodsEditor
          goods={value}
          common={common}
          unit={units.unit}
          priceDigits={price}
          quantityDigits={quantity}
          onChange={onChange}
        />
      ),
      fault: (value) => batchFault(value, common),
      save: (changed) => this.change({ goods: changed }),
    });
  };

  private openText = (field: keyof typeof TEXTS) => {
    const [title, placeholder] = TEXTS[field];
    const text = this.state.draft[field];
    if (regular.isHtml(text)) return Toast.message(inHtml(title));
    openPanel({
      title,
      value: text,
      render: (value, onChange) => (
        <ScrollView keyboardShouldPersistTaps="handled">
          <TextRow
            title={title}
            isLast
            showCount
            maxLength={300}
            value={value}
            placeholder={placeholder}
            onChangeText={onChange}
          />
        </ScrollView>
      ),
      fault: (value) => (regular.isHtml(value) ? inHtml(title) : ''),
      save: (value) => this.change({ [field]: value }),
    });
  };

  private switchSpecs = (multiSpec: boolean) => {
    if (this.isQuoted) return Toast.message('此商品已被使用，不能启用或关闭商品规格');
    this.change({ multiSpec });
  };

  /** All names under which it has been sent: after a lost reply the user may have corrected the name. */
  private names = new Set<string>();
  /** A new product whose reply got lost may stand in the list already. */
  private sent = lookFirst<NewProduct, string>({
    name: 'product',
    what: () => [...this.names],
    find: (trace, done) => {
      const isNew = (ids: number[]) => (ids.some((id) => !trace.known.includes(id)) ? '保存成功' : null);
      sameNamed(trace, reading(isNew, done));
    },
  });

  private send(draft: ProductDraft, done: Done<string>) {
    const record = toSaveRecord(draft);
    const save = (answer: Done<string>) => SupplierMallService.saveProduct(record, answer);
    if (this.productId > 0) {
      return this.product.write(
        save as (sent: Done<unknown>) => void,
        reading((said) => (typeof said === 'string' ? said : '保存成功'), done),
        { images: draft.images },
      );
    }
    const { productName, shelved } = draft;
    this.names.add(productName);
    beforehand<number[]>(
      (told) => sameNamed({ productName, shelved }, told),
      (known) => this.sent.write(known && { productName, shelved, known }, save, done, JSON.stringify(record)),
      done,
    );
  }

  private save = () => {
    const { draft } = this.state;
    const fault = productFault(draft, this.digits());
    if (fault) return Toast.message(fault);
    const save = (done: Done<string>) =>
      storePictures(
        draft.images,
        (stored, pictures) => {
          if (!stored) return done(false, pictures);
          this.change({ images: asStored(this.state.draft.images, pictures) });
          this.send({ ...draft, images: asStored(draft.images, pictures) }, done);
        },
        { module: 'product' },
      );
    const next = () => this.later(() => this.goToBack(), 1500);
    const success = (message: string) => (draft.shelved ? message : `${message}（商品未上架）`);
    this.commit(this.saving, save, { success, failure: '', next });
  };

  private renderGoods({ multiSpec, goods, price, priceRule, units }: ProductDraft) {
    const digits = this.digits();
    return (
      <Card>
        <ListRow
          title="多规格"
          detail={<SwitchBar aria-label="多规格" value={multiSpec} onValueChange={this.switchSpecs} />}
        />
        {multiSpec ? (
          <>
            <ListRow
              title="商品规格"
              required
              detail={goods.length ? `${goods.length}种` : ''}
              placeholder="请选择商品规格"
              onPress={() => this.specs.whenThere(this.openSpecs)}
            />
            <ListRow title="批量设置" placeholder="条码、价格" bottomSeparator="none" onPress={this.openBatch} />
          </>
        ) : (
          <>
            <NumberRow
              title="市场价"
              value={price}
              digits={digits.price}
              placeholder={wholesale.coreConfig.Currency}
              side={units.unit ? <Label type="gray" text={`每${units.unit}`} /> : null}
              onChange={(next) => this.change({ price: next })}
            />
            <View style={styles.ladder}>
              <Label>
                阶梯销售价
                <Run type="danger"> *</Run>
                {units.unit ? <Run type="gray">{`  每${units.unit}`}</Run> : null}
              </Label>
              <SteppedPrice
                sources={priceRule}
                priceDigits={digits.price}
                quantityDigits={digits.quantity}
                onChanged={(steps) => this.change({ priceRule: steps })}
              />
            </View>
          </>
        )}
      </Card>
    );
  }

  override _render() {
    const { draft } = this.state;
    const { quantity } = this.digits();
    const { units } = draft;
    const scan = (
      <Touch
        aria-label="扫码"
        reach={10}
        onPress={() => {
          this.enterBarCode();
          scanOnce(this.setBarCode);
        }}
      >
        <Icon icon="scan" size={20} color={theme.textColor} />
      </Touch>
    );
    return (
      <EditorFrame running="保存中..." saving={this.saving} save={this.save}>
        <Card inside style={styles.pictures}>
          <UploadImager
            maxCount={8}
            buttonText="添加图片"
            selectImages={draft.images}
            onChooseImageCompleted={(images) => this.change({ images })}
          />
        </Card>
        <Card>
          <InputRow
            title="商品条码"
            value={draft.barCode}
            side={scan}
            onFocus={this.enterBarCode}
            onChangeText={this.setBarCode}
          />
          <InputRow
            title="商品名称"
            required
            value={draft.productName}
            placeholder="请输入商品名称"
            onChangeText={(productName) => this.change({ productName })}
          />
          <ListRow
            title="商品目录"
            required
            detail={draft.categoryText.replaceAll('>', ' / ')}
            placeholder="请选择商品目录"
            onPress={this.openCategories}
          />
          <ListRow
            title="商品品牌"
            detail={draft.brandName}
            placeholder="请选择商品品牌"
            onPress={() => this.brands.whenThere(this.openBrands)}
          />
          <InputRow
            title="包装规格"
            isLast
            value={draft.packageSpec}
            placeholder="如 15瓶/箱"
            onChangeText={(packageSpec) => this.change({ packageSpec })}
          />
        </Card>
        <Card>
          <ListRow title="单位" required detail={units.unit} placeholder="请设置单位" onPress={this.openUnits} />
          <ListRow title="起订量">
            <View style={styles.range}>
              <NumberInput
                aria-label="最少起订量"
                placeholder="最少"
                digits={quantity}
                value={draft.buyLowerLimit}
                onChange={(buyLowerLimit) => this.change({ buyLowerLimit })}
                style={styles.limit}
              />
              <Label type="gray" text="~" />
              <NumberInput
                aria-label="最多起订量"
                placeholder="最多"
                digits={quantity}
                value={draft.buyUpperLimit}
                onChange={(buyUpperLimit) => this.change({ buyUpperLimit })}
                style={styles.limit}
              />
              {units.unit ? <Label type="gray" text={units.unit} /> : null}
            </View>
          </ListRow>
          <NumberRow
            title="倍数购买"
            isLast
            digits={quantity}
            value={draft.multipleBuy}
            placeholder="设置基础单位倍数购买"
            onChange={(multipleBuy) => this.change({ multipleBuy })}
          />
        </Card>
        {this.renderGoods(draft)}
        <Card>
          <ListRow title="商品介绍" placeholder="查看和编辑" onPress={() => this.openText('intro')} />
          <ListRow title="售后保障" placeholder="查看和编辑" onPress={() => this.openText('guarantee')} />
          <ListRow
            title="上架销售"
            bottomSeparator="none"
            detail={
              <SwitchBar
                aria-label="上架销售"
                value={draft.shelved}
                onValueChange={(shelved) => this.change({ shelved })}
              />
            }
          />
        </Card>
      </EditorFrame>
    );
  }
}

const styles = StyleSheet.create({
  pictures: { paddingTop: 0 },
  fill: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  range: { flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
  limit: { width: 76, minHeight: 34, textAlign: 'center' },
  ladder: { gap: 10, padding: theme.cardPadding },
});

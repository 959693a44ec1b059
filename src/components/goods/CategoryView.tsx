import { createRef } from 'react';
import { Dimensions, StyleSheet, View } from 'react-native';
import { reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { coreDefaults } from '@/core/context/wholesale';
import { type Command, onCommander } from '@/core/events';
import { afterPress, leaveAfterPress } from '@/core/flow/afterPress';
import { type ListDone, ListStatus, type PageAnswer } from '@/core/flow/pagedList';
import { onNewDay } from '@/core/life/newDay';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Category } from '@/core/site/loaders';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { compare } from '@/core/utils/records';
import { Search } from '@/kit/fields/Search';
import { StepperParabolic } from '@/kit/fields/StepperParabolic';
import { SearchText } from '@/kit/fields/searchText';
import { Icon } from '@/kit/Icon';
import { none } from '@/kit/lists/none';
import { type RefreshListHandle, RefreshListView } from '@/kit/lists/RefreshListView';
import { Overlay } from '@/kit/overlays/Overlay';
import { Toast } from '@/kit/overlays/Toast';
import { Part } from '@/kit/Part';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { toItemModels } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { type ChipMap, type ProductFilter, SHOW_NO_STOCK } from '@/models/goods/productFilter';
import { type ProductPage, type ProductQuery, ProductService, type PromotionInfo } from '@/services/goods/product';
import { loadItemMarkets } from '@/services/marketing/itemMarkets';
import { AreaService } from '@/services/places/area';
import { AreaButton } from './AreaButton';
import { Classify } from './Classify';
import { CategoryFilterPanel, type FilterChoice } from './FilterPanel';
import { FollowCart } from './FollowCart';
import { type FilterScope, filterChips } from './filterChips';
import { Goods } from './Goods';
import { listBuying } from './listBuying';
import { openProduct } from './openProduct';
import { RuleHeader } from './RuleHeader';
import { FIRST_SORT, PRODUCT_SORTS, type Sort, SortBar } from './SortBar';
import { openStock } from './StockView';

type Id = number | string;

export interface CategoryViewProps {
  /** Staff order for a customer, or look at the mall that they decorate. */
  worker?: Flag;
  /** The customer for whom staff order. */
  buyerId?: number;
  /** Whose products; 0: the site's own. */
  supplierId?: Id;
  categoryId?: Id;
  typeId?: Id;
  brandId?: Id;
  tagId?: Id;
  /** Only the products of a promotion or coupon. */
  ruleId?: Id;
  keywords?: string;
  showCategory?: Flag;
  showLayout?: Flag;
  showImage?: Flag;
  addressAssignDepot?: Flag;
  /** Tells the rule above its products. */
  enableReceive?: Flag;
}

interface State {
  supplierId: number;
  categoryId: number;
  typeId: number;
  ruleId: number;
  sort: Sort;
  filter: Partial<ProductFilter>;
  checkMap: ChipMap;
  show: 'line' | 'view';
  site: typeof coreDefaults;
  rule?: PromotionInfo;
  /** Something else will be listed in a moment. */
  waits: boolean;
}

const COLUMN = theme.categoryWidth;
const RELOAD_DELAY = 2000;

const id = (value?: Id) => Number(value) || 0;

const presets = ({ brandId, tagId }: CategoryViewProps): Pick<State, 'filter' | 'checkMap'> => ({
  filter: { brandIds: id(brandId) ? [id(brandId)] : [], tagIds: id(tagId) ? [id(tagId)] : [] },
  checkMap: { ...(id(brandId) && { [`2_${brandId}`]: true }), ...(id(tagId) && { [`4_${tagId}`]: true }) },
});

const joined = (a: number[] = [], b: number[] = []) => [...new Set([...a, ...b])];

const scopeOf = (props: CategoryViewProps) => ({
  supplierId: id(props.supplierId),
  categoryId: id(props.categoryId),
  typeId: id(props.typeId),
  ruleId: id(props.ruleId),
  ...presets(props),
});

/** The products of the mall: searched, sorted, filtered, and bought. */
export class CategoryView extends Part<CategoryViewProps, State> {
  override state: State = {
    ...scopeOf(this.props),
    sort: FIRST_SORT,
    show: 'line',
    site: { ...coreDefaults, AddressAssignDepot: !isOff(this.props.addressAssignDepot) },
    waits: true,
  };

  private typed = new SearchText(this.props.keywords);
  private list = this.pagedList<ItemModel, ProductQuery>({
    query: {},
    pageSize: 10,
    load: (query, pageIndex, pageSize, answer) => this.loadProductPage({ ...query, pageIndex, pageSize }, answer),
  });
  private buying = listBuying({
    type: 'category',
    changed: this.redraw,
    buyer: () => {
      const { PriceDigits, QuantityDigits, EnableZeroStockBuy } = this.state.site;
      const worker = this.isWorker();
      return {
        worker,
        buyerId: this.buyerId(),
        priceDigits: PriceDigits,
        quantityDigits: QuantityDigits,
        enableZeroStockBuy: EnableZeroStockBuy,
        isCanBuy: !worker,
      };
    },
  });
  private items = new WeakMap<ItemModel, { onItemClick: () => void; onClickStock: () => void }>();
  private chips = filterChips();
  private filterKey = 0;
  /** Login or area have changed since the list was loaded. */
  private isStale = false;
  private reloading?: ReturnType<typeof setTimeout>;
  private rows = createRef<RefreshListHandle>();
  private flight = createRef<StepperParabolic>();

  private isWorker = () => isOn(this.props.worker);
  private buyerId = () => (this.isWorker() ? this.props.buyerId || 0 : user.fkId || 0);

  override componentDidMount() {
    this.ends.push(
      onCommander((command) => this.parseCommander(command)),
      // Each day has prices and offers of its own.
      onNewDay(() => this.list.query && this.load()),
    );
    this.initialize(true, false);
  }

  override componentDidUpdate(before: CategoryViewProps) {
    const { props } = this;
    const has = (...names: (keyof CategoryViewProps)[]) => names.some((name) => props[name] !== before[name]);
    const names = ['supplierId', 'categoryId', 'typeId', 'ruleId'] as const;
    const changed = names.filter((name) => has(name));
    if (!changed.length && !has('keywords', 'brandId', 'tagId', 'worker', 'buyerId')) return;
    if (has('keywords')) this.typed.set(props.keywords ?? '');
    const { filter, checkMap, ...scope } = scopeOf(props);
    const taken = Object.fromEntries(changed.map((name) => [name, scope[name]]));
    this.setState((state) => ({
      ...state,
      ...taken,
      filter: {
        ...state.filter,
        brandIds: joined(state.filter.brandIds, filter.brandIds),
        tagIds: joined(state.filter.tagIds, filter.tagIds),
      },
      checkMap: { ...state.checkMap, ...checkMap },
      rule: undefined,
    }));
    this.initData();
  }

  override componentWillUnmount() {
    super.componentWillUnmount();
    clearTimeout(this.reloading);
  }

  private parseCommander([name, told]: Command) {
    switch (name) {
      case 'account_login_refresh':
        this.isStale = true;
        // A guest who logs in goes on from what he has looked for.
        if (this.list.query?.userId && this.list.query.userId !== this.buyerId()) {
          this.typed.set(this.props.keywords ?? '');
        }
        this.setState({
          ...scopeOf(this.props),
          sort: FIRST_SORT,
          show: 'line',
          rule: undefined,
          waits: true,
        });
        return;
      case 'area_update_refresh':
        this.isStale = true;
        if (this.state.site.AddressAssignDepot && this.list.query?.areaId === 0 && user.area.areaId) {
          // The area of the current position has come after the goods that stand here for none. They are read again in
          // their place: somebody may be typing a quantity.
          this.isStale = false;
          this.list.query.areaId = user.area.areaId;
          this.list.refresh();
        } else this.redraw();
        return;
      case 'navigate_refresh':
        if (told.identity === 'fastorder' || told.identity === 'category') this.comeToFront();
    }
  }

  /** The page that holds the list is shown again: where there was nothing, there may be goods by now. */
  comeToFront = () => {
    if (this.isStale) this.initData();
    else if (this.list.state.refreshStatus === ListStatus.empty) this.load();
    this.isStale = false;
  };

  /** Loads everything anew once the changes have come to rest. */
  private initData() {
    clearTimeout(this.reloading);
    this.setState({ waits: true });
    this.reloading = setTimeout(() => this.initialize(true, true), RELOAD_DELAY);
  }

  initialize = (isReload: boolean, isHeader: boolean, done?: (result: ListDone) => void) => {
    if (!isReload)
      return this.state.waits ? done?.({ success: false, refreshStatus: ListStatus.none }) : this.list.more(done);
    if (isHeader) this.chips.clear();
    this.withSettings((site) => this.setState({ site }, () => this.initPageData(done)), isHeader);
  };

  private initPageData(done?: (result: ListDone) => void) {
    const { ruleId } = this.state;
    if (isOn(this.props.enableReceive) && ruleId > 0) {
      ProductService.getPromotRuleInfo(ruleId, (ok, rule) => ok && this.setState({ rule }));
    }
    AreaService.whenKnown(this.buyerId(), () => {
      this.isStale = false;
      this.load(done);
    });
    this.chips.load(this.filterScope());
  }

  /** Out-of-stock products are listed where they can be ordered or asked for, unless the user wants none. */
  private showsNoStock(): boolean {
    const { site, filter } = this.state;
    return site.EnableZeroStockBuy || (filter.showNoStock ?? site.IsScanty);
  }

  private query(): ProductQuery {
    const { supplierId, categoryId, ruleId, filter, sort } = this.state;
    const { text: keywords } = this.typed;
    const { showNoStock: _, ...chosen } = filter;
    const scope = { supplierId, cid: categoryId, ruleId, keywords, userId: this.buyerId(), areaId: user.area.areaId };
    return { ...scope, ...chosen, ...sort, showNoStock: this.showsNoStock() ? 1 : 0 };
  }

  /** The first page. The rows stay meanwhile unless something else is asked for. */
  private load = (done?: (result: ListDone) => void) => {
    const query = this.query();
    this.setState({ waits: false });
    const shown = (result: ListDone) => {
      if (result.success) this.rows.current?.scrollToOffset({ offset: 0, animated: true });
      done?.(result);
    };
    if (compare(query, this.list.query)) this.list.loadPage(true, true, shown);
    else this.list.refresh(query, shown);
  };

  private loadProductPage(query: ProductQuery, answer: PageAnswer<ItemModel>) {
    const isFirst = query.pageIndex === 1;
    const loaded = (...reply: [ok: true, page: Partial<ProductPage>] | [ok: false, message: string]) => {
      const [ok, content] = reply;
      if (!ok) {
        Toast.error(reasonOf(content) || '商品加载失败，请稍后再试！');
        return answer(false, content);
      }
      const options = { priceDigits: this.state.site.PriceDigits, isDesc: true };
      const rows = toItemModels('product', content.Data, options);
      answer(true, { rows, total: content.TotalCount ?? 0 });
      const { ruleId, site } = this.state;
      const markets = { userId: this.buyerId(), quantityDigits: site.QuantityDigits, isRule: ruleId > 0 };
      loadItemMarkets(rows, markets, this.redraw);
    };
    ProductService.getProductPage(isFirst, query, this.latest('page', loaded));
  }

  /** The products are asked for once the press has been answered: the former rows go with that. */
  private onSort = (sort: Sort) =>
    this.setState({ sort, waits: true }, () => afterPress(() => this.alive && this.load()));

  private searchProduct = () =>
    this.setState({ sort: FIRST_SORT }, () => {
      if (this.hasColumn()) this.onClickCategory({ Id: 0, CateName: '', ParentId: 0, TypeId: 0 });
      else this.load();
    });

  private onClickCategory = (category: Category) => {
    const { Id = 0, TypeId = 0 } = category;
    const load = () => {
      this.load();
      this.chips.loadOf(this.filterScope(), category);
    };
    if (Id === this.state.categoryId) this.setState({ typeId: TypeId }, load);
    else this.setState({ categoryId: Id, typeId: TypeId, filter: {}, checkMap: {}, waits: true }, load);
  };

  // ---- filter

  private filterScope(): FilterScope {
    const { categoryId, typeId, supplierId, site } = this.state;
    return { categoryId, typeId, supplierId, userId: this.buyerId(), enableZeroStockBuy: site.EnableZeroStockBuy };
  }

  private showRightOverlay = () => {
    const items = this.chips.find(this.filterScope());
    if (!items) {
      const screen = NavigateHelper.screen();
      const loaded = this.latest<null>('filter', (ok, why) => {
        if (NavigateHelper.screen() !== screen) return;
        if (ok) this.showRightOverlay();
        else Toast.message(why);
      });
      return this.chips.load(this.filterScope(), loaded);
    }
    const { checkMap } = this.state;
    this.filterKey = Overlay.show(
      <Overlay.PullView side="right">
        <CategoryFilterPanel
          items={items}
          checkMap={{ ...checkMap, [SHOW_NO_STOCK]: this.showsNoStock() }}
          onSaveFilter={this.onSaveFilter}
        />
      </Overlay.PullView>,
    );
  };

  private onSaveFilter = ({ checkMap, ...filter }: FilterChoice) => {
    Overlay.hide(this.filterKey);
    this.setState({ checkMap, filter }, this.load);
  };

  private onAreaChanged = () => {
    this.isStale = false;
    this.load();
  };

  // ---- the screen

  private hasColumn = () => !isOff(this.props.showCategory);

  private onClickNavigate = (item: ItemModel) => {
    if (this.isWorker()) NavigateHelper.navigate('SupplierProductDetail', { productId: item.productId });
    else openProduct(item, this.state.ruleId);
  };

  /** The same at every call, so that a card is drawn again only for what has changed in it. */
  private handlers(item: ItemModel) {
    const own = this.items.get(item) ?? {
      onItemClick: () => this.onClickNavigate(item),
      onClickStock: () => void openStock({ product: item, userId: this.buyerId() }),
    };
    this.items.set(item, own);
    return own;
  }

  private runParabolic = (x: number, y: number, toX: number, toY: number) => this.flight.current?.run(x, y, toX, toY);

  private renderItem = ({ item }: { item: ItemModel }) => {
    const { site, show } = this.state;
    const orders = this.isWorker() && this.buyerId() > 0;
    return (
      <Goods
        enableZero
        showImage={!isOff(this.props.showImage)}
        isScanty={site.IsScanty && !this.isWorker()}
        enableStepper={orders || !this.isWorker()}
        clickStock={orders}
        priceDigits={site.PriceDigits}
        quantityDigits={site.QuantityDigits}
        show={show}
        showImgBig={!this.hasColumn()}
        showRetailPrice={site.ShowRetailPrice}
        viewWidth={this.width()}
        {...item}
        type="normal"
        {...this.handlers(item)}
        {...this.buying.handlers(item)}
        onStepperParabolic={this.runParabolic}
      />
    );
  };

  private width = () => Dimensions.get('window').width - (this.hasColumn() ? COLUMN : 0);

  override render() {
    const { site, sort, show, rule, waits, categoryId } = this.state;
    const { rows, refreshStatus } = this.list.state;
    const { keywords, cid, ruleId, priceRange, brandIds = [], tagIds = [], extAttrs = [] } = this.list.query;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          {site.AddressAssignDepot ? <AreaButton buyerId={this.buyerId()} onChanged={this.onAreaChanged} /> : null}
          <Search
            placeholder="商品名称/条码/编号/品牌"
            typed={this.typed}
            onPress={this.searchProduct}
            style={pageStyles.flex1}
          />
          {isOff(this.props.showLayout) ? null : (
            <Touch
              aria-label={show === 'line' ? '大图显示' : '列表显示'}
              reach={4}
              style={styles.layout}
              onPress={() => this.setState({ show: show === 'line' ? 'view' : 'line' })}
            >
              <Icon icon={show === 'line' ? 'icon_line' : 'icon_view'} size={20} color={theme.textSecond} />
            </Touch>
          )}
        </View>
        <SortBar
          sorts={PRODUCT_SORTS}
          sort={sort}
          onSort={this.onSort}
          // A category that was pressed just before comes first: the filter is its own.
          onFilter={() => leaveAfterPress(() => this.setState(null, this.showRightOverlay))}
          isNarrowed={Object.entries(this.state.checkMap).some(([chip, isOn]) => isOn && chip !== SHOW_NO_STOCK)}
        />
        <View style={styles.body}>
          {this.hasColumn() ? (
            <Classify
              categoryId={categoryId}
              buyerId={this.buyerId()}
              onChanged={this.onClickCategory}
              style={styles.column}
            />
          ) : null}
          <RefreshListView
            emptyText={none('商品', [keywords, cid, ruleId, priceRange, ...brandIds, ...tagIds, ...extAttrs])}
            key={show}
            ref={this.rows}
            list={this.list}
            data={waits ? [] : rows}
            numColumns={show === 'view' ? 2 : 1}
            keyExtractor={(item) => item.goodsKey}
            shape="goods"
            refreshStatus={waits ? ListStatus.loading : refreshStatus}
            loadPage={this.initialize}
            renderHeader={rule ? <RuleHeader rule={rule} /> : null}
            renderItem={this.renderItem}
            style={[styles.list, show === 'view' && styles.grid]}
          />
        </View>
        <FollowCart rows={() => this.list.state.rows} changed={this.redraw} />
        <StepperParabolic ref={this.flight} />
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingVertical: 6,
      paddingHorizontal: theme.cardPadding,
      backgroundColor: theme.cardColor,
    },
    layout: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center' },
    body: { flex: 1, flexDirection: 'row' },
    column: { width: COLUMN },
    list: { flex: 1, backgroundColor: theme.cardColor },
    grid: { backgroundColor: theme.groundColor },
  }),
);

import { Dimensions, Image, StyleSheet, View } from 'react-native';
import { Classify } from '@/components/goods/Classify';
import { user } from '@/core/context/account';
import type { CommandParams } from '@/core/events';
import { latest } from '@/core/flow/latest';
import { ListStatus } from '@/core/flow/pagedList';
import { NavigateHelper, type Params } from '@/core/navigation/navigate';
import type { Category } from '@/core/site/loaders';
import { statusBarHeight } from '@/core/utils/device';
import { getImageUrl } from '@/core/utils/images';
import { isOn } from '@/core/utils/read';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Search } from '@/kit/fields/Search';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { toBrandModels } from '@/models/feed/posts';
import { type CategoryDetail, ProductService } from '@/services/goods/product';
import { DecorateService } from '@/services/site/decorate';
import { CatalogueSection } from './CatalogueSection';
import { formatModels, type Section, type Tile } from './sections';

interface Banner {
  uri: string;
  link: string;
  width: number;
  height: number;
}

interface State {
  storeId: number;
  keywords: string;
  /** The chosen top category; 0: all brands. */
  selectId: number;
  brands: Tile[];
  banner?: Banner;
  categoryExtends: Section[];
  loading: boolean;
}

const start = () => ({
  storeId: user.fkId,
  keywords: '',
  selectId: 0,
  brands: [],
  banner: undefined,
  categoryExtends: [],
  loading: true,
});

const COLUMN = theme.categoryWidth;
const openList = (params: Params) => NavigateHelper.pushTo('ProductList', params);

/** The way into the catalogue: brands, or what a category holds. */
export default class Brand extends BasePage<State> {
  private only = latest();
  /** Another account has come since the page was loaded. */
  private isUpdate = false;

  constructor(props: PageProps) {
    super(props);
    const showTitleBar = isOn(this.getNavigationParams<'Brand'>().showTitleBar);
    this.state = { pageTitle: '分类', showTitleBar, statusBarStyle: 'light-content', ...start() };
  }

  override _componentDidMount() {
    this.onReturn(this.comeToFront);
    this.loadBrand();
  }

  override _componentWillUnmount() {
    this.only.cancel();
  }

  override account_login_refresh() {
    this.isUpdate = true;
  }

  override parseCommander(command: string, { identity }: CommandParams) {
    if (command === 'navigate_refresh' && identity === 'brand') this.comeToFront();
  }

  private comeToFront = () => {
    if (!this.isUpdate) return;
    this.isUpdate = false;
    this.only.cancel();
    this.setState(start(), () => this.loadBrand());
  };

  private loadBrand = (done?: () => void) => {
    ProductService.getProductBrands((ok, answer) => {
      if (!this.alive) return;
      if (ok) this.setState({ brands: toBrandModels(answer) });
      else Toast.error('很抱歉，获取品牌信息失败！请点击品牌重新获取.');
      if (!this.state.selectId) this.setState({ loading: false });
      done?.();
    });
  };

  private onClickCategory = ({ Id = 0, TypeId = 0, ParentId = 0, Children }: Category) => {
    this.setState({ selectId: Id, banner: undefined, categoryExtends: [], loading: true });
    this.only.cancel();
    if (!Id) return this.loadBrand();
    if (!ParentId && !Children?.length) openList({ categoryId: Id, typeId: TypeId });
    ProductService.getCategoryDetailsById(
      { categoryId: Id, storeId: user.fkId },
      this.only((ok, detail) => {
        if (!ok) Toast.error('很抱歉，获取分类扩展信息失败！请稍后重试.');
        this.setState({ loading: false, categoryExtends: ok && detail ? formatModels(detail) : [] });
        if (ok && detail) this.loadBanner(detail);
      }),
    );
  };

  private loadBanner({ AdvertisingImg, AdvertisingLink = '' }: CategoryDetail) {
    if (!AdvertisingImg) return;
    const { uri } = getImageUrl(AdvertisingImg);
    const most = Dimensions.get('window').width - 120;
    const sized = this.only((width: number, height: number) => {
      const scale = Math.min(1, most / (width || 1));
      this.setState({ banner: { uri, link: AdvertisingLink, width: width * scale, height: height * scale } });
    });
    Image.getSize(uri, sized, () => {});
  }

  private onClickItem = ({ id, type, typeId = 0 }: Tile) =>
    openList(type === 1 ? { brandId: id, categoryId: this.state.selectId } : { categoryId: id, typeId });

  private onClickTitle = ({ categoryId = 0, typeId = 0 }: Section) => openList({ categoryId, typeId });

  private onSearch = (keyword: string) => {
    this.setState({ keywords: keyword });
    openList({ keyword });
  };

  override _render() {
    const { storeId, keywords, selectId, brands, banner, categoryExtends, showTitleBar, loading } = this.state;
    const sections: Section[] = selectId ? categoryExtends : brands.length ? [{ data: brands }] : [];
    return (
      <View style={pageStyles.flex1}>
        <View style={[styles.head, !showTitleBar && { paddingTop: statusBarHeight() + 6 }]}>
          <Search
            placeholder="请输入搜索关键词"
            value={keywords}
            onChangeText={(text) => this.setState({ keywords: text })}
            onPress={this.onSearch}
            style={styles.search}
          />
        </View>
        <View style={styles.body}>
          <Classify
            type="brand"
            defaultName="品牌"
            categoryId={selectId}
            buyerId={storeId}
            onChanged={this.onClickCategory}
            style={styles.column}
          />
          <RefreshListView
            data={sections}
            keyExtractor={(_, at) => `${selectId} ${at}`}
            refreshStatus={loading ? ListStatus.loading : undefined}
            onHeaderRefresh={(done) => this.loadBrand(() => done())}
            renderHeader={
              banner ? (
                <Touch style={styles.banner} onPress={() => banner.link && DecorateService.linkTo(banner.link)}>
                  <Imager source={banner} style={{ width: banner.width, height: banner.height }} />
                </Touch>
              ) : null
            }
            renderItem={({ item: { data, ...section }, index }) => (
              <CatalogueSection
                {...section}
                dataSource={data}
                isFirst={!!sections[index - 1]?.data.length || index === 0}
                isLast={sections[index + 1]?.data.length !== 0}
                onClickTitle={() => this.onClickTitle(section as Section)}
                onClickItem={this.onClickItem}
              />
            )}
            style={styles.list}
          />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: { paddingVertical: 6, paddingHorizontal: theme.cardPadding, backgroundColor: theme.primaryColor },
  search: { backgroundColor: theme.cardColor },
  body: { flex: 1, flexDirection: 'row' },
  column: { width: COLUMN },
  list: { flex: 1, paddingHorizontal: 10, paddingTop: 10 },
  banner: { alignItems: 'center', marginBottom: theme.cardGap },
});

import { useEffect, useState } from 'react';
import { Dimensions, Image, StyleSheet, View } from 'react-native';
import { askedBlock, Block } from '@/components/figures/Block';
import { Classify } from '@/components/goods/Classify';
import { reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { NavigateHelper, type Params } from '@/core/navigation/navigate';
import type { Category } from '@/core/site/loaders';
import { statusBarHeight } from '@/core/utils/device';
import { getImageUrl } from '@/core/utils/images';
import { isOn } from '@/core/utils/read';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Search } from '@/kit/fields/Search';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { toBrandModels } from '@/models/feed/posts';
import { type BrandRow, type CategoryDetail, ProductService } from '@/services/goods/product';
import { DecorateService } from '@/services/site/decorate';
import { CatalogueSection } from './CatalogueSection';
import { formatModels, type Section, type Tile } from './sections';

interface State {
  storeId: number;
  keywords: string;
  /** The chosen top category; 0: all brands. */
  selectId: number;
}

interface Shelf {
  sections: Section[];
  banner?: CategoryDetail;
}

const start = () => ({ storeId: user.fkId, keywords: '', selectId: 0 });

const COLUMN = theme.categoryWidth;
const openList = (params: Params) => NavigateHelper.pushTo('ProductList', params);

function Banner({ AdvertisingImg, AdvertisingLink }: CategoryDetail) {
  const { uri } = getImageUrl(AdvertisingImg);
  const [size, setSize] = useState({ width: 0, height: 0 });
  useEffect(() => {
    let here = true;
    Image.getSize(
      uri,
      (width, height) => here && setSize({ width, height }),
      () => {},
    );
    return () => {
      here = false;
    };
  }, [uri]);
  if (!size.width) return null;
  const scale = Math.min(1, (Dimensions.get('window').width - 120) / size.width);
  const shown = { width: size.width * scale, height: size.height * scale };
  return (
    <Touch style={styles.banner} onPress={() => AdvertisingLink && DecorateService.linkTo(AdvertisingLink)}>
      <Imager source={{ uri }} style={shown} />
    </Touch>
  );
}

/** The way into the catalogue: brands, or what a category holds. */
export default class Brand extends BasePage<State> {
  /** All brands, or what the chosen category holds. */
  private shelf = askedBlock<Shelf>((done) => {
    const { selectId: categoryId, storeId } = this.state;
    const ofBrands = (rows: BrandRow[]) => ({ sections: rows.length ? [{ data: toBrandModels(rows) }] : [] });
    const ofCategory = (detail: CategoryDetail | null) =>
      detail
        ? { sections: formatModels(detail), banner: detail.AdvertisingImg ? detail : undefined }
        : { sections: [] };
    if (categoryId) ProductService.getCategoryDetailsById({ categoryId, storeId }, reading(ofCategory, done));
    else ProductService.getProductBrands(reading(ofBrands, done));
  }, this.redraw);
  /** Another account has come since the page was loaded. */
  private isStale = false;

  constructor(props: PageProps) {
    super(props);
    const showTitleBar = isOn(this.getNavigationParams<'Brand'>().showTitleBar);
    this.state = { pageTitle: '分类', showTitleBar, statusBarStyle: 'light-content', ...start() };
  }

  override _componentDidMount() {
    this.onReturn(this.comeToFront);
    this.onShown('brand', this.comeToFront);
    this.shelf.load();
  }

  override account_login_refresh() {
    this.isStale = true;
  }

  private comeToFront = () => {
    if (!this.isStale) return this.shelf.fault && this.shelf.load();
    this.isStale = false;
    this.setState(start(), this.shelf.load);
  };

  private onClickCategory = ({ Id = 0, TypeId = 0, ParentId = 0, Children }: Category) => {
    if (Id && !ParentId && !Children?.length) openList({ categoryId: Id, typeId: TypeId });
    this.shelf.clear();
    this.setState({ selectId: Id }, this.shelf.load);
  };

  private onClickItem = ({ id, type, typeId = 0 }: Tile) =>
    openList(type === 1 ? { brandId: id, categoryId: this.state.selectId } : { categoryId: id, typeId });

  private onClickTitle = ({ categoryId = 0, typeId = 0 }: Section) => openList({ categoryId, typeId });

  private onSearch = (keyword: string) => {
    this.setState({ keywords: keyword });
    openList({ keyword });
  };

  override _render() {
    const { storeId, keywords, selectId, showTitleBar } = this.state;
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
          <View style={pageStyles.flex1}>
            <Block of={this.shelf} shape="cards">
              {({ sections, banner }) => (
                <RefreshListView
                  data={sections}
                  keyExtractor={(_, at) => `${selectId} ${at}`}
                  onHeaderRefresh={(done) => {
                    done();
                    this.shelf.load();
                  }}
                  renderHeader={banner ? <Banner {...banner} /> : null}
                  emptyText={selectId ? undefined : '暂无品牌，请选择左侧分类'}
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
              )}
            </Block>
          </View>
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

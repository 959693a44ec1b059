import { StyleSheet, View } from 'react-native';
import { distanceText } from '@/core/utils/numbers';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { Position } from '@/platform/map';
import { AnnexService, type PickPoint } from '@/services/orders/annex';
import { positionFinder } from '@/services/places/position';

/** Lets a buyer choose where to pick the goods up. */
export default class PickPointList extends BasePage {
  private defaultId = Number(this.getNavigationParams<'PickPointList'>().defaultId) || 0;
  private here: Position = { longitude: 0, latitude: 0 };
  private points = this.pagedList<PickPoint, null>({
    query: null,
    pageSize: 10,
    load: (_, pageIndex, pageSize, answer) =>
      AnnexService.getPickPointPage({ ...this.here, pageIndex, pageSize }, answer),
  });

  private locate = positionFinder(() => this.find());
  private find = () =>
    this.locate((place) => {
      if (!this.alive) return;
      if (place) this.here = { longitude: place.longitude, latitude: place.latitude };
      this.setState({ isLoad: false });
      this.points.refresh();
    });

  override state: FrameState = { pageTitle: '自提点列表', isShowLoadAnim: true, isLoad: true };

  override _componentDidMount() {
    this.find();
  }

  private onClickNavigate(point: PickPoint) {
    // A second tap finds the page already on its way out.
    if (!this.isOnTop()) return;
    this.goToBack();
    this.onNavigationCallBack(point);
  }

  private renderItem = ({ item }: { item: PickPoint }) => {
    const { Name, Contact, Tel, Province = '', City = '', Area = '', Address = '', distance } = item;
    const chosen = item.Id === this.defaultId;
    return (
      <Touch role="radio" aria-checked={chosen} style={styles.row} onPress={() => this.onClickNavigate(item)}>
        <Icon icon="location" size={18} color={chosen ? theme.primaryColor : theme.textHint} />
        <View style={styles.texts}>
          <View style={pageStyles.line}>
            <Label bold style={pageStyles.flex1} text={Name} />
            {distance === undefined ? null : (
              <Label type="gray" size="sm" number text={`距离${distanceText(distance)}`} />
            )}
          </View>
          <Label type="gray" size="sm" number text={[Contact, Tel].filter(Boolean).join('  ')} />
          <Label type="gray" size="sm" numberOfLines={2} text={Province + City + Area + Address} />
        </View>
      </Touch>
    );
  };

  override _render() {
    return <RefreshListView emptyText="暂无自提点" list={this.points} renderItem={this.renderItem} />;
  }
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    margin: theme.cardGap,
    marginBottom: 0,
    padding: theme.cardPadding,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  texts: { flex: 1, gap: 6 },
});

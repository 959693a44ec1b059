import { StyleSheet, View } from 'react-native';
import { showAlbum } from '@/components/site/album';
import { reasonOf } from '@/core/answer';
import { ListStatus } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { now } from '@/core/utils/clock';
import { stampToTime } from '@/core/utils/dates';
import { getImageUrl } from '@/core/utils/images';
import { BasePage } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { RefreshSectionList } from '@/kit/lists/RefreshSectionList';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { type PhotoOrder, PlacingService } from '@/services/orders/placing';

interface Month {
  key: string;
  data: PhotoOrder[];
}

const monthOf = (time: unknown) => stampToTime(time, 'yyyy-MM');

/** The months in the order of their first record; without records the current one. */
function byMonth(orders: readonly PhotoOrder[]): Month[] {
  const months = new Map<string, PhotoOrder[]>();
  for (const order of orders) {
    const key = monthOf(order.AddTime);
    months.set(key, [...(months.get(key) ?? []), order]);
  }
  if (!months.size) months.set(monthOf(now()), []);
  return [...months].map(([key, data]) => ({ key, data }));
}

const STATES = {
  '-1': { text: '已拒绝', tone: 'gray' },
  '1': { text: '已通过', tone: 'success' },
  '0': { text: '待核实', tone: 'warning' },
} as const;

/** What the store has sent as photos, and the orders that were made of them. */
export default class CameraOrderList extends BasePage {
  private list = this.pagedList<PhotoOrder, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) =>
      PlacingService.pageCameraOrder({ pageIndex, pageSize }, (ok, page) => {
        if (ok) return answer(true, page);
        Toast.outdated(reasonOf(page) || '获取数据失败');
        answer(false, page);
      }),
  });

  override state = { pageTitle: '拍照下单记录' };

  private renderOrder = ({ item }: { item: PhotoOrder }) => {
    const { AddTime, Status, OrderNumber, Photos } = item;
    const state = STATES[String(Status) as keyof typeof STATES] ?? STATES['0'];
    const number = Status === 1 ? OrderNumber : '';
    const photos = (Photos ?? '').split(',').filter(Boolean);
    return (
      <Touch
        role={number ? 'link' : 'none'}
        disabled={!number}
        onPress={() => number && NavigateHelper.navigate('OrderDetail', { oddNumber: number })}
        style={[pageStyles.listCard, styles.card]}
      >
        <View style={pageStyles.line}>
          <Label type="gray" size="sm" number style={pageStyles.flex1} text={AddTime} />
          <Tag {...state} />
        </View>
        {number ? <Label number text={`订单编号：${number}`} /> : null}
        <View style={styles.photos}>
          {photos.map((path, at) => (
            <Touch
              key={`${at} ${path}`}
              aria-label={`第${at + 1}张图片`}
              onPress={() =>
                showAlbum(
                  photos.map((one) => getImageUrl(one).uri),
                  at,
                )
              }
            >
              <Imager source={getImageUrl(path, 200, 200)} style={styles.photo} />
            </Touch>
          ))}
        </View>
      </Touch>
    );
  };

  override _render() {
    const { rows, refreshStatus } = this.list.state;
    const isLoaded = rows.length || refreshStatus === ListStatus.empty;
    return (
      <RefreshSectionList
        sections={isLoaded ? byMonth(rows) : []}
        stickySectionHeadersEnabled={false}
        refreshStatus={refreshStatus}
        loadPage={this.list.loadPage}
        emptyText="还没有拍照下单"
        renderSectionHeader={({ section }) => (
          <Label type="gray" size="sm" align="right" number style={styles.month} text={section.key} />
        )}
        renderItem={this.renderOrder}
      />
    );
  }
}

const styles = StyleSheet.create({
  month: { paddingHorizontal: theme.cardPadding, paddingVertical: 8 },
  card: { gap: 8, padding: theme.cardPadding },
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  photo: { width: 80, height: 80, borderRadius: 6, borderWidth: theme.hairline, borderColor: theme.hairlineColor },
});

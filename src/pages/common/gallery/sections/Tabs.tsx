import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Label } from '@/kit/Label';
import { Pagination } from '@/kit/pictures/Pagination';
import { SegmentedCarousel } from '@/kit/pictures/SegmentedCarousel';
import { theme } from '@/kit/theme';
import { Card } from '../Card';

const states = ['全部', '待审核', '待付款', '待发货', '待收货', '已完成', '退换货'];
const notices = ['年货节满 500 减 30，满 1000 减 80', '12月25日仓库盘点，当天暂停发货', '新到砂糖橘，整件更优惠'];

export function Tabs() {
  const [page, setPage] = useState(1);
  return (
    <>
      <Card title="页签（可滑动翻页）" flush>
        <SegmentedView type="carousel" style={styles.pages}>
          {['商品', '详情', '评价'].map((title, index) => (
            <SegmentedView.Sheet key={title} title={title} badge={index === 2 ? 12 : undefined}>
              <Label type="gray" align="center" style={styles.page}>
                {title}页
              </Label>
            </SegmentedView.Sheet>
          ))}
        </SegmentedView>
      </Card>
      <Card title="可滚动的页签条" flush>
        <SegmentedBar justifyItem="scrollable">
          {states.map((title) => (
            <SegmentedBar.Item key={title} title={title} />
          ))}
        </SegmentedBar>
        <SegmentedBar indicatorType="boxWidth" activeIndex={1}>
          {states.slice(0, 3).map((title) => (
            <SegmentedBar.Item key={title} title={title} />
          ))}
        </SegmentedBar>
      </Card>
      <Card title="滚动公告与轮播">
        <SegmentedCarousel horizontal={false} style={styles.notice}>
          {notices.map((text) => (
            <Label size="sm" key={text} text={text} />
          ))}
        </SegmentedCarousel>
        <SegmentedCarousel control style={styles.banner}>
          {[theme.primaryColor, theme.successColor, theme.linkColor].map((backgroundColor) => (
            <View key={backgroundColor} style={[styles.slide, { backgroundColor }]} />
          ))}
        </SegmentedCarousel>
      </Card>
      <Card title="分页">
        <Pagination current={page} total={41} onChange={setPage} />
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  pages: { height: 120 },
  page: { padding: 20 },
  notice: { height: 20 },
  banner: { height: 100, borderRadius: 8 },
  slide: { flex: 1 },
});

import { useRef, useState } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Button } from '@/kit/Button';
import { chartFunction, Echarts } from '@/kit/Echarts';
import { openScanner } from '@/kit/fields/Scanner';
import { Star } from '@/kit/fields/Star';
import { StepperParabolic } from '@/kit/fields/StepperParabolic';
import { Label } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { Toast } from '@/kit/overlays/Toast';
import { AlbumView } from '@/kit/pictures/AlbumView';
import { CustomCarousel } from '@/kit/pictures/CustomCarousel';
import { CustomVideo } from '@/kit/pictures/CustomVideo';
import { Swiper } from '@/kit/pictures/Swiper';
import { SwiperRow } from '@/kit/pictures/SwiperRow';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { VideoPicker, type VideoRecord } from '@/kit/pictures/VideoPicker';
import { theme } from '@/kit/theme';
import { captureView } from '@/platform/capture';
import { Card } from '../Card';

const drawing = (text: string, colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="600" height="400"><rect width="600" height="400" fill="${colour}"/><text x="300" y="240" font-size="120" text-anchor="middle" fill="#fff">${text}</text></svg>`,
  )}`;

const pictures = [drawing('一', '#F2A33A'), drawing('二', '#2F9E6E'), drawing('三', '#3B82F6')];

const sales = {
  title: { text: '近七日销售额', textStyle: { fontSize: 14 } },
  tooltip: {
    trigger: 'axis',
    formatter: chartFunction('function (p) { return chart.text(p[0].name) + "<br/>" + p[0].value + "元"; }'),
  },
  grid: { left: '3%', right: '4%', bottom: '3%', containLabel: true },
  xAxis: { type: 'category', data: ['周一', '周二', '周三', '周四', '周五', '周六', '周日'] },
  yAxis: { type: 'value' },
  series: [
    {
      name: '销售额',
      type: 'line',
      smooth: true,
      areaStyle: { opacity: 0.1 },
      data: [200, 320, 280, 410, 380, 560, 620],
    },
  ],
};

const groups = (drinks: number) => ({
  title: { text: '下单商品分类', textStyle: { fontSize: 14 }, left: 'center', top: 'middle' },
  tooltip: { trigger: 'item', formatter: '{b} : {c}' },
  legend: { orient: 'horizontal' },
  series: [
    {
      name: '分类',
      type: 'pie',
      radius: ['40%', '55%'],
      avoidLabelOverlap: false,
      label: { formatter: '{c}' },
      data: [
        { name: '"冰"饮料', value: drinks },
        { name: '粮油', value: 28 },
        { name: '日化', value: 16 },
      ],
    },
  ],
});

function showAlbum(images: string[], defaultIndex = 0) {
  const key = Overlay.show(
    <Overlay.PopView overlayOpacity={1}>
      <AlbumView images={images} defaultIndex={defaultIndex} onClosed={() => Overlay.hide(key)} />
    </Overlay.PopView>,
  );
}

export function Media() {
  const width = useWindowDimensions().width - 2 * (theme.cardGap + theme.cardPadding);
  const [videos, setVideos] = useState<VideoRecord[]>([]);
  const [drinks, setDrinks] = useState(42);
  const dot = useRef<StepperParabolic>(null);
  const charts = useRef<View>(null);
  const capture = async () => showAlbum([await captureView(charts)]);
  return (
    <>
      <Card title="轮播">
        <CustomCarousel
          datas={pictures}
          control
          loop
          sliderWidth={width}
          sliderHeight={200}
          onChange={(index) => Toast.message(`第${index + 1}张`, 1)}
          renderItem={({ item, index }) => (
            <Button
              type="link"
              aria-label={`查看第${index + 1}张图片`}
              style={styles.slide}
              onPress={() => showAlbum(pictures, index)}
            >
              <Image source={{ uri: item }} style={{ width, height: 200 }} />
            </Button>
          )}
        />
      </Card>
      <View style={styles.wide}>
        <Swiper imgList={pictures} />
      </View>
      <Card title="图片与视频">
        <UploadImager maxCount={4} buttonText="添加图片" />
        <VideoPicker buttonText="添加视频" onChooseVideoCompleted={setVideos} />
        {videos[0] && (
          <CustomVideo videoUrl={videos[0].uri} defaultPic={pictures[0]} videoWidth={width} videoHeight={200} />
        )}
        <Button title="扫码" onPress={() => openScanner((code) => Toast.message(code))} />
      </Card>
      <Card title="左滑的行" flush>
        {['冰川纯生啤酒', '无糖乌龙茶'].map((name) => (
          <SwiperRow key={name} actWidth={60}>
            <Button type="danger" title="删除" style={styles.action} onPress={() => Toast.message(`删除${name}`)} />
            <View style={styles.row}>
              <Label text={name} />
              <Button size="sm" title="加购" onPress={() => Toast.message(`加购${name}`)} />
            </View>
          </SwiperRow>
        ))}
      </Card>
      <Card title="评分与飞入购物车">
        <Star score={4} hasScore />
        <Star clickable hasScore />
        <Button title="飞入" onPress={() => dot.current?.run(40, 60, 300, 0)} />
        <StepperParabolic ref={dot} />
      </Card>
      <Card title="图表">
        <View ref={charts} collapsable={false}>
          <Echarts option={sales} height={240} onPress={({ name }) => Toast.message(name)} />
          <Echarts
            option={groups(drinks)}
            height={300}
            onPress={({ name, value }) => Toast.message(`${name} ${value}`)}
          />
        </View>
        <Button title="存为图片" onPress={capture} />
        <Button title="更新数据" onPress={() => setDrinks(drinks + 20)} />
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  wide: { marginHorizontal: -theme.cardGap },
  slide: { paddingHorizontal: 0, borderRadius: 0 },
  action: { width: 60, height: '100%', paddingHorizontal: 0, borderRadius: 0 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
});

import { createRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { showAlbum } from '@/components/site/album';
import { stampToTime } from '@/core/utils/dates';
import { getImageUrl } from '@/core/utils/images';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { punchKind, punchResult } from '@/models/office/punches';
import { MapView } from '@/platform/map';
import type { PunchDetail } from '@/services/office/punching';
import { SupplierWorkService } from '@/services/office/work';

interface State extends FrameState {
  clockInInfo?: PunchDetail;
}

/** One punch: where and when it was made, how it counts, and its photo. */
export default class ClockInDetail extends BasePage<State> {
  private photo = createRef<View>();

  override state: State = { pageTitle: '打卡详情' };

  override refresh() {
    const { clockInId = 0 } = this.getNavigationParams<'ClockInDetail'>();
    if (!(clockInId > 0)) return;
    this.load<PunchDetail | undefined>(
      (done) => SupplierWorkService.getClockInDetail(clockInId, done),
      (clockInInfo) => this.setState({ clockInInfo }),
    );
  }

  private onClockInImagePress = (path: string) =>
    this.photo.current?.measureInWindow((x, y, width, height) =>
      showAlbum([getImageUrl(path).uri], 0, { from: { x, y, width, height } }),
    );

  override _render() {
    const { clockInInfo } = this.state;
    if (!clockInInfo) return <Placeholder text="暂无这次打卡的记录" />;
    const { OpenCheckinDataType, CheckinTime, LocationTitle = '', LocationDetail = '', PhotoURL, Notes } = clockInInfo;
    const [longitude, latitude] = [Number(clockInInfo.Lng) || 0, Number(clockInInfo.Lat) || 0];
    const result = punchResult({ ...clockInInfo, Id: 1 });
    const state = !result ? '未打卡' : result.isNormal ? '打卡正常' : result.text;
    const marker = <Icon icon="location-fill" size={34} color={theme.primaryColor} />;
    return (
      <ScrollView contentContainerStyle={pageStyles.cards}>
        <Card>
          {longitude > 0 && latitude > 0 ? (
            <View style={styles.map}>
              <MapView zoomButtons start={{ longitude, latitude }} markers={[{ longitude, latitude, view: marker }]} />
            </View>
          ) : null}
          <View style={styles.facts}>
            <Facts>
              <Fact wide name="打卡地点：" value={[LocationTitle, LocationDetail].filter(Boolean).join('\n')} />
              <Fact name="打卡时间：" value={stampToTime(CheckinTime, 'yyyy-MM-dd HH:mm')} />
              <Fact
                name={`${punchKind(OpenCheckinDataType)}打卡：`}
                value={<Label type={result?.isNormal ? 'default' : 'warning'} text={state} />}
              />
            </Facts>
          </View>
        </Card>
        <Card title="照片" inside>
          {PhotoURL ? (
            <Touch ref={this.photo} aria-label="放大照片" onPress={() => this.onClockInImagePress(PhotoURL)}>
              <Imager source={getImageUrl(PhotoURL, 100, 100)} resizeMode="cover" style={styles.photo} />
            </Touch>
          ) : (
            <Label type="gray" text="没有照片" />
          )}
        </Card>
        {Notes ? (
          <Card title="备注" inside>
            <Label type="gray" text={Notes} />
          </Card>
        ) : null}
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  map: { height: 200 },
  facts: { paddingTop: theme.cardPadding },
  photo: { width: 80, height: 80, borderRadius: 10, overflow: 'hidden' },
});

import { createRef, type ReactNode } from 'react';
import { ActivityIndicator, AppState, ScrollView, StyleSheet, View } from 'react-native';
import { PunchSlots } from '@/components/office/PunchSlots';
import { type Done, isInDoubt, reading, reasonOf } from '@/core/answer';
import { type Command, pushCommander } from '@/core/events';
import { lookFirst } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import { now } from '@/core/utils/clock';
import { getCurrentDate, getCurrentTime, stampToTime } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { openTextSheet } from '@/kit/overlays/textSheet';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { enlarged, sheetOnUse, theme } from '@/kit/theme';
import { isEarly, punchKind } from '@/models/office/punches';
import { zoomFor } from '@/models/office/rules';
import { takePicture } from '@/platform/camera';
import { GeoFence } from '@/platform/geofence';
import { watchPlace } from '@/platform/location';
import type { MapHandle, Position } from '@/platform/map';
import { PermissionManager } from '@/services/account/permission';
import type { OutPunch, PunchRule, PunchSlot, PunchType } from '@/services/office/punching';
import { SupplierWorkService } from '@/services/office/work';
import { AMapService, AreaService, type MapAddress } from '@/services/places/area';
import { PunchClock } from './PunchClock';
import { type Fence, fencesOf, PunchMap } from './PunchMap';

const FAILED = '加载失败';
/** So long a punch without a reply is taken for the one that is made again. */
const AGAIN = 600_000;
/** The app's clock may be that much ahead of the server's. */
const LEEWAY = 5_000;
/** So long a photo may take: afterwards its owner may be elsewhere. */
const PHOTO = 120_000;

const isMade = ({ Id, OpenCheckinDataType }: PunchSlot, type: PunchType) => Id > 0 && OpenCheckinDataType === type;
const tell = (type: PunchType) => pushCommander(type === 2 ? 'global_clockout_add' : 'global_clockin_add');

interface State extends FrameState {
  /** 0 on and off duty, 1 out of the office. */
  tabIndex: number;
  /** Not there before it is loaded; null: there is none for the user. */
  rule?: PunchRule | null;
  /** Why the rule, its places or today's punches are not there. */
  failure: string;
  slots?: PunchSlot[];
  fences?: Fence[];
  /** All places of the rule have been asked for: whoever is at none of them is out of range. */
  isSure: boolean;
  /** The phone does not tell the app where it is. */
  isLost: boolean;
  place: Position | null;
  isInRange: boolean;
  address: string;
  fullAddress: string;
  outRemark: string;
}

/** Staff punch here: on and off duty at the place of their rule, or anywhere outside the office. */
export default class ClockInHome extends BasePage<State> {
  private map = createRef<MapHandle>();
  private punching = this.writeAction();
  /** Where, and what for, the user punches out of the office: elsewhere it is another punch. */
  private punched = '';
  private sent = ([0, 1, 2] as const).map((type) =>
    lookFirst<{ at: number }, true>({
      name: `punch${type}`,
      isHarmless: true,
      what: () => [this.punched],
      find: ({ at }, done) => {
        if (now() - at > AGAIN) return done(true, null);
        const since = stampToTime(at - LEEWAY);
        const [day, today] = [since.slice(0, 10), getCurrentDate()];
        const isSince = (on: string, { CheckinTime: time = '' }: { CheckinTime?: string }) =>
          !!time && `${on} ${time}` >= since.slice(0, 11 + time.length);
        if (type === 2) {
          const look = (on: string, next: Done<true | null>) => {
            const find = (rows: OutPunch[]) => rows.some((one) => isSince(on, one)) || null;
            SupplierWorkService.getClockInOutList(on, reading(find, next));
          };
          // Around midnight it may stand on either day.
          return look(today, (...answer) =>
            answer[0] && !answer[1] && day < today ? look(day, done) : done(...answer),
          );
        }
        const dayOf = ({ CheckinTime = '' }: PunchSlot) => (CheckinTime < '12' ? today : day);
        const find = (rows: PunchSlot[]) => rows.some((one) => isMade(one, type) && isSince(dayOf(one), one)) || null;
        SupplierWorkService.getOpenPunches(reading(find, done));
      },
    }),
  );
  private isUpdate = false;
  /** The user lets the app know where the phone is. */
  private isLocated = false;
  private endWatch = () => {};

  override state: State = {
    pageTitle: '打卡',
    tabIndex: 0,
    failure: '',
    isSure: false,
    isLost: false,
    place: null,
    isInRange: false,
    address: '',
    fullAddress: '',
    outRemark: '',
  };

  override _componentDidMount() {
    this.locate();
    // Another day may have other hours, and none of the punches that stand here.
    this.onNewDay(() => this.setState({ rule: undefined, slots: undefined }, this.lookAgain));
    this.onReturn();
    let isAway = false;
    const app = AppState.addEventListener('change', (now) => {
      if (now === 'active' && isAway) this.lookAgain();
      isAway = now !== 'active' && (isAway || now === 'background');
    });
    this.ends.push(() => app.remove());
    this.refresh();
  }

  /** Nobody has followed the phone meanwhile. */
  private lookAgain = () => {
    this.watch();
    this.refresh();
  };

  override _componentWillUnmount() {
    this.endWatch();
  }

  override parseCommander([command, told]: Command) {
    if (command === 'global_clockinrule_update') this.isUpdate = true;
    if (command !== 'navigate_refresh' || told.identity !== 'clockin' || !this.isUpdate) return;
    this.isUpdate = false;
    this.refresh();
  }

  override refresh() {
    this.setState({ failure: '' });
    this.getClockInRule();
    this.getTodayCheckIn();
  }

  private getClockInRule() {
    SupplierWorkService.getClockInRule(
      this.latest('rule', (ok, rule) => {
        if (!ok) {
          // Out of the office one punches without a rule.
          if (!this.state.fences) this.follow([]);
          return this.setState({ failure: reasonOf(rule) || FAILED });
        }
        if (!rule || !(Number(rule.Id) > 0)) return this.setState({ rule: null, fences: [] }, this.watch);
        const own = fencesOf([rule]);
        // What can't be read again still holds where the rule's first place does.
        const isHeld = JSON.stringify(this.state.fences)?.includes(JSON.stringify(own).slice(1, -1));
        this.setState(({ isSure }) => ({ rule, isSure: isSure && isHeld === true }));
        if (!isHeld) this.follow(own);
        SupplierWorkService.getClockInRuleDetail(
          Number(rule.GroupId) || 0,
          this.latest('places', (isRead, detail) => {
            if (isRead && detail.punchposition?.length) this.follow(fencesOf(detail.punchposition));
            if (isRead) this.setState({ isSure: true });
            else this.setState({ failure: reasonOf(detail) || FAILED });
          }),
        );
      }),
    );
  }

  private getTodayCheckIn = () =>
    SupplierWorkService.getOpenPunches(
      this.latest('slots', (ok, slots) => {
        if (ok) this.setState({ slots });
        else this.setState({ failure: reasonOf(slots) || FAILED });
      }),
    );

  /* Where the user is */

  private locate = () =>
    PermissionManager.checkLocation(() => {
      this.isLocated = true;
      if (this.alive) this.setState({ isLost: false }, this.watch);
    }, this.lose);

  private lose = () => {
    if (this.alive) this.setState({ isLost: true, place: null, isInRange: false, fullAddress: '' });
  };

  private follow(fences: Fence[]) {
    if (JSON.stringify(fences) !== JSON.stringify(this.state.fences)) this.setState({ fences }, this.watch);
  }

  /** Follows the user: by the rule's circles, or without one just the position. */
  private watch = () => {
    const { fences } = this.state;
    if (!this.isLocated || !this.alive || !fences) return;
    this.endWatch();
    this.setState({ place: null, isInRange: false });
    if (!fences.length) {
      this.endWatch = watchPlace((place) => this.stand(place, false), this.lose);
      return;
    }
    /** Whether the user is in each of them, by the names that they got. */
    const within = new Map<string, boolean>();
    const endReports = GeoFence.onReport(({ errorCode, customID, fenceStatus, longitude, latitude }) => {
      if (!within.has(customID)) return;
      if (errorCode !== 0 || !longitude || !latitude) {
        for (const name of within.keys()) within.set(name, false);
        return this.lose();
      }
      within.set(customID, fenceStatus === 1 || fenceStatus === 3);
      this.stand({ longitude, latitude }, [...within.values()].includes(true));
    });
    let isOver = false;
    this.endWatch = () => {
      isOver = true;
      endReports();
      GeoFence.removeAllRegions();
    };
    const fail = (why = '') => Toast.error(`地理围栏创建失败，原因：${why}`);
    for (const [at, fence] of fences.entries()) {
      const name = `ClockInGeoFence${at}`;
      within.set(name, false);
      GeoFence.addCircleRegion({ ...fence, customID: name }).then(
        ({ errorCode, errorInfo, customID }) => {
          // The page has gone, or follows other circles: what came too late must not stay.
          if (isOver) return void (this.alive || GeoFence.removeAllRegions());
          if (errorCode !== 0) return fail(errorInfo);
          if (customID) within.set(customID, within.get(customID) ?? false);
        },
        (error) => !isOver && fail(error?.message),
      );
    }
  };

  private stand(place: Position, isInRange: boolean) {
    this.setState({ place, isInRange, isLost: false });
    if (isInRange || this.state.tabIndex === 1) this.getAddress(place);
    if (!isInRange) this.map.current?.moveTo(place, zoomFor(this.state.fences?.[0]?.radius ?? 0));
  }

  private getAddress(place: Position | null) {
    if (!place) return;
    AMapService.getAddress(
      place.longitude,
      place.latitude,
      this.latest('address', (ok: boolean, at: MapAddress) => {
        if (!ok) return;
        const fullAddress = AreaService.getShortAddress(at.province, at.city, at.area, at.fullAddress);
        this.setState({ address: at.address, fullAddress });
      }),
    );
  }

  private onChangeTabIndex = (tabIndex: number) => {
    this.setState({ tabIndex });
    if (tabIndex === 1) this.getAddress(this.state.place);
    else this.getTodayCheckIn();
  };

  /* Punching */

  /** The next punch on or off duty; -1 when none is left. */
  private get clockType(): PunchType | -1 {
    const { slots } = this.state;
    return slots ? (slots.find((one) => !one.Id)?.OpenCheckinDataType ?? -1) : 0;
  }

  private onClockIn = () => {
    const { rule, slots = [], isInRange, place, isSure, failure } = this.state;
    const { clockType } = this;
    if (!rule) return void Toast.message('还未设置打卡规则噢', 2);
    if (clockType === -1) return void Toast.message('您已下班，好好休息吧', 2);
    if (!isInRange) {
      if (!place || !(isSure || failure)) return this.tellUnplaced();
      return void Toast.message(isSure ? '您当前不在打卡范围内' : failure, 2);
    }
    const launch = () => void this.handleLaunchCamera(clockType);
    if (clockType !== 1 || !isEarly(slots, getCurrentTime())) return launch();
    ask({
      title: '未到下班时间，您确定要下班了吗？',
      buttons: [{ text: '取消' }, { text: '确定', main: true, press: launch }],
    });
  };

  private onClockOut = () => {
    const { place, fullAddress } = this.state;
    if (place && fullAddress) return void this.handleLaunchCamera(2);
    // On a bad network the address may have got lost on its way.
    this.getAddress(place);
    this.tellUnplaced();
  };

  /** Whoever keeps the phone's place to himself is asked again, or led to the setting. */
  private tellUnplaced() {
    if (this.state.isLost) this.locate();
    else Toast.message('正在定位中，请稍后再试', 2);
  }

  private async handleLaunchCamera(clockType: PunchType) {
    const pressed = { at: now(), here: this.state };
    const photos = await takePicture({ front: true, compress: true }).catch(() => []);
    if (!photos.length || !this.alive) return;
    // A phone's camera stands in front of the app, which then looks for its place anew.
    const isKnown = (this.state.place && this.state.fullAddress) || now() - pressed.at > PHOTO;
    const here = isKnown ? this.state : pressed.here;
    if (!here.place) return this.tellUnplaced();
    const images = photos.map(({ uri, size }, at) => ({
      imageUri: { uri },
      imageUrl: uri,
      size,
      idKey: `clockin${at}`,
      exist: false,
    }));
    this.submitClockIn(clockType, { ...here, place: here.place }, images);
  }

  private submitClockIn(
    clockType: PunchType,
    { place, address, fullAddress }: Pick<State, 'address' | 'fullAddress'> & { place: Position },
    images: Parameters<typeof SupplierWorkService.submitClockIn>[0]['images'],
  ) {
    const { outRemark, slots } = this.state;
    const remark = clockType === 2 ? outRemark : '';
    this.punched = clockType === 2 ? fullAddress + remark : '';
    const punch = { ...place, clockType, address, fullAddress, remark, images };
    const send = (done: Done<true>) =>
      SupplierWorkService.submitClockIn(
        punch,
        reading(() => true as const, done),
      );
    const made = (rows: PunchSlot[] = []) => rows.filter((one) => isMade(one, clockType)).length;
    const write = (done: Done<true>) =>
      this.sent[clockType].write({ at: now() }, send, (...answer) => {
        const end: Done<true> = (...last) => {
          // Without a reply it may stand all the same: everybody looks.
          if (last[0] || isInDoubt(last[1])) tell(clockType);
          if (last[0] && this.alive) this.take(clockType);
          done(...last);
        };
        if (answer[0] || !answer[1] || clockType === 2) return end(...answer);
        // Refused, it may have been made in another tab.
        SupplierWorkService.getOpenPunches((isRead, rows) =>
          isRead && made(rows) > made(slots) ? end(true, true) : end(...answer),
        );
      });
    this.commit(this.punching, write, { success: '打卡成功', failure: '', stays: true });
  }

  /** What is done is not offered again, even if the news of it gets lost. */
  private take(clockType: PunchType) {
    if (clockType === 2) return this.setState({ outRemark: '' });
    const made = { Id: -1, CheckinTime: getCurrentTime(), ExceptionType: 1 };
    const next = this.state.slots?.find((one) => one.OpenCheckinDataType === clockType && !one.Id);
    this.setState(({ slots }) => ({ slots: slots?.map((one) => (one === next ? { ...one, ...made } : one)) }));
  }

  /* The page */

  private renderCamera(onPress: () => void): ReactNode {
    const isBusy = this.punching.running;
    return (
      <Touch
        once
        aria-label={isBusy ? '正在打卡' : '拍照打卡'}
        disabled={isBusy}
        style={styles.camera}
        onPress={onPress}
      >
        {isBusy ? (
          <ActivityIndicator size="large" color={theme.textInverse} />
        ) : (
          <Icon icon="camera-2-fill" size={60} color={theme.textInverse} />
        )}
      </Touch>
    );
  }

  private renderDuty(): ReactNode {
    const { rule, slots, failure, isInRange, fullAddress, place, isSure } = this.state;
    if (rule === undefined || !slots) {
      return failure ? this.renderFailure() : <ActivityIndicator color={theme.primaryColor} />;
    }
    const { clockType } = this;
    if (!rule) return <Label type="gray" text="还未设置打卡规则噢" />;
    if (clockType === -1) return <Label type="gray" text="您已下班，好好休息吧" />;
    return (
      <>
        <View style={styles.lines}>
          <Label size="xl" text={`${punchKind(clockType)}打卡`} />
          {this.renderCamera(this.onClockIn)}
        </View>
        {isInRange ? (
          <View style={styles.lines}>
            <Label type="gray" size="sm" text="已进入打卡范围" />
            <View style={pageStyles.pair}>
              <Icon icon="check-line" size={18} color={theme.successColor} />
              <Label style={pageStyles.shrink} text={fullAddress || '定位中……'} />
            </View>
          </View>
        ) : place && isSure ? null : place && failure ? (
          this.renderFailure()
        ) : (
          this.renderUnplaced()
        )}
      </>
    );
  }

  private renderFailure(): ReactNode {
    return (
      <View style={styles.lines}>
        <Label type="gray" align="center" text={this.state.failure} />
        <Button type="secondary" title="点击重新加载" onPress={() => this.refresh()} />
      </View>
    );
  }

  private renderUnplaced(): ReactNode {
    if (!this.state.isLost) return <Label type="gray" text="定位中……" />;
    return (
      <View style={styles.lines}>
        <Label type="gray" text="未获取到您的位置" />
        <Button type="link" title="开启定位" onPress={this.locate} />
      </View>
    );
  }

  /** What a punch outside the office is for. */
  private editRemark = () => {
    const placeholder = '请输入外出打卡备注';
    const take = (outRemark: string, close: () => void) => {
      if (!outRemark) return Toast.message(placeholder);
      close();
      this.setState({ outRemark });
    };
    openTextSheet({
      title: '外出打卡备注',
      placeholder,
      field: {
        defaultValue: this.state.outRemark,
        maxLength: 200,
        showCount: true,
        autoFocus: true,
        style: { minHeight: 150 },
      },
      buttons: [{ text: '确定', main: true, press: take }],
    });
  };

  override _render() {
    const {
      tabIndex,
      rule,
      slots = [],
      fences = [],
      place,
      isSure,
      isLost,
      isInRange,
      fullAddress,
      outRemark,
    } = this.state;
    // On a small phone it would hide how to let the app know the place.
    const hasMap = rule && !isInRange && (place || (fences.length && !isLost));
    return (
      <SegmentedView activeIndex={tabIndex} onChange={this.onChangeTabIndex} style={pageStyles.bgWhite}>
        <SegmentedView.Sheet title="上下班打卡">
          {hasMap ? (
            <View style={styles.map}>
              <PunchMap ref={this.map} fences={fences} place={isSure ? place : null} />
            </View>
          ) : null}
          <View style={styles.room}>
            <ScrollView contentContainerStyle={styles.box}>
              <PunchClock />
              {this.renderDuty()}
            </ScrollView>
          </View>
          {slots.length ? (
            <View style={styles.slots}>
              <PunchSlots
                slots={slots}
                onPress={({ Id }) => Id > 0 && NavigateHelper.navigate('ClockInDetail', { clockInId: Id })}
              />
            </View>
          ) : null}
        </SegmentedView.Sheet>
        <SegmentedView.Sheet title="外出打卡">
          <ScrollView contentContainerStyle={styles.box}>
            <PunchClock />
            <View style={styles.lines}>
              <Label size="xl" text="外出打卡" />
              {this.renderCamera(this.onClockOut)}
            </View>
            <View style={styles.lines}>
              {fullAddress ? <Label size="lg" bold align="center" text={fullAddress} /> : this.renderUnplaced()}
              {outRemark ? (
                <Touch style={styles.remark} onPress={this.editRemark}>
                  <Label type="gray" text={outRemark} />
                </Touch>
              ) : (
                <Button type="link" title="添加备注" onPress={this.editRemark} />
              )}
            </View>
          </ScrollView>
        </SegmentedView.Sheet>
      </SegmentedView>
    );
  }
}

const CAMERA = 140;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    map: { flex: 4 },
    // On a small phone the map gives way to the clock and the camera.
    room: { flex: 6, minHeight: 176 + 82 * enlarged() },
    box: { flexGrow: 1, alignItems: 'center', justifyContent: 'space-evenly', gap: 8, padding: 8 },
    lines: { alignItems: 'center', gap: 12 },
    camera: {
      width: CAMERA,
      height: CAMERA,
      borderRadius: CAMERA / 2,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.primaryColor,
    },
    remark: {
      alignSelf: 'stretch',
      padding: theme.cardPadding,
      borderRadius: theme.cardRadius,
      borderWidth: theme.hairline,
      borderColor: theme.inputBorderColor,
    },
    slots: { padding: theme.cardPadding },
  }),
);

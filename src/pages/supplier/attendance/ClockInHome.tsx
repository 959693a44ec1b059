import { createRef, type ReactNode } from 'react';
import { ActivityIndicator, AppState, ScrollView, StyleSheet, View } from 'react-native';
import { PunchSlots } from '@/components/office/PunchSlots';
import { type Done, isInDoubt, reading, reasonOf } from '@/core/answer';
import { type Command, pushCommander } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { now } from '@/core/utils/clock';
import { getCurrentDate, getCurrentTime } from '@/core/utils/dates';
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
import type { MapHandle, Position } from '@/platform/map';
import type { PunchRule, PunchSlot, PunchType } from '@/services/office/punching';
import { SupplierWorkService } from '@/services/office/work';
import { PunchClock } from './PunchClock';
import { fencesOf, PunchMap } from './PunchMap';
import { isMade, sentPunch } from './punchTrace';
import { type Here, Whereabouts } from './whereabouts';

const FAILED = '加载失败';
/** For so many milliseconds the position from before the photo can still be used. */
const PHOTO = 120_000;

const tell = (type: PunchType) => pushCommander(type === 2 ? 'global_clockout_add' : 'global_clockin_add');

interface State extends FrameState {
  /** 0 on and off duty, 1 out of the office. */
  tabIndex: number;
  /** Not there before it is loaded; null: there is none for the user. */
  rule?: PunchRule | null;
  /** Why the rule, its places or today's punches are not there. */
  failure: string;
  slots?: PunchSlot[];
  /** All places of the rule have come: whoever is at none of them is out of range. */
  isSure: boolean;
  outRemark: string;
}

/** Staff punch here: on and off duty at the place of their rule, or anywhere outside the office. */
export default class ClockInHome extends BasePage<State> {
  private map = createRef<MapHandle>();
  private punching = this.writeAction();
  /** Where, and what for, the user punches out of the office: elsewhere it is another punch. */
  private punched = '';
  /** When the punches that stand here were read. */
  private day = '';
  private sent = ([0, 1, 2] as const).map((type) => sentPunch(type, () => this.punched));
  private isUpdate = false;
  private where = new Whereabouts({
    redraw: this.redraw,
    moved: (place, isInRange) => {
      if (isInRange || this.state.tabIndex === 1) this.where.readAddress();
      if (!isInRange) this.map.current?.moveTo(place, zoomFor(this.where.fences?.[0]?.radius ?? 0));
    },
  });

  override state: State = {
    pageTitle: '打卡',
    tabIndex: 0,
    failure: '',
    isSure: false,
    outRemark: '',
  };

  override _componentDidMount() {
    this.where.locate();
    // Another day may have other hours, and none of the punches that stand here.
    this.onNewDay(() => this.setState({ rule: undefined, slots: undefined }, this.lookAgain));
    this.onReturn();
    this.onShown('clockin', () => {
      if (!this.isUpdate) return;
      this.isUpdate = false;
      this.refresh();
    });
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
    this.where.watch();
    this.refresh();
  };

  override _componentWillUnmount() {
    this.where.close();
  }

  override parseCommander([command]: Command) {
    if (command === 'global_clockinrule_update') this.isUpdate = true;
  }

  override refresh() {
    this.setState({ failure: '' });
    this.getClockInRule();
    this.getTodayCheckIn();
  }

  /** Only after the page was left: then a failed punch has to be reported, as the user believes that he has punched. */
  protected override isUnsent() {
    return !this.alive;
  }

  private getClockInRule() {
    SupplierWorkService.getClockInRule(
      this.latest('rule', (ok, rule) => {
        if (!ok) {
          // Out of the office one punches without a rule.
          if (!this.where.fences) this.where.follow([]);
          return this.setState({ failure: reasonOf(rule) || FAILED });
        }
        if (!rule || !(Number(rule.Id) > 0)) {
          this.setState({ rule: null });
          return this.where.watch([]);
        }
        const own = fencesOf([rule]);
        // While the rule's first place is the same, its other places stay valid until they have been loaded again.
        const isHeld = JSON.stringify(this.where.fences)?.includes(JSON.stringify(own).slice(1, -1));
        this.setState(({ isSure }) => ({ rule, isSure: isSure && isHeld === true }));
        if (!isHeld) this.where.follow(own);
        SupplierWorkService.getClockInRuleDetail(
          Number(rule.GroupId) || 0,
          this.latest('places', (isRead, detail) => {
            if (isRead && detail.punchposition?.length) this.where.follow(fencesOf(detail.punchposition));
            if (isRead) this.setState({ isSure: true });
            else this.setState({ failure: reasonOf(detail) || FAILED });
          }),
        );
      }),
    );
  }

  private getTodayCheckIn = () => {
    const day = getCurrentDate();
    SupplierWorkService.getOpenPunches(
      this.latest('slots', (ok, slots) => {
        if (!ok) return this.setState({ failure: reasonOf(slots) || FAILED });
        this.day = day;
        this.setState({ slots });
      }),
    );
  };

  private onChangeTabIndex = (tabIndex: number) => {
    this.setState({ tabIndex });
    if (tabIndex === 1) this.where.readAddress();
    else this.getTodayCheckIn();
  };

  /* Punching */

  /** The next punch on or off duty; -1 when none is left. */
  private get clockType(): PunchType | -1 {
    const { slots } = this.state;
    return slots ? (slots.find((one) => !one.Id)?.OpenCheckinDataType ?? -1) : 0;
  }

  private onClockIn = () => {
    const { rule, slots = [], isSure, failure } = this.state;
    const { isInRange, place } = this.where.here;
    const { clockType, day } = this;
    if (!rule) return void Toast.message('还未设置打卡规则噢', 2);
    if (clockType === -1) return void Toast.message('您已下班，好好休息吧', 2);
    if (!isInRange) {
      if (!place || !(isSure || failure)) return this.tellUnplaced();
      return void Toast.message(isSure ? '您当前不在打卡范围内' : failure, 2);
    }
    const launch = () => void this.handleLaunchCamera(clockType, day);
    if (clockType !== 1 || !isEarly(slots, getCurrentTime())) return launch();
    ask({
      title: '未到下班时间，您确定要下班了吗？',
      buttons: [{ text: '取消' }, { text: '确定', main: true, press: launch }],
    });
  };

  private onClockOut = () => {
    const { place, fullAddress } = this.where.here;
    if (place && fullAddress) return void this.handleLaunchCamera(2);
    // On a bad network the address may have got lost on its way.
    this.where.readAddress();
    this.tellUnplaced();
  };

  /** Whoever keeps the phone's place to himself is asked again, or led to the setting. */
  private tellUnplaced() {
    if (this.where.isLost) this.where.locate();
    else Toast.message('正在定位中，请稍后再试', 2);
  }

  private async handleLaunchCamera(clockType: PunchType, day?: string) {
    const pressed = { at: now(), here: this.where.here };
    const photos = await takePicture({ front: true, compress: true }).catch(() => []);
    if (!photos.length || !this.alive) return;
    // The server would take it for a punch of the day that has begun since.
    if (day && day !== getCurrentDate()) return void Toast.message('已过零点，请重新打卡', 2);
    // A phone's camera stands in front of the app, which then looks for its place anew.
    const { here: last } = this.where;
    const isKnown = (last.place && last.fullAddress) || now() - pressed.at > PHOTO;
    const here = isKnown ? last : pressed.here;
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
    { place, address, fullAddress }: Here & { place: Position },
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
          // Without a reply the punch may have been stored, too: the other pages load again.
          if (last[0] || isInDoubt(last[1])) tell(clockType);
          if (last[0] && this.alive) this.take(clockType);
          done(...last);
        };
        if (answer[0] || !answer[1] || clockType === 2) return end(...answer);
        // After a refusal: the punch may have been made in another tab.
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
    const { rule, slots, failure, isSure } = this.state;
    const { isInRange, fullAddress, place } = this.where.here;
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
    if (!this.where.isLost) return <Label type="gray" text="定位中……" />;
    return (
      <View style={styles.lines}>
        <Label type="gray" text="未获取到您的位置" />
        <Button type="link" title="开启定位" onPress={this.where.locate} />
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
    const { tabIndex, rule, slots = [], isSure, outRemark } = this.state;
    const { here, isLost, fences = [] } = this.where;
    const { place, isInRange, fullAddress } = here;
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

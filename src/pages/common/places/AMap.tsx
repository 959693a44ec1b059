import { createRef } from 'react';
import { Linking, Platform, StyleSheet, View } from 'react-native';
import { ANYWHERE } from '@/components/places/pickPlace';
import { latest } from '@/core/flow/latest';
import { NavigateHelper } from '@/core/navigation/navigate';
import { LoggerUtils } from '@/core/utils/logger';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { AlertSelected } from '@/kit/overlays/AlertSelected';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { Place } from '@/platform/location';
import { type MapHandle, MapView, type Position } from '@/platform/map';
import { PermissionManager } from '@/services/account/permission';
import { AMapService, AreaService, type MapAddress } from '@/services/places/area';
import { mapLinks, type Navigation, navigations } from './mapLinks';

interface PickedPosition extends Position {
  province: string;
  city: string;
  area: string;
  address: string;
}

interface State extends FrameState {
  picked: PickedPosition;
  /** The user allowed the app to know where the phone is. */
  located: boolean;
}

const ZOOM = 16;
/** Some ten metres, in degrees. */
const NEAR = 1e-4;
const same = (a: Position, b: Position, leeway = 1e-6) =>
  Math.abs(a.longitude - b.longitude) < leeway && Math.abs(a.latitude - b.latitude) < leeway;

/** Lets the user pick a position on the map, or shows one and the way there. */
export default class AMap extends BasePage<State> {
  private params = this.getNavigationParams<'AMap'>();
  private isPick = Number(this.params.pageType ?? 1) === 1;
  private start: Position = {
    longitude: Number(this.params.longitude) || ANYWHERE.longitude,
    latitude: Number(this.params.latitude) || ANYWHERE.latitude,
  };
  private map = createRef<MapHandle>();
  private sheet = createRef<AlertSelected>();
  private locating = latest();
  private naming = latest();
  /** What lies under the mark. It is picked once its address is known. */
  private marked = this.start;
  /** That address is on its way; "完成" waits for it. */
  private asking = false;
  private finishing = false;

  override state: State = {
    pageTitle: '地图定位',
    menuRightText: this.isPick ? '完成' : '',
    picked: { ...this.start, province: '', city: '', area: '', address: this.params.address ?? '' },
    located: false,
  };

  override _componentDidMount() {
    PermissionManager.checkLocation(() => {
      if (!this.alive) return;
      this.setState({ located: true });
      if (this.isPick) this.getCurrentLocation();
      else if (!this.state.picked.address) this.getAddress(this.start);
    });
  }

  override _componentWillUnmount() {
    this.locating.cancel();
    this.naming.cancel();
  }

  private getCurrentLocation = () =>
    AreaService.getCurrentLocation(
      this.locating((place: Place) => {
        if (place.longitude <= 0 || place.latitude <= 0) return;
        const { longitude, latitude, province, city, district: area, address } = place;
        this.marked = place;
        this.setState({ picked: { longitude, latitude, province, city, area, address } });
        this.map.current?.moveTo(place, ZOOM);
        this.naming.cancel();
        this.asking = false;
        if (!address) this.getAddress(place);
      }),
      ({ message }) => void (message && this.alive && Toast.message(message)),
    );

  private getAddress({ longitude, latitude }: Position) {
    this.asking = true;
    AMapService.getAddress(
      longitude,
      latitude,
      this.naming((ok: boolean, { province, city, area, fullAddress: address }: MapAddress) => {
        this.asking = false;
        const picked = ok ? { longitude, latitude, province, city, area, address } : this.state.picked;
        this.setState({ picked }, () => this.finishing && this.finish());
      }),
    );
  }

  private onStatusChangeEvent = (target: Position) => {
    if (!this.isPick) return;
    this.locating.cancel();
    this.marked = target;
    if (!same(target, this.state.picked)) this.getAddress(target);
  };

  private onClickLocation = () => {
    if (this.isPick) this.getCurrentLocation();
    else this.map.current?.moveTo(this.start, ZOOM);
  };

  override onRightPress() {
    if (!this.isPick || this.finishing) return;
    this.finishing = true;
    this.locating.cancel();
    if (!this.asking && this.isUnnamed()) this.getAddress(this.marked);
    if (this.asking) this.showLoadingOverlay();
    else this.finish();
  }

  /** The map has been moved, and nobody knows the address there. */
  private isUnnamed = () => !same(this.marked, this.state.picked, NEAR);

  private finish() {
    this.hideLoadingOverlay();
    if (this.isUnnamed()) {
      this.finishing = false;
      return void Toast.message('未能获取该位置的地址，请稍后重试');
    }
    this.params.onCallBackEvent?.(this.state.picked);
    NavigateHelper.goBack();
  }

  private showAlertSelected = () =>
    this.sheet.current?.show(
      '请选择导航方式',
      navigations.map(([text]) => text),
      '',
      (index) => this.openMapApp(navigations[index][1]),
    );

  private async openMapApp(kind: Navigation) {
    const { app, web } = mapLinks(kind, this.state.picked, Platform.OS);
    try {
      // Opening is the question: phones deny any other app that the build has not named beforehand.
      await Linking.openURL(app).catch(() => Linking.openURL(web));
    } catch (error) {
      LoggerUtils.write(String(error), 'map');
    }
  }

  override _render() {
    const { picked, located } = this.state;
    const marker = { ...this.start, view: <Icon icon="icon_loc" size={40} color={theme.primaryColor} /> };
    return (
      <View style={styles.page}>
        <View style={styles.page}>
          <MapView
            ref={this.map}
            start={this.start}
            zoom={ZOOM}
            myLocation={this.isPick && located}
            markers={this.isPick ? [] : [marker]}
            onIdle={this.onStatusChangeEvent}
          />
          {this.isPick ? (
            <View pointerEvents="none" style={styles.centre}>
              {marker.view}
            </View>
          ) : null}
          <Touch aria-label="定位" style={styles.locate} onPress={this.onClickLocation}>
            <Icon icon="btn_loc" size={22} color={theme.primaryColor} />
          </Touch>
        </View>
        {picked.address ? (
          <View style={styles.panel}>
            <View style={styles.texts}>
              <Label size="lg" bold role="heading" text={this.params.title || '当前位置'} />
              <Label type="gray" size="sm" text={picked.address} />
            </View>
            {this.isPick ? null : (
              <Touch aria-label="导航" style={styles.go} onPress={this.showAlertSelected}>
                <Icon icon="icon_navi" size={22} color={theme.textInverse} />
              </Touch>
            )}
          </View>
        ) : null}
        <AlertSelected ref={this.sheet} />
      </View>
    );
  }
}

const round = { width: theme.touchSize, height: theme.touchSize, borderRadius: theme.touchSize / 2 };

const styles = StyleSheet.create({
  page: { flex: 1 },
  // The tip of the mark, not its middle, stands in the middle of the map.
  centre: { position: 'absolute', left: '50%', top: '50%', marginLeft: -20, marginTop: -38 },
  locate: {
    ...round,
    position: 'absolute',
    right: 12,
    bottom: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.cardColor,
    boxShadow: theme.floatShadow,
  },
  panel: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16, backgroundColor: theme.cardColor },
  texts: { flex: 1, gap: 6 },
  go: { ...round, alignItems: 'center', justifyContent: 'center', backgroundColor: theme.primaryColor },
});

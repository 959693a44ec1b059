import { createRef } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { PullPicker } from '@/kit/fields/pickers';
import { Icon } from '@/kit/Icon';
import { ListRow } from '@/kit/lists/ListRow';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { SCOPES, USUAL_SCOPE, zoomFor } from '@/models/office/rules';
import { type MapHandle, MapView, type Position } from '@/platform/map';
import { AMapService, AreaService, type Poi } from '@/services/places/area';
import type { ClockInPositionListItem } from './routes';

interface State {
  centre: Position;
  scopeValue: number;
  /** Places around the centre. */
  addressList: ClockInPositionListItem[];
  chosen?: ClockInPositionListItem;
}

const USUAL: Position = { longitude: 104.065727, latitude: 30.657449 };

function positionOf(location = ''): Position | null {
  const [longitude = 0, latitude = 0] = location.split(',').map(Number);
  return longitude > 0 && latitude > 0 ? { longitude, latitude } : null;
}

const isNear = (a: Position, b: Position) =>
  Math.abs(a.longitude - b.longitude) < 1e-5 && Math.abs(a.latitude - b.latitude) < 1e-5;

const toPlace = ({ id, name, address, location }: Poi): ClockInPositionListItem => ({
  id: id ?? '',
  name,
  location,
  address: typeof address === 'string' ? address : '',
});

/** A place where staff punch: the user moves the map, or takes one of the places around its middle. */
export default class ClockInPositionAdd extends BasePage<State> {
  private params = this.getNavigationParams<'ClockInPositionAdd'>();
  private list = this.params.list ?? [];
  private known = this.list[this.params.index ?? -1];
  private map = createRef<MapHandle>();
  /** Where the page itself has put the map. */
  private put: Position;
  private former: string;

  constructor(props: PageProps) {
    super(props);
    const { location, scopeValue = 0 } = this.known ?? {};
    this.put = positionOf(location) ?? USUAL;
    this.state = {
      pageTitle: '添加打卡位置',
      menuRightText: '确定',
      centre: this.put,
      addressList: [],
      chosen: this.known,
      scopeValue: SCOPES.includes(scopeValue) ? scopeValue : USUAL_SCOPE,
    };
    this.former = this.written();
  }

  private written = () => `${this.state.chosen?.location} ${this.state.scopeValue}`;

  /** A new place is only looked at until it is taken. */
  protected override isUnsent() {
    return !!this.known && this.written() !== this.former;
  }

  override _componentDidMount() {
    if (this.known?.location) return void (positionOf(this.known.location) && this.getAround(this.put));
    const here = this.latest<Position>('here', (ok, at) => {
      if (!ok) return void (at && Toast.message(`${at}，请移动地图选择地点`));
      const { longitude, latitude } = at;
      if (!(longitude > 0 && latitude > 0)) return;
      this.put = { longitude, latitude };
      // A map that has told of its first middle had places of another city.
      this.setState({ centre: this.put, chosen: undefined });
      this.map.current?.moveTo(this.put, zoomFor(this.state.scopeValue));
    });
    AreaService.getCurrentLocation(
      (place) => here(true, place),
      ({ message }) => here(false, message),
    );
  }

  private onStatusChangeEvent = (centre: Position) => {
    if (!(centre.longitude > 0 && centre.latitude > 0)) return;
    // Once the user has moved the map, the place that stood there is given up.
    if (!isNear(centre, this.put)) {
      this.put = centre;
      this.latest('here', () => {});
      this.setState({ chosen: undefined });
    }
    this.setState({ centre });
    this.getAround(centre);
  };

  private getAround({ longitude, latitude }: Position) {
    AMapService.getAround(
      longitude,
      latitude,
      this.latest('around', (ok: boolean, places: Poi[]) => {
        if (!ok) return;
        const addressList = places.map(toPlace);
        this.setState(({ chosen }) => ({ addressList, chosen: chosen ?? addressList[0] }));
      }),
    );
  }

  private onChangeScope = () =>
    PullPicker.show(
      '打卡范围',
      SCOPES.map((one) => `${one}米`),
      SCOPES.indexOf(this.state.scopeValue),
      (_, at) => {
        const scopeValue = SCOPES[at] ?? USUAL_SCOPE;
        this.setState({ scopeValue });
        this.put = this.state.centre;
        this.map.current?.moveTo(this.put, zoomFor(scopeValue));
      },
    );

  override onRightPress() {
    const { chosen, scopeValue } = this.state;
    if (!chosen || !positionOf(chosen.location)) return void Toast.message('请设置打卡位置');
    const place = { ...chosen, scopeValue };
    const { known } = this;
    this.params.callback?.(known ? this.list.map((one) => (one === known ? place : one)) : [...this.list, place]);
    this.goToBack();
  }

  override _render() {
    const { centre, scopeValue, addressList, chosen } = this.state;
    const isListed = addressList.some((one) => one.id === chosen?.id);
    const rows = chosen && !isListed ? [chosen, ...addressList] : addressList;
    return (
      <View style={pageStyles.flex1}>
        <View style={pageStyles.flex1}>
          <MapView
            ref={this.map}
            zoomButtons
            start={this.put}
            zoom={zoomFor(scopeValue)}
            circles={[{ ...(positionOf(chosen?.location) ?? centre), radius: scopeValue }]}
            onIdle={this.onStatusChangeEvent}
          />
          <View pointerEvents="none" style={styles.centre}>
            <Icon icon="location-fill" size={40} color={theme.primaryColor} />
          </View>
        </View>
        <FlatList
          data={rows}
          style={[pageStyles.flex1, pageStyles.bgWhite]}
          keyExtractor={(one, at) => `${one.id} ${at}`}
          ListEmptyComponent={<Placeholder text="移动地图，选择打卡的地点" />}
          renderItem={({ item }) => (
            <ListRow
              titlePlace="top"
              title={item.name}
              detail={item.address}
              role="radio"
              aria-checked={item.id === chosen?.id}
              accessory={item.id === chosen?.id ? 'check' : 'none'}
              onPress={() => this.setState({ chosen: item })}
            />
          )}
        />
        <View style={pageStyles.footerOrder}>
          <ListRow title="打卡范围" detail={`${scopeValue}米`} bottomSeparator="none" onPress={this.onChangeScope} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  // The tip of the mark, not its middle, stands in the middle of the map.
  centre: { position: 'absolute', left: '50%', top: '50%', marginLeft: -20, marginTop: -37 },
});

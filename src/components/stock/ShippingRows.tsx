import { StyleSheet, View } from 'react-native';
import { pickPlace } from '@/components/places/pickPlace';
import { pickRegion } from '@/components/places/RegionPicker';
import { loadAreas } from '@/core/site/loaders';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { asListed } from '@/models/places/addressText';

/** How the goods of a document travel, and where from or to. */
export interface Shipping {
  /** Somebody fetches them. */
  isPickup: boolean;
  province: string;
  city: string;
  area: string;
  address: string;
  longitude: number;
  latitude: number;
  remark: string;
}

export const NO_SHIPPING: Shipping = {
  ...{ isPickup: false, province: '', city: '', area: '', address: '', longitude: 0, latitude: 0, remark: '' },
};

const WAYS = ['配送', '自提'];

/** The map names regions without their kind: the form has them as they are listed. */
function pickOnMap(from: Shipping, picked: (part: Partial<Shipping>) => void): void {
  const { latitude, longitude, address } = from;
  pickPlace({ latitude, longitude, address }, (at) => {
    if (!('address' in at)) return picked(at);
    loadAreas((ok, areas) => {
      const [province, city, area] = asListed(ok ? areas.layers : [], [at.province, at.city, at.area]);
      picked({ ...at, province, city, area });
    });
  });
}

interface ShippingRowsProps {
  /** "发货地址" or "收货地址". */
  place: string;
  value: Shipping;
  required?: boolean;
  onChange: (part: Partial<Shipping>) => void;
}

/** The lower half of a stock document's form. */
export function ShippingRows({ place, value, required, onChange }: ShippingRowsProps) {
  const { isPickup, province, city, area, address, remark } = value;
  const region = [province, city, area].filter(Boolean).join(' ');
  const way = isPickup ? 1 : 0;
  return (
    <>
      <ListRow
        title="运送方式"
        required={required}
        detail={WAYS[way]}
        onPress={() => PullPicker.show('选择运送方式', WAYS, way, (_, index) => onChange({ isPickup: index === 1 }))}
      />
      <ListRow title={place} required={required}>
        <View style={styles.place}>
          <Touch
            aria-label={`${place} ${region || '请选择'}`}
            style={styles.region}
            onPress={() =>
              pickRegion([province, city, area], ([nextProvince, nextCity, nextArea]) =>
                onChange({ province: nextProvince, city: nextCity, area: nextArea }),
              )
            }
          >
            <Label type={region ? 'default' : 'lightgray'} align="right" wrap text={region || '请选择省市区'} />
          </Touch>
          <Touch aria-label="在地图上选择" reach={10} onPress={() => pickOnMap(value, onChange)}>
            <Icon icon="location" size={20} color={theme.textSecond} />
          </Touch>
        </View>
      </ListRow>
      <InputRow
        title="详细地址"
        required={required}
        value={address}
        placeholder="请输入详细地址"
        onChangeText={(text) => onChange({ address: text })}
      />
      <TextRow
        title="备注"
        isLast
        value={remark}
        placeholder="请输入备注"
        onChangeText={(text) => onChange({ remark: text })}
      />
    </>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  region: { flex: 1, minHeight: theme.touchSize, marginVertical: -8, justifyContent: 'center' },
});

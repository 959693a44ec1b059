import { StyleSheet, View } from 'react-native';
import { TextRow } from '@/kit/fields/InputRow';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { LocatedAddress } from '@/services/places/area';
import { pickPlace } from './pickPlace';
import { useRegionPicker } from './RegionPicker';

export const NO_PLACE: LocatedAddress = { province: '', city: '', area: '', address: '', longitude: 0, latitude: 0 };

interface PlaceRowsProps {
  /** "发货地址" or "收货地址". */
  title: string;
  value: LocatedAddress;
  required?: boolean;
  onChange: (part: Partial<LocatedAddress>) => void;
}

/** Where goods go, or come from: the region from a list or the map, the rest typed. */
export function PlaceRows({ title, value, required, onChange }: PlaceRowsProps) {
  const { province, city, area, address, latitude, longitude } = value;
  const region = [province, city, area].filter(Boolean).join(' ');
  const pickRegion = useRegionPicker();
  return (
    <>
      <ListRow title={title} required={required}>
        <View style={styles.place}>
          <Touch
            aria-label={`${title} ${region || '请选择'}`}
            style={styles.region}
            onPress={() =>
              pickRegion([province, city, area], ([nextProvince, nextCity, nextArea]) =>
                onChange({ province: nextProvince, city: nextCity, area: nextArea }),
              )
            }
          >
            <Label type={region ? 'default' : 'lightgray'} align="right" text={region || '请选择省市区'} />
          </Touch>
          <Touch
            aria-label="在地图上选择"
            reach={10}
            onPress={() => pickPlace({ latitude, longitude, address }, onChange)}
          >
            <Icon icon="location" size={20} color={theme.textSecond} />
          </Touch>
        </View>
      </ListRow>
      <TextRow
        title="详细地址"
        required={required}
        value={address}
        placeholder="请输入详细地址"
        onChangeText={(text) => onChange({ address: text })}
      />
    </>
  );
}

const styles = StyleSheet.create({
  place: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  region: { flex: 1, minHeight: theme.touchSize, marginVertical: -8, paddingVertical: 8, justifyContent: 'center' },
});

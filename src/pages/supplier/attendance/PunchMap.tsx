import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';
import { zoomFor } from '@/models/office/rules';
import { type MapHandle, MapView, type Position } from '@/platform/map';
import type { PunchRule } from '@/services/office/punching';

/** The circle in which a rule lets punch; nothing where it names no place. */
export function fenceOf(rule: PunchRule | null | undefined): (Position & { radius: number }) | null {
  const [longitude, latitude] = [Number(rule?.Lng) || 0, Number(rule?.Lat) || 0];
  if (!(Number(rule?.Id) > 0 && longitude && latitude)) return null;
  return { longitude, latitude, radius: Number(rule?.Distance) || 300 };
}

interface PunchMapProps {
  ref: Ref<MapHandle>;
  rule: PunchRule;
  place: Position | null;
}

/** Where to punch, and how far from there the user stands. */
export function PunchMap({ ref, rule, place }: PunchMapProps) {
  const fence = fenceOf(rule);
  const start = place ?? fence;
  if (!start) return null;
  const house = (
    <View style={styles.house}>
      <Icon icon="building-2-fill" size={18} color={theme.linkColor} />
    </View>
  );
  const me = (
    <View style={styles.me}>
      <View style={styles.bubble}>
        <Label size="sm" text="不在打卡范围内" />
      </View>
      <Icon icon="location-fill" size={34} color={theme.primaryColor} />
    </View>
  );
  return (
    <MapView
      ref={ref}
      zoomButtons
      myLocation
      start={start}
      zoom={zoomFor(fence?.radius ?? 0)}
      circles={fence ? [fence] : []}
      markers={[...(fence ? [{ ...fence, view: house }] : []), ...(place ? [{ ...place, view: me }] : [])]}
    />
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    house: {
      // Its middle, not its foot, stands on the place.
      marginBottom: -16,
      width: 32,
      height: 32,
      borderRadius: 16,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.cardColor,
    },
    me: { alignItems: 'center', gap: 4 },
    bubble: {
      paddingVertical: 6,
      paddingHorizontal: 12,
      borderRadius: 8,
      backgroundColor: theme.cardColor,
      boxShadow: theme.floatShadow,
    },
  }),
);

import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { zoomFor } from '@/models/office/rules';
import { type MapHandle, MapView, type Position } from '@/platform/map';
import type { PunchPlace } from '@/services/office/punching';

/** A circle in which staff may punch. */
export type Fence = Position & { radius: number };

/** The circles of a rule's places; those without a position have none. */
export const fencesOf = (places: readonly PunchPlace[]): Fence[] =>
  places
    .map(({ Lng, Lat, Distance }) => ({
      longitude: Number(Lng) || 0,
      latitude: Number(Lat) || 0,
      radius: Number(Distance) || 300,
    }))
    .filter((one) => one.longitude && one.latitude);

interface PunchMapProps {
  ref: Ref<MapHandle>;
  fences: readonly Fence[];
  place: Position | null;
}

/** Where to punch, and how far from there the user stands. */
export function PunchMap({ ref, fences, place }: PunchMapProps) {
  const start = place ?? fences[0];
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
      zoom={zoomFor(fences[0]?.radius ?? 0)}
      circles={[...fences]}
      markers={[...fences.map((one) => ({ ...one, view: house })), ...(place ? [{ ...place, view: me }] : [])]}
    />
  );
}

const styles = StyleSheet.create({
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
});

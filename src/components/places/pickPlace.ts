import { NavigateHelper } from '@/core/navigation/navigate';

interface Place {
  latitude: number;
  longitude: number;
  address: string;
}

export interface PickedPlace extends Place {
  province: string;
  city: string;
  area: string;
}

/**
 * Lets the user point out a place on the map. `picked` gets its address without the region; of a place that was not
 * moved, or whose region nobody knows, it gets the position alone.
 */
export function pickPlace(
  from: Place,
  picked: (place: PickedPlace | Pick<PickedPlace, 'latitude' | 'longitude'>) => void,
): void {
  NavigateHelper.navigate('AMap', {
    ...from,
    onCallBackEvent({ latitude = 0, longitude = 0, province = '', city = '', area = '', address = '' }) {
      if (!province) return picked({ latitude, longitude });
      const behind = area ? address.lastIndexOf(area) : -1;
      const short = behind < 0 ? address : address.slice(behind + area.length);
      picked({ latitude, longitude, province, city, area, address: short });
    },
  });
}

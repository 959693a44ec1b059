import { NavigateHelper } from '@/core/navigation/navigate';
import { loadAreas } from '@/core/site/loaders';
import { asListed } from '@/models/places/addressText';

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

/** Where a map begins that is told no place: nobody's choice. */
export const ANYWHERE = { longitude: 104.065727, latitude: 30.657449 };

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
      if (!province) return void (longitude === ANYWHERE.longitude || picked({ latitude, longitude }));
      const behind = area ? address.lastIndexOf(area) : -1;
      const short = behind < 0 ? address : address.slice(behind + area.length);
      // The map names regions without their kind: forms have them as they are listed.
      loadAreas((ok, areas) => {
        const [provinceName, cityName, areaName] = asListed(ok ? areas.layers : [], [province, city, area]);
        const region = { province: provinceName, city: cityName, area: areaName };
        picked({ latitude, longitude, ...region, address: short });
      });
    },
  });
}

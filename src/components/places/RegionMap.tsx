import { MapView } from '@/platform/map';

/** The map of the region in which the supplier's customers are. */
export const RegionMap = () => <MapView zoomButtons start={{ longitude: 104.065727, latitude: 30.657449 }} zoom={16} />;

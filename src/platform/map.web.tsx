/** A browser has no map SDK. */
export { DrawnMap as MapView } from './drawnMap';

import type { Place } from './location';

export const currentPlace = async (): Promise<Place> => ({
  longitude: 113.26,
  latitude: 23.13,
  province: '',
  city: '',
  district: '',
  address: '',
});
export const watchPlace = (): (() => void) => () => {};
export const isExact = async (): Promise<boolean> => true;

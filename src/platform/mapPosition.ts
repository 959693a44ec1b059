export interface Position {
  longitude: number;
  latitude: number;
}

const EARTH = 6378245;
const FLATNESS = 0.006693421622965943;
const { PI, sin, cos, asin, sqrt, abs } = Math;

const wave = (value: number, parts: [height: number, length: number][]) =>
  parts.reduce((sum, [height, length]) => sum + (height * sin((value * PI) / length) * 2) / 3, 0);

/**
 * Phones and browsers tell positions in WGS-84, Chinese maps and their services use GCJ-02, some hundred metres off.
 * Outside China both are the same.
 */
export function toMapPosition({ longitude, latitude }: Position): Position {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271)
    return { longitude, latitude };
  const x = longitude - 105;
  const y = latitude - 35;
  const bend =
    0.1 * x * y +
    wave(x, [
      [20, 1 / 6],
      [20, 1 / 2],
    ]);
  const north =
    -100 +
    2 * x +
    3 * y +
    0.2 * y * y +
    0.2 * sqrt(abs(x)) +
    bend +
    wave(y, [
      [20, 1],
      [40, 3],
      [160, 12],
      [320, 30],
    ]);
  const east =
    300 +
    x +
    2 * y +
    0.1 * x * x +
    0.1 * sqrt(abs(x)) +
    bend +
    wave(x, [
      [20, 1],
      [40, 3],
      [150, 12],
      [300, 30],
    ]);
  const radians = (latitude * PI) / 180;
  const round = 1 - FLATNESS * sin(radians) ** 2;
  return {
    longitude: longitude + (east * 180) / ((EARTH / sqrt(round)) * cos(radians) * PI),
    latitude: latitude + (north * 180) / (((EARTH * (1 - FLATNESS)) / (round * sqrt(round))) * PI),
  };
}

/** In metres. */
export function distanceBetween(a: Position, b: Position): number {
  const angle = (degrees: number) => (degrees * PI) / 180;
  const north = sin(angle(a.latitude - b.latitude) / 2) ** 2;
  const east = sin(angle(a.longitude - b.longitude) / 2) ** 2;
  return 12_742_000 * asin(sqrt(north + cos(angle(a.latitude)) * cos(angle(b.latitude)) * east));
}

import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { type GestureResponderEvent, PanResponder, Pressable, StyleSheet, Text, View } from 'react-native';
import { movesFreely } from './drag';
import { watchPlace } from './location';
import type { Position } from './mapPosition';
import { colours, MapTile, TILE } from './mapTile';
import { refusal } from './visit';

export interface MapMarker extends Position {
  /** Its lower edge stands on the position. */
  view: ReactNode;
}

export interface MapCircle extends Position {
  /** In metres. */
  radius: number;
}

export interface MapHandle {
  moveTo(target: Position, zoom?: number): void;
}

export interface MapViewProps {
  ref?: Ref<MapHandle>;
  /** Where the camera starts. */
  start: Position;
  zoom?: number;
  zoomButtons?: boolean;
  /** Shows where the user is. */
  myLocation?: boolean;
  markers?: readonly MapMarker[];
  circles?: readonly MapCircle[];
  /** The map has come to rest with this position in its middle. */
  onIdle?: (target: Position) => void;
}

interface Point {
  x: number;
  y: number;
}

/** The world as a square of this many points. */
const world = (zoom: number) => TILE * 2 ** zoom;

function toPoint({ longitude, latitude }: Position, zoom: number): Point {
  const sine = Math.sin((latitude * Math.PI) / 180);
  const y = 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI);
  return { x: ((longitude + 180) / 360) * world(zoom), y: y * world(zoom) };
}

function toPosition({ x, y }: Point, zoom: number): Position {
  const angle = Math.PI * (1 - (2 * y) / world(zoom));
  return { longitude: (x / world(zoom)) * 360 - 180, latitude: (Math.atan(Math.sinh(angle)) * 180) / Math.PI };
}

const spread = ({ nativeEvent: { touches } }: GestureResponderEvent) =>
  touches.length > 1 ? Math.hypot(touches[0].pageX - touches[1].pageX, touches[0].pageY - touches[1].pageY) : 0;

interface Camera extends Point {
  zoom: number;
}

/**
 * Stands in for the map SDK: moved, marked and asked like the real one. Its streets are made up; a build for a live server
 * shows none, and says so.
 */
export function DrawnMap({
  ref,
  start,
  zoom = 16,
  zoomButtons,
  myLocation,
  markers = [],
  circles = [],
  onIdle,
}: MapViewProps) {
  const [camera, setCamera] = useState<Camera>(() => ({ ...toPoint(start, zoom), zoom }));
  const [size, setSize] = useState({ width: 0, height: 0 });
  const [here, setHere] = useState<Position | null>(null);
  const now = useRef({ camera, onIdle });
  now.current = { camera, onIdle };

  useEffect(() => (myLocation ? watchPlace(setHere) : undefined), [myLocation]);

  const [moves] = useState(() => {
    const place = (next: Camera) => {
      now.current.camera = next;
      setCamera(next);
    };
    const change = (by: number) => {
      const { x, y, zoom: from } = now.current.camera;
      const to = Math.min(19, Math.max(4, from + by));
      place({ x: x * 2 ** (to - from), y: y * 2 ** (to - from), zoom: to });
    };
    let from = now.current.camera;
    let apart = 0;
    let resting: ReturnType<typeof setTimeout> | undefined;
    const tellIdle = () => {
      const { zoom: at, ...middle } = now.current.camera;
      now.current.onIdle?.(toPosition(middle, at));
    };
    /** The SDK's camera needs a while, so whoever moves it hears of it later. */
    const fly = (next: Camera) => {
      place(next);
      clearTimeout(resting);
      resting = setTimeout(tellIdle);
    };
    const stop = () => clearTimeout(resting);
    const drag = PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => Math.abs(dx) + Math.abs(dy) > 3,
      onPanResponderGrant: () => {
        stop();
        from = now.current.camera;
        apart = 0;
      },
      onPanResponderMove: (event, { dx, dy }) => {
        const distance = spread(event);
        apart ||= distance;
        if (!distance) return place({ ...from, x: from.x - dx, y: from.y - dy });
        const by = Math.trunc(Math.log2(distance / apart) * 1.5);
        if (!by) return;
        change(by);
        apart = distance;
      },
      onPanResponderTerminationRequest: () => false,
      onPanResponderRelease: tellIdle,
    });
    return { fly, stop, change, drag };
  });

  useImperativeHandle(ref, () => ({
    moveTo: (target, to = now.current.camera.zoom) => moves.fly({ ...toPoint(target, to), zoom: to }),
  }));
  useEffect(() => moves.stop, [moves]);

  const missing = refusal({ app: '地图' });
  const left = Math.round(camera.x - size.width / 2);
  const top = Math.round(camera.y - size.height / 2);
  const [firstColumn, firstRow] = [Math.floor(left / TILE), Math.floor(top / TILE)];
  const count = (length: number) => Array.from({ length: length ? Math.ceil(length / TILE) + 1 : 0 }, (_, at) => at);
  const tiles = count(size.height).flatMap((row) => count(size.width).map((column) => ({ column, row })));

  const at = (position: Position) => {
    const { x, y } = toPoint(position, camera.zoom);
    return { left: x - left, top: y - top };
  };
  const circle = ({ radius, ...middle }: MapCircle) => {
    const metre = world(camera.zoom) / 40_075_017 / Math.cos((middle.latitude * Math.PI) / 180);
    const { left: x, top: y } = at(middle);
    const points = radius * metre;
    return { left: x - points, top: y - points, width: points * 2, height: points * 2, borderRadius: points };
  };

  return (
    <View
      role="group"
      aria-label="地图"
      style={[styles.map, movesFreely]}
      onLayout={({ nativeEvent: { layout } }) => setSize({ width: layout.width, height: layout.height })}
      {...moves.drag.panHandlers}
    >
      <View
        pointerEvents="none"
        style={[styles.ground, { left: firstColumn * TILE - left, top: firstRow * TILE - top }]}
      >
        {tiles.map(({ column, row }) => (
          <View
            key={`${camera.zoom} ${firstColumn + column} ${firstRow + row}`}
            style={[styles.ground, { left: column * TILE, top: row * TILE }]}
          >
            {missing ? (
              <View style={styles.blank} />
            ) : (
              <MapTile column={firstColumn + column} row={firstRow + row} zoom={camera.zoom} />
            )}
          </View>
        ))}
      </View>
      <View pointerEvents="none" style={StyleSheet.absoluteFill}>
        {circles.map((one) => (
          <View key={`${one.longitude} ${one.latitude}`} style={[styles.circle, circle(one)]} />
        ))}
        {here ? <View style={[styles.here, at(here)]} /> : null}
        {markers.map(({ view, ...position }) => (
          <View key={`${position.longitude} ${position.latitude}`} style={[styles.marker, at(position)]}>
            {view}
          </View>
        ))}
      </View>
      <Text style={[styles.note, missing && styles.missing]}>{missing ? `${missing}，仅显示位置` : '示意地图'}</Text>
      {zoomButtons ? (
        <View style={styles.buttons}>
          {[1, -1].map((by) => (
            <Pressable
              key={by}
              role="button"
              aria-label={by > 0 ? '放大' : '缩小'}
              style={styles.button}
              onPress={() => moves.change(by)}
            >
              <Text style={styles.buttonText}>{by > 0 ? '+' : '−'}</Text>
            </Pressable>
          ))}
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  map: { flex: 1, overflow: 'hidden', backgroundColor: colours.ground },
  ground: { position: 'absolute' },
  circle: {
    position: 'absolute',
    borderWidth: 4,
    borderColor: 'rgba(24, 140, 212, 0.7)',
    backgroundColor: 'rgba(24, 140, 212, 0.3)',
  },
  here: {
    position: 'absolute',
    width: 18,
    height: 18,
    margin: -9,
    borderWidth: 3,
    borderColor: '#FFFFFF',
    borderRadius: 9,
    backgroundColor: '#2B6BD8',
  },
  // Room for what stands on the position, which is the middle of the lower edge.
  marker: {
    position: 'absolute',
    width: 240,
    height: 120,
    marginLeft: -120,
    marginTop: -120,
    alignItems: 'center',
    justifyContent: 'flex-end',
  },
  blank: { width: TILE, height: TILE, borderWidth: StyleSheet.hairlineWidth, borderColor: colours.edge },
  note: { position: 'absolute', left: 8, top: 8, color: '#646A73', fontSize: 11 },
  missing: {
    left: 12,
    top: 12,
    maxWidth: '70%',
    paddingVertical: 6,
    paddingHorizontal: 10,
    borderRadius: 8,
    backgroundColor: '#FFFFFF',
    fontSize: 13,
  },
  buttons: { position: 'absolute', right: 12, top: 12, borderRadius: 8, backgroundColor: '#FFFFFF' },
  buttonText: { color: '#1F2329', fontSize: 24 },
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});

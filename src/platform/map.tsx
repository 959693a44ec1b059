import { type ComponentType, type ReactNode, useImperativeHandle, useState } from 'react';
import { type NativeSyntheticEvent, requireNativeComponent, UIManager, type ViewProps } from 'react-native';
import { DrawnMap, type MapViewProps } from './drawnMap';
import type { Position } from './mapPosition';

export type { MapCircle, MapHandle, MapMarker, MapViewProps } from './drawnMap';
export type { Position } from './mapPosition';

interface Move extends Position {
  zoom: number;
  /** In milliseconds. */
  duration: number;
}

/** The SDK's views, as a host that carries the SDK registers them: `AMapView` holds the other two. */
interface SdkViews {
  Map: ComponentType<
    ViewProps & {
      /** A new record moves the camera. */
      camera: Move;
      zoomButtons?: boolean;
      myLocation?: boolean;
      onCameraIdle: (event: NativeSyntheticEvent<Position>) => void;
      children?: ReactNode;
    }
  >;
  Marker: ComponentType<ViewProps & Position>;
  Circle: ComponentType<ViewProps & Position & { radius: number }>;
}

let views: SdkViews | null | undefined;

function sdkViews(): SdkViews | null {
  if (views === undefined) {
    views = UIManager.hasViewManagerConfig('AMapView')
      ? {
          Map: requireNativeComponent('AMapView'),
          Marker: requireNativeComponent('AMapMarker'),
          Circle: requireNativeComponent('AMapCircle'),
        }
      : null;
  }
  return views;
}

function SdkMap({
  sdk,
  ref,
  start,
  zoom = 16,
  markers = [],
  circles = [],
  onIdle,
  ...shown
}: MapViewProps & { sdk: SdkViews }) {
  const [camera, setCamera] = useState<Move>({ ...start, zoom, duration: 0 });
  useImperativeHandle(ref, () => ({
    moveTo: (target, to = 16) => setCamera({ ...target, zoom: to, duration: 1000 }),
  }));
  return (
    <sdk.Map
      {...shown}
      camera={camera}
      onCameraIdle={({ nativeEvent: { longitude, latitude } }) => onIdle?.({ longitude, latitude })}
      style={{ flex: 1 }}
    >
      {circles.map((circle) => (
        <sdk.Circle key={`${circle.longitude} ${circle.latitude}`} {...circle} />
      ))}
      {markers.map(({ view, ...position }) => (
        <sdk.Marker key={`${position.longitude} ${position.latitude}`} {...position}>
          {view}
        </sdk.Marker>
      ))}
    </sdk.Map>
  );
}

/** A map that fills its place: the SDK's where the host carries it, otherwise a drawn one. */
export function MapView(props: MapViewProps) {
  const sdk = sdkViews();
  return sdk ? <SdkMap {...props} sdk={sdk} /> : <DrawnMap {...props} />;
}

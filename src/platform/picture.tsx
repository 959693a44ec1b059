import { Image } from 'expo-image';
import { Image as OwnImage, StyleSheet } from 'react-native';

export interface PictureProps {
  uri: string;
  headers?: Record<string, string>;
  fit: 'contain' | 'cover' | 'fill' | 'scale-down';
  priority: 'low' | 'normal' | 'high';
  /** Kept in memory too, not only on the disk. */
  keep: boolean;
  /** A picture is taken of what it stands in. */
  isTaken?: boolean;
  /** What screen readers say; a picture without it is decoration. */
  label?: string;
  onLoadStart: () => void;
  onLoad: (width: number, height: number) => void;
  onError: () => void;
}

const sizes = { contain: 'contain', cover: 'cover', fill: 'stretch', 'scale-down': 'center' } as const;

/** A picture of the web that fills its parent and is kept on the phone. */
export function Picture({ uri, headers, fit, keep, isTaken, label, onLoad, ...others }: PictureProps) {
  // Android keeps the other one's pictures in the graphics memory, out of which none can be drawn again.
  if (isTaken) {
    return (
      <OwnImage
        source={{ uri, headers }}
        resizeMode={sizes[fit]}
        fadeDuration={0}
        onLoadStart={others.onLoadStart}
        onLoad={({ nativeEvent: { source } }) => onLoad(source.width, source.height)}
        onError={others.onError}
        style={StyleSheet.absoluteFill}
      />
    );
  }
  return (
    <Image
      {...others}
      source={{ uri, headers }}
      recyclingKey={uri}
      contentFit={fit}
      cachePolicy={keep ? 'memory-disk' : 'disk'}
      accessible={!!label}
      accessibilityLabel={label}
      onLoad={({ source }) => onLoad(source.width, source.height)}
      style={StyleSheet.absoluteFill}
    />
  );
}

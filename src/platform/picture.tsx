import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';

export interface PictureProps {
  uri: string;
  headers?: Record<string, string>;
  fit: 'contain' | 'cover' | 'fill' | 'scale-down';
  priority: 'low' | 'normal' | 'high';
  /** Kept in memory too, not only on the disk. */
  keep: boolean;
  /** What screen readers say; a picture without it is decoration. */
  label?: string;
  onLoadStart: () => void;
  onLoad: (width: number, height: number) => void;
  onError: () => void;
}

/** A picture of the web that fills its parent and is kept on the phone. */
export function Picture({ uri, headers, fit, keep, label, onLoad, ...others }: PictureProps) {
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

import { useState } from 'react';
import { ActivityIndicator, Image, StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { theme } from '@/kit/theme';
import { TransformView } from './TransformView';

export interface ZoomPictureProps {
  uri: string;
  label: string;
  width: number;
  height: number;
  onTap: () => void;
  /** A long press, or the right button of a mouse. */
  onHold: () => void;
  onZoom: (zoomed: boolean) => void;
}

/** A picture that two fingers or a double tap enlarge. */
export function ZoomPicture({ uri, label, width, height, onTap, onHold, onZoom }: ZoomPictureProps) {
  const [status, setStatus] = useState<'loading' | 'shown' | 'failed'>('loading');
  return (
    <TransformView style={{ width, height }} onTap={onTap} onHold={onHold} onZoom={onZoom}>
      {uri !== '' && (
        <Image
          source={{ uri }}
          resizeMode="contain"
          accessibilityLabel={label}
          style={{ width, height }}
          onLoad={() => setStatus('shown')}
          onError={() => setStatus('failed')}
        />
      )}
      {status !== 'shown' && (
        <View style={[styles.middle, { width, height }]} pointerEvents="none">
          {status === 'loading' && uri !== '' ? (
            <ActivityIndicator size="large" color={theme.primaryColor} />
          ) : (
            <Icon icon="pic-line" size={72} color={theme.textHint} />
          )}
        </View>
      )}
    </TransformView>
  );
}

const styles = StyleSheet.create({
  middle: { position: 'absolute', top: 0, left: 0, alignItems: 'center', justifyContent: 'center' },
});

import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { whenLoaded } from '@/core/flow/whenLoaded';
import { theme } from '@/kit/theme';
import Svg, { Path } from '@/platform/svg';
import { drawQr, type QrDrawing } from './qrSquares';

export interface QrCodeProps {
  /** The text that a scanner reads. */
  value: string;
  size?: number;
  /** Runs once the code stands there. */
  onDrawn?: () => void;
}

const BORDER = 1;

/** A text as a QR code. On a bad network it appears as soon as its encoder has come. */
export function QrCode({ value, size = 100, onDrawn }: QrCodeProps) {
  const [code, setCode] = useState<QrDrawing>();

  useEffect(() => whenLoaded(() => drawQr(value), setCode), [value]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for each code
  useEffect(() => {
    if (code) onDrawn?.();
  }, [code]);

  const side = (code?.side ?? 0) + 2 * BORDER;
  return (
    <View role="img" aria-label="二维码" style={{ width: size, height: size, backgroundColor: theme.cardColor }}>
      {code ? (
        <Svg width={size} height={size} viewBox={`${-BORDER} ${-BORDER} ${side} ${side}`}>
          <Path d={code.path} fill={theme.textColor} />
        </Svg>
      ) : null}
    </View>
  );
}

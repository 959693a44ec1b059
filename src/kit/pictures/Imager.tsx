import { useState } from 'react';
import {
  Image,
  type ImageSourcePropType,
  type StyleProp,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { sheetOnUse, theme } from '@/kit/theme';
import { Picture, type PictureProps } from '@/platform/picture';

export interface PictureSource {
  uri?: string;
}

/** What a finished load reports: the picture's own size. */
export interface PictureLoad {
  nativeEvent: { width: number; height: number };
}

export interface ImagerProps extends Omit<ViewProps, 'style'> {
  source?: PictureSource;
  defaultImage?: ImageSourcePropType;
  errImage?: ImageSourcePropType;
  resizeMode?: keyof typeof fits;
  headers?: Record<string, string>;
  priority?: PictureProps['priority'];
  cache?: 'immutable' | 'web' | 'cacheOnly';
  isTaken?: boolean;
  style?: StyleProp<ViewStyle>;
  onLoadStart?: () => void;
  onLoad?: (event: PictureLoad) => void;
  onError?: () => void;
  onLoadEnd?: () => void;
}

const fits = { contain: 'contain', cover: 'cover', stretch: 'fill', center: 'scale-down' } as const;
const Status = { NoDown: 1, isDownLoading: 2, DownSuccess: 3, DownFail: 4 } as const;

interface BlankProps {
  own?: ImageSourcePropType;
  icon?: IconName;
  size: number;
}

/** What stands in for a picture that is not there. */
function Blank({ own, icon, size }: BlankProps) {
  if (own) return <Image source={own} resizeMode="contain" style={StyleSheet.absoluteFill} />;
  return (
    <View style={[StyleSheet.absoluteFill, styles.blank]}>
      {icon ? <Icon icon={icon} size={size} color={theme.textDisabled} /> : null}
    </View>
  );
}

function ImagerView(props: ImagerProps) {
  const {
    source,
    defaultImage,
    errImage,
    resizeMode = 'contain',
    headers,
    priority = 'normal',
    cache,
    isTaken,
    ...rest
  } = props;
  const { style, onLoadStart, onLoad, onError, onLoadEnd, ...others } = rest;
  const uri = source?.uri ?? '';
  // The status belongs to one address: rows of lists are used again for other pictures.
  const [load, setLoad] = useState<{ uri: string; status: number }>({ uri, status: Status.NoDown });
  const status = load.uri === uri ? load.status : Status.NoDown;
  const fromWeb = /^https?:/.test(uri);
  const width = StyleSheet.flatten(style)?.width;
  const size = typeof width === 'number' ? Math.min(width * 0.4, 40) : 28;

  return (
    <View {...others} style={[styles.box, style]}>
      {status === Status.NoDown ? (
        <Blank own={defaultImage} icon={fromWeb ? undefined : 'picture'} size={size} />
      ) : null}
      {fromWeb && status !== Status.DownFail ? (
        <Picture
          uri={uri}
          headers={headers}
          fit={fits[resizeMode] ?? 'contain'}
          priority={priority}
          keep={cache !== 'web'}
          isTaken={isTaken}
          label={others['aria-label'] ?? others.accessibilityLabel}
          onLoadStart={() => onLoadStart?.()}
          onLoad={(width, height) => {
            setLoad({ uri, status: Status.DownSuccess });
            onLoad?.({ nativeEvent: { width, height } });
            onLoadEnd?.();
          }}
          onError={() => {
            setLoad({ uri, status: Status.DownFail });
            onError?.();
            onLoadEnd?.();
          }}
        />
      ) : null}
      {status === Status.DownFail ? <Blank own={errImage} icon="picture_off" size={size} /> : null}
    </View>
  );
}

/** A picture of the server: a calm ground until it is there, a mark when it cannot be had. */
export const Imager = Object.assign(ImagerView, {
  Status,
  priority: { low: 'low', normal: 'normal', high: 'high' },
  resizeMode: { contain: 'contain', cover: 'cover', stretch: 'stretch', center: 'center' },
  cache: { immutable: 'immutable', web: 'web', cacheOnly: 'cacheOnly' },
} as const);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    box: { overflow: 'hidden' },
    blank: { alignItems: 'center', justifyContent: 'center', backgroundColor: theme.fieldColor },
  }),
);

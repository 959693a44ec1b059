import { useMemo, useState } from 'react';
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { wholesale } from '@/core/context/wholesale';
import { theme } from '@/kit/theme';
import { WebFrame } from '@/platform/webFrame';
import { DecorateService } from '@/services/site/decorate';
import { showAlbum } from './album';
import { MEASURE, toPage } from './htmlPage';

export interface HtmlProps {
  /** A piece of rich text, or the address of a page. */
  type?: 'html' | 'url';
  source?: string | null;
  /** False: a tap on a picture does nothing. */
  imgScalable?: boolean;
  style?: StyleProp<ViewStyle>;
}

type Message =
  { type: 'getheight'; height?: number; imgArray?: { uri: string }[] } | { type: 'onclick'; currentImg?: string };

const read = (text: string): Message | null => {
  try {
    return JSON.parse(text) as Message | null;
  } catch {
    return null;
  }
};

/** Rich text of the server, as high as its content; links to pages of the app open those. */
export function Html({ type = 'html', source, imgScalable = true, style }: HtmlProps) {
  const text = source ?? '';
  const [content, setContent] = useState({ height: 0, pictures: [] as string[], isKnown: false });
  const page = useMemo(() => (type === 'html' ? toPage(text) : undefined), [type, text]);

  const hear = (message: Message | null, isPressed: boolean) => {
    if (message?.type === 'getheight') {
      const { height = 0, imgArray = [] } = message;
      const isSeen = height > 0 || imgArray.length > 0;
      const seen = isSeen && { height, pictures: imgArray.map(({ uri }) => uri) };
      setContent((now) => ({ ...now, ...seen, isKnown: true }));
    } else if (
      message?.type === 'onclick' &&
      isPressed &&
      message.currentImg &&
      imgScalable &&
      content.pictures.length
    ) {
      const { ProprietorWaterMark: waterMark } = wholesale.coreConfig;
      showAlbum(content.pictures, Math.max(0, content.pictures.indexOf(message.currentImg)), { waterMark });
    }
  };

  return (
    <View style={[{ height: content.height ? content.height + 15 : 40 }, style]}>
      {text ? (
        <WebFrame
          html={page}
          uri={text}
          script={MEASURE}
          onMessage={(message, isPressed) => hear(read(message), isPressed)}
          mayLoad={DecorateService.linkUrl}
        />
      ) : null}
      {text && !content.isKnown ? (
        <View style={styles.loading}>
          <ActivityIndicator size="small" color={theme.primaryColor} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  loading: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.cardColor,
  },
});

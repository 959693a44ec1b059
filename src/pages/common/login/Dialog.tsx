import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { theme } from '@/kit/theme';

interface Props {
  title: string;
  /** The user leaves it by the back key or a tap outside. */
  onCloseRequest?: () => void;
  children?: ReactNode;
}

export function Dialog({ title, onCloseRequest, children }: Props) {
  return (
    <Overlay.View overlayOpacity={0.5} onCloseRequest={onCloseRequest}>
      <View role="dialog" aria-modal aria-label={title} style={styles.box}>
        <Label size="lg" bold align="center" role="heading" style={styles.title} text={title} />
        {children}
      </View>
    </Overlay.View>
  );
}

const styles = StyleSheet.create({
  box: {
    width: '86%',
    maxWidth: 360,
    maxHeight: '80%',
    padding: 20,
    borderRadius: 14,
    backgroundColor: theme.cardColor,
    boxShadow: theme.floatShadow,
  },
  title: { marginBottom: 18 },
});

import { type ReactNode, useRef } from 'react';
import { type DimensionValue, ScrollView, StyleSheet, Text, View } from 'react-native';
import { footerInset } from '@/core/utils/device';
import { Button } from '../kit/Button';
import { Overlay, type OverlayHandle } from '../kit/Overlay';
import { Touch } from '../kit/Touch';
import { overlayStyles } from '../overlayStyles';
import { pageStyles } from '../pageStyles';

type Close = () => void;

export interface SheetButton {
  text: string;
  /** The one that does what the sheet is for. */
  main?: boolean;
  /** Closes the sheet itself when it is time; a button without it only closes. */
  press?: (close: Close) => void;
}

export interface SheetOptions {
  title: string;
  render: (close: Close) => ReactNode;
  buttons?: SheetButton[];
  /** Something else than buttons at the foot. */
  footer?: (close: Close) => ReactNode;
  /**
   * The sheet's height, such as "70%". The body then fills the room, as a list of its own must. Without it the sheet is
   * as high as its body, which scrolls when the screen is too low.
   */
  height?: DimensionValue;
  /** Only the app closes it. */
  modal?: boolean;
  /** Runs once the sheet has gone, whichever way. */
  closed?: () => void;
}

function Sheet({ title, render, buttons, footer, height, modal, closed }: SheetOptions) {
  const sheet = useRef<OverlayHandle>(null);
  const close = () => sheet.current?.close();
  const inset = footerInset();
  const hasFoot = footer !== undefined || !!buttons?.length;
  return (
    <Overlay.PullView ref={sheet} modal={modal} onDisappearCompleted={closed} style={{ height }}>
      <View style={overlayStyles.titleCont}>
        <Text role="heading" numberOfLines={1} style={overlayStyles.title}>
          {title}
        </Text>
        <Touch onPress={close} aria-label="关闭">
          <Text style={overlayStyles.close}>×</Text>
        </Touch>
      </View>
      {height === undefined ? (
        <ScrollView style={styles.body} keyboardShouldPersistTaps="handled">
          {render(close)}
        </ScrollView>
      ) : (
        <View style={pageStyles.flex1}>{render(close)}</View>
      )}
      {footer?.(close)}
      {buttons?.length ? (
        <View style={[overlayStyles.footer, { paddingBottom: 10 + inset }]}>
          {buttons.map(({ text, main, press = (end) => end() }) => (
            <Button
              key={text}
              size="lg"
              type={main ? 'primary' : 'defgray'}
              title={text}
              onPress={() => press(close)}
              style={overlayStyles.footerBtn}
            />
          ))}
        </View>
      ) : null}
      {hasFoot ? null : <View style={{ height: inset }} />}
    </Overlay.PullView>
  );
}

/** A sheet from the bottom with a title and a "×". The result closes it. */
export function openSheet(options: SheetOptions): Close {
  const key = Overlay.show(<Sheet {...options} />);
  return () => Overlay.hide(key);
}

const styles = StyleSheet.create({ body: { flexGrow: 0, flexShrink: 1 } });

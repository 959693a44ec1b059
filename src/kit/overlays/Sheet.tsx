import { type ReactNode, useRef, useState } from 'react';
import { type DimensionValue, StyleSheet, View } from 'react-native';
import { followWrite } from '@/core/flow/write';
import { Button } from '@/kit/Button';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { ScrollView } from '@/platform/scroll';
import { askToDrop } from './ask';
import { useTitleId } from './layers';
import { Overlay, type OverlayHandle } from './Overlay';
import { overlayStyles } from './overlayStyles';

type Close = () => void;

export interface SheetButton {
  text: string;
  /** The one that does what the sheet is for. */
  main?: boolean;
  disabled?: boolean;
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
  /** Whether something was typed that is not saved. Then the user is asked before the sheet closes without a button. */
  isUnsent?: () => boolean;
  /** Runs as soon as the sheet begins to close. */
  closing?: () => void;
  /** Runs once the sheet has gone, whichever way. */
  closed?: () => void;
}

interface FrameProps extends Pick<SheetOptions, 'title' | 'buttons' | 'height'> {
  close: Close;
  /** What the "×" does instead. */
  leave?: Close;
  /** Hears of the write that a button begins. */
  sending?: (isSending: boolean) => void;
  footer?: ReactNode;
  children: ReactNode;
}

/** A sheet's title, with the way to close it. */
export const SheetHead = ({ title, close }: { title: string; close: Close }) => (
  <View style={overlayStyles.titleCont}>
    <Label id={useTitleId()} role="heading" size="lg" bold align="center" style={overlayStyles.title} text={title} />
    <Touch onPress={close} aria-label="关闭" style={overlayStyles.close}>
      <Icon icon="icon_close" size={22} color={theme.textHint} />
    </Touch>
  </View>
);

/** While the write that its press began is under way, it says so and can't be pressed. */
function FootButton({
  text,
  main,
  disabled,
  press = (end) => end(),
  close,
  sending,
}: SheetButton & Required<Pick<FrameProps, 'close' | 'sending'>>) {
  const [isSending, setSending] = useState(false);
  const follow = (now: boolean) => {
    setSending(now);
    sending(now);
  };
  return (
    <Button
      size="lg"
      type={main ? 'primary' : 'defgray'}
      title={isSending ? '提交中…' : text}
      disabled={disabled || isSending}
      onPress={() => followWrite(() => press(close), follow)}
      style={overlayStyles.footerBtn}
    />
  );
}

/** What a sheet shows: its title with the "×", the body, the foot. */
export function SheetFrame({ title, buttons, footer, height, close, leave = close, sending, children }: FrameProps) {
  const [isSending, setSending] = useState(false);
  const follow = (now: boolean) => {
    setSending(now);
    sending?.(now);
  };
  // While it is sent, nothing can be changed.
  const pointerEvents = isSending ? 'none' : 'auto';
  return (
    <>
      <SheetHead title={title} close={leave} />
      {height === undefined ? (
        <ScrollView style={styles.body} keyboardShouldPersistTaps="handled">
          <View pointerEvents={pointerEvents}>{children}</View>
        </ScrollView>
      ) : (
        <View style={pageStyles.flex1} pointerEvents={pointerEvents}>
          {children}
        </View>
      )}
      {footer}
      {buttons?.length ? (
        <View style={overlayStyles.footer}>
          {buttons.map((button) => (
            <FootButton key={button.text} {...button} close={close} sending={follow} />
          ))}
        </View>
      ) : null}
    </>
  );
}

export function Sheet({ render, footer, modal, isUnsent, closing, closed, ...frame }: SheetOptions) {
  const sheet = useRef<OverlayHandle>(null);
  /** While a write is running, closing the sheet loses nothing. After a refusal it does. */
  const isSending = useRef(false);
  const sending = (now: boolean) => {
    isSending.current = now;
  };
  const close = () => sheet.current?.close();
  const leave = isUnsent && (() => (isUnsent() && !isSending.current ? askToDrop(close) : close()));
  return (
    <Overlay.PullView
      ref={sheet}
      modal={modal}
      onCloseRequest={leave}
      onDisappear={closing}
      onDisappearCompleted={closed}
      style={{ height: frame.height }}
    >
      <SheetFrame {...frame} close={close} leave={leave} sending={sending} footer={footer?.(close)}>
        {render(close)}
      </SheetFrame>
    </Overlay.PullView>
  );
}

/** A sheet from the bottom with a title and a "×". The returned function closes it. */
export function openSheet(options: SheetOptions): Close {
  const key = Overlay.show(<Sheet {...options} />);
  return () => Overlay.hide(key);
}

const styles = StyleSheet.create({ body: { flexGrow: 0, flexShrink: 1 } });

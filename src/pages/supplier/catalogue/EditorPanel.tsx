import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { leaveFields } from '@/kit/fields/leave';
import { askToDrop } from '@/kit/overlays/ask';
import { Incoming } from '@/kit/overlays/Incoming';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';

interface PanelOptions<T> {
  title: string;
  /** A copy: what is changed in the panel counts once it is confirmed. */
  value: T;
  render: (value: T, change: (value: T) => void) => ReactNode;
  /** What is wrong with it; the panel then stays open. */
  fault?: (value: T) => string;
  save: (value: T) => void;
}

function Panel<T>({ title, value: first, render, fault, save }: PanelOptions<T>) {
  const sheet = useRef<OverlayHandle>(null);
  const [value, setValue] = useState(first);
  const latest = useRef(first);
  const change = (next: T) => {
    latest.current = next;
    setValue(next);
  };
  const close = () => sheet.current?.close();
  const leave = () => {
    // The back key comes while a number is still being typed.
    leaveFields();
    if (latest.current === first) close();
    else askToDrop(close);
  };
  const confirm = () => {
    const wrong = fault?.(value);
    if (wrong) return Toast.message(wrong);
    close();
    save(value);
  };
  return (
    <Overlay.PullView ref={sheet} side="right" style={styles.panel} onCloseRequest={leave}>
      <SheetFrame
        title={title}
        height="100%"
        close={close}
        leave={leave}
        buttons={[{ text: '确定', main: true, press: confirm }]}
      >
        <Incoming>{render(value, change)}</Incoming>
      </SheetFrame>
    </Overlay.PullView>
  );
}

/** One aspect of a product, edited in a panel over the form. */
export const openPanel = <T,>(options: PanelOptions<T>): void => void Overlay.show(<Panel {...options} />);

const styles = StyleSheet.create({ panel: { width: '100%' } });

import { type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Overlay } from '@/kit/overlays/Overlay';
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

function Panel<T>({ title, value: first, render, fault, save, close }: PanelOptions<T> & { close: () => void }) {
  const [value, setValue] = useState(first);
  const confirm = () => {
    const wrong = fault?.(value);
    if (wrong) return Toast.message(wrong);
    close();
    save(value);
  };
  return (
    <SheetFrame title={title} height="100%" close={close} buttons={[{ text: '确定', main: true, press: confirm }]}>
      {render(value, setValue)}
    </SheetFrame>
  );
}

/** One aspect of a product, edited in a panel over the form. */
export function openPanel<T>(options: PanelOptions<T>): void {
  const key = Overlay.show(
    <Overlay.PullView side="right" style={styles.panel}>
      <Panel {...options} close={() => Overlay.hide(key)} />
    </Overlay.PullView>,
  );
}

const styles = StyleSheet.create({ panel: { width: '100%' } });

import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Vibration, View } from 'react-native';
import { TitleBar } from '@/kit/bars/TitleBar';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ask } from '@/kit/overlays/ask';
import { Overlay } from '@/kit/overlays/Overlay';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { onDeviceScan } from '@/platform/deviceScan';
import { type CodeType, ScannerView } from '@/platform/scanner';
import { NoCamera } from './NoCamera';
import { ScanFrame } from './ScanFrame';

const barcodes: readonly CodeType[] = ['upc_e', 'ean8', 'ean13', 'itf14', 'code39', 'code93', 'code128', 'datamatrix'];
const allCodes: readonly CodeType[] = [...barcodes, 'pdf417', 'qr'];

export interface ScannerProps {
  /** May be called more than once: scanners built into phones go on while this one is open. */
  onScanCallback?: (code: string) => void;
  onLeftPress?: () => void;
  /** Runs before the camera's code is handed over; who opened the scanner closes it. */
  onRead?: () => void;
}

/** Reads one bar code or QR code with the camera, in a panel or as a page. */
export function Scanner({ onScanCallback, onLeftPress, onRead }: ScannerProps) {
  const [show, setShow] = useState(true);
  const [isBarcode, setBarcode] = useState(false);
  const [openFlash, setFlash] = useState(false);
  const [hasCamera, setCamera] = useState(true);
  // Several codes may arrive before the next drawing.
  const armed = useRef(true);
  const callback = useRef(onScanCallback);
  callback.current = onScanCallback;
  useEffect(() => onDeviceScan((code) => callback.current?.(code)), []);

  const arm = (on: boolean) => {
    armed.current = on;
    setShow(on);
  };
  const barcodeReceived = ({ data }: { data: string }) => {
    if (!armed.current) return;
    arm(false);
    if (data) {
      Vibration.vibrate(500);
      onRead?.();
      onScanCallback?.(data);
      return;
    }
    const again = { text: '确定', main: true, press: () => arm(true) };
    ask({ title: '提示', text: '扫描失败，请将手机对准二维码重新尝试', buttons: [again] });
  };

  const types = isBarcode ? barcodes : allCodes;
  return (
    <View style={styles.page}>
      <TitleBar title="扫码" pressLeft={onLeftPress} />
      <View style={styles.body}>
        <ScannerView types={types} torch={openFlash} onRead={barcodeReceived} onCamera={setCamera} />
        {hasCamera ? (
          <ScanFrame moving={show} hint={`将${isBarcode ? '条码' : '二维码/条码'}放入框内，即可自动扫描`}>
            <Touch style={styles.button} onPress={() => setBarcode(!isBarcode)}>
              <Icon icon="conversion" size={26} color={theme.textInverse} />
              <Label type="white" size="sm" text={isBarcode ? '二维码/条码' : '仅扫描条码'} />
            </Touch>
            <Touch style={styles.button} onPress={() => setFlash(!openFlash)}>
              <Icon icon="tips" size={26} color={openFlash ? LIT : theme.textInverse} />
              <Label type="white" size="sm" text={openFlash ? '点击关闭' : '轻触点亮'} />
            </Touch>
          </ScanFrame>
        ) : (
          <NoCamera types={types} onCode={(data) => barcodeReceived({ data })} />
        )}
      </View>
    </View>
  );
}

/** Lets the user scan one code in a panel over the page. */
export function openScanner(done: (code: string) => void): void {
  let waits = true;
  const close = () => Overlay.hide(key);
  const onScanCallback = (code: string) => {
    // A scanner built into the phone may tell a code twice.
    if (!waits) return;
    waits = false;
    close();
    done(code);
  };
  const key = Overlay.show(
    <Overlay.PullView side="right" name="扫码" style={styles.panel}>
      <Scanner onScanCallback={onScanCallback} onLeftPress={close} />
    </Overlay.PullView>,
  );
}

/** A green that is seen on the dark ground. */
const LIT = '#5BD68C';

const styles = sheetOnUse(() =>
  StyleSheet.create({
    page: { flex: 1 },
    panel: { width: '100%' },
    body: { flex: 1, overflow: 'hidden', backgroundColor: theme.overlayColor },
    button: { minWidth: 110, alignItems: 'center', gap: 8, padding: 10 },
  }),
);

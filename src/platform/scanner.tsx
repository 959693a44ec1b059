import { type BarcodeType, CameraView } from 'expo-camera';
import { useEffect, useRef, useState } from 'react';
import { AppState, StyleSheet } from 'react-native';
import { requestPermission } from './asking';
import { checkPermission, openSettings } from './permissions';

export type CodeType = BarcodeType;

export interface ScannerViewProps {
  types: readonly CodeType[];
  torch: boolean;
  onRead: (code: { data: string }) => void;
  /** Whether there is a camera that may be used; told again when that changes. */
  onCamera: (usable: boolean) => void;
}

/** The back camera, reading codes. It asks for the camera itself. */
export function ScannerView({ types, torch, onRead, onCamera }: ScannerViewProps) {
  const [allowed, setAllowed] = useState(false);
  const heard = useRef(onCamera);
  heard.current = onCamera;
  useEffect(() => {
    let here = true;
    const look = async (ask: boolean) => {
      const state = await (ask ? requestPermission : checkPermission)('camera');
      if (!here) return;
      setAllowed(state === 'granted');
      heard.current(state === 'granted');
    };
    void look(true);
    // The user may come back from the system's settings.
    const watch = AppState.addEventListener('change', (state) => state === 'active' && look(false));
    return () => {
      here = false;
      watch.remove();
    };
  }, []);
  if (!allowed) return null;
  return (
    <CameraView
      facing="back"
      enableTorch={torch}
      barcodeScannerSettings={{ barcodeTypes: [...types] }}
      onBarcodeScanned={onRead}
      onMountError={() => heard.current(false)}
      style={StyleSheet.absoluteFill}
    />
  );
}

interface Help {
  title: string;
  /** The code, if this way leads to one; empty when none was found. */
  run: (types: readonly CodeType[]) => Promise<string | undefined>;
}

/** What else there is for someone whose camera can't be used. */
export const withoutCamera: Help = {
  title: '去设置开启权限',
  run: async () => void (await openSettings()),
};

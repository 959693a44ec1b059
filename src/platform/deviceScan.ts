import { DeviceEventEmitter } from 'react-native';

/** Hears the codes that a scanner built into the phone reads; the returned function ends it. */
export function onDeviceScan(heard: (code: string) => void): () => void {
  const watch = DeviceEventEmitter.addListener('Scan_Result', (scan: { barCode: string }) => heard(scan.barCode));
  return () => watch.remove();
}

import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import type NativeWebView from 'react-native-webview';
import { whenLoaded } from '@/core/flow/whenLoaded';
import { WebView } from '@/platform/webView';
import { index } from './script';

export interface ChartFrameHandle {
  /** Runs a script that finds the chart under the name `chart`. */
  run(script: string): void;
}

export interface ChartFrameProps {
  ref: Ref<ChartFrameHandle>;
  /** The chart can take scripts from now on. */
  onReady: () => void;
  onMessage: (message: string) => void;
}

export function ChartFrame({ ref, onReady, onMessage }: ChartFrameProps) {
  const view = useRef<NativeWebView>(null);
  const [html, setHtml] = useState('');
  useImperativeHandle(ref, () => ({ run: (script) => view.current?.injectJavaScript(`${script};true;`) }), []);
  useEffect(
    () =>
      whenLoaded(
        () => import('@/assets/chartLibrary'),
        (library) => setHtml(index(library.default)),
      ),
    [],
  );
  if (!html) return null;
  return (
    <WebView
      ref={view}
      source={{ html, baseUrl: '' }}
      originWhitelist={['*']}
      javaScriptEnabled
      scrollEnabled={false}
      androidLayerType="hardware"
      style={styles.view}
      onLoadEnd={onReady}
      onMessage={(event) => onMessage(event.nativeEvent.data)}
    />
  );
}

const styles = StyleSheet.create({ view: { flex: 1, backgroundColor: 'transparent' } });

import { useEffect, useRef, useState, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { enterLayer, focusedElement, keepFocusIn, onEscape } from '@/kit/fields/focus';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Guard } from '@/kit/onDemand';
import { onBackKey } from '@/platform/back';
import { allLayers, type Layer, LayerKey, requestClose, topLayer, watchLayers } from './layers';
import { Sheet } from './Sheet';

/** Draws everything that lies above the pages. The app's root places it once, after the pages and beside them. */
export function OverlayHost() {
  const layers = useSyncExternalStore(watchLayers, allLayers, allLayers);
  const host = useRef<View>(null);
  const top = topLayer()?.key;
  const held = top !== undefined;

  useEffect(() => {
    keepFocusIn(host.current, held);
    if (!held) return;
    return onEscape(() => {
      const layer = topLayer();
      if (layer) requestClose(layer.key);
      return layer !== undefined;
    });
  }, [held]);

  return (
    <View ref={host} style={StyleSheet.absoluteFill} pointerEvents="box-none">
      {layers
        .filter((layer) => !layer.passive)
        .map((layer) => (
          <Blocking key={layer.key} layer={layer} isTop={layer.key === top} />
        ))}
      {layers
        .filter((layer) => layer.passive)
        .map((layer) => (
          <View key={layer.key} style={StyleSheet.absoluteFill} pointerEvents="none">
            <Guard standIn={() => null}>{layer.element}</Guard>
          </View>
        ))}
    </View>
  );
}

const broken = (again: () => void) => (
  <Sheet title="提示" render={() => <Placeholder state="failed" again={again} />} />
);

function Blocking({ layer, isTop }: { layer: Layer; isTop: boolean }) {
  const { key, leaving } = layer;
  const node = useRef<View>(null);
  // Read before the layer's own fields take the focus.
  const [before] = useState(focusedElement);

  useEffect(() => enterLayer(node.current, before), [before]);
  useEffect(() => {
    if (leaving) return;
    return onBackKey(() => {
      requestClose(key);
      return true;
    });
  }, [key, leaving]);

  return (
    <LayerKey value={key}>
      <View
        ref={node}
        style={StyleSheet.absoluteFill}
        pointerEvents={leaving ? 'none' : 'auto'}
        accessibilityViewIsModal={isTop}
        aria-hidden={leaving}
        tabIndex={-1}
        {...{ inert: !isTop }}
      >
        <Guard standIn={broken}>{layer.element}</Guard>
      </View>
    </LayerKey>
  );
}

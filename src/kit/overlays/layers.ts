import { createContext, type ReactElement, useContext } from 'react';
import { Keyboard, Platform } from 'react-native';

/** One element that lies above the pages. */
export interface Layer {
  key: number;
  element: ReactElement;
  /** A passive layer (a toast) takes no touches, no focus and no back key, and stays above the others. */
  passive: boolean;
  /** True while it moves out: the page below takes touches again. */
  leaving: boolean;
}

/** What an element of the Overlay family does when it is asked to go. */
export interface LayerActions {
  /** Moves out, then calls `removeLayer`. */
  close(): void;
  /** The user's wish to leave: back key, Escape or a press outside. */
  request(): void;
}

let layers: readonly Layer[] = [];
let lastKey = 0;
const actions = new Map<number, LayerActions>();
const watchers = new Set<() => void>();

function set(next: readonly Layer[]): void {
  layers = next;
  for (const watcher of [...watchers]) watcher();
}

export const allLayers = (): readonly Layer[] => layers;

export function watchLayers(watcher: () => void): () => void {
  watchers.add(watcher);
  return () => watchers.delete(watcher);
}

export function showLayer(element: ReactElement, passive = false): number {
  // A phone would spend the first press in a list on the keyboard of the page beneath. A browser moves the focus itself.
  if (!passive && Platform.OS !== 'web') Keyboard.dismiss();
  lastKey += 1;
  set([...layers, { key: lastKey, element, passive, leaving: false }]);
  return lastKey;
}

export function updateLayer(key: number, element: ReactElement): void {
  set(layers.map((layer) => (layer.key === key ? { ...layer, element } : layer)));
}

/** Closes a layer; a key that has gone already does no harm. */
export function hideLayer(key: number | null | undefined): void {
  const own = actions.get(key ?? 0);
  if (own) own.close();
  else removeLayer(key ?? 0);
}

/** Closes everything that takes touches. */
export function hideLayers(): void {
  for (const { key, passive } of layers) if (!passive) hideLayer(key);
}

export function leaveLayer(key: number): void {
  set(layers.map((layer) => (layer.key === key ? { ...layer, leaving: true } : layer)));
}

export function removeLayer(key: number): void {
  if (layers.some((layer) => layer.key === key)) set(layers.filter((layer) => layer.key !== key));
}

export function setLayerActions(key: number, own: LayerActions): () => void {
  actions.set(key, own);
  return () => actions.delete(key);
}

export function requestClose(key: number): void {
  const own = actions.get(key);
  if (own) own.request();
  else removeLayer(key);
}

/** The user goes elsewhere, as by a notification: all are asked to go, as by the back key. */
export function leaveLayers(): void {
  for (const { key, passive } of [...layers].reverse()) if (!passive) requestClose(key);
}

/** The layer that has the user's attention. */
export const topLayer = (): Layer | undefined => layers.filter((layer) => !layer.passive && !layer.leaving).at(-1);

export const LayerKey = createContext(0);

/** The id of the heading that gives a layer its name. */
export const useTitleId = (): string => `layer${useContext(LayerKey)}`;

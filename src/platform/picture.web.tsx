import { useEffect, useRef } from 'react';
import type { PictureProps } from './picture';

/** The browser keeps pictures by itself, and loads those far from the screen late. */
export function Picture({ uri, fit, priority, label = '', onLoadStart, onLoad, onError }: PictureProps) {
  const start = useRef(onLoadStart);
  start.current = onLoadStart;
  // biome-ignore lint/correctness/useExhaustiveDependencies: every address is a load of its own
  useEffect(() => start.current(), [uri]);
  return (
    <img
      key={uri}
      src={uri}
      alt={label}
      loading={priority === 'high' ? 'eager' : 'lazy'}
      decoding="async"
      draggable={false}
      onLoad={({ currentTarget }) => {
        currentTarget.style.clipPath = '';
        onLoad(currentTarget.naturalWidth, currentTarget.naturalHeight);
      }}
      onError={onError}
      // Until it is there, Safari 16 draws a thin frame around it.
      style={{ position: 'absolute', inset: 0, width: '100%', height: '100%', objectFit: fit, clipPath: 'inset(2px)' }}
    />
  );
}

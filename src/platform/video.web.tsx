import { useEffect, useImperativeHandle, useRef } from 'react';
import type { VideoProps } from './video';

export function Video({ ref, uri, paused, repeat = false, resizeMode = 'contain', ...events }: VideoProps) {
  const element = useRef<HTMLVideoElement>(null);
  const refused = useRef(events.onRefused);
  refused.current = events.onRefused;
  useImperativeHandle(
    ref,
    () => ({
      seek(seconds) {
        if (element.current) element.current.currentTime = seconds;
      },
    }),
    [],
  );
  // A changed address stops what was playing, so the wish to play is told again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => {
    if (paused) element.current?.pause();
    else
      element.current?.play().catch((error: DOMException) => {
        if (error.name === 'NotAllowedError') refused.current?.();
      });
  }, [paused, uri]);
  return (
    <video
      ref={element}
      src={uri}
      loop={repeat}
      playsInline
      preload="metadata"
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: resizeMode }}
      onLoadedMetadata={(event) => events.onLoad?.(event.currentTarget.duration)}
      onTimeUpdate={(event) => events.onProgress?.(event.currentTarget.currentTime)}
      onEnded={() => events.onEnd?.()}
    />
  );
}

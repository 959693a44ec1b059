import { useVideoPlayer, VideoView } from 'expo-video';
import { type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';

export interface VideoHandle {
  /** Goes to a time in seconds. */
  seek(seconds: number): void;
}

export interface VideoProps {
  ref?: Ref<VideoHandle>;
  uri: string;
  paused: boolean;
  repeat?: boolean;
  resizeMode?: 'contain' | 'cover';
  /** The length is known. */
  onLoad?: (duration: number) => void;
  onProgress?: (seconds: number) => void;
  onEnd?: () => void;
  /** The platform does not let the video start by itself. */
  onRefused?: () => void;
}

/** A bare video picture that fills its place; it stops when it goes. */
export function Video({ ref, uri, paused, repeat = false, resizeMode = 'contain', ...events }: VideoProps) {
  const calls = useRef(events);
  calls.current = events;
  const player = useVideoPlayer(uri, (made) => {
    made.timeUpdateEventInterval = 0.25;
  });
  useImperativeHandle(
    ref,
    () => ({
      seek(seconds) {
        player.currentTime = seconds;
      },
    }),
    [player],
  );
  useEffect(() => {
    player.loop = repeat;
    if (paused) player.pause();
    else player.play();
  }, [player, paused, repeat]);
  useEffect(() => {
    const heard = [
      player.addListener('sourceLoad', ({ duration }) => calls.current.onLoad?.(duration)),
      player.addListener('timeUpdate', ({ currentTime }) => calls.current.onProgress?.(currentTime)),
      player.addListener('playToEnd', () => calls.current.onEnd?.()),
    ];
    return () => {
      for (const one of heard) one.remove();
    };
  }, [player]);
  return <VideoView player={player} nativeControls={false} contentFit={resizeMode} style={StyleSheet.absoluteFill} />;
}

import { useIsFocused } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { type GestureResponderEvent, Image, Pressable, StyleSheet, View } from 'react-native';
import { FontIcon } from '@/kit/FontIcon';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { Video, type VideoHandle } from '@/platform/video';

export interface CustomVideoProps {
  videoUrl: string;
  /** Picture before the first play and after the end. */
  defaultPic?: string;
  resizeMode?: 'contain' | 'cover';
  videoWidth: number;
  videoHeight: number;
  isAutoPlay?: boolean;
  isRepeat?: boolean;
}

/** 75.8 seconds read 00:01:15; hours are counted as minutes. */
export function timeText(seconds: number): string {
  const whole = Math.floor(seconds);
  return ['00', Math.floor(whole / 60), whole % 60].map((part) => String(part).padStart(2, '0')).join(':');
}

interface SeekBarProps {
  duration: number;
  current: number;
  onSeek: (seconds: number) => void;
}

function SeekBar({ duration, current, onSeek }: SeekBarProps) {
  const [width, setWidth] = useState(0);
  const [dragged, setDragged] = useState<number | null>(null);
  const time = dragged ?? current;
  const share = duration > 0 ? Math.min(time / duration, 1) : 0;
  const timeAt = (event: GestureResponderEvent) =>
    width ? Math.min(Math.max(event.nativeEvent.locationX / width, 0), 1) * duration : 0;
  return (
    <View
      accessible
      role="slider"
      aria-label="播放进度"
      aria-valuemin={0}
      aria-valuemax={Math.floor(duration)}
      aria-valuenow={Math.floor(time)}
      aria-valuetext={timeText(time)}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => {
        const step = nativeEvent.actionName === 'increment' ? 5 : -5;
        onSeek(Math.min(Math.max(current + step, 0), duration));
      }}
      pointerEvents="box-only"
      style={styles.seek}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      onStartShouldSetResponder={() => duration > 0}
      onResponderTerminationRequest={() => false}
      onResponderGrant={(event) => setDragged(timeAt(event))}
      onResponderMove={(event) => setDragged(timeAt(event))}
      onResponderRelease={(event) => {
        setDragged(null);
        onSeek(timeAt(event));
      }}
      onResponderTerminate={() => setDragged(null)}
    >
      <View style={styles.track} />
      <View style={[styles.track, styles.played, { width: share * width }]} />
      <View style={[styles.thumb, { left: share * width - 7 }]} />
    </View>
  );
}

/** One video with poster, play symbol and a bar to move along it. It rests while another page covers its own. */
export function CustomVideo(props: CustomVideoProps) {
  const { videoUrl, defaultPic, resizeMode, videoWidth, videoHeight, isAutoPlay = false, isRepeat } = props;
  const isSeen = useIsFocused();
  const video = useRef<VideoHandle>(null);
  const [paused, setPaused] = useState(!isAutoPlay);
  const [showsPoster, setShowsPoster] = useState(!isAutoPlay);
  const [duration, setDuration] = useState(0);
  const [current, setCurrent] = useState(0);
  const [fromBeginning, setFromBeginning] = useState(false);

  const seek = (seconds: number) => {
    video.current?.seek(seconds);
    setCurrent(seconds);
    setFromBeginning(false);
    setShowsPoster(false);
    setPaused(false);
  };
  const toggle = () => {
    if (fromBeginning) return seek(0);
    setShowsPoster(false);
    setPaused(!paused);
  };
  const end = () => {
    if (isRepeat) return;
    setCurrent(0);
    setPaused(true);
    setFromBeginning(true);
    setShowsPoster(true);
  };

  return (
    <View style={[styles.box, { width: videoWidth, height: videoHeight }]}>
      <Video
        ref={video}
        uri={videoUrl}
        paused={paused || !isSeen}
        repeat={isRepeat}
        resizeMode={resizeMode}
        onLoad={(length) => setDuration(Number.isFinite(length) ? length : 0)}
        onProgress={(time) => !paused && setCurrent(time)}
        onEnd={end}
        onRefused={() => setPaused(true)}
      />
      {showsPoster && !!defaultPic && (
        <Image source={{ uri: defaultPic }} resizeMode="contain" style={[StyleSheet.absoluteFill, styles.black]} />
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={paused ? '播放' : '暂停'}
        style={[StyleSheet.absoluteFill, styles.area, paused && styles.dark]}
        onPress={toggle}
      >
        {paused && <FontIcon name="fontAwesome|play" size={50} color={theme.textInverse} />}
      </Pressable>
      <View style={[styles.bar, { width: videoWidth }]}>
        <Label type="white" size="xs" number text={timeText(current)} />
        <SeekBar duration={duration} current={current} onSeek={seek} />
        <Label type="white" size="xs" number text={timeText(duration)} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { backgroundColor: '#000', overflow: 'hidden' },
  black: { backgroundColor: '#000' },
  area: { alignItems: 'center', justifyContent: 'center' },
  dark: { backgroundColor: 'rgba(0, 0, 0, 0.2)' },
  bar: {
    position: 'absolute',
    bottom: 5,
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 10,
    backgroundColor: 'rgba(0, 0, 0, 0.8)',
  },
  seek: { flex: 1, height: 36, marginHorizontal: 14, justifyContent: 'center' },
  track: { position: 'absolute', width: '100%', height: 3, borderRadius: 2, backgroundColor: '#999' },
  played: { backgroundColor: '#00c06d' },
  thumb: { position: 'absolute', width: 14, height: 14, borderRadius: 7, backgroundColor: '#fff' },
});

import videoLine from '@iconify-icons/mingcute/video-line';
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { type PickedFile, pickPictures, pickVideo } from '@/platform/picker';
import { Glyph } from './kit/Glyph';
import { Touch } from './kit/Touch';
import { AddButton, type AddButtonLook, PictureBox } from './PictureBox';
import { theme } from './theme';

export interface VideoRecord extends PickedFile {
  imageUrl: string;
  exist: boolean;
  pickType: 'video';
  /** The cover picture; it comes to the same record after the report. */
  coverUri?: string;
}

export interface VideoPickerProps extends AddButtonLook {
  onChooseVideoCompeleted?: (videos: VideoRecord[]) => void;
}

/** One video with a cover picture. */
export function VideoPicker({ onChooseVideoCompeleted, ...look }: VideoPickerProps) {
  const [videos, setVideos] = useState<VideoRecord[]>([]);
  const [video] = videos;

  const hold = (list: VideoRecord[]) => {
    setVideos(list);
    onChooseVideoCompeleted?.(list);
  };
  const choose = async () => {
    const picked = await pickVideo().catch(() => []);
    if (!picked.length) return;
    hold([
      ...videos,
      ...picked.map((file) => ({ ...file, imageUrl: file.uri, exist: false, pickType: 'video' as const })),
    ]);
  };
  const chooseCover = async () => {
    const [cover] = await pickPictures({ count: 1 }).catch(() => []);
    if (!cover?.uri) return;
    video.coverUri = cover.uri;
    setVideos([...videos]);
  };

  if (!video) return <AddButton {...look} label="添加视频" onPress={choose} />;
  return (
    <PictureBox
      source={video.coverUri ? { uri: video.coverUri } : undefined}
      label="视频"
      onRemove={() => hold(videos.slice(1))}
    >
      {!video.coverUri && <Glyph data={videoLine} size={26} color={theme.textHint} />}
      <Touch style={styles.cover} onPress={chooseCover}>
        <Text style={styles.text}>选择封面</Text>
      </Touch>
    </PictureBox>
  );
}

const styles = StyleSheet.create({
  cover: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomLeftRadius: 5,
    borderBottomRightRadius: 5,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  text: { color: '#fff', fontSize: theme.labelFontSizeXS },
});

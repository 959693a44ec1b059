import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { AlertSelected } from '@/kit/overlays/AlertSelected';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { takePicture, takeVideo } from '@/platform/camera';
import { type PickedFile, pickPictures, pickVideo } from '@/platform/picker';
import { askSource } from './askSource';
import { AddButton, type AddButtonLook, PictureBox } from './PictureBox';

export interface VideoRecord extends PickedFile {
  imageUrl: string;
  exist: boolean;
  pickType: 'video';
  /** The cover picture; it comes to the same record after the report. */
  coverUri?: string;
}

export interface VideoPickerProps extends AddButtonLook {
  onChooseVideoCompleted?: (videos: VideoRecord[]) => void;
}

/** One video with a cover picture. */
export function VideoPicker({ onChooseVideoCompleted, ...look }: VideoPickerProps) {
  const [videos, setVideos] = useState<VideoRecord[]>([]);
  const [video] = videos;
  const menu = useRef<AlertSelected>(null);

  const hold = (list: VideoRecord[]) => {
    setVideos(list);
    onChooseVideoCompleted?.(list);
  };
  const add = async (picking: Promise<PickedFile[]>) => {
    const picked = await picking.catch(() => []);
    if (!picked.length) return;
    hold([
      ...videos,
      ...picked.map((file) => ({ ...file, imageUrl: file.uri, exist: false, pickType: 'video' as const })),
    ]);
  };
  const cover = async (picking: Promise<PickedFile[]>) => {
    const [picture] = await picking.catch(() => []);
    if (!picture?.uri) return;
    video.coverUri = picture.uri;
    setVideos((now) => [...now]);
  };
  const choose = () =>
    askSource(
      menu.current,
      '添加视频',
      () => add(takeVideo()),
      () => add(pickVideo()),
    );
  const chooseCover = () =>
    askSource(
      menu.current,
      '选择封面',
      () => cover(takePicture({})),
      () => cover(pickPictures({})),
    );

  return (
    <>
      {video ? (
        <PictureBox
          source={video.coverUri ? { uri: video.coverUri } : undefined}
          label="视频"
          onRemove={() => hold(videos.slice(1))}
        >
          {!video.coverUri && <Icon icon="video-line" size={26} color={theme.textHint} />}
          <Touch style={styles.cover} onPress={chooseCover}>
            <Label type="white" size="xs" text="选择封面" />
          </Touch>
        </PictureBox>
      ) : (
        <AddButton {...look} label="添加视频" onPress={choose} />
      )}
      <AlertSelected ref={menu} />
    </>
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
});

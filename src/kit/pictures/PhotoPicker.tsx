import { useRef } from 'react';
import { type Flag, isOn } from '@/core/utils/read';
import { AlertSelected } from '@/kit/overlays/AlertSelected';
import { Toast } from '@/kit/overlays/Toast';
import { showWaiting } from '@/kit/overlays/waiting';
import { takePicture } from '@/platform/camera';
import { type PickedFile, type PictureOptions, pickPictures } from '@/platform/picker';
import { askSource } from './askSource';
import { AddButton, type AddButtonLook } from './PictureBox';

export interface PictureRecord extends PickedFile {
  enableBase64: boolean;
  pickType: 'image';
  idKey: string;
}

export interface PhotoPickerProps extends AddButtonLook {
  /** Most pictures in the owner's list. */
  maxCount?: number;
  /** Pictures that the owner holds already. */
  alreadyCount?: number;
  /** Stem of the new records' `idKey`. */
  idKey?: string;
  isCompress?: Flag;
  isCrop?: Flag;
  showCropCircle?: Flag;
  isBase64?: Flag;
  /** "camera" opens the camera at once, anything else the gallery. */
  buttonType?: string;
  onChooseImageCompleted?: (pictures: PictureRecord[]) => void;
}

/** A button that asks the user for pictures. */
export function PhotoPicker(props: PhotoPickerProps) {
  const { maxCount = 1, alreadyCount = 0, idKey = 'id', buttonType = 'image' } = props;
  const menu = useRef<AlertSelected>(null);

  const hand = async (pick: (options: PictureOptions) => Promise<PickedFile[]>, options: PictureOptions) => {
    let uncover = () => {};
    // A form that is sent meanwhile would go without them.
    const onPreparing = () => {
      uncover = showWaiting('图片处理中……');
    };
    const picked = await pick({ ...options, onPreparing }).catch(() => []);
    uncover();
    if (!picked.length) return;
    const enableBase64 = isOn(props.isBase64);
    props.onChooseImageCompleted?.(
      picked.map((file, i) => ({ ...file, enableBase64, pickType: 'image', idKey: `${idKey}_${i + alreadyCount}` })),
    );
  };

  const onPress = () => {
    if (alreadyCount >= maxCount) {
      Toast.error(`最多可选${maxCount}张！`);
      return;
    }
    const options: PictureOptions = {
      count: Math.max(maxCount, 1) - alreadyCount,
      crop: isOn(props.isCrop),
      circle: isOn(props.showCropCircle),
      compress: isOn(props.isCompress),
      base64: isOn(props.isBase64),
    };
    const fromCamera = () => hand(takePicture, options);
    const fromGallery = () => hand(pickPictures, { ...options, crop: options.crop && maxCount === 1 });
    if (buttonType === 'camera') void fromCamera();
    else askSource(menu.current, '添加图片', fromCamera, fromGallery);
  };

  return (
    <>
      <AddButton
        {...props}
        icon="camera-2-line"
        label={buttonType === 'camera' ? '拍照' : '添加图片'}
        onPress={onPress}
      />
      <AlertSelected ref={menu} />
    </>
  );
}

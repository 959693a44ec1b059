import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SelectImage } from '@/core/utils/fileUtils';
import { type Flag, isOn } from '@/core/utils/read';
import { Toast } from '@/kit/overlays/Toast';
import { addPictures } from './addPictures';
import { PhotoPicker, type PictureRecord } from './PhotoPicker';
import { type AddButtonLook, PictureBox } from './PictureBox';

export interface UploadImagerProps extends AddButtonLook {
  maxCount?: number;
  /** The owner's pictures; without them the grid keeps its own. */
  selectImages?: readonly SelectImage[];
  idKey?: string;
  buttonType?: string;
  isBase64?: Flag;
  /** Hears the whole list after every change, always a new one. */
  onChooseImageCompleted?: (images: SelectImage[]) => void;
}

/** The pictures of a form, with a button for more while there is room. */
export function UploadImager(props: UploadImagerProps) {
  const { idKey = 'upload_id', buttonType = 'image' } = props;
  const [own, setOwn] = useState<readonly SelectImage[]>([]);
  const images = props.selectImages ?? own;
  // The user may take long to choose, and the owner may hold another list by then.
  const latest = useRef(images);
  latest.current = images;
  const maxCount = Math.max(props.maxCount || 1, 1);

  const change = (changed: SelectImage[]) => {
    latest.current = changed;
    setOwn(changed);
    props.onChooseImageCompleted?.(changed);
  };
  const add = (records: PictureRecord[]) => {
    if (latest.current.length + records.length > maxCount) {
      Toast.error(`最多可上传${maxCount}张！`);
      return;
    }
    change(addPictures(latest.current, records, idKey));
  };

  return (
    <View style={styles.grid}>
      {images.map((image, i) => (
        <PictureBox
          key={`${image.idKey}|${image.imageUrl}`}
          source={image.imageUri}
          label={`第${i + 1}张图片`}
          style={props.buttonStyle}
          onRemove={() => change(latest.current.filter((one) => one !== image))}
        />
      ))}
      {images.length < maxCount && (
        <PhotoPicker
          maxCount={maxCount}
          alreadyCount={images.length}
          idKey={idKey}
          isCompress
          isBase64={isOn(props.isBase64)}
          buttonType={buttonType}
          buttonText={props.buttonText}
          buttonImage={props.buttonImage}
          buttonStyle={props.buttonStyle}
          iconStyle={props.iconStyle}
          textStyle={props.textStyle}
          onChooseImageCompleted={add}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, paddingTop: 7, paddingRight: 7 },
});

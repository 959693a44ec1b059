import { File } from 'expo-file-system';
import * as ImagePicker from 'expo-image-picker';

export interface PickedFile {
  uri: string;
  /** Bytes; 0 for a file that cannot be read. */
  size: number;
  /** The picture as a data address when it was asked for, else empty. */
  base64: string;
}

export interface PictureOptions {
  /** Most pictures that may be chosen. */
  count?: number;
  /** Cut to 3:4, only for a single picture. */
  crop?: boolean;
  /** The crop frame is round. */
  circle?: boolean;
  compress?: boolean;
  base64?: boolean;
  /** Called when the chosen pictures are being made ready, which takes seconds. A phone can only tell it beforehand. */
  onPreparing?: () => void;
}

/** The phone's gallery has no camera of its own: the caller offers both. */
export const galleryOffersCamera = false;

export const toPicked = (asset: ImagePicker.ImagePickerAsset): PickedFile => ({
  uri: asset.uri,
  size: asset.fileSize || new File(asset.uri).size || 0,
  base64: asset.base64 ? `data:${asset.mimeType ?? 'image/jpeg'};base64,${asset.base64}` : '',
});

export function pictureSettings(options: PictureOptions, quality: number): ImagePicker.ImagePickerOptions {
  return {
    mediaTypes: ['images'],
    allowsEditing: options.crop,
    aspect: [3, 4],
    shape: options.circle ? 'oval' : 'rectangle',
    quality: options.compress ? quality : 1,
    base64: options.base64,
    // Pictures that only the phone's maker can show arrive as JPEG.
    preferredAssetRepresentationMode: ImagePicker.UIImagePickerPreferredAssetRepresentationMode.Compatible,
  };
}

/** The chosen pictures; none when the user has changed their mind. */
export async function pickPictures(options: PictureOptions): Promise<PickedFile[]> {
  const count = Math.max(options.count ?? 1, 1);
  options.onPreparing?.();
  const result = await ImagePicker.launchImageLibraryAsync({
    ...pictureSettings(options, 0.6),
    allowsMultipleSelection: count > 1 && !options.crop,
    selectionLimit: count,
    orderedSelection: true,
  });
  return (result.assets ?? []).map(toPicked);
}

export async function pickVideo(): Promise<PickedFile[]> {
  const result = await ImagePicker.launchImageLibraryAsync({ mediaTypes: ['videos'] });
  return (result.assets ?? []).map(toPicked);
}

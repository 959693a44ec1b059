import * as ImagePicker from 'expo-image-picker';
import { type PickedFile, type PictureOptions, pictureSettings, toPicked } from './picker';

/** Takes one photo; none when the user goes back or does not allow the camera. */
export async function takePicture(options: PictureOptions & { front?: boolean }): Promise<PickedFile[]> {
  const permission = await ImagePicker.requestCameraPermissionsAsync();
  if (!permission.granted) return [];
  const result = await ImagePicker.launchCameraAsync({
    ...pictureSettings(options, 0.3),
    cameraType: options.front ? ImagePicker.CameraType.front : ImagePicker.CameraType.back,
  });
  return (result.assets ?? []).map(toPicked);
}

/** Records one video; none when the user goes back or does not allow the camera. */
export async function takeVideo(): Promise<PickedFile[]> {
  const permission = await ImagePicker.requestCameraPermissionsAsync();
  if (!permission.granted) return [];
  const result = await ImagePicker.launchCameraAsync({ mediaTypes: ['videos'] });
  return (result.assets ?? []).map(toPicked);
}

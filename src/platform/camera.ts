import * as ImagePicker from 'expo-image-picker';
import { Alert, Linking, Platform } from 'react-native';
import { requestPermission } from './asking';
import { type PickedFile, type PictureOptions, pictureSettings, toPicked } from './picker';

/** A phone asks once or twice in all; whoever has refused for good is told where to allow it. */
async function mayFilm(): Promise<boolean> {
  // Before Android 10 the camera hands its pictures over in the shared storage.
  const isOld = Platform.OS === 'android' && Number(Platform.Version) < 29;
  const camera = await requestPermission('camera');
  const state = isOld && camera === 'granted' ? await requestPermission('write') : camera;
  if (state === 'granted') return true;
  const settings = { text: '去设置开启权限', onPress: () => void Linking.openSettings() };
  Alert.alert('提示', `您没有允许APP使用${camera === 'granted' ? '存储' : '相机'}，无法拍摄`, [
    { text: '关闭', style: 'cancel' },
    ...(state === 'blocked' ? [settings] : []),
  ]);
  return false;
}

/** Takes one photo; none when the user goes back or does not allow the camera. */
export async function takePicture(options: PictureOptions & { front?: boolean }): Promise<PickedFile[]> {
  if (!(await mayFilm())) return [];
  const result = await ImagePicker.launchCameraAsync({
    ...pictureSettings(options, 0.3),
    cameraType: options.front ? ImagePicker.CameraType.front : ImagePicker.CameraType.back,
  });
  return (result.assets ?? []).map(toPicked);
}

/** Records one video; none when the user goes back or does not allow the camera. */
export async function takeVideo(): Promise<PickedFile[]> {
  if (!(await mayFilm())) return [];
  const result = await ImagePicker.launchCameraAsync({ mediaTypes: ['videos'] });
  return (result.assets ?? []).map(toPicked);
}

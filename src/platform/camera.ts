import * as ImagePicker from 'expo-image-picker';
import { Alert, Linking, Platform } from 'react-native';
import { saveToAlbum } from './album';
import { requestPermission } from './asking';
import { type PickedFile, type PictureOptions, pictureSettings, toPicked } from './picker';
import { keyValueStore } from './storage';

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

const OPEN = 'camera_open';

async function launch(options: ImagePicker.ImagePickerOptions): Promise<PickedFile[]> {
  await keyValueStore.write(OPEN, 'true');
  try {
    return ((await ImagePicker.launchCameraAsync(options)).assets ?? []).map(toPicked);
  } finally {
    await keyValueStore.remove(OPEN);
  }
}

/**
 * Android may end the app behind the camera, and with it the form for which a photo was taken. The album then gets it.
 * The answer is whether there was one.
 */
export async function rescuePhoto(): Promise<boolean> {
  if (Platform.OS !== 'android' || !(await keyValueStore.read(OPEN))) return false;
  await keyValueStore.remove(OPEN);
  const taken = await ImagePicker.getPendingResultAsync();
  const assets = (taken && 'assets' in taken && taken.assets) || [];
  for (const { uri } of assets) await saveToAlbum(uri);
  return assets.length > 0;
}

/** Takes one photo; none when the user goes back or does not allow the camera. */
export async function takePicture(options: PictureOptions & { front?: boolean }): Promise<PickedFile[]> {
  if (!(await mayFilm())) return [];
  options.onPreparing?.();
  const cameraType = options.front ? ImagePicker.CameraType.front : ImagePicker.CameraType.back;
  return launch({ ...pictureSettings(options, 0.3), cameraType });
}

/** Records one video; none when the user goes back or does not allow the camera. */
export async function takeVideo(): Promise<PickedFile[]> {
  if (!(await mayFilm())) return [];
  return launch({ mediaTypes: ['videos'] });
}

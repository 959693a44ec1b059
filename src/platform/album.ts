import { Asset, requestPermissionsAsync } from 'expo-media-library';

/** Puts a local picture or video into the phone's album; fails with the cause. */
export async function saveToAlbum(uri: string): Promise<void> {
  const permission = await requestPermissionsAsync(true);
  if (!permission.granted) throw new Error('您已经拒绝授权APP访问相册权限');
  await Asset.create(uri);
}

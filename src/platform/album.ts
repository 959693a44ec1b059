import { File } from 'expo-file-system';
import { Asset } from 'expo-media-library';
import { requestPermission } from './asking';
import { downloads } from './files';

/** Puts a local picture or video into the phone's album; fails with the cause. */
export async function saveToAlbum(uri: string): Promise<void> {
  if ((await requestPermission('album')) !== 'granted') throw new Error('您已经拒绝授权APP访问相册权限');
  await Asset.create(uri);
  // The album has a copy.
  if (uri.startsWith(downloads().uri)) new File(uri).delete();
}

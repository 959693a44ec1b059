import { View } from 'react-native';
import { getImageUrl } from '@/core/utils/images';
import { Logo } from '@/kit/Logo';
import { Imager } from '@/kit/pictures/Imager';

interface FacePictureProps {
  /** Of a picture on the server. */
  path?: string;
  size: number;
}

/** Somebody's picture in a circle; the app's mark where there is none. */
export function FacePicture({ path, size }: FacePictureProps) {
  const round = { width: size, height: size, borderRadius: size / 2, overflow: 'hidden' } as const;
  if (path) return <Imager source={getImageUrl(path)} resizeMode="cover" style={round} />;
  return (
    <View style={round}>
      <Logo size={size} />
    </View>
  );
}

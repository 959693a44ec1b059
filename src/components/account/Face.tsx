import { StyleSheet } from 'react-native';
import { getImageUrl } from '@/core/utils/images';
import { Logo } from '@/kit/Logo';
import { Imager } from '@/kit/pictures/Imager';

interface FaceProps {
  /** The stored picture; without one the site's mark stands in. */
  path?: string | null;
  size?: number;
}

/** Somebody's round picture. */
export const Face = ({ path, size = 40 }: FaceProps) =>
  path ? (
    <Imager
      source={getImageUrl(path, size * 2, size * 2)}
      resizeMode="cover"
      style={[styles.face, { width: size, height: size, borderRadius: size / 2 }]}
    />
  ) : (
    <Logo size={size} />
  );

const styles = StyleSheet.create({ face: { overflow: 'hidden' } });

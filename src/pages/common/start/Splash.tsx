import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { Logo } from '@/kit/Logo';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';

interface SplashProps {
  /** The server is being asked. */
  loading: boolean;
  /** Why the start can't go on; empty while it does. */
  trouble: string;
  /** What `again` is called. */
  way: string;
  again: () => void;
  /** Goes on without the remembered login. */
  without?: () => void;
}

/** Stands there until the first page does. `public/index.html` draws the same before a browser has the app. */
export const Splash = ({ loading, trouble, way, again, without }: SplashProps) => (
  <View style={pageStyles.container}>
    <View style={styles.mark}>
      <Logo size={88} />
      <Label size="xxl" bold text={ApiConfig.appName} />
      {trouble ? (
        <View style={styles.below} role="alert">
          <Label align="center" text={trouble} />
          <Button type="secondary" title={way} onPress={again} />
          {without ? <Button type="gray" title="暂不登录" onPress={without} /> : null}
        </View>
      ) : loading ? (
        <ActivityIndicator style={styles.below} color={theme.textSecond} />
      ) : null}
    </View>
  </View>
);

const styles = StyleSheet.create({
  mark: { position: 'absolute', top: '20%', left: 24, right: 24, alignItems: 'center', gap: 16 },
  below: { marginTop: 32, alignItems: 'center', gap: 16 },
});

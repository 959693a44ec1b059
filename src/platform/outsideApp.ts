import { Alert } from 'react-native';
import { refusal, type Visit } from './visit';

/** Stands in for an app whose SDK this build does not carry; true when the user went along. */
export const visitApp = (visit: Visit): Promise<boolean> =>
  new Promise((resolve) => {
    const refused = refusal(visit);
    const go = { text: visit.yes, onPress: () => resolve(true) };
    const leave = { text: refused ? '知道了' : '取消', style: 'cancel' as const, onPress: () => resolve(false) };
    Alert.alert(visit.app, refused ?? visit.text, refused ? [leave] : [leave, go], {
      cancelable: true,
      onDismiss: () => resolve(false),
    });
  });

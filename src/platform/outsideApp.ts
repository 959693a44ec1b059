import { Alert } from 'react-native';

/** What another app would show when ours hands something over. */
export interface Visit {
  app: string;
  text: string;
  /** The button that does what was asked for. */
  yes: string;
}

/** Stands in for an app whose SDK this build does not carry; true when the user went along. */
export const visitApp = ({ app, text, yes }: Visit): Promise<boolean> =>
  new Promise((resolve) =>
    Alert.alert(
      app,
      text,
      [
        { text: '取消', style: 'cancel', onPress: () => resolve(false) },
        { text: yes, onPress: () => resolve(true) },
      ],
      { cancelable: true, onDismiss: () => resolve(false) },
    ),
  );

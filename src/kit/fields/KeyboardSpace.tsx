import { useEffect, useState } from 'react';
import { Dimensions, Keyboard, View } from 'react-native';

/** Takes as much room as the keyboard covers, so that what stands above it stays in sight. */
export function KeyboardSpace() {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const watches = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) =>
        setHeight(Math.max(0, Dimensions.get('window').height - endCoordinates.screenY)),
      ),
      Keyboard.addListener('keyboardDidHide', () => setHeight(0)),
    ];
    return () => {
      for (const watch of watches) watch.remove();
    };
  }, []);
  return <View style={{ height }} />;
}

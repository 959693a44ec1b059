import { createNavigatorFactory, StackRouter, useNavigationBuilder } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { covered } from './covered';

/** Browsers lay the pages upon each other. The phones' stack would bring title bars along that no page has. */
function Stack(props: Parameters<typeof useNavigationBuilder>[1]) {
  const { state, descriptors, render } = useNavigationBuilder(StackRouter, props);
  return render(
    <View style={styles.stack}>
      {state.routes.map(({ key }, place) => {
        const isCovered = place !== state.index;
        return (
          <View key={key} aria-hidden={isCovered} style={[StyleSheet.absoluteFill, isCovered && covered]}>
            {descriptors[key]?.render()}
          </View>
        );
      })}
    </View>,
  );
}

export const createStack = createNavigatorFactory(Stack);

const styles = StyleSheet.create({ stack: { flex: 1 } });

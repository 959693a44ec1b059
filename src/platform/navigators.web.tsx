import { createNavigatorFactory, StackRouter, TabRouter, useNavigationBuilder } from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { covered } from './covered';

type Given = Parameters<typeof useNavigationBuilder>[1];
type Descriptors = ReturnType<typeof useNavigationBuilder>['descriptors'];

/** Browsers lay the pages upon each other. The phones' navigators would bring title bars along that no page has. */
const layers = (keys: string[], top: string | undefined, descriptors: Descriptors) => (
  <View style={styles.fill}>
    {keys.map((key) => (
      <View key={key} aria-hidden={key !== top} style={[StyleSheet.absoluteFill, key !== top && covered]}>
        {descriptors[key]?.render()}
      </View>
    ))}
  </View>
);

function Stack(props: Given) {
  const { state, descriptors, render } = useNavigationBuilder(StackRouter, props);
  const keys = state.routes.map(({ key }) => key);
  return render(layers(keys, keys[state.index], descriptors));
}

function Tabs({ tabBar, ...props }: Given & { tabBar: (bar: object) => ReactNode }) {
  const { state, descriptors, navigation, render } = useNavigationBuilder(TabRouter, props);
  const top = state.routes[state.index]?.key;
  // A tab's page is built on its first visit.
  const [visited, setVisited] = useState([top]);
  if (!visited.includes(top)) setVisited([...visited, top]);
  const keys = state.routes.map(({ key }) => key).filter((key) => visited.includes(key));
  return render(
    <View style={styles.fill}>
      {layers(keys, top, descriptors)}
      {tabBar({ state, descriptors, navigation })}
    </View>,
  );
}

export const createStack = createNavigatorFactory(Stack);
export const createTabs = createNavigatorFactory(Tabs);

const styles = StyleSheet.create({ fill: { flex: 1 } });

import { createNavigatorFactory, TabRouter, useNavigationBuilder } from '@react-navigation/native';
import { type ComponentType, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { TabRoute } from './buildTabRoutes';
import { TabBar } from './TabBar';
import { TabHeader } from './TabHeader';
import type { TabHostProps } from './TabHost';
import { TabScreen } from './TabScreen';

interface PlainTabsProps extends Pick<TabHostProps, 'routes' | 'hasBar'> {
  readonly initialRouteName: string | undefined;
  readonly children: ReactNode;
}

interface PlainTabParts {
  readonly Navigator: ComponentType<PlainTabsProps>;
  readonly Screen: ComponentType<{
    readonly name: string;
    readonly listeners: { readonly focus: () => void };
    readonly children: () => ReactNode;
  }>;
}

// The library's own tabs include animations and lists that we don't use: two thirds of the code needed before the first
// tab appears.
const Tab: PlainTabParts = createNavigatorFactory(PlainTabs)();

export function TabHost({ routes, start, hasBar, onFocus }: TabHostProps) {
  return (
    <Tab.Navigator initialRouteName={start} routes={routes} hasBar={hasBar}>
      {routes.map((route) => (
        <Tab.Screen key={route.name} name={route.name} listeners={{ focus: () => onFocus(route) }}>
          {() => <TabScreen screen={route.screen} title={route.title} />}
        </Tab.Screen>
      ))}
    </Tab.Navigator>
  );
}

function PlainTabs({ routes, hasBar, ...builder }: PlainTabsProps) {
  const { state, descriptors, navigation, render } = useNavigationBuilder(TabRouter, builder);
  const shownKey = state.routes[state.index]?.key;
  const [visited, setVisited] = useState<readonly (string | undefined)[]>([shownKey]);
  if (!visited.includes(shownKey)) setVisited([...visited, shownKey]);

  return render(
    <View style={styles.shown}>
      {state.routes
        .filter(({ key }) => visited.includes(key) || key === shownKey)
        .map(({ key, name }) => (
          <View key={key} role="main" style={key === shownKey ? styles.shown : styles.hidden}>
            {header(routes.find((route) => route.name === name))}
            {descriptors[key]?.render()}
          </View>
        ))}
      {hasBar && <TabBar routes={routes} state={state} navigation={navigation} />}
    </View>,
  );
}

function header(route: TabRoute | undefined): ReactNode {
  return route?.hasHeader && <TabHeader title={route.title} />;
}

const styles = StyleSheet.create({
  shown: { flex: 1 },
  hidden: { display: 'none' },
});

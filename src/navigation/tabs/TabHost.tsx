import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import type { TabRoute, TabRouteName } from './buildTabRoutes';
import { TabBar } from './TabBar';
import { TabHeader } from './TabHeader';
import { TabScreen } from './TabScreen';

export interface TabHostProps {
  readonly routes: readonly TabRoute[];
  readonly start: TabRouteName | undefined;
  readonly hasBar: boolean;
  onFocus(route: TabRoute): void;
}

const Tab = createBottomTabNavigator();

/** The screens of the main tabs. Each one mounts when it is first opened, and then keeps its state. */
export function TabHost({ routes, start, hasBar, onFocus }: TabHostProps) {
  return (
    <Tab.Navigator
      initialRouteName={start}
      tabBar={({ state, navigation }) => hasBar && <TabBar routes={routes} state={state} navigation={navigation} />}
    >
      {routes.map((route) => (
        <Tab.Screen
          key={route.name}
          name={route.name}
          listeners={{ focus: () => onFocus(route) }}
          options={{ headerShown: route.hasHeader, header: () => <TabHeader title={route.title} /> }}
        >
          {() => <TabScreen screen={route.screen} title={route.title} />}
        </Tab.Screen>
      ))}
    </Tab.Navigator>
  );
}

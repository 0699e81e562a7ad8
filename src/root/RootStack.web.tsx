import { createNavigatorFactory, StackRouter, useNavigationBuilder } from '@react-navigation/native';
import { type ComponentType, type PropsWithChildren, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { getBrowserPage } from '@/platform/browserPage';

import type { RootScreen, RootStackProps } from './RootStack';

interface PlainStackParts {
  readonly Navigator: ComponentType<PropsWithChildren>;
  readonly Screen: ComponentType<RootScreen & { readonly navigationKey: string }>;
}

// The navigation library's own stack has headers and animations that we don't use here. Its code would be a quarter of
// what the browser loads before the sign-in.
const Stack: PlainStackParts = createNavigatorFactory(PlainStack)();

export function RootStack({ screens, session }: RootStackProps) {
  return (
    <Stack.Navigator>
      {screens.map((screen) => (
        <Stack.Screen key={screen.name} navigationKey={session} {...screen} />
      ))}
    </Stack.Navigator>
  );
}

function PlainStack({ children }: PropsWithChildren) {
  const { state, descriptors, navigation, render } = useNavigationBuilder(StackRouter, { children });
  const covers = state.index > 0;

  // A screen on top of another one gets its own history entry, so that the browser's back button closes it.
  useEffect(() => {
    return covers ? getBrowserPage()?.addLayer(() => navigation.goBack()) : undefined;
  }, [covers, navigation]);

  return render(
    state.routes.map((route, index) => (
      <View key={route.key} style={index === state.index ? styles.shown : styles.covered}>
        {descriptors[route.key]?.render()}
      </View>
    )),
  );
}

const styles = StyleSheet.create({
  shown: { flex: 1 },
  covered: { display: 'none' },
});

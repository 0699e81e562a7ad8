import { createNavigatorFactory, StackRouter, useNavigationBuilder } from '@react-navigation/native';
import { type ComponentType, type PropsWithChildren, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';

import { browserPage } from '@/platform/browserPage';

import type { RootScreen, RootStackProps } from './RootStack';

interface PlainStackParts {
  readonly Navigator: ComponentType<PropsWithChildren>;
  readonly Screen: ComponentType<RootScreen & { readonly navigationKey: string }>;
}

// The library's own stack draws headers and animations that the root has no use for. Its code would be a
// quarter of all that the browser loads before the sign-in.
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

  // A screen laid over another has a history entry of its own: the browser's back button closes it.
  useEffect(() => {
    return covers ? browserPage()?.addLayer(() => navigation.goBack()) : undefined;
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

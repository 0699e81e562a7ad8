import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import { View } from 'react-native';

import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';

export interface RootScreen {
  readonly name: string;
  readonly component: ComponentType;
}

export interface RootStackProps {
  /** The screens that can be opened now. The first one opens at the start. */
  readonly screens: readonly RootScreen[];
  /** Identifies the session. When it changes, all of its screens close, with everything typed there. */
  readonly session: string;
}

const Stack = createNativeStackNavigator();

/** The app's outermost screens, on top of each other and without headers. */
export function RootStack({ screens, session }: RootStackProps) {
  const { contentPaddingHorizontal } = useLayoutBreakpoint();
  return (
    // Phones cut off what is outside a screen. So the padding around the app is inside, where the office frame covers it.
    <View style={{ flex: 1, marginHorizontal: -contentPaddingHorizontal }}>
      <Stack.Navigator
        screenOptions={{ headerShown: false, contentStyle: { paddingHorizontal: contentPaddingHorizontal } }}
      >
        {screens.map((screen) => (
          <Stack.Screen key={screen.name} navigationKey={session} {...screen} />
        ))}
      </Stack.Navigator>
    </View>
  );
}

import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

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
  return (
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      {screens.map((screen) => (
        <Stack.Screen key={screen.name} navigationKey={session} {...screen} />
      ))}
    </Stack.Navigator>
  );
}

import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';

export interface RootScreen {
  readonly name: string;
  readonly component: ComponentType;
}

export interface RootStackProps {
  /** The screens that may be opened now; the stack begins with the first. */
  readonly screens: readonly RootScreen[];
  /** Another session puts away every screen of the one before, with all that it held. */
  readonly session: string;
}

const Stack = createNativeStackNavigator();

/** The screens of the root, one over the other, without headers. */
export function RootStack({ screens, session }: RootStackProps) {
  return (
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      {screens.map((screen) => (
        <Stack.Screen key={screen.name} navigationKey={session} {...screen} />
      ))}
    </Stack.Navigator>
  );
}

import { NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react';
import { Text } from 'react-native';

import { navigationRef, showMainScreens } from '@/core/navigation/navigationRef';

import { setBrowserPage } from '../../test/platform/browserPage';
import { RootStack } from './RootStack';

const Main = () => <Text>main</Text>;
const Review = () => <Text>review</Text>;
const Login = () => <Text>login</Text>;
const SIGNED_IN = [
  { name: 'Main', component: Main },
  { name: 'DocumentReview', component: Review },
];
const SIGNED_OUT = [{ name: 'Login', component: Login }];

it('closes a covering screen with the browser’s back button, and keeps what it covered', () => {
  const back = new Set<() => void>();
  setBrowserPage({
    addLayer(close) {
      back.add(close);
      return () => back.delete(close);
    },
  });
  const stack = (session: string, screens = SIGNED_IN) => (
    <NavigationContainer ref={navigationRef}>
      <RootStack session={session} screens={screens} />
    </NavigationContainer>
  );
  const { rerender } = render(stack('a'));
  const main = screen.getByText('main');

  act(() => navigationRef.navigate('DocumentReview'));
  expect([navigationRef.getCurrentRoute()?.name, back.size]).toEqual(['DocumentReview', 1]);
  act(() => {
    for (const press of back) {
      back.delete(press);
      press();
    }
  });
  expect([navigationRef.getCurrentRoute()?.name, screen.queryByText('review'), back.size]).toEqual(['Main', null, 0]);
  expect(screen.getByText('main')).toBe(main);

  act(() => navigationRef.navigate('DocumentReview'));
  act(() => showMainScreens('Modules'));
  expect(screen.getByText('main')).toBe(main);

  rerender(stack('none', SIGNED_OUT));
  screen.getByText('login');
  expect(screen.queryByText('main')).toBeNull();
});

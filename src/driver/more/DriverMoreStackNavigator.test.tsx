import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { TextInput } from 'react-native';

import { type AppScreens, AppScreensContext } from '@/navigation/screens/appScreens';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { DriverMoreStackNavigator } from './DriverMoreStackNavigator';

function Account() {
  const [phone, setPhone] = useState('');
  return <TextInput aria-label="Phone" value={phone} onChangeText={setPhone} />;
}

const Stack = createNativeStackNavigator();
const screens: AppScreens = { ProfileStackNavigator: lazyCode(async () => Account) };

it('keeps what was typed on a page when the driver goes back to the menu', async () => {
  render(
    <AppScreensContext value={screens}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="More" component={DriverMoreStackNavigator} />
        </Stack.Navigator>
      </NavigationContainer>
    </AppScreensContext>,
  );
  const open = () => fireEvent.press(screen.getByRole('button', { name: /^Account/ }));
  open();
  fireEvent.changeText(await screen.findByLabelText('Phone'), '0755');
  fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  expect(screen.queryByLabelText('Phone')).toBeNull();
  open();
  expect(screen.getByLabelText('Phone').props.value).toBe('0755');
});

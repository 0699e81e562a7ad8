import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { TextInput } from 'react-native';

import { AuthContext } from '@/core/session/useAuth';
import { type AppScreens, AppScreensContext } from '@/navigation/screens/appScreens';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { settle } from '../../../test/openScreen';
import { answerAddresses, answerRequests, TransportFailure } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';
import { DriverMoreStackNavigator } from './DriverMoreStackNavigator';

function Account() {
  const [phone, setPhone] = useState('');
  return <TextInput aria-label="Phone" value={phone} onChangeText={setPhone} />;
}

const Stack = createNativeStackNavigator();
const screens: AppScreens = { ProfileStackNavigator: lazyCode(async () => Account) };

beforeAll(() => jest.useFakeTimers());

function showMenu(): void {
  render(
    <AuthContext value={signedIn('Driver')}>
      <AppScreensContext value={screens}>
        <NavigationContainer>
          <Stack.Navigator>
            <Stack.Screen name="More" component={DriverMoreStackNavigator} />
          </Stack.Navigator>
        </NavigationContainer>
      </AppScreensContext>
    </AuthContext>,
  );
}

it('keeps what was typed on a page when the driver goes back to the menu', async () => {
  showMenu();
  const open = () => fireEvent.press(screen.getByRole('button', { name: /^Account/ }));
  open();
  fireEvent.changeText(await screen.findByLabelText('Phone'), '0755');
  fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  expect(screen.queryByLabelText('Phone')).toBeNull();
  open();
  expect(screen.getByLabelText('Phone').props.value).toBe('0755');
});

it("shows the office's phone number the next time, if the first time there was no connection", async () => {
  answerRequests(() => new TransportFailure('ERR_NETWORK', 'Network Error'));
  showMenu();
  const open = () => fireEvent.press(screen.getByRole('button', { name: /^Help/ }));
  open();
  await settle();
  fireEvent.press(screen.getByRole('button', { name: 'Back' }));
  answerAddresses({ '/fleet/mine': { data: { success: true, data: { office_phone: '0700 100 100' } } } });
  open();
  await screen.findByRole('button', { name: 'Ofisi / Office' });
});

import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';

import { AuthContext } from '@/core/session/useAuth';

import { settle } from '../../../test/openScreen';
import { answerAddresses } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';
import { DriverDashboardScreen } from './DriverDashboardScreen';

const Stack = createNativeStackNavigator();
const reply = (data: unknown) => ({ data: { success: true, data } });

beforeAll(() => jest.useFakeTimers());

it("shows the office's phone number after a refresh, if it couldn't be loaded at first", async () => {
  const trips = { '/trips/drivers/me': reply([{ id: 4, status: 'not_started' }]) };
  answerAddresses(trips);
  render(
    <AuthContext value={signedIn('Driver')}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="Home" component={DriverDashboardScreen} />
        </Stack.Navigator>
      </NavigationContainer>
    </AuthContext>,
  );
  await screen.findByRole('button', { name: /^Anza safari/ });
  await settle();
  answerAddresses({ ...trips, '/fleet/mine': reply({ office_phone: '0700 100 100' }) });
  fireEvent.press(screen.getByRole('button', { name: 'Refresh' }));
  await screen.findByRole('button', { name: 'Ofisi / Office' });
});

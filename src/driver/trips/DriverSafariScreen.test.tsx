import { NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { writeEndListeners } from '@/core/http/trackWrite';
import { AuthContext } from '@/core/session/useAuth';

import { settle } from '../../../test/openScreen';
import { answerAddresses } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';
import { DriverSafariScreen } from './DriverSafariScreen';

beforeAll(() => jest.useFakeTimers());

const [THERE, BACK] = ['Trip 1304 · Dar → Tunduma', 'Trip 1304 · Tunduma → Dar'];

/** The office's trip changes, and the tab that stayed open loads it. */
async function drive(there: string, back: string) {
  const route = (id: string, status: string, [initial_location, final_location]: readonly string[]) => ({
    ...{ id, status, initial_location, final_location },
  });
  const trip_routes = [route('1', there, ['Dar', 'Tunduma']), route('2', back, ['Tunduma', 'Dar'])];
  answerAddresses({
    '/trips/drivers/me': {
      data: { success: true, data: [{ id: '9', trip_number: 1304, status: 'open', trip_routes }] },
    },
  });
  act(() => writeEndListeners.tell('/trips'));
  await settle();
}

async function press(name: string | RegExp) {
  fireEvent.press(await screen.findByRole('button', { name }));
  await settle();
}

it('papers go to the route that the driver is on, but a photo to the one that was open before', async () => {
  await drive('open', 'not_started');
  render(
    <AuthContext value={signedIn('Driver')}>
      <NavigationContainer>
        <DriverSafariScreen />
      </NavigationContainer>
    </AuthContext>,
  );
  await settle();
  await press('Delivery documents');
  screen.getByText(THERE);
  await drive('closed', 'not_started');
  screen.getByText(THERE);
  await press(/^Scan/);
  await drive('closed', 'open');
  await press(/^Save page/);
  screen.getByText(BACK);
  // The saved page waits below for its upload.
  screen.getByRole('heading', { name: THERE });
});

import { NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { writeEndListeners } from '@/core/http/trackWrite';
import { AuthContext } from '@/core/session/useAuth';

import { settle } from '../../../test/openScreen';
import { answerAddresses, answerRequests } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';
import { DriverSafariScreen } from './DriverSafariScreen';

beforeAll(() => jest.useFakeTimers());

const [THERE, BACK] = ['Trip 1304 · Dar → Tunduma', 'Trip 1304 · Tunduma → Dar'];

/** The office's trip changes, and the tab that stayed open loads it. */
async function drive(there: string, back: string, trip_number = 1304) {
  const route = (id: string, status: string, [initial_location, final_location]: readonly string[]) => ({
    ...{ id, status, initial_location, final_location },
  });
  const id = String(trip_number);
  const trip_routes = [route(`${id}-1`, there, ['Dar', 'Tunduma']), route(`${id}-2`, back, ['Tunduma', 'Dar'])];
  answerAddresses({
    '/trips/drivers/me': {
      data: { success: true, data: [{ id, trip_number, status: 'open', trip_routes }] },
    },
  });
  act(() => writeEndListeners.tell('/trips'));
  await settle();
}

async function openTrip() {
  render(
    <AuthContext value={signedIn('Driver')}>
      <NavigationContainer>
        <DriverSafariScreen />
      </NavigationContainer>
    </AuthContext>,
  );
  await settle();
  await press('Delivery documents');
}

async function press(name: string | RegExp) {
  fireEvent.press(await screen.findByRole('button', { name }));
  await settle();
}

it('papers go to the route that the driver is on, but a photo to the one that was open before', async () => {
  await drive('open', 'not_started');
  await openTrip();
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

it('papers go to the present route of a trip that was saved on the phone, and then to the next trip', async () => {
  await drive('open', 'not_started', 1305);
  await openTrip();
  screen.unmount();
  answerRequests();
  await openTrip();
  screen.getByText('Trip 1305 · Dar → Tunduma');
  await drive('closed', 'not_started', 1305);
  screen.getByText('Trip 1305 · Tunduma → Dar');
  await press(/^Scan/);
  await drive('not_started', 'not_started', 1306);
  await press(/^Save page/);
  screen.getByText('Trip 1306 · Dar → Tunduma');
  screen.getByRole('heading', { name: 'Trip 1305 · Tunduma → Dar' });
});

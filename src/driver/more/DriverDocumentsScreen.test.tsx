import { NavigationContainer } from '@react-navigation/native';
import { render, screen } from '@testing-library/react-native';

import { PanelOnView } from '@/core/navigation/useOnView';
import { AuthContext } from '@/core/session/useAuth';

import { settle } from '../../../test/openScreen';
import { answerAddresses } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';
import { DriverDocumentsScreen } from './DriverDocumentsScreen';

beforeAll(() => jest.useFakeTimers());

it('asks for the papers of the present trip each time the driver opens it', async () => {
  const drive = (number: string) => {
    const routes = [{ id: `route ${number}`, status: 'open' }];
    const trip = { id: number, trip_number: number, status: 'open', trip_routes: routes };
    answerAddresses({ '/trips/drivers/me': { data: { success: true, data: [trip] } } });
  };
  const page = (isShown: boolean) => (
    <AuthContext value={signedIn('Driver')}>
      <NavigationContainer>
        <PanelOnView value={isShown}>
          <DriverDocumentsScreen />
        </PanelOnView>
      </NavigationContainer>
    </AuthContext>
  );
  drive('1304');
  render(page(true));
  await settle();
  expect(await screen.findByText(/1304/)).toBeTruthy();
  screen.rerender(page(false));
  drive('1305');
  screen.rerender(page(true));
  await settle();
  expect(await screen.findByText(/1305/)).toBeTruthy();
});

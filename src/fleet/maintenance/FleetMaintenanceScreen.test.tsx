import { NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react-native';

import { writeEndListeners } from '@/core/http/trackWrite';
import { AuthContext } from '@/core/session/useAuth';

import { settle } from '../../../test/openScreen';
import { answerAddresses } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';
import { FleetMaintenanceScreen } from './FleetMaintenanceScreen';

beforeAll(() => jest.useFakeTimers());

it('a page that stays open follows the driver to another truck, or to none', async () => {
  const assign = (...plates: readonly string[]) => {
    const trucks = plates.map((plate) => ({ id: plate, registration_number: plate }));
    answerAddresses(
      { '/fleet/vehicles': { data: { success: true, data: { trucks } } } },
      { data: { success: true, data: [] } },
    );
  };
  assign('T 1 AAA');
  render(
    <AuthContext value={signedIn('Driver')}>
      <NavigationContainer>
        <FleetMaintenanceScreen />
      </NavigationContainer>
    </AuthContext>,
  );
  await settle();
  screen.getByText(/^Selected truck: T 1 AAA/);
  for (const [plates, line] of [
    [['T 2 BBB'], /^Selected truck: T 2 BBB/],
    [[], /^Your authorised vehicle is shown here/],
  ] as const) {
    assign(...plates);
    act(() => writeEndListeners.tell('/trucks'));
    await settle();
    screen.getByText(line);
  }
});

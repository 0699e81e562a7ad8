import { createNativeStackNavigator } from '@react-navigation/native-stack';

import { DashboardScreen } from '@/dashboard/DashboardScreen';
import { DriverDashboardScreen } from '@/driver/home/DriverDashboardScreen';
import { TripsScreen } from '@/fleet/trips/screen/TripsScreen';
import { AppScreensContext } from '@/navigation/screens/appScreens';

import { createSide } from '../../review-service/side';
import { openScreen, settle } from '../../test/openScreen';
import { sentRequests } from '../../test/platform/httpTransport';
import { appScreens } from './appScreens';

const Stack = createNativeStackNavigator();

beforeAll(() => {
  jest.useFakeTimers();
});

it.each([
  ['CEO', DashboardScreen],
  ['Clerk', DashboardScreen],
  ['HR Manager', DashboardScreen],
  ['Supplier', DashboardScreen],
  ['Tracking', TripsScreen],
  ['Driver', DriverDashboardScreen],
])('the first screen of the role %s loads everything once, and nothing that is refused', async (role, Home) => {
  const live = createSide('live');
  const home = (
    <AppScreensContext value={appScreens}>
      <Stack.Navigator>
        <Stack.Screen name="Home">{() => <Home />}</Stack.Screen>
      </Stack.Navigator>
    </AppScreensContext>
  );
  await openScreen(home, role, live);
  for (let seconds = 0; seconds < 15; seconds += 3) await settle();
  const sent = sentRequests.map(({ method, url }) => `${method} ${url.replace(/^.*\/api/, '')}`);
  expect(sent.length).toBeGreaterThan(3);
  expect(sent.filter((request, at) => sent.indexOf(request) !== at)).toEqual([]);
  expect(live.refused).toEqual([]);
});

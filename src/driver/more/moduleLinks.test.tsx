import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { publishAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { navigationRef, showMainScreens } from '@/core/navigation/navigationRef';
import { AuthContext } from '@/core/session/useAuth';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { type AppScreens, AppScreensContext } from '@/navigation/screens/appScreens';
import { MainTabs } from '@/navigation/tabs/MainTabs';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { answerRequests } from '../../../test/platform/httpTransport';
import { signedIn } from '../../../test/sessions';
import { DriverDashboardScreen } from '../home/DriverDashboardScreen';
import { DriverMileageScreen } from './DriverMileageScreen';
import { DriverMoreStackNavigator } from './DriverMoreStackNavigator';

const Stack = createNativeStackNavigator();
const driver = signedIn('Driver');
const screens: AppScreens = {
  DriverDashboardScreen: lazyCode(async () => DriverDashboardScreen),
  DriverMileageScreen: lazyCode(async () => DriverMileageScreen),
  DriverMoreStackNavigator: lazyCode(async () => DriverMoreStackNavigator),
  DriverHrHome: lazyCode(async () => () => <Text>Own pay</Text>),
  FleetMaintenanceScreen: lazyCode(async () => () => <Text>Own truck</Text>),
};

beforeAll(() => jest.useFakeTimers());

it('leads from notices and modules to the driver’s own pages, each time', async () => {
  answerRequests(() => ({ data: { success: true, data: [] } }));
  render(
    <AuthContext value={driver}>
      <AppScreensContext value={screens}>
        <NavigationContainer ref={navigationRef}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="Main" component={MainTabs} />
          </Stack.Navigator>
        </NavigationContainer>
      </AppScreensContext>
    </AuthContext>,
  );
  const notice = (name: string) => {
    publishAuthorizedDestination({ screen: name, recordId: '7', eventType: '' });
    showMainScreens('Modules');
  };
  await screen.findByText(/^You have no current trip/);
  act(() => notice('breakdown'));
  await screen.findByText('Own truck');
  act(() => notice('leave'));
  await screen.findByText('Own pay');
  act(() => navigateCeoModuleOpen('fleet-maintenance'));
  await screen.findByText('Own truck');
  for (const open of [() => notice('requests-approvals'), () => navigateCeoModuleOpen('requests-approvals')]) {
    act(open);
    await screen.findByRole('heading', { name: 'Maombi yangu' });
    fireEvent.press(screen.getByRole('button', { name: 'Back / Rudi' }));
  }
});

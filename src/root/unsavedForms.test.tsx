import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { screen } from '@testing-library/react-native';

import { AppScreensContext } from '@/navigation/screens/appScreens';
import { ModulesScreen } from '@/navigation/workspace/ModulesScreen';

import { createSide } from '../../review-service/side';
import { answerDialog, openScreen, press, type } from '../../test/openScreen';
import { appScreens } from './appScreens';

const Stack = createNativeStackNavigator();

beforeAll(() => jest.useFakeTimers());

async function openModules() {
  const modules = (
    <AppScreensContext value={appScreens}>
      <Stack.Navigator>
        <Stack.Screen name="Modules" component={ModulesScreen} />
      </Stack.Navigator>
    </AppScreensContext>
  );
  await openScreen(modules, 'Admin', createSide('live'));
}

it('asks about the unsaved invoice, not about an expense, before the user leaves', async () => {
  await openModules();
  await press('Going/return bila invoice');
  await press('Create invoice for this route');
  await type('Invoice number', 'INV-1');
  await press('Back to module list');
  expect(await answerDialog('Discard unsaved invoice?', 'Keep editing')).toMatch(/numbers and amounts/);
  expect(screen.getByDisplayValue('INV-1')).toBeTruthy();
});

it('asks before a module closes with a half-typed form, but not about what the form has suggested', async () => {
  await openModules();
  await press('Balance Transfers');
  await press('+ Create Balance Transfer');
  expect(screen.getByDisplayValue('QIM')).toBeTruthy();
  await press('Close Balance Transfers');
  expect(screen.queryByDisplayValue('QIM')).toBeNull();

  await press('Balance Transfers');
  await press('+ Create Balance Transfer');
  await type(/^Description/, 'Fuel');
  await press('Close Balance Transfers');
  await answerDialog('Discard unsaved form?', 'Keep editing');
  expect(screen.getByDisplayValue('Fuel')).toBeTruthy();
});

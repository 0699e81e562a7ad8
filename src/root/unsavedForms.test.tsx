import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { publishAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { AppScreensContext } from '@/navigation/screens/appScreens';
import { ModulesScreen } from '@/navigation/workspace/ModulesScreen';
import { currentDialog } from '@/platform/dialogs';

import { createSide } from '../../review-service/side';
import { answerDialog, openScreen, press, readMessages, settle, type } from '../../test/openScreen';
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

it.each([
  ['Brands', '+ Create Brands', /^Note/, 'Discard unsaved form?'],
  ['Trips', 'Create Trip', /^Description/, 'Discard unsaved form?'],
  ['Maintenance, service & tyres', 'Extra details', /^Description/, 'Discard unsaved form?'],
  ['Monthly expenses', 'Details', /^Amount to pay/, 'Discard unsaved form?'],
  ['Truck Documents', '+ Add document', /^LATRA permit/, 'Discard unsaved document?'],
  ['HR & Payroll', 'Add Employee', /^Full name/, 'Unsaved changes'],
])('asks before %s closes with a half-typed form', async (module, button, field, question) => {
  await openModules();
  await press(module);
  await press(button);
  await press(`Close ${module}`);
  expect(screen.queryByLabelText(field)).toBeNull();

  await press(module);
  await press(button);
  await type(field, '7');
  await press(`Close ${module}`);
  expect(currentDialog()?.title).toBe(question);
  await readMessages();
  expect(screen.getByDisplayValue('7')).toBeTruthy();
});

it('asks once before the unsaved expense of a hidden tab is lost', async () => {
  await openModules();
  await press('Expenses');
  await press('+ Add expense');
  await type(/^Description/, 'Fuel');
  // As after a press on a notification
  act(() => publishAuthorizedDestination({ screen: 'requests-approvals', recordId: '', eventType: '' }));
  await settle();
  await press('Close Expenses');
  await answerDialog('Discard unsaved expense?', 'Keep editing');

  const select = (name: string) => fireEvent.press(screen.getByRole('tab', { name }));
  select('Expenses');
  await settle();
  select('Requests & Approvals');
  await answerDialog('Discard unsaved expense?', 'Discard');
  await press('Close Expenses');
  expect(currentDialog()).toBeNull();
  expect(screen.queryByRole('tab', { name: 'Expenses' })).toBeNull();
});

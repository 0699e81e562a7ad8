import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { publishAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { AppScreensContext } from '@/navigation/screens/appScreens';
import { ModulesScreen } from '@/navigation/workspace/ModulesScreen';
import { currentDialog } from '@/platform/dialogs';

import type { Faults } from '../../review-service/faults';
import { createSide } from '../../review-service/side';
import { answerDialog, openScreen, press, readMessages, settle, type } from '../../test/openScreen';
import { appScreens } from './appScreens';

const Stack = createNativeStackNavigator();

beforeAll(() => jest.useFakeTimers());

async function openModules(): Promise<Faults> {
  const modules = (
    <AppScreensContext value={appScreens}>
      <Stack.Navigator>
        <Stack.Screen name="Modules" component={ModulesScreen} />
      </Stack.Navigator>
    </AppScreensContext>
  );
  return openScreen(modules, 'Admin', createSide('live'));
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
  // The form stays open overnight, and proposes the next day.
  jest.setSystemTime(Date.now() + 24 * 60 * 60_000);
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  await press('Close Balance Transfers');
  expect(screen.queryByDisplayValue('QIM')).toBeNull();

  await press('Balance Transfers');
  await press('+ Create Balance Transfer');
  await type(/^Description/, 'Fuel');
  await press('Hide');
  await press('+ Create Balance Transfer');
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

it('asks before another module for expenses takes the place of a half-typed form', async () => {
  await openModules();
  await press('Monthly expenses');
  await press('Details');
  await type(/^Amount to pay/, '7');
  await press('Back to module list');
  await press('Expenses');
  await answerDialog('Discard unsaved form?', 'Keep editing');
  await press('Monthly expenses');
  expect(screen.getByDisplayValue('7')).toBeTruthy();
});

it('keeps a module open while its form is being sent, because the server may refuse it', async () => {
  const faults = await openModules();
  await press('Brands');
  await press('+ Create Brands');
  await type(/^Name/, 'Fuso');
  faults.add({ method: 'POST', fault: { kind: 'held' } });
  await press('Create Brands');
  await press('Close Brands');
  await answerDialog('Still being sent', 'OK');
  faults.clear();
  await settle();
  await readMessages();
  await press('Close Brands');
  expect(currentDialog()).toBeNull();
});

it('lets a module close after a lost answer, even if its list is still reloading', async () => {
  const faults = await openModules();
  await press('Brands');
  await press('+ Create Brands');
  await type(/^Name/, 'Fuso');
  faults.add({ method: 'POST', fault: { kind: 'lost reply' } });
  faults.add({ method: 'GET', fault: { kind: 'held' } });
  await press('Create Brands');
  await readMessages();
  await press('Close Brands');
  await answerDialog('Discard unsaved form?', 'Discard');
  expect(screen.queryByDisplayValue('Fuso')).toBeNull();
  faults.clear();
});

it('asks once before the unsaved expense of a hidden tab is lost', async () => {
  const select = (name: string) => fireEvent.press(screen.getByRole('tab', { name }));
  await openModules();
  await press('Expenses');
  await press('+ Add expense');
  // The expense stays on screen, so the user may go on typing.
  await type(/^Description/, 'Fu');
  select('Expenses');
  await answerDialog('Discard unsaved expense?', 'Discard');
  await type(/^Description/, 'Fuel');
  // As after a press on a notification
  act(() => publishAuthorizedDestination({ screen: 'requests-approvals', recordId: '', eventType: '' }));
  await settle();
  await press('Close Expenses');
  await answerDialog('Discard unsaved expense?', 'Keep editing');

  select('Expenses');
  await settle();
  select('Requests & Approvals');
  await answerDialog('Discard unsaved expense?', 'Discard');
  await press('Close Expenses');
  expect(currentDialog()).toBeNull();
  expect(screen.queryByRole('tab', { name: 'Expenses' })).toBeNull();
});

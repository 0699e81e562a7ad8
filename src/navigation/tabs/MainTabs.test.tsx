import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { useEffect } from 'react';
import { Text } from 'react-native';

import { publishAuthorizedDestination } from '@/core/navigation/authorizedDestination';
import { navigationRef } from '@/core/navigation/navigationRef';
import { AuthContext } from '@/core/session/useAuth';
import { clearStartupNavigation, writeSessionNav } from '@/core/startup/sessionNav';
import { navigateCeoModuleOpen } from '@/navigation/opening/openModule';
import { type AppScreens, AppScreensContext } from '@/navigation/screens/appScreens';
import type { ResourceListScreenProps } from '@/navigation/screens/resourceListProps';
import { currentDialog } from '@/platform/dialogs';
import { confirmDiscard } from '@/ui/dialogs/confirmAction';
import { useBeforeClose } from '@/ui/dialogs/useBeforeClose';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { answerRequests } from '../../../test/platform/httpTransport';
import { mapTabSessionStore, setTabSessionStore } from '../../../test/platform/tabSessionStore';
import { signedIn } from '../../../test/sessions';
import { MainTabs } from './MainTabs';

const Stack = createNativeStackNavigator();

/** Replaces the generic list, and shows what it was opened with. */
function List({ title, initialQuery, focusId, initialInvoiceStatusFilter, ...list }: ResourceListScreenProps) {
  const { onEmbeddedModuleActions } = list;
  useEffect(() => {
    onEmbeddedModuleActions?.({ hasUnsavedPosting: () => title === 'Expenses' });
    return () => onEmbeddedModuleActions?.(null);
  }, [onEmbeddedModuleActions, title]);
  return <Text testID="list">{[title, initialQuery, focusId, initialInvoiceStatusFilter].join()}</Text>;
}

function HalfTypedPayment() {
  useBeforeClose(() => confirmDiscard('payment'));
  return null;
}

const screens: AppScreens = {
  HrScreen: lazyCode(async () => HalfTypedPayment),
  ResourceListScreen: lazyCode(async () => List),
  FleetMaintenanceScreen: lazyCode(async () => ({ focusId }) => <Text>{`Fleet ${focusId}`}</Text>),
  OwnerOwnStatementScreen: lazyCode(async () => () => <Text>Own statement</Text>),
};

async function openApp(role: string) {
  render(
    <AuthContext value={signedIn(role)}>
      <AppScreensContext value={screens}>
        <NavigationContainer ref={navigationRef}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="Main" component={MainTabs} />
          </Stack.Navigator>
        </NavigationContainer>
      </AppScreensContext>
    </AuthContext>,
  );
  await settle();
}

const settle = () => act(() => jest.advanceTimersByTimeAsync(20));
const lists = () => screen.queryAllByTestId('list', { includeHiddenElements: true }).map(({ props }) => props.children);

beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  answerRequests(() => ({ data: {} }));
  setTabSessionStore(null);
  clearStartupNavigation();
});

it('applies the request that opens the workspace once and whole, and in the place of the last visit', async () => {
  await openApp('Clerk');
  writeSessionNav({ tab: 'Modules', moduleId: 'suppliers' });
  const request = { query: 'T1', itemId: '7', invoiceFilter: 'unpaid' };
  act(() => navigateCeoModuleOpen('invoices', request));
  await waitFor(() => expect(lists()).toEqual(['Invoices,T1,7,unpaid']));

  fireEvent.press(screen.getByRole('button', { name: 'Back to module list' }));
  act(() => navigateCeoModuleOpen('invoices', request));
  await settle();
  expect(lists()).toEqual(['Invoices,T1,7,unpaid']);
  expect(screen.getByTestId('list')).toBeTruthy();
});

it('shows the module on view as it was opened after a reload of the page', async () => {
  setTabSessionStore(mapTabSessionStore());
  await openApp('Clerk');
  act(() => navigateCeoModuleOpen('invoices', { query: 'T1', invoiceFilter: 'unpaid' }));
  await settle();
  screen.unmount();
  await openApp('Clerk');
  expect(lists()).toEqual(['Invoices,T1,,unpaid']);
});

async function answerQuestion(answer: string): Promise<void> {
  const dialog = currentDialog();
  const choice = dialog?.choices.find(({ label }) => label === answer);
  await act(async () => choice && dialog?.answer(choice));
}

it('asks before a half posted expense is left', async () => {
  await openApp('Clerk');
  act(() => navigateCeoModuleOpen('invoices'));
  await settle();
  act(() => navigateCeoModuleOpen('expenses'));
  await settle();
  const leave = async (answer: string) => {
    fireEvent.press(screen.getByRole('tab', { name: 'Invoices' }));
    await answerQuestion(answer);
    return screen.getByTestId('list').props.children;
  };
  expect(await leave('Keep editing')).toBe('Expenses,,,all');
  expect(await leave('Discard')).toBe('Invoices,,,all');
});

it('asks before a module closes with a half-typed form, also from another tab', async () => {
  await openApp('Clerk');
  for (const module of ['hr', 'invoices'] as const) {
    act(() => navigateCeoModuleOpen(module));
    await settle();
  }
  for (const [answer, left] of [['Keep editing', 1] as const, ['Discard', 0] as const]) {
    fireEvent.press(screen.getByRole('button', { name: 'Close HR & Payroll' }));
    await answerQuestion(answer);
    expect(screen.queryAllByRole('tab', { name: 'HR & Payroll' })).toHaveLength(left);
  }
});

it.each([
  ['Clerk', 'Fleet 7'],
  ['Tracking', 'Fleet 7'],
  ['Truck Owner', 'Own statement'],
])('leads a %s from the notice of a breakdown to: %s', async (role, shown) => {
  await openApp(role);
  publishAuthorizedDestination({ screen: 'breakdown', recordId: '7', eventType: '' });
  act(() => navigationRef.navigate('Main', { screen: 'Modules' }));
  await screen.findByText(shown);
});

/*
 * Runs the catalogue with the real useModuleMenu hook against a fake server, fake device storage
 * and fake timers. Each test signs in with a role, lets pending work finish, then acts through the
 * labels that a screen reader would announce. The results are checked on screen, in the last
 * request sent and in the stored texts.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen, within } from '@testing-library/react-native';

import { AuthContext } from '@/core/session/useAuth';

import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { signedIn } from '../../../test/sessions';
import { ModuleCatalogue } from './ModuleCatalogue';
import { useModuleMenu } from './useModuleMenu';

const Stack = createNativeStackNavigator();
const onOpen = jest.fn();

function Catalogue() {
  const menu = useModuleMenu();
  return <ModuleCatalogue menu={menu} onOpen={onOpen} unreadNotices={0} notices={null} onToggleNotices={() => {}} />;
}

/**
 * Runs a second of fake time inside act, so that timers and the promises waiting on them finish,
 * and React renders the result, before the next check.
 */
const settle = () => act(() => jest.advanceTimersByTimeAsync(1000));

async function open(role: string) {
  render(
    <AuthContext value={signedIn(role)}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="Modules" component={Catalogue} />
        </Stack.Navigator>
      </NavigationContainer>
    </AuthContext>,
  );
  await settle();
}

beforeAll(() => jest.useFakeTimers());
// The server answers with no pins, so the menu falls back to the default pins of the role.
// Clearing the storage keeps one test's saved choices out of the next.
beforeEach(() => {
  storedTexts.clear();
  answerRequests(() => ({ data: { pinnedModuleIds: [], recentModuleIds: [] } }));
});

const unpinButtons = () =>
  screen.getAllByLabelText(/^Unpin .* from my menu$/).map((each) => each.props.accessibilityLabel);

it('starts with the pins of the seat, and lets the user change and search them', async () => {
  await open('Clerk');
  expect(unpinButtons()).toEqual([
    'Unpin Expenses from my menu',
    'Unpin Requests & Approvals from my menu',
    'Unpin Invoices from my menu',
  ]);
  // Unpinning comes before editing because the menu hides its unpin buttons while editing, and the
  // move buttons exist only then. The order goes from expenses, requests, invoices to expenses,
  // invoices, then gains the new pin at the end, and the move puts invoices first.
  fireEvent.press(screen.getByLabelText('Unpin Requests & Approvals from my menu'));
  fireEvent.press(screen.getByLabelText('Pin Selcom disbursement'));
  fireEvent.press(screen.getByLabelText('Edit my menu'));
  fireEvent.press(screen.getByLabelText('Move Invoices left'));
  await settle();
  const saved = sentRequests.filter(({ method }) => method === 'PUT').at(-1);
  expect(saved?.body).toMatchObject({ pinnedModuleIds: ['invoices', 'expenses', 'selcom-disbursement'] });

  fireEvent.changeText(screen.getByPlaceholderText('Search modules by name…'), 'in');
  screen.getByText('Results');
  expect(screen.queryByText('My menu')).toBeNull();
});

it('shows what the seat hides only while the switch is on', async () => {
  await open('HR Manager');
  // A function, so that each call searches the tree as it is after the latest render.
  const cards = () => within(screen.getByLabelText('All module groups'));
  expect(cards().queryByText('Customers')).toBeNull();
  fireEvent(screen.getByLabelText('Toggle show all modules'), 'valueChange', true);
  await settle();
  fireEvent.press(cards().getByText('Customers'));
  expect(onOpen).toHaveBeenCalledWith('customers');
  expect(storedTexts.get('qim_modules_show_all')).toBe('1');
});

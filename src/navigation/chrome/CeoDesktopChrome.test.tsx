import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Dimensions, Text } from 'react-native';

import { navigationRef } from '@/core/navigation/navigationRef';
import { AuthContext } from '@/core/session/useAuth';

import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { setKeyboardHeight } from '../../../test/platform/keyboard';
import { signedIn } from '../../../test/sessions';
import { CeoDesktopChrome } from './CeoDesktopChrome';

const SEARCH = 'Search modules, actions, trucks, trips or invoices';
const Stack = createNativeStackNavigator();

const searches = new Map<string, (answer: Answer) => void>();

// All tests share one fake clock, because the request limiter remembers when it sent the last request.
beforeAll(() => jest.useFakeTimers());
beforeEach(() => {
  searches.clear();
  answerRequests(({ url }) => {
    const [, text] = url.split('/command-center/search?q=');
    return text ? new Promise((resolve) => searches.set(decodeURIComponent(text), resolve)) : { data: {} };
  });
});

const pass = (ms = 0) => act(() => jest.advanceTimersByTimeAsync(ms));

async function open(role: string, width: number) {
  Dimensions.set({ window: { width, height: 800, scale: 1, fontScale: 1 } });
  render(
    <AuthContext value={signedIn(role)}>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator>
          <Stack.Screen name="Main">
            {() => (
              <CeoDesktopChrome>
                <Text>The tabs</Text>
              </CeoDesktopChrome>
            )}
          </Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </AuthContext>,
  );
  await pass();
}

it.each([
  ['Clerk', 719, ['Open menu', SEARCH, 'Notifications']],
  ['Clerk', 720, ['Open menu', 'Notifications']],
  ['Clerk', 900, ['Expand sidebar', 'Notifications']],
  ['Clerk', 1100, ['Collapse sidebar', 'Notifications']],
  ['Driver', 1100, []],
])('gives a %s in a window of %d the buttons %j', async (role, width, buttons) => {
  await open(role, width);
  screen.getByText('The tabs');
  const names = screen
    .queryAllByRole('button')
    .map((button) => button.props.accessibilityLabel ?? button.props['aria-label']);
  expect(names.filter((name) => !String(name).startsWith('Profile'))).toEqual(buttons);
});

it('keeps the search window open when the keyboard of a small phone opens', async () => {
  await open('Clerk', 360);
  fireEvent.press(screen.getByLabelText(SEARCH));
  act(() => setKeyboardHeight(400));
  screen.getByLabelText('Close search');
  act(() => setKeyboardHeight(0));
});

it('opens a record with Enter only when it answers the text that stands there', async () => {
  await open('CEO', 1100);
  const field = screen.getByLabelText(SEARCH);
  const type = async (text: string) => {
    fireEvent.changeText(field, text);
    await pass(500);
  };
  const truck = (id: string) => ({
    data: { hits: [{ title: `T ${id} DQC`, openModuleId: 'trucks', openItemId: id }] },
  });
  const opened = () => navigationRef.getCurrentRoute()?.params;

  await type('103 dqc');
  await type('105 dqc');
  searches.get('103 dqc')?.(truck('103'));
  await pass();
  expect(screen.queryByText('T 103 DQC')).toBeNull();
  searches.get('105 dqc')?.(truck('105'));
  await pass();
  screen.getByText('T 105 DQC');

  await type('106 dqc');
  screen.getByText('T 105 DQC');
  fireEvent(field, 'submitEditing');
  expect(opened()).toBeUndefined();

  // Enter was already pressed, so the record opens as soon as the answer arrives.
  searches.get('106 dqc')?.(truck('106'));
  await pass();
  expect(opened()).toMatchObject({ screen: 'Modules', params: { openModuleId: 'trucks', openItemId: '106' } });
  expect(screen.getByLabelText(SEARCH).props.value).toBe('');

  await type('107 dqc');
  fireEvent(field, 'submitEditing');
  await type('108 dqc');
  searches.get('108 dqc')?.(truck('108'));
  await pass();
  expect(opened()).toMatchObject({ params: { openItemId: '106' } });
});

it('offers no record of a module that the roles may not see, and tells a failure from an empty answer', async () => {
  await open('Clerk', 1100);
  const field = screen.getByLabelText(SEARCH);
  fireEvent.changeText(field, 'juma');
  await pass(500);
  searches.get('juma')?.({ data: [{ title: 'Juma', openModuleId: 'users' }] });
  await pass();
  screen.getByText('No authorized records matched.');
  expect(screen.queryByText('Juma')).toBeNull();

  fireEvent.changeText(field, 'asha');
  await pass(500);
  searches.get('asha')?.({ status: 403, data: {} });
  await pass();
  screen.getByText('Search could not be loaded.');

  fireEvent.changeText(field, 'a');
  await pass(500);
  screen.getByText('Type at least 2 characters for records.');
  expect(sentRequests.filter(({ url }) => url.includes('?q='))).toHaveLength(2);
});

it('counts the unread notifications again when all were marked read', async () => {
  let unread = 3;
  answerRequests(({ url }) => {
    if (url.endsWith('/read-all')) unread = 0;
    return { data: { unread } };
  });
  await open('Clerk', 1100);
  screen.getByText('3');
  fireEvent.press(screen.getByLabelText('Notifications'));
  fireEvent.press(await screen.findByText('Mark all as read'));
  await pass(500);
  expect(screen.queryByText('3')).toBeNull();
});

import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet, TextInput, View } from 'react-native';

import { getApiEnvironment, setApiEnvironment } from '@/core/environment/apiEnvironment';
import { saveQuickLogin } from '@/core/session/quickSignIn';
import { AuthContext, type AuthContextValue } from '@/core/session/useAuth';
import { currentDialog } from '@/platform/dialogs';

import { setForegroundState } from '../../../test/platform/appState';
import { reader } from '../../../test/platform/biometrics';
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { setKeyboardHeight } from '../../../test/platform/keyboard';
import { signedOut } from '../../../test/sessions';
import { LoginScreen } from './LoginScreen';

const Stack = createNativeStackNavigator();
const login = jest.fn<Promise<void>, Parameters<AuthContextValue['login']>>();

async function showScreen() {
  render(
    <AuthContext value={{ ...signedOut, login }}>
      <NavigationContainer>
        <Stack.Navigator>
          <Stack.Screen name="Login" component={LoginScreen} />
        </Stack.Navigator>
      </NavigationContainer>
    </AuthContext>,
  );
  await screen.findByLabelText('Ingia / Log in');
}

const identifierField = () => screen.getByPlaceholderText(/^07\d{8} au /);
const passwordField = () => screen.getByPlaceholderText('Nenosiri / Password');

async function press(label: string) {
  await act(async () => {
    fireEvent.press(screen.getByLabelText(label));
  });
}

async function signIn(identifier: string, password: string) {
  fireEvent.changeText(identifierField(), identifier);
  fireEvent.changeText(passwordField(), password);
  await press('Ingia / Log in');
}

/** Closes the open dialog and returns its title and text. */
function readDialog(): string | null {
  const dialog = currentDialog();
  const [choice] = dialog?.choices ?? [];
  if (!dialog || !choice) return null;
  dialog.answer(choice);
  return `${dialog.title}: ${dialog.message}`;
}

beforeEach(async () => {
  login.mockReset().mockResolvedValue();
  setBuildConfig({});
  reader.ready = false;
  await setApiEnvironment('live');
});

test('the identifier is sent trimmed, the password as typed', async () => {
  await showScreen();
  await signIn(' 0712345678 ', ' secret ');
  expect(login).toHaveBeenCalledWith('0712345678', ' secret ', { suggestBiometricSave: true });
  expect(readDialog()).toBeNull();
});

test.each([
  ['  ', 'secret'],
  ['0712345678', '  '],
])('with %j and %j nothing is sent', async (identifier, password) => {
  await showScreen();
  await signIn(identifier, password);
  expect(login).not.toHaveBeenCalled();
  expect(readDialog()).toMatch(/^Taarifa hazijakamilika \/ Missing details: /);
});

test.each([
  [new Error('Wrong password.'), 'Wrong password.'],
  ['a text', 'Login failed.'],
])('a refused sign-in says why and keeps the fields (%s)', async (failure, sentence) => {
  login.mockRejectedValue(failure);
  await showScreen();
  await signIn('0712345678', 'secret');
  expect(readDialog()).toBe(`Imeshindikana kuingia / Login failed: ${sentence}`);
  expect(identifierField().props.value).toBe('0712345678');
  expect(passwordField().props.value).toBe('secret');
});

test('while a sign-in runs neither the button nor the return key starts another', async () => {
  login.mockReturnValue(new Promise(() => {}));
  await showScreen();
  await signIn('0712345678', 'secret');
  await press('Ingia / Log in');
  fireEvent(passwordField(), 'submitEditing');
  expect(login).toHaveBeenCalledTimes(1);
});

test('saved credentials sign in after a fingerprint; a cancelled check says nothing', async () => {
  await saveQuickLogin('0712345678', 'secret');
  await showScreen();
  expect(screen.queryByLabelText('Face ID / alama ya kidole')).toBeNull();

  reader.ready = true;
  await act(async () => setForegroundState('active'));
  reader.accepts = false;
  await press('Face ID / alama ya kidole');
  expect(login).not.toHaveBeenCalled();
  expect(readDialog()).toBeNull();

  reader.accepts = true;
  login.mockRejectedValue(new Error('Wrong password.'));
  await press('Face ID / alama ya kidole');
  expect(login).toHaveBeenCalledWith('0712345678', 'secret');
  expect(readDialog()).toBe('Quick sign-in failed: Wrong password.');

  await press('App Review synthetic');
  expect(screen.queryByLabelText('Face ID / alama ya kidole')).toBeNull();
});

test('the service is chosen here, unless the build has chosen it', async () => {
  await showScreen();
  await press('App Review synthetic');
  expect(getApiEnvironment()).toBe('synthetic');
  expect(screen.getByText(/A failed sign-in stays on this service/)).toBeTruthy();
  screen.unmount();

  setBuildConfig({ settings: { forceAppReview: '1' } });
  await showScreen();
  expect(screen.queryByLabelText('HARBO company live')).toBeNull();
  expect(screen.getByText(/synthetic records on reviewapi/)).toBeTruthy();
});

test.each([
  ['0700000002', 1],
  ['0700 000002', 0],
])('%s, one of the listed numbers or not, moves on to the password %d times', async (typed, moves) => {
  setBuildConfig({ settings: { autofocusIdentifiers: '0700000001, 0700000002' } });
  await showScreen();
  const focus = jest.spyOn(TextInput.prototype, 'focus').mockClear();
  jest.useFakeTimers();
  fireEvent.changeText(identifierField(), '0700000001');
  fireEvent.changeText(identifierField(), typed);
  act(() => jest.advanceTimersByTime(100));
  jest.useRealTimers();
  expect(focus).toHaveBeenCalledTimes(moves);
});

test('a phone app that was given no address of the server says so', async () => {
  setBuildConfig({ settings: { apiUrl: 'https://harbo.test/api' } });
  await showScreen();
  expect(screen.queryByText(/anwani ya server/)).toBeNull();
  screen.unmount();
  setBuildConfig({ settings: { apiUrl: 'http://localhost:4010/api' } });
  await showScreen();
  screen.getByText(/anwani ya server/);
});

test('the fields can be scrolled above the keyboard', async () => {
  await showScreen();
  const heights = () => screen.UNSAFE_getAllByType(View).map(({ props }) => StyleSheet.flatten(props.style)?.height);
  expect(heights()).not.toContain(270);
  act(() => setKeyboardHeight(270));
  expect(heights()).toContain(270);
});

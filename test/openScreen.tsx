import { NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import type { Faults } from '../review-service/faults';
import { accountWithRole } from '../review-service/records/accounts';
import { issueToken } from '../review-service/sessionTokens';
import type { Side } from '../review-service/side';
import { sessionChangeListeners } from '../src/core/http/sessionEpoch';
import { AuthContext, useAuth } from '../src/core/session/useAuth';
import { currentDialog } from '../src/platform/dialogs';
import { answerFromReview } from './reviewAnswers';
import { signedIn } from './sessions';

// The first run has to compile whole screens during the test.
jest.setTimeout(240_000);

/**
 * Renders a screen for a user with this role, connected to the review service. `live.bookings` contains everything the
 * screen has saved. Needs Jest's fake timers. Use the returned `Faults` to make requests fail.
 */
export async function openScreen(shown: ReactElement, role: string, live: Side): Promise<Faults> {
  // Clears what is left of the last user's session.
  sessionChangeListeners.tell();
  const faults = answerFromReview(live);
  const token = issueToken(accountWithRole(live.records.accounts, role), 'live', 'screen');
  render(
    <AuthContext value={{ ...signedIn(role), token }}>
      <NavigationContainer>{shown}</NavigationContainer>
    </AuthContext>,
  );
  await settle();
  return faults;
}

/** For components that need the token as a property. */
export function WithToken({ draw }: { draw(token: string): ReactElement }) {
  const { token } = useAuth();
  return token && draw(token);
}

/** Moves time forward until running requests are answered. */
export function settle(): Promise<void> {
  return act(() => jest.advanceTimersByTimeAsync(3000));
}

/** Presses the first enabled button with this name. */
export async function press(name: string | RegExp): Promise<void> {
  const [button] = await screen.findAllByRole('button', { name, disabled: false });
  if (button) fireEvent.press(button);
  await settle();
}

/** Presses a button in the dialog with this title. Returns the dialog's message. */
export async function answerDialog(title: string, label: string): Promise<string> {
  const dialog = currentDialog();
  expect(dialog?.title).toBe(title);
  dialog?.choices.filter((choice) => choice.label === label).forEach(dialog.answer);
  await settle();
  return dialog?.message ?? '';
}

export async function type(field: string | RegExp, text: string): Promise<void> {
  const [input] = [...screen.queryAllByLabelText(field), ...screen.queryAllByPlaceholderText(field)];
  if (!input) throw new Error(`There is no field ${field}.`);
  fireEvent(input, 'focus');
  fireEvent.changeText(input, text);
  await settle();
}

export async function readMessages(): Promise<void> {
  for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
    dialog.choices.filter(({ tone }) => tone === 'cancel').forEach(dialog.answer);
    await settle();
  }
}

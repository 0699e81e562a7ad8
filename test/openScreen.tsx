import { NavigationContainer } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import type { Faults } from '../review-service/faults';
import { accountWithRole } from '../review-service/records/accounts';
import { issueToken } from '../review-service/sessionTokens';
import type { Side } from '../review-service/side';
import { sessionChanged } from '../src/core/http/sessionEpoch';
import { AuthContext, useAuth } from '../src/core/session/useAuth';
import { currentDialog } from '../src/platform/dialogs';
import { answerFromReview } from './reviewAnswers';
import { signedIn } from './sessions';

// A first run compiles whole screens inside the test.
jest.setTimeout(240_000);

/**
 * Opens a screen for somebody with this role, with the review service as its server: `live.bookings` holds all that
 * is written there. Needs Jest's fake timers. Gives what can go wrong with the server.
 */
export async function openScreen(shown: ReactElement, role: string, live: Side): Promise<Faults> {
  // Nothing is left of whoever worked before.
  sessionChanged.tell();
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

/** For what is given the token instead of asking for it. */
export function WithToken({ draw }: { draw(token: string): ReactElement }) {
  const { token } = useAuth();
  return token && draw(token);
}

/** Lets the time pass in which what is on its way arrives. */
export function settle(): Promise<void> {
  return act(() => jest.advanceTimersByTimeAsync(3000));
}

/** Presses the first button of this name that can be pressed. */
export async function press(name: string | RegExp): Promise<void> {
  const [button] = await screen.findAllByRole('button', { name, disabled: false });
  if (button) fireEvent.press(button);
  await settle();
}

/** Answers the question with this title; gives what it says. */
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

/** Closes what is told of an outcome. */
export async function readMessages(): Promise<void> {
  for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
    dialog.choices.filter(({ tone }) => tone === 'cancel').forEach(dialog.answer);
    await settle();
  }
}

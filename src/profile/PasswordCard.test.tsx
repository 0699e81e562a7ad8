import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { hasSavedQuickLogin, saveQuickLogin } from '@/core/session/quickSignIn';

import { answerRequests, TransportFailure } from '../../test/platform/httpTransport';
import { PasswordCard } from './PasswordCard';

it.each([
  ['is forgotten when nobody knows whether the password has changed', true, false],
  ['stays when the change was refused', false, true],
])('the saved quick sign-in %s', async (_, isLost, isKept) => {
  await saveQuickLogin('asha', 'old');
  answerRequests(() =>
    isLost ? new TransportFailure('ERR_NETWORK', 'Network Error') : { status: 422, data: { message: 'Wrong.' } },
  );
  render(<PasswordCard token="token" onForgotten={() => {}} />);
  fireEvent.press(screen.getByRole('button', { name: 'Password' }));
  fireEvent.changeText(screen.getByLabelText(/^Current password/), 'old');
  fireEvent.changeText(screen.getByLabelText(/^New password/), 'new');
  fireEvent.changeText(screen.getByLabelText(/^Confirm new password/), 'new');
  await act(async () => fireEvent.press(screen.getByRole('button', { name: 'Save new password' })));
  expect(await hasSavedQuickLogin()).toBe(isKept);
});

import { act, fireEvent, render, screen, within } from '@testing-library/react-native';
import { useState } from 'react';
import { Modal, TextInput } from 'react-native';

import { clearSessionExpiry, sessionExpiry } from '@/core/http/sessionExpiry';
import { AuthContext } from '@/core/session/useAuth';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';

import { signedIn } from '../../test/sessions';
import { AppShell } from './AppShell';

function Form() {
  const [amount, setAmount] = useState('');
  return <TextInput aria-label="Amount" value={amount} onChangeText={setAmount} />;
}

it('the user signs in again inside an open window, and its form stays as it is', async () => {
  const session = signedIn('Accountant');
  render(
    <AuthContext value={{ ...session, user: { ...session.user, email: 'grace@harbo.example' } }}>
      <AppShell>
        <SheetWindow title="Record payment" onClose={() => {}}>
          <Form />
        </SheetWindow>
      </AppShell>
    </AuthContext>,
  );
  fireEvent.changeText(screen.getByLabelText('Amount'), '5000');
  act(() => sessionExpiry.setState({ isExpired: true }));
  // An iPhone shows a second window only if it is inside the first.
  const openWindow = within(screen.UNSAFE_getByType(Modal));
  fireEvent.press(openWindow.getByLabelText('Sign in again'));
  expect(await openWindow.findByText('grace@harbo.example')).toBeTruthy();
  act(clearSessionExpiry);
  expect(screen.queryByLabelText('Sign in again')).toBeNull();
  expect(screen.getByLabelText('Amount').props.value).toBe('5000');
});

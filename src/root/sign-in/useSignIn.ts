import { useState } from 'react';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { authenticateAndReadQuickLogin } from '@/core/session/quickSignIn';
import { useAuth } from '@/core/session/useAuth';
import { errorText } from '@/core/text/errorText';
import { showAlert } from '@/platform/dialogs';

/** Signs in with a password or a fingerprint, but only once at a time. */
export function useSignIn() {
  const { login, submitting } = useAuth();
  const [quickBusy, setQuickBusy] = useState(false);
  const [guard, working] = useActionGuard();

  return {
    submitting,
    quickBusy,
    working,

    signIn(identifier: string, password: string): void {
      if (submitting) return;
      guard(async () => {
        if (!identifier.trim() || !password.trim()) {
          showAlert(
            'Taarifa hazijakamilika / Missing details',
            'Weka nambari ya simu au barua pepe, na nenosiri / Please enter phone or email and password.',
          );
          return;
        }
        try {
          await login(identifier.trim(), password, { suggestBiometricSave: true });
        } catch (error) {
          showAlert('Imeshindikana kuingia / Login failed', errorText(error, 'Login failed.'));
        }
      });
    },

    /** Uses the password saved on this device, after checking a face or fingerprint. */
    quickSignIn(): void {
      if (submitting) return;
      guard(async () => {
        setQuickBusy(true);
        try {
          const saved = await authenticateAndReadQuickLogin();
          if (saved) await login(saved.identifier, saved.password);
        } catch (error) {
          showAlert('Quick sign-in failed', errorText(error, 'Sign-in failed.'));
        } finally {
          setQuickBusy(false);
        }
      });
    },
  };
}

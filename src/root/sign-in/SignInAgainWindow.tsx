import { useState } from 'react';
import { Text } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { signInAgain } from '@/core/session/signInAgain';
import { useAuth } from '@/core/session/useAuth';
import { errorText } from '@/core/text/errorText';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { PasswordField } from '@/ui/inputs/PasswordField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

/** Asks for the password when the session has expired. The open screen behind this window stays as it is. */
export function SignInAgainWindow({ onClose }: { onClose(): void }) {
  const { t } = useDriverLanguage();
  const styles = useStyles(buildCardPageStyles);
  const { user, logout } = useAuth();
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  const [guard, busy] = useActionGuard();
  const account = user?.email || user?.phone_number || '';
  const submit = () =>
    guard(async () => {
      setError('');
      await signInAgain(account, password).catch((failure: unknown) =>
        setError(errorText(failure, 'Unable to login right now.')),
      );
    });
  return (
    <SheetWindow title={t('Ingia tena', 'Sign in again')} maxWidth={420} onClose={onClose}>
      {account !== '' && (
        <>
          <Text style={styles.text}>{account}</Text>
          <PasswordField
            label="Nenosiri / Password"
            value={password}
            onChangeText={setPassword}
            onSubmitEditing={submit}
            error={error}
            autoFocus
          />
        </>
      )}
      <SheetFooter>
        {account !== '' && (
          <ActionButton label={t('Ingia', 'Log in')} busy={busy} disabled={!password} onPress={submit} />
        )}
        <ActionButton
          label={t('Tumia akaunti nyingine', 'Use another account')}
          tone="quiet"
          onPress={() => void logout()}
        />
      </SheetFooter>
    </SheetWindow>
  );
}

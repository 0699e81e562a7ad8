import { useState } from 'react';
import { View } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnconfirmedWriteError, writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { clearQuickLogin } from '@/core/session/quickSignIn';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FoldingSection } from '@/ui/inputs/FoldingSection';
import { PasswordField } from '@/ui/inputs/PasswordField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

const MAY_BE_CHANGED =
  "We don't know whether your password was changed. Save it again. If your current password is refused, the new one already works.";

interface PasswordCardProps {
  readonly token: string;
  /** The saved quick sign-in was deleted, because it contains the old password. */
  onForgotten(): unknown;
}

export function PasswordCard(props: PasswordCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const [isOpen, setOpen] = useState(false);
  return (
    <View style={styles.card}>
      <FoldingSection
        title="Password"
        hint="Tap to change your password."
        isOpen={isOpen}
        onToggle={() => setOpen(!isOpen)}
      >
        <PasswordForm {...props} onChanged={() => setOpen(false)} />
      </FoldingSection>
    </View>
  );
}

interface PasswordFormProps extends PasswordCardProps {
  onChanged(): void;
}

function PasswordForm({ token, onForgotten, onChanged }: PasswordFormProps) {
  const styles = useStyles(buildCardPageStyles);
  const [current, setCurrent] = useState('');
  const [next, setNext] = useState('');
  const [confirmed, setConfirmed] = useState('');
  const [problem, setProblem] = useState<{ readonly current?: string; readonly confirmed?: string }>({});
  const [guard, busy] = useActionGuard();

  const forgetQuickSignIn = async () => {
    await clearQuickLogin();
    onForgotten();
  };

  const save = () =>
    guard(async () => {
      if (!current.trim() || !next.trim()) {
        return setProblem({ current: 'Enter current password and new password.' });
      }
      if (next !== confirmed) return setProblem({ confirmed: 'New password and confirmation do not match.' });
      setProblem({});
      try {
        const body = { old_password: current, password: next, password_confirmation: confirmed };
        await mutateAuthedResource('POST', '/change-password', token, body);
      } catch (error) {
        const sentence = parseApiError(error, 'Request failed.');
        const isUnclear = isUnconfirmedWriteError(error);
        // The password may have changed anyway, and the saved quick sign-in would keep sending the old one.
        if (isUnclear) await forgetQuickSignIn();
        const title = writeFailureTitle(error, 'Could not change password');
        return void showAlert(title, isUnclear ? MAY_BE_CHANGED : sentence);
      }
      await forgetQuickSignIn();
      onChanged();
      void showAlert('Success', 'Password changed successfully.');
    });

  return (
    <>
      <PasswordField
        label="Current password"
        autoComplete="current-password"
        error={problem.current}
        value={current}
        onChangeText={setCurrent}
      />
      <PasswordField label="New password" autoComplete="new-password" value={next} onChangeText={setNext} />
      <PasswordField
        label="Confirm new password"
        autoComplete="new-password"
        returnKeyType="done"
        error={problem.confirmed}
        value={confirmed}
        onChangeText={setConfirmed}
      />
      <ActionButton isPressedByEnter label="Save new password" busy={busy} onPress={save} style={styles.send} />
    </>
  );
}

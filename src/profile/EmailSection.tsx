import { useState } from 'react';
import { Text } from 'react-native';

import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { writeFailureTitle } from '@/core/http/unconfirmedWrite';
import { isTruckOwnerRole } from '@/core/roles/roles';
import type { SessionUser } from '@/core/session/sessionUser';
import { useAuth } from '@/core/session/useAuth';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { FoldingSection } from '@/ui/inputs/FoldingSection';
import { FormTextField } from '@/ui/inputs/FormTextField';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import { type Gender, isGenderMissing } from './accountRules';
import { type EmailSaveResult, saveEmail } from './saveEmail';

interface EmailSectionProps {
  readonly token: string;
  readonly user: SessionUser;
}

const GENDERS = [
  { id: 'male', label: 'Male' },
  { id: 'female', label: 'Female' },
] as const;

export function EmailSection({ token, user }: EmailSectionProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <FoldingSection
      title="Email"
      hint={user.email.trim() || 'Not provided — tap to add or edit'}
      isOpen={isOpen}
      onToggle={() => setOpen(!isOpen)}
    >
      <EmailForm token={token} user={user} onSaved={() => setOpen(false)} />
    </FoldingSection>
  );
}

interface EmailFormProps extends EmailSectionProps {
  onSaved(): void;
}

function EmailForm({ token, user, onSaved }: EmailFormProps) {
  const styles = useStyles(buildCardPageStyles);
  const { currentRole, refreshProfile } = useAuth();
  const isOwner = isTruckOwnerRole(currentRole);
  const [emailBefore] = useState(user.email.trim());
  const [email, setEmail] = useState(emailBefore);
  const [gender, setGender] = useState<Gender | null>(null);
  const [refusal, setRefusal] = useState<EmailSaveResult | null>(null);
  const [guard, busy] = useActionGuard();
  const errorOf = (field: string) => (refusal?.status === 'refused' && refusal.field === field ? refusal.sentence : '');

  const save = () =>
    guard(async () => {
      setRefusal(null);
      try {
        const result = await saveEmail(token, isOwner, { email, emailBefore, gender });
        if (result.status === 'refused') {
          setRefusal(result);
          if (result.field === 'account') void showAlert('Profile', result.sentence);
          return;
        }
        await refreshProfile();
        onSaved();
        void showAlert('Saved', result.sentence);
      } catch (error) {
        void showAlert(writeFailureTitle(error, 'Could not save'), parseApiError(error, 'Request failed.'));
      }
    });

  return (
    <>
      <FormTextField
        label="Email address"
        placeholder="name@example.com"
        keyboardType="email-address"
        autoComplete="email"
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="done"
        error={errorOf('email')}
        value={email}
        onChangeText={setEmail}
      />
      {!isOwner && (isGenderMissing(user.gender) || errorOf('gender')) && (
        <CompactChoiceRow
          label="Gender (required once)"
          options={GENDERS}
          value={gender ?? ''}
          error={errorOf('gender')}
          onChange={(chosen) => setGender(chosen || null)}
        />
      )}
      <Text style={styles.hint}>
        Name and phone stay as registered; only email changes here. Use Password below to change your password.
      </Text>
      <ActionButton isPressedByEnter label="Save email" busy={busy} onPress={save} style={styles.send} />
    </>
  );
}

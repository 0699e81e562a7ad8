/*
 * Shows the profile fields and a button for choosing a picture. There is no save step: each change
 * of a text goes straight to onChange, and the fields show what comes back in profile.
 */
import { ActionButton } from '@/ui/buttons/ActionButton';

import { Card } from './Card';
import { FieldRows } from './FieldRows';
import type { SchoolProfile } from './schoolData';

interface ProfileTabProps {
  readonly profile: SchoolProfile;
  onChange(fields: Partial<SchoolProfile>): void;
  onChoosePhoto(): void;
}

const FIELDS = [
  [
    { name: 'name', label: 'Name', placeholder: 'Your name' },
    { name: 'age', label: 'Age', placeholder: 'Example: 8', keyboardType: 'number-pad' },
  ],
  [{ name: 'dateOfBirth', label: 'Date of birth', placeholder: 'Example: 12/05/2017' }],
  [{ name: 'schoolClass', label: 'Class', placeholder: 'Example: Grade 3' }],
] as const;

/**
 * Each change carries a single field, such as { age: '8' }, so the receiver must merge it into the
 * profile. The names in FIELDS must therefore be keys of SchoolProfile.
 */
export function ProfileTab({ profile, onChange, onChoosePhoto }: ProfileTabProps) {
  return (
    <Card title="About me" hint="Fill your details and upload your profile picture.">
      <FieldRows rows={FIELDS} values={profile} onChange={(name, text) => onChange({ [name]: text })} />
      <ActionButton icon="image" label="Upload profile picture" onPress={onChoosePhoto} />
    </Card>
  );
}

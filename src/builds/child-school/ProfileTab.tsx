import { ActionButton } from '@/ui/buttons/ActionButton';

import { Card } from './Card';
import { FieldRow } from './FieldRow';
import { LabeledInput } from './LabeledInput';
import type { SchoolProfile } from './schoolDocument';

interface ProfileTabProps {
  readonly profile: SchoolProfile;
  onChange(fields: Partial<SchoolProfile>): void;
  onChoosePhoto(): void;
}

export function ProfileTab({ profile, onChange, onChoosePhoto }: ProfileTabProps) {
  return (
    <Card title="About me" hint="Fill your details and upload your profile picture.">
      <FieldRow>
        <LabeledInput
          label="Name"
          placeholder="Your name"
          value={profile.name}
          onChangeText={(name) => onChange({ name })}
        />
        <LabeledInput
          label="Age"
          placeholder="Example: 8"
          keyboardType="number-pad"
          value={profile.age}
          onChangeText={(age) => onChange({ age })}
        />
      </FieldRow>
      <FieldRow>
        <LabeledInput
          label="Date of birth"
          placeholder="Example: 12/05/2017"
          value={profile.dateOfBirth}
          onChangeText={(dateOfBirth) => onChange({ dateOfBirth })}
        />
      </FieldRow>
      <FieldRow>
        <LabeledInput
          label="Class"
          placeholder="Example: Grade 3"
          value={profile.schoolClass}
          onChangeText={(schoolClass) => onChange({ schoolClass })}
        />
      </FieldRow>
      <ActionButton icon="image" label="Upload profile picture" onPress={onChoosePhoto} />
    </Card>
  );
}

import { useState } from 'react';

import { emptyPayableInstitutionDraft, type PayableInstitutionDraft } from '@/records/payouts/destinationDraft';
import type { PayoutChannel } from '@/records/payouts/institutions';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { PayableInstitutionFields } from './PayableInstitutionFields';

interface NewDestinationFormProps {
  readonly error?: string;
  readonly busy?: boolean;
  onUse(draft: PayableInstitutionDraft): void;
}

const CHANNELS = [
  { id: 'mobile_money', label: 'Mobile Money' },
  { id: 'bank', label: 'Bank account' },
] as const;

/** Enters an account of the user's own. */
export function NewDestinationForm({ onUse, ...state }: NewDestinationFormProps) {
  const [channel, setChannel] = useState<PayoutChannel>('mobile_money');
  const [entry, setEntry] = useState(emptyPayableInstitutionDraft);
  return (
    <>
      <CompactChoiceRow
        label="Channel"
        value={channel}
        options={CHANNELS}
        onChange={(next) => {
          if (next === channel) return;
          setChannel(next);
          setEntry(emptyPayableInstitutionDraft());
        }}
      />
      <PayableInstitutionFields
        {...state}
        channel={channel}
        value={entry}
        onChange={setEntry}
        saveLabel="Use this destination"
        onSave={onUse}
      />
    </>
  );
}

import { useState } from 'react';

import { useDriverLanguage } from '@/core/language/DriverLanguage';
import { emptyPayableInstitutionDraft, type PayableInstitutionDraft } from '@/records/payouts/destinationDraft';
import type { PayoutChannel } from '@/records/payouts/institutions';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';

import { PayableInstitutionFields } from './PayableInstitutionFields';

interface NewDestinationFormProps {
  readonly error?: string;
  readonly busy?: boolean;
  onUse(draft: PayableInstitutionDraft): void;
  /** Called when the user types an account, before they press the button to use it. */
  onType?(): void;
}

/** The form for a new account on which the user receives money. */
export function NewDestinationForm({ onUse, onType, ...state }: NewDestinationFormProps) {
  const { t } = useDriverLanguage();
  const channels = [
    { id: 'mobile_money', label: t('Simu', 'Mobile Money') },
    { id: 'bank', label: t('Benki', 'Bank account') },
  ] as const;
  const [channel, setChannel] = useState<PayoutChannel>('mobile_money');
  const [entry, setEntry] = useState(emptyPayableInstitutionDraft);
  return (
    <>
      <CompactChoiceRow
        label={t('Njia ya kupokea pesa', 'Channel')}
        value={channel}
        options={channels}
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
        onChange={(next) => {
          setEntry(next);
          onType?.();
        }}
        saveLabel={t('Tumia hii', 'Use this destination')}
        onSave={onUse}
      />
    </>
  );
}

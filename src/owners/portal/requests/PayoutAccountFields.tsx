import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'zustand';

import { PREMIUM_SPACE } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { PayableInstitutionFields } from '@/ui/payouts/PayableInstitutionFields';

import type { OwnerPayoutViewModel } from './ownerPayoutViewModel';

interface PayoutAccountFieldsProps {
  readonly viewModel: OwnerPayoutViewModel;
  /** The amount to be paid, which the name lookup needs. Null for the amount in the form. */
  readonly amount: number | null;
  readonly saveLabel: string;
}

/**
 * The account that should receive the money. Nothing is paid before the owner has confirmed the account holder's name.
 */
export function PayoutAccountFields({ viewModel, amount, saveLabel }: PayoutAccountFieldsProps) {
  const styles = useStyles(buildCardPageStyles);
  const { account, lookupPause, busy } = useStore(viewModel.store);
  const { channel, draft, isConfirmed, error } = account;
  const running = busy.get('panel');
  const isIncomplete = !draft.institutionCode || !draft.account.trim();
  const holder = draft.holder.trim();
  return (
    <View style={layout.fields}>
      <PayableInstitutionFields
        channel={channel}
        value={draft}
        onChange={viewModel.enterAccount}
        error={error}
        details="Look up name is optional verification. Saving a favourite does not look up Selcom and does not pay."
        extraActions={
          <>
            <ActionButton
              tone="plain"
              label={lookupPause ? 'Look up paused' : 'Look up name'}
              busy={running === 'lookup'}
              disabled={running !== undefined || lookupPause !== '' || isIncomplete}
              onPress={() => void viewModel.lookUp(amount)}
            />
            <ActionButton
              tone="quiet"
              label={saveLabel}
              busy={running === 'favourite'}
              disabled={running !== undefined || isIncomplete}
              onPress={() => void viewModel.saveFavourite()}
            />
            {holder !== '' && !isIncomplete && (
              <ActionButton
                tone={isConfirmed ? 'quiet' : 'plain'}
                icon={isConfirmed ? 'checkmark-circle' : undefined}
                label={`${isConfirmed ? 'Recipient confirmed' : 'Confirm intended recipient'}: ${holder}`}
                onPress={viewModel.confirmRecipient}
              />
            )}
          </>
        }
      />
      {lookupPause !== '' && lookupPause !== error && <Text style={styles.message}>{lookupPause}</Text>}
    </View>
  );
}

const layout = StyleSheet.create({ fields: { gap: PREMIUM_SPACE.md } });

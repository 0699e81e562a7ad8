import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { OwnerPayoutViewModel } from './ownerPayoutViewModel';
import type { OwnerPayoutRequest } from './ownerRequest';
import { PayoutAccountFields } from './PayoutAccountFields';

interface AddPayoutDestinationProps {
  readonly viewModel: OwnerPayoutViewModel;
  readonly request: OwnerPayoutRequest;
}

const CHANNELS = [
  { id: 'bank', label: 'Bank' },
  { id: 'mobile_money', label: 'Mobile Money' },
] as const;

/** Lets the owner add an account to a request that was made without one. */
export function AddPayoutDestination({ viewModel, request }: AddPayoutDestinationProps) {
  const styles = useStyles(buildCardPageStyles);
  const { account, busy } = useStore(viewModel.store);
  return (
    <View role="group" aria-label="Add payout destination" style={styles.section}>
      <Text role="heading" style={styles.strong}>
        Add payout destination
      </Text>
      <CompactChoiceRow label="Channel" value={account.channel} options={CHANNELS} onChange={viewModel.chooseChannel} />
      <PayoutAccountFields viewModel={viewModel} amount={request.requested} saveLabel="Save as private favourite" />
      <View style={styles.row}>
        <ActionButton
          label="Save destination"
          busy={busy.get('panel') === `destination ${request.id}`}
          disabled={busy.size > 0 || !account.isConfirmed}
          onPress={() => void viewModel.saveDestination(request)}
        />
      </View>
    </View>
  );
}

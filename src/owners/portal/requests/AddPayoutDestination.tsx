import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';

import type { OwnerPayoutDesk } from './ownerPayoutDesk';
import type { OwnerPayoutRequest } from './ownerRequest';
import { PayoutAccountFields } from './PayoutAccountFields';

interface AddPayoutDestinationProps {
  readonly desk: OwnerPayoutDesk;
  readonly request: OwnerPayoutRequest;
}

const CHANNELS = [
  { id: 'bank', label: 'Bank' },
  { id: 'mobile_money', label: 'Mobile Money' },
] as const;

/** Lets the owner add an account to a request that was made without one. */
export function AddPayoutDestination({ desk, request }: AddPayoutDestinationProps) {
  const styles = useStyles(buildCardPageStyles);
  const { account, busy } = useStore(desk.store);
  return (
    <View role="group" aria-label="Add payout destination" style={styles.section}>
      <Text role="heading" style={styles.strong}>
        Add payout destination
      </Text>
      <CompactChoiceRow label="Channel" value={account.channel} options={CHANNELS} onChange={desk.chooseChannel} />
      <PayoutAccountFields desk={desk} amount={request.requested} saveLabel="Save as private favourite" />
      <View style={styles.row}>
        <ActionButton
          label="Save destination"
          busy={busy.get('panel') === `destination ${request.id}`}
          disabled={busy.size > 0 || !account.isConfirmed}
          onPress={() => void desk.saveDestination(request)}
        />
      </View>
    </View>
  );
}

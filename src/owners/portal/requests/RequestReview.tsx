import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { OWNER_REQUEST_KINDS, type OwnerPayoutState } from './ownerPayoutState';
import type { OwnerPayoutViewModel } from './ownerPayoutViewModel';
import { formatOwnerAmount } from './ownerRequest';
import { parseOwnerAmount } from './ownerRequestRules';
import { PanelLine } from './PanelLine';

export function RequestReview({ viewModel }: { readonly viewModel: OwnerPayoutViewModel }) {
  const styles = useStyles(buildCardPageStyles);
  const state = useStore(viewModel.store);
  const { kind, amount, purpose } = state.form;
  const label = OWNER_REQUEST_KINDS.find(({ id }) => id === kind)?.label;
  const requested = `${label} · ${formatOwnerAmount(parseOwnerAmount(amount))} · ${purpose.trim()}`;
  const isBusy = state.busy.size > 0;
  return (
    <>
      <Text style={styles.strong}>{requested}</Text>
      <Text style={styles.strong}>{`Destination: ${destinationText(state)}`}</Text>
      <Text style={styles.hint}>Submit reserves funds. It does not pay or debit the owner ledger.</Text>
      <PanelLine viewModel={viewModel} />
      <View style={styles.row}>
        <ActionButton
          label="Submit request"
          busy={state.busy.get('panel') === 'submit'}
          disabled={isBusy}
          onPress={() => void viewModel.submit()}
        />
        <ActionButton tone="quiet" label="Back" disabled={isBusy} onPress={viewModel.leaveReview} />
      </View>
    </>
  );
}

function destinationText({ form, account }: OwnerPayoutState): string {
  if (form.through !== 'account') {
    return form.through === 'internal' ? 'Owner ledger' : 'Payout details required (add later)';
  }
  const { holder, institutionName, account: number } = account.draft;
  return `${holder.trim() || 'unconfirmed'} · ${institutionName} · ${number.trim() || 'no account'}`;
}

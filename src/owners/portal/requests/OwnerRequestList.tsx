import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { useStyles } from '@/core/theme/useStyles';
import { FilterChips } from '@/ui/buttons/FilterChips';
import { Spinner } from '@/ui/icons/Spinner';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { OwnerRequestCard } from './OwnerRequestCard';
import type { OwnerPayoutViewModel } from './ownerPayoutViewModel';
import { getOwnerRequestTab, type OwnerRequestTab } from './ownerRequest';

const TABS: readonly { readonly value: OwnerRequestTab; readonly label: string }[] = [
  { value: 'pending', label: 'Pending' },
  { value: 'approved', label: 'Approved awaiting payment' },
  { value: 'partial', label: 'Partially paid' },
  { value: 'paid', label: 'Paid' },
  { value: 'closed', label: 'Rejected or cancelled' },
];

interface OwnerRequestListProps {
  readonly viewModel: OwnerPayoutViewModel;
  readonly token: string;
}

export function OwnerRequestList({ viewModel, token }: OwnerRequestListProps) {
  const styles = useStyles(buildCardPageStyles);
  const { requests, tab } = useStore(viewModel.store);
  const items = requests.value?.items ?? [];
  const count = (wanted: OwnerRequestTab) => items.filter((request) => getOwnerRequestTab(request) === wanted).length;
  const shown = items.filter((request) => getOwnerRequestTab(request) === tab);
  return (
    <View role="group" aria-label="My requests" style={styles.section}>
      <Text role="heading" style={styles.heading}>
        My requests
      </Text>
      {requests.value && (
        <Text style={styles.hint}>
          {`Awaiting approval ${count('pending')} · Approved unpaid ${count('approved')} · Processing 0 · Partially paid ${count('partial')} · Paid ${count('paid')} · Rejected/cancelled ${count('closed')}`}
        </Text>
      )}
      <FilterChips withoutMargin label="Status" wraps choices={TABS} chosen={tab} onChoose={viewModel.chooseTab} />
      <ReadFailure message={requests.message} onRetry={viewModel.load} />
      {requests.status === 'loading' && <Spinner />}
      {requests.status === 'ready' && shown.length === 0 && (
        <Text style={styles.text}>No requests in this status.</Text>
      )}
      <ShownInParts
        key={tab}
        items={shown}
        renderItem={(request) => (
          <OwnerRequestCard key={request.id} viewModel={viewModel} token={token} request={request} />
        )}
      />
    </View>
  );
}

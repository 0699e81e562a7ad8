import { Text } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { useStyles } from '@/core/theme/useStyles';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { Notice } from '@/ui/pages/Notice';

import { buildPaymentStyles } from '../payments/paymentStyles';
import type { ApprovalItem } from './approvalItem';
import { type BulkResult, isApprovalsModuleUnavailable } from './approvalsState';
import { formatAwaitingApprovalSummary } from './bulkSelection';
import { useApprovalsWithState } from './useApprovalsContext';

export function BulkReview({ items }: { readonly items: readonly ApprovalItem[] }) {
  const text = useStyles(buildPaymentStyles);
  const { viewModel, state } = useApprovalsWithState();
  const { busy, category, inbox, message, messageRequestKey } = state;
  const close = () => viewModel.store.setState({ isReviewOpen: false });
  return (
    <SheetWindow title="Review selected requests" onClose={close}>
      <Text style={text.strong}>{`Selected ${formatAwaitingApprovalSummary(items)}`}</Text>
      <Text style={text.hint}>Approving records the decision only. Money is not sent from this step.</Text>
      <SheetFooter>
        <ActionButton
          label="Approve selected requests"
          busy={busy.get('decision') === 'bulk'}
          disabled={items.length === 0 || busy.has('decision') || isApprovalsModuleUnavailable(state)}
          onPress={() => void viewModel.approveSelected()}
        />
        <ActionButton tone="plain" label="Cancel" onPress={close} />
      </SheetFooter>
      {messageRequestKey === '' && <Notice message={message} />}
      <ShownInParts
        items={items}
        renderItem={({ key, requesterName, reference }) => (
          <Text key={key} style={text.text}>
            {joinFilled([requesterName, reference], ' · ')}
          </Text>
        )}
      />
      <ExpandableDetails label="Help / Details">
        <Text style={text.text}>
          {fieldText(inbox.value?.postingGuide[category]) || 'Approval is separate from payment.'}
        </Text>
      </ExpandableDetails>
    </SheetWindow>
  );
}

export function BulkResultWindow({ result }: { readonly result: BulkResult }) {
  const text = useStyles(buildPaymentStyles);
  const { viewModel } = useApprovalsWithState();
  const { succeeded, failed, skipped, lines } = result;
  return (
    <SheetWindow title="Approval results" onClose={() => viewModel.store.setState({ bulkResult: null })}>
      <Text style={text.strong}>
        {`Approved ${succeeded} · failed ${failed} · skipped ${skipped}. Money was not sent.`}
      </Text>
      <ShownInParts
        items={lines}
        renderItem={(line, at) => (
          <Text key={`${at} ${line}`} style={text.text}>
            {line}
          </Text>
        )}
      />
    </SheetWindow>
  );
}

import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { joinFilled } from '@/core/json/recordFields';
import { codeToWords } from '@/core/text/codeToWords';
import { useStyles } from '@/core/theme/useStyles';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { canSettlePaymentRequest, formatAmountWithCurrency } from './moneyRequests';
import { ApproveOrReject, StepButton } from './StepButton';
import { paymentCardKey, transferCardKey } from './staffExpenseState';
import type { StaffExpenseViewModel } from './staffExpenseViewModel';

interface ApprovalsProps {
  readonly viewModel: StaffExpenseViewModel;
}

export function PaymentApprovals({ viewModel }: ApprovalsProps) {
  const requests = useStore(viewModel.store, (state) => state.requests);
  const canDecide = viewModel.rights.approvesPayments;
  return (
    <>
      <ReadFailure message={requests.message} onRetry={viewModel.load} />
      <ShownInParts
        items={requests.value?.payments ?? []}
        renderItem={(request) => {
          const { id, supplierName, status, createdBy, postedExpenseId } = request;
          // A long id tells the approver nothing.
          const expense = looksLikeUuid(postedExpenseId) ? '' : postedExpenseId;
          const place = paymentCardKey(request);
          return (
            <RequestCard
              key={id}
              viewModel={viewModel}
              place={place}
              title="Payment approval"
              lines={[
                `${supplierName} · ${formatAmountWithCurrency(request)} · ${codeToWords(status)}`,
                joinFilled([`Requester ${createdBy}.`, expense && `Related expense ${expense}.`], ' '),
              ]}
            >
              {canDecide && status === 'waiting_approval' && (
                <ApproveOrReject
                  viewModel={viewModel}
                  place={place}
                  labels={['Approve payment', 'Reject payment']}
                  onPress={(verb) => viewModel.decidePayment(request, verb)}
                />
              )}
              {canDecide && canSettlePaymentRequest(request) && (
                <StepButton
                  viewModel={viewModel}
                  place={place}
                  step="settle"
                  label="Record authorised settlement (not Selcom)"
                  onPress={() => viewModel.decidePayment(request, 'settle')}
                />
              )}
            </RequestCard>
          );
        }}
      />
    </>
  );
}

export function TransferApprovals({ viewModel }: ApprovalsProps) {
  const requests = useStore(viewModel.store, (state) => state.requests);
  return (
    <ShownInParts
      items={requests.value?.transfers ?? []}
      renderItem={(request) => {
        const { id, from, to, status, channel, reason } = request;
        const place = transferCardKey(request);
        return (
          <RequestCard
            key={id}
            viewModel={viewModel}
            place={place}
            title="Balance transfer approval"
            lines={[
              `${from} → ${to} · ${formatAmountWithCurrency(request)}`,
              `Status ${codeToWords(status)} · Channel ${channel} · Reason ${reason}`,
            ]}
          >
            {viewModel.rights.approvesTransfers && status === 'waiting_approval' && (
              <ApproveOrReject
                viewModel={viewModel}
                place={place}
                labels={['Approve transfer', 'Reject transfer']}
                onPress={(verb) => viewModel.decideTransfer(request, verb)}
              />
            )}
          </RequestCard>
        );
      }}
    />
  );
}

interface PlaceProps extends ApprovalsProps {
  readonly place: string;
}

interface RequestCardProps extends PropsWithChildren<PlaceProps> {
  readonly title: string;
  readonly lines: readonly string[];
}

function RequestCard({ viewModel, place, title, lines, children }: RequestCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const told = useStore(viewModel.store, (state) => state.message);
  return (
    <View role="group" aria-label={`${title}: ${lines[0]}`} style={styles.card}>
      <View>
        <Text style={styles.strong}>{title}</Text>
        {lines.map((line) => (
          <Text key={line} style={styles.text}>
            {line}
          </Text>
        ))}
      </View>
      {told.at === place && <Notice message={told} />}
      {children ? <View style={styles.row}>{children}</View> : null}
    </View>
  );
}

import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';
import { useStore } from 'zustand';

import { codeWords } from '@/core/text/codeWords';
import { useStyles } from '@/core/theme/useStyles';
import { ShownInParts } from '@/ui/lists/ShownInParts';
import { buildCardPageStyles } from '@/ui/pages/cardPageStyles';
import { Notice } from '@/ui/pages/Notice';
import { ReadFailure } from '@/ui/pages/ReadFailure';

import { amountInWords, canBeSettled } from './moneyRequests';
import { ApproveOrReject, StepButton } from './StepButton';
import type { StaffExpenseDesk } from './staffExpenseDesk';
import { paymentPlace, transferPlace } from './staffExpenseState';

interface ApprovalsProps {
  readonly desk: StaffExpenseDesk;
}

export function PaymentApprovals({ desk }: ApprovalsProps) {
  const requests = useStore(desk.store, (state) => state.requests);
  const canDecide = desk.rights.approvesPayments;
  return (
    <>
      <ReadFailure message={requests.message} onRetry={desk.load} />
      <ShownInParts
        items={requests.value?.payments ?? []}
        renderItem={(request) => {
          const { id, supplierName, status, createdBy, postedExpenseId } = request;
          const place = paymentPlace(request);
          return (
            <RequestCard
              key={id}
              desk={desk}
              place={place}
              title="Payment approval"
              lines={[
                `${supplierName} · ${amountInWords(request)} · ${codeWords(status)}`,
                `Requester ${createdBy}. Related expense ${postedExpenseId}.`,
              ]}
            >
              {canDecide && status === 'waiting_approval' && (
                <ApproveOrReject
                  desk={desk}
                  place={place}
                  labels={['Approve payment', 'Reject payment']}
                  onPress={(verb) => desk.decidePayment(request, verb)}
                />
              )}
              {canDecide && canBeSettled(request) && (
                <StepButton
                  desk={desk}
                  place={place}
                  step="settle"
                  label="Record authorised settlement (not Selcom)"
                  onPress={() => desk.decidePayment(request, 'settle')}
                />
              )}
            </RequestCard>
          );
        }}
      />
    </>
  );
}

export function TransferApprovals({ desk }: ApprovalsProps) {
  const requests = useStore(desk.store, (state) => state.requests);
  return (
    <ShownInParts
      items={requests.value?.transfers ?? []}
      renderItem={(request) => {
        const { id, from, to, status, channel, reason } = request;
        const place = transferPlace(request);
        return (
          <RequestCard
            key={id}
            desk={desk}
            place={place}
            title="Balance transfer approval"
            lines={[
              `${from} → ${to} · ${amountInWords(request)}`,
              `Status ${codeWords(status)} · Channel ${channel} · Reason ${reason}`,
            ]}
          >
            {desk.rights.approvesTransfers && status === 'waiting_approval' && (
              <ApproveOrReject
                desk={desk}
                place={place}
                labels={['Approve transfer', 'Reject transfer']}
                onPress={(verb) => desk.decideTransfer(request, verb)}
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

function RequestCard({ desk, place, title, lines, children }: RequestCardProps) {
  const styles = useStyles(buildCardPageStyles);
  const told = useStore(desk.store, (state) => state.told);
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
      {told.at === place && <Notice told={told} />}
      {children ? <View style={styles.row}>{children}</View> : null}
    </View>
  );
}

import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';

import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { useStyles } from '@/core/theme/useStyles';
import { canShowSelcomProof } from '@/reports/payouts/paymentProof';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { FieldError } from '@/ui/inputs/FieldError';
import { SelcomPaymentProofActions } from '@/ui/payouts/SelcomPaymentProofActions';

import { buildPaymentStyles } from '../../paymentStyles';
import { type PaymentQueueItem, readRequestEvents } from '../../queue/queueItem';

interface PaymentRequestDetailsProps {
  readonly token: string;
  readonly row: PaymentQueueItem;
  onBack(): void;
  onPay(): void;
}

export function PaymentRequestDetails(props: PaymentRequestDetailsProps) {
  const { token, row } = props;
  return <Details key={`${token} ${row.kind} ${row.id}`} {...props} />;
}

function Details({ token, row, onBack, onPay }: PaymentRequestDetailsProps) {
  const styles = useStyles(buildPaymentStyles);
  const { request, error } = useOwnerRequest(token, row);
  const purpose = fieldText(request?.purpose ?? (row.purpose || row.reference));
  const attachment = fieldText(request?.attachment_name ?? row.attachmentName);
  const stored = readRequestEvents(request?.events);
  const events = stored.length > 0 ? stored : row.history;
  const receipt = fieldText(request?.provider_receipt) || row.receipt;
  const isDelivered = canShowSelcomProof(request) || row.isDelivered || receipt !== '';
  // If the request can't be paid yet, "Pay" would only lead back to this view.
  const mayLeadOn = row.namedSelcom || row.batchEligible;
  return (
    <View role="group" aria-label="Request details" style={styles.box}>
      <View style={styles.row}>
        <ActionButton tone="plain" label="Back to queue" accessibilityLabel="Back to payment queue" onPress={onBack} />
      </View>
      <Text role="heading" style={styles.title}>
        Details
      </Text>
      <Section label="Purpose" lines={[purpose || 'No purpose was stored.']} />
      <Section label="Attachments" lines={[attachment || 'No attachment was stored.']} />
      <Section
        label="Audit history"
        lines={
          events.length > 0
            ? events.map(({ at, action, by }) => `${at.slice(0, 19)} · ${action} · ${by}`)
            : ['No audit events were stored on this request.']
        }
      />
      <FieldError message={error} />
      {isDelivered ? (
        <SelcomPaymentProofActions token={token} receipt={receipt || row.lastAttempt?.receipt} requestId={row.id} />
      ) : (
        mayLeadOn && (
          <View style={styles.row}>
            <ActionButton label="Pay" onPress={onPay} />
          </View>
        )
      )}
    </View>
  );
}

function Section({ label, lines }: { readonly label: string; readonly lines: readonly string[] }) {
  const styles = useStyles(buildPaymentStyles);
  return (
    <View>
      <Text style={styles.section}>{label}</Text>
      <Text style={styles.text}>{lines.join('\n')}</Text>
    </View>
  );
}

/** Loads the details of an owner's request that the queue doesn't have. */
function useOwnerRequest(token: string, { kind, id }: PaymentQueueItem) {
  const [request, setRequest] = useState<JsonRecord | null>(null);
  const [error, setError] = useState('');
  useEffect(() => {
    if (kind !== 'owner_payout') return;
    let isOpen = true;
    fetchAuthedResource(apiPath`/truck-owner/payout-requests/${id}`, token).then(
      (reply) => isOpen && isJsonRecord(reply) && setRequest(reply),
      (failure) => isOpen && setError(parseApiError(failure, 'Details could not be loaded.')),
    );
    return () => {
      isOpen = false;
    };
  }, [token, kind, id]);
  return { request, error };
}

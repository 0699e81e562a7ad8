import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { darDateTime } from '@/records/rowDates';
import {
  formatProofAmount,
  formatProofCalculation,
  paymentProofPdfSections,
  proofFileBase,
  receiptViewLines,
  type SelcomPaymentProof,
  unwrapProof,
} from '@/reports/payouts/paymentProof';
import { type ExportShareTarget, withWhatsAppShareTarget } from '@/reports/sharing/shareTarget';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ExpandableDetails } from '@/ui/inputs/ExpandableDetails';
import { reportWriters } from '@/ui/lazy/reportWriters';

/** The first id that isn't empty finds the confirmation. */
interface SelcomPaymentProofActionsProps {
  readonly token: string;
  readonly proofId?: string;
  readonly receipt?: string;
  readonly requestId?: string;
}

interface ProofAnswer {
  readonly proof: SelcomPaymentProof | null;
  /** Says why there is no confirmation. */
  readonly message: string;
}

const NONE_STORED = 'No stored Selcom confirmation is available for this row.';

/** The confirmation of a payment that has arrived, to view, print and share. Nothing here makes a payment. */
export function SelcomPaymentProofActions({ token, ...names }: SelcomPaymentProofActionsProps) {
  const path = proofPath(names);
  return path && <StoredProof key={`${token} ${path}`} token={token} path={path} />;
}

function proofPath({ proofId, receipt, requestId }: Omit<SelcomPaymentProofActionsProps, 'token'>): string | null {
  if (proofId) return apiPath`/payments/selcom/proofs/${proofId}`;
  if (receipt) return apiPath`/payments/selcom/proofs?receipt=${receipt}`;
  return requestId ? apiPath`/payments/selcom/proofs?request_id=${requestId}` : null;
}

function StoredProof({ token, path }: { readonly token: string; readonly path: string }) {
  const styles = useStyles(buildStyles);
  const [answer, setAnswer] = useState<ProofAnswer | null>(null);
  useEffect(() => {
    const gate = createLatestRequestGuard();
    const pass = gate.enter();
    const tell = (next: ProofAnswer) => pass.current && setAnswer(next);
    fetchAuthedResource(path, token).then(
      (reply) => tell({ proof: unwrapProof(reply), message: NONE_STORED }),
      (failure) => tell({ proof: null, message: parseApiError(failure, 'Payment confirmation could not be loaded.') }),
    );
    return gate.close;
  }, [path, token]);
  if (!answer) return null;
  return answer.proof ? <Proof proof={answer.proof} /> : <Text style={styles.hint}>{answer.message}</Text>;
}

function Proof({ proof }: { readonly proof: SelcomPaymentProof }) {
  const styles = useStyles(buildStyles);
  const [isOpen, setOpen] = useState(false);
  const [guard, isExporting] = useActionGuard();
  const paidAt = darDateTime(proof.paidAt) || proof.paidAt;
  const exportTo = (target: ExportShareTarget) => guard(() => exportPdf(proof, target));
  return (
    <View role="group" aria-label="Paid receipt" style={styles.block}>
      <Text style={styles.title}>Paid</Text>
      <Text style={styles.text}>{joinFilled([proof.recipient, proof.destinationMasked], ' · ')}</Text>
      <Text style={styles.text}>{formatProofCalculation(proof)}</Text>
      <Text style={styles.text}>{joinFilled([`Receipt ${proof.providerReceipt}`, paidAt], ' · ')}</Text>
      {proof.combined && (
        <Text style={styles.text}>
          {[
            `Combined ${formatProofAmount(proof.combined.total)}`,
            ...proof.combined.allocations.map(({ kind, amount }) => `${kind}: ${formatProofAmount(amount)}`),
          ].join('\n')}
        </Text>
      )}
      <View style={styles.buttons}>
        <ActionButton
          tone="plain"
          label={isOpen ? 'Hide receipt' : 'View receipt'}
          accessibilityLabel="View receipt"
          onPress={() => setOpen(!isOpen)}
        />
        <ActionButton tone="plain" label="Download PDF" busy={isExporting} onPress={() => exportTo('default')} />
        <ActionButton tone="plain" label="Share" busy={isExporting} onPress={() => exportTo('whatsapp')} />
      </View>
      {isOpen && (
        <View role="group" aria-label="Receipt details" style={styles.receipt}>
          {receiptViewLines(proof, paidAt)
            .split('\n')
            .map((line) => (
              <Text key={line} selectable style={styles.text}>
                {line}
              </Text>
            ))}
        </View>
      )}
      <ExpandableDetails>
        <Text style={styles.text}>
          {[
            proof.institutionName,
            joinFilled([proof.feePayer, proof.fundingAccount], ' · '),
            joinFilled([proof.transactionId && `Txn ${proof.transactionId}`, paidAt], ' · '),
          ]
            .filter(Boolean)
            .join('\n')}
        </Text>
        <Text style={styles.hint}>{proof.disclaimer}</Text>
      </ExpandableDetails>
    </View>
  );
}

async function exportPdf(proof: SelcomPaymentProof, shareTarget: ExportShareTarget): Promise<void> {
  try {
    const { shareReportPdf } = await reportWriters.load();
    const share = () =>
      shareReportPdf(proof.title, paymentProofPdfSections(proof), proofFileBase(proof), { shareTarget });
    await (shareTarget === 'whatsapp' ? withWhatsAppShareTarget(share) : share());
  } catch (failure) {
    const message = failure instanceof Error ? failure.message : 'The PDF could not be prepared. Nothing was paid.';
    await showAlert('Payment confirmation', message);
  }
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    block: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.canvas,
    },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.success },
    text: { fontSize: 14, lineHeight: 20, color: palette.ink },
    hint: { fontSize: PREMIUM_TYPE.meta, lineHeight: 18, color: palette.muted },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm, paddingVertical: PREMIUM_SPACE.xs },
    receipt: {
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
    },
  });

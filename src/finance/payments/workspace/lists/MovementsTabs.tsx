import { useState } from 'react';
import { Text, View } from 'react-native';

import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { SelcomPaymentProofActions } from '@/ui/payouts/SelcomPaymentProofActions';

import { buildPaymentStyles } from '../../paymentStyles';
import { requestTypeLabel } from '../../queue/makePaymentTabs';
import { type PaymentQueueItem, paymentItemKey } from '../../queue/queueItem';
import { usePaymentViewModel } from '../paymentViewModel';
import { buildPaymentWorkspaceStyles } from '../paymentWorkspaceStyles';
import { ObligationRow } from './ObligationRow';
import { SumLine } from './SumLine';

/** Transfers to the company's account at Selcom. */
export function TransfersTab() {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { state } = usePaymentViewModel();
  const { transfers } = state.lists;
  return (
    <>
      <Text style={text.hint}>Funding movements only — not expenses.</Text>
      {transfers.length === 0 && (
        <EmptyList tab="transfers" loading="Loading transfers…" none="No transfers recorded." />
      )}
      {transfers.length > 0 && (
        <View style={styles.group}>
          {transfers.map((transfer) => (
            <View key={fieldText(transfer.id)} style={styles.item}>
              <Text style={text.strong}>
                {`${fieldText(transfer.source_kind) || 'Transfer'} → ${fieldText(transfer.destination_account_id) || 'Selcom'}`}
              </Text>
              <SumLine
                facts={joinFilled(
                  [fieldText(transfer.status), fieldText(transfer.transfer_date), fieldText(transfer.reference)],
                  ' · ',
                )}
                amount={moneyOf(transfer)}
              />
            </View>
          ))}
        </View>
      )}
    </>
  );
}

export function HistoryTab({ items }: { readonly items: readonly PaymentQueueItem[] }) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { viewModel, state } = usePaymentViewModel();
  const { proofs, paidNotices } = state.lists;
  const proven = new Set(proofs.map(({ provider_receipt }) => fieldText(provider_receipt)));
  const unproven = paidNotices.filter(({ receipt }) => !proven.has(fieldText(receipt)));
  return (
    <>
      {items.length > 0 && (
        <>
          <Text role="heading" style={text.title}>
            Processing
          </Text>
          <Text style={text.hint}>Pending or unknown provider payments. Check status. Do not resend.</Text>
          <View style={styles.group}>
            {items.map((item) => (
              <ObligationRow
                key={paymentItemKey(item)}
                item={item}
                title={`${requestTypeLabel(item)} · ${item.payee}`}
                facts={item.reference}
                amount={formatMoneyWhole(item.outstanding, item.currency)}
                attempt={item.lastAttempt}
              >
                <SmallButton
                  label="Check status"
                  aria-label={`Check status ${item.payee}`}
                  disabled={state.running !== null}
                  onPress={() => viewModel.checkStatus([item.id])}
                />
              </ObligationRow>
            ))}
          </View>
        </>
      )}
      <Text role="heading" style={text.title}>
        Payment history
      </Text>
      {proofs.length + unproven.length === 0 ? (
        <EmptyList tab="history" loading="Loading the payment history…" none="No payments yet." />
      ) : (
        <View style={styles.group}>
          {proofs.map((proof) => (
            <Paid key={fieldText(proof.id)} row={{ ...proof, payee: proof.recipient, amount: proof.principal }} />
          ))}
          {unproven.map((notice) => (
            <Paid key={fieldText(notice.id)} row={{ ...notice, request_id: notice.id, id: '' }} />
          ))}
        </View>
      )}
    </>
  );
}

/** A completed payment. Its proof only loads when the user opens it, because there may be hundreds. */
function Paid({ row }: { readonly row: JsonRecord }) {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { state } = usePaymentViewModel();
  const [isOpen, setOpen] = useState(false);
  const receipt = fieldText(row.provider_receipt) || fieldText(row.receipt);
  const proofId = fieldText(row.id);
  const name = fieldText(row.payee) || 'Owner';
  return (
    <View role="group" aria-label={joinFilled(['Paid', name, receipt], ' ')} style={styles.item}>
      <View style={text.head}>
        <View style={styles.facts}>
          <Text style={text.strong}>{`Paid · ${name}`}</Text>
          <SumLine facts={receipt && `receipt ${receipt}`} amount={moneyOf(row)} />
        </View>
        {(proofId || receipt) !== '' && (
          <SmallButton
            label={isOpen ? 'Hide proof' : 'Show proof'}
            aria-expanded={isOpen}
            onPress={() => setOpen(!isOpen)}
          />
        )}
      </View>
      {isOpen && state.token && (
        <SelcomPaymentProofActions
          token={state.token}
          proofId={proofId}
          receipt={receipt}
          requestId={fieldText(row.request_id)}
        />
      )}
    </View>
  );
}

function moneyOf({ currency, amount }: JsonRecord): string {
  return formatMoneyWhole(amountOrZero(amount), fieldText(currency) || 'TZS');
}

interface EmptyListProps {
  readonly tab: 'transfers' | 'history';
  readonly loading: string;
  readonly none: string;
}

/** Shows nothing if loading has failed, because there is already an error above the workspace. */
function EmptyList({ tab, loading, none }: EmptyListProps) {
  const text = useStyles(buildPaymentStyles);
  const { state } = usePaymentViewModel();
  const words = state.loadedTabs.has(tab) ? none : state.loading ? loading : '';
  return words ? <Text style={text.text}>{words}</Text> : null;
}

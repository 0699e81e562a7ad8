import { Text, View } from 'react-native';

import { formatMoneyWhole } from '@/core/money/moneyText';
import { useLayoutBreakpoint } from '@/core/theme/useLayoutBreakpoint';
import { useStyles } from '@/core/theme/useStyles';
import { selcomDisbursementAccountNumber } from '@/records/funding/disbursementAccount';
import { DAILY_MONEY_CHANNEL_LABELS } from '@/records/funding/paymentChannels';
import { settlementAccountOptions } from '@/records/funding/settlementAccounts';
import { isPayAttemptPending } from '@/records/payouts/payAttempt';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { ChoiceChip } from '@/ui/buttons/ChoiceChip';
import { RestsAtFirst } from '@/ui/buttons/RestsAtFirst';
import { FieldError } from '@/ui/inputs/FieldError';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';
import { TypeaheadSelect } from '@/ui/typeahead/TypeaheadSelect';

import { Figure } from '../../Figure';
import { buildPaymentStyles } from '../../paymentStyles';
import { formatFirstAndMore, formatPayees } from '../../queue/payeeGroups';
import { maskDestination } from '../../queue/queueTexts';
import { formatCurrencyTotals, typedOrFullAmount } from '../../queue/queueTotals';
import type { SettlementFunding } from '../../settlement/settlementRequest';
import { amountToPay, findItemForNewAccount, findSelectedPaymentSource, supplierFundingSources } from '../paymentState';
import { usePaymentViewModel } from '../paymentViewModel';
import { buildPaymentWorkspaceStyles } from '../paymentWorkspaceStyles';
import { SupplierDestinations } from '../request/SupplierDestinations';
import { ApprovalNote } from './ApprovalNote';
import { buildPaymentReview, NO_SUPPLIER_FUND_MESSAGE, type PaymentReview } from './paymentReview';
import { ReviewDetails, ReviewMoreActions } from './ReviewDetails';
import { payFromLabel, paymentReviewWarning, payToLabel, verificationOutcomeCopy } from './reviewTexts';

const PayoutDestinationForm = createLazyComponent(
  async () => (await import('../request/PayoutDestinationForm')).PayoutDestinationForm,
);

/** Shows what will be paid, to whom and from where. Nothing is sent before the user presses "Confirm payment". */
export function PaymentReviewView() {
  const text = useStyles(buildPaymentStyles);
  const styles = useStyles(buildPaymentWorkspaceStyles);
  const { isWide } = useLayoutBreakpoint();
  const { state } = usePaymentViewModel();
  const { markedSupplierId } = state;
  const review = buildPaymentReview(state);
  const payee = findItemForNewAccount(state, review.items);
  const isSuppliers = markedSupplierId !== '' && review.items.some(({ supplierId }) => supplierId === markedSupplierId);
  return (
    <View role="group" aria-label="Payment review" style={text.box}>
      <Text role="heading" style={text.title}>
        Payment review
      </Text>
      <ApprovalNote />
      <View style={isWide ? styles.columns : styles.column}>
        <View style={isWide ? styles.main : text.rows}>
          <Figures review={review} />
        </View>
        <View style={isWide ? styles.main : text.rows}>
          <PayFromPicker review={review} />
          <Text style={text.hint}>{review.gate.verifyCopy}</Text>
        </View>
      </View>
      <Warnings review={review} />
      <ReviewDetails review={review} />
      <ReviewMoreActions review={review} />
      {isSuppliers && <SupplierDestinations supplierId={markedSupplierId} />}
      {payee && <PayoutDestinationForm payee={payee} />}
      <Buttons review={review} />
    </View>
  );
}

interface ReviewPartProps {
  readonly review: PaymentReview;
}

function Figures({ review }: ReviewPartProps) {
  const text = useStyles(buildPaymentStyles);
  const { state } = usePaymentViewModel();
  const { items, preview, figures, gate } = review;
  const { funding } = state;
  const [first] = items;
  const source = findSelectedPaymentSource(state);
  const isOfAll = source?.kind !== 'supplier' || items.every(({ supplierId }) => supplierId === source.id);
  const isSelcom = funding === 'selcom_disbursement';
  const recipient = preview?.verifiedRecipient || first?.payee || '';
  const principal = figures.principal ? formatCurrencyTotals(figures.principal) : 'Unavailable';
  const isVerifying = state.running === 'verify';
  const unknownTotal = isSelcom ? 'Unknown until fees are quoted' : principal;
  return (
    <>
      <Text style={text.strong}>{formatPayees(recipient, items)}</Text>
      {first && (
        <Figure
          name={first.kind === 'stock_order' ? 'Order' : 'Request'}
          value={formatFirstAndMore(first.reference, items.length)}
        />
      )}
      <Figure
        name="Pay to"
        value={payToLabel({
          recipient,
          destination: preview?.groups[0]?.maskedDestination ?? '',
          masked: first?.destinationFingerprint ? maskDestination(first.destinationFingerprint) : '',
        })}
      />
      <Figure name="Amount" value={principal} />
      <Figure
        name="Fees"
        value={isVerifying ? 'Verifying…' : figures.fees === null ? gate.feesCopy : formatMoneyWhole(figures.fees)}
      />
      <Figure
        name="Total debit"
        value={
          isVerifying ? 'Verifying…' : figures.totalDebit === null ? unknownTotal : formatMoneyWhole(figures.totalDebit)
        }
      />
      <Figure
        name="Pay from"
        value={payFromLabel({
          funding,
          sourceName: source && isOfAll ? source.name : '',
          selcomAccount: isSelcom ? selcomDisbursementAccountNumber() : '',
        })}
      />
    </>
  );
}

/** Several checks may return the same warning. It is only shown once. */
function Warnings({ review }: ReviewPartProps) {
  const { state } = usePaymentViewModel();
  const { items, figures, channelIssue, approval, preview, lastAttempt, disabledReason } = review;
  const { shortfall } = figures;
  const isSelcom = state.funding === 'selcom_disbursement';
  const isPaused = isSelcom && (state.verification.lookupPaused || preview?.lookupThrottled === true);
  const paysWhole = items.some((item) => typedOrFullAmount(item, state.typed) !== amountToPay(state, item));
  const warnings = [
    paysWhole ? "Selcom can't pay only a part of a request. To do that, choose Cash/Bank or Supplier funds." : null,
    channelIssue,
    approval && `${approval.title}. ${approval.action}`,
    ...(preview?.skipped ?? []),
    paymentReviewWarning({
      verificationPaused: isPaused && !preview?.quoteComplete,
      pending: isPayAttemptPending(lastAttempt),
      shortfall,
    }),
    ...(isSelcom ? [preview && verificationOutcomeCopy(preview).headline, state.verification.storedQuoteCopy] : []),
    // While a call is running, its button already shows this.
    state.running === null ? disabledReason : null,
  ].filter((warning) => warning && warning !== state.message);
  return [...new Set(warnings)].map((warning) => <FieldError key={warning} message={warning} />);
}

function Buttons({ review }: ReviewPartProps) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel, state } = usePaymentViewModel();
  const { items, gate, preview, canConfirm, disabledReason, onlyStatus } = review;
  const { missingDestination, requestWithoutAccount } = review;
  const { running, funding, failedQuestion } = state;
  const isWaitedFor = running !== null && running !== 'preview';
  const isSelcom = funding === 'selcom_disbursement';
  const isPermitted = state.verification.isPermitted || preview?.isVerifyPermitted || preview?.hasLookupsLeft;
  const mayVerify = isSelcom && gate.allowVerify && isPermitted;
  const refreshPreview = () => {
    viewModel.say('');
    void viewModel.runPreview();
  };
  const isEntering = findItemForNewAccount(state, items) !== null;
  const back = <ActionButton tone="plain" label="Back" disabled={isWaitedFor} onPress={viewModel.back} />;
  if (onlyStatus) {
    return (
      <View style={styles.row}>
        {back}
        <ActionButton label="Check status" busy={running === 'status'} onPress={() => viewModel.checkStatus()} />
      </View>
    );
  }
  // While the user enters a new account, no money may go to the old one.
  const hasNoTarget = isSelcom && (missingDestination !== null || isEntering);
  return (
    <View style={styles.row}>
      {back}
      {requestWithoutAccount && !isEntering && (
        <ActionButton
          tone={hasNoTarget ? 'primary' : 'plain'}
          label="Add destination"
          disabled={isWaitedFor}
          onPress={() => viewModel.openDestination(requestWithoutAccount)}
        />
      )}
      {failedQuestion !== '' && preview === null && (
        <ActionButton tone="plain" label="Refresh preview" busy={running === 'preview'} onPress={refreshPreview} />
      )}
      {!hasNoTarget && mayVerify && (
        <ActionButton
          label="Verify recipient"
          busy={running === 'verify'}
          disabled={isWaitedFor}
          onPress={viewModel.runRetryVerification}
        />
      )}
      {!hasNoTarget && !mayVerify && (
        // If the first tap of a double tap finds changed amounts, the second one must not pay them.
        <RestsAtFirst key={items.map(({ paid, outstanding }) => `${paid}+${outstanding}`).join()}>
          <ActionButton
            label="Confirm payment"
            accessibilityLabel={canConfirm || isWaitedFor ? undefined : `Confirm payment disabled. ${disabledReason}`}
            busy={running === 'send'}
            disabled={!canConfirm}
            onPress={viewModel.confirm}
          />
        </RestsAtFirst>
      )}
    </View>
  );
}

const CHANNELS: readonly (readonly [SettlementFunding, string])[] = [
  ['supplier_available_funds', DAILY_MONEY_CHANNEL_LABELS.supplier_funds],
  ['cash_bank', DAILY_MONEY_CHANNEL_LABELS.cash_bank],
  ['selcom_disbursement', DAILY_MONEY_CHANNEL_LABELS.selcom_disbursement],
];

function PayFromPicker({ review }: { readonly review: PaymentReview }) {
  const styles = useStyles(buildPaymentStyles);
  const { viewModel, state } = usePaymentViewModel();
  const { funding, sourceId, sourceText, accounts } = state;
  const { gate, items } = review;
  const isSupplier = gate.showSupplierPicker;
  const sources = isSupplier ? supplierFundingSources(items) : accounts;
  const noSources = isSupplier ? NO_SUPPLIER_FUND_MESSAGE : 'No matching funded source.';
  return (
    <>
      <View role="group" aria-label="Pay from" style={styles.row}>
        {CHANNELS.map(([channel, label]) => (
          <ChoiceChip
            key={channel}
            label={label}
            selected={channel === funding}
            onPress={() => viewModel.payFrom(channel)}
          />
        ))}
      </View>
      {(isSupplier || gate.showCashPicker) && (
        <TypeaheadSelect
          label={`Pay from · ${isSupplier ? 'supplier funds' : 'Cash/Bank'}`}
          placeholder={isSupplier ? 'Choose supplier funds source' : 'Choose Cash/Bank account'}
          options={settlementAccountOptions(sources, items[0]?.currency ?? 'TZS')}
          showInitialOnFocus
          showLoadingWhenEmpty={false}
          maxVisible={25}
          emptyOptionsHint={sources.length === 0 ? noSources : 'No matching record.'}
          value={sourceText}
          chosen={sourceId ? { id: sourceId, label: sourceText } : null}
          onChangeText={viewModel.typeSource}
          onSelect={({ id, label }) => viewModel.chooseSource(String(id), label)}
        />
      )}
    </>
  );
}

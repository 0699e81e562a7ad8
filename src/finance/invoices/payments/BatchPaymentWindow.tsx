import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { confirmFormClose } from '@/resource-list/forms/confirmFormClose';
import { FormHelp, SendButton } from '@/resource-list/forms/FormBox';
import { FieldRow } from '@/resource-list/forms/FormText';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { Spinner } from '@/ui/icons/Spinner';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { CompactChoiceRow } from '@/ui/inputs/CompactChoiceRow';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';
import {
  batchPaymentForms,
  calculateAverageExchangeRate,
  changeBatchPaymentLine,
  changeBatchPaymentTotal,
  divideInvoiceBatchTotals,
  fillInvoiceBatchFullUnpaid,
  fillUnpaidTotal,
  startInvoiceBatchSplit,
  submitBatchPayment,
} from './batchPayment';
import {
  formatPaymentLimit,
  type InvoiceBatchPayRow,
  invoiceBatchBankDepositNote,
  parseLineAmounts,
  sumDualAmounts,
} from './batchPaymentLines';
import { DepositVatChoice, PaymentNotes, PaymentSourceFields, SummaryBox } from './PaymentSourceFields';
import { paymentWindowGuard } from './savePayment';

const HELP =
  "Pay full unpaid on each line, or enter one total and divide it across selected invoices (proportional to each unpaid balance). Per-line edits still work. If you change an invoice's TZS or USD, the other amount is updated.";
const SPLIT_HELP =
  'Enter the bank payment total once — shared across invoices by unpaid share. Changing USD auto-fills TZS (combined unpaid TZS ÷ USD); changing TZS auto-fills USD. Per-invoice lines update as you type.';
const VAT_HELP =
  'When on, each TZS-only invoice uses gross (pay amount × 1.18) on the bank statement; invoice balances still clear the net TZS you entered.';

const MODES = [
  { id: 'full', label: 'Full unpaid' },
  { id: 'split', label: 'Split total' },
] as const;

const FORM = { forms: batchPaymentForms, rowId: NEW_RECORD_ID };

export function BatchPaymentWindow() {
  const list = useOpenList();
  const { draft, form, isOpen, isSending } = useRecordForm(batchPaymentForms, NEW_RECORD_ID);
  const unanswered = useUnconfirmedSubmissions(draft.rows.map(({ id }) => `invoice:${id}` as const));
  const close = () => {
    paymentWindowGuard.close();
    form.close();
    list.closeDialog();
  };
  const leave = async () => {
    if (await confirmFormClose(list, form, 'payment')) close();
  };
  const isBank = draft.payment_type_id === 'bank';
  const deposit = isBank ? invoiceBatchBankDepositNote(draft.rows, draft.lines, draft.include_vat_on_bank_deposit) : [];
  return (
    <SheetWindow title="Record payment" onClose={() => void leave()} maxWidth={960}>
      {isOpen ? (
        <>
          <FormHelp text={HELP} />
          {!isSending && (
            <OpenSubmissions
              token={list.getSetup().session.token}
              open={unanswered}
              onSettled={() => {
                // This window's amounts don't include the payment that was just confirmed.
                close();
                void list.reload();
              }}
            />
          )}
          <CompactChoiceRow
            label="Amount mode"
            value={draft.amountMode}
            options={MODES}
            onChange={(mode) => (mode === 'full' ? fillInvoiceBatchFullUnpaid(list) : startInvoiceBatchSplit(list))}
          />
          {draft.amountMode === 'split' && <BatchTotals />}
          <BatchSums />
          <BatchInvoices />
          <PaymentSourceFields {...FORM} />
          {isBank && draft.rows.some(({ bankVat18Eligible }) => bankVat18Eligible) && (
            <DepositVatChoice {...FORM} help={VAT_HELP} />
          )}
          {deposit.length > 0 && <SummaryBox title="Amount summary" lines={deposit} />}
          <PaymentNotes {...FORM} isNew />
          <SheetFooter>
            <SendButton label="Pay selected" isSending={isSending} onPress={() => void submitBatchPayment(list)} />
            <ActionButton label="Cancel" tone="plain" disabled={isSending} onPress={close} />
          </SheetFooter>
        </>
      ) : (
        <Spinner />
      )}
    </SheetWindow>
  );
}

function BatchTotals() {
  const list = useOpenList();
  const { draft } = useRecordForm(batchPaymentForms, NEW_RECORD_ID);
  // If TZS invoices are among them, the two totals don't give an exchange rate.
  const rate = draft.rows.every(({ usd }) => usd > 0) ? calculateAverageExchangeRate(draft.rows) : null;
  return (
    <View style={layout.group}>
      <FormHelp text={SPLIT_HELP + (rate === null ? '' : ` Rate: 1 USD = ${formatWhole(rate)} TZS.`)} />
      <FieldRow>
        {(['tzs', 'usd'] as const).map((currency) => {
          const label = `Total pay ${currency.toUpperCase()}`;
          return (
            <AmountFieldWithCalculator
              key={currency}
              label={label}
              placeholder="0"
              calculatorTitle={label}
              value={draft.total[currency]}
              onChangeText={(text) => changeBatchPaymentTotal(list, currency, formatWholeAmountTyping(text))}
            />
          );
        })}
      </FieldRow>
      <View style={layout.buttons}>
        <ActionButton label="Divide to invoices" tone="plain" onPress={() => divideInvoiceBatchTotals(list)} />
        <ActionButton label="Use sum unpaid" tone="quiet" onPress={() => fillUnpaidTotal(list)} />
      </View>
    </View>
  );
}

function BatchSums() {
  const { draft } = useRecordForm(batchPaymentForms, NEW_RECORD_ID);
  const { rows, lines, amountMode } = draft;
  const total = sumDualAmounts(rows.map((row) => parseLineAmounts(lines, row)));
  return (
    <SummaryBox
      lines={[
        `Selected invoices: ${rows.length}`,
        `Draft total TZS: ${formatMoneyWhole(total.tzs)}`,
        `Draft total USD: ${formatMoneyWhole(total.usd, 'USD')}`,
        ...(amountMode === 'split' ? [`Combined unpaid cap: ${formatPaymentLimit(sumDualAmounts(rows))}`] : []),
      ]}
    />
  );
}

function BatchInvoices() {
  const styles = useStyles(buildStyles);
  const { height } = useWindowDimensions();
  const { draft } = useRecordForm(batchPaymentForms, NEW_RECORD_ID);
  return (
    <ScrollView
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
      style={[styles.invoices, { maxHeight: Math.min(420, height * 0.38) }]}
    >
      {draft.rows.map((row) => (
        <BatchInvoice key={row.id} row={row} />
      ))}
    </ScrollView>
  );
}

function BatchInvoice({ row }: { readonly row: InvoiceBatchPayRow }) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { draft } = useRecordForm(batchPaymentForms, NEW_RECORD_ID);
  const line = draft.lines[row.id];
  const field = (currency: 'tzs' | 'usd') => {
    const label = `Pay ${currency.toUpperCase()}`;
    return (
      <AmountFieldWithCalculator
        label={label}
        accessibilityLabel={`${label}, invoice ${row.invoiceNo}`}
        placeholder="0"
        calculatorTitle={label}
        value={line?.[currency] ?? ''}
        onChangeText={(text) => changeBatchPaymentLine(list, row, currency, formatWholeAmountTyping(text))}
      />
    );
  };
  return (
    <View style={styles.invoice}>
      <View style={styles.facts}>
        <Text style={styles.name}>{`${row.invoiceNo} · ${row.customer || '-'}`}</Text>
        <FormHelp text={`Unpaid cap: ${formatPaymentLimit(row)}`} />
      </View>
      <View style={styles.fields}>
        <FieldRow>
          {field('tzs')}
          {row.usd > 0 && field('usd')}
        </FieldRow>
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  group: { gap: PREMIUM_SPACE.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
});

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    invoices: { borderWidth: 1, borderColor: palette.line, borderRadius: PREMIUM_RADIUS.control },
    invoice: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      columnGap: PREMIUM_SPACE.lg,
      rowGap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: palette.line,
    },
    facts: { flexGrow: 1, flexBasis: 240 },
    name: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    fields: { flexGrow: 2, flexBasis: 300, maxWidth: '100%' },
  });

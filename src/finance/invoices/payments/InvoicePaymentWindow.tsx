import { StyleSheet, Text, View } from 'react-native';

import { parseApiError } from '@/core/http/errorSentences';
import { useUnconfirmedSubmissions } from '@/core/http/useUnconfirmedSubmissions';
import { formatWholeAmountTyping } from '@/core/money/amountTyping';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { documentPicker } from '@/platform/documentPicker';
import { buildInvoicePaymentBreakdownLines } from '@/records/invoices/payments/invoicePayments';
import type { ReloadHandler, RowAction } from '@/resource-list/contract/cardHeader';
import { useOpenList } from '@/resource-list/engine/useOpenList';
import { confirmFormClose } from '@/resource-list/forms/confirmFormClose';
import { FormHelp, SendButton } from '@/resource-list/forms/FormBox';
import { FieldRow } from '@/resource-list/forms/FormText';
import { useRecordForm } from '@/resource-list/forms/useRecordForm';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SheetFooter } from '@/ui/dialogs/SheetFooter';
import { SheetWindow } from '@/ui/dialogs/SheetWindow';
import { Spinner } from '@/ui/icons/Spinner';
import { AmountFieldWithCalculator } from '@/ui/inputs/AmountFieldWithCalculator';
import { OpenSubmissions } from '@/ui/submissions/OpenSubmissions';

import { DepositVatChoice, PaymentNotes, PaymentSourceFields, SummaryBox } from './PaymentSourceFields';
import {
  invoiceRateMessage,
  type PaymentAmountCurrency,
  parseAmountsToPay,
  updateDualAmountText,
  validatePaymentAmounts,
} from './paymentAmounts';
import { closeInvoicePayment, invoicePaymentForms, reopenInvoicePayment, submitInvoicePayment } from './savePayment';

const FILE_TYPES = [
  'image/*',
  'application/pdf',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
];

const VAT_HELP =
  'When on, the bank statement line uses gross (your TZS amount × 1.18); the invoice still clears the net TZS you entered.';

interface PaymentFormProps {
  readonly formId: string;
}

interface InvoicePaymentWindowProps extends PaymentFormProps {
  readonly payAgain: RowAction;
  readonly reload: ReloadHandler;
}

export function InvoicePaymentWindow({ formId, payAgain, reload }: InvoicePaymentWindowProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { draft, form, isOpen, isSending } = useRecordForm(invoicePaymentForms, formId);
  const { invoiceId, paymentId } = draft;
  const unanswered = useUnconfirmedSubmissions([`invoice:${invoiceId}`]);
  const close = () => closeInvoicePayment(list, formId);
  const leave = async () => {
    if (await confirmFormClose(list, form, 'payment')) close();
  };
  return (
    <SheetWindow title={isOpen && paymentId ? 'Edit payment' : 'Record payment'} onClose={() => void leave()}>
      {isOpen ? (
        <>
          {draft.invoiceName !== '' && <Text style={styles.invoice}>{`Invoice ${draft.invoiceName}`}</Text>}
          {!isSending && paymentId === '' && (
            <OpenSubmissions
              token={list.getSetup().session.token}
              open={unanswered}
              onSettled={() => reopenInvoicePayment(list, invoiceId, payAgain, reload)}
            />
          )}
          <PaymentSourceFields forms={invoicePaymentForms} rowId={formId} />
          <PaymentAmounts formId={formId} />
          <PaymentNotes forms={invoicePaymentForms} rowId={formId} isNew={!draft.paymentId} />
          <PaymentFile formId={formId} />
          <SheetFooter>
            <SendButton
              label="Submit payment"
              isSending={isSending}
              onPress={() => void submitInvoicePayment(list, formId, payAgain, reload)}
            />
            <ActionButton label="Cancel" tone="plain" disabled={isSending} onPress={close} />
          </SheetFooter>
        </>
      ) : (
        <Spinner />
      )}
    </SheetWindow>
  );
}

const EITHER_HELP = "Enter the payment in USD or TZS. The other amount is calculated at the invoice's rate.";

const AMOUNT_TEXTS: Readonly<Record<PaymentAmountCurrency, { readonly label: string; readonly help: string }>> = {
  tzs: {
    label: 'Amount (TZS / TSh) *',
    help: 'Enter the payment in Tanzanian shillings (required for this TZS invoice).',
  },
  usd: { label: 'Amount (USD) *', help: EITHER_HELP },
  both: { label: 'Amount (TZS / TSh)', help: EITHER_HELP },
};

function PaymentAmounts({ formId }: PaymentFormProps) {
  const styles = useStyles(buildStyles);
  const { draft, errors, form } = useRecordForm(invoicePaymentForms, formId);
  const { basis, payment_type_id } = draft;
  const { currencyMode, rate } = basis;
  const { label, help } = AMOUNT_TEXTS[currencyMode];
  const amounts = parseAmountsToPay(draft, basis);
  const amountField = (currency: 'tzs' | 'usd', fieldLabel: string) => (
    <AmountFieldWithCalculator
      label={fieldLabel}
      placeholder="0"
      calculatorTitle={`Payment amount (${currency.toUpperCase()})`}
      value={currency === 'tzs' ? draft.amount_paid : draft.amount_paid_usd}
      error={currency === 'tzs' ? errors.amount_paid : errors.amount_paid_usd}
      onChangeText={(text) => {
        const before = { tzs: draft.amount_paid, usd: draft.amount_paid_usd };
        const { tzs, usd } = updateDualAmountText(before, currency, formatWholeAmountTyping(text), rate);
        form.updateDraft({ amount_paid: tzs, amount_paid_usd: usd });
      }}
    />
  );
  return (
    <View style={styles.group}>
      <FieldRow>
        {currencyMode === 'usd' && amountField('usd', label)}
        {amountField('tzs', currencyMode === 'usd' ? 'Amount (TSH)' : label)}
        {currencyMode === 'both' && amountField('usd', 'Amount (USD)')}
      </FieldRow>
      <FormHelp text={help} />
      {currencyMode !== 'tzs' && <FormHelp text={invoiceRateMessage(basis)} />}
      {payment_type_id === 'bank' && currencyMode === 'tzs' && (
        <DepositVatChoice forms={invoicePaymentForms} rowId={formId} help={VAT_HELP} />
      )}
      {validatePaymentAmounts(amounts) === null && (
        <SummaryBox
          title="Amount summary"
          lines={buildInvoicePaymentBreakdownLines({
            paymentType: payment_type_id,
            currencyMode,
            effectiveTzs: amounts.tzs,
            // For a TZS invoice, the USD field only repeats the TZS amount.
            effectiveUsd: currencyMode === 'tzs' ? 0 : amounts.usd,
            includeVatOnBankDeposit: draft.include_vat_on_bank_deposit,
          })}
        />
      )}
    </View>
  );
}

function PaymentFile({ formId }: PaymentFormProps) {
  const styles = useStyles(buildStyles);
  const { draft, form, isSending } = useRecordForm(invoicePaymentForms, formId);
  const choose = async () => {
    try {
      const file = await documentPicker.choose(FILE_TYPES);
      if (file) form.updateDraft({ file });
    } catch (error) {
      void showAlert('Attachment', parseApiError(error, 'Could not pick file.'));
    }
  };
  return (
    <View style={styles.group}>
      <View style={styles.buttons}>
        <ActionButton
          label={draft.file ? 'Change attachment' : 'Attach image/document'}
          tone="plain"
          icon="attach-outline"
          disabled={isSending}
          onPress={() => void choose()}
        />
        {draft.file && (
          <ActionButton
            label="Remove attachment"
            tone="quiet"
            disabled={isSending}
            onPress={() => form.updateDraft({ file: null })}
          />
        )}
      </View>
      {draft.file && <FormHelp text={`Attached: ${draft.file.name}`} />}
    </View>
  );
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    invoice: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    group: { gap: PREMIUM_SPACE.sm },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: PREMIUM_SPACE.sm },
  });

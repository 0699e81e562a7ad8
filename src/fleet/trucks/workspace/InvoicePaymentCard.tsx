/*
 * Finds an invoice of the truck by its number and lists its payments, which can then be exported
 * as PDF or Excel. The search and the payments both work on lists the workspace has already
 * loaded, so typing sends no requests. Because those lists arrive separately, each empty result is
 * worded by whether its own list has loaded. The export code is fetched only when the user asks
 * for a file.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useActionGuard } from '@/core/actions/useActionGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { formatDisplayDateOnly } from '@/records/documentDates';
import { readInvoiceDate, readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { pickAmount } from '@/reports/trucks/rowReaders';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { SearchTextField } from '@/ui/inputs/SearchTextField';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { openRecordInModule } from './moduleLinks';
import {
  formatInvoicePaymentDateAndAmounts,
  paymentDestinationDetail,
  paymentDestinationKind,
  readTruckInvoiceId,
  searchedInvoicePayments,
  searchInvoicesByNumber,
} from './truckInvoicePayments';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckWorkspace } from './useTruckWorkspace';

const STATUS = fieldList('payment_status', 'status');
/**
 * Keeps the export code out of this module's own loading: the import starts with the first call of
 * load.
 */
const history = lazyCode(() => import('./paymentHistory'));

/** Finds an invoice of this truck by its number, and shows when and how it was paid. */
export function InvoicePaymentCard() {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { lists, file } = useTruckWorkspace().view;
  const [text, setText] = useState('');
  // Searches again on each render, so the result follows both the typed text and invoices that
  // arrive later. If the user types before the invoices have loaded, the match appears by itself
  // once they have.
  const found = searchInvoicesByNumber(lists.invoices, text);
  // Only the first match is shown, and the number of matches is passed along so that the card can
  // mention the others. With no match this is undefined.
  const [invoice] = found;
  // An empty list still counts as loaded, so a truck without invoices says that none was found,
  // and only a missing list says that they haven't loaded. The text is shown just when something
  // other than spaces has been typed.
  const none = file.invoices
    ? 'No invoice found for this number in this truck.'
    : "This truck's invoices haven't loaded yet.";
  return (
    <View style={styles.card}>
      <Text role="heading" style={styles.heading}>
        Search invoice payment
      </Text>
      <Text style={styles.muted}>Andika invoice number ya lori hili kuona tarehe na kiasi cha kila malipo.</Text>
      <SearchTextField
        placeholder="Mfano: 000050 au 50"
        accessibilityLabel="Invoice number"
        autoCapitalize="characters"
        autoCorrect={false}
        value={text}
        onChangeText={setText}
      />
      {text.trim() !== '' && !invoice && <Text style={styles.muted}>{none}</Text>}
      {invoice && <FoundInvoice invoice={invoice} count={found.length} />}
    </View>
  );
}

/**
 * Expects an invoice that was really found. The count is the number of all matches, and above 1 it
 * adds a note that only the first is shown.
 */
function FoundInvoice({ invoice, count }: { readonly invoice: JsonRecord; readonly count: number }) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { lists, file } = useTruckWorkspace().view;
  // The payments are picked from the truck's transactions, so a payment that isn't among them
  // can't appear here or in an export.
  const payments = searchedInvoicePayments(invoice, lists.transactions);
  // Accepts unknown values because the fields of a JSON record aren't typed. Whatever is missing
  // shows as zero.
  const money = (value: unknown) => formatMoney(amountOrZero(value));
  const id = readTruckInvoiceId(invoice);
  // The same distinction as for the invoices, but for the transactions: the invoice can be there
  // while its payments are still on their way.
  const none = file.transactions
    ? 'No payment rows found for this invoice.'
    : "This truck's payments haven't loaded yet.";
  return (
    <View style={styles.innerCard}>
      <Text
        style={styles.title}
      >{`${readInvoiceNumber(invoice) || 'Invoice'} · ${formatMoney(pickAmount(invoice))}`}</Text>
      <Text style={styles.text}>{`Date: ${formatDisplayDateOnly(readInvoiceDate(invoice))}`}</Text>
      <Text style={styles.text}>
        {`Status: ${firstFilledText(invoice, STATUS) || '-'} · Paid: ${money(invoice.paid_amount)} · Unpaid: ${money(invoice.unpaid_amount)}`}
      </Text>
      {count > 1 && (
        <Text style={styles.muted}>{`Matches found: ${count}. Showing the first exact/closest invoice.`}</Text>
      )}
      <Text style={styles.section}>{`Payment details (${payments.length})`}</Text>
      {payments.length === 0 && <Text style={styles.muted}>{none}</Text>}
      {payments.map((payment, place) => (
        <View key={fieldText(payment.id) || place}>
          <Text style={[styles.text, styles.figure, styles.strong]}>
            {`${place + 1}. ${formatInvoicePaymentDateAndAmounts(payment)}`}
          </Text>
          <Text style={styles.text}>
            {`Paid via: ${paymentDestinationKind(payment)} · ${paymentDestinationDetail(payment)}`}
          </Text>
          {fieldText(payment.description) !== '' && (
            <Text style={styles.muted}>{`Note: ${fieldText(payment.description)}`}</Text>
          )}
        </View>
      ))}
      <View style={styles.line}>
        {id !== '' && (
          <ActionButton
            label="Open full invoice detail"
            accessibilityLabel="Fungua invoice kwa maelezo kamili"
            tone="quiet"
            onPress={() => openRecordInModule('invoices', id)}
          />
        )}
        {payments.length > 0 && <HistoryExports invoice={invoice} payments={payments} />}
      </View>
    </View>
  );
}

/**
 * Gets the payments already picked for the card, so the file is made from the same rows that the
 * user sees. The buttons appear only if there is at least one.
 */
interface HistoryExportsProps {
  readonly invoice: JsonRecord;
  readonly payments: readonly JsonRecord[];
}

function HistoryExports({ invoice, payments }: HistoryExportsProps) {
  // Both buttons share this guard, so exporting one format disables the other too until it has
  // finished.
  const [guard, isExporting] = useActionGuard();
  const share = (format: 'pdf' | 'xlsx') =>
    void guard(async () => {
      try {
        // Two waits are needed: the inner one for the module, the outer one for the export.
        // Without the outer one, a failed export would reject after the try block had ended and no
        // alert would appear. Loading is inside the block as well, so code that can't be fetched
        // is reported in the same way.
        await (await history.load()).sharePaymentHistory(invoice, payments, format);
      } catch (error) {
        // Uses the error's own message where parseApiError finds one, with the plain sentence as
        // the fallback.
        void showAlert('Export failed', parseApiError(error, 'Could not export.'));
      }
    });
  // The const assertion keeps the tone as the literal 'quiet'. As a plain string it wouldn't fit a
  // property that accepts only certain tones.
  const button = { tone: 'quiet', disabled: isExporting } as const;
  return (
    <>
      <ActionButton {...button} label="PDF" accessibilityLabel="Payments as PDF" onPress={() => share('pdf')} />
      <ActionButton {...button} label="Excel" accessibilityLabel="Payments as Excel" onPress={() => share('xlsx')} />
    </>
  );
}

import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { showAlert } from '@/platform/dialogs';
import { openWebPage } from '@/platform/links';
import {
  buildInvoicePaymentHistory,
  type RegistrationInvoiceUiPayment,
} from '@/records/invoices/payments/invoiceCards';
import { readInvoicePaymentAttachments } from '@/records/invoices/payments/invoicePayments';
import { hasInvoiceTransactionData, readInvoiceTransactions } from '@/records/invoices/payments/paymentLines';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { isSending } from '@/resource-list/forms/sendForm';
import { SmallButton } from '@/resource-list/frame/CardButton';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { deleteInvoicePayment } from './deletePayment';
import { openInvoicePaymentEdit } from './openPayment';

const NOT_LOADED = 'Tap Reload full detail to load payment history, then Edit or Delete each payment.';

interface InvoiceBoxProps {
  readonly invoice: Row;
}

/** Documents and photos attached to the payments of an invoice. */
export function InvoicePaymentSupportsBox({ invoice }: InvoiceBoxProps) {
  const styles = useStyles(buildStyles);
  const supports = readInvoicePaymentAttachments(invoice);
  if (supports.length === 0) return null;
  return (
    <View style={styles.box}>
      <Text role="heading" style={styles.title}>
        Payment supports
      </Text>
      {supports.map(({ label, url }) => (
        <View key={url} style={styles.payment}>
          <Text style={styles.text}>{label}</Text>
          <SmallButton label="View document/photo" onPress={() => void openSupport(url)} />
        </View>
      ))}
    </View>
  );
}

async function openSupport(url: string): Promise<void> {
  const isOpened = await openWebPage(url).catch(() => false);
  if (!isOpened) await showAlert('Support file', 'Could not open this link.');
}

export function InvoicePaymentsBox({ invoice }: InvoiceBoxProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const canMutate = useListState((open) => open.getSetup().rights.canMutate);
  const disabled = useListState(isSending);
  const payments = buildInvoicePaymentHistory(invoice);
  if (payments.length === 0) {
    return <FormHelp text={hasInvoiceTransactionData(invoice) ? 'No payments yet.' : NOT_LOADED} />;
  }
  return (
    <View style={styles.box}>
      <Text role="heading" style={styles.title}>
        Payments
      </Text>
      {payments.map((payment) => (
        <View key={payment.transactionId ?? payment.index} style={styles.payment}>
          <View style={styles.facts}>
            <Text selectable style={styles.text}>
              {`Payment ${payment.index} · ${payment.dateDisplay} · ${payment.paymentKind}`}
            </Text>
            <Text selectable style={styles.text}>
              {paidText(payment)}
            </Text>
          </View>
          {canMutate && payment.transactionId && (
            <View style={styles.buttons}>
              <SmallButton
                label="Edit payment"
                aria-label={`Edit payment ${payment.index}`}
                disabled={disabled}
                onPress={() => editPayment(list, invoice, payment)}
              />
              <SmallButton
                label="Delete payment"
                destroys
                aria-label={`Delete payment ${payment.index}`}
                disabled={disabled}
                onPress={() => void askToDelete(list, invoice, payment)}
              />
            </View>
          )}
        </View>
      ))}
    </View>
  );
}

function paidText({ amountTzs, amountUsd, note }: RegistrationInvoiceUiPayment): string {
  return joinFilled([`Paid: ${amountTzs}`, amountUsd !== '—' && amountUsd, note], ' · ');
}

function editPayment(list: OpenList, invoice: Row, { transactionId }: RegistrationInvoiceUiPayment): void {
  const payment = readInvoiceTransactions(invoice).find(({ id }) => fieldText(id) === transactionId);
  if (payment) void openInvoicePaymentEdit(list, invoice, payment);
  else void showAlert('Edit payment', 'Tap Reload full detail first, then try Edit payment again.');
}

async function askToDelete(list: OpenList, invoice: Row, payment: RegistrationInvoiceUiPayment): Promise<void> {
  const { index, dateDisplay, transactionId = '' } = payment;
  const question = `Remove payment ${index} (${dateDisplay}) from this invoice? Bank/supplier balance will be recalculated.`;
  const isSure = await confirmAction('Delete payment', question, { confirmText: 'Delete', destructive: true });
  if (isSure) await deleteInvoicePayment(list, invoice, transactionId);
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    box: { gap: PREMIUM_SPACE.xs },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    payment: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: PREMIUM_SPACE.lg,
      paddingVertical: PREMIUM_SPACE.xs,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    facts: { flexGrow: 1, flexBasis: 280, maxWidth: '100%' },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
  });

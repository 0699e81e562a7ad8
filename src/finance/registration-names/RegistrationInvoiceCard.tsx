import { StyleSheet, Text, View } from 'react-native';

import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { PREMIUM_RADIUS, PREMIUM_SPACE, PREMIUM_TYPE, type PremiumPalette } from '@/core/theme/palette';
import { useStyles } from '@/core/theme/useStyles';
import { limitsInvoiceFinance } from '@/navigation/roles/staffTaskRights';
import { showAlert } from '@/platform/dialogs';
import type { RegistrationInvoiceUiCard, RegistrationInvoiceUiPayment } from '@/records/invoices/payments/invoiceCards';
import { readInvoiceTransactions } from '@/records/invoices/payments/paymentLines';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';
import { isSending } from '@/resource-list/forms/sendForm';
import { CardButton, SmallButton } from '@/resource-list/frame/CardButton';
import { FactLines } from '@/resource-list/frame/FactLines';
import { confirmAction } from '@/ui/dialogs/confirmAction';
import { RouteReportActions } from '@/ui/route-reports/RouteReportActions';

import { readInvoiceId } from '../invoices/list/invoiceId';
import { deleteInvoicePayment } from '../invoices/payments/deletePayment';
import { openInvoicePayment, openInvoicePaymentEdit } from '../invoices/payments/openPayment';

const ROUTE_ID = fieldList('route_id', 'route.id');
const NO_PAYMENTS = 'The list of payments is missing for this invoice. The totals above are complete.';

interface InvoiceProps {
  readonly invoice: Row;
  readonly card: RegistrationInvoiceUiCard;
  /** Reloads the statement after a payment. */
  readonly reload: ReloadHandler;
}

export function RegistrationInvoiceCard({ invoice, card, reload }: InvoiceProps) {
  const styles = useStyles(buildStyles);
  const { token, roles } = useListState((list) => list.getSetup().session);
  const { canMutate } = useListState((list) => list.getSetup().rights);
  const disabled = useListState(isSending);
  const facts = [
    ['Customer', card.customer],
    ['Truck', card.truck],
    ['Route', card.routeLine.replace(/^Route: /, '')],
    ['Billed to (invoice name)', card.billedToLine],
    ['Type', card.invoiceType],
  ].flatMap(([name, value]) => (value ? `${name}: ${value}` : []));
  const dollars = [card.totalUsd, card.paidUsd, card.unpaidUsd];
  return (
    <View role="group" aria-label={card.titleLine} style={styles.card}>
      <View style={styles.top}>
        <View style={styles.name}>
          <Text role="heading" selectable style={styles.title}>
            {card.titleLine}
          </Text>
          <Text style={styles.note}>{card.subtitleLine}</Text>
        </View>
        {canMutate && !limitsInvoiceFinance(roles) && (
          <CardButton
            row={invoice}
            reload={reload}
            action={{
              name: 'pay',
              run: openInvoicePayment,
              label: disabled ? 'Please wait…' : 'Record payment',
              spoken: `Record payment on ${card.titleLine}`,
              disabled,
            }}
          />
        )}
      </View>
      <FactLines facts={facts} />
      <View style={styles.amounts}>
        <Amounts
          title="Amounts (TZS)"
          paidLabel="Paid (overall)"
          amounts={[card.totalTzs, card.paidTzs, card.unpaidTzs]}
        />
        {dollars.some((amount) => amount !== '—') && (
          <Amounts title="Amounts (USD)" paidLabel="Paid" amounts={dollars} />
        )}
      </View>
      {token && (
        <RouteReportActions
          token={token}
          routeId={firstFilledText(invoice, ROUTE_ID)}
          invoiceId={readInvoiceId(invoice)}
        />
      )}
      {card.headlinePaymentDatesLine && <Text style={styles.note}>{card.headlinePaymentDatesLine}</Text>}
      <Text style={styles.label}>Payments (chronological)</Text>
      {card.payments.length === 0 && <FormHelp text={NO_PAYMENTS} />}
      {card.payments.map((payment) => (
        <Payment key={payment.index} invoice={invoice} payment={payment} reload={reload} />
      ))}
    </View>
  );
}

interface AmountsProps {
  readonly title: string;
  readonly paidLabel: string;
  /** Total, paid and unpaid, in this order. */
  readonly amounts: readonly string[];
}

function Amounts({ title, paidLabel, amounts: [total, paid, unpaid] }: AmountsProps) {
  const styles = useStyles(buildStyles);
  return (
    <View style={styles.group}>
      <Text style={styles.label}>{title}</Text>
      <Text style={styles.text}>{`Total: ${total}`}</Text>
      <Text style={styles.text}>{`${paidLabel}: ${paid}`}</Text>
      <Text style={styles.strong}>{`Unpaid: ${unpaid}`}</Text>
    </View>
  );
}

interface PaymentProps extends Pick<InvoiceProps, 'invoice' | 'reload'> {
  readonly payment: RegistrationInvoiceUiPayment;
}

function Payment({ invoice, payment, reload }: PaymentProps) {
  const list = useOpenList();
  const styles = useStyles(buildStyles);
  const { canMutate } = useListState((open) => open.getSetup().rights);
  const disabled = useListState(isSending);
  const { index, dateDisplay, paymentKind, note, transactionId } = payment;
  const both = (tzs: string, usd: string) => joinFilled([tzs, usd !== '—' && usd], ' · ');
  return (
    <View style={styles.payment}>
      <Text style={styles.strong}>{`Payment ${index} · ${dateDisplay}`}</Text>
      <FactLines
        facts={[
          `Type: ${paymentKind}`,
          `Paid on this date: ${both(payment.amountTzs, payment.amountUsd)}`,
          `Total paid so far: ${both(payment.cumulativeTzs, payment.cumulativeUsd)}`,
          `Remaining after this payment: ${both(payment.remainingTzs, payment.remainingUsd)}`,
          ...(note ? [`Note: ${note}`] : []),
        ]}
      />
      {canMutate && transactionId && (
        <View style={styles.buttons}>
          <SmallButton
            label="Edit payment"
            aria-label={`Edit payment ${index}`}
            disabled={disabled}
            onPress={() => editPayment(list, invoice, transactionId, reload)}
          />
          <SmallButton
            label="Delete payment"
            destroys
            aria-label={`Delete payment ${index}`}
            disabled={disabled}
            onPress={() => void askToDelete(list, invoice, payment, reload)}
          />
        </View>
      )}
    </View>
  );
}

function editPayment(list: OpenList, invoice: Row, paymentId: string, reload: ReloadHandler): void {
  const payment = readInvoiceTransactions(invoice).find(({ id }) => fieldText(id) === paymentId);
  if (payment) void openInvoicePaymentEdit(list, invoice, payment, reload);
  else {
    void showAlert('Edit payment', 'Could not find this payment on the invoice row. Tap Load invoices to refresh.');
  }
}

async function askToDelete(
  list: OpenList,
  invoice: Row,
  { index, dateDisplay, transactionId = '' }: RegistrationInvoiceUiPayment,
  reload: ReloadHandler,
): Promise<void> {
  const question = `Remove payment ${index} (${dateDisplay}) from this invoice?`;
  const isSure = await confirmAction('Delete payment', question, { confirmText: 'Delete', destructive: true });
  if (isSure) await deleteInvoicePayment(list, invoice, transactionId, reload);
}

const buildStyles = (palette: PremiumPalette) =>
  StyleSheet.create({
    card: {
      gap: PREMIUM_SPACE.xs,
      padding: PREMIUM_SPACE.md,
      borderWidth: 1,
      borderColor: palette.line,
      borderRadius: PREMIUM_RADIUS.control,
      backgroundColor: palette.card,
    },
    top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: PREMIUM_SPACE.sm },
    name: { flexGrow: 1, flexBasis: 200, maxWidth: '100%' },
    title: { fontSize: PREMIUM_TYPE.body, fontWeight: '700', color: palette.ink },
    note: { fontSize: PREMIUM_TYPE.caption, lineHeight: 18, color: palette.muted },
    label: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, fontWeight: '700', color: palette.muted },
    text: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, color: palette.ink },
    strong: { fontSize: PREMIUM_TYPE.meta, lineHeight: 20, fontWeight: '700', color: palette.ink },
    amounts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.lg },
    group: { flexGrow: 1, flexBasis: 150 },
    payment: {
      paddingTop: PREMIUM_SPACE.xs,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: palette.line,
    },
    buttons: { flexDirection: 'row', flexWrap: 'wrap', columnGap: PREMIUM_SPACE.sm },
  });

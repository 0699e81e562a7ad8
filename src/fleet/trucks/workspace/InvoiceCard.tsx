/*
 * Shows one invoice of a truck, either in the list of invoices or inside a trip, with a button
 * that opens it in the invoices module. The card itself changes nothing: the user's rights only
 * affect the wording of the button. Inside a trip more facts are added, since ofTrip switches on
 * the customer and the payments.
 */
import { Text, View } from 'react-native';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { useStyles } from '@/core/theme/useStyles';
import { Fact } from '@/fleet/trips/cards/Fact';
import { readInvoiceCustomerName, readInvoiceDate, readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { pickAmount } from '@/reports/trucks/rowReaders';
import { SmallButton } from '@/resource-list/frame/CardButton';

import { openRecordInModule } from './moduleLinks';
import { readTruckInvoiceId } from './truckInvoicePayments';
import { buildTruckWorkspaceStyles } from './truckWorkspaceStyles';
import { useTruckPermissions } from './useTruckWorkspace';

const STATUS = fieldList('payment_status', 'status');

interface InvoiceCardProps {
  readonly invoice: JsonRecord;
  /**
   * Counts from 0 and is used only for the title of an invoice without a number: place 2 gives
   * "Invoice 3".
   */
  readonly place: number;
  /** Inside a trip, the card also shows the customer and what was paid. */
  readonly ofTrip?: boolean;
}

export function InvoiceCard({ invoice, place, ofTrip = false }: InvoiceCardProps) {
  const styles = useStyles(buildTruckWorkspaceStyles);
  const { mayChange } = useTruckPermissions();
  // An empty id means that there is nothing to open, so the button is left out while the rest of
  // the card still shows.
  const id = readTruckInvoiceId(invoice);
  // A false or empty value removes the whole fact. That is how the customer disappears outside a
  // trip, without a second list of facts.
  const facts = [
    ['Customer: ', ofTrip && readInvoiceCustomerName(invoice)],
    ['Tarehe: ', readInvoiceDate(invoice)],
    ['Hali: ', firstFilledText(invoice, STATUS)],
  ] as const;
  // Missing amounts count as zero. The payment line needs one of the two to be above zero, so an
  // invoice with no payment data shows no line at all and not two zeros.
  const [paid, unpaid] = [invoice.paid_amount, invoice.unpaid_amount].map(amountOrZero);
  const title = `${readInvoiceNumber(invoice) || `Invoice ${place + 1}`} · ${formatMoney(pickAmount(invoice))}`;
  // Both buttons open the same record. A user who may not change it is simply not told about
  // editing and deleting, and the longer labels for screen readers don't depend on the rights.
  const tripLabel = mayChange ? 'Ona / edit / delete invoice' : 'Ona invoice kwa maelezo';
  const listLabel = mayChange ? 'Ona maelezo kamili · edit / delete' : 'Ona maelezo kamili';
  return (
    <View role="group" aria-label={title} style={[styles.innerCard, styles.cell]}>
      <Text style={[styles.title, styles.figure]}>{title}</Text>
      <View style={styles.facts}>
        {facts.map(([label, value]) => value && <Fact key={label} label={label} value={value} />)}
        {ofTrip && ((paid ?? 0) > 0 || (unpaid ?? 0) > 0) && (
          <Fact label="Paid: " value={`${formatMoney(paid ?? 0)} · Unpaid: ${formatMoney(unpaid ?? 0)}`} />
        )}
      </View>
      {id !== '' && (
        <View style={styles.line}>
          <SmallButton
            label={ofTrip ? tripLabel : listLabel}
            aria-label={ofTrip ? 'Fungua invoice hii kwa maelezo kamili' : 'Fungua invoice kwa maelezo kamili'}
            onPress={() => openRecordInModule('invoices', id)}
          />
        </View>
      )}
    </View>
  );
}

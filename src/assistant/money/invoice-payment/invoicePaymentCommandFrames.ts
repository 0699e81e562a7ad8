import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { compactPlate } from '@/records/documents/fleetPlates';
import { readInvoiceNumber, readInvoiceParty, readInvoiceRouteFromTo } from '@/records/invoices/invoiceParties';
import { readTruckFromInvoiceRow } from '@/records/invoices/numbers/invoiceNumbers';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

import { isTown } from '../../answers/logistics/places';
import type { CommandFrame, FilledFrame } from '../command-frame/commandFrame';
import { buildSourceFields, joinPurposesAndNote, readSupportedAmount } from '../command-frame/idOrLabel';
import type { InvoicePaymentDraft } from './paymentDraft';
import { loadUnpaidInvoicesOnce } from './unpaidInvoices';

const SOURCE = { takes: ['account', 'supplier'], isOptional: true } as const;
type Said = Pick<FilledFrame, 'parties' | 'amount' | 'day' | 'purposes' | 'note'>;

const draftOf = (invoiceQuery: string | undefined, { parties, amount, day, ...said }: Said): InvoicePaymentDraft => ({
  invoiceQuery,
  typedAmount: amount?.value,
  typedCurrency: amount?.currency === 'USD' ? 'usd' : amount?.currency === 'TZS' ? 'tzs' : undefined,
  ...(parties.source && { paymentType: parties.source.sort === 'account' ? 'bank' : 'supplier' }),
  // The user may leave out the currency, because the invoice has it: "QT-0381 imelipwa 2100 nmb" (QT-0381 was paid,
  // 2100, NMB).
  ...buildSourceFields(parties.source, amount?.currency ? amount : undefined),
  paymentDate: day ?? businessDay(),
  note: joinPurposesAndNote(said),
});

/** Clears the previous invoice. */
const ANOTHER = { invoiceId: undefined, invoiceNumber: undefined, invoiceLabel: undefined, offered: undefined };

/** As in "QT-0315 Kopa wametuma 3,900,000 collections" (Kopa have sent 3,900,000 to collections). */
export const invoicePaymentCommandFrame: CommandFrame<InvoicePaymentDraft> = {
  slots: { customer: { takes: ['customer'], isOptional: true }, source: SOURCE },
  facts: ['invoice', 'whole'],
  needs: [['invoice']],
  verbs: ['pay', 'earn'],
  topics: ['bill'],
  besides: ['put', 'give', 'balance', 'reduce'],
  isNoted: true,
  reply: ({ invoice, ...said }) => ({ ...draftOf(invoice, said), ...(invoice && ANOTHER) }),
  // Payments in other currencies, such as kwacha, can't be recorded in the chat.
  draft: ({ invoice, ...said }) =>
    invoice && !readSupportedAmount(said.amount).untaken ? draftOf(invoice, said) : null,
};

const owes = (invoice: JsonRecord, value: number) =>
  [invoice.unpaid_amount, invoice.unpaid_amount_usd].some((owed) => parseMoneyDigitsOnly(owed) === value);

/**
 * "Kopa wamelipa 3.9m collections" (Kopa have paid 3.9m to collections) is for their only invoice with this balance. If
 * there isn't exactly one, the user is asked.
 */
export const customerPaymentCommandFrame: CommandFrame<InvoicePaymentDraft> = {
  slots: { customer: { takes: ['customer'] }, source: SOURCE },
  facts: ['truck', 'whole'],
  needs: [['customer']],
  verbs: ['earn'],
  topics: [],
  besides: ['put', 'bill'],
  needsDeed: true,
  isNoted: true,
  async draft(said, turn) {
    const [customer, another] = said.parties.customer?.records ?? [];
    if (!customer || another || !said.amount || readSupportedAmount(said.amount).untaken) return null;
    const { value } = said.amount;
    const towns = said.purposes.filter(isTown).map((town) => town.toLowerCase());
    const isOfTrip = (row: JsonRecord) =>
      said.trucks.every((plate) => compactPlate(readTruckFromInvoiceRow(row)) === compactPlate(plate)) &&
      towns.every((town) => readInvoiceRouteFromTo(row).toLowerCase().includes(town));
    const unpaid = await loadUnpaidInvoicesOnce(turn);
    const [invoice, more] = unpaid.filter(
      (row) => readInvoiceParty(row) === customer.label && owes(row, value) && isOfTrip(row),
    );
    return invoice && !more
      ? draftOf(readInvoiceNumber(invoice), said)
      : draftOf(undefined, { ...said, purposes: [customer.label, ...said.purposes] });
  },
};

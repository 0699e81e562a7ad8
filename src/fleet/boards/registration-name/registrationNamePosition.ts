import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { amountCell, type ReportRow } from '@/reports/writers/reportModel';

export type PartySide = 'customer' | 'supplier';

export interface NamedParty {
  readonly id: string;
  readonly name: string;
}

/** What one customer still owes under a registration name, or what one supplier is still owed. */
export interface RegistrationPartyLine {
  readonly partyId: string;
  readonly partyName: string;
  readonly count: string;
  readonly total: number;
  readonly paid: number;
  readonly outstanding: number;
}

export interface RegistrationNamePosition {
  readonly registrationName: string;
  readonly customersOwing: string;
  readonly customerReceivable: number;
  readonly suppliersOwed: string;
  readonly supplierPayable: number;
  readonly net: number;
  readonly customers: readonly RegistrationPartyLine[];
  readonly suppliers: readonly RegistrationPartyLine[];
  /** Sentences about totals that differ from the company's own totals. */
  readonly warnings: readonly string[];
  readonly notes: readonly string[];
}

const NOT_PROFIT = 'This is not profit or loss';
const NET = 'Net receivable / payable position';
const PARTY_NAME = fieldList('customer_name', 'supplier_name', 'name');

function record(value: unknown): JsonRecord {
  return isJsonRecord(value) ? value : {};
}

export function readNamedParties(reply: unknown): readonly NamedParty[] {
  return normalizeApiListResponse(reply)
    .map((row) => ({ id: fieldText(row.id), name: firstFilledText(row, PARTY_NAME) }))
    .filter(({ id, name }) => id !== '' && name !== '');
}

function readPartyLine(row: JsonRecord): RegistrationPartyLine {
  return {
    partyId: fieldText(row.partyId),
    partyName: fieldText(row.partyName),
    count: fieldText(row.count) || '0',
    total: amountOrZero(row.invoicedOrTotal),
    paid: amountOrZero(row.paid),
    outstanding: amountOrZero(row.outstanding),
  };
}

export function readRegistrationNamePosition(reply: unknown): RegistrationNamePosition {
  const { position, reconciliation, unallocatedExpenses } = record(reply);
  const row = record(position);
  const check = record(reconciliation);
  const free = record(unallocatedExpenses);
  const money = (value: unknown) => formatMoneyWhole(amountOrZero(value));
  const differs = (what: string) =>
    `${what} does not reconcile with the company outstanding. The difference is shown, not hidden.`;
  return {
    registrationName: fieldText(row.registrationName),
    customersOwing: fieldText(row.customersOwing) || '0',
    customerReceivable: amountOrZero(row.customerReceivable),
    suppliersOwed: fieldText(row.suppliersOwed) || '0',
    supplierPayable: amountOrZero(row.supplierPayable),
    net: amountOrZero(row.netReceivablePayable),
    customers: readRecords(row.customers).map(readPartyLine),
    suppliers: readRecords(row.suppliers).map(readPartyLine),
    warnings: [
      ...(check.customerReconciles === false ? [differs('Customer receivable')] : []),
      ...(check.supplierReconciles === false ? [differs('Supplier payable')] : []),
    ],
    notes: [
      `Unallocated receivables ${money(check.unallocatedCustomer)}. Unallocated payables ${money(check.unallocatedSupplier)}.`,
      `Expenses with no order and no Registration Name: ${fieldText(free.count) || '0'}, ${money(free.outstanding)}. Opening balance is not invented.`,
    ],
  };
}

export function formatPartyTotals({ count, total, paid, outstanding }: RegistrationPartyLine, side: PartySide): string {
  const words = side === 'customer' ? 'invoices · invoiced' : 'orders · total';
  return `${count} ${words} ${formatMoneyWhole(total)} · paid ${formatMoneyWhole(paid)} · outstanding ${formatMoneyWhole(outstanding)}`;
}

export interface RegistrationNameStatement {
  readonly registrationName: string;
  readonly totals: string;
  readonly openingNote: string;
  readonly rows: readonly string[];
}

export function readRegistrationNameStatement(reply: unknown): RegistrationNameStatement {
  const { registrationName, statement } = record(reply);
  const sums = record(statement);
  const money = (value: unknown) => formatMoneyWhole(amountOrZero(value));
  return {
    registrationName: fieldText(registrationName),
    totals: `Total ${money(sums.total)} · paid ${money(sums.paid)} · outstanding ${money(sums.outstanding)}`,
    openingNote: fieldText(sums.openingNote),
    rows: readRecords(sums.rows).map(({ date, reference, truck, description, outstanding }) =>
      joinFilled([...[date, reference, truck, description].map(fieldText), money(outstanding)], ' '),
    ),
  };
}

/** A line for each registration name, with the totals of one customer or supplier. */
export function formatPartyTotalsByRegistration(reply: unknown): readonly string[] {
  const money = (value: unknown) => formatMoneyWhole(amountOrZero(value));
  return readRecords(record(reply).groups).map(
    ({ registrationName, count, total, paid, outstanding }) =>
      `${fieldText(registrationName)}: ${fieldText(count)} · total ${money(total)} · paid ${money(paid)} · outstanding ${money(outstanding)}`,
  );
}

export function buildRegistrationPositionSheet(position: RegistrationNamePosition): readonly ReportRow[] {
  const amount = (value: number) => amountCell(String(value), value);
  const party = ({ partyName, outstanding }: RegistrationPartyLine): ReportRow => [partyName, amount(outstanding)];
  return [
    ['Registration Name', position.registrationName],
    [NOT_PROFIT, NET],
    ['Customer', 'Outstanding'],
    ...position.customers.map(party),
    ['Total receivable', amount(position.customerReceivable)],
    ['Supplier', 'Outstanding'],
    ...position.suppliers.map(party),
    ['Total payable', amount(position.supplierPayable)],
    [NET, amount(position.net)],
  ];
}

/** A reminder to collect money from a customer or to pay a supplier. It moves no money. */
export function buildPartyReminderBody(
  side: PartySide,
  party: RegistrationPartyLine,
  registrationName: string,
): JsonRecord {
  const isCustomer = side === 'customer';
  return {
    title: `${isCustomer ? 'Collect from' : 'Pay'} ${party.partyName}`,
    task_type: isCustomer ? 'customer_followup' : 'payment_reminder',
    visibility: 'private',
    amount: party.outstanding,
    currency: 'TZS',
    related_customer_id: isCustomer ? party.partyId : null,
    related_supplier_id: isCustomer ? null : party.partyId,
    notes: `Registration Name ${registrationName}. This reminder does not change the invoice, order, or balance.`,
  };
}

import { fieldText, isJsonRecord, isYesValue, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrNull, amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';

import type { BillPaidAmount, BillToPay } from './billPayment';

/** A cost that HR has set up for a month. It can only be paid once Finance has a bill of that name. */
export interface HrMonthlyExpenseRow {
  readonly id: string;
  readonly name: string;
  readonly category: string;
  readonly month: string;
  readonly amount: number;
  readonly destination: string;
  readonly groupName: string;
  readonly truckCount: number;
  readonly allocated: number;
  readonly status: string;
  readonly isPayable: boolean;
  /** Id of the bill in Finance that is paid. Empty if there is none. */
  readonly sourceId: string;
  readonly paid: number;
  readonly outstanding: number;
  readonly isHeld: boolean;
  readonly heldReason: string;
  readonly employeeName: string;
  readonly history: readonly {
    readonly id: string;
    readonly amount: number;
    readonly paidOn: string;
    readonly reference: string;
  }[];
}

const TOTALS = ['amount', 'allocated', 'paid', 'outstanding', 'held'] as const;

export interface MonthlyBills {
  readonly rows: readonly HrMonthlyExpenseRow[];
  readonly totals: Readonly<Record<(typeof TOTALS)[number], number>>;
}

export function readMonthlyBills(reply: unknown): MonthlyBills {
  const { rows, totals } = isJsonRecord(reply) ? reply : { rows: [], totals: {} };
  const total = (name: (typeof TOTALS)[number]) => amountOrZero(isJsonRecord(totals) ? totals[name] : 0);
  return {
    rows: readRecords(rows).map(readMonthlyBill),
    totals: {
      amount: total('amount'),
      allocated: total('allocated'),
      paid: total('paid'),
      outstanding: total('outstanding'),
      held: total('held'),
    },
  };
}

function readMonthlyBill(row: JsonRecord): HrMonthlyExpenseRow {
  return {
    id: fieldText(row.id),
    name: fieldText(row.name),
    category: fieldText(row.category),
    month: fieldText(row.month),
    amount: amountOrZero(row.amount),
    destination: fieldText(row.destination),
    groupName: fieldText(row.groupName),
    truckCount: amountOrZero(row.truckCount),
    allocated: amountOrZero(row.allocated),
    status: fieldText(row.paymentStatus),
    isPayable: isYesValue(row.payable),
    sourceId: fieldText(row.payableSourceId),
    paid: amountOrZero(row.paidAmount),
    outstanding: amountOrNull(row.outstanding) ?? 0,
    isHeld: isYesValue(row.conflict),
    heldReason: fieldText(row.conflictReason),
    employeeName: fieldText(row.employeeName),
    history: readRecords(row.history).map((payment) => ({
      id: fieldText(payment.id),
      amount: amountOrZero(payment.amount),
      paidOn: fieldText(payment.paidOn),
      reference: fieldText(payment.reference),
    })),
  };
}

export function readMonthlyBillPaidAmount({ id, paid }: HrMonthlyExpenseRow): BillPaidAmount {
  return { id, paid };
}

export const MONTHLY_BILL_CATEGORIES = [
  { value: 'all', label: 'ALL' },
  { value: 'rent', label: 'RENT' },
  { value: 'office', label: 'OFFICE' },
  { value: 'system', label: 'SYSTEM' },
  { value: 'yard', label: 'YARD' },
  { value: 'workshop', label: 'WORKSHOP' },
  { value: 'other_hr', label: 'Other HR' },
] as const;

function categoryLabel(category: string): string {
  return MONTHLY_BILL_CATEGORIES.find(({ value }) => value === category)?.label ?? codeToWords(category);
}

export const MONTHLY_BILL_STATUSES = [
  { value: 'all', label: 'All statuses' },
  { value: 'unpaid', label: 'Unpaid bills' },
  { value: 'paid', label: 'Paid' },
  { value: 'held', label: 'Held conflicts' },
] as const;

export interface MonthlyBillFilter {
  readonly category: (typeof MONTHLY_BILL_CATEGORIES)[number]['value'];
  readonly status: (typeof MONTHLY_BILL_STATUSES)[number]['value'];
  readonly search: string;
}

const FITS: Readonly<Record<MonthlyBillFilter['status'], (bill: HrMonthlyExpenseRow) => boolean>> = {
  all: () => true,
  unpaid: ({ isPayable, status }) => isPayable || status === 'unpaid',
  paid: ({ status }) => status === 'paid',
  held: ({ isHeld }) => isHeld,
};

export function filterMonthlyBills(
  rows: readonly HrMonthlyExpenseRow[],
  { category, status, search }: MonthlyBillFilter,
): readonly HrMonthlyExpenseRow[] {
  const wanted = search.trim().toLowerCase();
  return rows.filter(
    (bill) =>
      (category === 'all' || bill.category === category) &&
      FITS[status](bill) &&
      [bill.name, bill.category, bill.destination, bill.groupName].join(' ').toLowerCase().includes(wanted),
  );
}

/** The selected bills, each with its full balance. Bills hidden by a filter aren't paid. */
export function monthlyBillsToPay(
  inView: readonly HrMonthlyExpenseRow[],
  selected: ReadonlySet<string>,
): readonly BillToPay[] {
  return inView
    .filter(({ id, isPayable, sourceId }) => isPayable && sourceId !== '' && selected.has(id))
    .map((bill) => ({
      row: readMonthlyBillPaidAmount(bill),
      part: {
        kind: 'monthly_expense',
        id: bill.sourceId,
        amount: bill.outstanding,
        expected_outstanding: bill.outstanding,
        beneficiary: bill.name,
        classification: `HR monthly · ${bill.category}`,
      },
    }));
}

const STATUS_LABELS: ReadonlyMap<string, string> = new Map([
  ['held', 'Held — not payable'],
  ['allocation_only', 'Allocated — no unpaid bill'],
  ['paid', 'Paid'],
  ['unpaid', 'Unpaid'],
]);

function statusLabel(status: string): string {
  return STATUS_LABELS.get(status) ?? status;
}

/** Why a bill can't be selected. */
export function unpayableReason({ name, status, isHeld, heldReason }: HrMonthlyExpenseRow): string {
  if (status === 'allocation_only') {
    return `${name} is allocation only until a matching unpaid Monthly expense exists (same name, e.g. RENT YARD). Open Fedha → Monthly expenses, then return here.`;
  }
  if (isHeld) return `${name} is held: ${heldReason || 'personal conflict'}. Not payable.`;
  if (status === 'paid') return `${name} is already paid.`;
  return `${name} cannot be selected: ${statusLabel(status)}.`;
}

/** The lines below the name on a bill's card. */
export function monthlyBillLines(bill: HrMonthlyExpenseRow): readonly string[] {
  const money = formatMoneyWhole;
  const { isPayable, isHeld, employeeName, history } = bill;
  const employee = employeeName && ` · ${employeeName}`;
  return [
    `${categoryLabel(bill.category)} · ${bill.month} · ${money(bill.amount)}`,
    `Group ${bill.destination || '—'} · trucks ${bill.truckCount} · allocated ${money(bill.allocated)}`,
    `${statusLabel(bill.status)} · paid ${money(bill.paid)} · outstanding ${money(isPayable ? bill.outstanding : 0)}`,
    ...(isHeld ? [`Held: ${bill.heldReason}${employee}. Not on trucks and not payable.`] : []),
    ...(bill.status === 'allocation_only' ? ['No matching unpaid company expense. Payment stays off.'] : []),
    ...history.map(
      ({ amount, paidOn, reference }) => `Paid ${money(amount)} on ${paidOn}${reference && ` · ${reference}`}`,
    ),
    ...(history.length === 0 ? ['No payment history.'] : []),
  ];
}

import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';
import { codeToWords } from '@/core/text/codeToWords';

export const EXPENSE_STATUS_FILTERS = [
  'draft',
  'waiting_approval',
  'rejected',
  'posted_unpaid',
  'partially_paid',
  'paid',
] as const;

export type ExpenseStatusFilter = (typeof EXPENSE_STATUS_FILTERS)[number];

/** A supplier's expense that office staff have entered for approval. */
export interface StaffExpenseLine {
  readonly id: string;
  readonly requestId: string;
  readonly status: string;
  /** Status of the line including its payment. */
  readonly lifecycle: string;
  readonly item: string;
  readonly supplierId: string;
  readonly supplierName: string;
  readonly date: string;
  readonly total: number;
  readonly currency: string;
  readonly truck: string;
  readonly isOfTrip: boolean;
  readonly routeLabel: string;
  readonly banner: string;
  readonly rejectReason: string;
  readonly postedExpenseId: string;
  readonly postedExpenseKind: string;
  readonly unpaid: number;
  /** Who requested it, with the staff code and place at that time. */
  readonly requester: string;
}

export interface StaffExpenseLines {
  readonly lines: readonly StaffExpenseLine[];
  /** What is waiting for approval. Null if the server doesn't say. */
  readonly waiting: { readonly count: number; readonly total: number } | null;
}

export function readStaffExpenseLine(row: JsonRecord): StaffExpenseLine {
  const text = (name: string) => fieldText(row[name]);
  return {
    id: text('id'),
    requestId: text('request_id'),
    status: text('status'),
    lifecycle: text('lifecycle') || text('status'),
    item: text('item_description'),
    supplierId: text('supplier_id'),
    supplierName: text('supplier_name'),
    date: text('expense_date').slice(0, 10),
    total: amountValue(row.line_total),
    currency: text('currency') || 'TZS',
    truck: text('truck_registration_number'),
    isOfTrip: text('charge_to') === 'trip',
    routeLabel: text('route_label'),
    banner: text('banner'),
    rejectReason: text('reject_reason'),
    postedExpenseId: text('posted_expense_id'),
    postedExpenseKind: text('posted_expense_kind'),
    unpaid: amountValue(row.unpaid_amount),
    requester: joinFilled([text('requester_employee_code'), text('requester_assignment_label')], ' · '),
  };
}

export async function fetchStaffExpenseLines(token: string, status: ExpenseStatusFilter): Promise<StaffExpenseLines> {
  const reply = await fetchAuthedResource(apiPath`/staff-expenses?status=${status}`, token);
  const { items, waiting } = isJsonRecord(reply) ? reply : {};
  return {
    lines: readRecords(items).map(readStaffExpenseLine),
    waiting: isJsonRecord(waiting)
      ? { count: amountValue(waiting.count) || 0, total: amountValue(waiting.total) || 0 }
      : null,
  };
}

/** Searches all filters for a line, and tells its current status. */
export async function loadExpenseStatusMessage(token: string, id: string): Promise<string> {
  for (const status of EXPENSE_STATUS_FILTERS) {
    const { lines } = await fetchStaffExpenseLines(token, status);
    const line = lines.find((one) => one.id === id);
    if (line) return `${line.item || 'The line'} is ${codeToWords(line.lifecycle)} now.`;
  }
  return 'The line is no longer listed.';
}

export function formatWholeOrZero(amount: number): string {
  return Number.isFinite(amount) ? formatWhole(amount) : '0';
}

export function canRequestExpensePayment({ lifecycle }: StaffExpenseLine): boolean {
  return lifecycle === 'posted_unpaid' || lifecycle === 'partially_paid';
}

export function canSubmitStaffExpense({ status }: StaffExpenseLine): boolean {
  return status === 'draft' || status === 'rejected';
}

function nextStep(line: StaffExpenseLine): string {
  if (canSubmitStaffExpense(line)) return 'Next: requester submit';
  if (line.status === 'waiting_approval') return 'Next: expense approver';
  return canRequestExpensePayment(line) ? 'Next: payment (separate from posted expense)' : '';
}

/** The texts below a line's name, from top to bottom. */
export function formatStaffExpenseDetails(line: StaffExpenseLine): readonly string[] {
  const { requester, supplierName, total, currency, truck, isOfTrip, routeLabel, lifecycle, banner } = line;
  return [
    ...(requester ? [`Requester ${requester}`] : []),
    `Expense approval · ${supplierName} · ${formatWholeOrZero(total)} ${currency}`,
    `${truck || 'Truck'} · ${isOfTrip ? `Route ${routeLabel || 'selected'}` : 'Indirect'}`,
    joinFilled([`Status: ${codeToWords(lifecycle)}`, banner, nextStep(line)], ' · '),
    ...(line.postedExpenseId ? [`Posted as an expense, unpaid ${formatWholeOrZero(line.unpaid)} ${currency}`] : []),
  ];
}

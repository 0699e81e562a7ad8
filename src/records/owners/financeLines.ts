import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { listQuery } from '@/core/server-calls/listCalls';
import { leadingDay } from '@/core/time/leadingDay';

export const OWNER_FINANCE_KINDS = [
  { id: 'personal_expense', label: 'Personal expenses' },
  { id: 'personal_revenue', label: 'Personal revenue' },
  { id: 'indirect_cost', label: 'Indirect costs' },
] as const;

export type OwnerFinanceKind = (typeof OWNER_FINANCE_KINDS)[number]['id'];

/** One expense or revenue of a truck owner, or the share of a cost that fell to one of the trucks. */
export interface OwnerFinanceLine {
  readonly id: string;
  readonly date: string;
  readonly description: string;
  readonly category: string;
  readonly truck: string;
  /** In TZS. */
  readonly amount: number;
  readonly tripRoute: string;
  readonly paymentStatus: string;
  readonly reference: string;
  /** These three only for indirect costs. */
  readonly allocationMonth: string;
  readonly method: string;
  readonly truckShare: number | null;
}

export interface OwnerFinanceLinesResult {
  readonly lines: readonly OwnerFinanceLine[];
  readonly total: number;
  readonly lineCount: number;
  /** What the server says about the selection; may be empty. */
  readonly note: string;
  readonly trucks: readonly { readonly id: string; readonly registration: string }[];
}

export interface FinanceLinesChoice {
  readonly kind: OwnerFinanceKind;
  /** YYYY-MM. A whole one takes the place of the two dates. */
  readonly month: string;
  readonly from: string;
  readonly to: string;
  /** Empty for all trucks of the owner. */
  readonly truckId: string;
}

export function financeKindLabel(kind: OwnerFinanceKind): string {
  return OWNER_FINANCE_KINDS.find(({ id }) => id === kind)?.label ?? '';
}

/** The first and the last day of a month as YYYY-MM; null for any other text. */
export function monthBounds(text: string): { readonly from: string; readonly to: string } | null {
  const month = text.trim();
  const [, year, number] = /^(\d{4})-(0[1-9]|1[0-2])$/.exec(month) ?? [];
  if (!year || !number) return null;
  const lastDay = new Date(Date.UTC(Number(year), Number(number), 0)).getUTCDate();
  return { from: `${month}-01`, to: `${month}-${lastDay}` };
}

/** Asks for the lines of one owner; an owner who asks for their own names nobody. */
export function financeLinesQuery(choice: FinanceLinesChoice, ownerId: string): string {
  const { kind, month, truckId } = choice;
  // Where a device has no calendar, a date is half typed for a while.
  const { from, to } = monthBounds(month) ?? { from: leadingDay(choice.from), to: leadingDay(choice.to) };
  return listQuery({ kind, ownerId, from, to, truckId });
}

export function readOwnerFinanceLines(answer: unknown): OwnerFinanceLinesResult {
  const { lines, total, lineCount, note, trucks } = isJsonRecord(answer) ? answer : {};
  return {
    lines: recordsIn(lines).map(readLine),
    total: readableAmount(total),
    lineCount: readableAmount(lineCount),
    note: fieldText(note),
    trucks: recordsIn(trucks).map((truck) => ({
      id: fieldText(truck.id),
      registration: fieldText(truck.registration),
    })),
  };
}

function readLine(line: JsonRecord): OwnerFinanceLine {
  return {
    id: fieldText(line.id),
    date: fieldText(line.date),
    description: fieldText(line.description),
    category: fieldText(line.category),
    truck: fieldText(line.truck),
    amount: readableAmount(line.amount),
    tripRoute: fieldText(line.tripRoute),
    paymentStatus: fieldText(line.paymentStatus),
    reference: fieldText(line.reference),
    allocationMonth: fieldText(line.allocationMonth),
    method: fieldText(line.method),
    truckShare: line.truckShare === undefined || line.truckShare === null ? null : readableAmount(line.truckShare),
  };
}

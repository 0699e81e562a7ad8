import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { readIsoDay } from '@/core/time/readIsoDay';

export const OWNER_FINANCE_KINDS = [
  { id: 'personal_expense', label: 'Personal expenses' },
  { id: 'personal_revenue', label: 'Personal revenue' },
  { id: 'indirect_cost', label: 'Indirect costs' },
] as const;

export type OwnerFinanceKind = (typeof OWNER_FINANCE_KINDS)[number]['id'];

/** An expense or revenue of a truck owner, or the share of a cost for one of the owner's trucks. */
export interface OwnerFinanceLine {
  readonly id: string;
  readonly date: string;
  readonly description: string;
  readonly category: string;
  readonly truck: string;
  /** In shillings. */
  readonly amount: number;
  readonly tripRoute: string;
  readonly paymentStatus: string;
  readonly reference: string;
  /** The next three fields are only for indirect costs. */
  readonly allocationMonth: string;
  readonly method: string;
  readonly truckShare: number | null;
}

export interface OwnerFinanceLinesResult {
  readonly lines: readonly OwnerFinanceLine[];
  readonly total: number;
  readonly lineCount: number;
  /** A remark from the server about the selection. May be empty. */
  readonly note: string;
  readonly trucks: readonly { readonly id: string; readonly registration: string }[];
}

export interface FinanceLinesSelection {
  readonly kind: OwnerFinanceKind;
  /** As YYYY-MM. A complete month replaces the two dates. */
  readonly month: string;
  readonly from: string;
  readonly to: string;
  /** Empty for all trucks of the owner. */
  readonly truckId: string;
}

export function financeKindLabel(kind: OwnerFinanceKind): string {
  return OWNER_FINANCE_KINDS.find(({ id }) => id === kind)?.label ?? '';
}

/** The first and last day of a month such as "2026-03". Null for any other text. */
export function monthBounds(text: string): { readonly from: string; readonly to: string } | null {
  const month = text.trim();
  const [, year, number] = /^(\d{4})-(0[1-9]|1[0-2])$/.exec(month) ?? [];
  if (!year || !number) return null;
  const lastDay = new Date(Date.UTC(Number(year), Number(number), 0)).getUTCDate();
  return { from: `${month}-01`, to: `${month}-${lastDay}` };
}

/** Owners who ask for their own lines leave `ownerId` empty. */
export function buildFinanceLinesQuery(choice: FinanceLinesSelection, ownerId: string): string {
  const { kind, month, truckId } = choice;
  // On devices without a date picker, a date may be half typed.
  const { from, to } = monthBounds(month) ?? { from: readIsoDay(choice.from), to: readIsoDay(choice.to) };
  return buildListQuery({ kind, ownerId, from, to, truckId });
}

export function readOwnerFinanceLines(answer: unknown): OwnerFinanceLinesResult {
  const { lines, total, lineCount, note, trucks } = isJsonRecord(answer) ? answer : {};
  return {
    lines: readRecords(lines).map(readLine),
    total: amountOrZero(total),
    lineCount: amountOrZero(lineCount),
    note: fieldText(note),
    trucks: readRecords(trucks).map((truck) => ({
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
    amount: amountOrZero(line.amount),
    tripRoute: fieldText(line.tripRoute),
    paymentStatus: fieldText(line.paymentStatus),
    reference: fieldText(line.reference),
    allocationMonth: fieldText(line.allocationMonth),
    method: fieldText(line.method),
    truckShare: line.truckShare === undefined || line.truckShare === null ? null : amountOrZero(line.truckShare),
  };
}

import type { JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';

import { isSupplierOrderPayable, readOrderSortDate, readOrderUnpaidTzs, readStockOrderId } from './stockOrders';

const DAY_MS = 86_400_000;
const CALENDAR_DATE = /^\d{4}-\d\d-\d\d$/;

/** Fields with the day on which a debt began, the most reliable first. The day of entry doesn't count. */
const OBLIGATION_DATES = ['invoice_date', 'expense_date', 'bill_date', 'document_date', 'order_date'];

export const DEBT_AGE_BUCKETS = [
  { id: '0_30', label: '0–30 days', upTo: 30 },
  { id: '31_60', label: '31–60 days', upTo: 60 },
  { id: '61_90', label: '61–90 days', upTo: 90 },
  { id: '91_120', label: '91–120 days', upTo: 120 },
  { id: '121_plus', label: '121 days and above', upTo: Number.POSITIVE_INFINITY },
  { id: 'undated', label: 'Tarehe haijapatikana', upTo: null },
] as const;

export type DebtAgeBucketId = (typeof DEBT_AGE_BUCKETS)[number]['id'];

export interface DebtAgeBucketSummary {
  readonly id: DebtAgeBucketId;
  readonly label: string;
  readonly count: number;
  readonly unpaidTotal: number;
  readonly orderIds: readonly string[];
}

export function todayDarIsoDate(): string {
  return businessDay();
}

export function readOrderObligationDate(order: JsonRecord): string | null {
  for (const name of OBLIGATION_DATES) {
    const value = order[name];
    const day = readIsoDay(value instanceof Date ? value.toISOString() : value);
    if (day) return day;
  }
  return null;
}

/** Whole days between two dates. 0 if the second is earlier, null if one of them isn't a date. */
export function calendarDaysBetween(from: string, to: string): number | null {
  if (!CALENDAR_DATE.test(from) || !CALENDAR_DATE.test(to)) return null;
  const days = Math.round((parseTime(to) - parseTime(from)) / DAY_MS);
  return Number.isFinite(days) ? Math.max(0, days) : null;
}

export function readOrderDebtAgeDays(order: JsonRecord, today = todayDarIsoDate()): number | null {
  const since = readOrderObligationDate(order);
  return since === null ? null : calendarDaysBetween(since, today.slice(0, 10));
}

export function debtAgeBucketId(days: number | null): DebtAgeBucketId {
  if (days === null) return 'undated';
  return DEBT_AGE_BUCKETS.find(({ upTo }) => upTo !== null && days <= upTo)?.id ?? 'undated';
}

export function debtAgeBucketLabel(days: number | null): string {
  const id = debtAgeBucketId(days);
  return DEBT_AGE_BUCKETS.find((bucket) => bucket.id === id)?.label ?? '';
}

/** Unpaid orders grouped by the age of the debt, including empty groups. */
export function summarizeDebtAgeBuckets(
  orders: readonly JsonRecord[],
  today = todayDarIsoDate(),
): readonly DebtAgeBucketSummary[] {
  const owed = orders
    .filter((order) => isSupplierOrderPayable(order) && readStockOrderId(order))
    .map((order) => ({ order, bucket: debtAgeBucketId(readOrderDebtAgeDays(order, today)) }));
  return DEBT_AGE_BUCKETS.map(({ id, label }) => {
    const members = owed.filter(({ bucket }) => bucket === id).map(({ order }) => order);
    return {
      id,
      label,
      count: members.length,
      unpaidTotal: members.reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0),
      orderIds: members.map(readStockOrderId),
    };
  });
}

/** Days since the order date. This can be more than the age of the debt. */
export function readOrderDaysWaitingForPayment(order: JsonRecord, today?: string): number {
  return daysWaitingFromOrderDate(readOrderSortDate(order), today);
}

export function daysWaitingFromOrderDate(date: string | Date, today = todayDarIsoDate()): number {
  const day = date instanceof Date ? date.toISOString() : date.trim();
  return calendarDaysBetween(day.slice(0, 10), today.slice(0, 10)) ?? 0;
}

export function formatDaysWaitingLabel(days: number): string {
  if (days <= 0) return 'Today';
  return days === 1 ? '1 day waiting' : `${days} days waiting`;
}

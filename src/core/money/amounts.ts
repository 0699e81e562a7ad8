import { fieldText } from '@/core/json/jsonRecord';

const GROUPING = /[,\s]+/g;

/**
 * What an amount says: commas and blanks only group its digits. A missing or blank one is 0; NaN
 * means that it can't be read, which is never the same as 0.
 */
export function amountValue(value: unknown): number {
  if (value === undefined || value === null) return 0;
  if (typeof value === 'number') return value;
  return typeof value === 'string' ? Number(value.replace(GROUPING, '')) : Number.NaN;
}

/** Null for one that a record doesn't hold, or that can't be read. */
export function amountOrNull(value: unknown): number | null {
  const amount = fieldText(value) ? amountValue(value) : Number.NaN;
  return Number.isFinite(amount) ? amount : null;
}

/** Sums of decimals carry traces far behind the point. */
export function roundedToCents(amount: number): number {
  return Math.round(amount * 100) / 100;
}

/** For sums and tests that one odd text must not spoil: what can't be read counts as 0. */
export function readableAmount(value: unknown): number {
  const amount = amountValue(value);
  return Number.isFinite(amount) ? amount : 0;
}

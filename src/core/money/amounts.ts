import { fieldText } from '@/core/json/jsonRecord';

const GROUPING = /[,\s]+/g;

/**
 * The value of an amount. Commas and spaces only group its digits. A missing or blank amount is 0. NaN means that the
 * amount can't be read, and must never be treated as 0.
 */
export function amountValue(value: unknown): number {
  if (value === undefined || value === null) return 0;
  if (typeof value === 'number') return value;
  return typeof value === 'string' ? Number(value.replace(GROUPING, '')) : Number.NaN;
}

/** Null if the amount is missing or can't be read. */
export function amountOrNull(value: unknown): number | null {
  const amount = fieldText(value) ? amountValue(value) : Number.NaN;
  return Number.isFinite(amount) ? amount : null;
}

/** Removes the tiny errors that occur when decimals are added up. */
export function roundToCents(amount: number): number {
  return Math.round(amount * 100) / 100;
}

/** For sums and comparisons that one wrong amount must not break. An amount that can't be read counts as 0. */
export function amountOrZero(value: unknown): number {
  const amount = amountValue(value);
  return Number.isFinite(amount) ? amount : 0;
}

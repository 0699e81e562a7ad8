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

const GROUPS = /^[1-9]\d{0,2}(?:[.,]\d{3})+$/;
const GROUPS_AND_FRACTION = /^(\d{1,3}(?:[.,]\d{3})+)[.,](\d{1,2})$/;
const FRACTION = /^(\d+)[.,](\d{1,2})$/;

/** Reads a number as tables print it, with commas or points between its groups. NaN if it isn't a number. */
export function parseGroupedNumber(digits: string): number {
  if (GROUPS.test(digits)) return Number(digits.replace(/[.,]/g, ''));
  const [, whole = '', part = '0'] =
    GROUPS_AND_FRACTION.exec(digits) ?? FRACTION.exec(digits) ?? /^(\d+)$/.exec(digits) ?? [];
  return whole ? Number(`${whole.replace(/[.,]/g, '')}.${part}`) : Number.NaN;
}

/** The whole shillings in a table cell, on a slip or in a typed amount. Null if there are none. */
export function parseGroupedMoney(cell: unknown): number | null {
  return positiveWholeOrNull(parseGroupedNumber(String(cell ?? '').replace(/[^\d.,]/g, '')));
}

/** Null unless the amount is a number above 0. */
export function positiveWholeOrNull(amount: number, unit = 1): number | null {
  return amount > 0 && Number.isFinite(amount) ? Math.round(amount * unit) : null;
}

const GROUPS = /^[1-9]\d{0,2}(?:[.,]\d{3})+$/;
const GROUPS_AND_FRACTION = /^(\d{1,3}(?:[.,]\d{3})+)[.,](\d{1,2})$/;
const FRACTION = /^(\d+)[.,](\d{1,2})$/;

/** A number as tables print it, whatever stands between its groups; NaN for what is none. */
export function groupedNumber(digits: string): number {
  if (GROUPS.test(digits)) return Number(digits.replace(/[.,]/g, ''));
  const [, whole = '', part = '0'] =
    GROUPS_AND_FRACTION.exec(digits) ?? FRACTION.exec(digits) ?? /^(\d+)$/.exec(digits) ?? [];
  return whole ? Number(`${whole.replace(/[.,]/g, '')}.${part}`) : Number.NaN;
}

/** Whole shillings of one cell of a table, a slip or a typed amount. */
export function parseGroupedMoney(cell: unknown): number | null {
  return wholeAboveZero(groupedNumber(String(cell ?? '').replace(/[^\d.,]/g, '')));
}

/** In whole units; null for nothing and for what is no number. */
export function wholeAboveZero(amount: number, unit = 1): number | null {
  return amount > 0 && Number.isFinite(amount) ? Math.round(amount * unit) : null;
}

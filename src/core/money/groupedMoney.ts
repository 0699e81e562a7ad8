const GROUPS = /^\d{1,3}(?:[.,]\d{3})+$/;
const GROUPS_AND_FRACTION = /^(\d{1,3}(?:[.,]\d{3})+)[.,](\d{1,2})$/;
const FRACTION = /^(\d+)[.,](\d{1,2})$/;

/** Whole shillings of one cell of a table, a slip or a typed amount. */
export function parseGroupedMoney(cell: unknown): number | null {
  const digits = String(cell ?? '').replace(/[^\d.,]/g, '');
  if (/^\d+$/.test(digits)) return wholeAboveZero(Number(digits));
  if (GROUPS.test(digits)) return wholeAboveZero(Number(digits.replace(/[.,]/g, '')));
  const [, whole, part] = GROUPS_AND_FRACTION.exec(digits) ?? FRACTION.exec(digits) ?? [];
  return whole === undefined ? null : wholeAboveZero(Number(`${whole.replace(/[.,]/g, '')}.${part}`));
}

/** In whole units; null for nothing and for what is no number. */
export function wholeAboveZero(amount: number, unit = 1): number | null {
  return amount > 0 && Number.isFinite(amount) ? Math.round(amount * unit) : null;
}

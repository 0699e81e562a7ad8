import { readNamedAmounts } from '../reading/namedAmounts';
import type { ExpenseImportSession } from './importTypes';

/** "2026-10-12 payment received TZS 1,500,000" */
const RECEIPT = /^(20\d\d-\d\d-\d\d)\b.*\bTZS ([\d,]+)$/;
const CAME_FROM =
  /\b(?:(?:i|zi|ya|tu)li(?:zi|i)?(?:toka|lipa|tuma)(?:\s+(?:kwenye|na|kwa|kutoka))?|kutoka|toka|(?:came |was (?:sent |paid )?)?from)\s+(\D+)$/i;

/** "Ile 1.5m ilitoka fuel float": what a supplier says that they received, as the top-up that the books lack. */
export function topupOf(
  words: string,
  { credits = [], supplierLabel, isStatement }: ExpenseImportSession,
): string | null {
  const [amount, another] = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  const account = CAME_FROM.exec(words)?.[1]?.trim();
  if (!isStatement || !supplierLabel || !amount || another || !account) return null;
  const days = credits.flatMap((credit) => {
    const [, day, total = ''] = RECEIPT.exec(credit) ?? [];
    return day && Number(total.replaceAll(',', '')) === amount ? day : [];
  });
  const [only, other] = days;
  return only && !other ? `topup ${supplierLabel} ${amount} kutoka ${account} tarehe ${only}` : null;
}

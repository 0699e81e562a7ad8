import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';
import { plateNamedIn } from '@/records/trucks/plates';

const MOVES = /\b(?:to|from|kwenda|kutoka|toka|trf|transfer(?:red)?|uhamisho|received|moved)\b/gi;
/** "Deposit at 14.10.2026", "Transfer on your request" */
const OF_DEPOSIT = /^\W*(?:deposits?|amana|top ?up|transfer(?:red)?|trf|uhamisho|received)\b/i;

const HANDED_ON = /^\W*(?:cash|pesa|hela|money)\s+(?:to|kwenda|kwa)(?!\p{L})/iu;

/** "Transfer", "cash to petty cash Tunduma": it has bought nothing yet. */
export const onlyMoves = (description: string) => OF_DEPOSIT.test(description) || HANDED_ON.test(description);

/**
 * "To Mkuki Energies Chalinze", on the statement of another supplier: what one of them has handed on to the other, or what
 * lies with them, has bought nothing. `otherIn` finds another supplier's name in a text.
 */
export function isMovedMoney(
  { description, truckHint, qty }: ExpenseFileRow,
  otherIn: (text: string) => string | undefined,
): boolean {
  const other = description.search(MOVES) >= 0 ? otherIn(description) : undefined;
  const name = new Set(other?.toLowerCase().split(/\s+/));
  const rest = description.replace(/\p{L}+/gu, (word) => (name.has(word.toLowerCase()) ? ' ' : word));
  if (qty > 1 || costKindIn(rest) !== null) return false;
  // A truck that stands above it has nothing to do with it.
  const saysMore = /\p{L}{3}/u.test(rest.replace(MOVES, ' '));
  const isOfNoTruck = plateNamedIn(truckHint) === '';
  return other ? isOfNoTruck || !saysMore : isOfNoTruck && OF_DEPOSIT.test(description);
}

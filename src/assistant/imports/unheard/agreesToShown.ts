import { importIn } from '@/assistant/imports/importState';
import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { isPutIn } from '@/assistant/imports/importWords';
import { payerPlacesIn } from '@/assistant/imports/payers/linePayer';
import { kindOfLine } from '@/assistant/imports/told/partsOfLine';
import { paysLater } from '@/assistant/imports/told/restOwed';
import { leftOver } from '@/assistant/reading/words-left/wordAccount';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { isOfAllLines, namesOpenLine } from '@/assistant/turn/open-file/linesOpen';
import type { AssistantSession } from '@/assistant/turn/session';
import { goAheadIn } from '@/assistant/uploads/line-orders/goAhead';
import { countWord } from '@/core/money/numberWords';
import { costKindIn } from '@/records/expenses/costKind';

const isOpen = ({ status, isSkipped }: ExpenseImportRow) => status !== 'posted_ok' && !isSkipped;

/** What a yes books of a line, as its summary shows it */
export const shownOf = ({ file, dollars, expenseTypeLabel, supplierLabel, paidBy, routeLabel }: ExpenseImportRow) => ({
  ...{
    dollars,
    total: file.total,
    qty: file.qty,
    day: file.expenseDate,
    truck: file.truckHint,
    bought: file.description,
  },
  ...{
    type: expenseTypeLabel,
    supplier: supplierLabel,
    payer: paidBy?.label ?? 'deni',
    part: paidBy?.part,
    trip: routeLabel,
  },
});

const OF_ANY = 'zote, yote, all, lori, gari, truck, supplier, tayari, rate, dola, dollars, usd';
const OF_PAID = `${OF_ANY}, imelipwa, zimelipwa, ililipwa, tumelipa, nimelipa, imetoka, zimetoka, ilitoka, kutoka, toka, paid, from`;
const OF_OWED = `${OF_ANY}, deni, madeni, mkopo, haijalipwa, hazijalipwa, hatujalipa, sijalipa, bado, unpaid, owed, debt, credit`;

function saysWhatItHas(words: string, row: ExpenseImportRow): boolean {
  const isPaid = row.paidBy !== undefined && !row.paidBy.isOwed;
  if (!isPaid && paysLater(words)) return true;
  const vocabulary = isPaid ? OF_PAID : OF_OWED;
  return leftOver(words, { result: shownOf(row), vocabulary })
    .flatMap(({ text }) => text.split(/\s+/))
    .every((word) => countWord(word) === row.file.qty || (costKindIn(word) ?? '') === kindOfLine(row));
}

/** "Post zote kwenye balance yao": an order to book them, with what has paid them */
function putsInAsPaid(words: string, { payers = [] }: ExpenseImportSession): boolean {
  const places = payerPlacesIn(words, payers);
  const order = places.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), words);
  return places.length > 0 && isPutIn(order);
}

/** What stands beside a yes, or beside the order to book what waits; null where neither is said. */
function besideYes(words: string, session: AssistantSession): string | null {
  const ahead = goAheadIn(words, isOfAllLines(session), (clause) => namesOpenLine(clause, session));
  const { says, rest } = readOpening(words);
  return ahead?.rest ?? (says === 'yes' && rest ? rest : null);
}

/** The summary above an order to book, and the one that came of it; null where they don't stand one after the other. */
function bothShown(words: string, before: AssistantSession, after: AssistantSession) {
  const [open, now] = [importIn(before), importIn(after)];
  const isSummedUp = open?.awaitingBulkConfirm && now?.awaitingBulkConfirm && !before.isSummaryPast;
  const rest = isSummedUp ? (putsInAsPaid(words, open) ? '' : besideYes(words, before)) : null;
  return isSummedUp && rest !== null ? { rest, was: open.rows, is: now.rows } : null;
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * "Ndio, petty cash Dar", "yes 210,000 repair", "post the rest, rate 2600, I'll call them": behind a yes, it says once more what
 * each line of the summary has, or nothing of them. `after` is what came of it when it was heard as a change.
 */
export function agreesToShown(words: string, before: AssistantSession, after: AssistantSession): boolean {
  const shown = bothShown(words, before, after);
  if (!shown) return false;
  const lines = shown.was.filter(isOpen);
  // "Tutalipa kesho" is no yes to a summary that has them paid.
  const said = shown.rest || (paysLater(words) ? words : '');
  return (
    isSame(lines.map(shownOf), shown.is.filter(isOpen).map(shownOf)) &&
    lines.every((row) => said === '' || saysWhatItHas(said, row))
  );
}

const CALLED = [
  ['total', 'jumla'],
  ['day', 'tarehe'],
  ['truck', 'lori'],
  ['type', 'aina'],
  ['supplier', 'supplier'],
  ['payer', 'malipo'],
] as const;

/** What the order itself has changed of the summary, which is why that waits for another yes. */
export function changedByOrder(words: string, before: AssistantSession, after: AssistantSession): string {
  const { was = [], is = [] } = bothShown(words, before, after) ?? {};
  const pairs = is.flatMap((row, at) => {
    const old = was[at];
    return old && isOpen(old) && isOpen(row) ? [[shownOf(old), shownOf(row)] as const] : [];
  });
  const changes = CALLED.flatMap(([field, called]) => {
    const values = pairs.flatMap(([old, now]) => (now[field] && now[field] !== old[field] ? now[field] : []));
    const [value, another] = new Set(values);
    return value ? `${called}${another ? '' : ` ${value}`} (mistari ${values.length})` : [];
  });
  return changes.length > 0 ? `Kimebadilika: ${changes.join(', ')}.` : '';
}

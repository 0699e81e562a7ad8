import { countWord } from '@/core/money/numberWords';
import { costKindIn } from '@/records/expenses/costKind';

import { readOpening } from '../reading/readAnswer';
import { leftOver } from '../reading/wordAccount';
import type { AssistantSession } from '../turn/session';
import { importIn } from './importState';
import type { ExpenseImportRow, ExpenseImportSession } from './importTypes';
import { isPutIn } from './importWords';
import { payerPlacesIn } from './linePayer';
import { kindOfLine } from './told/partsOfLine';

const isOpen = ({ status, isSkipped }: ExpenseImportRow) => status !== 'posted_ok' && !isSkipped;

/** What a yes books of a line, as its summary shows it */
const shownOf = ({ file, expenseTypeLabel, supplierLabel, paidBy, routeLabel }: ExpenseImportRow) => ({
  ...{ total: file.total, qty: file.qty, day: file.expenseDate, truck: file.truckHint, bought: file.description },
  ...{
    type: expenseTypeLabel,
    supplier: supplierLabel,
    payer: paidBy?.label ?? 'deni',
    part: paidBy?.part,
    trip: routeLabel,
  },
});

const OF_ANY = 'zote, yote, all, lori, gari, truck, supplier, tayari';
const OF_PAID = `${OF_ANY}, imelipwa, zimelipwa, ililipwa, tumelipa, nimelipa, imetoka, zimetoka, ilitoka, kutoka, toka, paid, from`;
const OF_OWED = `${OF_ANY}, deni, madeni, mkopo, haijalipwa, hazijalipwa, hatujalipa, sijalipa, bado, unpaid, owed, debt, credit`;

function saysWhatItHas(words: string, row: ExpenseImportRow): boolean {
  const vocabulary = row.paidBy && !row.paidBy.isOwed ? OF_PAID : OF_OWED;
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

/**
 * "Ndio, petty cash Dar", "yes 210,000 repair": behind a yes, it says once more what each line of the summary has. `after` is
 * what came of it when it was heard as a change.
 */
export function agreesToShown(words: string, before: AssistantSession, after: AssistantSession): boolean {
  const [open, now] = [importIn(before), importIn(after)];
  const { says, rest } = readOpening(words);
  const isSummedUp = open?.awaitingBulkConfirm && now?.awaitingBulkConfirm && !before.isSummaryPast;
  const isPutInAsPaid = isSummedUp === true && putsInAsPaid(words, open);
  if (!isSummedUp || !(isPutInAsPaid || (says === 'yes' && rest))) return false;
  const lines = open.rows.filter(isOpen);
  const isSame = JSON.stringify(lines.map(shownOf)) === JSON.stringify(now.rows.filter(isOpen).map(shownOf));
  return isSame && (isPutInAsPaid || lines.every((row) => saysWhatItHas(rest, row)));
}

/*
 * Answers two questions about an open import from what the books know: whether named lines, or all
 * of them, are paid, and how much is still owed on the list. Both answers build their lines with
 * the same payment text, which in turn takes its open amount from one shared lookup, so the two
 * can't contradict each other on a row. Each returns null when the words ask for something else,
 * and neither changes the session.
 */
import { nameOfLine } from '@/assistant/imports/importTexts';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  lineAt,
} from '@/assistant/imports/importTypes';
import { spokenLines } from '@/assistant/imports/line-orders/lineCommand';
import { paidSomehow } from '@/assistant/imports/whole-file/saidOfBill';
import { linesAskedIfPaid } from '@/assistant/uploads/questions/linesAskedIfPaid';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { formatMoneyWhole } from '@/core/money/moneyText';

const MOST_TOLD = 25;

/**
 * The first source that has a figure wins, even when that figure is 0: an order with 0 unpaid
 * hides an entry in `owed` that says 500. With no source at all, nothing counts as owed.
 */
const unpaidOf = (row: ExpenseImportRow, { owed = [] }: ExpenseImportSession) =>
  row.order?.unpaid ?? owed.find(({ id }) => id === row.matchedExpenseId)?.unpaid ?? row.systemUnpaid ?? 0;

function paymentOf(row: ExpenseImportRow, open: ExpenseImportSession): string {
  // A row that isn't booked names its payer where one is set; the filter drops a missing label, so
  // no dangling separator is left.
  if (!isRowAlreadyPosted(row)) return ['haijaandikwa bado', row.paidBy?.label].filter(Boolean).join(' · ');
  // Of what only its file calls booked, nothing tells.
  if (!row.matchedExpenseId && !row.order) return 'ipo kwenye vitabu';
  const unpaid = unpaidOf(row, open);
  return unpaid > 0 ? `kwenye vitabu, bado tunadaiwa ${formatMoneyWhole(unpaid)}` : 'kwenye vitabu, imelipwa';
}

/** "Hiyo ya T 575 DRU tumeshalipa?": of costs that a list names, and not of whatever else the truck has cost. */
export function tellWhetherPaid(words: string, open: ExpenseImportSession): string | null {
  // "Zote zimelipwa?"
  const isOfAll = words.includes('?') && paidSomehow(words.replace('?', ''))?.isSaid === true;
  const lines = spokenLines(open);
  // The cap holds for the question about all lines: of 30 lines, 25 are told and the last text
  // says 5 more. Lines that were asked for by name are all told.
  const asked = isOfAll
    ? lines.slice(0, MOST_TOLD).map(({ line }) => line)
    : linesAskedIfPaid(words, lines, open.supplierLabel ?? '', true);
  const texts = open.rows.flatMap((row, at) =>
    asked.includes(lineAt(open.rows, at))
      ? `${lineAt(open.rows, at)}. ${nameOfLine(row)}: ${paymentOf(row, open)}`
      : [],
  );
  const more = isOfAll && lines.length > MOST_TOLD ? [`… na mingine ${lines.length - MOST_TOLD}.`] : [];
  return texts.length > 0 ? [`Kwenye ${open.fileName}:`, ...texts, ...more].join('\n') : null;
}

/**
 * Both lookaheads must match, in either order: a word for what remains and a word for debt. "Bado
 * tunadaiwa" passes, "tunadaiwa" alone doesn't.
 */
const STILL_OWED =
  /(?=.*(?<!\p{L})(?:still|bado|\p{L}*baki\p{L}*|left)(?!\p{L}))(?=.*(?<!\p{L})(?:owe|deni|\p{L}*dai(?:wa)?|unpaid|hatuja\p{L}*lip\p{L}+|ha(?:i|zi)jalipwa|not paid)(?!\p{L}))/iu;
const OF_LINES =
  /(?<!\p{L})(?:(?:trucks?|(?:ma)?gari|(?:ma)?lori|lines?|mistari|costs?|gharama)\s+(?:on|kwenye|za|ya|hizi|hizo)|these|those|hizi|hizo|zipi)(?!\p{L})/iu;
const BY_THEM = /(?<!\p{L})(?:mujibu|wanasema|according|they say|by their)(?!\p{L})/iu;

/** "How much do we still owe them for the trucks on this paper?": by our books, which know what was paid since. */
export function tellStillOwed(words: string, open: ExpenseImportSession): string | null {
  if (!asksOfLines(words) || !STILL_OWED.test(words) || !OF_LINES.test(words) || BY_THEM.test(words)) return null;
  // Rows not yet booked stay in the list even with nothing unpaid. A booked row owing 300, a
  // settled one and an unbooked one without a figure give a sum of 300 and two bullets.
  const owed = open.rows.filter((row) => unpaidOf(row, open) > 0 || !isRowAlreadyPosted(row));
  const sum = owed.reduce((all, row) => all + unpaidOf(row, open), 0);
  const texts = owed.map((row) => `• ${nameOfLine(row)}: ${paymentOf(row, open)}`);
  return [`Kwenye vitabu bado tunadaiwa ${formatMoneyWhole(sum)} kwa mistari ya ${open.fileName}.`, ...texts].join(
    '\n',
  );
}

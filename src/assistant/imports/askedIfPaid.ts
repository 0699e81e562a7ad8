import { formatMoneyWhole } from '@/core/money/moneyText';

import { linesAskedIfPaid } from '../uploads/askedIfPaid';
import { nameOfLine } from './importTexts';
import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted, lineAt } from './importTypes';
import { spokenLines } from './lineCommand';
import { paidSomehow } from './saidOfBill';

const MOST_TOLD = 25;

function paymentOf(row: ExpenseImportRow, { owed = [] }: ExpenseImportSession): string {
  if (!isRowAlreadyPosted(row)) return ['haijaandikwa bado', row.paidBy?.label].filter(Boolean).join(' · ');
  // Of an order, and of what only its file calls booked, the expenses don't tell.
  if (!row.matchedExpenseId) return 'ipo kwenye vitabu';
  const { unpaid = row.systemUnpaid ?? 0 } = owed.find(({ id }) => id === row.matchedExpenseId) ?? {};
  return unpaid > 0 ? `kwenye vitabu, bado tunadaiwa ${formatMoneyWhole(unpaid)}` : 'kwenye vitabu, imelipwa';
}

/** "Hiyo ya T 575 DRU tumeshalipa?": of costs that a list names, and not of whatever else the truck has cost. */
export function tellWhetherPaid(words: string, open: ExpenseImportSession): string | null {
  // "Zote zimelipwa?"
  const isOfAll = words.includes('?') && paidSomehow(words.replace('?', ''))?.isSaid === true;
  const lines = spokenLines(open);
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

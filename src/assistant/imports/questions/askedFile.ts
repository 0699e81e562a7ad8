/*
 * Turns the open import into the plain entries from which questions about a file are answered.
 * Each row becomes one entry with its figures, payment and state in the books, and credits that
 * are missing follow as entries of their own. Expenses already booked are looked up by id to give
 * a row its kind.
 */
import {
  type BookedExpense,
  type ExpenseImportRow,
  type ExpenseImportSession,
  exchangedOf,
  lineAt,
  writtenCurrency,
  writtenFigures,
} from '@/assistant/imports/importTypes';
import { otherRest } from '@/assistant/imports/suppliers/otherRest';
import { receiptsIn } from '@/assistant/imports/suppliers/supplierReceipts';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import type { AssistantSession } from '@/assistant/turn/session';
import type { FileEntry } from '@/assistant/uploads/questions/fileEntries';
import type { OpenFile } from '@/assistant/uploads/questions/fileQuestions';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { costKindIn } from '@/records/expenses/costKind';

/** Of what the books have, they know more. */
function paymentOf({ status, maybeBooked, paidBy }: ExpenseImportRow): string | undefined {
  // Undefined leaves the payment untold for lines that are booked, or may be.
  if (maybeBooked || status === 'posted_ok') return undefined;
  // A payer marked as owed counts as not paid, just like none at all.
  return !paidBy || paidBy.isOwed ? 'bado hatujalipa' : `imelipwa kutoka ${paidBy.label}`;
}

/**
 * Amount and currency are those written on the paper; the shillings are added only for a line that
 * was exchanged.
 */
function entryOf(row: ExpenseImportRow, line: number, booked: BookedExpense | undefined): FileEntry {
  const { file, status, expenseTypeLabel, supplierLabel, maybeBooked, systemTotal = 0, paidBy } = row;
  // Spreading a false condition adds no key, so an optional field is absent and not false. Where
  // several spreads set inBooks, the last one wins: a differing system total replaces the note on
  // a possible booking, which replaces the other rest. A system total within 1 of the file's isn't
  // mentioned.
  return {
    ...{ name: row.order?.number ?? file.description, line, day: file.expenseDate, truck: file.truckHint },
    ...{ amount: writtenFigures(row).total, currency: writtenCurrency(row) ?? 'TZS' },
    ...(exchangedOf(row) && { shillings: file.total }),
    // Of two equal lines, one is booked.
    ...((row.isSkipped || row.sameAs !== undefined) && { isLeftOut: true }),
    isInBooks: status === 'posted_ok',
    paidFrom: paymentOf(row),
    ...((file.doubt === 'no day' || !plateOfLine(file)) && status !== 'posted_ok' && { isIncomplete: true }),
    kind: booked?.typeName || expenseTypeLabel || file.expenseTypeName,
    words: [
      expenseTypeLabel,
      file.expenseTypeName,
      supplierLabel ?? file.supplierName,
      file.driverHint,
      file.beside,
      paidBy?.isOwed ? '' : paidBy?.label,
    ].join(' '),
    ...(file.qty > 1 && costKindIn(expenseTypeLabel) === 'fuel' && { litres: file.qty }),
    ...(file.owedOnPaper !== undefined && { owed: file.owedOnPaper }),
    ...(otherRest(row) && { inBooks: otherRest(row) }),
    ...(maybeBooked && { inBooks: `vitabu vina ${maybeBooked}` }),
    ...(systemTotal && Math.abs(systemTotal - file.total) > 1 && { inBooks: `mfumo ${formatMoneyWhole(systemTotal)}` }),
  };
}

/** The file that lies open, for questions. */
export function fileOf(
  { fileName, rows, systemExpenses, missingCredits = [] }: ExpenseImportSession,
  session: AssistantSession,
): OpenFile {
  // A row without a matched expense looks up undefined, and its kind then comes from the row's own
  // labels. The missing credits carry no line number, are given in TZS and count as not in the
  // books.
  const booked = new Map<string | undefined, BookedExpense>(systemExpenses.map((expense) => [expense.id, expense]));
  return {
    title: fileName,
    isSpokenOf: session.conversationMemory.lastAsked === undefined,
    entries: [
      ...rows.map((row, at) => entryOf(row, lineAt(rows, at), booked.get(row.matchedExpenseId))),
      ...receiptsIn(missingCredits).map(({ day, amount }) => ({
        ...{ name: 'Malipo waliyopokea', day, amount, currency: 'TZS', isInBooks: false },
      })),
    ],
  };
}

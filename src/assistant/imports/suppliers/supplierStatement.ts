/*
 * Turns the rows of a supplier's statement into an import session and the message that presents
 * it: a summary, the lines with a problem, and how to correct or book them. Without rows, or
 * without a supplier that fits the query, it throws before a session is built. A line is a problem
 * by its status, or, though posted correctly, because paper and books have a different rest left
 * to pay.
 */
import { readList } from '@/assistant/imports/books/books';
import { buildExpenseImportSession } from '@/assistant/imports/importSession';
import { DOUBTS, formatExpenseImportSummary, STATUS_LABELS } from '@/assistant/imports/importTexts';
import { type ExpenseImportRow, type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import type { Upload } from '@/assistant/uploads/upload';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { supplierNamed } from './namedSuppliers';
import { otherRest } from './otherRest';

const MOST_ISSUES = 12;
function issueLine(row: ExpenseImportRow, line: number): string {
  const { file, status } = row;
  // otherRest has text only for a posted_ok row, so this branch hides no other status.
  if (otherRest(row))
    return `Mstari ${line}: ${file.documentNumber ?? file.description.slice(0, 40)} — ${otherRest(row)}`;
  const { description, qty, unitPrice, total, currency, doubt } = file;
  // A doubt other than 'product' is named with a question mark; otherwise the failed sum is shown:
  // 4 at 1000 with a total of 5000 gives "(4×1000≠5000)". A currency goes before both, and the
  // reason is used only for file_math_error.
  const sums = doubt && doubt !== 'product' ? ` (${DOUBTS[doubt]}?)` : ` (${qty}×${unitPrice}≠${total})`;
  const why = currency ? ` (${currency})` : sums;
  const sum = status === 'file_math_error' ? why : '';
  return `Mstari ${line}: ${description.slice(0, 40)} — ${STATUS_LABELS[status]}${sum}`;
}

function formatIssueNotifications({ rows }: ExpenseImportSession): readonly string[] {
  // The position is taken among all rows, before those without a problem drop out, so lineAt still
  // gets the row's place in the session.
  const issues = rows.flatMap((row, position) =>
    row.status === 'posted_ok' && !otherRest(row) ? [] : issueLine(row, lineAt(rows, position)),
  );
  if (issues.length === 0) return ['Hakuna matatizo — mistari yote inalingana na mfumo.'];
  // Of 15 problems, 12 are listed and the last line says "… na 3 zaidi".
  const more = issues.length > MOST_ISSUES ? [`… na ${issues.length - MOST_ISSUES} zaidi`] : [];
  return ['Arifa za ukaguzi (mistari yenye tatizo):', ...issues.slice(0, MOST_ISSUES), ...more];
}

/** Holds what a supplier says to have delivered against what the books have of them. */
export async function startSupplierStatementImportFromFile(
  token: string,
  supplierQuery: string,
  fileName: string,
  rows: readonly ExpenseFileRow[],
  { words, onProgress }: Pick<Upload, 'words' | 'onProgress'>,
): Promise<{ readonly message: string; readonly session: ExpenseImportSession }> {
  if (rows.length === 0) {
    throw new Error(
      'Hakuna mistari kwenye statement. Tumia Excel/PDF na columns: Date, Expense type, Qty, Unit price, Total, Truck, ' +
        'Supplier — au picha na OCR.',
    );
  }
  const supplier = supplierNamed(await readList(token, '/suppliers'), supplierQuery);
  if (!supplier.supplierId) throw new UnknownSupplier(supplierQuery);
  const session = await buildExpenseImportSession(token, fileName, rows, { supplier, words, onProgress });
  const message = [
    formatExpenseImportSummary(session),
    '',
    ...formatIssueNotifications(session),
    '',
    'Nitakagua kila mstari: imepost? idadi? bei? jumla?',
    'Unaweza kubadilisha: "badilisha idadi 40" · "badilisha bei 1250" · "badilisha jumla 50000"',
    'Sema "diesel expense" au "post zote" kuanza (bulk — ndio moja tu), au "ghairi" kuacha.',
  ].join('\n');
  return { message, session };
}

/** Their statement waits until somebody says whose it is. */
export class UnknownSupplier extends Error {
  constructor(name: string) {
    super(`Sikupata supplier "${name}". Andika jina sahihi — mfano QIM, SELCOM.`);
  }
}

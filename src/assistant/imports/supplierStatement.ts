import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import type { Upload } from '../uploads/upload';
import { loadRows } from './books';
import { buildExpenseImportSession, findSupplierByName } from './importSession';
import { COST_DOUBT_TEXTS, formatExpenseImportSummary, IMPORT_STATUS_LABELS } from './importTexts';
import type { ExpenseImportRow, ExpenseImportSession } from './importTypes';

const MOST_ISSUES = 12;
function issueLine({ file, status }: ExpenseImportRow, position: number): string {
  const { description, qty, unitPrice, total, currency, doubt } = file;
  const sums = doubt ? ` (${COST_DOUBT_TEXTS[doubt]}?)` : ` (${qty}×${unitPrice}≠${total})`;
  const why = currency ? ` (${currency})` : sums;
  const sum = status === 'file_math_error' ? why : '';
  return `Mstari ${position + 1}: ${description.slice(0, 40)} — ${IMPORT_STATUS_LABELS[status]}${sum}`;
}

function formatIssueNotifications({ rows }: ExpenseImportSession): readonly string[] {
  const issues = rows.flatMap((row, position) => (row.status === 'posted_ok' ? [] : issueLine(row, position)));
  if (issues.length === 0) return ['Hakuna matatizo — mistari yote inalingana na mfumo.'];
  const more = issues.length > MOST_ISSUES ? [`… na ${issues.length - MOST_ISSUES} zaidi`] : [];
  return ['Arifa za ukaguzi (mistari yenye tatizo):', ...issues.slice(0, MOST_ISSUES), ...more];
}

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
  const supplier = findSupplierByName(await loadRows(token, '/suppliers'), supplierQuery);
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

/** The statement waits until the user gives a known name. */
export class UnknownSupplier extends Error {
  constructor(name: string) {
    super(`Sikupata supplier "${name}". Andika jina sahihi — mfano QIM, SELCOM.`);
  }
}

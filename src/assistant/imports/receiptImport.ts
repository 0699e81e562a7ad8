/*
 * Turns receipts that are already read into an open import within the conversation. Typed details
 * are merged into the costs first, because the import session is built from the merged rows.
 */
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import type { AssistantTurnResult, Turn } from '../turn/turn';
import { withTypedReceiptDetails } from './importExpenseFile';
import { buildExpenseImportSession } from './importSession';
import { expenseImportSuggestions, withExpenseImport } from './importState';
import { handleExpenseImportTurn } from './importTurn';
import { POST_ALL_COMMAND } from './readFileCommands';

/** Imports receipts that are already read, and shows what a yes will book. */
export async function importReceipts(
  name: string,
  costs: readonly ExpenseFileRow[],
  words: string,
  { session, options }: Turn,
): Promise<AssistantTurnResult> {
  const token = options.token ?? '';
  const rows = await withTypedReceiptDetails(costs, { files: [{ uri: '', name, kind: 'image' }], words, options });
  const built = await buildExpenseImportSession(token, name, rows, { words });
  // The command to post all runs on the new import at once, so its reply becomes the message.
  // Where that turn returns no session, the one just built is kept, for the suggestions too.
  const { message, session: open } = await handleExpenseImportTurn(POST_ALL_COMMAND, built, token);
  return {
    message,
    session: withExpenseImport(session, open ?? built),
    suggestions: expenseImportSuggestions(open ?? built),
  };
}

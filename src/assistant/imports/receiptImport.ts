import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import type { AssistantTurnResult, Turn } from '../turn/turn';
import { withSaid } from './handOver';
import { buildExpenseImportSession } from './importSession';
import { chipsFor, sessionWithImport } from './importState';
import { handleExpenseImportTurn } from './importTurn';
import { POST_ALL } from './ordersForFile';

/** Imports receipts that are already read, and shows what a yes will book. */
export async function importReceipts(
  name: string,
  costs: readonly ExpenseFileRow[],
  words: string,
  { session, options }: Turn,
): Promise<AssistantTurnResult> {
  const token = options.token ?? '';
  const rows = await withSaid(costs, { files: [{ uri: '', name, kind: 'image' }], words, options });
  const built = await buildExpenseImportSession(token, name, rows, { words });
  const { message, session: open } = await handleExpenseImportTurn(POST_ALL, built, token);
  return { message, session: sessionWithImport(session, open ?? built), suggestions: chipsFor(open ?? built) };
}

import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import { paragraphs } from '../money/talk/moneyTexts';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { withRateSaid } from './dollarLines';
import { withSaid } from './handOver';
import { buildExpenseImportSession } from './importSession';
import { chipsFor, holdImport } from './importState';
import { handleExpenseImportTurn } from './importTurn';
import { withOneCostSaid } from './oneCost';
import { tellPaidInPart } from './paidInPart';
import { POST_ALL } from './saidOfFile';

/** Receipts that were read already: what a yes will book is summed up at once. */
export async function importReceipts(
  name: string,
  costs: readonly ExpenseFileRow[],
  words: string,
  { session, options }: Turn,
): Promise<AssistantTurnResult> {
  const token = options.token ?? '';
  const rows = await withSaid(costs, { files: [{ uri: '', name, kind: 'image' }], words, options });
  const { open, rest } = withOneCostSaid(await buildExpenseImportSession(token, name, rows, { words }), words);
  const { open: built } = withRateSaid(open, rest);
  const { message, session: reviewed } = await handleExpenseImportTurn(POST_ALL, built, token);
  return {
    message: paragraphs(tellPaidInPart(words), message),
    session: holdImport(session, reviewed ?? built),
    suggestions: chipsFor(reviewed ?? built),
  };
}

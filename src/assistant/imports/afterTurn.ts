import { fileBehind } from '@/assistant/imports/line-orders/lineOrderedAlone';
import { tellPaidInPart } from '@/assistant/imports/payers/paidInPart';
import { paragraphs } from '../money/talk/moneyTexts';
import { noteInTrail } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { chipsFor, holdImport } from './importState';
import type { ExpenseImportSession, ImportReply } from './importTypes';

/** Nothing of it waits for a yes until it is summed up anew. */
const withOpenAgain = (session: Turn['session'], behind: ExpenseImportSession | null = null) =>
  behind
    ? holdImport(session, { ...behind, awaitingBulkConfirm: false, awaitingConfirm: false })
    : { ...session, expenseImport: null };

/** The talk behind a reply about a list, which may have ended with it. */
export function afterTurn(
  { words, session, options }: Turn,
  before: ExpenseImportSession,
  { message, session: open, booked = 0, unheard, offered = [] }: ImportReply,
): AssistantTurnResult {
  const behind = fileBehind(before, booked > 0);
  const next = open ? holdImport(session, open) : withOpenAgain(session, behind);
  const ofPart = open ? tellPaidInPart(words, open.rows) : '';
  const noted =
    booked > 0
      ? noteInTrail(
          { ...next, heldPapers: null },
          `${before.fileName}: mistari ${booked}`,
          'expense_import',
          'executed',
          options,
        )
      : next;
  return {
    message: paragraphs(ofPart, message),
    session: noted,
    suggestions: open ? chipsFor(open) : [...offered, 'Fungua expenses', 'Matumizi ya leo?'],
    unheard,
    // They may have been the costs of a bank statement, of which other lines are left.
    ...(!open &&
      (booked > 0 || behind) && {
        ended: { slot: 'expenseImport', draft: before, outcome: booked > 0 ? 'booked' : 'cancelled' } as const,
      }),
  };
}

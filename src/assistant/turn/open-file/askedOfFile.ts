import { importIn } from '@/assistant/imports/importState';
import { fileOf as costsAsked } from '@/assistant/imports/questions/askedFile';
import { isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { fileOf as statementAsked } from '@/assistant/reconciliation/whole-statement/askedOfStatement';
import { understandRequest } from '@/assistant/requests/action-rules/understandRequest';
import { readMessage } from '@/assistant/requests/readMessage';
import type { ReadRequest } from '@/assistant/requests/readRequest';
import { isOnlyWorkOpen } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import type { OpenFile } from '@/assistant/uploads/questions/fileQuestions';
import { isKnownTo, tellNearly } from '@/assistant/uploads/questions/nearlyAsked';
import { tellWhollyAsked } from '@/assistant/uploads/questions/whollyAsked';
import { truckPlatesMatch } from '@/records/trucks/plates';

/** The file that lies open, or the costs that were booked right above. */
function fileSpokenOf(session: AssistantSession): OpenFile | null {
  const { bankReconDraft: bank, lastOrder } = session;
  if (isReconDraft(bank)) return statementAsked(bank);
  const isJustBooked = lastOrder?.isNew === true && lastOrder.isBooked && lastOrder.slot === 'expenseImport';
  const costs = importIn(isJustBooked ? { ...session, expenseImport: lastOrder.draft } : session);
  const file = costs && costsAsked(costs, session);
  if (!file || !isJustBooked) return file;
  // How they stood before it says nothing now.
  return { ...file, entries: file.entries.map((entry) => ({ ...entry, isInBooks: undefined, inBooks: undefined })) };
}

/** A question of which each word is known to the lines of an open file is theirs, before anybody looks for an account in "hapo". */
export function answerWhollyOfFile({ words, session }: Turn): AssistantTurnResult | null {
  const file = isOnlyWorkOpen(session) ? fileSpokenOf(session) : null;
  // An account that was only named is no answer to something else.
  const isSpokenOf = !session.conversationMemory.lastAsked?.says?.length;
  const message = file && tellWhollyAsked(words, { ...file, isSpokenOf });
  return message ? { message, session, suggestions: ['Onyesha mistari'] } : null;
}

/** Its lines of the days and trucks that a question names; null where it names somebody whom none of them has. */
function withLinesNamed(file: OpenFile, { words, names, plates, periods }: ReadRequest): OpenFile | null {
  const knowsAll = names.every(({ from, to }) => isKnownTo(file, words.slice(from, to)));
  const entries = file.entries.filter(
    ({ day = '', truck = '' }) =>
      periods.every(({ from, to }) => from <= day && day <= to) &&
      (plates.length === 0 || plates.some((plate) => truckPlatesMatch(plate, truck))),
  );
  return knowsAll && entries.length > 0 ? { ...file, entries } : null;
}

const ASKS_SERVER = ['ask_question', 'smart_query'];

/** What would only go to the company's server may be asked of the file: "peage ndio nini?", "how much did we lose in fees?" */
export async function answerNearlyOfFile(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const file = fileSpokenOf(session);
  if (!file || !ASKS_SERVER.includes(understandRequest(words, session.conversationMemory).action.kind)) return null;
  const meant = withLinesNamed(file, await readMessage(turn));
  const message = meant && tellNearly(words, meant);
  return message ? { message, session } : null;
}

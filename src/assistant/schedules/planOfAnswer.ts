import { wrapped } from '@/core/text/wrapped';
import { roleAllowsAction } from '../actions/roleGate';
import { answerRequest } from '../requests/answerRequest';
import { isAnythingOpen } from '../turn/draftSlots';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { planIn } from './planIn';

const SENDS = String.raw`(?:(?:u?nitum|unanitum|u?nilete|u?nitole|u?nip)\p{L}+|tuma|(?:send|e?mail|give|get)(?:\s+me)?)`;
/** "Kila jumatatu nitumie hiyo", "send me this report every Monday", "halafu nitumie kila mwezi" */
const ANSWER_ABOVE = new RegExp(
  wrapped`
    (?<!\p{L})(${SENDS})(?:
      \s+(?:hiyo|hii|hizo|hizi|hayo|haya|hilo|this|that|it|these|those)(?:\s+(?:list|orodha|ripoti|report))?
      (?=\W*$|,|\s+(?:kila|each|every|kwa|by|via|as|in|excel|pdf|csv|asubuhi|mchana|jioni|saa|at|on)(?!\p{L}))|
      (?=\s+(?:kila|each|every)\s)
    )
  `,
  'iu',
);
const WHICH = 'Sijaweka ratiba: taja ripoti yenyewe, mfano "Kila jumatatu 8:00 nitumie invoice ambazo hazijalipwa".';

/** When a plan is due, nobody knows which answer stood above it: it is kept by the title of that list. */
export async function planAnswerAbove(turn: Turn): Promise<AssistantTurnResult | null> {
  const { words, session, options } = turn;
  const title = session.handsOut?.kind === 'rows' ? session.lastDataSnapshot?.title : undefined;
  const named = words.replace(ANSWER_ABOVE, `$1 ${title ?? 'ripoti'}`);
  const plan = named === words || isAnythingOpen(session) ? null : planIn(named);
  if (!plan) return null;
  const mayPlan = roleAllowsAction(options.userContext, plan).allowed;
  return title || !mayPlan ? answerRequest({ ...turn, words: named }) : { message: WHICH, session };
}

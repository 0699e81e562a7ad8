import { hasQuestionWord } from '@/assistant/language/questionTests';
import { partyNames } from '@/assistant/money/names/knownNames';
import { piecesIn } from '@/assistant/money/names/namedParties';
import { isOnlyWorkOpen } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';

/** "…, wana salio gani kwetu?", "… na tuna hela ngapi kwao?", "…, and what balance do they have with us?" */
const ASKS_FUNDS_TOO =
  /^(.+?)(?:[,;?]+\s+(?:(?:na|and)\s+)?|\s+(?:na|and)\s+)((?:(?![,;?]).)*(?<!\p{L})(?:salio|balance|hela|pesa|funds|money)(?!\p{L})(?:(?![,;?]).)*(?<!\p{L})(?:kwetu|kwao|kwake|with (?:us|them))(?!\p{L})[^,;?]*)\??\s*$/isu;

/**
 * "Ulinzi tumewapa ya nini hiyo 2.4m, wana salio gani kwetu?": the file tells of the line, and the books what we have with whom it
 * names. `hear` takes a message as if it came alone.
 */
export async function hearFundsApart(
  turn: Turn,
  hear: (words: string, session: AssistantSession) => Promise<AssistantTurnResult>,
): Promise<AssistantTurnResult | null> {
  const { words, session } = turn;
  const [, ofLine = '', ofFunds = ''] = (isOnlyWorkOpen(session) && ASKS_FUNDS_TOO.exec(words)) || [];
  if (!hasQuestionWord(ofLine) || !hasQuestionWord(ofFunds)) return null;
  const parties = piecesIn(words, await partyNames(turn)).flatMap(({ party }) =>
    party?.sorts.includes('supplier') ? party.name : [],
  );
  const [supplier, another] = new Set(parties);
  if (!supplier || another) return null;
  const told = await hear(ofLine, session);
  const funds = await hear(`Salio la ${supplier} ni ngapi?`, told.session);
  const ofFile = told.isPassedOn || told.isUnanswered ? `❔ Sina jibu la "${ofLine.trim()}".` : told.message;
  return { ...funds, message: `${ofFile}\n\n${funds.message}` };
}

/*
 * Repeats the order booked last for another party. The session's last order picks the conversation
 * with the same slot, and that one gets the earlier draft along with the words that name the
 * party.
 */
import { hasQuestionWord } from '../language/questionTests';
import { asMeant } from '../reading/moneyWords';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { partyNames } from './knownNames';
import type { MoneyConversation } from './moneyConversation';
import { partiesAndTrucksIn } from './severalOrders';

const SAME =
  /\b(?:vile ?vile|hivyo ?hivyo|hicho ?hicho|hiyo ?hiyo|hizo ?hizo|kama (?:hiyo|hizo|hicho|hivyo)|(?:the )?same|likewise)\b/i;

export function ordersSameAgain({ words, session }: Turn): boolean {
  return session.lastOrder !== null && SAME.test(words) && !hasQuestionWord(words);
}

/** "Gurudumu nao kiasi hicho hicho", "same for Kibaha": what was booked last, for somebody else. */
export async function answerSameAgain(
  turn: Turn,
  conversations: readonly MoneyConversation<unknown>[],
): Promise<AssistantTurnResult | null> {
  const { lastOrder } = turn.session;
  const conversation = conversations.find(({ slot }) => slot === lastOrder?.slot);
  if (!lastOrder || !conversation || !ordersSameAgain(turn)) return null;
  const words = asMeant(turn.words);
  // Exactly one party has to be named: with none, or with a second one, the answer is null. The
  // positions count in the words after asMeant, so the slice must come from these and not from
  // turn.words.
  const [one, another] = partiesAndTrucksIn(words, await partyNames(turn)).filter(({ is }) => is === 'party');
  return one && !another ? conversation.again(lastOrder.draft, words.slice(one.from, one.to), turn) : null;
}

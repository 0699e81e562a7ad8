import { completeShortPlates } from '../lists/completePlates';
import type { Turn } from '../turn/turn';
import type { MoneyConversation } from './moneyConversation';

/**
 * Users name a truck by its digits. If a reply to the open draft matches `mayNameOne`, they are replaced by the whole
 * plate.
 */
export function withPlateCompletion<Draft>(
  talk: MoneyConversation<Draft>,
  mayNameOne: RegExp,
): MoneyConversation<Draft> {
  const whole = async (turn: Turn): Promise<Turn> => {
    if (!talk.openIn(turn.session) || !mayNameOne.test(turn.typedText)) return turn;
    const words = await completeShortPlates(turn.typedText, turn.options.token);
    return words === turn.typedText ? turn : { ...turn, typedText: words, normalizedText: words };
  };
  return {
    ...talk,
    answer: async (turn) => talk.answer(await whole(turn)),
    takes: async (turn) => (await talk.takes?.(await whole(turn))) ?? null,
  };
}

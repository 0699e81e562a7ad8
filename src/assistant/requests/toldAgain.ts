import { textWords } from '@/records/matching/mentions';
import { buildAssistantContext } from '../language/completion';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { meaningAt } from './askedWords';
import { NONE } from './unknownTrucks';
import { choosesAnew } from './wantedTold';

export const lastReply = ({ options }: Pick<Turn, 'options'>): string | undefined =>
  options.conversationContext?.findLast(({ role }) => role === 'assistant')?.text;

/** Is the reply the one that was given last? */
export function isToldAgain({ message }: Pick<AssistantTurnResult, 'message'>, turn: Pick<Turn, 'options'>): boolean {
  const [told] = buildAssistantContext([{ id: '', role: 'assistant', text: message }]);
  return told !== undefined && told.text === lastReply(turn);
}

/** "Wangapi wamesema hivyo?": what somebody did, and no list tells. */
const DEED = /^(?:a|wa|i|zi|li|ya)(?:me|mesha|li|na)[a-z]{3,}$/;
const asksOfDeed = (words: string) =>
  textWords(words).some(({ word }) => DEED.test(word) && (meaningAt([word])?.says ?? null) === null);

const ASKS_COUNT = /(?<!\p{L})\p{L}*ngapi(?!\p{L})|\bhow many\b/iu;
const tellsCount = (message: string) => /^[^\n]*:.*\d|^•.*\d|\n•.*\d/.test(message) || NONE.test(message);

/** Whoever asks for something else and is told the same again wasn't heard; whoever wants it repeated was. */
export const wasNotHeard = (result: AssistantTurnResult, turn: Turn): boolean =>
  isToldAgain(result, turn) &&
  (choosesAnew(turn.words) || asksOfDeed(turn.words) || (ASKS_COUNT.test(turn.words) && !tellsCount(result.message)));

import { hasQuestionWord } from '@/assistant/language/questionTests';
import { LABELS } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { readMessage } from '@/assistant/requests/readMessage';
import type { Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';
import { ordersSomewhere } from './asksNothing';
import { isEnglishRemark } from './englishRemark';

/** "Wanajitahidi hao", "hii ni balaa", "watu wasumbufu sana", "these guys never stop": a whole sentence, and no half question. */
const IS_SENTENCE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|tu|a|wa|i|zi|li|ya|ki|vi|ku)(?:me|ta(?!ka[yzl]?y?o)|ki|(?:li|na)(?![yzl]o|ye|[cv]h?yo|o(?![mn])))\p{L}{3,}|na(?!mba|fasi|kala|uli|ne|ni|mna)\p{L}{4,}[ai]|
      ha(?:tu|wa|i|zi|li|ya|ku|ta)\p{L}{3,}|(?:ni|si|ndi[yo]o|ndo|hakuna|hamna|inabidi|lazima)\s+(?![ywzlv]a\s)\p{L}{3,}|
      (?<=^\W*|[,.;!]\s*|\b(?:so|but|and|because)\s+)(?:i|we|they|he|she|it|this|that|these|those)(?:['’]\p{L}+|\s+\p{L}+)\s+\p{L}+
    )|
    \s(?:sana|kweli|kabisa|mno|aisee|jamani|haha\p{L}*|basi|pamoja)\W*$|^\W*(?:m+h*|h+m+|[aeou]+h+)\W*$
  `,
  'iu',
);
const BEGINS_AS_PART = /^\W*(?:[ywzl]a|na|kwa|and|of|for|about)\s/i;
/** Whoever wants or doubts something waits for more than a short word. */
const WANTS_OR_DOUBTS = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:na|nina|tuna|ni|tu|u|ku)(?:na|me|li|nge)?(?:m|wa|i|zi|ya|li)?(?:tak|hitaj|omb|uliz|tafut|sahau|maanish|pend(?=\p{L}*\s+ku)|pat|ju)\p{L}*|
      u(?:ki|ta|na|me)?ni\p{L}{2,}|ni\p{L}{2,}(?:she|pe|tie|lee)|hu(?:ja|ku)\p{L}+|ume\p{L}+|
      (?:si|sio|siyo|not)\s+(?:kweli|sahihi|hivyo|hi[yz]o|right|true|that)|zaidi\s+ya|wrong|want|need|wonder|please|tafadhali|hebu
    )(?!\p{L})
  `,
  'iu',
);
const OF_TALK: readonly Meaning[] = [
  ...LABELS,
  ...(['that', 'most', 'least', 'goingTo', 'underWay', 'other', 'others', 'changed', 'call', 'staff'] as const),
];

/**
 * "Kichwa kinauma", "hawa nao wanatubana": what nobody has understood, and is a sentence that asks, orders and names nothing,
 * is only told. It goes to no server.
 */
export async function isOnlyTold(turn: Turn): Promise<boolean> {
  const { words } = turn;
  if (isEnglishRemark(await readMessage(turn))) return true;
  const mayAsk = /[?\d]/.test(words) || hasQuestionWord(words) || WANTS_OR_DOUBTS.test(words) || ordersSomewhere(words);
  if (mayAsk || !IS_SENTENCE.test(words) || BEGINS_AS_PART.test(words)) return false;
  const { says, names, plates, numbers, periods } = await readMessage(turn);
  return (
    plates.length + numbers.length + periods.length === 0 &&
    names.every(({ meant }) => meant.every(({ kind }) => kind === 'employee')) &&
    [...says].every((said) => OF_TALK.includes(said))
  );
}

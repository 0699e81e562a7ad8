import { NO_SUBJECT } from '@/assistant/requests/followUp';
import type { Meaning } from '@/assistant/requests/meanings';
import { isCostType } from '@/assistant/requests/reader/wordByWord';
import { readRequest } from '@/assistant/requests/readRequest';
import { withAnswerAtHand } from '@/assistant/turn/handOut';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';

/** "Hiyo ni pamoja na mishahara?", "umejumuisha posho hapo?", "does that include salaries?" */
const ASKS_IF_HELD = new RegExp(
  wrapped`
    ^\W*(?:(?:je|na|sawa|ok|and|so)\s+)*(?:
      (?:hiyo|hii|hizo|hapo)\s+(?:ni\s+)?pamoja\s+na\s|(?:(?:hiyo|hii|hizo|hapo)\s+)?\p{L}*jumuish\p{L}*\s|
      (?:does|do|did)\s+(?:that|this|it|you|they)\s+include\s|is\s+(?:that|this|it)\s+(?:including|with)\s|
      (?:is|are)\s+.*\binclud(?:ed|ing)\b|
      (?:(?:hiyo|hii|hizo|hapo)\s+)?u(?:me|sha|mesha)(?:to|ondo|hesabu|jumlish|wek)\p{L}*\s+(?!nini|ngapi|kiasi)\p{L}+
    )|
    ^.*\b(?:i|zi|wa|u|ya|yu)mo(?:\s+(?:humo|hapo|ndani))?\s*\?*$
  `,
  'iu',
);
/** "Mishahara na order hazimo." */
const IS_LEFT_OUT = /\b(?:ha(?:zi|i|wa|u|ya)mo)\b/i;
/** The same was asked of another thing before. */
const IS_ANSWER = /^(?:Ndiyo|Hapana)\. /;
const AMOUNT = /(?:TZS|USD) [\d,]+/;

/** "Hiyo ni orders tu au na expenses pia?", "is that only orders or also repairs?" */
const WHICH_PART =
  /^\W*(?:(?:je|na|ok|and|so)\s+)*(?:(?:hiyo|hii|hizo|hilo|hapo)\s+(?:deni\s+)?ni|ni|(?:is|are)\s+(?:that|this|it|those|these))\s/iu;
const OR = /\s+(?:au|ama|or)\s+/iu;
const NOTHING = /(?:TZS|USD) 0(?!\d)/;
/** What is bought for the store is ordered, and what trucks need is spent on them. */
const callPart = (said: Meaning): Meaning =>
  said === 'stock' ? 'orders' : said === 'trucks' || isCostType(said) ? 'expenses' : said;

/** Of which parts a figure is made up, where somebody asks for the one or the other: its own lines say so. */
function tellParts(words: string, lines: readonly string[]): string | null {
  const sides = words.split(OR);
  if (sides.length < 2 || !WHICH_PART.test(words)) return null;
  const parts = sides.map((side) => {
    const asked = subjectsOf(side).map(callPart);
    return lines.find(
      (line) => AMOUNT.test(line) && subjectsOf(line.split(':', 1)[0] ?? '').some((said) => asked.includes(said)),
    );
  });
  const held = [...new Set(parts)].flatMap((line) => (line && !NOTHING.test(line) ? line : []));
  if (parts.includes(undefined) || new Set(parts).size < 2 || held.length === 0) return null;
  return [held.length > 1 ? 'Zote:' : 'Ni hii tu:', ...held].join('\n');
}

const subjectsOf = (words: string) => [...readRequest(words).says].filter((said) => !NO_SUBJECT.includes(said));

export const asksIfHeld = (words: string) => ASKS_IF_HELD.test(words);

/** Whether the figure that was just told holds something: its own lines say so, and the records of that thing don't. */
export function tellIfHeld({ words, session, options }: Turn): AssistantTurnResult | null {
  const figure = options.conversationContext?.findLast(
    ({ role, text }) => role === 'assistant' && !IS_ANSWER.test(text),
  );
  const [heading = '', ...lines] = figure?.text.split('\n') ?? [];
  const parts = tellParts(words, lines);
  if (parts) return { message: parts, session: withAnswerAtHand(session) };
  if (!asksIfHeld(words) || !AMOUNT.test(heading)) return null;
  const asked = subjectsOf(words);
  const sentences = lines.flatMap((line) => line.replace(/^\W+/, '').split(/(?<=\.)\s+/));
  const about = sentences.filter((line) => {
    const [name = ''] = line.split(':');
    return subjectsOf(name).some((said) => asked.includes(said));
  });
  const leftOut = about.find((line) => IS_LEFT_OUT.test(line));
  const held = about.find((line) => AMOUNT.test(line) && !IS_LEFT_OUT.test(line));
  const told = leftOut ? `Hapana. ${leftOut}` : held && `Ndiyo. ${held}`;
  return told ? { message: told, session: withAnswerAtHand(session) } : null;
}

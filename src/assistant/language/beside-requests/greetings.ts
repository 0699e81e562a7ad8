import { atStart, tidy, wholly } from '@/assistant/language/phrases';
import { wrapped } from '@/core/text/wrapped';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** Greetings and small talk that leave nothing else to answer. */
const SMALL_TALK = wholly(
  'habari, habari yako, habari za, habari za asubuhi, habari za mchana, habari za jioni, hujambo, shikamoo, mambo, ' +
    'mambo vip, mambo vipi, vipi, hello, hi, hey, good morning, good afternoon, good evening, good night, goodmorning, ' +
    'goodafternoon, goodevening, goodnight, how are you, thank, thanks, thank you, thanks you, thank sana, thanks sana, ' +
    'asante, asante sana, ok, okay, sawa, poa, cheers, nice, nice to meet you, nashukuru, hongera, bariki, salama, ' +
    'sijambo, mzima, uko poa, uko sawa, uko mzima',
);
/** "Habari yako, uko tayari kwa kazi?" asks after the assistant itself. */
const ASKS_AFTER_YOU = new RegExp(
  wrapped`
    ^(?:(?:habari(?: yako)?|hello|hi|hey|mambo|vipi|hujambo|shikamoo)\s+)*(?:uko|upo|are you)\s+
    (?:tayari|hapo|ready|there)(?:\s+(?:(?:kwa|to|for)\s+(?:kazi|work)|kunisaidia|to help(?: me)?|leo|today))*$
  `,
  'i',
);
const GREETING = atStart('habari, hello, hi, hey, mambo, vipi, hujambo, shikamoo');

function spokenWords(text: string): string {
  return tidy(normalizeAssistantText(text).replace(/[!?.,]+/g, ' '));
}

export function isSmallTalk(text: string): boolean {
  const words = spokenWords(text);
  return SMALL_TALK.test(words) || ASKS_AFTER_YOU.test(words);
}

/** A few words that begin with a greeting. */
export function isShortGreeting(text: string): boolean {
  const words = spokenWords(text);
  return words.split(' ').length <= 4 && GREETING.test(words);
}

const TO_ALL = /\s+(?:all|everyone|everybody|team|guys|wote|jamani|wakuu|wadau|boss|sir|madam)\s*$/i;
/** By itself, it ends a talk. */
const GOOD_DAY = /^(?:asubuhi|siku|jioni) njema$|^(?:mchana|usiku) mwema$/i;
const THANKS_OR_AGREES = /^\W*(?:thank|asante|nashukuru|cheers|ok|okay|sawa|poa|nice|hongera)/i;

/** "Jioni njema. T 125 DEF ipo Dar": what stands behind the greeting; all of it where it begins with none. */
export function withoutGreeting(text: string): string {
  const [greeting = ''] = /^[^,.!:;\n–-]*[,.!:;\n–-]+\s*/.exec(text) ?? [];
  const said = greeting.replace(/[\s,.!:;–-]+$/, '').replace(TO_ALL, '');
  const isGreeting =
    GOOD_DAY.test(said) ||
    (said !== '' && !THANKS_OR_AGREES.test(said) && (isSmallTalk(said) || isShortGreeting(said)));
  return isGreeting ? text.slice(greeting.length) : text;
}

export function countSpokenWords(text: string): number {
  return spokenWords(text).split(' ').filter(Boolean).length;
}

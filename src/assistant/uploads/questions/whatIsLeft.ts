import { hasQuestionWord } from '@/assistant/language/questionTests';
import { PUTS_IN } from '@/assistant/uploads/line-orders/bookingOrders';
import { wrapped } from '@/core/text/wrapped';

/** "Ipi", "chochote", "nyingine", "anything else": whatever there may still be */
const ANY = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:[uzyk]?i|ya)pi|gani|nini|kitu|(?:chocho|lolo|yoyo|zozo)te|(?:ny|z|k|w)?ingine|hamna|hakuna|kuna|
      which|what(?:['’]?s)?|any(?:thing)?|something|nothing|else|more|others?
    )(?!\p{L})
  `,
  'giu',
);
/** "Imebaki nje", "still open" */
const LEFT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}{1,2}(?:me(?:sali|ba)ki|li(?:yo|zo|o|cho)?baki)\p{L}{0,2}|(?:i|zi|u)ko nje|bado|
      left(?: out| over)?|open|outstanding|remain(?:s|ing)?|out
    )(?!\p{L})
  `,
  'giu',
);
/** "Kuna nyingine?" */
const OTHERS = /(?<!\p{L})(?:(?:ny|z|k|w)?ingine|else)(?!\p{L})/iu;
const BESIDE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      je|na|au|ni|ya|za|cha|la|kwa|ndi[yoz]o|tu|sasa|ok(?:ay)?|sawa|basi|haya|nje|nyuma|h(?:ii|iyo|izi|izo|apa|apo|umu|umo)|
      kwenye|katika|kutoka|mi?stari|gharama|malipo|invoices?|faili|orodha|karatasi|is|are|was|were|there|to|do|we|i|you|
      still|now|so|and|or|not|have|need|should|from|in|on|it|of|for|the|this|that|these|here|ones?|lines?|costs?|payments?|
      files?|lists?|statements?
    )(?!\p{L})|[^\p{L}]+
  `,
  'giu',
);

/**
 * "Ipi imebaki nje?", "kuna nyingine ya kuweka?", "post chochote? au hamna": which lines of the open file are still to be booked,
 * with nothing else beside it?
 */
export function asksWhatIsLeft(words: string): boolean {
  const says = (said: RegExp) => words.match(said) !== null;
  const isAsked = words.includes('?') || hasQuestionWord(words);
  const left = [PUTS_IN, LEFT, ANY, BESIDE].reduce((rest, known) => rest.replace(known, ' '), words);
  return isAsked && says(ANY) && (says(PUTS_IN) || says(LEFT) || OTHERS.test(words)) && left.trim() === '';
}

/** "Which one did we leave out?", "ipi tumeiacha?" */
const ASKS_LEFT_OUT = new RegExp(
  wrapped`
    (?<!\p{L})(?:ipi|zipi|upi|yapi|gani|nani|which|what|who)(?!\p{L}).*(?<!\p{L})(?:
      (?:leave|left|take|took|taken) (?:it |them )?out|skip(?:ped)?|
      \p{L}{1,2}me(?:i|zi|u|ya)?(?:achwa|acha|ruka|rukwa|ondoa|ondolewa)
    )(?!\p{L})
  `,
  'iu',
);
export const asksWhatWasLeftOut = (words: string) => ASKS_LEFT_OUT.test(words) || asksWhatIsLeft(words);

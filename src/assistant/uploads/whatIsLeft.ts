import { wrapped } from '@/core/text/wrapped';

import { hasQuestionWord } from '../language/questionTests';
import { PUTS_IN } from './saysPutIn';

/** "Chochote", "nyingine", "anything else": whatever there may still be */
const ANY = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*o\p{L}?ote|kitu|nini|ipi|zipi|gani|(?:ny|z|k|w)?ingine\p{L}*|hamna|hakuna|kuna|any(?:thing)?|something|nothing|what(?:['’]?s)?|
      which|else|more|others?
    )(?!\p{L})
  `,
  'giu',
);
/** "Ipi imebaki?", "what is left?" */
const LEFT =
  /(?<!\p{L})(?:bado|(?:i|zi|ya|ki|li)?(?:me|li)?(?:yo|zo|cho)?baki\p{L}*|left|remain\p{L}*|outstanding)(?!\p{L})/giu;
const BESIDE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      [yzckl]?h?a|je|na|au|ni|is|are|there|to|do|we|i|you|tu|bado|still|now|sasa|from|in|on|of|for|the|this|that|these|here|
      h(?:ii|iyo|izi|izo|apa|apo|umu)|kwenye|katika|kutoka|files?|faili|lists?|orodha|statements?|taarifa|paper|karatasi|or|not|have|
      need|should|must|be|ili|basi|sawa|ok|and|lines?|mistari|mstari|invoices?|payments?|malipo|ya|za|cha|la|kwa|so
    )(?!\p{L})|[^\p{L}]+
  `,
  'giu',
);

/** "Kuna nyingine ya kuweka?", "post chochote? au hamna", "what is left?": is anything of the file still to be booked? */
export function asksWhatIsLeft(words: string): boolean {
  const isAsked = words.includes('?') || hasQuestionWord(words);
  const [any, verb] = [ANY, PUTS_IN].map((said) => words.match(said));
  const isOfRest = (verb ?? words.match(LEFT)) !== null && any !== null;
  return (
    isAsked &&
    isOfRest &&
    [PUTS_IN, LEFT, ANY, BESIDE].reduce((rest, known) => rest.replace(known, ' '), words).trim() === ''
  );
}

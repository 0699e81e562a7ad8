import { wrapped } from '@/core/text/wrapped';
import { SAID_ASIDE } from './fillers';

const ASIDES: ReadonlySet<string> = new Set(SAID_ASIDE.split(', '));

export const isAside = (phrase: string) => ASIDES.has(phrase);

/** "Ya", "of the", "that are", "zilizoondoka", "ipi": what stands behind them says which ones are meant. */
const JOINED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      [ywzl]a|cha|vya|(?:[ywzl]|mw|ch|vy)enye|kwa|kupitia|(?:of|by|through)(?: (?:the|our|my))?|for|per|
      (?:yu|i|li|ya|zi|wa|a|ki|vi)[kp]o|(?:i|li|ya|zi|wa|a)li(?:yo|zo|lo|ye|o)(?:[kp]o)?|ni|are|is|was|were|
      (?:i|li|ya|zi|wa|a)(?:li|me|na)(?:yo|zo|lo|ye|o(?!ngoz|ngez|mb|nek|ndo))\p{L}{3,}|(?:yu|li|zi|ki|[iu])pi
    ) $
  `,
  'iu',
);

export const isChosenBy = (before: string) => JOINED.test(before);

/** "Bima yake iko poa?" asks how it stands, and chooses none. */
const isWell = (phrase: string, before: string) =>
  /^(?:poa|fresh|vizuri)$/.test(phrase) && /(?<!\p{L})(?:yu|i|li|ya|zi|u|ki|vi)[kp]o $/iu.test(before);

/** Does what is mostly said aside choose where it stands, so that no answer may leave it out unseen? */
export const choosesThere = (phrase: string, before: string) =>
  ASIDES.has(phrase) && isChosenBy(before) && !isWell(phrase, before);

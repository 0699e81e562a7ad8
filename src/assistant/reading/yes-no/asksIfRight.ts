import { anywhere, oneOf } from '@/assistant/language/phrases';

const RIGHT = 'sawa, sahihi, vizuri, kamili, tayari, right, correct, ok, okay, fine, good, complete, ready';
const ALL_OF_IT =
  'je, eti, na, and, so, basi, sasa, kila kitu, kiko, kipo, zote, yote, zingine, nyingine, zilizobaki, hizo, hizi, hiyo, hii, hayo, haya, zile, ' +
  'ni, iko, ziko, yako, ipo, zipo, yapo, mistari, everything, all, both, the, others, rest, lines, of, them, they, these, those, this, that, it, is, are, looks, look';

const SAYS_RIGHT = anywhere(RIGHT);
const SAYS_NO_MORE = new RegExp(String.raw`^(?:(?:${oneOf(`${RIGHT}, ${ALL_OF_IT}`)})(?:[\s,.?]+|$))+$`, 'i');

/** "Zingine zote ni sawa?", "all correct?": whoever asks so looks at it once more, and agrees to nothing. */
export function asksIfRight(words: string): boolean {
  const isAsked = words.trimEnd().endsWith('?') || /^\W*je\b/i.test(words);
  return isAsked && SAYS_RIGHT.test(words) && SAYS_NO_MORE.test(words.trim());
}

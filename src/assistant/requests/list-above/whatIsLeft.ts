import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';
import { type ListAbove, type ListWorkedOn, toldAnew } from './listAbove';

/** "Zimebaki ngapi?", "ngapi zimebaki", "jumla imebaki kiasi gani", "how many are left?" */
const ASKS_LEFT = new RegExp(
  wrapped`
    ^\W*(?:(?:na|sasa|hapo|kwa hiyo|so|and|now|then|jumla|zipi|nani|\w*ngapi|kiasi gani|how (?:many|much)|what|which(?: ones)?)\W+)*
    (?:(?:zi|i|wa|ya|li)(?:me|li|na)?(?:zo|yo|o|lo)?baki(?:a)?|(?:(?:are|is|do we have)\s+)?(?:left|remain(?:s|ing)?))
    (?:\s+(?:ni|hapo|sasa|now|jumla|zipi|nani|t?sh|shilingi|hela|pesa|\w*ngapi|kiasi gani))*\W*$
  `,
  'i',
);
const HOW_MUCH = /\b(?:jumla|kiasi|t?sh|shilingi|hela|pesa|how much)\b/i;
const WHICH = /\b(?:zipi|nani|which)\b/i;

/** Once some were taken out, "zimebaki ngapi?" asks how many there are without them. */
export function tellWhatIsLeft(words: string, list: ListAbove): ListWorkedOn | null {
  const { except, leftOut, takenOut = [] } = list.read;
  if (!ASKS_LEFT.test(words) || except.length + leftOut.length + takenOut.length === 0) return null;
  const asked: Meaning = WHICH.test(words) ? 'which' : HOW_MUCH.test(words) ? 'amount' : 'count';
  const told = { ...list.read, says: new Set([...list.read.says, asked]) };
  return toldAnew(list, told, undefined) ?? toldAnew(list, list.read, undefined);
}

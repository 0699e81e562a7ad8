import type { Meaning } from '../meanings';
import { saysAny } from '../settled/settling';

const WHERE_NOW =
  /\b(?:sasa|saa hizi|now)\b[^,.?]*\b(?:[a-z]+[kp]o wapi|where)\b|\b(?:[a-z]+[kp]o wapi|where\b[^,.?]*)\s(?:kwa )?(?:sasa|saa hizi|right now|now)\b/i;

const BEFORE_NOW: readonly Meaning[] = [
  ...(['standing', 'atBorder', 'broken', 'late', 'arrived', 'loaded', 'wentOut'] as const),
  // Who told it
  'drivers',
];

/** "Jana lilikwama mpakani, sasa liko wapi?" asks for no other day, and says only why. */
export function ofNow<Read extends { words: string; says: ReadonlySet<Meaning>; plates: readonly string[] }>(
  read: Read,
): Read {
  if (read.plates.length !== 1 || !WHERE_NOW.test(read.words)) return read;
  const isAsked = (said: Meaning) => said === 'drivers' && saysAny(read.says, ['who', 'contact', 'call']);
  const says = [...read.says].filter((said) => !BEFORE_NOW.includes(said) || isAsked(said));
  return { ...read, says: new Set(says), periods: [] };
}

import type { Meaning } from '../meanings';
import { saysAny } from '../settled/settling';

const WHERE_NOW =
  /\b(?:sasa|saa hizi|now)\b[^,.?]*\b(?:[a-z]+[kp]o wapi|where)\b|\b(?:[a-z]+[kp]o wapi|where\b[^,.?]*)\s(?:kwa )?(?:sasa|saa hizi|right now|now)\b/i;

const BEFORE_NOW: readonly Meaning[] = [
  ...(['standing', 'atBorder', 'broken', 'late', 'arrived', 'loaded', 'wentOut'] as const),
  // Who told it
  'drivers',
];

const IS_THERE = String.raw`(?:(?:yu|i|li|zi|ya|wa)[kp]o|(?:a|i|li|zi|ya|wa)me(?:kaa|simama|lala)|still|been)\s+(?:hapo|pale|huko|there)`;
const THERE_SINCE = new RegExp(
  String.raw`\b${IS_THERE}\b.*\b(?:tangu|toka|since)\b|\b(?:tangu|toka|since)\b.*\b${IS_THERE}\b`,
  'i',
);
const OF_STAYING: readonly Meaning[] = ['that', 'standing', 'where', 'waiting'];

/** "Bado tu? Tangu juzi yuko hapo": how long it has been there, and no trip that began since. */
const staysSince = ({
  words,
  says,
  periods,
}: {
  words: string;
  says: ReadonlySet<Meaning>;
  periods: readonly unknown[];
}) => periods.length === 1 && THERE_SINCE.test(words) && [...says].every((said) => OF_STAYING.includes(said));

/** "Jana lilikwama mpakani, sasa liko wapi?" asks for no other day, and says only why. */
export function ofNow<
  Read extends {
    words: string;
    says: ReadonlySet<Meaning>;
    plates: readonly string[];
    periods: readonly unknown[];
  },
>(read: Read): Read {
  if (staysSince(read)) return { ...read, says: new Set<Meaning>(['howLong']), periods: [] };
  if (read.plates.length !== 1 || !WHERE_NOW.test(read.words)) return read;
  const isAsked = (said: Meaning) => said === 'drivers' && saysAny(read.says, ['who', 'contact', 'call']);
  const says = [...read.says].filter((said) => !BEFORE_NOW.includes(said) || isAsked(said));
  return { ...read, says: new Set(says), periods: [] };
}

import { HELD_FUNDS } from '@/assistant/reading/costs/supplierFunds';
import type { NamePlace } from './recordNames';

const MONEY = String.raw`(?:\S*\d\S*|(?:laki|elfu|milioni)(?:\s+\p{L}+){0,4}?|${HELD_FUNDS})`;

/** "Za salio letu kwao", "kutoka kwao", "from their balance", "toa 2m kwao", "hamisha 5m yake": whoever was named before gives it. */
export const THEIRS = new RegExp(
  [
    String.raw`(?<![\p{L}\d])(?:[lyz]a|kutoka|toka|from|kwenye)\s+(?:${HELD_FUNDS}\s+)?(?:(?:letu|yetu|zetu)\s+)?(?:iliyoko\s+|lililoko\s+)?kwao`,
    String.raw`(?<![\p{L}\d])(?:[yz]a|kutoka|toka)\s+(?:kwenye\s+)?${HELD_FUNDS}\s+(?:lao|yao|zao)`,
    String.raw`(?<![\p{L}\d])(?:from|out of|of)\s+(?:them|(?:their|its)\s+${HELD_FUNDS})`,
    String.raw`(?<=(?<![\p{L}\d])(?:toa|chukua|take)\s+(?:\p{L}+\s+)?\S*\d\S*\s+)(?:kwao|(?:kwenye\s+)?${HELD_FUNDS}\s+(?:lao|yao|zao))`,
    String.raw`(?<=(?<!\p{L})(?:u|tu|ni)?(?:hamish|sogez)[ae]\s+${MONEY}\s+)[yzl](?:ake|ao)(?!\p{L})`,
  ].join('|'),
  'iu',
);
/** "Send them 800,000", "1.2 million to them" */
const THEM = /(?<=(?<!\p{L})(?:send|give|pay|wire|to)\s+)them(?!\p{L})/iu;
/** "Mkuki wanasema deni limefika 4m, wape 3m" */
const GIVE_THEM =
  /(?<!\p{L})(?:u|tu|ni)?wa(?:pe|lipe|patie|tumie|wekee|ongezee)(?=\s+(?:tu\s+|kwanza\s+)?(?:\S*\d|laki|elfu|mil))/iu;
/** "Ingiza kwenye salio letu kwao" gives it to them. */
const PUTS_IN = /(?<!\p{L})(?:(?:u|tu)?(?:i|zi)?(?:ingi|wek|ongez)\p{L}*|add|put)(?:\s+(?:hiyo|hizo|it))?\s+$/iu;
const CLAUSE_END = /[.,;!]\s/g;

/** An order that speaks of "them" with their name: the first supplier of the nearest clause before it that has one. */
export function withThemNamed(words: string, namesIn: (words: string) => readonly NamePlace[]): string {
  const giver = THEIRS.exec(words);
  const given = giver || THEM.test(words) ? null : GIVE_THEM.exec(words);
  const isNamedBehind = given !== null && namesIn(words.slice(given.index)).some(({ named }) => named.supplier);
  const { 0: them = '', index = 0 } = giver ?? THEM.exec(words) ?? (isNamedBehind ? null : given) ?? {};
  const ends = them ? [...words.slice(0, index).matchAll(CLAUSE_END)].map(({ index: end }) => end) : [];
  for (const [at, end] of ends.toReversed().entries()) {
    const clause = words.slice(ends.at(-2 - at) ?? 0, end);
    const [meant] = namesIn(clause).filter(({ named }) => named.supplier);
    const name = meant && clause.slice(meant.from, meant.to);
    const isPutIn = /^kwenye/i.test(them) && PUTS_IN.test(words.slice(0, index));
    const named = isPutIn ? `kwenye salio la ${name}` : giver ? `kutoka ${name}` : given ? `${them} ${name}` : name;
    if (name) return words.slice(0, index) + named + words.slice(index + them.length);
  }
  return words;
}

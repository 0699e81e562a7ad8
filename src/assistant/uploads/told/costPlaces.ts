import { wrapped } from '@/core/text/wrapped';
import { costKindIn, withoutBorderOfCosts } from '@/records/expenses/costKind';

import { kindMisspelt } from './costsSpelt';
import type { Known, Place } from './fact';

const LONGEST = 3;

/** "Kufunga tulifunga wenyewe, kwa hiyo iwe Spare parts", "kibarua weka kwenye posho", "the levy goes with road toll" */
const IT_SHALL_BE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:zi|i|li|u)we|should be|must be|
      (?:book|put|enter|record|file|post|count)\s(?:[^,;.]{0,40}\s)?(?:under|as|in|into|to|with)|
      (?:goes|belongs?|go) (?:with|under|to|in)|
      (?:(?:i|zi|li|u|tu)*(?:wek|andik|ingi[zs]|hesab))(?:a|e|we|u|iwe)\s(?:[^,;.]{0,40}\s)?(?:kama|kwenye|katika|chini ya|kundi la)
    )\s+(?:(?:the|drivers?|road)\s+)*$
  `,
  'iu',
);
/** "Ibadilishwe kuwa spare parts" is said of the line, and nothing was changed on the truck. */
const OF_LINE = /^(?:(?:i|zi|u|li|ya)?(?:badili|rekebi)(?:sha|she|shwe)|chang(?:e|ed)|correct(?:ed)?)$/i;

/** "That truck is parked" tells where it is. */
const IS_STATE = /(?<!\p{L})(?:is|are|was|were|been|still|already)\s+$/iu;

const OF_SPARES = /^spares?\sparts?$/i;

/** The words that make one kind of cost, and no others: "mafuta ya breki" is no fuel, and in "ni parking" one word says it. */
export function costPlacesIn(typed: string): readonly (Extract<Known, { is: 'cost' }> & Place)[] {
  const words = withoutBorderOfCosts(typed);
  const each = [...words.matchAll(/[\p{L}\d]+/gu)].map(({ 0: word, index: from }) => ({
    from,
    to: from + word.length,
  }));
  const found: (Extract<Known, { is: 'cost' }> & Place)[] = [];
  for (const [at, { from }] of each.entries()) {
    if (from < (found.at(-1)?.to ?? 0) || OF_LINE.test(words.slice(from, each[at]?.to))) continue;
    if (/^parked$/i.test(words.slice(from, each[at]?.to)) && IS_STATE.test(words.slice(0, from))) continue;
    const behind = each[at + 1]?.from ?? words.length;
    const places = each.slice(at, at + LONGEST).flatMap(({ to }) => {
      const said = words.slice(from, to);
      // "Not repair - spare parts", "mzani na dizeli" and "puncture ni repair" name two.
      const isOne =
        /^[\p{L}\d\s'’-]+$/u.test(said) && !/\s(?:-|(?:na|and|ni|iwe|(?:i|zi)?wek[ae]|is|was)\s)/i.test(said);
      const kind = isOne ? costKindIn(said) : null;
      // The first word has to be one of them.
      return kind && costKindIn(words.slice(behind, to)) !== kind ? { is: 'cost' as const, kind, said, from, to } : [];
    });
    const [shortest] = places;
    // "Tyre repair" is about tyres, and names no repair besides. "Parts" belong to the spare ones.
    const longest =
      places.findLast(
        ({ kind, said }) =>
          kind !== shortest?.kind || OF_SPARES.test(said) || costKindIn(said.split(/\s+/).at(-1) ?? '') !== null,
      ) ?? shortest;
    const word = words.slice(from, each[at]?.to);
    const misspelt = longest ? null : kindMisspelt(word);
    if (longest) found.push(longest);
    else if (misspelt) found.push({ is: 'cost', kind: misspelt, said: word, from, to: from + word.length });
  }
  return found.map((cost) => (IT_SHALL_BE.test(words.slice(0, cost.from)) ? { ...cost, isGiven: true } : cost));
}

const PUTS_IT = /(?<!\p{L})(?:(?:i|zi|li)wek[ae]|(?<=\p{L}\s+)(?:weka|put|andika))\s+$/iu;

/** "Iweke repair", "oil iweke spare parts": it tells what a cost is, and books nothing, also where that is so already. */
export const tellsKind = (words: string): boolean =>
  costPlacesIn(words).some(({ from, isGiven }) => isGiven === true || PUTS_IT.test(words.slice(0, from)));

import { isTown } from '@/assistant/answers/logistics/places';
import { wrapped } from '@/core/text/wrapped';
import { linesNamedIn, type SpokenLine } from './spokenLine';

/** They only join what is said of a line, or say what it is called. */
const JOINS = new RegExp(
  wrapped`
    ^(?:
      ni|[ywzl]a|kwa|kwenda|kutoka|kwenye|na|moja|mstari|gari|lori|tarehe|jumla|kiasi|gharama|invoice|ankara|ilikuwa|
      tayari|kweli|h(?:ii|iyo|izi|izo|aya|ayo|ili|ilo|iki|icho)|(?:i|zi|ya|li|ki)le|the|an?|is|was|it|its|it's|that|
      this|one|line|truck|date|total|amount|cost|for|of|on|at|and|to|from|already|our|yetu|safari|trip|mzigo|cargo
    )$
  `,
);

/** What words say beyond joining others. */
export const tellingWords = (words: readonly string[]) => words.filter((word) => !JOINS.test(word));

/** How many things a message says that the line has, and what else it says. */
function heldAgainst(words: string, line: SpokenLine, names = 0): { readonly names: number; readonly rest: string } {
  const [named] = linesNamedIn(words, [line]).filter(({ isPointed }) => isPointed);
  return named ? heldAgainst(named.rest, line, names + 1) : { names, rest: words };
}

/** "Ile KRM-PO-2291 ni ya safari ya Ndola ya T 103 DQC": the line of which a message says only what stands in it. */
export function lineToldAgain(words: string, lines: readonly SpokenLine[]): SpokenLine | undefined {
  const named = new Set(linesNamedIn(words, lines).flatMap((each) => (each.isPointed ? each.lines : [])));
  return lines.find((each) => {
    if (!named.has(each.line)) return false;
    const { names, rest } = heldAgainst(words, each);
    const left = tellingWords(rest.toLowerCase().match(/[\p{L}\d'-]+/gu) ?? []);
    return names > 1 && left.every(isTown);
  });
}

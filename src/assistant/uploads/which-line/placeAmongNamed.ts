/*
 * Rewrites an ordinal as "mstari N" by counting within a group of lines that the words name, not
 * within the whole list. The ordinal with its own description is tried first, then one that
 * follows punctuation and leans on what was named before it. Where no group fits, the words stay
 * as typed.
 */
import { linesNamedIn, type SpokenLine } from './spokenLine';

const PLACES = ['kwanza|first', 'pili|second', 'tatu|third', 'nne|fourth', 'tano|fifth'];
const PLACE = new RegExp(
  String.raw`(?<=[,;.]\s+(?:(?:na|and|but|lakini|ila)\s+)?)(?:(?:ya|wa)|the)\s+(?:${PLACES.map((names) => `(${names})`).join('|')})(?:\s+one)?(?!\p{L})`,
  'iu',
);

const OF_NAMED = new RegExp(
  String.raw`(?<!\p{L})the\s+(?:${PLACES.map((names) => `(${names})`).join('|')})\s+(?!ones?(?!\p{L})|of\s)([^\d,;.]{4,40}?)(?=\s+(?:is|was|are|should|must)(?!\p{L})|[,;.]|$)`,
  'iu',
);

/** "The second allowance for Kassim": that of these lines, and not line 2. */
function withPlaceOfNamed(words: string, lines: readonly SpokenLine[]): string {
  return words.replace(OF_NAMED, (said, ...found) => {
    // Each ordinal has its own group, so the index of the filled one is the place from zero:
    // "second" gives 1.
    const place = found.slice(0, PLACES.length).findIndex(Boolean);
    const named = linesNamedIn(found[PLACES.length], lines).toSorted((a, b) => a.lines.length - b.lines.length);
    // One line, or the whole list, narrows nothing down. A "third" among two lines finds undefined
    // and leaves the words alone.
    const line = named.find((each) => each.lines.length > 1 && each.lines.length < lines.length)?.lines[place];
    return line === undefined ? said : `mstari ${line}`;
  });
}

/** "Ulinzi ililipwa mara moja tu, ya kwanza ilirudi": the first of those that were named before it, and not line 1. */
export function withPlaceAmongNamed(typed: string, lines: readonly SpokenLine[]): string {
  const words = withPlaceOfNamed(typed, lines);
  return words.replace(PLACE, (said, ...found) => {
    const place = found.slice(0, PLACES.length).findIndex(Boolean);
    const before = words.slice(0, words.search(PLACE));
    const several = linesNamedIn(before, lines)
      .map((named) => named.lines)
      .filter(({ length }) => length > 1 && length < lines.length);
    // The smallest group is the most specific; the empty default makes any place undefined.
    const [fewest = []] = several.toSorted((one, other) => one.length - other.length);
    return fewest[place] === undefined ? said : `mstari ${fewest[place]}`;
  });
}

import { linesNamedIn, type SpokenLine } from './spokenLine';

const PLACES = ['kwanza|first', 'pili|second', 'tatu|third', 'nne|fourth', 'tano|fifth'];
const PLACE = new RegExp(
  String.raw`(?<=[,;.]\s+(?:(?:na|and|but|lakini|ila)\s+)?)(?:(?:ya|wa)|the)\s+(?:${PLACES.map((names) => `(${names})`).join('|')})(?:\s+one)?(?!\p{L})`,
  'iu',
);

/** "Ulinzi ililipwa mara moja tu, ya kwanza ilirudi": the first of those that were named before it, and not line 1. */
export function withPlaceAmongNamed(words: string, lines: readonly SpokenLine[]): string {
  return words.replace(PLACE, (said, ...found) => {
    const place = found.slice(0, PLACES.length).findIndex(Boolean);
    const before = words.slice(0, words.search(PLACE));
    const several = linesNamedIn(before, lines)
      .map((named) => named.lines)
      .filter(({ length }) => length > 1 && length < lines.length);
    const [fewest = []] = several.toSorted((one, other) => one.length - other.length);
    return fewest[place] === undefined ? said : `mstari ${fewest[place]}`;
  });
}

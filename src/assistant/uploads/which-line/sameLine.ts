import { wrapped } from '@/core/text/wrapped';
import { asksOfLines } from './eachClause';
import { withLineNumbers } from './lineOrdinals';
import { linesNamedIn, type SpokenLine } from './spokenLine';

/** "Ni risiti ile ile ya mstari 2", but no "gari ile ile" */
const IS_SAME = new RegExp(
  wrapped`
    (?<!\b(?:gari|lori|safari|siku|tarehe|bei|truck|trip|day|date|price|supplier)\s+)\b(?:
      ile ?ile|hiyo ?hiyo|sawa na (?:ile ya )?(?:mstari|line)|
      same (?:as|receipt|cost|expense|bill|payment|one|thing|fill)|duplicates?|
      (?:risiti|gharama|kitu|receipt|bill) (?:moja|kimoja)|(?:i|zi|wa|a|tu)me(?:ji|i|zi)?rudi(?:w|li)?a|mara mbili|
      twice|repeated
    )\b
  `,
  'i',
);
const NUMBERED = /\b(?:mi?stari|lines?|rows?)\s+(\d{1,3}(?:\s*(?:,|&|\bna\b|\band\b)\s*\d{1,3})*)(?![\d,.]*\d)/gi;

/** "Wamerudia ile ya mstari 2": it only tells which line another one is the same as. */
export function namesItsTwin(clause: string): boolean {
  const said = withLineNumbers(clause);
  return IS_SAME.test(said) && !/\d/.test(said.replace(NUMBERED, ''));
}

const areEqual = ([one, other]: readonly SpokenLine[]) =>
  one !== undefined && JSON.stringify({ ...one, line: 0 }) === JSON.stringify({ ...other, line: 0 });

/**
 * "Ya tarehe 27 ya T 928 DVC imeandikwa mara mbili", "toll ya Kapiri kaandika mara mbili, toa moja": what stands in both names them,
 * and nothing else has a figure. Words alone name two that are equal in all they say.
 */
function twoNamedAlike(said: string, lines: readonly SpokenLine[]): readonly SpokenLine[] {
  const those = (named: readonly number[]) => lines.filter(({ line }) => named.includes(line));
  const two = linesNamedIn(said, lines).find(
    ({ lines: named, isPointed, rest }) =>
      named.length === 2 && !/\d/.test(rest) && (isPointed || areEqual(those(named))),
  );
  return those(two?.lines ?? []);
}

/**
 * "Mstari 5 ni risiti ile ile ya mstari 2, iweke mara moja tu", as an order that leaves one of them out. Their amounts have to
 * agree; any other words come back as they are.
 */
export function withSameLeftOut(words: string, lines: readonly SpokenLine[]): string {
  const said = withLineNumbers(words);
  if (!IS_SAME.test(said) || asksOfLines(words)) return words;
  const numbers = [...said.matchAll(NUMBERED)].flatMap(([, list = '']) => list.match(/\d+/g) ?? []).map(Number);
  const numbered = lines.filter(({ line }) => numbers.includes(line));
  const areAll = new Set(numbers).size === numbered.length && !/\d/.test(said.replace(NUMBERED, ''));
  const [one, other, another] = numbers.length === 0 ? twoNamedAlike(said, lines) : areAll ? numbered : [];
  if (!one || !other || another || one.amount !== other.amount) return words;
  return `mstari ${Math.max(one.line, other.line)} ruka`;
}

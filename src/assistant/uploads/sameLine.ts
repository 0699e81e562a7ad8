import { asksOfLines } from './eachClause';
import { withLineNumbers } from './lineOrdinals';
import type { SpokenLine } from './spokenLine';

/** "Ni risiti ile ile ya mstari 2", but no "gari ile ile" */
const IS_SAME =
  /(?<!\b(?:gari|lori|safari|siku|tarehe|bei|truck|trip|day|date|price|supplier)\s+)\b(?:ile ?ile|hiyo ?hiyo|sawa na (?:ile ya )?(?:mstari|line)|same (?:as|receipt|cost|expense|bill|payment|one|thing|fill)|duplicates?|(?:risiti|gharama|kitu|receipt|bill) (?:moja|kimoja)|(?:i|zi)me(?:ji)?rudi(?:w|li)?a|mara mbili|twice|repeated)\b/i;
const NUMBERED = /\b(?:mi?stari|lines?|rows?)\s+(\d{1,3}(?:\s*(?:,|&|\bna\b|\band\b)\s*\d{1,3})*)(?![\d,.]*\d)/gi;

/**
 * "Mstari 5 ni risiti ile ile ya mstari 2, iweke mara moja tu", as an order that leaves one of them out. Their amounts have to
 * agree; any other words come back as they are.
 */
export function withSameLeftOut(words: string, lines: readonly SpokenLine[]): string {
  const said = withLineNumbers(words);
  const numbers = [...said.matchAll(NUMBERED)].flatMap(([, list = '']) => list.match(/\d+/g) ?? []).map(Number);
  const [one, other, another] = lines.filter(({ line }) => numbers.includes(line));
  const areTwo = one !== undefined && other !== undefined && !another && new Set(numbers).size === 2;
  const saysMore = /\d/.test(said.replace(NUMBERED, ''));
  if (!areTwo || saysMore || one.amount !== other.amount || !IS_SAME.test(said) || asksOfLines(words)) return words;
  return `mstari ${Math.max(one.line, other.line)} ruka`;
}

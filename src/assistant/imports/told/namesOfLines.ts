import { fieldText } from '@/core/json/jsonRecord';
import { costKindIn } from '@/records/expenses/costKind';

import type { Fact } from '../../uploads/told/fact';
import { type Lines, mayName, thoseThatSay } from './line';
import { kindOfLine } from './partsOfLine';

/** "Msosi weka posho", "pancha iwe repair": the clause before the verb */
const PUTS_BEHIND =
  /(?:^|[,;.]\s|\s(?:na|and|halafu)\s)([^,;.]*\p{L}{3}[^,;.]*?)\s(?:[iz]?i?wek(?:a|e|we)|(?:i|zi|li)we|andika|put|book)\s+(?:it\s+)?(?:ni\s+|as\s+)?$/iu;

/** The lines that stand before a verb which puts something behind it. */
function linesPut(fact: Fact, facts: readonly Fact[], words: string, lines: Lines): Lines {
  const match = fact.is === 'cost' && !fact.isDenied ? PUTS_BEHIND.exec(words.slice(0, fact.from)) : null;
  if (!match?.[1]) return [];
  const from = match.index + match[0].indexOf(match[1]);
  const named = thoseThatSay(match[1], lines);
  const before = facts.filter((other) => other.from >= from && other.to < fact.from && mayName(other, lines));
  return named.length > 0 || before.length === 0
    ? named
    : lines.filter((line) => before.every((one) => mayName(one, [line])));
}

/** So the kind behind the verb is what these lines shall be, whichever others are of that kind. */
export const withKindsGiven = (facts: readonly Fact[], words: string, lines: Lines): readonly Fact[] =>
  facts.map((fact) =>
    fact.is === 'cost' && linesPut(fact, facts, words, lines).length > 0 ? { ...fact, isGiven: true } : fact,
  );

/** "… ni repair", "it was the repair": what a line shall be */
const IS_TOLD = /(?<!\p{L})(?:ni|iwe|kama|kwa|ya|za|ilikuwa|is|was|were|as|for|of)\s+(?:(?:ya|za|an?|the)\s+)*$/iu;

/** "The wiring was petty cash", of several repairs: the word that only one of them has names that line, and no other. */
export const withWorkNamed = (facts: readonly Fact[], words: string, lines: Lines): readonly Fact[] =>
  facts.map((fact, at) => {
    if (fact.is !== 'cost' || fact.isDenied || fact.isGiven || at > 0 || IS_TOLD.test(words.slice(0, fact.from)))
      return fact;
    const said = words.slice(fact.from, fact.to).toLowerCase();
    const alike = lines.filter(({ row }) => kindOfLine(row) === fact.kind);
    const [only, another] = alike.filter(({ row }) => row.file.description.toLowerCase().includes(said));
    const isWork = ['repair', 'spares'].includes(fact.kind) && alike.length > 1;
    return isWork && only && !another
      ? { is: 'line', line: only.line, from: fact.from, to: fact.to, isDenied: false }
      : fact;
  });

/** "Pancha weka tyres", where it is: that changes nothing, and books it no more than the others. */
export const areKindsSo = (facts: readonly Fact[], words: string, lines: Lines): boolean =>
  facts.some((fact) => fact.is === 'cost' && fact.isGiven) &&
  facts.every((fact) => {
    if (fact.is !== 'cost' || !fact.isGiven) return mayName(fact, lines);
    const put = linesPut(fact, facts, words, lines);
    return put.length > 0 && put.every(({ row }) => kindOfLine(row) === fact.kind);
  });

/** "Kibaha ni ya T 617 DAR", of the parking at Kibaha, where the company also knows a tyre shop of that name */
export function withoutSellersOfOthers(facts: readonly Fact[], words: string, lines: Lines): readonly Fact[] {
  return facts.filter((fact) => {
    const sellers = (fact.is === 'party' && fact.named.supplier?.records) || [];
    const said = words.slice(fact.from, fact.to).toLowerCase();
    const having = lines.filter(({ row }) => row.file.description.toLowerCase().includes(said));
    const sold = sellers.map(({ row }) => costKindIn(fieldText(row.supplier_type)));
    const isOfOthers = sellers.length > 0 && having.length > 0 && having.length < lines.length;
    return !isOfOthers || having.some(({ row }) => sold.includes(kindOfLine(row)));
  });
}

import type { Fact, Told } from '../../uploads/told/fact';
import type { ExpenseImportSession } from '../importTypes';
import { areOneBill } from './billTold';
import { type Lines, mayName, ordersFor } from './line';
import { changesOfEach, linesOf, linesTold, staysSo } from './linesTold';
import { IS_KIND, isOfLine } from './partsOfLine';

const ALL = /(?<!\p{L})(?:zote|yote|wote|all|both|each|every)(?!\p{L})/iu;
const CLAUSES = /[,;.!]\s+(?:(?:na|and|then|kisha|halafu)\s+)?/giu;
const MOST_COUNTED = 10;
const FIELD = /(?<=^mstari \d+ )\p{L}+/u;
const fieldOf = (order: string) => FIELD.exec(order)?.[0] ?? '';

/** Where the first clause begins that speaks of all lines; what stands before it may be about some. */
function startOfAll(words: string): number {
  const starts = [0, ...[...words.matchAll(CLAUSES)].map(({ 0: joint, index }) => index + joint.length)];
  return starts.find((from, at) => ALL.test(words.slice(from, starts[at + 1]))) ?? -1;
}

/** "Zote mbili za tar 17 ni repair": all that have the day, if there are so many; their new kind names none of them. */
function linesMeant(facts: readonly Fact[], lines: Lines): Lines {
  const naming = facts.filter((fact) => mayName(fact, lines));
  const named = lines.filter(({ row, line }) => naming.every((fact) => isOfLine(fact, row, line)));
  const areSoMany = facts.every(
    (fact) => fact.is !== 'figure' || fact.value > MOST_COUNTED || fact.value === named.length,
  );
  return areSoMany && named.length > 1 ? named : [];
}

/**
 * "Ya T 103 DNG ni kubadilisha belt. Ziingize zote mbili kama repair, bado hazijalipwa": what is said of all lines holds for those,
 * too, of which something was said before. Null where nothing is said of all.
 */
export function allTold(told: Told, words: string, open: ExpenseImportSession): readonly string[] | null {
  const lines = linesOf(told.facts, open);
  const start = startOfAll(words);
  if (start < 0 || lines.length < 2 || areOneBill(lines)) return null;
  const before = told.facts.filter(({ from }) => from < start);
  const ofAll = told.facts
    .filter(({ from }) => from >= start)
    .map((fact) =>
      fact.is === 'cost' && IS_KIND.test(words.slice(0, fact.from)) ? { ...fact, isGiven: true as const } : fact,
    );
  const meant = linesMeant(ofAll, lines);
  const isNew = ofAll.some((fact) => fact.is === 'cost' && fact.isGiven);
  const others = ofAll.filter((fact) => !mayName(fact, lines) && fact.is !== 'figure');
  const changes = isNew && meant.length > 0 ? changesOfEach(others, words, meant) : null;
  const group = { facts: before, words: words.slice(0, start) };
  const isListed = lines.some(({ row, line }) => before.every((fact) => isOfLine(fact, row, line)));
  const isSaid = !isListed && !staysSo(group, lines);
  const first = isSaid ? linesTold({ ...told, facts: before }, group.words, open) : [];
  const orders = changes?.flatMap(ordersFor) ?? [];
  if (!first || orders.length === 0) return null;
  const saidAnew = ['aina', ...orders.map(fieldOf)];
  return [...first.filter((order) => !saidAnew.includes(fieldOf(order))), ...orders];
}

import type { Fact, Place, Told } from '../../uploads/told/fact';
import { type ExpenseImportRow, type ExpenseImportSession, isSettled, lineAt } from '../importTypes';
import { plateOfLine } from '../routeResolution';
import { areOfOneBill } from '../saidOfBill';
import { PAID_BY, PAID_SOMEHOW } from '../saidOfFile';
import { changesOfLine } from './changesOfLine';
import { isOfLine } from './partsOfLine';
import { sharesWord } from './sharesWord';

interface Line {
  readonly row: ExpenseImportRow;
  readonly line: number;
}
type Lines = readonly Line[];

/** Some facts as the name of lines, by what these have already, and what the others say of them. */
interface Reading {
  readonly lines: Lines;
  readonly names: number;
  readonly changes: readonly { readonly line: number; readonly changes: readonly string[] }[];
}

const mayName = (fact: Fact, lines: Lines) =>
  !fact.isDenied && lines.some(({ row, line }) => isOfLine(fact, row, line));

const MOST_NAMES = 8;

function changesOf(facts: readonly Fact[], words: string, lines: Lines): Reading['changes'] | null {
  const ofEach = lines.flatMap(({ row, line }) => {
    // "Toll 3" counts them.
    const others = facts.filter((fact) => !(fact.is === 'figure' && lines.length > 1 && fact.value === lines.length));
    const changes = changesOfLine(others, words, row);
    return changes ? [{ line, changes }] : [];
  });
  return ofEach.length === lines.length && ofEach.some(({ changes }) => changes.length > 0) ? ofEach : null;
}

/** Each way to take some of the facts for the name of lines. */
function readingsOf(facts: readonly Fact[], words: string, lines: Lines): readonly Reading[] {
  const naming = facts.filter((fact) => mayName(fact, lines)).slice(0, MOST_NAMES);
  return Array.from({ length: 2 ** naming.length }, (_, chosen) =>
    naming.filter((__, at) => Math.floor(chosen / 2 ** at) % 2 === 1),
  ).flatMap((names) => {
    const fitting = lines.filter(({ row, line }) => names.every((fact) => isOfLine(fact, row, line)));
    const others = facts.filter((fact) => !names.includes(fact));
    const isNamed = fitting.length > 0 && fitting.length < lines.length && !others.some(({ is }) => is === 'line');
    const changes = isNamed ? changesOf(others, words, fitting) : null;
    return changes ? [{ lines: fitting, names: names.length, changes }] : [];
  });
}

/** "The brake line", "taa": lines also go by words of theirs that the others don't have. */
function thoseThatSay(words: string, lines: Lines): Lines {
  const those = lines.filter(({ row }) => sharesWord(words, row.file.description));
  return those.length < lines.length ? those : [];
}

const OF_SEVERAL =
  /(?<!\p{L})(?:zote|yote|wote|hizo|hizi|zile|haya|hayo|all|both|these|those|each|kila|every|lines|mistari|tolls)(?!\p{L})/iu;

/** Of several lines that a sentence may mean, the one that lacks what it tells. */
function lackingIn({ lines, changes }: Reading): Reading['changes'] {
  const lacking = changes.filter(
    ({ changes: [first = ''], line }) =>
      first.startsWith('lori') && lines.some(({ row, line: each }) => each === line && !plateOfLine(row.file)),
  );
  return lacking.length === 1 ? lacking : changes;
}

const ordersFor = ({ line, changes }: Reading['changes'][number]) =>
  changes.map((change) => (change.startsWith(PAID_BY) ? change : `mstari ${line} ${change}`));

/** A price isn't that of each line. */
const OF_ONE = /^mstari \d+ (?:lita|bei|jumla)\s/;
const OF_TRUCK = /^mstari \d+ lori\s/;
const isOfTruck = (lines: Lines) => lines.some(({ row }) => plateOfLine(row.file) !== '');

const isOnlyPaid = (facts: readonly Fact[], lines: Lines) =>
  facts.some(({ is, isDenied }) => is === 'paid' && !isDenied) &&
  facts.every((fact) => fact.is === 'paid' || mayName(fact, lines)) &&
  lines.every(({ row }) => !row.paidBy && !row.file.isPaid);

/** What facts that belong together say of lines; null where nobody can tell which line is meant, or what it is. */
function ordersOf(facts: readonly Fact[], words: string, lines: Lines): readonly string[] | null {
  if (lines.length === 1 || areOfOneBill(lines.map(({ row }) => row))) {
    const ofAll = changesOf(facts, words, lines)?.flatMap(ordersFor) ?? null;
    // "Imelipwa hiyo": from where is asked, and nothing of it ends as a debt.
    if (!ofAll) return isOnlyPaid(facts, lines) ? [`${PAID_SOMEHOW}imelipwa`] : null;
    const isOfOne = ofAll.some((order) => OF_ONE.test(order) || (OF_TRUCK.test(order) && isOfTruck(lines)));
    return lines.length > 1 && isOfOne ? null : ofAll;
  }
  const named = thoseThatSay(words, lines);
  const readings = readingsOf(facts, words, lines);
  const most = Math.max(...readings.map(({ names }) => names));
  const [best, another] = readings.filter(({ names }) => names === most);
  const byWord = named.length === 1 && !best ? changesOf(facts, words, named) : null;
  if (byWord) return byWord.flatMap(ordersFor);
  if (!best || another) return null;
  const changes = lackingIn(best);
  return changes.length === 1 || OF_SEVERAL.test(words) ? changes.flatMap(ordersFor) : null;
}

const BREAKS = /\s*[,;/]\s*(?!\d{3}(?!\d))|[.!]\s+|\s+(?:na|and|halafu|kisha)\s+/gi;

/** Clause by clause; a line that is named again begins another one, too: "no 2 T 977 DCF no 4 T 105 DYL". */
function groupsOf(facts: readonly Fact[], words: string): readonly (readonly Fact[])[] {
  const breaks: readonly Place[] = [...words.matchAll(BREAKS)].map(({ 0: text, index: from }) => ({
    from,
    to: from + text.length,
  }));
  const groups: Fact[][] = [];
  for (const fact of facts) {
    const group = groups.at(-1);
    const last = group?.at(-1);
    const isApart = last && breaks.some(({ from, to }) => from >= last.to && to <= fact.from);
    const isNext = fact.is === 'line' && group?.some(({ is }) => is === 'line');
    if (group && !isApart && !isNext) group.push(fact);
    else groups.push([fact]);
  }
  return groups;
}

/** "Hizo 60,000 na 90,000 ni za T 952 DZX": a mere name shares what is said behind it. */
function ordersOfGroups(groups: readonly (readonly Fact[])[], words: string, lines: Lines): readonly string[] | null {
  const orders: string[] = [];
  let named: readonly (readonly Fact[])[] = [];
  for (const group of groups) {
    const own = ordersOf(group, words, lines);
    const isName = group.every((fact) => mayName(fact, lines));
    if (!own && !isName) return null;
    if (!own) {
      named = [...named, group];
      continue;
    }
    const others = group.filter((fact) => !mayName(fact, lines));
    const shared = named.map((names) => ordersOf([...names, ...others], words, lines));
    if (shared.includes(null)) return null;
    orders.push(...shared.flatMap((each) => each ?? []), ...own);
    named = [];
  }
  return orders;
}

/** Nothing can be two things: "ya kwanza T 816 DQV, ya pili T 202 DMW", of a single bill. */
function isTwice(orders: readonly string[]): boolean {
  const fields = orders.map((order) => /^mstari \d+ \w+/.exec(order)?.[0] ?? order);
  return new Set(fields).size < new Set(orders).size;
}

/** What a sentence says of the lines of a list, as commands; null where that isn't clear. */
export function linesTold({ facts }: Told, words: string, { rows }: ExpenseImportSession): readonly string[] | null {
  const open = rows.map((row, at) => ({ row, line: lineAt(rows, at) })).filter(({ row }) => !isSettled(row));
  const isBack = facts.some(({ is }) => is === 'back');
  const skipped = open.filter(({ row }) => row.isSkipped);
  const lines = isBack && skipped.length > 0 ? skipped : open.filter(({ row }) => !row.isSkipped);
  if (lines.length === 0 || facts.length === 0) return null;
  const orders = ordersOf(facts, words, lines) ?? ordersOfGroups(groupsOf(facts, words), words, lines);
  return orders && orders.length > 0 && !isTwice(orders) ? orders : null;
}

import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { PAID_SOMEHOW } from '@/assistant/imports/whole-file/saidOfFile';
import { fieldText } from '@/core/json/jsonRecord';
import { costKindIn } from '@/records/expenses/costKind';
import type { Fact, Place, Told } from '../../uploads/told/fact';
import { type ExpenseImportRow, type ExpenseImportSession, isSettled, lineAt } from '../importTypes';
import { areOneBill, billTold, nameSome } from './billTold';
import { changesOfLine } from './changesOfLine';
import { isLess } from './figuresOfLine';
import { type Line, type Lines, mayName, ordersFor, thoseThatSay } from './line';
import { CALLED, dayKnown, IS_KIND, isOfLine, kindOfLine } from './partsOfLine';

/** Some facts as the name of lines, by what these have already, and what the others say of them. */
interface Reading {
  readonly lines: Lines;
  readonly names: number;
  readonly changes: readonly { readonly line: number; readonly changes: readonly string[] }[];
}

/** What is said names a line more than what is denied. */
const weightOf = (names: readonly Fact[]) => names.length + names.filter(({ isDenied }) => !isDenied).length;

const MOST_NAMES = 8;

export function changesOfEach(facts: readonly Fact[], words: string, lines: Lines): Reading['changes'] | null {
  const ofEach = lines.flatMap((each) => {
    // "Toll 3" counts them.
    const others = facts.filter((fact) => !(fact.is === 'figure' && lines.length > 1 && fact.value === lines.length));
    const changes = changesOfLine(others, words, each);
    return changes ? [{ line: each.line, changes }] : [];
  });
  return ofEach.length === lines.length ? ofEach : null;
}

/** What facts change in some lines of a list. Of one that was paid, somebody has to say from where. */
export function changesOf(facts: readonly Fact[], words: string, lines: Lines): Reading['changes'] | null {
  const ofEach = changesOfEach(facts, words, lines)?.map((each) => ({
    ...each,
    changes: each.changes.filter((change) => !change.startsWith(PAID_SOMEHOW)),
  }));
  return ofEach?.some(({ changes }) => changes.length > 0) ? ofEach : null;
}

/** Other lines may have the same one. */
const isPrice = (fact: Fact) => fact.is === 'figure' && fact.measure === 'price';

/** "Escort ilitoka operations, na gereji tunaidai": what these lines don't have speaks of another one, too. */
const namesOther = (fact: Fact, fitting: Lines, lines: Lines) =>
  !fact.isDenied &&
  !isPrice(fact) &&
  // "Parking ilikuwa siku 2", beside two tyres
  !(fact.is === 'figure' && fact.measure === 'time') &&
  ['cost', 'figure'].includes(fact.is) &&
  !mayName(fact, fitting) &&
  mayName(fact, lines);

const isChange = (fact: Fact, changes: Reading['changes'] | null) =>
  fact.is === 'cost' && changes?.some((each) => each.changes.includes(`aina ${CALLED[fact.kind]}`)) === true;

const areWithoutAmount = (lines: Lines) =>
  lines.every(({ row: { file } }) => file.doubt === 'amount' && file.total === 0);

const fillsGap = ({ lines, changes }: Reading) =>
  changes.some(({ changes: own, line }) => {
    const named = lines.filter((each) => each.line === line);
    const isDay = named.every(({ row }) => dayKnown(row) === '');
    return own.some((change) => (change.startsWith('tarehe') ? isDay : /\d$/.test(change) && areWithoutAmount(named)));
  });

/** "T 742 DZG is the 40,000 one" */
const OF = /(?<!\p{L})(?:[yzl]a|ile|hiyo|of|the|with)\s+(?:tzs\s+|tshs?\s+)?$/iu;
/**
 * "Ya T 103 DNG ni repair", "T 379 DMG ni 35,000": whoever names a truck, and then a kind or an amount, corrects that truck's line,
 * whichever other one has as much.
 */
const isSaidOf = (fact: Fact, facts: readonly Fact[], words: string, lines: Lines) => {
  const before = words.slice(0, fact.from);
  const isNew = (fact.is === 'cost' && IS_KIND.test(before)) || (fact.is === 'figure' && !OF.test(before));
  const isName = ({ is }: Fact) => is === 'truck' || (is === 'cost' && fact.is === 'cost');
  const names = facts.filter((other) => other.to <= fact.from && isName(other) && !other.isDenied);
  const isOwn = (name: Fact) => lines.some(({ row, line }) => [name, fact].every((each) => isOfLine(each, row, line)));
  return (
    isNew && !fact.isDenied && names.some((name) => mayName(name, lines) && !(fact.is === 'figure' && isOwn(name)))
  );
};

/** Two words of a sentence, one of them a kind of cost, stand beside each other in a line, too. */
function isQuoted({ from, to }: Place, words: string, { file }: ExpenseImportRow): boolean {
  const before = /\p{L}{4,}\s+$/u.exec(words.slice(0, from))?.[0] ?? '';
  const behind = /^\s+\p{L}{4,}/u.exec(words.slice(to))?.[0] ?? '';
  const said = words.slice(from, to);
  const phrases = [before && before + said, behind && said + behind, /\p{L}\s+\p{L}/u.test(said) && said];
  return phrases.some((phrase) => phrase && file.description.toLowerCase().includes(phrase.toLowerCase()));
}

/** Each way to take some of the facts for the name of lines. */
function readingsOf(facts: readonly Fact[], words: string, lines: Lines): readonly Reading[] {
  const said = facts.filter((fact) => isSaidOf(fact, facts, words, lines));
  const naming = facts
    .filter((fact) => mayName(fact, lines) && !isPrice(fact) && !isLess(fact, words))
    .filter((fact) => !said.includes(fact))
    .slice(0, MOST_NAMES);
  return Array.from({ length: 2 ** naming.length }, (_, chosen) =>
    naming.filter((__, at) => Math.floor(chosen / 2 ** at) % 2 === 1),
  ).flatMap((names) => {
    const all = lines.filter(({ row, line }) => names.every((fact) => isOfLine(fact, row, line)));
    // A clearing agent may also have paid the parking: "the clearing" is no line of that.
    const own = all.filter(({ row }) => names.every((fact) => fact.is !== 'cost' || fact.kind === kindOfLine(row)));
    const quoted = all.filter(({ row }) => names.some((fact) => fact.is === 'cost' && isQuoted(fact, words, row)));
    // "Spring leaf" is that repair, whatever spare parts stand beside it.
    const sure = quoted.length === 1 && !own.some((line) => quoted.includes(line)) ? quoted : own;
    const fitting = sure.length > 0 ? sure : all;
    const others = facts.filter((fact) => !names.includes(fact));
    const isNamed = fitting.length > 0 && fitting.length < lines.length && !others.some(({ is }) => is === 'line');
    const changes = isNamed ? changesOf(others, words, fitting) : null;
    // "Escort ya tarehe 24 ni T 748 DUG", of a list of fuel, is said of another list.
    const [first] = facts;
    const isOfNone =
      first?.is === 'cost' &&
      !mayName(first, lines) &&
      !first.isDenied &&
      !IS_KIND.test(words.slice(0, first.from)) &&
      !isChange(first, changes);
    // "T 952 DZX pia 420,000": another line may cost as much.
    const isLacking = (fact: Fact) => fact.is === 'figure' && areWithoutAmount(fitting);
    const isOfOthers = others.some(
      (fact) =>
        namesOther(fact, fitting, lines) &&
        !said.includes(fact) &&
        !isChange(fact, changes) &&
        !isLess(fact, words) &&
        !isLacking(fact),
    );
    return changes && !isOfOthers && !isOfNone ? [{ lines: fitting, names: weightOf(names), changes }] : [];
  });
}

/**
 * "Hatujalipa, wanadai Ulinzi": the only line, or all of them, that are what a supplier sells. Whoever names the truck of one
 * speaks of no others.
 */
function thoseSoldBy(facts: readonly Fact[], lines: Lines): Lines {
  if (facts.some((fact) => fact.is === 'truck' && mayName(fact, lines))) return [];
  const sold = facts.flatMap((fact) =>
    fact.is === 'party' && !fact.isDenied
      ? (fact.named.supplier?.records ?? []).map(({ row }) => costKindIn(fieldText(row.supplier_type)))
      : [],
  );
  const [kind, another] = new Set(sold);
  const those = kind && !another ? lines.filter(({ row }) => kindOfLine(row) === kind) : [];
  return those.length === 1 || those.length === lines.length ? those : [];
}

const OF_SEVERAL =
  /(?<!\p{L})(?:zote|yote|wote|hizo|hizi|zile|haya|hayo|all|both|these|those|each|kila|every|kote|popote|everywhere|lines|mistari|tolls|madereva|drivers)(?!\p{L})/iu;

/** Of several lines that a sentence may mean, the one that lacks what it tells. */
function lackingIn({ lines, changes }: Reading): Reading['changes'] {
  const lacking = changes.filter(
    ({ changes: [first = ''], line }) =>
      first.startsWith('lori') && lines.some(({ row, line: each }) => each === line && !plateOfLine(row.file)),
  );
  return lacking.length === 1 ? lacking : changes;
}

/** "Parking Iringa", of several that are parking: the only one that has its other words, too. "Border zote tatu" means them all. */
function narrowed(changes: Reading['changes'], words: string, lines: Lines): Reading['changes'] {
  if (OF_SEVERAL.test(words)) return changes;
  const fitting = lines.filter(({ line }) => changes.some((each) => each.line === line));
  const [only, another] = thoseThatSay(words, fitting);
  return only && !another ? changes.filter(({ line }) => line === only.line) : changes;
}

export const OF_PAYMENT = /^mstari \d+ malipo\s/;
/** Of "turbo hose ni spare parts", either word may name the line. */
const isSameChange = (one: Reading['changes'], other: Reading['changes'] = []) =>
  JSON.stringify(one) === JSON.stringify(other);

/** "Petty cash Tunduma" is no word of the parking at Tunduma, nor is "weka kwenye parking". */
const besidesParties = (words: string, facts: readonly Fact[]) =>
  facts
    .filter((fact) => fact.is === 'party' || (fact.is === 'cost' && fact.isGiven))
    .reduce((left, { from, to }) => left.slice(0, from) + ' '.repeat(to - from) + left.slice(to), words);

/** What facts that belong together say of lines; null where nobody can tell which line is meant, or what it is. */
function ordersOf(facts: readonly Fact[], words: string, lines: Lines): readonly string[] | null {
  if (areOneBill(lines) && !nameSome(facts, words, lines)) return billTold(facts, words, lines);
  const named = thoseThatSay(besidesParties(words, facts), lines);
  const all = readingsOf(facts, words, lines);
  // What tells a line the amount or day that it lacks isn't said of another one that has it already.
  const filling = all.filter(fillsGap);
  const readings = filling.length > 0 ? filling : all;
  const most = Math.max(...readings.map(({ names }) => names));
  const best = readings.find(({ names }) => names === most);
  const another = readings.find(({ names, changes }) => names === most && !isSameChange(changes, best?.changes));
  const isGiven = (fact: Fact) => fact.is === 'cost' && IS_KIND.test(words.slice(0, fact.from));
  const isOfWord =
    named.length === 1 && !best && !facts.some((fact) => namesOther(fact, named, lines) && !isGiven(fact));
  const byWord = isOfWord ? changesOf(facts, words, named) : null;
  const meant = byWord ?? (best ? null : changesOf(facts, words, thoseSoldBy(facts, lines)));
  if (meant) return meant.flatMap(ordersFor);
  if (!best || another) return null;
  const changes = lackingIn({ ...best, changes: narrowed(best.changes, words, lines) });
  // "Kazi mbili za Iringa Roadside"
  const areCounted = facts.some((fact) => fact.is === 'figure' && fact.value === changes.length);
  return changes.length === 1 || areCounted || OF_SEVERAL.test(words) ? changes.flatMap(ordersFor) : null;
}

/** "Imelipwa na operations" names who has paid. */
const BREAKS = /\s*[,;/:+]\s*(?!\d{3}(?!\d))|[.!]\s+|(?<!lipwa)\s+na\s+|\s+(?:and|halafu|kisha|ila|lakini|but)\s+/gi;

/** What a clause says. Its words stand where they do in the sentence, and nothing else does. */
interface Group {
  readonly facts: readonly Fact[];
  readonly words: string;
}

/** Clause by clause; a line that is named again begins another one, too: "no 2 T 977 DCF no 4 T 105 DYL". */
function groupsOf(facts: readonly Fact[], words: string): readonly Group[] {
  const breaks: readonly Place[] = [...words.matchAll(BREAKS)].map(({ 0: text, index: from }) => ({
    from,
    to: from + text.length,
  }));
  const groups: Fact[][] = [];
  const starts: number[] = [];
  for (const fact of facts) {
    const group = groups.at(-1);
    const last = group?.at(-1);
    const apart = breaks.findLast(({ from, to }) => last && from >= last.to && to <= fact.from);
    const isNext = fact.is === 'line' && group?.some(({ is }) => is === 'line');
    // "…, not to T 103 DQC"
    if (group && (!apart || fact.isDenied) && !isNext) group.push(fact);
    else {
      groups.push([fact]);
      starts.push(apart?.to ?? (isNext ? fact.from : 0));
    }
  }
  return groups.map((own, at) => {
    const [from = 0, to = words.length] = starts.slice(at, at + 2);
    return { facts: own, words: words.slice(from, to).padStart(to).padEnd(words.length) };
  });
}

/** "Escort ni ya T 202 DMW, hiyo vocha ni ya T 816 DQV": where all others are named, the one that is left. */
function ordersOfOther(
  facts: readonly Fact[],
  words: string,
  orders: readonly string[],
  lines: Lines,
): readonly string[] | null {
  const isNamed = ({ line }: Line) => orders.some((order) => order.startsWith(`mstari ${line} `));
  const [other, another] = lines.filter((line) => !isNamed(line));
  return other && !another && orders.length > 0 ? ordersOf(facts, words, [other]) : null;
}

/** "Council levy weka kama road toll", where that is what it counts as: its own words name it. */
function isKindAlready({ facts, words }: Group, lines: Lines): boolean {
  const given = facts.filter((fact) => fact.is === 'cost' && !fact.isDenied && IS_KIND.test(words.slice(0, fact.from)));
  const [first] = given;
  const [line, another] = first ? thoseThatSay(words.slice(0, first.from), lines) : [];
  return line !== undefined && !another && facts.every((fact) => !fact.isDenied && isOfLine(fact, line.row, line.line));
}

/** "Escort ndiyo imelipwa", where its file says so: what a clause tells of some lines they have already. */
export function staysSo({ facts, words }: Group, lines: Lines): boolean {
  const names = facts.filter((fact) => mayName(fact, lines));
  const fitting = lines.filter(({ row, line }) => names.every((fact) => isOfLine(fact, row, line)));
  const others = facts.filter((fact) => !names.includes(fact));
  const isNamed = names.length > 0 && others.length > 0 && fitting.length > 0 && fitting.length < lines.length;
  return isNamed && changesOfEach(others, words, fitting)?.every(({ changes }) => changes.length === 0) === true;
}

/** "Karatasi ya kwanza ni sawa, …": it shares nothing of what follows. */
const IS_RIGHT = /(?<!\p{L})(?:sawa|sahihi|ok(?:ay)?|fine|right|correct)(?!\p{L})/iu;
/** "Madereva walilipa parking na toll wenyewe, ziondoe" means both. */
const THEM = /^(?!.*(?:ingine|baki|others?|rest)).*(?<!\p{L})(?:zi\p{L}{3,}|them|both)(?!\p{L})/isu;
const isOfThem = ({ facts, words }: Group) =>
  facts.every(({ is }) => is === 'out' || is === 'back') && THEM.test(words);

/** "Hizo 60,000 na 90,000 ni za T 952 DZX": a mere name shares what is said behind it. */
function ordersOfGroups(groups: readonly Group[], words: string, lines: Lines): readonly string[] | null {
  const orders: string[] = [];
  let named: readonly Group[] = [];
  /** What these tell of their lines is so already. */
  let staying: readonly Group[] = [];
  let left: readonly Group[] = [];
  const namesOf = (group: Group) => ({ ...group, facts: group.facts.filter((fact) => mayName(fact, lines)) });
  /** The same of all that were only named. */
  const shareOut = (others: readonly Fact[]) => {
    // One of them may have it already.
    const isSo = (name: Group) => {
      const own = lines.filter(({ row, line }) => name.facts.every((fact) => isOfLine(fact, row, line)));
      return own.length === 1 && changesOfEach(others, name.words, own)?.every(({ changes }) => changes.length === 0);
    };
    const shared = named.map(
      (name) => ordersOf([...name.facts, ...others], name.words, lines) ?? (isSo(name) ? [] : null),
    );
    named = [];
    orders.push(...shared.flatMap((each) => each ?? []));
    return !shared.includes(null);
  };
  for (const group of groups) {
    const own = ordersOf(group.facts, group.words, lines);
    const isOnlyName = group.facts.every((fact) => mayName(fact, lines));
    if (isOfThem(group)) {
      named = [...staying, ...left, ...named].map(namesOf).filter(({ facts }) => facts.length > 0);
      left = [];
      if (named.length === 0 || !shareOut(group.facts)) return null;
    } else if (own) {
      // What its own line has already has only named that.
      const ownLines = lines.filter(({ line }) => own.some((order) => order.startsWith(`mstari ${line} `)));
      const isName = (fact: Fact) =>
        mayName(fact, lines) && ownLines.some(({ row, line }) => isOfLine(fact, row, line));
      if (!shareOut(group.facts.filter((fact) => !isName(fact)))) return null;
      orders.push(...own);
    } else if (isOnlyName && !IS_RIGHT.test(group.words)) named = [...named, group];
    else if (!isOnlyName && named.length === 0 && staysSo(group, lines)) staying = [...staying, group];
    else if (!isOnlyName) left = [...left, group];
  }
  // "Mstari 3 na mstari 5 ni za T 504 DWS", where the last one has that truck already
  const told = named.at(-1)?.facts.filter(({ is }) => is !== 'line') ?? [];
  const numbered = named.map((each) => ({ ...each, facts: each.facts.filter(({ is }) => is === 'line') }));
  if (told.length > 0 && numbered.length > 1 && numbered.every(({ facts }) => facts.length === 1)) {
    named = numbered;
    if (!shareOut(told)) return null;
  }
  // "Parking na toll" says nothing of the last one.
  if (named.length > 0) return null;
  const untold = left.flatMap((group) => group.facts);
  const ofOther = untold.length > 0 ? ordersOfOther(untold, words, orders, lines) : [];
  return ofOther && [...orders, ...ofOther];
}

/** Nothing can be two things: "ya kwanza T 816 DQV, ya pili T 202 DMW", of a single bill. */
export function isTwice(orders: readonly string[]): boolean {
  const fields = orders.map((order) => /^(?:mstari \d+|zote) \w+/.exec(order)?.[0] ?? order);
  return new Set(fields).size < new Set(orders).size;
}

/** Those that a sentence may speak of: "… iwepo tena" means what was left out, unless it names one of the others. */
export function linesOf(facts: readonly Fact[], { rows }: ExpenseImportSession): Lines {
  const open = rows
    .map((row, at) => ({ row, line: lineAt(rows, at), isOnly: rows.length === 1 }))
    .filter(({ row }) => !isSettled(row));
  const [skipped, waiting] = [true, false].map((isSkipped) => open.filter(({ row }) => !row.isSkipped !== isSkipped));
  const names = (lines: Lines = []) => facts.some((fact) => mayName(fact, lines));
  const isBack = facts.some(({ is }) => is === 'back') && (names(skipped) || !names(waiting));
  return (isBack && skipped?.length ? skipped : waiting) ?? [];
}

const WHOLE = /(?<!\p{L})(?:zote|yote|wote|all|every|kila|each)(?!\p{L})/iu;

const EXCEPTS = /(?<!\p{L})(?:ila|lakini|isipokuwa|kasoro|but|except|only|tu)(?!\p{L})/iu;

/** "Bei ni 3,100 zote": of all that is counted, also of what lacks its price or comes to something else. */
function priceOfAll({ facts, words }: Group, lines: Lines): readonly string[] {
  const [price, another] = facts.filter((fact) => !(fact.isDenied && mayName(fact, lines)));
  const isOfAll = price !== undefined && !another && isPrice(price) && !price.isDenied && WHOLE.test(words);
  if (!isOfAll || price.is !== 'figure') return [];
  const hasIt = ({ row: { file } }: Line) =>
    file.unitPrice === price.value && Math.abs(file.qty * price.value - file.total) < 1;
  return lines
    .filter((line) => line.row.file.qty > 1 && !hasIt(line))
    .flatMap(({ line }) => ordersFor({ line, changes: [`bei ${price.value}`] }));
}

/** The same, where the rest only tells which one was wrong: "…, hiyo ya DXJ wamekosea". */
export function pricesTold({ facts }: Told, words: string, open: ExpenseImportSession): readonly string[] {
  const lines = linesOf(facts, open);
  if (lines.length < 2 || EXCEPTS.test(words)) return [];
  const groups = groupsOf(facts, words);
  const besides = groups.filter((group) => priceOfAll(group, lines).length === 0);
  const areNames = besides.every((group) => group.facts.every((fact) => mayName(fact, lines)));
  return areNames ? groups.flatMap((group) => priceOfAll(group, lines)) : [];
}

/** What a sentence says of the lines of a list, as commands; null where that isn't clear. */
export function linesTold(told: Told, words: string, open: ExpenseImportSession): readonly string[] | null {
  const lines = linesOf(told.facts, open);
  const all = groupsOf(told.facts, words);
  const groups = all.length > 1 ? all.filter((group) => !isKindAlready(group, lines)) : all;
  const facts = groups.flatMap((group) => group.facts);
  if (lines.length === 0 || facts.length === 0) return null;
  const ofEach = groups.map(
    (group) => ordersOf(group.facts, group.words, lines) ?? (staysSo(group, lines) ? [] : null),
  );
  // "350,000 ni deni. 400,000 imetoka operations" are two things, if each is one for itself.
  const areApart = !areOneBill(lines) && groups.length > 1 && !ofEach.includes(null);
  const apart = areApart ? ofEach.flatMap((each) => each ?? []) : [];
  const orders = apart.length > 0 ? apart : (ordersOf(facts, words, lines) ?? ordersOfGroups(groups, words, lines));
  return orders && orders.length > 0 && !isTwice(orders) ? orders : null;
}

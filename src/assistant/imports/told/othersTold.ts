import type { Fact, Told } from '../../uploads/told/fact';
import { TAKEN } from '../../uploads/told/factsIn';
import { restMatters } from '../../uploads/told/restMatters';
import type { ExpenseImportSession } from '../importTypes';
import { type Lines, mayName, ordersFor, thoseThatSay } from './line';
import { changesOf, changesOfEach, linesOf, OF_PAYMENT } from './linesTold';
import { givesKind } from './partsOfLine';

/** "Wengine wote", "zilizobaki", "the rest" */
export const OTHERS = String.raw`(?:ny|z|w|m)?ingine|\p{L}{1,3}li(?:o|zo|yo)?baki\p{L}*|others?|rest|remaining|every(?:one|thing) else`;
const WHOLE = 'zote|yote|wote|all|every|each';
const ALL = `${WHOLE}|hizi|hizo|hao|these|those`;
const EXCEPT = 'ila|lakini|isipokuwa|kasoro|but|except(?: for)?|apart from|other than|only';
const word = (list: string, flags = 'iu') => new RegExp(String.raw`(?<!\p{L})(?:${list})(?!\p{L})`, flags);
export const NAMES_OTHERS = word(OTHERS);
const NAMES_ALL = word(`${OTHERS}|${ALL}`);
const NAMES_WHOLE = word(WHOLE);
const JOINS = word(`${OTHERS}|${ALL}|${EXCEPT}`, 'giu');
const BREAKS = new RegExp(
  String.raw`[,;:](?!\d{3}(?!\d))|[.!](?=\s)|(?<!\p{L})(?=(?:${EXCEPT})(?!\p{L}))|(?=\s(?:na|and)\s+(?:(?:the|hao|hizo|zile)\s+)?(?:${OTHERS})(?!\p{L}))`,
  'giu',
);

/** What is said of some lines, or of all those that nobody names. */
interface Part {
  readonly facts: readonly Fact[];
  readonly named: Lines;
  readonly isOfOthers: boolean;
}

/** "Soda" may be a word of one line, and no kind of cost. */
export function namesIn(facts: readonly Fact[], words: string, lines: Lines): Lines {
  const named = lines.filter((line) => facts.every((fact) => !mayName(fact, lines) || mayName(fact, [line])));
  // "Ondoa tubes na toll, zilizobaki …"
  const isOfOneSort = new Set(facts.flatMap((fact) => (mayName(fact, lines) ? fact.is : []))).size === 1;
  if (named.length === 0 && isOfOneSort) return lines.filter((line) => facts.some((fact) => mayName(fact, [line])));
  const [ofWord, another] = named.length === lines.length ? thoseThatSay(words, lines) : [];
  return ofWord && !another ? [ofWord] : named;
}

/** Clause by clause; what names no lines goes on about those before it: "kasoro ya Kassim, yake ni petty cash Tunduma". */
function partsOf(facts: readonly Fact[], words: string, lines: Lines): readonly Part[] {
  const starts = [0, ...[...words.matchAll(BREAKS)].map(({ index }) => index), words.length];
  const parts: Part[] = [];
  for (const [at, from] of starts.slice(0, -1).entries()) {
    const to = starts[at + 1] ?? words.length;
    const own = facts.filter((fact) => fact.from >= from && fact.from < to);
    const clause = words.slice(from, to);
    const named = namesIn(own, clause, lines);
    const isOfAll = named.length === lines.length;
    const last = parts.at(-1);
    // "Toll na parking, hizo ni petty cash Dar" points back at them.
    const ofAll = last && !last.isOfOthers ? NAMES_WHOLE : NAMES_ALL;
    const isOfOthers = NAMES_OTHERS.test(clause) || (isOfAll && ofAll.test(clause));
    if (last && isOfAll && !isOfOthers) parts[parts.length - 1] = { ...last, facts: [...last.facts, ...own] };
    else if (own.length > 0 || isOfOthers) parts.push({ facts: own, named, isOfOthers });
  }
  return parts;
}

/** What a part says of its lines; null where nobody can tell. */
export function readPart({ facts, named }: Pick<Part, 'facts' | 'named'>, words: string) {
  const others = facts.filter((fact) => !mayName(fact, named));
  // "Parking tu ndio imelipwa", where it is: it stays so.
  const staysSo = changesOfEach(others, words, named)?.every((each) => each.changes.length === 0);
  const changes = others.length === 0 || staysSo ? [] : changesOf(others, words, named);
  // Of one that was paid, nobody has said from where: it waits until somebody does.
  const isPaid = !changes && others.every(({ is }) => is === 'paid');
  const asked = isPaid ? named.map(({ line }) => `mstari ${line} imelipwa`) : [];
  const isClear = named.length > 0 && (changes !== null || isPaid);
  return isClear ? { named, orders: (changes ?? []).flatMap(ordersFor), asked } : null;
}

/**
 * "Zote petty cash Dar, kasoro ya Kassim: yake ni petty cash Tunduma": what is said of some lines, and of all the others; null
 * where a sentence doesn't sort them so.
 */
export function othersTold(told: Told, words: string, open: ExpenseImportSession): readonly string[] | null {
  const lines = linesOf(told.facts, open);
  const rest = told.rest.replace(JOINS, (joining) => TAKEN.repeat(joining.length));
  if (lines.length < 2 || restMatters({ ...told, rest }, false)) return null;
  const parts = partsOf(told.facts, words, lines);
  const [ofOthers, another] = parts.filter(({ isOfOthers }) => isOfOthers);
  if (!ofOthers || another) return null;
  if (ofOthers.facts.some((fact) => fact.is === 'cost' && !mayName(fact, lines) && !givesKind(fact, words)))
    return null;
  // "The agent's list. All paid from …": what is only named before that is none of the others.
  const [first] = parts;
  const isOnlyNamed = first !== ofOthers && first?.facts.every((fact) => mayName(fact, first.named));
  if (isOnlyNamed && !NAMES_OTHERS.test(words) && !word(EXCEPT).test(words)) return null;
  const some = parts.filter((part) => part !== ofOthers).map((part) => readPart(part, words));
  const named = some.flatMap((part) => part?.named ?? []);
  const left = readPart({ ...ofOthers, named: ofOthers.named.filter((line) => !named.includes(line)) }, words);
  if (some.includes(null) || !left || left.orders.length === 0) return null;
  // Who has paid all of them, or that all go, is read as said of the file.
  if (some.length === 0 && left.orders.every((order) => OF_PAYMENT.test(order) || order.endsWith(' ruka'))) return null;
  return [...some.flatMap((part) => part?.orders ?? []), ...left.orders, ...some.flatMap((part) => part?.asked ?? [])];
}

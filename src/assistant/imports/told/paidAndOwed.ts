import type { Fact, Told } from '../../uploads/told/fact';
import type { ExpenseImportSession } from '../importTypes';
import { type Lines, mayName, thoseThatSay } from './line';
import { linesOf } from './linesTold';
import { NAMES_OTHERS, namesIn, readPart } from './othersTold';

/** "Parking alilipa dereva mwenyewe": it wasn't the company. */
const BY_OTHERS = /(?<!\p{L})(?:(?:ma)?dereva|drivers?|m?wenyewe|\p{L}*sel(?:f|ves))(?!\p{L})/iu;
/** From the shortest clauses to the whole. */
const BREAKS = [/[,;.]\s+/g, /[;.]\s+/g, /$/g];
/** "Toll ni parking" says what a line is. */
const SAYS_WHAT = /(?<!\p{L})(?:ni|iwe|si|siyo|sio|is|are|was|not)(?!\p{L})/iu;

const isOfPayment = (fact: Fact) =>
  !fact.isDenied &&
  (fact.is === 'paid' || fact.is === 'owed' || (fact.is === 'party' && fact.named.account !== undefined));

/** Lines, and what is said of their payment: either may come first. */
interface Part {
  readonly names: readonly Fact[];
  readonly payment: readonly Fact[];
}

/** "Tubes, toll: paid", "paid: tubes, toll", "toll imelipwa na parking bado": names and payments take turns. */
function partsOf(facts: readonly Fact[]): readonly Part[] {
  const runs: Fact[][] = [];
  for (const fact of facts) {
    const last = runs.at(-1);
    if (last?.[0] && isOfPayment(last[0]) === isOfPayment(fact)) last.push(fact);
    else runs.push([fact]);
  }
  return runs.flatMap((run, at) => {
    const next = runs[at + 1] ?? [];
    if (at % 2 === 1) return [];
    return run.some(isOfPayment) ? { names: next, payment: run } : { names: run, payment: next };
  });
}

const isWhole = ({ names, payment }: Part) => names.length > 0 && payment.length > 0;

/** The parts of the shortest clauses that each say something whole. */
function partsIn(facts: readonly Fact[], words: string): readonly Part[] {
  for (const breaks of BREAKS) {
    const ends = [...words.matchAll(breaks)].map(({ index }) => index).concat(words.length);
    const clauses = ends.map((to, at) => facts.filter((fact) => fact.from < to && fact.from >= (ends[at - 1] ?? 0)));
    const parts = clauses.filter(({ length }) => length > 0).map(partsOf);
    if (parts.every((each) => each.every(isWhole))) return parts.flat();
  }
  return [];
}

/** "Toll, parking Mbeya" names two lines, and "parking 20,000" one. */
function linesNamed(names: readonly Fact[], words: string, lines: Lines): Lines {
  const isCorrected = names.some(({ from }, at) => at > 0 && SAYS_WHAT.test(words.slice(names[at - 1]?.to, from)));
  if (isCorrected || !names.every((fact) => mayName(fact, lines))) return [];
  if (new Set(names.map(({ is }) => is)).size > 1) return namesIn(names, '', lines);
  const named = names.flatMap((fact, at) => {
    const fitting = lines.filter((line) => mayName(fact, [line]));
    const [only, another] = thoseThatSay(words.slice(fact.from, names[at + 1]?.from), fitting);
    return only && !another ? [only] : fitting;
  });
  return lines.filter((line) => named.includes(line));
}

/** "Tubes, toll: paid. Repair: not yet", "toll, parking: petty cash Dar": of each line what is said of it, and of no other. */
export function paidAndOwed(
  { facts, rest }: Told,
  words: string,
  open: ExpenseImportSession,
): readonly string[] | null {
  const lines = linesOf(facts, open);
  const parts = partsIn(facts, words);
  if (parts.length === 0 || BY_OTHERS.test(rest) || NAMES_OTHERS.test(words)) return null;
  const told = parts.flatMap(({ names, payment }, at) => {
    const end = parts[at + 1]?.names[0]?.from;
    const named = linesNamed(names, words.slice(0, end), lines);
    return readPart({ facts: payment, named }, words) ?? [];
  });
  const named = told.flatMap((part) => part.named);
  const isClear = told.length === parts.length && new Set(named).size === named.length;
  // What holds for one line, or for all, is read elsewhere.
  if (!isClear || named.length < 2 || (parts.length === 1 && named.length === lines.length)) return null;
  return [...told.flatMap(({ orders }) => orders), ...told.flatMap(({ asked }) => asked)];
}

import { currenciesIn } from '@/core/money/namedCurrency';
import type { CostKind } from '@/records/expenses/costKind';

import type { Fact, Place, Told } from '../../uploads/told/fact';
import { TAKEN } from '../../uploads/told/factsIn';
import { restMatters } from '../../uploads/told/restMatters';
import type { ExpenseImportRow, ExpenseImportSession } from '../importTypes';
import { type Lines, mayName, thoseThatSay } from './line';
import { linesOf } from './linesTold';
import { NAMES_OTHERS, namesIn } from './othersTold';
import { kindOfLine, onlyRecord } from './partsOfLine';

/** Where money came from, as commands say it: an account, what lies with each supplier, or nowhere yet. */
interface Source extends Place {
  readonly order: string;
}

const OWN_FUNDS = 'malipo kutoka salio letu';

function sourceOf(fact: Fact): Source | null {
  const { from, to } = fact;
  if (fact.isDenied) return null;
  if (fact.is === 'funds') return { order: OWN_FUNDS, from, to };
  if (fact.is === 'owed') return { order: 'malipo ni deni', from, to };
  const account = fact.is === 'party' && fact.named.account ? onlyRecord([fact.named.account.records]) : null;
  return account && { order: `malipo ${account.label}`, from, to };
}

const word = (list: string) => new RegExp(String.raw`(?<!\p{L})(?:${list})(?!\p{L})`, 'iu');
const SUPPLIERS = word('suppliers?|vendors?|sellers?|(?:wa|m)sambazaji|(?:wa|m)?uzaji');
const LACKING = word(String.raw`without|no(?=\s+\p{L})|bila|(?:zi|wa|a|i)si(?:zo|o|ye|yo)(?: na)?|ha(?:zi|wa|i)na`);

/** Who did the work stands for what he was paid for: "mafundi bado tunadaiwa", "madereva walilipwa cash". */
const DOERS: readonly (readonly [who: RegExp, kinds: readonly (CostKind | null)[]])[] = [
  [word('(?:ma)?fundi|mechanics?|ma?gereji|garages?|workshops?'), ['repair', 'spares', 'tyres', 'oil']],
  [word('(?:ma)?dereva|drivers?'), ['allowance']],
  [word('sheli|vituo|kituo|(?:fuel |petrol )?stations?|pumps?'), ['fuel']],
  [word('(?:ma)?wakala|agents?'), ['border']],
  [word('(?:ma)?duka(?:ni)?|shops?'), ['spares', 'tyres', 'oil']],
  [word('walinzi|(?:wa)?askari|guards?|escorts?'), ['escort']],
];

function ofDoers({ words }: Group, lines: Lines): Lines {
  const kinds = DOERS.flatMap(([who, those]) => (who.test(words) ? those : []));
  return lines.filter(({ row }) => kinds.includes(kindOfLine(row)));
}

/** "Harbo dollars kwa dola, petty cash Tunduma kwa shilingi" */
function inMoney({ words }: Group, lines: Lines): Lines {
  const [money, another] = currenciesIn(words);
  const moneyOf = ({ dollars, file }: ExpenseImportRow) => (dollars ? 'USD' : (file.currency ?? 'TZS'));
  return money && !another ? lines.filter(({ row }) => moneyOf(row) === money) : [];
}

/** What is said with one source. */
interface Group {
  readonly facts: readonly Fact[];
  readonly words: string;
}

/** "The other two" */
const isCount = (fact: Fact, lines: Lines) => fact.is === 'figure' && !fact.measure && fact.value <= lines.length;

/** "Za suppliers", "the ones without" */
function ofSuppliers({ words }: Group, said: string, lines: Lines): Lines | null {
  const isLacking = SUPPLIERS.test(said) && LACKING.test(words);
  return isLacking || SUPPLIERS.test(words) ? lines.filter(({ row }) => Boolean(row.supplierId) !== isLacking) : null;
}

/** The lines that are named with a source; null where that isn't clear. */
function linesIn(group: Group, said: string, lines: Lines): Lines | 'others' | null {
  const names = group.facts.filter((fact) => fact.is !== 'paid' && !isCount(fact, lines));
  if (names.some((fact) => fact.isDenied || !mayName(fact, lines))) return null;
  const named = ofSuppliers(group, said, lines) ?? (names.length > 0 ? namesIn(names, group.words, lines) : []);
  // "Parking Mbeya", of several that are parking
  const [only, another] = names.length === 1 ? thoseThatSay(group.words, named) : [];
  if (named.length > 0) return only && !another ? [only] : named;
  const done = [ofDoers, inMoney].map((those) => those(group, lines)).find(({ length }) => length > 0);
  if (names.length === 0 && done) return done;
  return NAMES_OTHERS.test(group.words) ? 'others' : null;
}

type Ends = readonly [from: number | undefined, to: number | undefined];

/** Where the words that belong to each source may stand: in its own clause, before it, or behind it. */
function placesOf(sources: readonly Source[], words: string): readonly (readonly Ends[])[] {
  const breaks = sources.slice(1).map(({ from }, at) => {
    const begin = sources[at]?.to ?? 0;
    const [only, another] = [...words.slice(begin, from).matchAll(/[,;.]\s/g)].map(({ index }) => begin + index + 1);
    return another === undefined ? only : undefined;
  });
  const ofClause = breaks.includes(undefined) ? [] : [sources.map((_, at): Ends => [breaks[at - 1], breaks[at]])];
  return [
    ...ofClause,
    sources.map((_, at) => [sources[at - 1]?.to, sources[at]?.from]),
    sources.map((_, at) => [sources[at]?.to, sources[at + 1]?.from]),
  ];
}

/** What each group has paid; null where one names no lines, or a line has two. */
function linesPaid(groups: readonly Group[], words: string, lines: Lines): readonly Lines[] | null {
  const named = groups.map((group) => linesIn(group, words, lines));
  const known = named.flatMap((each) => (each === 'others' ? [] : (each ?? [])));
  const others = lines.filter((line) => !known.includes(line));
  const isTwice = new Set(known).size < known.length || named.filter((each) => each === 'others').length > 1;
  const paid = named.map((each) => (each === 'others' ? others : (each ?? [])));
  const areCounted = groups.every(({ facts }, at) =>
    facts.every((fact) => !isCount(fact, lines) || (fact.is === 'figure' && fact.value === paid[at]?.length)),
  );
  return isTwice || !areCounted || paid.some(({ length }) => length === 0) ? null : paid;
}

/**
 * "Suppliers are paid from what we have with them, the other two from petty cash Dar": each of several sources has paid the
 * lines that are named with it. Null where that isn't clear of all of them.
 */
export function groupsPaid(told: Told, words: string, open: ExpenseImportSession): readonly string[] | null {
  const lines = linesOf(told.facts, open);
  const sources = told.facts.flatMap((fact) => sourceOf(fact) ?? []);
  const rest = told.rest.replace(new RegExp(LACKING, 'giu'), (text) => TAKEN.repeat(text.length));
  if (new Set(sources.map(({ order }) => order)).size < 2 || restMatters({ ...told, rest }, false)) return null;
  // "Naomba ziingie", where none was left out, wants them booked.
  const isOrder = ({ is }: Fact) => is === 'back' && open.rows.every((row) => !row.isSkipped);
  const besides = told.facts.filter((fact) => !isOrder(fact) && sources.every((source) => source.from !== fact.from));
  // "Petty cash Tunduma" names no parking at Tunduma.
  const unpaid = sources.reduce(
    (left, { from, to }) => left.slice(0, from) + TAKEN.repeat(to - from) + left.slice(to),
    words,
  );
  for (const places of placesOf(sources, words)) {
    const groups = places.map(([from = 0, to = words.length]) => ({
      facts: besides.filter((fact) => fact.from >= from && fact.to <= to),
      words: unpaid.slice(from, to),
    }));
    const paid = linesPaid(groups, words, lines);
    if (paid) {
      return sources.flatMap(({ order }, at) => (paid[at] ?? []).map(({ line }) => `mstari ${line} ${order}`));
    }
  }
  return null;
}

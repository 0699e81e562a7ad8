import { levenshtein } from '@/records/matching/editDistance';

import { anywhere } from '../language/phrases';
import { tellsIncome } from '../reading/moneyVerbs';
import { isOrdinaryWord } from '../reading/ordinaryWords';
import { endOfPurpose, readNote } from '../reading/readNote';
import { platesIn } from '../reading/readReplyPlate';
import { verbForms } from '../reading/verbStems';
import { namePlacesIn } from '../reading/wordAccount';
import type { Turn } from '../turn/turn';
import { knownNames, PARTY_SORTS, type PartyNames, partyNames } from './knownNames';
import type { MoneyConversation } from './moneyConversation';
import { goesIntoAccount } from './namedParties';
import type { ReadOrder } from './talk/orderReader';

export interface MoneyStage {
  readonly name: string;
  readonly conversation: MoneyConversation<unknown>;
}

/** A message that may order money, in the words that it means. */
export interface MoneyOrder {
  readonly turn: Turn;
  /** Its words without a note. */
  readonly rest: string;
  readonly names: PartyNames;
  /** It tells how much. */
  readonly isWhole: boolean;
}

/** What a kind of money makes of an order. */
export interface OrderOfKind extends MoneyStage {
  readonly order: ReadOrder;
}

/** As many faults has an order that is understood, and not complete. */
export const ONLY_LACKING = 2;

const PAYS_FOR = new RegExp(`^(${verbForms('lip-, p-, pay, paid, give, gave')}\\s+)(\\p{L}+)`, 'iu');

/** Two names are enough to start a transfer; with one of these words, a kind of money is called by its name. */
const CALLS_KIND = anywhere(
  'personal, monthly, indirect, expense, expenses, revenue, matumizi, mapato, gharama, transfer, withdraw, withdrawal, topup, ' +
    'top up, balance, salio, invoice, ankara, malipo, payment',
);

/** "Lipa weighbridge ya T 103 DQC kutoka NMB" pays what is owed for it, before it is any money taken out. */
function workFirst(stages: readonly MoneyStage[]): readonly MoneyStage[] {
  return stages.toSorted((a, b) => Number(b.conversation.paysWork) - Number(a.conversation.paysWork));
}

/** "Internet ya ofisi" is nobody's name, not even a misspelt one. */
async function namesNobody(words: string, turn: Turn): Promise<boolean> {
  const names = await partyNames(turn);
  const known = PARTY_SORTS.flatMap((sort) => [...names[sort]]).flatMap((name) => name.split(' '));
  const said = words.toLowerCase().match(/\p{L}{4,}/gu) ?? [];
  const isLike = (word: string) =>
    known.some((each) => each.length > 3 && levenshtein(word, each, 2) <= (word.length > 6 ? 2 : 1));
  return said.length > 0 && !said.some(isLike) && platesIn(words).length === 0 && !/\d/.test(words);
}

/** "Lipa fundi 100000": he is paid for his work, and no company that has the word in its name. */
async function withWorkNoted(turn: Turn): Promise<string> {
  const { words } = turn;
  const { note, rest } = readNote(words);
  const [, paying = '', work = ''] = PAYS_FOR.exec(rest) ?? [];
  if (note !== null || !work) return words;
  const from = paying.length;
  if (namePlacesIn(rest, await knownNames(turn)).some((place) => place.from === from)) return words;
  const end = endOfPurpose(rest, from);
  if (!isOrdinaryWord(work) && !(await namesNobody(rest.slice(from, end), turn))) return words;
  const { supplier, owner } = await partyNames(turn);
  const isPaidByOthers = [supplier, owner].some((names) => namePlacesIn(rest, names).length > 0);
  const verb = isPaidByOthers ? paying : 'withdraw ';
  return `${verb}${rest.slice(end)} maelezo ${rest.slice(from, end).trim()}`;
}

/** Those kinds of money that an order may be by whom it names. */
async function readByNames({ turn, names }: MoneyOrder, stages: readonly MoneyStage[], started: readonly MoneyStage[]) {
  const called = CALLS_KIND.test(turn.words) ? started : [];
  const found: OrderOfKind[] = [];
  for (const stage of workFirst(stages)) {
    const isStarted = called.some(({ name }) => name === stage.name);
    const meant = stage.conversation.asNamedOrder(turn.words.replace(/\btop[ -]up\b/i, 'topup'), names, isStarted);
    // The phrase of another kind is no note.
    if (!meant || (called.length > 0 && !isStarted && readNote(meant).note !== null)) continue;
    const order = await stage.conversation.readOrder({ ...turn, words: meant, text: meant });
    // "Service contract ya T 457 DRK, Iringa Garage" is a cost of the truck, whoever is paid for it.
    if (stage.conversation.paysWork) return [{ ...stage, order }];
    found.push({ ...stage, order });
  }
  return found;
}

/** Those that its verb allows, until one takes every word of it. */
async function readByVerb(
  { turn, rest, names }: MoneyOrder,
  stages: readonly MoneyStage[],
): Promise<{ readonly exact?: OrderOfKind; readonly others: readonly OrderOfKind[] }> {
  const noted = await withWorkNoted(turn);
  // "Agnes Maro amelipa 500000" pays nothing to her.
  const isIncome = tellsIncome(rest) || goesIntoAccount(rest, names);
  const allowed = isIncome ? stages.filter(({ conversation }) => conversation.takesIn) : stages;
  const others: OrderOfKind[] = [];
  for (const stage of workFirst(allowed)) {
    const { conversation } = stage;
    for (const { words, hasVerb } of conversation.asOrders(conversation.paysWork ? turn.words : noted)) {
      const order = await conversation.readOrder({ ...turn, words, text: words });
      const isExact = !order.isWhole || (await order.isExact());
      if (order.isInBooks || (order.isWhole && isExact)) return { exact: { ...stage, order }, others };
      if ((hasVerb || order.isWhole) && (isExact || !order.namesSeveral)) others.push({ ...stage, order });
    }
  }
  return { others };
}

/** The kind of money that an order is, or else those that its verb allows. */
export async function kindOfOrder(
  asked: MoneyOrder,
  stages: readonly MoneyStage[],
): Promise<{ readonly meant?: OrderOfKind; readonly possible: readonly OrderOfKind[] }> {
  const { turn } = asked;
  const started = stages.filter(({ conversation }) => conversation.starts(turn));
  const begun = await Promise.all(
    started.map(async (stage) => ({ ...stage, order: await stage.conversation.readOrder(turn) })),
  );
  const byNames = await readByNames(asked, stages, started);
  const [named, another] = byNames.filter(({ order }) => order.isWhole || order.isUnderstood);
  const only = another ? undefined : named;
  if (begun.length > 0) {
    // Taken apart by the names of the records, the same order has the cleaner note.
    const isSameKind = only?.order.isWhole === true && begun.some(({ name }) => name === only.name);
    const sure = isSameKind ? only : [...begun, ...(only ? [only] : [])].find(({ order }) => order.isWhole);
    const understood = sure ?? begun.find(({ order }) => order.isUnderstood);
    if (understood) return { meant: understood, possible: [] };
  }
  const { exact, others } = await readByVerb(asked, stages);
  const isOfTruck = only?.conversation.paysWork === true;
  const whole = (isOfTruck ? only : exact) ?? only ?? others.find(({ order }) => order.isWhole);
  // What is wrong with a cost of a truck is told, wherever else it might be booked.
  const lacking = byNames.find(({ order, conversation }) => conversation.paysWork || order.faults <= ONLY_LACKING);
  return { meant: whole ?? begun[0] ?? lacking, possible: others };
}

/*
 * Takes one understood request through the gates of role and money before it is carried out. A
 * role refusal comes first; then whoever may not hear of money gets either a narrower question
 * about customers or invoices, which goes through both gates again, or the fixed refusal. What
 * passes is written into the conversation memory before it runs, so that a later short question
 * can be joined to it. The result is then supplemented from the turn as it came in.
 */
import { withUnknownTrucks } from '@/assistant/requests/answer-checks/unknownTrucks';
import { isPlace } from '@/assistant/requests/reader/placeRoles';
import { pickedFrom } from '@/assistant/requests/rows-shown/restOfList';
import { withWorthInShillings } from '@/assistant/requests/rows-shown/worthInShillings';
import { fewBefore } from '@/assistant/requests/several-questions/severalAnswers';
import { earlierTurns } from '@/assistant/requests/spoken-of/namedLast';
import { roleAllowsAction } from '../actions/roleGate';
import {
  aboutAsker,
  hearsOfMoney,
  isAboutMoney,
  isKeptMoney,
  ONLY_BOOKS,
  refusalFor,
} from '../answers/records/whoMayHear';
import type { AskedBefore } from '../turn/conversationMemory';
import { noteInTrail } from '../turn/finishTurn';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { confirmOrRun } from './answerRequest';
import type { AssistantAction } from './assistantAction';
import { NO_SUBJECT, toRemember, withItsNoun } from './followUp';
import type { Meaning } from './meanings';
import type { ReadRequest } from './readRequest';

/** Costs and payments are told by them, but tyres are also fitted, and trucks come in. */
const OF_GOODS: readonly Meaning[] = [
  ...(['received', 'took', 'wentOut', 'made', 'diesel', 'tyres', 'spares', 'repair', 'escort', 'parking'] as const),
  ...([
    'trucks',
    'trailers',
    'trips',
    'drivers',
    'staff',
    'where',
    'when',
    'last',
    'howLong',
    'waiting',
    'or',
  ] as const),
];

/** Whoever isn't told of money, and speaks of none, meant something else: nothing to refuse. */
export function onlyGuessesMoney(action: AssistantAction, read: ReadRequest, { options }: Turn): boolean {
  // With nothing left after the filter, `every` below is true, so a request that names no subject
  // counts as one of goods.
  const subject = [...read.says].filter((said) => !NO_SUBJECT.includes(said));
  const isOfGoods = subject.every((said) => OF_GOODS.includes(said)) && !read.says.has('amount');
  // One reading that is no place is enough: a name that may be a town or a customer makes this
  // true. Without names and numbers it is false.
  const isOfParty =
    read.numbers.length > 0 || !read.names.every(({ meant }) => meant.every(({ kind }) => isPlace(kind)));
  return isOfGoods && !isOfParty && !read.currency && !read.limit && isKeptMoney(action, options);
}

/** Whoever may see invoices, but not all the money, hears what of them is open: that of one customer, or of all. */
function openInvoices(action: AssistantAction, { names, says }: ReadRequest, options: Turn['options']) {
  if (!('topic' in action) || refusalFor('invoices', options) !== null) return null;
  // Readings are counted, not names: a single name that fits two customers gives two entries, and
  // is then not of one.
  const customers = names.flatMap(({ meant }) => meant.filter(({ kind }) => kind === 'customer'));
  const isOfOne = action.topic === 'customer' && customers.length === 1;
  // "Mshumaa wapo kwenye system?" asks for no invoices.
  if (isOfOne && says.size === 0 && refusalFor('customers', options) === null)
    return { kind: 'tell_records', about: 'customers', says: ['which'], names: customers } as const;
  // An `owed_to_us` request without a customer passes an empty list, which stands for all. A
  // `customer` request with two readings ends in null, and so in the refusal.
  return isOfOne || action.topic === 'owed_to_us'
    ? ({ kind: 'tell_records', about: 'invoices', says: ['unpaid'], names: customers } as const)
    : null;
}

/** "Deni la Nyota", and then "deni la Baobab": the same was asked of each. */
function isSameOfAnother(now: AskedBefore, before: AskedBefore): boolean {
  const [one, other] = [now, before].map(({ names, plates }) => [...names.map(({ name }) => name), ...plates]);
  const areOneEach = one?.length === 1 && other?.length === 1 && one[0] !== other[0];
  // "Petty cash Dar ina ngapi?", and then "Tunduma?": what lies there, and how much, goes without saying.
  const [says, saidBefore] = [now, before].map((each) =>
    each.says.filter((said) => said !== 'balance' && !NO_SUBJECT.some((asks) => asks === said)),
  );
  // Equal length and inclusion ignore the order. Two bare names leave both lists empty, which also
  // counts as the same question.
  return (
    areOneEach && says?.length === saidBefore?.length && says?.every((said) => saidBefore?.includes(said)) === true
  );
}

export async function run(
  asked: AssistantAction,
  turn: Turn,
  read: ReadRequest,
  isCompleted: boolean,
): Promise<AssistantTurnResult> {
  const { words, session, options } = turn;
  const action = aboutAsker(asked, options);
  const { allowed, reason = 'Huna ruhusa ya amri hii.' } = roleAllowsAction(options.userContext, action);
  if (!allowed) return { message: reason, session: noteInTrail(session, words, action.kind, 'denied', options) };
  if (isAboutMoney(action) && !hearsOfMoney(options)) {
    const debt = openInvoices(action, read, options);
    // The replacement has a new kind, so its role must be checked too. It carries no `topic`,
    // without which `openInvoices` gives null instead of replacing it again.
    if (debt) return run(debt, turn, read, isCompleted);
    const kind = 'topic' in action ? `ceo_${action.topic}` : action.kind;
    return { message: ONLY_BOOKS, session: noteInTrail(session, words, kind, 'denied', options) };
  }
  const { lastAsked } = session.conversationMemory;
  const now = withItsNoun(
    toRemember(read, 'names' in action ? action.names : []),
    'about' in action ? action.about : '',
  );
  const goesOn = lastAsked !== undefined && (isCompleted || isSameOfAnother(now, lastAsked));
  // The previous question is kept inside the new one, with its own predecessors passed through
  // `fewBefore` and its `beside` dropped.
  const after = goesOn ? { ...lastAsked, after: fewBefore(lastAsked.after), beside: undefined } : undefined;
  const conversationMemory = {
    ...session.conversationMemory,
    lastAsked: { ...now, after, earlier: earlierTurns(lastAsked), pickedFrom: pickedFrom(now, lastAsked) },
  };
  // `holdsFiles` is set on this copy alone; the steps after the run get the original turn, without
  // it and without the new memory.
  const asking = { ...turn, session: { ...session, conversationMemory }, options: { ...options, holdsFiles: true } };
  const result = await confirmOrRun(action, asking, isCompleted);
  return withUnknownTrucks(await withWorthInShillings(result, turn), read, turn);
}

import { hasQuestionWord } from '../../language/questionTests';
import { withWholePlates } from '../../lists/wholePlates';
import { readRecordNames } from '../../money/order-frame/recordNames';
import { readOpening } from '../../reading/readAnswer';
import type { Turn } from '../../turn/turn';
import { factsIn } from '../../uploads/told/factsIn';
import { restMatters } from '../../uploads/told/restMatters';
import { withCurrencySaid } from '../currencySaid';
import { clausesWithRates, rateFor } from '../dollarLines';
import { type ExpenseImportSession, lineAt } from '../importTypes';
import { othersLeftOut } from '../othersTrucks';
import { OF_DAY, POST_ALL } from '../saidOfFile';
import { ordersOther, withOwnFund, withoutWhereaboutsOf, withTrucksOfList } from './told';
import { wholeListTold } from './wholeListTold';

type Open = ExpenseImportSession;

interface OfWholeList {
  /** In the money that was told. */
  readonly open: Open;
  readonly orders: readonly string[];
}

/** "Itoke hapo", "take it from there" */
const FROM_THERE =
  /(?<=(?<!\p{L})(?:(?:i|zi|ya|tu|ni)?(?:li|me)?(?:to[aek]a?|toke|lip(?:a|we|wa)|kat(?:a|we|wa)|tumia)|take|paid|pay|charge|from|kutoka|toka|kwenye)\s+(?:(?:it|them|all|zote|yote|from|out of|kutoka|kwenye|na)\s+)*)(?:hapo|humo|there)(?!\p{L})/iu;

/** Where an account was spoken of last, "there" is that one. */
function withAccountPointedAt(words: string, { spokenOf }: Turn['session']): string {
  const last = spokenOf.find(({ sort }) => sort === 'account' || sort === 'supplier');
  return last?.sort === 'account' && last.name ? words.replace(FROM_THERE, last.name) : words;
}

/** What is told of the list besides its money; null where any of it may be about single lines. */
async function ordersBeside(typed: string, turn: Turn, open: Open): Promise<readonly string[] | null> {
  const words = await withWholePlates(withTrucksOfList(typed, open), turn.options.token);
  const records = withOwnFund(await readRecordNames({ ...turn, words }), words, open);
  const lines = open.rows.map((_, at) => lineAt(open.rows, at));
  const { facts, rest } = factsIn(words, records, lines);
  const told = { facts: withoutWhereaboutsOf(facts, words, open), rest };
  return restMatters(told, true) ? null : wholeListTold(told, words, open);
}

/**
 * "Matumizi ya T 402 DAB Zambia, ni kwacha, piga rate 110. Imetoka petty cash Tunduma": whoever hands over a list tells in one
 * breath whose truck it is, what it was for, in which money and from which account. Each fact holds for all lines that say
 * nothing else. Null where a message asks, orders or names anything besides.
 */
export async function toldOfWholeList(turn: Turn, open: Open): Promise<OfWholeList | null> {
  const words = withAccountPointedAt(turn.words, turn.session);
  const isAsked = open.heldEdit ?? open.heldWords ?? (open.oneByOneMode || undefined);
  if (isAsked !== undefined || open.rows.length < 2 || ordersOther(words)) return null;
  if (words.includes('?') || hasQuestionWord(words) || readOpening(words).says) return null;
  const money = withCurrencySaid(open, words);
  const clauses = clausesWithRates(money.rest);
  const rates = clauses.filter((clause) => rateFor(clause, money.open) !== null);
  const leftOut = clauses.flatMap((clause) => othersLeftOut(clause, money.open) ?? []);
  const others = clauses.filter((clause) => !rates.includes(clause) && !othersLeftOut(clause, money.open));
  const rest = others.length < clauses.length ? others.join(', ') : money.rest;
  const beside = rest ? await ordersBeside(rest, turn, money.open) : [];
  const orders = [...leftOut, ...rates, ...(beside ?? []).filter((order) => order !== POST_ALL)];
  // "Matumizi ya leo" may as well ask for them.
  const isTold = money.open !== open || orders.some((order) => !order.startsWith(OF_DAY));
  return beside && isTold ? { open: money.open, orders: orders.length > 0 ? orders : [POST_ALL] } : null;
}

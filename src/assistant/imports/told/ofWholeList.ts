import { withCurrencySaid, withMoneyOfRate } from '@/assistant/imports/amounts/currencySaid';
import { clausesWithRates, rateFor } from '@/assistant/imports/amounts/exchangedLines';
import { officeSaid } from '@/assistant/imports/cost-kinds/officeCosts';
import { creditorAnswered } from '@/assistant/imports/line-orders/shortAnswers';
import { withAccountPointedAt } from '@/assistant/imports/payers/accountPointedAt';
import { withTillOfEach, withTillOfPlace } from '@/assistant/imports/payers/tillOfTown';
import { OF_DAY, PAID_BY, POST_ALL } from '@/assistant/imports/whole-file/saidOfFile';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { isAboutRate } from '@/core/money/aboutWorth';
import { hasQuestionWord } from '../../language/questionTests';
import { withWholePlates } from '../../lists/wholePlates';
import { readRecordNames } from '../../money/order-frame/recordNames';
import type { Turn } from '../../turn/turn';
import { factsIn } from '../../uploads/told/factsIn';
import { restMatters } from '../../uploads/told/restMatters';
import { type ExpenseImportSession, lineAt } from '../importTypes';
import { linesLimited, ordersLacking } from './limitSaid';
import { NAMES_OTHERS } from './othersTold';
import { ordersIn, ordersOther, withOwnFund, withoutWhereaboutsOf, withTrucksOfList } from './told';
import { wholeListTold } from './wholeListTold';

type Open = ExpenseImportSession;

interface OfWholeList {
  /** In the money that was told. */
  readonly open: Open;
  readonly orders: readonly string[];
  /** It lets only some lines count, and nobody can tell which. */
  readonly unclear?: string;
  /** What else is told, of single lines perhaps. */
  readonly rest?: string;
}

/**
 * What is told of the list besides its money; null where any of it may be about single lines. Once it is clear that only some of
 * them count, nothing else may be heard past that: what isn't understood is asked about.
 */
async function ordersBeside(
  typed: string,
  turn: Turn,
  open: Open,
  isLimited: boolean,
): Promise<readonly string[] | null> {
  const words = await withWholePlates(withTrucksOfList(typed, open), turn.options.token);
  const records = withOwnFund(await readRecordNames({ ...turn, words }), words, open);
  const lines = open.rows.map((_, at) => lineAt(open.rows, at));
  const { facts, rest } = factsIn(words, records, lines);
  // "Tumelipa parking tu, zingine deni" sorts them: the others count as well.
  if (NAMES_OTHERS.test(words) && facts.some(({ is }) => is === 'owed')) return null;
  const told = { facts: withoutWhereaboutsOf(facts, words, open), rest };
  const isClear = !restMatters(told, true);
  const ofWhole = isClear ? wholeListTold(told, words, open) : null;
  if (ofWhole || !isLimited) return ofWhole;
  return isClear && told.facts.length === 0 ? [] : (ordersIn(words, records, open) ?? [typed]);
}

const RATE_BEHIND =
  /(?<=\p{L})\s+(?:kwa|at|@)\s*(?:(?:a\s+|the\s+)?rate\s+(?:(?:ya|of)\s+)?)?(\d[\d,]*(?:\.\d+)?)(?=\s*(?:$|[,;.]\s))/giu;

/** "From HARBO dollars at 2600", of a list in dollars: the rate as a clause of its own */
const withRateApart = (words: string, open: Open) =>
  words.replace(RATE_BEHIND, (said, figure: string) => {
    const told = rateFor(`rate ${figure}`, open);
    return told && isAboutRate(told.rate, told.currency) ? `, rate ${figure}` : said;
  });

async function readWhole(words: string, turn: Turn, open: Open): Promise<OfWholeList | null> {
  const money = withCurrencySaid(withMoneyOfRate(open, words), words);
  const clauses = clausesWithRates(withRateApart(money.rest, money.open));
  const rates = clauses.filter((clause) => rateFor(clause, money.open) !== null);
  const limits = clauses.map((clause) => linesLimited(clause, money.open));
  const leftOut = limits.flatMap((limit) => (limit === 'unclear' ? [] : (limit ?? [])));
  // Whatever else is clear of it, which lines count is asked.
  const unclear = clauses.find((_, at) => limits[at] === 'unclear');
  // "Za ofisi", "hazina lori"
  const ofOffice = clauses.filter((clause) => officeSaid(clause, money.open).length > 0);
  const settled = [...rates, ...ofOffice, ...clauses.filter(ordersLacking)];
  const others = clauses.filter((clause, at) => !settled.includes(clause) && limits[at] === null);
  const rest = others.length < clauses.length ? others.join(', ') : money.rest;
  const isLimited = limits.some((limit) => limit !== null);
  const beside = rest ? await ordersBeside(rest, turn, money.open, isLimited) : [];
  const areOfOffice = ofOffice.flatMap((clause) => officeSaid(clause, money.open));
  const orders = [...leftOut, ...rates, ...areOfOffice, ...(beside ?? []).filter((order) => order !== POST_ALL)];
  // "Matumizi ya leo" may as well ask for them.
  const isTold = money.open !== open || unclear !== undefined || orders.some((order) => !order.startsWith(OF_DAY));
  return beside && isTold
    ? { open: money.open, orders: orders.length > 0 ? orders : [POST_ALL], ...(unclear && { unclear }) }
    : null;
}

/** "Isipokuwa ya toll", "hiyo ilitoka …" goes on about what stands before it. */
const GOES_ON =
  /^\W*(?:isipokuwa|kasoro|ila|lakini|except|but|only|hiyo|hizo|hii|ile|zile|that|those|it|they|the (?:rest|others?)|(?:ny|z)ingine)(?!\p{L})/iu;

/**
 * "Matumizi ya T 402 DAB Zambia, ni kwacha, piga rate 110. Imetoka petty cash Tunduma": whoever hands over a list tells in one
 * breath whose truck it is, what it was for, in which money and from which account. Each fact holds for all lines that say
 * nothing else, and only what stands behind it may be about single lines. Null where a message asks or orders something else.
 */
export async function toldOfWholeList(turn: Turn, open: Open): Promise<OfWholeList | null> {
  const ofEach = withTillOfEach(turn.words, open);
  if (ofEach)
    return (
      (ofEach.rest && (await readWhole(ofEach.rest, turn, ofEach.open))) || { open: ofEach.open, orders: [POST_ALL] }
    );
  const words = withTillOfPlace(withAccountPointedAt(turn.words, turn.session), open);
  const isAsked = open.heldEdit ?? open.heldWords ?? (open.oneByOneMode || undefined);
  const isOther = ordersOther(words) || creditorAnswered(words, open) !== null;
  if (isAsked !== undefined || open.rows.length < 2 || isOther || readOpening(words).says) return null;
  const sentences = words.split(SENTENCES);
  for (let count = sentences.length; count > 0; count--) {
    const [first, rest] = [sentences.slice(0, count).join('. '), sentences.slice(count).join('. ')];
    if (first.includes('?') || hasQuestionWord(first) || GOES_ON.test(rest)) continue;
    const whole = await readWhole(first, turn, open);
    // Who has paid all of it is heard beside the others, too.
    const isSure = !rest || whole?.orders.some((order) => !order.startsWith(PAID_BY) && order !== POST_ALL);
    if (whole && isSure) return { ...whole, ...(rest && { rest }) };
  }
  return null;
}

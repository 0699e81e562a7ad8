import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { Currency } from '@/core/money/currencyMentions';
import { findNameRanges } from '../../reading/findUnexplainedWords';
import { findContractCostRanges, findFixedCostRanges } from '../../reading/fixedCosts';
import { maskPlaces } from '../../reading/maskNames';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { mentionsIncomingPayment, mentionsTillPurchase } from '../../reading/moneyVerbs';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { findAllInvoiceReferences } from '../../reading/readInvoiceReference';
import { findDateRanges, isWeekday, readReplyDate } from '../../reading/readReplyDate';
import { findPlateRanges } from '../../reading/readReplyPlate';
import { findMonthRanges } from '../monthly-expense/months';
import { adjustPiecesToContext } from './adjustPiecesToContext';
import { type CommandWordMeaning, findCommandWordAt } from './commandWords';
import { mergeRemarkPieces } from './mergeRemarkPieces';
import { findRecordNameRanges, type NamedRecord, type NamedRecordType, type PossibleRecords } from './recordNames';

interface Place {
  readonly from: number;
  readonly to: number;
}

/** What a piece of an order means, according to the company's records and to grammar. */
export type PieceMeaning =
  | { readonly is: 'name'; readonly named: Partial<Record<NamedRecordType, PossibleRecords>>; readonly isCost: boolean }
  | { readonly is: 'amount'; readonly value: number; readonly currency: Currency | null }
  | { readonly is: 'day'; readonly day: string }
  | { readonly is: 'month'; readonly month: number }
  | { readonly is: 'truck'; readonly plate: string }
  /** All trucks of an owner. Several owners if they share a name. */
  | { readonly is: 'fleet'; readonly owners: readonly NamedRecord[]; readonly size?: number }
  /** A truck that doesn't share the cost. */
  | { readonly is: 'leftOut'; readonly plate: string }
  /** Number of an existing invoice. */
  | { readonly is: 'invoice'; readonly number: string }
  /** Number for a new invoice. */
  | { readonly is: 'number'; readonly number: string }
  | { readonly is: 'trip'; readonly number: string }
  /** A regular cost of trucks, such as "bima" (insurance) or "gps". */
  | { readonly is: 'cost' }
  /** A remark: a clause that orders nothing. */
  | { readonly is: 'aside' }
  /** A comma, a new line or another mark between clauses. */
  | { readonly is: 'stop' }
  | CommandWordMeaning;

export type CommandPiece = Place & PieceMeaning;

export interface CommandInPieces {
  readonly words: string;
  readonly pieces: readonly CommandPiece[];
  /** What follows "maelezo" (note). */
  readonly note: string | null;
}

const isApart = (place: Place, others: readonly Place[]) =>
  others.every(({ from, to }) => place.to <= from || to <= place.from);

/** The name "Bima" lies within the cost "bima" (insurance), "Bima Salama Insurance" doesn't. */
const isWithin = (place: Place, { from, to }: Place) => from <= place.from && place.to <= to;

const TRIP = /\b(?:safari|trip|route)\s+(?:(?:ya|no|namba|number)\b\.?\s*)?(\d{3,5}(?:-\d)?)(?![\w-])/gi;

/** Finds amounts, dates, plates and other numbers, which can only mean one thing. */
function factsIn(words: string, isInBooks: (invoice: string) => boolean): readonly CommandPiece[] {
  const trucks = findPlateRanges(words).map(({ plate, ...place }): CommandPiece => ({ ...place, is: 'truck', plate }));
  const invoices = findAllInvoiceReferences(words)
    .filter((number) => /^[a-z]+-?\d/i.test(number))
    .map((number): CommandPiece => {
      const from = words.indexOf(number);
      return { from, to: from + number.length, is: isInBooks(number) ? 'invoice' : 'number', number };
    });
  const trips = [...words.matchAll(TRIP)].map(
    ({ 0: said, 1: number = '', index }): CommandPiece => ({
      from: index,
      to: index + said.length,
      is: 'trip',
      number,
    }),
  );
  const days = findDateRanges(words).map(({ day, ...place }): CommandPiece => ({ ...place, is: 'day', day }));
  const months = findMonthRanges(words).map(({ month, ...place }): CommandPiece => ({ ...place, is: 'month', month }));
  // Amounts in dollars may have cents.
  const money = readMentionedAmounts(words, /\b(?:usd|dola|dollars?)\b/i.test(words) ? 'USD' : 'TZS');
  const clear = money.filter(({ isDoubtful }) => !isDoubtful);
  const amounts = (clear.length > 0 ? clear : money.filter(({ value }) => (value ?? 0) >= 1000).slice(0, 1)).map(
    // It's unclear how much is meant: "-50000", "500000 au 600000" (500000 or 600000).
    ({ from, to, value, currency }): CommandPiece =>
      value === null ? { from, to, is: 'turn' } : { from, to, is: 'amount', value, currency },
  );
  const found: CommandPiece[] = [];
  for (const piece of [...trucks, ...invoices, ...trips, ...days, ...amounts, ...months]) {
    if (isApart(piece, found)) found.push(piece);
  }
  return found;
}

const EACH_WORD = /[\p{L}\d]+(?:[/'’-][\p{L}\d]+)*|[,;:.?!\n()–—]|[->]+|→/gu;
/** "Kodi imelipwa kutoka NMB" (the rent was paid from NMB): the company has paid, unless an invoice is named. */
const IS_PAID = /^(?:i|zi|ya|li)(?:me|li|na)lipwa$/i;
/**
 * In "sherehe ya Jumamosi" (Saturday's party), the day belongs to the purpose. In "withdraw ya Jumamosi", it's the day
 * of the withdrawal.
 */
const JOINED_DAY =
  /(?<!\b(?:withdraw(?:al)?|transfer|top-?up)\s+)\b(?:[ywzl]a|cha|vya|for|of|kila|each|every|next)\s+$/i;
/** Spending, not income: "Frank Ndunguru amelipia bima ya gari lake" (… has paid for his truck's insurance). */
const PAYS_FOR = /lipi[ae]$/i;
const RECEIVES = /^(?:ka|(?:a|wa)(?:me|li))(?:pokea|pata)$/i;
const WE_PAY = /^i(?:me|li)lipa$/i;
const PAID = /^paid$/i;
/** A text with more facts is a pasted table, whose words order nothing. */
const MOST_FACTS = 200;
const STOPS = /^[,;:.?!\n()–—-]$/;

const namesOf = memoizeByObject((records: readonly NamedRecord[]) => ({
  whole: new Set(records.flatMap(({ names }) => names.flatMap((name) => (name[1] ? name.join(' ') : [])))),
  ofPeople: new Set(records.flatMap(({ sort, names }) => (sort === 'owner' || sort === 'driver' ? names.flat() : []))),
}));
/**
 * After these words, "Jumanne" is a man's name, not Tuesday: "kwa Jumanne" (to Jumanne), "fundi Jumanne" (the mechanic
 * Jumanne).
 */
const NAMES_NEXT = /\b(?:kwa|\w{0,6}m(?:p|lip|tumi)[ae]|fundi|dereva|driver)\s+$/i;

/**
 * Finds names that contain a figure or a weekday: "Three Star 3000 Motors", "Jumanne Mrisho" (Jumanne also means
 * Tuesday).
 */
function namesWithFactsIn(words: string, records: readonly NamedRecord[]): readonly Place[] {
  const { whole, ofPeople } = namesOf(records);
  const places = findNameRanges(words, whole);
  const holdsFact = ({ from, to }: Place) => factsIn(words.slice(from, to), () => false).length > 0;
  function isSomebody({ from, to }: Place): boolean {
    const [blank = '', next = ''] = /^\s+(?=(\p{L}+))/u.exec(words.slice(to)) ?? [];
    // In "Ijumaa Agnes Maro" (Friday Agnes Maro), the records know the name without the weekday, so Friday is a date.
    const isKnown = places.some((place) => place.from === to + blank.length);
    const isFirstName = ofPeople.has(next.toLowerCase()) && !isOrdinaryWord(next) && !isKnown;
    // "Kwa Jumanne iliyopita" (for last Tuesday) is a date.
    return isFirstName || (NAMES_NEXT.test(words.slice(0, from)) && !/^ili/i.test(next));
  }
  const weekdays = [...words.matchAll(EACH_WORD)].flatMap(({ 0: word, index: from }) =>
    isWeekday(word) ? { from, to: from + word.length } : [],
  );
  return [...places.filter(holdsFact), ...weekdays.filter(isSomebody)];
}

/**
 * Divides an order into pieces that cover every word. A word that the records have as a name becomes a `name` piece,
 * however common it is. Callers decide whether the name or the word is meant.
 */
export function splitIntoPieces(
  words: string,
  records: readonly NamedRecord[],
  isInBooks: (invoice: string) => boolean,
): readonly CommandPiece[] {
  const called = namesWithFactsIn(words, records);
  const facts = factsIn(maskPlaces(words, called), isInBooks);
  if (facts.length > MOST_FACTS) return facts;
  const isOrderWord = (word: string) => findCommandWordAt(word, 0)?.to === word.length;
  // In "500 dola HARBO", "dola" (dollars) belongs to the amount, not to an account's name.
  const namePlaces = findRecordNameRanges(maskPlaces(words, facts), records, isOrderWord).filter((place) =>
    isApart(place, facts),
  );
  const isPaidByTill = namePlaces.some(({ named }) => named.account);
  const hasSupplier = namePlaces.some(({ named }) => (named.supplier?.doubt ?? 2) < 2);
  const costsThere = [
    ...findFixedCostRanges(words),
    ...(hasSupplier && !isPaidByTill ? findContractCostRanges(words) : []),
  ];
  const names = namePlaces.map(
    (place): CommandPiece => ({ ...place, is: 'name', isCost: costsThere.some((cost) => isWithin(place, cost)) }),
  );
  const costs = costsThere
    .map((place): CommandPiece => ({ ...place, is: 'cost' }))
    .filter((place) => isApart(place, [...facts, ...names]));
  const whole = [...facts, ...names, ...costs];
  const pieces = [...whole];
  const isIncome = mentionsIncomingPayment(words);
  const isBought = mentionsTillPurchase(words);
  const hasSource = names.some((piece) => piece.is === 'name' && (piece.named.account || piece.named.supplier));
  // "Invoice ya Mlima Steel imelipwa" (the invoice of Mlima Steel was paid): the customer has paid.
  const isOfCustomer =
    /\b(?:invoices?|ankara)\b/i.test(words) && names.some((each) => each.is === 'name' && each.named.customer);
  const isPaidOut = !isOfCustomer && facts.every(({ is }) => is !== 'invoice');
  /**
   * "Agnes Maro amepokea kodi ya duka" (… has received the shop's rent) is income, unless an account is named that paid
   * her.
   */
  const isEarned = (text: string) =>
    (isIncome && mentionsIncomingPayment(text) && !(isPaidOut && (IS_PAID.test(text) || PAYS_FOR.test(text)))) ||
    (!hasSource && RECEIVES.test(text));
  /**
   * The name before the verb pays: an account in "Operations imelipa Fundi" (Operations has paid Fundi), a customer in
   * "Tanganyika paid 2.7m".
   */
  const before = (from: number) => names.find(({ to }) => to < from && words.slice(to, from).trim() === '');
  function isPaidBy(sort: 'account' | 'customer', from: number): boolean {
    const payer = before(from);
    return payer?.is === 'name' && payer.named[sort] !== undefined && (sort === 'account' || !payer.named.account);
  }
  /**
   * One supplier gives money to another: "Kibaha wanarudisha 1m kwenye salio la Fundi" (Kibaha return 1m to Fundi's
   * balance).
   */
  function isBetweenSuppliers(from: number): boolean {
    const giver = before(from);
    const isSupplier = (piece: CommandPiece | undefined) =>
      piece?.is === 'name' && (piece.named.supplier?.doubt ?? 2) < 2 && !piece.named.account;
    const others = names.filter((each) => each !== giver);
    return isSupplier(giver) && others.length === 1 && isSupplier(others[0]);
  }
  let end = 0;
  for (const { 0: text, index: from } of words.matchAll(EACH_WORD)) {
    const to = from + text.length;
    if (from < end || !isApart({ from, to }, whole)) continue;
    const next = whole.reduce(
      (nearest, place) => (place.from > from ? Math.min(place.from, nearest) : nearest),
      words.length,
    );
    const known = findCommandWordAt(words.slice(0, next), from);
    const place = { from, to: known?.to ?? to };
    const isOurs = WE_PAY.test(text) && isPaidBy('account', from);
    if (isEarned(text) && isBetweenSuppliers(from)) {
      pieces.push({ ...place, is: 'verb', sense: 'give' });
    } else if ((isEarned(text) && !isOurs) || (PAID.test(text) && isPaidBy('customer', from))) {
      pieces.push({ ...place, is: 'verb', sense: 'earn' });
    } else if (isWeekday(text) && isApart(place, called) && !JOINED_DAY.test(words.slice(0, from))) {
      pieces.push({ from, to, is: 'day', day: readReplyDate(text) ?? '' });
    } else if (isBought && known?.meaning.is === 'verb' && known.meaning.sense === 'put') {
      pieces.push({ ...place, is: 'verb', sense: 'spend' });
    } else if (known) pieces.push({ ...place, ...known.meaning });
    else pieces.push({ from, to, is: STOPS.test(text) ? 'stop' : 'plain' });
    end = pieces.at(-1)?.to ?? end;
  }
  return mergeRemarkPieces(
    words,
    adjustPiecesToContext(
      words,
      pieces.toSorted((a, b) => a.from - b.from),
    ),
  );
}

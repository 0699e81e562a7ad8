import { oncePer } from '@/core/json/oncePer';
import type { Currency } from '@/core/money/namedCurrency';

import { buysFromTill, tellsIncome } from '../../reading/moneyVerbs';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { isOrdinaryWord } from '../../reading/ordinaryWords';
import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { dayPlacesIn, isWeekday, readReplyDate } from '../../reading/readReplyDate';
import { platePlacesIn } from '../../reading/readReplyPlate';
import { contractCostPlacesIn, standingCostPlacesIn } from '../../reading/standingCosts';
import { namePlacesIn } from '../../reading/wordAccount';
import { monthPlacesIn } from '../monthly-expense/months';
import { withAsides } from './asides';
import { besideOthers } from './besideOthers';
import { type OrderWord, orderWordAt } from './orderWords';
import { type Named, type NamedRecord, namePlacesOf, type Sort } from './recordNames';

interface Place {
  readonly from: number;
  readonly to: number;
}

/** What a place of an order says, as far as the records and the grammar know. */
export type Meaning =
  | { readonly is: 'name'; readonly named: Partial<Record<Sort, Named>>; readonly isCost: boolean }
  | { readonly is: 'amount'; readonly value: number; readonly currency: Currency | null }
  | { readonly is: 'day'; readonly day: string }
  | { readonly is: 'month'; readonly month: number }
  | { readonly is: 'truck'; readonly plate: string }
  /** All trucks of somebody; several may be called so. */
  | { readonly is: 'fleet'; readonly owners: readonly NamedRecord[]; readonly size?: number }
  /** One that takes no part in a shared cost. */
  | { readonly is: 'leftOut'; readonly plate: string }
  /** That of an invoice in the books. */
  | { readonly is: 'invoice'; readonly number: string }
  /** That of an invoice to come. */
  | { readonly is: 'number'; readonly number: string }
  | { readonly is: 'trip'; readonly number: string }
  /** What trucks cost again and again: "bima", "gps". */
  | { readonly is: 'cost' }
  /** A clause that orders nothing. */
  | { readonly is: 'aside' }
  /** Of a list or a sentence: a comma, a new line. */
  | { readonly is: 'stop' }
  | OrderWord;

export type Piece = Place & Meaning;

/** An order, taken apart. */
export interface OrderInPieces {
  readonly words: string;
  readonly pieces: readonly Piece[];
  /** "Maelezo …" */
  readonly note: string | null;
}

const isApart = (place: Place, others: readonly Place[]) =>
  others.every(({ from, to }) => place.to <= from || to <= place.from);

/** "Bima", but not "Bima Salama Insurance" */
const isWithin = (place: Place, { from, to }: Place) => from <= place.from && place.to <= to;

const TRIP = /\b(?:safari|trip|route)\s+(?:(?:ya|no|namba|number)\b\.?\s*)?(\d{3,5}(?:-\d)?)(?![\w-])/gi;

/** Figures and numbers, each of which can only be one thing. */
function factsIn(words: string, isInBooks: (invoice: string) => boolean): readonly Piece[] {
  const trucks = platePlacesIn(words).map(({ plate, ...place }): Piece => ({ ...place, is: 'truck', plate }));
  const invoices = invoiceRefsIn(words)
    .filter((number) => /^[a-z]+-?\d/i.test(number))
    .map((number): Piece => {
      const from = words.indexOf(number);
      return { from, to: from + number.length, is: isInBooks(number) ? 'invoice' : 'number', number };
    });
  const trips = [...words.matchAll(TRIP)].map(
    ({ 0: said, 1: number = '', index }): Piece => ({ from: index, to: index + said.length, is: 'trip', number }),
  );
  const days = dayPlacesIn(words).map(({ day, ...place }): Piece => ({ ...place, is: 'day', day }));
  const months = monthPlacesIn(words).map(({ month, ...place }): Piece => ({ ...place, is: 'month', month }));
  // Dollars have cents.
  const money = readNamedAmounts(words, /\b(?:usd|dola|dollars?)\b/i.test(words) ? 'USD' : 'TZS');
  const clear = money.filter(({ isDoubtful }) => !isDoubtful);
  const amounts = (clear.length > 0 ? clear : money.filter(({ value }) => (value ?? 0) >= 1000).slice(0, 1)).map(
    // "-50000", "500000 au 600000": nobody knows how much.
    ({ from, to, value, currency }): Piece =>
      value === null ? { from, to, is: 'turn' } : { from, to, is: 'amount', value, currency },
  );
  const found: Piece[] = [];
  for (const piece of [...trucks, ...invoices, ...trips, ...days, ...amounts, ...months]) {
    if (isApart(piece, found)) found.push(piece);
  }
  return found;
}

const EACH_WORD = /[\p{L}\d]+(?:[/'’-][\p{L}\d]+)*|[,;:.?!\n()–—]|[->]+|→/gu;
/** "Kodi imelipwa kutoka NMB": without an invoice, the company has paid. */
const IS_PAID = /^(?:i|zi|ya|li)(?:me|li|na)lipwa$/i;
/** "Sherehe ya Jumamosi", but "withdraw ya Jumamosi" */
const JOINED_DAY =
  /(?<!\b(?:withdraw(?:al)?|transfer|top-?up)\s+)\b(?:[ywzl]a|cha|vya|for|of|kila|each|every|next)\s+$/i;
/** "Frank Ndunguru amelipia bima ya gari lake" has spent it. */
const PAYS_FOR = /lipi[ae]$/i;
const RECEIVES = /^(?:ka|(?:a|wa)(?:me|li))(?:pokea|pata)$/i;
const WE_PAY = /^i(?:me|li)lipa$/i;
const PAID = /^paid$/i;
/** More figures are those of a pasted table, whose words order nothing. */
const MOST_FACTS = 200;
const STOPS = /^[,;:.?!\n()–—-]$/;

const NOTHING = '\u00a4';
/** A text of the same length that says nothing at some places. */
const withoutPlaces = (words: string, places: readonly Place[]) =>
  places.reduce((rest, { from, to }) => rest.slice(0, from) + NOTHING.repeat(to - from) + rest.slice(to), words);

const namesOf = oncePer((records: readonly NamedRecord[]) => ({
  whole: new Set(records.flatMap(({ names }) => names.flatMap((name) => (name[1] ? name.join(' ') : [])))),
  ofPeople: new Set(records.flatMap(({ sort, names }) => (sort === 'owner' || sort === 'driver' ? names.flat() : []))),
}));
/** "Kwa Jumanne", "nimempa Jumanne", "fundi Jumanne" */
const NAMES_NEXT = /\b(?:kwa|\w{0,6}m(?:p|lip|tumi)[ae]|fundi|dereva|driver)\s+$/i;

/** Names that hold a figure or a weekday: "Three Star 3000 Motors", "kwa Jumanne", "Jumanne Mrisho". */
function namesWithFactsIn(words: string, records: readonly NamedRecord[]): readonly Place[] {
  const { whole, ofPeople } = namesOf(records);
  const places = namePlacesIn(words, whole);
  const holdsFact = ({ from, to }: Place) => factsIn(words.slice(from, to), () => false).length > 0;
  function isSomebody({ from, to }: Place): boolean {
    const [blank = '', next = ''] = /^\s+(?=(\p{L}+))/u.exec(words.slice(to)) ?? [];
    // "Ijumaa Agnes Maro" is a day, and somebody who is known.
    const isKnown = places.some((place) => place.from === to + blank.length);
    const isFirstName = ofPeople.has(next.toLowerCase()) && !isOrdinaryWord(next) && !isKnown;
    // "Kwa Jumanne iliyopita" is a day, too.
    return isFirstName || (NAMES_NEXT.test(words.slice(0, from)) && !/^ili/i.test(next));
  }
  const weekdays = [...words.matchAll(EACH_WORD)].flatMap(({ 0: word, index: from }) =>
    isWeekday(word) ? { from, to: from + word.length } : [],
  );
  return [...places.filter(holdsFact), ...weekdays.filter(isSomebody)];
}

/**
 * An order taken apart once: each word of it is in a piece. What the records call by a name is one, however common its
 * words are; who reads the pieces decides whether the name or the word is meant.
 */
export function piecesOf(
  words: string,
  records: readonly NamedRecord[],
  isInBooks: (invoice: string) => boolean,
): readonly Piece[] {
  const called = namesWithFactsIn(words, records);
  const facts = factsIn(withoutPlaces(words, called), isInBooks);
  if (facts.length > MOST_FACTS) return facts;
  const isOrderWord = (word: string) => orderWordAt(word, 0)?.to === word.length;
  // "500 dola HARBO": what is money names nobody.
  const namePlaces = namePlacesOf(withoutPlaces(words, facts), records, isOrderWord).filter((place) =>
    isApart(place, facts),
  );
  const isPaidByTill = namePlaces.some(({ named }) => named.account);
  const hasSupplier = namePlaces.some(({ named }) => (named.supplier?.doubt ?? 2) < 2);
  const costsThere = [
    ...standingCostPlacesIn(words),
    ...(hasSupplier && !isPaidByTill ? contractCostPlacesIn(words) : []),
  ];
  const names = namePlaces.map(
    (place): Piece => ({ ...place, is: 'name', isCost: costsThere.some((cost) => isWithin(place, cost)) }),
  );
  const costs = costsThere
    .map((place): Piece => ({ ...place, is: 'cost' }))
    .filter((place) => isApart(place, [...facts, ...names]));
  const whole = [...facts, ...names, ...costs];
  const pieces = [...whole];
  const isIncome = tellsIncome(words);
  const isBought = buysFromTill(words);
  const hasSource = names.some((piece) => piece.is === 'name' && (piece.named.account || piece.named.supplier));
  // "Invoice ya Mlima Steel imelipwa" is paid by them.
  const isOfCustomer =
    /\b(?:invoices?|ankara)\b/i.test(words) && names.some((each) => each.is === 'name' && each.named.customer);
  const isPaidOut = !isOfCustomer && facts.every(({ is }) => is !== 'invoice');
  /** "Agnes Maro amepokea kodi ya duka" earns it; out of an account, it is given to her. */
  const isEarned = (text: string) =>
    (isIncome && tellsIncome(text) && !(isPaidOut && (IS_PAID.test(text) || PAYS_FOR.test(text)))) ||
    (!hasSource && RECEIVES.test(text));
  /** "Operations imelipa Fundi" pays, and "Tanganyika paid 2.7m" is paid by them. */
  const before = (from: number) => names.find(({ to }) => to < from && words.slice(to, from).trim() === '');
  function isPaidBy(sort: 'account' | 'customer', from: number): boolean {
    const payer = before(from);
    return payer?.is === 'name' && payer.named[sort] !== undefined && (sort === 'account' || !payer.named.account);
  }
  /** "Kibaha wanarudisha 1m kwenye salio la Fundi": one supplier gives it to another. */
  function isBetweenSuppliers(from: number): boolean {
    const giver = before(from);
    const isSupplier = (piece: Piece | undefined) =>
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
    const known = orderWordAt(words.slice(0, next), from);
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
  return withAsides(
    words,
    besideOthers(
      words,
      pieces.toSorted((a, b) => a.from - b.from),
    ),
  );
}

import { monthPlacesIn } from '@/assistant/reading/amounts-days/months';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, isWeekday, readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { contractCostPlacesIn, parkingPlacesIn, standingCostPlacesIn } from '@/assistant/reading/costs/standingCosts';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platePlacesIn } from '@/assistant/reading/names/readReplyPlate';
import { isSameData } from '@/core/json/isSameData';
import type { Currency } from '@/core/money/namedCurrency';
import { buysFromTill, tellsIncome } from '../../reading/moneyVerbs';
import { withAsides, withPlaces } from './asides';
import { besideOthers } from './besideOthers';
import { isOrderWord, type OrderWord, orderWordAt } from './orderWords';
import { type Named, type NamedRecord, namePlacesOf, type Sort, withCurrencyBehind } from './recordNames';

/** "Vifaa vya IT" */
const isAbbreviation = (word: string, before: string) =>
  /^\p{Lu}{2,4}$/u.test(word) && /(?<!\p{L})(?:[ywlz]a|cha|vya|for|of)\s+$/u.test(before);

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
  /** "Nusu ya bima ya T 504 DWS": of what is owed for it, one of so many parts. */
  | { readonly is: 'part'; readonly of: number }
  /** That of an invoice in the books. */
  | { readonly is: 'invoice'; readonly number: string }
  /** That of an invoice to come. */
  | { readonly is: 'number'; readonly number: string }
  | { readonly is: 'trip'; readonly number: string }
  /** What trucks cost again and again: "bima", "gps". */
  | { readonly is: 'cost' }
  /** A clause that orders nothing. It may tell what the money is for: surely where it names goods or work. */
  | { readonly is: 'aside'; readonly tells: 'goods' | 'reason' | null }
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

/** A lower figure may be a day. */
const MOST_DAYS = 31;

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
  const isInDollars = /\b(?:usd|dola|dollars?)\b/i.test(words);
  const money = readNamedAmounts(words, isInDollars ? 'USD' : 'TZS');
  // "Wamelipa 500 ya HC-0367 harbo dollars"
  const least = isInDollars && invoices.length > 0 ? MOST_DAYS + 1 : 1000;
  const isOther = (place: Place) => !isApart(place, [...trucks, ...invoices, ...trips, ...days]);
  const clear = money.filter(({ isDoubtful }) => !isDoubtful);
  const amounts = (
    clear.length > 0 ? clear : money.filter((each) => (each.value ?? 0) >= least && !isOther(each)).slice(0, 1)
  ).map(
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
const IS_PAID = /^(?:i|zi|ya|li)(?:me(?:sha)?|li|na)lipwa$/i;
const JOINS_DAY = /^(?:[ywzl]a|cha|vya|of)$/i;
/** "For Friday" may be still to come. */
const OTHER_DAY = /^(?:kila|each|every|next|for)$/i;
/** "Frank Ndunguru amelipia bima ya gari lake" has spent it. */
const PAYS_FOR = /lipi[ae]$/i;
const RECEIVES = /^(?:ka|(?:a|wa)(?:me|li))(?:pokea|pata)$/i;
const WE_PAY = /^i(?:me|li|na|ta|taka)(?:yo)?lipa$/i;
const IT_IS = /^(?:ndo|ndio|ndiyo)?$/i;
const PAID = /^(?:paid|sent|transferred|deposited|settled|cleared|(?:a|wa)(?:me|li)(?:sha)?maliz(?:a|ia))$/i;
/** "Agnes Maro ametuma 200k operations": where nobody else gets it and no source is named, it has come in. */
const SENT = /^(?:(?:a|wa)(?:me|li|na)|ka)(?:tuma|hamisha)$/i;
const SENT_ON = /(?<!\p{L})(?:kwa|kwenda|to|ku?toka|toka|from)(?!\p{L})/iu;
const NO_NAME = '\u00a4';
const STOPS = /^[,;:.?!\n()–—-]$/;

/**
 * An order taken apart once: each word of it is in a piece. What the records call by a name is one, however common its
 * words are; who reads the pieces decides whether the name or the word is meant.
 */
export function piecesOf(
  words: string,
  records: readonly NamedRecord[],
  isInBooks: (invoice: string) => boolean,
): readonly Piece[] {
  const facts = factsIn(words, isInBooks);
  // "500 dola HARBO": what is money names nobody.
  const others = facts.reduce(
    (rest, { from, to }) => rest.slice(0, from) + NO_NAME.repeat(to - from) + rest.slice(to),
    words,
  );
  const namePlaces = namePlacesOf(others, records, isOrderWord)
    .filter((place) => isApart(place, facts))
    .flatMap((place) => withCurrencyBehind(place, others, records));
  const isPaidByTill = namePlaces.some(({ named }) => named.account);
  const hasSupplier = namePlaces.some(({ named }) => (named.supplier?.doubt ?? 2) < 2);
  const isSold = namePlaces.some(({ named }) => named.supplier);
  const costsThere = [
    ...standingCostPlacesIn(words),
    ...(hasSupplier && !isPaidByTill ? contractCostPlacesIn(words) : []),
    ...(isSold && !isPaidByTill ? parkingPlacesIn(words) : []),
  ];
  const names = namePlaces.map(
    (place): Piece => ({ ...place, is: 'name', isCost: costsThere.some((cost) => isWithin(place, cost)) }),
  );
  const costs = costsThere
    .map((place): Piece => ({ ...place, is: 'cost' }))
    .filter((place) => isApart(place, [...facts, ...names]));
  const whole = [...facts, ...names, ...costs];
  const pieces = [...whole];
  const hasTruck = facts.some(({ is }) => is === 'truck');
  const isIncome = tellsIncome(words);
  const isBought = buysFromTill(words);
  const hasSource = names.some((piece) => piece.is === 'name' && (piece.named.account || piece.named.supplier));
  // "Yusuph Bakari kapata laki tisa kodi ya duka, mapato yake binafsi, imeingia collections"
  const isRevenue = /(?<!\p{L})(?:mapato|revenue|income)(?!\p{L})/iu.test(words) && !SENT_ON.test(words);
  // "Invoice ya Mlima Steel imelipwa" is paid by them.
  const isOfCustomer =
    /\b(?:invoices?|ankara)\b/i.test(words) && names.some((each) => each.is === 'name' && each.named.customer);
  const isPaidOut = !isOfCustomer && facts.every(({ is }) => is !== 'invoice');
  /** "Agnes Maro amepokea kodi ya duka" earns it; out of an account, it is given to her. */
  const isEarned = (text: string) =>
    (isIncome && tellsIncome(text) && !(isPaidOut && (IS_PAID.test(text) || PAYS_FOR.test(text)))) ||
    ((!hasSource || isRevenue) && RECEIVES.test(text));
  /** "Operations imelipa Fundi", "operations ndo inalipa": it pays, and "Tanganyika paid 2.7m" is paid by them. */
  const before = (from: number) => names.find(({ to }) => to < from && IT_IS.test(words.slice(to, from).trim()));
  function isPaidBy(sort: 'account' | 'customer', from: number): boolean {
    const payer = before(from);
    return payer?.is === 'name' && payer.named[sort] !== undefined && (sort === 'account' || !payer.named.account);
  }
  const isSentIn = (text: string, to: number) =>
    SENT.test(text) &&
    !isBought &&
    !SENT_ON.test(words) &&
    names.every((each) => each.from < to || (each.is === 'name' && each.named.account));
  /** "Kibaha wanarudisha 1m kwenye salio la Fundi": one supplier gives it to another. */
  function isBetweenSuppliers(from: number): boolean {
    const giver = before(from);
    const isSupplier = (piece: Piece | undefined) =>
      piece?.is === 'name' && (piece.named.supplier?.doubt ?? 2) < 2 && !piece.named.account;
    const others = names.filter(
      (each) =>
        each.is === 'name' &&
        !(giver?.is === 'name' && isSameData(each.named.supplier?.records, giver.named.supplier?.records)),
    );
    return isSupplier(giver) && others.length === 1 && isSupplier(others[0]);
  }
  /** "Sherehe ya jumamosi", "safari ya Tunduma ya jumamosi"; but "personal revenue ya jumamosi" is of that day. */
  function isDayOfGoods(day: number): boolean {
    const said = pieces.filter(({ to }) => to <= day).toSorted((a, b) => b.to - a.to);
    const textOf = (piece: Piece | undefined) => (piece ? words.slice(piece.from, piece.to) : '');
    if (OTHER_DAY.test(textOf(said[0])) || said[0]?.is === 'sake') return true;
    let at = 0;
    while (JOINS_DAY.test(textOf(said[at]))) at += 2;
    const of = said[at - 1];
    return at > 0 && (of?.is === 'plain' || of?.is === 'small' || (of?.is === 'cost' && !hasTruck));
  }
  let end = 0;
  for (const { 0: text, index: from } of words.matchAll(EACH_WORD)) {
    const to = from + text.length;
    if (from < end || !isApart({ from, to }, whole)) continue;
    const next = Math.min(...whole.flatMap((place) => (place.from > from ? place.from : [])), words.length);
    // "Kama Gurudumu wakileta tairi …": what it makes of the order stands behind the name.
    const said = orderWordAt(/^kama$/i.test(text) ? words : words.slice(0, next), from);
    const known = said?.meaning.is === 'small' && isAbbreviation(text, words.slice(0, from)) ? null : said;
    const place = { from, to: known?.to ?? to };
    const isOurs = WE_PAY.test(text) && isPaidBy('account', from);
    if (isEarned(text) && isBetweenSuppliers(from)) {
      pieces.push({ ...place, is: 'verb', sense: 'give' });
    } else if ((isEarned(text) && !isOurs) || (PAID.test(text) && isPaidBy('customer', from)) || isSentIn(text, to)) {
      pieces.push({ ...place, is: 'verb', sense: 'earn' });
    } else if (isWeekday(text) && !isDayOfGoods(from)) {
      pieces.push({ from, to, is: 'day', day: readReplyDate(text) ?? '' });
    } else if (hasSource && RECEIVES.test(text) && before(from)) {
      // "Mpaka wamepokea 3m kutoka operations"
      pieces.push({ ...place, is: 'verb', sense: 'give' });
    } else if (isBought && known?.meaning.is === 'verb' && known.meaning.sense === 'put') {
      pieces.push({ ...place, is: 'verb', sense: 'spend' });
    } else if (known) pieces.push({ ...place, ...known.meaning });
    else pieces.push({ from, to, is: STOPS.test(text) ? 'stop' : 'plain' });
    end = pieces.at(-1)?.to ?? end;
  }
  const known = besideOthers(
    words,
    pieces.toSorted((a, b) => a.from - b.from),
  );
  return withAsides(words, withPlaces(words, known));
}

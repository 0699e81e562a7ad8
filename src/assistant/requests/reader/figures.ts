/*
 * Finds the plates, record numbers, periods, tyre sizes, limits and amounts in a message, each
 * with its place in the text. `figuresIn` runs the readers one after another over a shared list,
 * `known`, to which they add the places they have claimed. Later readers pass over what is claimed
 * there, so the order of the steps decides which reading wins when the same digits could be two
 * things. Periods also go through `dayAhead` when the message asks for what is to come.
 */
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import type { PeriodPlace } from '@/assistant/language/periods/calendarPeriods';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import type { KnownName, Mention } from '@/records/matching/mentions';
import { PLATE_GAP } from '@/records/trucks/plates';
import { amountLimitIn, countLimitIn, firstFewIn, placesInOrder } from './askedLimits';
import { dayAhead, looksAhead } from './daysAhead';
import { isInside, type Place, placesOf } from './places';

/** "Saa nne", "at 14:00", "mwisho saa kumi jioni", "latest by 4pm": when somebody wants it. */
const CLOCK = new RegExp(
  wrapped`
    (?:\b(?:
      (?<!\b[ywzlv]y?a\s+)mwisho|deadline|latest|no\s+later\s+than|ifikapo|kabla\s+ya|before|by
    )\s+(?:(?:ni|is|by|at)\s+)*)?
    (?:
      \bsaa\s+(?:
        \d{1,2}(?:[:.]\d\d)?|
        moja|mbili|tatu|nne|tano|sita|saba|nane|tisa|kumi(?:\s+na\s+(?:moja|mbili))?
      )\b(?:\s+(?:na\s+(?:nusu|robo)|kasorobo|kamili)\b)?
      (?:\s+(?:[yz]a\s+)?(?:alfajiri|asubuhi|mchana|alasiri|jioni|usiku)\b)?|
      \b\d{1,2}:\d\d\b(?:\s?[ap]m\b)?|\b(?:at\s+)?\d{1,2}\s?[ap]m\b
    )
  `,
  'gi',
);

const FORMAT_WORDS = /\b(?:pdf|excel|xlsx|csv|spreadsheet|picha|picture|photo|image|png|karatasi)\b/gi;

/**
 * After a word for invoice and one for number, three to six digits will do. Without them it takes
 * exactly four digits with a leading zero, and not when more digits or a word of time follow:
 * "0712 345" and "0800 hrs" are no invoices.
 */
const INVOICE_NUMBER = new RegExp(
  wrapped`
    (?<=\b(?:invoice|inv|ankara)\s+(?:number|namba|no\.?|nambari|#)\s*)\d{3,6}\b|
    (?<![\d+-]\s?|[.,:/])\b0\d{3}\b(?!\s?\d|[.,:/-]\d|\s*(?:hrs|am|pm|usiku|asubuhi|mchana|jioni)\b)
  `,
  'gi',
);

/** "1081-1" is one way of a trip, also without a word for it. */
const TRIP_NUMBER =
  /(?<![\d/.-])\d{4}-[12]\b(?![-/.\d])|(?<=\b(?:trip|safari|route)\s+(?:ya\s+(?!20\d\d\b))?(?:namba\s+|number\s+|no\.?\s+|#\s*)?)\d{3,6}(?:-\d)?\b/gi;

/** "T 103" begins the plates of some trucks. */
const PLATE = new RegExp(
  String.raw`\b(?:[a-z]\s?\d{3}${PLATE_GAP}[a-z]{3}|t\s?\d{3}|(?<=\b(?:lori|truck|gari|trela|trailer|trella)\s)\d{3}\s?[a-z]{3})\b`,
  'gi',
);

/** As things stand now: it asks for no day. */
const UNTIL_NOW = new RegExp(
  wrapped`
    \b(?:
      (?:mpaka|hadi|until|till?|up to|as (?:of|at))\s+(?:
        leo(?:\s+hii)?|sasa(?:\s+hivi)?|hivi\s+sasa|sa[ah]?i[zv]i|saa\s+hi(?:i|zi|vi)|muda\s+huu|today|
        (?:right\s+)?now|this moment
      )|to date|so far
    )\b
  `,
  'gi',
);

/**
 * The lookarounds keep it from taking a piece of a longer number: "12.00" is a size, "12.000" is
 * not.
 */
const SIZE = /(?<![\d.,])(?:\d{1,2}\.\d{2}|\d{3}\/\d{2})(?![\d.,]*\d)/g;

/** "Za 315/80 ngapi, na za 12.00?": of several sizes, each names its tyres. A single one is sought in the records. */
function sizesIn(words: string, names: readonly KnownName[]): readonly Mention[] {
  const sizes = placesOf(SIZE, words);
  return (sizes.length > 1 ? sizes : []).flatMap(({ text, from, to }) => {
    // The size must stand as a word of its own in the item's name, between spaces. Items of the
    // same name count once, and a size that no item has is dropped.
    const items = names.filter(({ kind, name }) => kind === 'item' && name.split(' ').includes(text));
    const meant = [...new Map(items.map((item) => [item.name, item])).values()];
    return meant.length > 0 ? [{ from, to, meant }] : [];
  });
}

const LEAVES_OUT_ZERO = /\b(?:invoice|inv|ankara)\s+(?:number|namba|no\.?|nambari|#)\s*$/i;
/**
 * Shorter numbers are filled up to this length and longer ones stay as typed. It applies only
 * right after the invoice words, so "trip namba 361" remains 361.
 */
const DIGITS = 4;

function numbersIn(words: string) {
  return [
    ...invoiceRefsIn(words).filter((reference) => /\D/.test(reference)),
    ...(words.match(TRIP_NUMBER) ?? []),
    ...(words.match(INVOICE_NUMBER) ?? []),
  ].map((typed) => {
    const from = words.indexOf(typed);
    // "Invoice namba 361" is 0361.
    const number = LEAVES_OUT_ZERO.test(words.slice(0, from)) ? typed.padStart(DIGITS, '0') : typed;
    return { number, from, to: from + typed.length };
  });
}

/**
 * A period on a place already known is dropped, unless it starts before an "until now" phrase and
 * reaches at least to its end. The steps have an order: "hii" must join the place first, or in
 * "Oktoba hii mpaka sasa" it would stand between the month and "mpaka sasa", and the two would not
 * be joined.
 */
function timesIn(words: string, known: readonly Place[], untilNow: readonly Place[]): readonly PeriodPlace[] {
  const isAhead = looksAhead(words);
  return (
    periodPlacesIn(words)
      .filter(
        (place) => !isInside(known, place) || untilNow.some(({ from, to }) => place.from < from && to <= place.to),
      )
      // "Oktoba hii"
      .map((place) => ({
        ...place,
        to: place.to + (/^\s+(?:hii|huu)\b/i.exec(words.slice(place.to))?.[0].length ?? 0),
      }))
      .map((place) => ({ ...place, period: isAhead ? dayAhead(place, words) : place.period }))
      .map((place) => {
        // "Za Agosti mpaka sasa" end today.
        const goesOn = untilNow.some(({ from }) => from >= place.to && words.slice(place.to, from).trim() === '');
        // On 2024-10-10, "Agosti mpaka sasa" keeps its start, 2024-08-01, and ends on 2024-10-10.
        // This comes after `dayAhead`, so today has the last word on the end.
        const { from, name } = place.period;
        return goesOn ? { ...place, period: { from, to: businessDay(), name: `${name} hadi leo` } } : place;
      })
  );
}

/** "Wiki iliyopita, Jumatatu mpaka Jumapili" are the same days. */
function withoutRepeated(times: readonly PeriodPlace[]): readonly PeriodPlace[] {
  // The first of equal periods stays, whatever the later ones are called. `times` still holds them
  // all, since the words of each repeat are explained too.
  return times.filter(
    ({ period: { from, to } }, at) =>
      !times.slice(0, at).some(({ period }) => period.from === from && period.to === to),
  );
}

export type Figures = ReturnType<typeof figuresIn>;

/** The numbers, days and amounts of a message, each with its place: no word has to explain what is `known` here. */
export function figuresIn(words: string, names: readonly KnownName[]) {
  const plates = placesOf(PLATE, words);
  const numbers = numbersIn(words);
  const known: Place[] = [...plates, ...numbers.filter((place) => !isInside(plates, place))];
  // Reads the list itself and no copy, so each push below changes what this and `isFree` answer
  // from then on. Moving a push changes what the later readers may take.
  const isKnown = (place: Place) => isInside(known, place);
  const isFree = (place: Place) => !isKnown(place);
  const untilNow = placesOf(UNTIL_NOW, words);
  // Claimed before the periods are read, so that "leo" in "hadi leo" doesn't become a period of
  // its own.
  known.push(...untilNow);
  const times = timesIn(words, known, untilNow);
  known.push(...times, ...placesOf(FORMAT_WORDS, words), ...placesOf(CLOCK, words));
  const sizes = sizesIn(words, names).filter(isFree);
  known.push(...sizes);
  const money = readNamedAmounts(words).filter(isFree);
  // A limit on the amount goes before one on the count, which is sought only when there is none.
  const limit = amountLimitIn(words, money) ?? countLimitIn(words, isKnown);
  const few = firstFewIn(words, isKnown);
  known.push(...[limit, few].filter((each) => each !== null));
  const inOrder = placesInOrder(words, isKnown);
  known.push(...inOrder);
  // Filtered a second time, because the limit, the first few and the order have claimed places
  // since: an amount that serves as a limit must not be told again as a plain amount.
  const amounts = money.filter(isFree);
  known.push(...amounts);
  return {
    plates,
    numbers,
    untilNow,
    times,
    periods: withoutRepeated(times),
    sizes,
    limit,
    few,
    inOrder,
    amounts,
    known,
  };
}

import { type Currency, currenciesIn } from '@/core/money/namedCurrency';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { DAY_IN_LINE, DAY_OF_MONTH_NAMED } from '@/records/documents/sheets/sheetDays';
import { parseSlipHintsFromText } from '@/records/documents/slipHints';

/** What the screen of a bank or a wallet lists of one payment. */
export interface ListedPayment {
  /** Its line, from 0. */
  readonly at: number;
  readonly name: string;
  /** As printed; missing where it can't be read. */
  readonly amount?: string;
  readonly day: string;
  readonly details: string;
  /** How it went and under which number, where the screen says so of each. */
  readonly state?: string;
  readonly reference?: string;
  readonly isReceived: boolean;
}

interface PaymentList {
  /** Whose they are. */
  readonly account?: string;
  /** The only one that it names, unless that is ours. */
  readonly currency?: Currency;
  readonly payments: readonly ListedPayment[];
}

/** "Leo 11:48 - Umetuma", "28 Dec 2026 - Escort Kasumbalesa", below the name and the amount of each */
const MOMENT = new RegExp(
  // The day has numbered groups of its own, and stands first.
  String.raw`^\W*(?:(?:${DAY_IN_LINE.source})|leo|today|(?<yesterday>jana|yesterday)|(?:${DAY_OF_MONTH_NAMED.source}))(?:\W+(?<time>\d{1,2}:\d\d)(?:\s?[ap]m)?\b)?(?<more>.*)$`,
  'i',
);
/** "Tuma pesa - 29 Des 10:05" */
const MOMENT_BEHIND = /^(\D+?)\s[-–—·•|]\s(.+)$/;
/** "QT-0204" is the number of an invoice. */
const SIGNED =
  /(?<![\w/])([-–−+])\s?(?:(?:tzs|tshs?|usd|\$)\W*)?(\d{1,3}(?:,\d{3})+(?:\.\d\d)?|\d{3,}(?:\.\d\d)?|\d+\.\d\d)\W*$/i;
const IS_RECEIVED = /\b(?:umepokea|received|credited|imeingia)\b/i;
/** Tells nothing more. */
const ONLY_MOVED =
  /^(?:ume[a-z]+|ku(?:tuma|pokea|lipa)(?: pesa)?|lipa (?:kwa )?(?:namba|simu)|sent|received|paid)\W*$/i;
const LEAST_PAYMENTS = 3;
/** "All amounts in TZS" is said of none of them. */
const OF_WHOLE = /\b(?:amounts?|balance|salio|total|jumla|page)\b/i;
const MOST_DETAILS = 2;
const NUMBER_OF_ACCOUNT = /(?<!\d)\d{8,}(?!\d)/;

type Found = Omit<ListedPayment, 'day'> & { readonly dayOf: string; readonly isYesterday: boolean };

/** "Leo 11:48 - Umetuma" stands below each of them. */
function withDayBelow(lines: readonly string[]): readonly Found[] {
  return lines.flatMap((line, at) => {
    const own = MOMENT.exec(line);
    const [, what, behind = ''] = own ? [] : (MOMENT_BEHIND.exec(line) ?? []);
    const moment = own ?? MOMENT.exec(behind);
    const title = lines[at - 1] ?? '';
    const [signed = '', sign, amount] = SIGNED.exec(title) ?? [];
    const { time, yesterday, more = '' } = moment?.groups ?? {};
    // "29 Desemba 2026 - Salio TSh 118,260" stands above all of them.
    if (!moment || !(what ? amount && time : (amount ?? time))) return [];
    const details = [what, more.replace(/^\W+/, '')].filter(Boolean).join(' ');
    const isReceived = sign === '+' || IS_RECEIVED.test(details);
    // A photo may have read the amount as a line of its own.
    const name = title.replace(signed, '').trim() || (lines[at - 2] ?? '').trim();
    return [{ at, dayOf: line, name, amount, details, isReceived, isYesterday: yesterday !== undefined }];
  });
}

/** "Tuesday, 29 December 2026", "Jana": alone on its line, but for a sign that a photo has taken for letters */
const DAY_ALONE = new RegExp(
  String.raw`^\W*(?:\p{L}{1,9}\W+)?(?:(?:${DAY_IN_LINE.source})|leo|today|(?<yesterday>jana|yesterday))\W*$`,
  'iu',
);

function dayAbove(lines: readonly string[], at: number): Pick<Found, 'dayOf' | 'isYesterday'> | undefined {
  const dayOf = lines.slice(0, at).findLast((line) => DAY_ALONE.test(line));
  return dayOf === undefined
    ? undefined
    : { dayOf, isYesterday: DAY_ALONE.exec(dayOf)?.groups?.yesterday !== undefined };
}

/** Each day heads what came and went on it, and behind each payment stand its details. */
function withDayAbove(lines: readonly string[]): readonly Found[] {
  const titles = lines.flatMap((line, at) => (SIGNED.test(line) ? at : []));
  return titles.flatMap((at, place) => {
    const line = lines[at] ?? '';
    const day = dayAbove(lines, at);
    if (!day) return [];
    const [signed = '', sign, amount] = SIGNED.exec(line) ?? [];
    const name = line.replace(signed, '').trim() || (lines[at - 1] ?? '').trim();
    const below = lines.slice(at + 1, titles[place + 1]);
    const end = below.findIndex((other) => DAY_ALONE.test(other) || OF_WHOLE.test(other));
    const details = (end < 0 ? below : below.slice(0, end)).slice(0, MOST_DETAILS).join(' ').trim();
    return [{ at, ...day, name, amount, details, isReceived: sign === '+' }];
  });
}

/** "THOMAS KAPINGA 250,000", and "11:04 - Inashughulikiwa" below it: the time of each, and how it went */
const TIME_IN_FRONT = /^\W*\d{1,2}:\d\d(?:\s?[ap]m)?\W+(?=\p{L}{4})(.+)$/iu;
const AMOUNT_BEHIND = /(?<=\p{L}\W*\s)(?:(?:tzs|tshs?|usd)\W*)?(\d{1,3}(?:,\d{3})+(?:\.\d\d)?)\W*$/iu;

const NUMBER_ALONE = /^\W*([a-z]{0,4}[\d-]{5,})\W*$/i;

function withTimeBelow(lines: readonly string[]): readonly Found[] {
  const places = lines.flatMap((line, at) =>
    TIME_IN_FRONT.test(line) && AMOUNT_BEHIND.test(lines[at - 1] ?? '') ? at : [],
  );
  return places.flatMap((at) => {
    const [, state = ''] = TIME_IN_FRONT.exec(lines[at] ?? '') ?? [];
    const title = lines[at - 1] ?? '';
    const [priced = '', amount] = AMOUNT_BEHIND.exec(title) ?? [];
    const day = dayAbove(lines, at);
    const reference = NUMBER_ALONE.exec(lines[at + 1] ?? '')?.[1];
    const name = title.replace(priced, '').trim();
    const isReceived = IS_RECEIVED.test(state);
    return day ? { at, ...day, name, amount, details: '', state, reference, isReceived } : [];
  });
}

/**
 * "29 Dec JENGO CEMENT WORKS +1,350,000.00", and "HL-0309" below it: each has its day in front. Where nothing came in, the
 * dash of "29 Dec Diesel - 500,000" may only part a thing from its price.
 */
const DAY_IN_FRONT = new RegExp(
  String.raw`^\W*(?:${DAY_IN_LINE.source}|(?:${DAY_OF_MONTH_NAMED.source}))(?=\s+\p{L})`,
  'iu',
);

function withDayInFront(lines: readonly string[]): readonly Found[] {
  const found = lines.flatMap((line, at) => {
    const [dayOf = ''] = DAY_IN_FRONT.exec(line) ?? [];
    const [signed = '', sign, amount] = SIGNED.exec(line) ?? [];
    const below = lines[at + 1] ?? '';
    const details = DAY_IN_FRONT.test(below) || OF_WHOLE.test(below) ? '' : below.trim();
    const name = line.slice(dayOf.length).replace(signed, '').trim();
    return dayOf && amount ? { at, dayOf, name, amount, details, isReceived: sign === '+', isYesterday: false } : [];
  });
  return found.some(({ isReceived }) => isReceived) ? found : [];
}

/** In front of each payment, a wallet has a circle with the first letter of whom it was with. */
const LETTER_ALONE = /^\W*[a-z]\W*$/i;
const linesOf = (text: string) => text.split(/[\n\f]/).filter((line) => !LETTER_ALONE.test(line));

/** Null for any other paper. */
export function readPaymentList(text: string): PaymentList | null {
  const lines = linesOf(text);
  const found = [withDayBelow(lines), withDayAbove(lines), withDayInFront(lines), withTimeBelow(lines)].find(
    (each) => each.filter(({ amount }) => amount).length >= LEAST_PAYMENTS,
  );
  if (!found) return null;
  const [first] = found;
  // Its own name may stand above the first payment.
  const head = lines
    .slice(0, first?.at)
    .filter((line) => !first?.name || !line.includes(first.name))
    .join('\n');
  const today = parseSlipHintsFromText(head).date ?? businessDay();
  const payments = found.map(({ dayOf, isYesterday, ...payment }) => {
    const own = parseSlipHintsFromText(dayOf).date;
    return { ...payment, day: own ?? (isYesterday ? addCalendarDays(today, -1) : today) };
  });
  const [currency, another] = currenciesIn(text);
  const ofAll = another || currency === 'TZS' ? undefined : currency;
  return { account: NUMBER_OF_ACCOUNT.exec(head)?.[0], ...(ofAll && { currency: ofAll }), payments };
}

/** The list as an account's statement has it: a day, what it was, and the amount with its sign */
export function statementOfList(text: string): readonly (readonly string[])[] {
  const { payments = [] } = readPaymentList(text) ?? {};
  const [first] = payments;
  const head = linesOf(text).slice(0, first?.at ?? 0);
  return first
    ? [
        ...head.filter((line) => !DAY_ALONE.test(line) && !SIGNED.test(line)).map((line) => [line]),
        ['Date', 'Description', 'Amount'],
        ...payments.map(({ day, name, details, amount = '', isReceived }) => [
          day,
          [name, details].filter(Boolean).join(' '),
          `${isReceived ? '' : '-'}${amount}`,
        ]),
      ]
    : [];
}

/** What the slip of each payment on a list would say; none for any other paper. */
export function slipsOfList(text: string): readonly string[] {
  const { account, currency = '', payments = [] } = readPaymentList(text) ?? {};
  return payments.map(({ name, amount = '', day, details, state, reference, isReceived }) =>
    [
      [isReceived ? 'You have received' : 'You have paid', currency, amount].filter(Boolean).join(' '),
      `${isReceived ? 'From' : 'To'}: ${name}`,
      `Date: ${day}`,
      ...(state ? [`Status: ${state}`] : []),
      ...(reference ? [`Ref: ${reference}`] : []),
      ...(details && !ONLY_MOVED.test(details) ? [`Details: ${details}`] : []),
      ...(account ? [`${isReceived ? 'Credit' : 'Debit'} account: ${account}`] : []),
    ].join('\n'),
  );
}

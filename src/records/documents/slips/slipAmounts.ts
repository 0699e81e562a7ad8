import { groupThousands } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays, isCalendarDay } from '@/core/time/calendarDays';
import { currenciesOnPaper } from '@/records/documents/amounts/headCurrency';
import { readPaidAmount } from '@/records/documents/amounts/paidAmount';

import { inLetters } from '@/records/documents/photo-text/ocrGlyphs';
import { withWholeWords } from '@/records/documents/photo-text/spoiledWords';
import { otherSumOfLitres } from '@/records/documents/receipts/boughtCount';
import {
  DAY_ABOVE,
  DAY_IN_LINE,
  DAY_OF_MONTH_NAMED,
  MOMENT_OF_PHONE,
  readDay,
} from '@/records/documents/sheets/sheetDays';
import { heldAgainstPapers } from '@/records/documents/taught/heldAgainstPapers';

export interface SlipAmount {
  /** What was paid, with its cents. */
  readonly amount?: number;
  /** Several may have been paid, or it can't be read: then there is no amount, and the user says which. */
  readonly amountNeedsReview?: true;
  /** What may be meant then. */
  readonly amountsFound?: readonly number[];
  /** Which of them is written out, or the words that can be read of it, where the figures say otherwise. */
  readonly amountInWords?: number | string;
  /** The amount is the only one, but nothing on the paper says that it was paid. */
  readonly isAmountGuessed?: true;
  readonly currency?: string;
  /** What a bank or a wallet took for the payment. */
  readonly charges?: number;
}

const NAMES_AMOUNT = /\b(?:amount|kiasi|total|jumla)\b/i;

/** What was paid, as printed. */
export function extractSlipAmount(text: string): SlipAmount {
  const { paid, currency, fee, isGuessed, oneOf, inWords } = heldAgainstPapers(readPaidAmount(text), text);
  const ofLitres = paid && otherSumOfLitres(text, paid);
  if (ofLitres) return { amountNeedsReview: true, amountsFound: [paid, ofLitres], currency };
  if (paid !== undefined) return { amount: paid, currency, charges: fee, isAmountGuessed: isGuessed };
  if (oneOf) {
    // Whichever it is, it is in the only one that the paper names.
    const [named, another] = currenciesOnPaper(withWholeWords(text));
    return {
      amountNeedsReview: true,
      amountsFound: oneOf,
      charges: fee,
      ...(inWords && { amountInWords: inWords }),
      ...(named && !another && { currency: named }),
    };
  }
  return NAMES_AMOUNT.test(text) ? { amountNeedsReview: true } : {};
}

const WRITTEN_OUT = /\b(?:thousand|million|elfu|laki|milioni)\b/i;
const LEAST_COIN = 50;

/** Who writes an amount of shillings out has a round one: "200,000.08" beside "hundred thousand" was misread. */
export function withoutMisread<Read extends SlipAmount & { readonly rawText?: string }>(read: Read): Read {
  const { amountsFound, currency = 'TZS', rawText = '' } = read;
  const isRound = (amount: number) => amount > 0 && amount % LEAST_COIN === 0;
  const isInShillings = currency === 'TZS' && WRITTEN_OUT.test(rawText);
  return amountsFound && isInShillings ? { ...read, amountsFound: amountsFound.filter(isRound) } : read;
}

export interface SlipDay {
  readonly date?: string;
  /** Another day stands on the paper as well, and nothing says which of them is the payment's. */
  readonly isDateGuessed?: true;
  /** What stands beside "Date", where the paper shows its day a second time, and otherwise. */
  readonly printedDate?: string;
}

const A_YEAR = 365;
const A_MONTH = 30;
/** Papers are handed in soon. */
const SOON = 10;

/** Nobody hands in a payment of then: its day was misread. */
export function isLongAgo(day = ''): boolean {
  return day !== '' && day < addCalendarDays(businessDay(), -A_YEAR);
}

/** Also on the line above it */
const OTHER_DAY =
  /\b(?:due|expir\w*|valid|until|before|kabla|mwisho|[eé]ch[eé]ance|(?:\w*(?:a|ku|kw|li|po))?isha|birth|safari|travel|departure|next [a-z]+)\b(?:[^\d\n]*|\W*\n)$/i;
/** Whoever parks or stays pays when he leaves: "KUINGIA: 27/12/2026 18:10 KUTOKA: 29/12/2026 06:55". */
const DAY_OF_ENTRY =
  /(?:\b(?:kuingia|entry|entered|arrival|entr[eé]e|arriv[eé]e|check-?in|(?:time|date) in)|(?:^|\n)\W*in)\b\W*(?:(?:date|time|tarehe|saa)\W*)?$/i;
const ARRIVED = /\b(?:arrival|arriv[eé]e|check-?in)\b\W*\d/i;
const LEAVES = /\b(?:departure|d[eé]part|check-?out)\b\W*(?:(?:date|time|tarehe)\W*)?$/i;
/** "Border clearance of 25 Dec", "ankara ya tarehe 12/12/2026": the day of what was paid for */
const OF_ANOTHER =
  /\b(?!(?:as|date|day|payment|receipt|slip|tarehe|siku|malipo|risiti|stakabadhi)\b)\p{L}+[^\S\n]+(?:of|du|ya|za|la)\b\W*(?:tarehe\b\W*)?$/iu;
/** What stands before a day, the payment's own first: a cover also says when it was printed, and from when it holds. */
const DAYS: readonly RegExp[] = [
  // "PAID TZS 1,350,000 16 OCT 2026", stamped on a bill of another day
  /^(?:PAID|PAYE|IMELIPWA)\W+(?:(?:TZS?|TSHS?|USD)\W*)?(?:[\d,.]*\d,\d{3}\W*)?$/m,
  // "PROCESSED 28DEC26", printed by the bank below a day that somebody wrote by hand
  /(?:^|:)\W*(?:PROCESSED|EXECUTED|POSTED)\W+(?![\s\S])/m,
  /\b(?:date|tarehe|on)\b(?:\s+(?:of|ya)\s+(?:issue|payment|malipo))?\W*$|\b(?:issued|dated|(?:paid|settled)(?: by [a-z ]+)?)\W*$/i,
  // "HL-0382 28/12/2026", in a row, is the day of an invoice that was paid.
  /^(?![\s\S]*(?:\n\W*[a-z]{2,4}[-/]\d{3,}\W+|\b(?:re)?print\w*[^\d\n]*|\b(?:of|from|to|kuanzia|hadi|mpaka|starts|ends)\W*|\d\s*[-–—]\s*)$)/i,
  /\b(?:re)?print\w*[^\d\n]*$/i,
];
/** The last of them that is sure */
const LABELLED = 2;
/** "Order date 28 DEC, value date 29 DEC": money moves on its value date, whenever it was ordered. */
const VALUE_DATE = /\bvalue date\W*$/i;
/** "20/10/2026 08:47" is when something was paid; the cover beside it holds until another day. */
const HAS_TIME = /^\W{0,3}\d{1,2}:\d\d/;
const LONGEST_LABEL = 24;
/** One misread digit makes it a day of another century. */
const [EARLIEST, LATEST] = ['2000', '2100'];

/** "13-0CT-2026" */
const MONTH = /(?<=\d[\s-])(?=[a-z]*\d)[a-z\d]{3}(?=[\s-]20\d\d)/gi;

/** "12/28/2026": only the month can stand first there. */
const NO_MONTH = /^\d{1,2}[/.-](?:1[3-9]|[2-9]\d)[/.-]/;
/** "DATE (M/D/Y)", "mm/dd/yyyy" */
const SAYS_MONTH_FIRST = /\bmm?\s?[/.-]\s?dd?\s?[/.-]\s?(?:yy|yyyy|y)\b/i;

/** The edge of a photo makes "17/10/20" of a day in this year, or in the last one, and a misread digit "17/10/2626". */
const CUT_YEAR = /^\d{1,2}[/.-]\d{1,2}[/.-](?=20$|2[1-9]\d\d$)/;

/** "Date 2 3/ | 2/. 2026", written by hand, where only a stamp has a day that can be read. */
const SPOILED_DAY = /\b(?:date|tarehe)\b\W{0,3}\d[\d |.]*[/|]/i;
/** Stamps have two digits: "8 DEC 2026" may have lost one. */
const LOST_DIGIT = /^\d\s+[A-Z]{3}\b/i;

/** "26/12/202¢", "28 DEC 202°" */
const SPOILED_YEAR = /(?<!\d)(\d{1,2}[\s./-](?:\d{1,2}|[a-z]{3})[\s./-])202[^\w\s.,;:)|](?!\w)/gi;

/** With the last year in which that day is past */
function withLastYear(start: string): string {
  const year = Number(businessDay().slice(0, 4));
  const isPast = (readDay(start + year) ?? '') <= businessDay();
  return start + (isPast ? year : year - 1);
}

function withWholeYear(written: string): string {
  const [start] = CUT_YEAR.exec(written) ?? [];
  return start ? withLastYear(start) : written;
}

/** Papers here have the day first: where the month would, and that was long ago, one of them was misread. */
function dayPrinted(written: string, isMonthFirst: boolean): string | null {
  const day = readDay(withWholeYear(written), { isMonthFirst });
  const isRecent = day !== null && day <= businessDay() && day > addCalendarDays(businessDay(), -A_MONTH);
  return isMonthFirst || isRecent || !NO_MONTH.test(written) ? day : null;
}

/** How shops number their days: "Z NUMBER: 387/20261019" */
const DAY_OF_SHOP = /(?<!\d)\d{1,4}\/20(\d\d)(\d\d)(\d\d)(?!\d)/;
/** How banks write that of a message: ":32A: 261019 USD" */
const DAY_OF_MESSAGE = /\b1?32A\b[^\n]*?\b(\d\d)(\d\d)(\d\d)(?=\W*[A-Z]{3})/;
/** And wallets in theirs: "PP261018.1107.D52941" */
const DAY_OF_WALLET = /\b[a-z\d]{2}(\d\d)(\d\d)(\d\d)\.\d{4}\./i;
/** "FT26289KX04": the 289th day of 2026 */
const DAY_OF_YEAR = /\b[A-Z]{2}(\d\d)([0-3]\d\d)(?=[A-Z\d]{3})/;
/** "19/16/26": what is left of a day that was misread */
const DAY_OF_MONTH = /(?<![\d/.-])(\d{1,2})[/.-](?:1[3-9]|[2-9]\d)[/.-](?:20)?\d\d(?!\d)/;

/** "Date: 16/1", where the photo ends, and "Tarehe: 28", whose month somebody wrote by hand */
const DAY_CUT_OFF =
  /\b(?:(?:date|tarehe|on)\W{0,3}(\d{1,2})[/.-](\d?)|(?:date|tarehe)\W{0,3}(\d{1,2})(?:st|nd|rd|th)?)[\W_]*$/im;

/** The last day that may stand there */
function dayCutOff(text: string): string | undefined {
  const found = DAY_CUT_OFF.exec(text);
  const [, cut, startOfMonth = '', alone = ''] = found ?? [];
  const written = cut ?? alone;
  const isMeant = (day: string) => {
    const [, month = '', dayOfMonth] = day.split('-');
    const isOfMonth = [month, String(Number(month))].some((written) => written.startsWith(startOfMonth));
    return Number(dayOfMonth) === Number(written) && isOfMonth;
  };
  const isOther = OTHER_DAY.test(text.slice(0, text.indexOf(written, found?.index)));
  // The month before may lack that day.
  return written && !isOther ? lastDays(2 * A_MONTH).find(isMeant) : undefined;
}

function lastDays(count: number): readonly string[] {
  return Array.from({ length: count }, (_, back) => addCalendarDays(businessDay(), -back));
}

function dayInNumber(text: string, form: RegExp): string | undefined {
  const [, year, month, day] = form.exec(text) ?? [];
  const date = `20${year}-${month}-${day}`;
  return day && isCalendarDay(date) ? date : undefined;
}

/** "28/12", alone or in front on its line, or beside its label: "1/2" is a page, and "no. 28/12" a number. */
const DAY_IN_FIGURES =
  /(?:^[^\w\n]*|\b(?:date|tarehe|tar)\b[^\w\n]*)(\d{1,2}[/-](?:0[1-9]|1[0-2]))(?![\w/]|[,.-]\w)/gim;

/** The only such day: each line of a list has its own. */
function dayInFigures(text: string): string | undefined {
  const days = [...text.matchAll(DAY_IN_FIGURES)].flatMap(({ 0: found, 1: written = '', index }) => {
    const day = readDay(withLastYear(`${written}/`));
    const isOther = OTHER_DAY.test(text.slice(0, index + found.length - written.length));
    return day && isCalendarDay(day) && !isOther ? day : [];
  });
  return new Set(days).size === 1 ? days[0] : undefined;
}

/** "27 December", "Dec 28", "28/12", with its year on another line or nowhere: the last such day */
function dayWithoutYear(text: string): SlipDay {
  const inWords = [...text.matchAll(DAY_OF_MONTH_NAMED)].flatMap((found) => {
    const [, first, month, monthBefore = month, dayBehind = first] = found;
    const before = text.slice(Math.max(0, found.index - LONGEST_LABEL), found.index);
    const day = OTHER_DAY.test(before) ? null : readDay(`${dayBehind} ${monthBefore}`);
    return day ? { day, isOfAnother: OF_ANOTHER.test(before) } : [];
  });
  const inFigures = dayInFigures(text);
  const days = inFigures ? [...inWords, { day: inFigures, isOfAnother: false }] : inWords;
  const own = days.filter(({ isOfAnother }) => !isOfAnother);
  const dates = (own.length > 0 ? own : days).map(({ day }) => day);
  const [date, another] = new Set(dates.toSorted().toReversed());
  const isSure = own.length > 0 && !another && (date ?? '') > addCalendarDays(businessDay(), -2 * A_MONTH);
  return date ? { date, ...(!isSure && { isDateGuessed: true }) } : {};
}

/** Where its date can't be read, a paper may tell its day all the same, or at least which day of a month it was. */
function dayElsewhere(text: string): SlipDay {
  const [, day, month, monthBefore = month, dayBehind = day] = DAY_ABOVE.exec(text) ?? [];
  const written =
    dayInNumber(text, DAY_OF_SHOP) ??
    dayInNumber(text, DAY_OF_MESSAGE) ??
    dayInNumber(text, DAY_OF_WALLET) ??
    readDay(`${dayBehind} ${monthBefore}`);
  if (written) return { date: written };
  const short = dayWithoutYear(text);
  if (short.date) return short;
  const { today, yesterday } = MOMENT_OF_PHONE.exec(text)?.groups ?? {};
  if (today || yesterday) return { date: addCalendarDays(businessDay(), today ? 0 : -1), isDateGuessed: true };
  const [, year, days] = DAY_OF_YEAR.exec(text) ?? [];
  const ofYear = year && addCalendarDays(`20${year}-01-01`, Number(days) - 1);
  if (ofYear && ofYear <= businessDay() && ofYear > addCalendarDays(businessDay(), -A_MONTH)) {
    return { date: ofYear, isDateGuessed: true };
  }
  const [, number = ''] = DAY_OF_MONTH.exec(text) ?? [];
  const date = dayCutOff(text) ?? lastDays(SOON).find((day) => Number(day.slice(-2)) === Number(number));
  return date ? { date, isDateGuessed: true } : {};
}

/** Whoever pays does so when all is over that the paper tells of. */
function lastPast(days: readonly string[]): string | undefined {
  return days.filter((day) => day <= businessDay()).toSorted((a, b) => b.localeCompare(a))[0];
}

/** Photos lose digits and add none: "9/10/2026" beside the number of the 19th is the 19th. Of two others, either may be wrong. */
function settledBy(second: string, { day, written }: { readonly day: string; readonly written: string }): SlipDay {
  const whole = second.split('-').toReversed();
  const hasLostDigit = written.split(/\D/).every((part, at) => whole[at]?.includes(part));
  if (hasLostDigit) return { date: second, printedDate: day };
  return { date: lastPast([day, second]) ?? day, isDateGuessed: true, printedDate: day };
}

/** Below "Printed 20/10/2026", a row begins with its own day: "16/10/2026 Transfer to Kibaha 1,600,000". */
function dayOfRow(text: string, amount = 0): string | undefined {
  const [above = '', behind, again] = text.split(groupThousands(String(amount)));
  const rows = above.split('\n').flatMap((line) => {
    const [day] = line.matchAll(DAY_IN_LINE);
    const [before = '', after = ''] = day ? [line.slice(0, day.index), line.slice(day.index + day[0].length)] : [];
    return day && /^\W*$/.test(before) && /^\W+[a-z]/i.test(after) ? day[0] : [];
  });
  return behind === undefined || again !== undefined ? undefined : (readDay(rows.at(-1) ?? '') ?? undefined);
}

/** "DLT2M40PZ7 Imethibitishwa. Umelipa … tarehe 29/12/26", beside the bill that it has paid */
const PAID_ON = /\b(?:confirmed|imethibitishwa)\b[\s\S]{0,300}?\b(?:tarehe|on)\s+(\d{1,2}\/\d{1,2}\/\d{2,4})(?!\d)/i;

function dayOfMessage(text: string): string | undefined {
  const day = readDay(withWholeYear(PAID_ON.exec(text)?.[1] ?? ''));
  return day && day <= businessDay() ? day : undefined;
}

/** The day of the payment of so much. Those that the calendar doesn't have are none. */
export function extractSlipDay(printed: string, amount?: number): SlipDay {
  const text = printed.replace(SPOILED_YEAR, (_, start: string) => withLastYear(start));
  const ofMessage = dayOfMessage(text);
  if (ofMessage) return { date: ofMessage };
  const isMonthFirst = SAYS_MONTH_FIRST.test(text);
  const found = [...text.replace(MONTH, (word) => inLetters(word, 'L')).matchAll(DAY_IN_LINE)].flatMap(
    ({ 0: written, index }) => {
      const day = dayPrinted(written, isMonthFirst);
      // A sentence goes on in small letters.
      const before = text.slice(Math.max(0, index - LONGEST_LABEL), index).replace(/\n(?=[a-z])/g, ' ');
      // "15/10/2026 - 19/10/2026", "23 December 2026 to 22 December 2027": somebody stayed so long, or is covered.
      const isStart = /^\s*(?:[-–—]|to|hadi|mpaka|au)\s*\d/i.test(text.slice(index + written.length));
      const isDay = day && day > EARLIEST && day < LATEST && isCalendarDay(day);
      // "Valid from / to 20/10/2026 — 19/10/2027"
      const isEnd = /\d\s*[-–—]\s*$/.test(before) && (day ?? '') > businessDay();
      const hasMoved = VALUE_DATE.test(before) && (day ?? '') <= businessDay();
      const place = hasMoved ? 0 : DAYS.findIndex((label) => label.test(before));
      const isOfAnother = OF_ANOTHER.test(before);
      const rank = place < 0 || isOfAnother || (place > LABELLED && isStart) ? DAYS.length : place;
      const isMoment = HAS_TIME.test(text.slice(index + written.length));
      const isEntry = DAY_OF_ENTRY.test(before);
      // Beside "Arrival", on the bill of a lodge, it is no day of a journey.
      const isOther = OTHER_DAY.test(before) && !(LEAVES.test(before) && ARRIVED.test(text));
      return isDay && !isEnd && !isOther ? { day, rank, written, isMoment, isEntry, isOfAnother } : [];
    },
  );
  const isPast = ({ day }: (typeof found)[number]) => day <= businessDay();
  const isToldByTime = found.some((each) => each.isMoment && isPast(each));
  const hasLeft = found.some((each) => !each.isEntry && isPast(each));
  // "PAID 7 DEC 2026", or a stamp alone, on a paper of the 27th
  const isCut = ({ day, written, rank }: (typeof found)[number]) =>
    rank !== LABELLED &&
    LOST_DIGIT.test(written) &&
    found.some((each) => each.day > day && each.day.startsWith(day.slice(0, 8)) && each.day.endsWith(day.slice(-1)));
  const days = found.filter(
    (each) => !(hasLeft && each.isEntry) && (!isToldByTime || each.rank <= LABELLED || isPast(each)) && !isCut(each),
  );
  const [clearest] = days.toSorted((a, b) => a.rank - b.rank);
  if (!clearest) return dayElsewhere(text);
  const ofShop = dayInNumber(text, DAY_OF_SHOP);
  if (ofShop && days.every(({ day }) => day !== ofShop)) return settledBy(ofShop, clearest);
  const alike = days.filter(({ rank }) => rank === clearest.rank);
  // Whoever reads the paper line by line takes "17/10/20" for that year.
  const asPrinted = readDay(clearest.written);
  const isGuessed = clearest.isOfAnother || (clearest.rank > LABELLED && alike.some(({ day }) => day !== clearest.day));
  const ofRow = isGuessed ? dayOfRow(text, amount) : undefined;
  if (ofRow) return { date: ofRow };
  const hasLostDigit = clearest.rank > LABELLED && LOST_DIGIT.test(clearest.written) && SPOILED_DAY.test(text);
  if (hasLostDigit) return { date: clearest.day, isDateGuessed: true };
  return isGuessed
    ? { date: lastPast(alike.map(({ day }) => day)) ?? clearest.day, isDateGuessed: true }
    : { date: clearest.day, ...(asPrinted && asPrinted !== clearest.day && { printedDate: asPrinted }) };
}

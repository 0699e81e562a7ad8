import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays, isValidDate } from '@/core/time/calendarDays';

import { correctOcrLetters } from './ocrGlyphs';
import { readPaidAmount } from './paidAmount';
import { DATE_IN_TEXT_PATTERN, readCellDate } from './sheetDates';

export interface SlipAmount {
  /** Includes cents. */
  readonly amount?: number;
  /** The amount is unreadable or ambiguous, so the user has to enter it. */
  readonly amountNeedsReview?: true;
  /** The possible amounts, if `amountNeedsReview` is set. */
  readonly amountsFound?: readonly number[];
  /** Only one amount is printed, but nothing says that it was paid. */
  readonly isAmountGuessed?: true;
  readonly currency?: string;
  readonly charges?: number;
}

const NAMES_AMOUNT = /\b(?:amount|kiasi|total|jumla)\b/i;

export function extractSlipAmount(text: string): SlipAmount {
  const { paid, currency, fee, isGuessed, oneOf } = readPaidAmount(text);
  if (paid !== undefined) return { amount: paid, currency, charges: fee, isAmountGuessed: isGuessed };
  if (oneOf) return { amountNeedsReview: true, amountsFound: oneOf, charges: fee };
  return NAMES_AMOUNT.test(text) ? { amountNeedsReview: true } : {};
}

const WRITTEN_OUT = /\b(?:thousand|million|elfu|laki|milioni)\b/i;
const LEAST_COIN = 50;

/** Shillings written out in words are round, so "200,000.08" was misread. */
export function removeMisreadAmounts<Read extends SlipAmount & { readonly rawText?: string }>(read: Read): Read {
  const { amountsFound, currency = 'TZS', rawText = '' } = read;
  const isRound = (amount: number) => amount > 0 && amount % LEAST_COIN === 0;
  const isInShillings = currency === 'TZS' && WRITTEN_OUT.test(rawText);
  return amountsFound && isInShillings ? { ...read, amountsFound: amountsFound.filter(isRound) } : read;
}

export interface SlipDate {
  readonly date?: string;
  /** The document has other dates too, and we can't tell which is that of the payment. */
  readonly isDateGuessed?: true;
}

const A_YEAR = 365;

/** A date more than a year ago was probably misread. */
export function isOverOneYearAgo(day = ''): boolean {
  return day !== '' && day < addCalendarDays(businessDay(), -A_YEAR);
}

/** Words before dates that aren't the day of payment. They may be on the line above. */
const OTHER_DAY =
  /\b(?:due|expir\w*|valid|until|before|kabla|mwisho|(?:\w*(?:a|ku|kw|li|po))?isha|birth|safari|travel|departure|next [a-z]+)\b(?:[^\d\n]*|\W*\n)$/i;
/** Text before a date, by preference: a label for the payment, other text, and last a date of printing. */
const DAYS: readonly RegExp[] = [
  /\b(?:date|tarehe|on)\b(?:\s+(?:of|ya)\s+(?:issue|payment|malipo))?\W*$|\b(?:issued|dated|(?:paid|settled)(?: by [a-z ]+)?)\W*$/i,
  /^(?![\s\S]*(?:\b(?:re)?print\w*[^\d\n]*|\b(?:of|from|to|kuanzia|hadi|mpaka|starts|ends)\W*|\d\s*[-–]\s*)$)/i,
  /\b(?:re)?print\w*[^\d\n]*$/i,
];
const LONGEST_LABEL = 24;
/** A date outside these years has a misread digit. */
const [EARLIEST, LATEST] = ['2000', '2100'];

/** A month in which OCR has read a letter as a digit, as in "13-0CT-2026". */
const MONTH = /(?<=\d[\s-])(?=[a-z]*\d)[a-z\d]{3}(?=[\s-]20\d\d)/gi;

/** An invalid month, as in "07/16/2026". Dates here have the day first, so a digit was misread. */
const NO_MONTH = /^\d{1,2}[/.-](?:1[3-9]|[2-9]\d)[/.-]/;

/** A year that is cut off at the photo's edge, as in "17/10/20". It is this year or the last one. */
const CUT_YEAR = /^\d{1,2}[/.-]\d{1,2}[/.-](?=20$)/;

function withWholeYear(written: string): string {
  const [start] = CUT_YEAR.exec(written) ?? [];
  if (!start) return written;
  const year = Number(businessDay().slice(0, 4));
  const isPast = (readCellDate(start + year) ?? '') <= businessDay();
  return start + (isPast ? year : year - 1);
}

/** Ignores dates that don't exist. */
export function extractPaymentDate(text: string): SlipDate {
  const days = [...text.replace(MONTH, (word) => correctOcrLetters(word, 'L')).matchAll(DATE_IN_TEXT_PATTERN)].flatMap(
    ({ 0: written, index }) => {
      const day = NO_MONTH.test(written) ? null : readCellDate(withWholeYear(written));
      // If a line begins in lower case, it continues the sentence above.
      const before = text.slice(Math.max(0, index - LONGEST_LABEL), index).replace(/\n(?=[a-z])/g, ' ');
      // "15/10/2026 - 19/10/2026" is a period, such as a stay in a hotel.
      const isStart = /^\s*[-–]\s*\d/.test(text.slice(index + written.length));
      const isDay = day && day > EARLIEST && day < LATEST && isValidDate(day);
      const found = DAYS.findIndex((label) => label.test(before));
      const rank = found < 0 || (found > 0 && isStart) ? DAYS.length : found;
      return isDay && !OTHER_DAY.test(before) ? { day, rank } : [];
    },
  );
  const [clearest] = days.toSorted((a, b) => a.rank - b.rank);
  const alike = days.filter(({ rank }) => rank === clearest?.rank);
  const isGuessed = clearest && clearest.rank > 0 && alike.some(({ day }) => day !== clearest.day);
  // Payments usually come last, so take the latest date that isn't in the future.
  const past = alike.filter(({ day }) => day <= businessDay()).toSorted((a, b) => b.day.localeCompare(a.day));
  const first = (isGuessed && past[0]) || clearest;
  return { date: first?.day, ...(isGuessed && { isDateGuessed: true }) };
}

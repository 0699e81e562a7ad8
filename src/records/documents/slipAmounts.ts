import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays, isCalendarDay } from '@/core/time/calendarDays';

import { inLetters } from './ocrGlyphs';
import { readPaidAmount } from './paidAmount';
import { DAY_IN_LINE, readDay } from './sheetDays';

export interface SlipAmount {
  /** What was paid, with its cents. */
  readonly amount?: number;
  /** Several may have been paid, or it can't be read: then there is no amount, and the user says which. */
  readonly amountNeedsReview?: true;
  /** What may be meant then. */
  readonly amountsFound?: readonly number[];
  /** The amount is the only one, but nothing on the paper says that it was paid. */
  readonly isAmountGuessed?: true;
  readonly currency?: string;
  /** What a bank or a wallet took for the payment. */
  readonly charges?: number;
}

const NAMES_AMOUNT = /\b(?:amount|kiasi|total|jumla)\b/i;

/** What was paid, as printed. */
export function extractSlipAmount(text: string): SlipAmount {
  const { paid, currency, fee, isGuessed, oneOf } = readPaidAmount(text);
  if (paid !== undefined) return { amount: paid, currency, charges: fee, isAmountGuessed: isGuessed };
  if (oneOf) return { amountNeedsReview: true, amountsFound: oneOf, charges: fee };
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
}

const A_YEAR = 365;

/** Nobody hands in a payment of then: its day was misread. */
export function isLongAgo(day = ''): boolean {
  return day !== '' && day < addCalendarDays(businessDay(), -A_YEAR);
}

/** Also on the line above it */
const OTHER_DAY =
  /\b(?:due|expir\w*|valid|until|before|kabla|mwisho|(?:\w*(?:a|ku|kw|li|po))?isha|birth|safari|travel|departure|next [a-z]+)\b(?:[^\d\n]*|\W*\n)$/i;
/** What stands before a day, the payment's own first: a cover also says when it was printed, and from when it holds. */
const DAYS: readonly RegExp[] = [
  /\b(?:date|tarehe|on)\b(?:\s+(?:of|ya)\s+(?:issue|payment|malipo))?\W*$|\b(?:issued|dated|(?:paid|settled)(?: by [a-z ]+)?)\W*$/i,
  /^(?![\s\S]*(?:\b(?:re)?print\w*[^\d\n]*|\b(?:of|from|to|kuanzia|hadi|mpaka|starts|ends)\W*|\d\s*[-–]\s*)$)/i,
  /\b(?:re)?print\w*[^\d\n]*$/i,
];
const LONGEST_LABEL = 24;
/** One misread digit makes it a day of another century. */
const [EARLIEST, LATEST] = ['2000', '2100'];

/** "13-0CT-2026" */
const MONTH = /(?<=\d[\s-])(?=[a-z]*\d)[a-z\d]{3}(?=[\s-]20\d\d)/gi;

/** "07/16/2026": papers here have the day first, so one of them was misread. */
const NO_MONTH = /^\d{1,2}[/.-](?:1[3-9]|[2-9]\d)[/.-]/;

/** The edge of a photo makes "17/10/20" of a day in this year, or in the last one. */
const CUT_YEAR = /^\d{1,2}[/.-]\d{1,2}[/.-](?=20$)/;

function withWholeYear(written: string): string {
  const [start] = CUT_YEAR.exec(written) ?? [];
  if (!start) return written;
  const year = Number(businessDay().slice(0, 4));
  const isPast = (readDay(start + year) ?? '') <= businessDay();
  return start + (isPast ? year : year - 1);
}

/** The day of the payment. Those that the calendar doesn't have are none. */
export function extractSlipDay(text: string): SlipDay {
  const days = [...text.replace(MONTH, (word) => inLetters(word, 'L')).matchAll(DAY_IN_LINE)].flatMap(
    ({ 0: written, index }) => {
      const day = NO_MONTH.test(written) ? null : readDay(withWholeYear(written));
      // A sentence goes on in small letters.
      const before = text.slice(Math.max(0, index - LONGEST_LABEL), index).replace(/\n(?=[a-z])/g, ' ');
      // "15/10/2026 - 19/10/2026": somebody stayed so long.
      const isStart = /^\s*[-–]\s*\d/.test(text.slice(index + written.length));
      const isDay = day && day > EARLIEST && day < LATEST && isCalendarDay(day);
      const found = DAYS.findIndex((label) => label.test(before));
      const rank = found < 0 || (found > 0 && isStart) ? DAYS.length : found;
      return isDay && !OTHER_DAY.test(before) ? { day, rank } : [];
    },
  );
  const [clearest] = days.toSorted((a, b) => a.rank - b.rank);
  const alike = days.filter(({ rank }) => rank === clearest?.rank);
  const isGuessed = clearest && clearest.rank > 0 && alike.some(({ day }) => day !== clearest.day);
  // Whoever pays does so when all is over that the paper tells of.
  const past = alike.filter(({ day }) => day <= businessDay()).toSorted((a, b) => b.day.localeCompare(a.day));
  const first = (isGuessed && past[0]) || clearest;
  return { date: first?.day, ...(isGuessed && { isDateGuessed: true }) };
}

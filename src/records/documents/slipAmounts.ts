import { parseGroupedMoney } from '@/core/money/groupedMoney';
import { SHORT_MONTHS, twoDigits } from '@/core/time/businessTime';
import { isCalendarDay } from '@/core/time/calendarDays';

import { moneyPartOf, pickLargestAmountFromLine } from '../invoices/invoiceHintAmounts';
import { extractDate } from '../invoices/invoiceHints';
import { linesOf, type SlipFields } from './slipFields';

const CURRENCY = '(?:tzs|tsh|usd)';
const NUMBER = String.raw`\d[\d,]*(?:\.\d{1,2})?`;
const MONEY = String.raw`${CURRENCY}?\s*(${NUMBER})`;

const GROUPS = String.raw`\d{1,3}(?:,\d{3})+(?:\.\d{1,2})?`;

/** A bare number after it may be a day or a receipt. */
const PRINCIPAL = new RegExp(
  String.raw`(?:withdrawal\s+of|cash\s+deposit)[\s\S]{0,48}?\b(?:${CURRENCY}\s*(?=\d)|(?=${GROUPS}))(${NUMBER})`,
  'i',
);
const LABELLED = new RegExp(
  String.raw`\b(?:amount\s+debited|amount\s+credited|withdrawal\s+amount|deposit\s+amount|transaction\s+amount|cash\s+amount|total\s+amount|kiasi)\s*[:-]?\s*${MONEY}`,
  'i',
);
const BEFORE_VERB = new RegExp(
  String.raw`\b${CURRENCY}\s*(${NUMBER})\s*(?:debited|credited|withdrawn|deposited|paid|received)\b`,
  'i',
);
const WITH_CURRENCY = new RegExp(String.raw`\b${CURRENCY}[ \t]*(\d(?:[\d,. \t]*\d)?)`, 'gi');
/** What a slip also names, and nobody paid: what the bank took for it, tax that is part of it, what is left. */
const BESIDE = new RegExp(
  String.raw`\b(?:fees?|charges?|commission|tozo|makato|ada ya (?:muamala|huduma)|levy|vat|balance|salio)\b[^\d\n]{0,48}?${MONEY}`,
  'gi',
);
const CHARGES = new RegExp(
  String.raw`\b(?:bank\s+charges?|commission|service\s+charges?|fees?|tozo|makato|charges?)\s*[:-]?\s*${MONEY}`,
  'i',
);
const FEE = new RegExp(String.raw`\bfee\b\D{0,48}?${MONEY}`, 'i');

function amountAt(found: RegExpExecArray | null): number | undefined {
  return parseGroupedMoney(found?.[1]) ?? undefined;
}

function collectAmountCandidates(text: string): readonly number[] {
  const named = [LABELLED.exec(text), BEFORE_VERB.exec(text), ...text.matchAll(WITH_CURRENCY)];
  return [...new Set(named.flatMap((found) => amountAt(found) ?? []))];
}

const TOTAL = /\b(?:total|jumla|grand|amount|kiasi|payable)\b/i;
const IN_GROUPS = new RegExp(String.raw`(?<![\d,.])${GROUPS}(?![\d,])`, 'g');

/** Without a currency: totals, else what is written as amounts are. A bare number may be an account or a receipt. */
function plainCandidates(text: string): readonly number[] {
  const lines = linesOf(text).map((line) => moneyPartOf(line));
  const totals = lines.filter((line) => TOTAL.test(line)).map(pickLargestAmountFromLine);
  const written = lines.flatMap(
    (line) => line.match(IN_GROUPS)?.flatMap((amount) => parseGroupedMoney(amount) ?? []) ?? [],
  );
  return totals.some(Boolean) ? [Math.max(...totals)] : [...new Set(written)];
}

/** Of "1,000,000" a blurred photo may only show "1000,000", which would pass for a thousand. */
function withLostCommas(text: string): string {
  return text.replace(/(\d{4,}),(?=\d{3}(?!\d))/g, '$1');
}

export interface SlipAmount {
  readonly amount?: number;
  /** Several stand on it, or one that can't be read: the user says which. */
  readonly amountNeedsReview?: true;
}

/** What was paid, as printed. */
export function extractSlipAmount(printed: string, fields: SlipFields): SlipAmount {
  const text = withLostCommas(printed);
  const principal =
    pickLargestAmountFromLine(moneyPartOf(withLostCommas(fields.amount ?? ''))) || amountAt(PRINCIPAL.exec(text));
  if (principal) return { amount: principal };
  const beside = new Set([...text.matchAll(BESIDE)].map(amountAt));
  const paidAmong = (amounts: readonly number[]) => amounts.filter((amount) => !beside.has(amount));
  const named = paidAmong(collectAmountCandidates(text));
  const [amount, another] = named.length > 0 ? named : paidAmong(plainCandidates(text));
  if (another !== undefined || (!amount && fields.amount)) return { amountNeedsReview: true };
  return amount ? { amount } : {};
}

export function extractCharges(text: string): number | undefined {
  return amountAt(CHARGES.exec(text)) ?? amountAt(FEE.exec(text));
}

const AFTER_MONTH = /\b([a-z]{3})[a-z]*\s+(\d{1,2}),?\s+(20\d\d)\b/gi;
/** Messages of phones write "23/12/26". */
const DAY_FIRST = /\b(\d{1,2})(?:[./-](\d{1,2})[./-](?=20\d\d\b)|\/(\d{1,2})\/(?=2\d\b))(?:20)?(\d\d)\b/g;

/** The first day that the calendar has. */
export function extractSlipDate(text: string): string | undefined {
  const inWords = [...text.matchAll(AFTER_MONTH)].map(([, name = '', day, year]) => [
    year,
    SHORT_MONTHS.findIndex((month) => month.toLowerCase() === name.toLowerCase()) + 1,
    day,
  ]);
  const inNumbers = [...text.matchAll(DAY_FIRST)].map(([, day, month, other, year]) => [
    `20${year}`,
    month ?? other,
    day,
  ]);
  const days = [...inWords, ...inNumbers].map((parts) => parts.map((part) => twoDigits(Number(part))).join('-'));
  return extractDate(text) ?? days.find(isCalendarDay);
}

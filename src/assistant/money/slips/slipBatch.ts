import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { type SlipHints, slipKey } from '@/records/documents/slipHints';

import { tidy } from '../../language/phrases';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { readNote } from '../../reading/readNote';
import { isOnlyAmount, readShillings } from '../../reading/readReplyAmount';
import { readReplyDate } from '../../reading/readReplyDate';

/** One slip that was handed over. */
export type SlipBatchItem = {
  /** The file's name. */
  readonly label: string;
  readonly uri: string;
  readonly hints: SlipHints;
  /** The picture seems to show another one, too. */
  readonly hasMore?: boolean;
  /** The name of a slip that may be of the same payment: the user says whether it is. */
  readonly like?: string;
  /** The company's own account that the money has left, and the one that got it. */
  readonly from?: string;
  readonly into?: string;
  /** One of them that isn't in use any more. */
  readonly closed?: string;
  /** The company's invoices that it names, and that are still owed. */
  readonly invoices?: readonly string[];
};

/** Slips that wait until the user has said what the money was for. */
export type SlipBatchDraft = {
  readonly items: readonly SlipBatchItem[];
  readonly awaitingActionChoice: boolean;
  /** Typed by the user, in place of the slips' sum. */
  readonly totalAmount?: number;
  readonly narration?: string;
  /** Typed, in place of the slips' latest. */
  readonly date?: string;
  /** What the user has chosen while something else was asked, in his words. */
  readonly chosen?: string;
  /** What he wrote beside the slips, without saying what they were for. */
  readonly said?: string;
  /** They are what trucks have cost: only how much is open. */
  readonly isCost?: true;
};

export function startSlipBatchDraft(items: readonly SlipBatchItem[] = []): SlipBatchDraft {
  return { items, awaitingActionChoice: true };
}

/** As the session kept it. */
export function readSlipBatch(stored: JsonRecord): SlipBatchDraft {
  const items: readonly unknown[] = Array.isArray(stored.items) ? stored.items : [];
  return {
    items: items.filter(isJsonRecord).map(({ label, uri, hints, hasMore, like, from, into, closed, invoices }) => ({
      label: fieldText(label),
      uri: fieldText(uri),
      hints: isJsonRecord(hints) ? hints : {},
      hasMore: hasMore === true || undefined,
      like: fieldText(like) || undefined,
      from: fieldText(from) || undefined,
      into: fieldText(into) || undefined,
      closed: fieldText(closed) || undefined,
      invoices: Array.isArray(invoices) ? invoices.map(fieldText) : undefined,
    })),
    awaitingActionChoice: stored.awaitingActionChoice === true,
    totalAmount: Number(stored.totalAmount) || undefined,
    narration: fieldText(stored.narration) || undefined,
    date: fieldText(stored.date) || undefined,
    chosen: fieldText(stored.chosen) || undefined,
    said: fieldText(stored.said) || undefined,
    isCost: stored.isCost === true || undefined,
  };
}

/** Those that aren't among the others already; the same slip twice is new once. */
export function newSlips<Slip extends SlipBatchItem>(
  slips: readonly Slip[],
  others: readonly SlipBatchItem[] = [],
): readonly Slip[] {
  const known = new Set(others.map(({ hints }) => slipKey(hints)));
  return slips.filter(({ hints }) => {
    const key = slipKey(hints);
    const isNew = key === null || !known.has(key);
    known.add(key);
    return isNew;
  });
}

/** Whole ones. Dollars are never added to them. */
export function slipShillings({ amount = 0, currency = 'TZS' }: SlipHints): number {
  return currency === 'TZS' ? Math.round(amount) : 0;
}

export function sumSlipBatchAmounts(items: readonly SlipBatchItem[]): number {
  return items.reduce((sum, { hints }) => sum + slipShillings(hints), 0);
}

export function areInDollars(items: readonly SlipBatchItem[]): boolean {
  return items.length > 0 && items.every(({ hints }) => hints.currency === 'USD');
}

/** 0 while one of them is in doubt. */
export function sumOfDollars(items: readonly SlipBatchItem[]): number {
  const isKnown = items.every(({ hints }) => hints.amount);
  return isKnown ? items.reduce((sum, { hints }) => sum + (hints.amount ?? 0), 0) : 0;
}

export function effectiveSlipBatchAmount({ totalAmount, items }: SlipBatchDraft): number {
  return totalAmount || sumSlipBatchAmounts(items);
}

/** Whose money the total doesn't have. */
export function uncountedSlips(items: readonly SlipBatchItem[]): readonly SlipBatchItem[] {
  return items.filter(({ hints }) => slipShillings(hints) === 0);
}

/** Those that a total has which nobody typed: what isn't in the sum has no place in its books. */
export function countedSlips(items: readonly SlipBatchItem[]): readonly SlipBatchItem[] {
  const paid = items.filter(({ hints }) => slipShillings(hints) > 0);
  return paid.length > 0 ? paid : items;
}

/** The latest. */
export function pickSlipBatchDate(items: readonly SlipBatchItem[]): string | undefined {
  return items
    .flatMap(({ hints }) => hints.date ?? [])
    .sort()
    .at(-1);
}

function amountText({ amount, currency }: SlipHints): string {
  return amount ? formatMoneyWithCents(amount, currency) : '';
}

/** Slips in another currency alone are summed up in theirs. */
function totalText(batch: SlipBatchDraft): string {
  const shillings = effectiveSlipBatchAmount(batch);
  const [currency, another] = new Set(batch.items.map((item) => item.hints.currency));
  if (shillings > 0 || !currency || another) return formatMoneyWhole(shillings);
  const sum = batch.items.reduce((total, { hints }) => total + (hints.amount ?? 0), 0);
  return sum > 0 ? formatMoneyWithCents(sum, currency) : formatMoneyWhole(shillings);
}

const READ_ALONG = 120;

/** What the books say of the slips when the user has said nothing: a line for each. */
export function buildSlipBatchNarration(items: readonly SlipBatchItem[]): string {
  return items
    .map(({ label, hints }, index) => {
      const { reference, narration, rawText = '' } = hints;
      const words = tidy(narration || rawText.slice(0, READ_ALONG));
      return [label || `Slip ${index + 1}`, amountText(hints), reference && `ref ${reference}`, words]
        .filter(Boolean)
        .join(' · ');
    })
    .join('\n');
}

const SHILLINGS = /\b(?:tzs|tshs?|sh|shs|shilingi|shillings?)\b|\/=/i;

/** "Kiasi 250" for a lone slip in francs says which of its amounts was paid, and no shillings. */
function inOwnCurrency({ items }: SlipBatchDraft, amount: number, words: string): readonly SlipBatchItem[] | null {
  const [slip, another] = items;
  if (!slip || another || (slip.hints.currency ?? 'TZS') === 'TZS' || SHILLINGS.test(words)) return null;
  const { amount: read, amountsFound = [], amountNeedsReview, isAmountGuessed, ...hints } = slip.hints;
  return [read, ...amountsFound].includes(amount) ? [{ ...slip, hints: { ...hints, amount } }] : null;
}

/** "Nyota wamelipa invoice yao ya 4200" says what was owed: their slip knows what came. */
const OF_INVOICE = /\b(?:invoice|ankara)\s+(?:(?:yao|yake|yetu|ya|of|for)\s+)+(?:usd|tzs|dola)?\s*\d[\d,.]*(?![\w-])/gi;

export function withoutOwed(words: string): string {
  return words.replace(OF_INVOICE, ' ');
}

/** "Faini ya 816" names a truck: the slips know better what was paid. */
function typedAmount(reply: string): number | undefined {
  const words = withoutOwed(reply);
  const isSure = isOnlyAmount(words) || readNamedAmounts(words).some(({ isDoubtful }) => !isDoubtful);
  return isSure ? readShillings(words).amount : undefined;
}

/** The batch with the total, the day or the note of a reply. */
export function mergeSlipBatchFromText(batch: SlipBatchDraft, words: string): SlipBatchDraft {
  const { note, rest } = readNote(words);
  const amount = typedAmount(rest);
  const foreign = amount ? inOwnCurrency(batch, amount, rest) : null;
  return {
    ...batch,
    items: foreign ?? batch.items,
    totalAmount: (foreign ? undefined : amount) ?? batch.totalAmount,
    narration: note ?? batch.narration,
    date: readReplyDate(rest) ?? batch.date,
  };
}

/** The answers stand below it, to be tapped. */
const QUESTION_LINES = [
  'Hii ni nini?',
  'Baada ya kuchagua, sema chanzo / kwenda — mfano "kutoka supplier Qim" au "kutoka SELCOM kwenda PUMA".',
  'Au andika moja kwa moja: supplier "cash yard" = balance transfer · truck owner "Tuvi bin Kovaro" = personal expense · ' +
    '"revenue" = personal revenue.',
  'Unaweza kubadilisha: "kiasi …" · "maelezo …" · "tarehe …" kabla ya ndio.',
];

const SLIP_QUESTION = QUESTION_LINES.join('\n');

/** The total that was typed for a lone slip in shillings is that slip's. */
export function asTyped({ items, totalAmount }: SlipBatchDraft): readonly SlipBatchItem[] {
  const [slip, another] = items;
  const isItsOwn = totalAmount && slip && !another && (slip.hints.currency ?? 'TZS') === 'TZS';
  const { isAmountGuessed, amountNeedsReview, ...hints } = slip?.hints ?? {};
  return isItsOwn ? [{ ...slip, hints: { ...hints, amount: totalAmount } }] : items;
}

/** "Topup Mpaka 1200000" behind two slips means the one of so much: day and number are its own. */
export function onlyMeant(batch: SlipBatchDraft): SlipBatchDraft {
  const { items, totalAmount } = batch;
  const [slip, another] = items.filter(({ hints }) => totalAmount && slipShillings(hints) === totalAmount);
  return items.length > 1 && slip && !another ? { ...batch, items: [slip], totalAmount: undefined } : batch;
}

export function labelsOf(slips: readonly SlipBatchItem[]): string {
  return slips.map(({ label }) => label).join(', ');
}

export function toldRepeated(slips: readonly SlipBatchItem[]): string {
  return slips.length > 0 ? `Slip iliyorudiwa imehesabiwa mara moja: ${labelsOf(slips)}.` : '';
}

/** A line for each slip. */
export function listSlips(items: readonly SlipBatchItem[]): string {
  return items
    .map(({ label, hints }, index) => {
      const facts = [amountText(hints) || 'kiasi haijulikani', hints.date].filter(Boolean).join(' · ');
      return `${index + 1}. ${label} — ${facts}`;
    })
    .join('\n');
}

const HOW_MUCH = 'Ni gharama ya lori. Andika kilicholipwa, mf. "kiasi 500000", nami nitaiandaa.';

export function questionOf({ isCost }: SlipBatchDraft): string {
  return isCost ? HOW_MUCH : SLIP_QUESTION;
}

/** What was read, what it adds up to, and the question what it was for. */
export function formatSlipBatchSummary(batch: SlipBatchDraft): string {
  const { items, narration, totalAmount, date } = batch;
  // What is summed up in its own currency is in that sum.
  const isForeign = !totalText(batch).startsWith('TZS');
  const uncounted = totalAmount || isForeign ? [] : uncountedSlips(items).map(({ label }) => label);
  return [
    `${items.length === 1 ? 'Slip' : 'Slips'} zimepakiwa: ${items.length}\n`,
    listSlips(asTyped(batch)),
    `\nJumla: ${totalText(batch)}`,
    ...(uncounted.length > 0 ? [`Hazimo kwenye jumla: ${uncounted.join(', ')}. Andika jumla yote: "kiasi …".`] : []),
    ...(date ? [`Tarehe: ${date}`] : []),
    ...(narration ? [`\nMaelezo / narration:\n${narration}`] : []),
    `\n${questionOf(batch)}`,
  ].join('\n');
}

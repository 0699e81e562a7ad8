import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole, formatMoneyWithCents } from '@/core/money/moneyText';
import { type SlipHints, slipKey } from '@/records/documents/slipHints';

import { collapseWhitespace } from '../../language/phrases';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { readNote } from '../../reading/readNote';
import { isOnlyAmount, readReplyShillings } from '../../reading/readReplyAmount';
import { readReplyDate } from '../../reading/readReplyDate';

/** A slip that the user has uploaded or pasted. */
export type SlipBatchItem = {
  /** The file's name. */
  readonly label: string;
  readonly uri: string;
  readonly hints: SlipHints;
  /** There seems to be another slip in the picture. */
  readonly hasMore?: boolean;
  /** The name of another slip that may show the same payment. The user is asked. */
  readonly like?: string;
  /** The company's own accounts on the slip: `from` has paid, `into` has received. */
  readonly from?: string;
  readonly into?: string;
  /** `from` or `into`, if this account is closed. */
  readonly closed?: string;
  /** Unpaid invoices of the company that the slip is for. */
  readonly invoices?: readonly string[];
};

/** Slips that wait until the user says what the money was for. */
export type SlipBatchDraft = {
  readonly items: readonly SlipBatchItem[];
  readonly awaitingActionChoice: boolean;
  /** Typed by the user. Replaces the sum of the slips. */
  readonly totalAmount?: number;
  readonly narration?: string;
  /** Typed by the user. Replaces the latest date on the slips. */
  readonly date?: string;
  /** The user's choice, as typed, while another question has to be answered first. */
  readonly chosen?: string;
  /** What the user wrote with the slips, if it doesn't say what they are for. */
  readonly said?: string;
  /** The slips are truck costs, and only an amount is missing. */
  readonly isCost?: true;
};

export function startSlipBatchDraft(items: readonly SlipBatchItem[] = []): SlipBatchDraft {
  return { items, awaitingActionChoice: true };
}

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

/** The slips that aren't in `others`. Duplicates among them are left out, too. */
export function removeKnownSlips<Slip extends SlipBatchItem>(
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

/** Whole shillings. 0 for other currencies. */
export function slipShillings({ amount = 0, currency = 'TZS' }: SlipHints): number {
  return currency === 'TZS' ? Math.round(amount) : 0;
}

export function sumSlipBatchAmounts(items: readonly SlipBatchItem[]): number {
  return items.reduce((sum, { hints }) => sum + slipShillings(hints), 0);
}

export function areInDollars(items: readonly SlipBatchItem[]): boolean {
  return items.length > 0 && items.every(({ hints }) => hints.currency === 'USD');
}

/** 0 if the amount on one of the slips is unclear. */
export function sumSlipDollars(items: readonly SlipBatchItem[]): number {
  const isKnown = items.every(({ hints }) => hints.amount);
  return isKnown ? items.reduce((sum, { hints }) => sum + (hints.amount ?? 0), 0) : 0;
}

export function effectiveSlipBatchAmount({ totalAmount, items }: SlipBatchDraft): number {
  return totalAmount || sumSlipBatchAmounts(items);
}

/** The slips that the total in shillings leaves out. */
export function findSlipsOutsideTotal(items: readonly SlipBatchItem[]): readonly SlipBatchItem[] {
  return items.filter(({ hints }) => slipShillings(hints) === 0);
}

/** The slips that make up the total in shillings. Only these are mentioned in the recorded note. */
export function findSlipsInTotal(items: readonly SlipBatchItem[]): readonly SlipBatchItem[] {
  const paid = items.filter(({ hints }) => slipShillings(hints) > 0);
  return paid.length > 0 ? paid : items;
}

/** The latest date on the slips. */
export function pickSlipBatchDate(items: readonly SlipBatchItem[]): string | undefined {
  return items
    .flatMap(({ hints }) => hints.date ?? [])
    .sort()
    .at(-1);
}

function amountText({ amount, currency }: SlipHints): string {
  return amount ? formatMoneyWithCents(amount, currency) : '';
}

/** If all slips have the same foreign currency, the total is in this currency. */
function totalText(batch: SlipBatchDraft): string {
  const shillings = effectiveSlipBatchAmount(batch);
  const [currency, another] = new Set(batch.items.map((item) => item.hints.currency));
  if (shillings > 0 || !currency || another) return formatMoneyWhole(shillings);
  const sum = batch.items.reduce((total, { hints }) => total + (hints.amount ?? 0), 0);
  return sum > 0 ? formatMoneyWithCents(sum, currency) : formatMoneyWhole(shillings);
}

const READ_ALONG = 120;

/** The note that is recorded if the user writes none: one line for each slip. */
export function buildSlipBatchNarration(items: readonly SlipBatchItem[]): string {
  return items
    .map(({ label, hints }, index) => {
      const { reference, narration, rawText = '' } = hints;
      const words = collapseWhitespace(narration || rawText.slice(0, READ_ALONG));
      return [label || `Slip ${index + 1}`, amountText(hints), reference && `ref ${reference}`, words]
        .filter(Boolean)
        .join(' · ');
    })
    .join('\n');
}

const SHILLINGS = /\b(?:tzs|tshs?|sh|shs|shilingi|shillings?)\b|\/=/i;

/**
 * If the only slip is in another currency, "kiasi 250" (amount 250) chooses one of its amounts and doesn't mean
 * shillings.
 */
function inOwnCurrency({ items }: SlipBatchDraft, amount: number, words: string): readonly SlipBatchItem[] | null {
  const [slip, another] = items;
  if (!slip || another || (slip.hints.currency ?? 'TZS') === 'TZS' || SHILLINGS.test(words)) return null;
  const { amount: read, amountsFound = [], amountNeedsReview, isAmountGuessed, ...hints } = slip.hints;
  return [read, ...amountsFound].includes(amount) ? [{ ...slip, hints: { ...hints, amount } }] : null;
}

/** "Invoice yao ya 4200" (their invoice of 4200) tells what the customer owed. The slip shows what was paid. */
const OF_INVOICE = /\b(?:invoice|ankara)\s+(?:(?:yao|yake|yetu|ya|of|for)\s+)+(?:usd|tzs|dola)?\s*\d[\d,.]*(?![\w-])/gi;

export function removeOwedAmount(words: string): string {
  return words.replace(OF_INVOICE, ' ');
}

/**
 * A doubtful figure may be a truck, as in "faini ya 816" (a fine for truck 816). Then the amount on the slip counts.
 */
function typedAmount(reply: string): number | undefined {
  const words = removeOwedAmount(reply);
  const isSure = isOnlyAmount(words) || readMentionedAmounts(words).some(({ isDoubtful }) => !isDoubtful);
  return isSure ? readReplyShillings(words).amount : undefined;
}

/** Changes the total, the date or the note of a batch as a reply says. */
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

/** The answers appear below the question as buttons. */
const QUESTION_LINES = [
  'Hii ni nini?',
  'Baada ya kuchagua, sema chanzo / kwenda — mfano "kutoka supplier Qim" au "kutoka SELCOM kwenda PUMA".',
  'Au andika moja kwa moja: supplier "cash yard" = balance transfer · truck owner "Tuvi bin Kovaro" = personal expense · ' +
    '"revenue" = personal revenue.',
  'Unaweza kubadilisha: "kiasi …" · "maelezo …" · "tarehe …" kabla ya ndio.',
];

const SLIP_QUESTION = QUESTION_LINES.join('\n');

/** If there is only one slip, in shillings, a typed total is its amount. */
export function applyTypedTotal({ items, totalAmount }: SlipBatchDraft): readonly SlipBatchItem[] {
  const [slip, another] = items;
  const isItsOwn = totalAmount && slip && !another && (slip.hints.currency ?? 'TZS') === 'TZS';
  const { isAmountGuessed, amountNeedsReview, ...hints } = slip?.hints ?? {};
  return isItsOwn ? [{ ...slip, hints: { ...hints, amount: totalAmount } }] : items;
}

/**
 * After two slips, "topup Mpaka 1200000" means only the slip with this amount. Its date and reference are then used.
 */
export function selectSlipByTypedAmount(batch: SlipBatchDraft): SlipBatchDraft {
  const { items, totalAmount } = batch;
  const [slip, another] = items.filter(({ hints }) => totalAmount && slipShillings(hints) === totalAmount);
  return items.length > 1 && slip && !another ? { ...batch, items: [slip], totalAmount: undefined } : batch;
}

export function joinSlipLabels(slips: readonly SlipBatchItem[]): string {
  return slips.map(({ label }) => label).join(', ');
}

export function repeatedSlipsMessage(slips: readonly SlipBatchItem[]): string {
  return slips.length > 0 ? `Slip iliyorudiwa imehesabiwa mara moja: ${joinSlipLabels(slips)}.` : '';
}

export function formatSlipList(items: readonly SlipBatchItem[]): string {
  return items
    .map(({ label, hints }, index) => {
      const facts = [amountText(hints) || 'kiasi haijulikani', hints.date].filter(Boolean).join(' · ');
      return `${index + 1}. ${label} — ${facts}`;
    })
    .join('\n');
}

const HOW_MUCH = 'Hii ni gharama ya lori. Andika kiasi kilicholipwa, mf. "kiasi 500000", niiandae.';

export function slipBatchQuestion({ isCost }: SlipBatchDraft): string {
  return isCost ? HOW_MUCH : SLIP_QUESTION;
}

/** What was read from the slips, their total, and the question what they are for. */
export function formatSlipBatchSummary(batch: SlipBatchDraft): string {
  const { items, narration, totalAmount, date } = batch;
  // A total in a foreign currency includes all slips.
  const isForeign = !totalText(batch).startsWith('TZS');
  const uncounted = totalAmount || isForeign ? [] : findSlipsOutsideTotal(items).map(({ label }) => label);
  return [
    `${items.length === 1 ? 'Slip' : 'Slips'} zimepakiwa: ${items.length}\n`,
    formatSlipList(applyTypedTotal(batch)),
    `\nJumla: ${totalText(batch)}`,
    ...(uncounted.length > 0 ? [`Hazijajumlishwa: ${uncounted.join(', ')}. Andika jumla ya zote: "kiasi …".`] : []),
    ...(date ? [`Tarehe: ${date}`] : []),
    ...(narration ? [`\nMaelezo / narration:\n${narration}`] : []),
    `\n${slipBatchQuestion(batch)}`,
  ].join('\n');
}

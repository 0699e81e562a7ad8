/*
 * Decides from fixed English and Swahili phrases whether a text is about a personal expense or
 * revenue, and which of the two. The phrase lists also feed the openings that the draft reader
 * cuts off before it looks for names, so a new phrase affects both. Requests for exports and
 * balance reports are ruled out before a conversation starts.
 */
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { isAnyBalanceReportRequest } from '../../language/balanceReportRequest';
import { createExactPhraseRegex, createPhraseRegex, createPoliteExactPhraseRegex } from '../../language/phrases';

/** An expense that the company pays for a truck owner, or income that it receives for one. */
export type PersonalFinanceKind = 'expense' | 'revenue';

const EXPENSE_PHRASES =
  'personal expense, personal expenses, toa kutoka supplier, take from supplier, toa kwenye supplier, personal gharama, ' +
  'gharama ya mmiliki, rekodi gharama, matumizi binafsi, matumizi ya binafsi, gharama binafsi, gharama ya binafsi, expense ya binafsi';
const REVENUE_PHRASES =
  'personal revenue, personal mapato, mapato ya mmiliki, revenue ya mmiliki, rekodi mapato, mapato binafsi, mapato ya binafsi, revenue binafsi, revenue ya binafsi';
const BARE_REVENUE_PHRASES = 'personal revenue, personal revenues, revenue, revenues, mapato';

/** Phrases that start the conversation. They are never part of a name. */
export const PERSONAL_OPENINGS = `${EXPENSE_PHRASES}, ${REVENUE_PHRASES}, ${BARE_REVENUE_PHRASES}, toa kutoka, take from`;

const IS_EXPENSE = createPhraseRegex(EXPENSE_PHRASES);
const IS_REVENUE = createPhraseRegex(REVENUE_PHRASES);
/**
 * These words are too general to be looked for inside a text, so they must be all of it: "mapato"
 * gives revenue, but "mapato ya shamba" doesn't.
 */
const ONLY_REVENUE = createExactPhraseRegex(BARE_REVENUE_PHRASES);
const BARE_EXPENSE = createPoliteExactPhraseRegex('personal expense, personal expenses, toa kutoka supplier');
const BARE_REVENUE = createPoliteExactPhraseRegex(BARE_REVENUE_PHRASES);
const OWNERS = createPhraseRegex('personal, mmiliki, owner');
const MONEY_OUT = createPhraseRegex('expense, gharama, toa, deduct, minus');
const MONEY_IN = createPhraseRegex('revenue, mapato, ingiza');

const PERSONAL = createPhraseRegex(
  'personal expense, personal expenses, personal revenue, personal revenues, personal finance, toa kutoka supplier',
);
const EXPORTS = createPhraseRegex('export, download, toa, nipatie, nipe, share, print');
const FORMATS = createPhraseRegex('pdf, excel, xlsx, picture, picha, photo, png, voucher');

/** Whether a text contains one of the exact phrases, not just similar words. */
export function mentionsPersonalFinance(text: string): boolean {
  return IS_EXPENSE.test(text) || IS_REVENUE.test(text) || BARE_REVENUE.test(text.trim());
}

/**
 * Goes from strict to loose: the bare revenue words, the fixed phrases, and last a word for the
 * owner together with a word for money going out or in. "Toa 50000 kwa mmiliki" passes only the
 * last step and gives "expense". If both directions occur there, expense wins.
 */
export function parseKind(text: string): PersonalFinanceKind | null {
  const said = normalizeAssistantText(text).replace(/[.!?]+$/, '');
  if (ONLY_REVENUE.test(said)) return 'revenue';
  if (IS_EXPENSE.test(said)) return 'expense';
  if (IS_REVENUE.test(said)) return 'revenue';
  if (!OWNERS.test(said)) return null;
  if (MONEY_OUT.test(said)) return 'expense';
  return MONEY_IN.test(said) ? 'revenue' : null;
}

export function isPersonalFinanceExportRequest(text: string): boolean {
  // All three lists must match. "Toa" is an export word and also opens an expense, so "toa kutoka
  // supplier PUMA" matches the first two lists, and only the missing file format keeps it from
  // being taken for an export.
  return [PERSONAL, EXPORTS, FORMATS].every((words) => words.test(text));
}

/** An owner's name alone also starts an expense: see `startOwnerExpense`. */
export function isPersonalFinanceStart(text: string): boolean {
  return !isPersonalFinanceExportRequest(text) && !isAnyBalanceReportRequest(text) && parseKind(text) !== null;
}

export function isBarePersonalFinanceStart(text: string): boolean {
  return BARE_EXPENSE.test(text.trim());
}

export function isBarePersonalRevenueStart(text: string): boolean {
  return BARE_REVENUE.test(text.trim());
}

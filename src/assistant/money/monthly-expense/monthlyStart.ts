import { createPhraseRegex, createPoliteExactPhraseRegex, createStartPhraseRegex } from '../../language/phrases';

export type MonthlyMode = 'create' | 'edit' | 'pay';

const SHOWS = createStartPhraseRegex('open, show, fungua, export, list, linganisha, compare');
const FILES = createPhraseRegex('upload, excel, pdf, expense file, supplier statement');
const INVOICES = createPhraseRegex('invoice, ankara');
const CREATES =
  'monthly expense mpya, new monthly expense, monthly expense, monthly expenses, monthly cost, monthly costs, indirect expense, indirect expenses, gharama ya mwezi, matumizi ya mwezi, ' +
  'post monthly, weka monthly, ongeza monthly, record monthly, post monthly expense, weka monthly expense, ongeza monthly expense, ' +
  'record monthly expense, rekodi monthly expense, add monthly expense';
const EDITS =
  'edit monthly expense, badilisha monthly expense, rekebisha monthly, update monthly expense, edit indirect expense, ' +
  'badilisha gharama ya mwezi';
const PAYS =
  'lipa monthly expense, pay monthly expense, rekodi malipo monthly, monthly expense payment, lipa indirect expense, ' +
  'malipo ya monthly expense';
const [IS_NEW, IS_EDIT] = [createPhraseRegex(CREATES), createPhraseRegex(EDITS)];
const IS_PAYMENT = createPhraseRegex(
  `${PAYS}, lipa registration, malipo registration, pay registration, rekodi malipo registration, malipo gawa, lipa gawa`,
);
const NAMES_PAYMENT = createPhraseRegex(PAYS);
const PAYS_ALL = /^(?:lipa|lipia|pay)\s+(?:all|zote)\b.*\b(?:monthly|indirect)\s+(?:expenses?|costs?)\b/i;
const SHARED_PAYMENT =
  /\b(?:lipa|malipo|pay|rekodi malipo)\b.*\b(?:registration|jina la usajili|usajili|gawa|mgawanyo|split)\b/i;
const SHARED = /\b(?:gawa|mgawanyo|split)\b.*\b(?:registration|jina|usajili|magari|truck|lori)\b/i;
const BARE = createPoliteExactPhraseRegex('monthly expense, indirect expense, gharama ya mwezi');

/** Phrases that start the conversation. They are never part of a name. */
export const MONTHLY_OPENINGS = `${EDITS}, ${PAYS}, ${CREATES}, rekodi malipo, lipa, malipo, pay`;
/** Phrases that are removed before a cost is searched for. */
export const SEARCH_OPENINGS = `${EDITS}, ${PAYS}`;

export function isMonthlyExpenseEditStart(text: string): boolean {
  return !SHOWS.test(text.trim()) && IS_EDIT.test(text);
}

export function isMonthlyExpensePayStart(text: string): boolean {
  return !INVOICES.test(text) && (IS_PAYMENT.test(text) || SHARED_PAYMENT.test(text));
}

/** Whether one payment is shared by the trucks of a company. */
export function isRegistrationSplitPayStart(text: string): boolean {
  return !INVOICES.test(text) && (SHARED_PAYMENT.test(text) || SHARED.test(text));
}

export function isMonthlyExpenseStart(text: string): boolean {
  if (SHOWS.test(text.trim()) || FILES.test(text)) return false;
  return !isMonthlyExpenseEditStart(text) && !isMonthlyExpensePayStart(text) && IS_NEW.test(text);
}

export function isBareMonthlyExpenseStart(text: string): boolean {
  return BARE.test(text.trim());
}

export function detectStartMode(text: string): MonthlyMode | null {
  if (isMonthlyExpenseEditStart(text)) return 'edit';
  // "Lipa monthly expense … invoice 12" (pay …) is a payment of a monthly expense, although it mentions an invoice.
  if (isMonthlyExpensePayStart(text) || NAMES_PAYMENT.test(text) || PAYS_ALL.test(text)) return 'pay';
  return isMonthlyExpenseStart(text) ? 'create' : null;
}

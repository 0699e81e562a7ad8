import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { readInvoicePersonDisplayName } from '@/records/invoices/invoiceParties';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';
import { findInvoiceNumbers } from '@/records/invoices/numbers/invoiceReferences';
import { readBankAccountSearchHaystack } from '@/records/matching/bankAccounts';

import { loadInvoicePayments } from '../answers/reading/companyLists';
import { collapseWhitespace } from '../language/phrases';
import { isQuestionMessage } from '../language/questionChecks';
import { loadBanks } from '../lists/moneyLists';
import { accountNameSuggestions, findAccount } from '../money/accounts';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readReplyDate, removeDates } from '../reading/readReplyDate';
import { findMentionedLines } from '../uploads/spokenLine';
import { isStatementPaymentRequest, type MissingPayment, missingPayments } from './missingPayments';
import type { CustomerStatementDraft } from './statementDraft';

type Rows = readonly JsonRecord[];

const LAST_PAYMENTS = 10;

/** The account that got all recent payments for invoices of the same company. */
function usualAccount(payments: Rows, accounts: Rows, { company, currency }: MissingPayment): string | undefined {
  const own = payments.filter(({ invoice }) => {
    const paid = isJsonRecord(invoice) ? invoice : {};
    return readInvoicePersonDisplayName(paid) === company && readInvoiceRowCurrency(paid).toUpperCase() === currency;
  });
  const last = own.toSorted((a, b) => fieldText(b.payment_date).localeCompare(fieldText(a.payment_date)));
  const [only, another] = new Set(last.slice(0, LAST_PAYMENTS).map(({ account_id }) => fieldText(account_id)));
  const account = another ? undefined : accounts.find(({ id }) => fieldText(id) === only);
  return account && nameOf(account);
}

const nameOf = (account: JsonRecord) =>
  `${fieldText(account.account_name)} ${fieldText(account.currency).toUpperCase()}`.trim();

function withPayments(
  draft: CustomerStatementDraft,
  change: (payment: MissingPayment) => Partial<CustomerStatementDraft['lines'][number]>,
): CustomerStatementDraft {
  const missing = new Map(missingPayments(draft).map((payment) => [payment.number, payment]));
  const lines = draft.lines.map((line) => {
    const payment = missing.get(line.invoiceNumber);
    return payment ? { ...line, ...change(payment) } : line;
  });
  return { ...draft, lines };
}

/** Adds the account that the customer names, or else the usual one. */
async function withAccounts(token: string, draft: CustomerStatementDraft): Promise<CustomerStatementDraft> {
  const [accounts, payments] = await Promise.all([loadBanks(token), loadInvoicePayments(token).catch(() => [])]);
  return withPayments(draft, (payment) => {
    const named = payment.account && findAccount(accounts, payment.account, payment.currency);
    const account = named && accounts.find(({ id }) => fieldText(id) === named.id);
    const isRight = named && named.currency === payment.currency;
    return { paidInto: account && isRight ? nameOf(account) : usualAccount(payments, accounts, payment) };
  });
}

const ABOUT_PAYMENTS =
  /\b(?:hapana|weka|iwe|ni|ilikuwa|yalikuwa|was|were|ile|hiyo|hayo|hizo|zote|yote|malipo|tarehe|date|payments?|kwenye|kwa|into|in|to|akaunti|account|the|on|imeingia|yameingia|ziliingia|zimeingia|pesa|hela|fedha|money|(?:ni|tu)me(?:zi|i|ya)?(?:toa|weka)|ziko|iko|zipo|yako|went|came|received|tafadhali|please|ya|za)\b|[,.]/gi;

interface NamedPayments {
  readonly payments: readonly MissingPayment[];
  /** The text without the words that name the payments. */
  readonly rest: string;
}

/** Finds payments by invoice, truck or amount, as in "hiyo 3,400 usd" (that one of 3,400 USD). */
export function findMentionedPayments(words: string, draft: CustomerStatementDraft): NamedPayments | null {
  const payments = missingPayments(draft);
  const numbers = findInvoiceNumbers(words);
  const keys = numbers.map(normalizeInvoiceNumberKey);
  const byNumber = payments.filter(({ number }) => keys.includes(normalizeInvoiceNumberKey(number)));
  const rest = numbers.reduce((left, number) => left.replace(number, ' '), words);
  if (byNumber.length > 0 || numbers.length > 0) return byNumber.length > 0 ? { payments: byNumber, rest } : null;
  const lines = payments.map(({ amount, invoice }, at) => ({
    ...{ line: at + 1, words: '', amount, truck: invoice.truck ?? '', day: '' },
  }));
  const [named] = findMentionedLines(words, lines).filter(({ isPointed }) => isPointed);
  return named ? { payments: named.lines.flatMap((line) => payments[line - 1] ?? []), rest: named.rest } : null;
}

const EXCEPT = /\b(?:isipokuwa|kasoro|ila|except|but not|bila|without|sio|siyo|not)\b/i;

/** "Weka malipo ya HC-0361 tu" (enter only the payment for HC-0361) leaves out the others. */
export function applyPaymentSelection(words: string, draft: CustomerStatementDraft): CustomerStatementDraft {
  const named = isStatementPaymentRequest(words, draft) ? findMentionedPayments(words, draft)?.payments : undefined;
  if (!named) return draft;
  const isWanted = ({ number }: MissingPayment) => named.some((each) => each.number === number) !== EXCEPT.test(words);
  return withPayments(draft, (payment) => (isWanted(payment) ? {} : { paid: undefined }));
}

/** "Tarehe ni 14 okt" (the date is 14 Oct) corrects the payments that were just listed. */
export function isPaymentDateReply(words: string, { asks }: CustomerStatementDraft): boolean {
  return asks === 'payments' && readReplyDate(words) !== null && readMentionedAmounts(words).length === 0;
}

const CLAUSES = /[,;]\s+|\s+(?:na|and)\s+/i;

/**
 * Applies a correction such as "HL-0362 iliingia dollars account" (HL-0362 went to the dollar account). Null if the
 * reply has none.
 */
export async function correctPayments(
  words: string,
  draft: CustomerStatementDraft,
  token: string,
): Promise<CustomerStatementDraft | null> {
  if (isQuestionMessage(words)) return null;
  const clauses = words.split(CLAUSES);
  // "HC-0190 tarehe 12, QT-0354 tarehe 18" (the 12th, the 18th) has two corrections.
  const [first = '', ...others] = clauses;
  if (others.length > 0 && clauses.every((clause) => findMentionedPayments(clause, draft))) {
    const changed = await correctPayments(first, draft, token);
    return changed && correctPayments(others.join(', '), changed, token);
  }
  const named = findMentionedPayments(words, draft);
  const { payments: meant, rest } = named ?? { payments: missingPayments(draft), rest: words };
  const isMeant = ({ number }: MissingPayment) => meant.some((each) => each.number === number);
  const name = collapseWhitespace(removeDates(rest).replace(ABOUT_PAYMENTS, ' '));
  const day = readReplyDate(words);
  const accounts = name ? await loadBanks(token) : [];
  const likes = (label: string) => name.split(' ').every((word) => label.toLowerCase().includes(word.toLowerCase()));
  const isProposed = name !== '' && meant.some(({ account = '' }) => likes(account));
  const found = (currency: MissingPayment['currency']) => {
    const account = name && !isProposed ? findAccount(accounts, name, currency) : null;
    const row = accounts.find(({ id }) => fieldText(id) === account?.id);
    // "Invoice mpya ni ya QIM" (the new invoice is QIM's) doesn't name an account, because all words must fit.
    const isWhole =
      row && name.split(' ').every((word) => readBankAccountSearchHaystack(row).includes(word.toLowerCase()));
    return isWhole && account?.currency === currency ? row : undefined;
  };
  // The user sees the date before anything is booked, so the words around it don't matter.
  const isOfDay = day !== null && (name === '' || named !== null || isPaymentDateReply(words, draft));
  const isKnown = isOfDay || (name !== '' && (isProposed || meant.some(({ currency }) => found(currency))));
  if (!isKnown || meant.length === 0) return null;
  return withPayments(draft, (payment) => {
    const account = isMeant(payment) ? found(payment.currency) : undefined;
    return { ...(day && isMeant(payment) && { paidOn: day }), ...(account && { paidInto: nameOf(account) }) };
  });
}

function paymentLine({ number, amount, currency, paidOn, account }: MissingPayment): string {
  return `• ${number} · ${formatMoneyWithCents(amount, currency)} · ${paidOn ?? 'leo'} → ${account ?? 'akaunti gani?'}`;
}

/** Lists the customer's payments. A yes books them, if all accounts are known. */
export async function buildPaymentSummary(token: string, statement: CustomerStatementDraft) {
  const draft = await withAccounts(token, statement);
  const payments = missingPayments(draft);
  const unknown = payments.find(({ account }) => !account);
  const names = unknown
    ? accountNameSuggestions(await loadBanks(token)).filter((name) => name.endsWith(unknown.currency))
    : [];
  const list = [
    `💰 Malipo ya ${draft.customerLabel} ambayo bado hayapo kwenye vitabu vyetu:`,
    ...payments.map(paymentLine),
  ].join('\n');
  const next = unknown
    ? `Malipo ya ${unknown.number} yaliingia akaunti gani?`
    : 'Jibu **ndio** kuyaweka yote, au taja akaunti au tarehe nyingine. **ghairi** = acha.';
  return {
    list,
    message: `${list}\n${next}`,
    draft: { ...draft, awaitingConfirmation: !unknown, asks: 'payments' as const },
    suggestions: unknown ? [...names, 'ghairi'] : ['ndio', 'ghairi'],
  };
}

/**
 * Each part of a message may have a correction: "wamelipa mara mbili. Pesa ziko petty cash dar" (they paid twice. The
 * money is in petty cash Dar).
 */
export async function correctPaymentsByClause(
  words: string,
  draft: CustomerStatementDraft,
  token: string,
): Promise<CustomerStatementDraft | null> {
  const whole = await correctPayments(words, draft, token);
  if (whole) return whole;
  let told: CustomerStatementDraft | null = null;
  for (const clause of words.split(/[,.;]\s+/)) told = (await correctPayments(clause, told ?? draft, token)) ?? told;
  return told;
}

const WHERE = /\b(?:petty|float|akaunti|account|a\/c|benki?|bank|operations|collections|dollars?|dola)\b/i;

/** "Ziko petty cash dar" (it's in petty cash Dar) names the account of the listed payments. */
export function isPaymentAccountReply(words: string, { asks }: CustomerStatementDraft): boolean {
  return asks === 'payments' && WHERE.test(words);
}

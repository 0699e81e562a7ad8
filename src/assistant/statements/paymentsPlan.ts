import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { normalizeInvoiceNumberKey } from '@/records/invoices/invoiceNumberMatch';
import { readInvoicePersonDisplayName } from '@/records/invoices/invoiceParties';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import { readBankAccountSearchHaystack } from '@/records/matching/bankAccounts';

import { loadInvoicePayments } from '../answers/reading/companyLists';
import { orderIn } from '../imports/lineOrder';
import { tidy } from '../language/phrases';
import { hasQuestionWord } from '../language/questionTests';
import { loadBanks } from '../lists/moneyLists';
import { accountNames, findAccount } from '../money/accounts';
import { readNamedAmounts } from '../reading/namedAmounts';
import { readReplyDate, withoutDays } from '../reading/readReplyDate';
import { linesNamedIn } from '../uploads/spokenLine';
import { asksForPayments, type MissingPayment, missingPayments } from './paidByCustomer';
import { askWhichWasLess, withTotalKept } from './paidInAll';
import type { CustomerStatementDraft } from './statementDraft';

type Rows = readonly JsonRecord[];
type Line = CustomerStatementDraft['lines'][number];

const LAST_PAYMENTS = 10;

/** Where the last payments of the same company's invoices went, if all went there. */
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

/** The statement with the same change in the lines of these payments. */
function withPayments(
  draft: CustomerStatementDraft,
  change: (payment: MissingPayment, line: Line) => Partial<Line>,
): CustomerStatementDraft {
  const missing = new Map(missingPayments(draft).map((payment) => [payment.number, payment]));
  const lines = draft.lines.map((line) => {
    const payment = missing.get(line.invoiceNumber);
    return payment ? { ...line, ...change(payment, line) } : line;
  });
  return { ...draft, lines: withTotalKept(draft.lines, lines) };
}

/** Each payment with the account that it reached: the one that the customer names, else the usual one. */
async function withAccounts(token: string, draft: CustomerStatementDraft): Promise<CustomerStatementDraft> {
  const [accounts, payments] = await Promise.all([loadBanks(token), loadInvoicePayments(token).catch(() => [])]);
  return withPayments(draft, (payment) => {
    const named = payment.account && findAccount(accounts, payment.account, payment.currency);
    const account = named && accounts.find(({ id }) => fieldText(id) === named.id);
    const isRight = named && named.currency === payment.currency;
    return { paidInto: account && isRight ? nameOf(account) : usualAccount(payments, accounts, payment) };
  });
}

const ABOUT_PAYMENTS = new RegExp(
  wrapped`
    \b(?:
      hapana|weka|iwe|ni|ilikuwa|yalikuwa|was|were|ile|hiyo|hayo|hizo|zote|yote|malipo|tarehe|date|payments?|kwenye|
      kwa|into|in|to|akaunti|account|the|on|(?:i|zi|ya)(?:me|li)(?:ingia|fika|tumwa)|pesa|hela|fedha|money|
      (?:ni|tu)me(?:zi|i|ya)?(?:toa|weka)|(?:i|zi|ya)(?:ko|po)|went|came|received|tafadhali|please|ya|za
    )\b|[,.]
  `,
  'gi',
);

interface NamedPayments {
  readonly payments: readonly MissingPayment[];
  /** What else is said. */
  readonly rest: string;
}

/** The payments that a reply names by invoice, truck or amount: "hiyo 3,400 usd". */
export function paymentsNamed(words: string, draft: CustomerStatementDraft): NamedPayments | null {
  const payments = missingPayments(draft);
  const numbers = invoiceNumbersIn(words);
  const keys = numbers.map(normalizeInvoiceNumberKey);
  const byNumber = payments.filter(({ number }) => keys.includes(normalizeInvoiceNumberKey(number)));
  const rest = numbers.reduce((left, number) => left.replace(number, ' '), words);
  if (byNumber.length > 0 || numbers.length > 0) return byNumber.length > 0 ? { payments: byNumber, rest } : null;
  const lines = payments.map(({ amount, invoice }, at) => ({
    ...{ line: at + 1, words: '', amount, truck: invoice.truck ?? '', day: '' },
  }));
  const [named] = linesNamedIn(words, lines).filter(({ isPointed }) => isPointed);
  return named ? { payments: named.lines.flatMap((line) => payments[line - 1] ?? []), rest: named.rest } : null;
}

const EXCEPT = /\b(?:isipokuwa|kasoro|ila|except|but not|bila|without|sio|siyo|not)\b/i;

/** "Weka malipo ya HC-0361 tu": the statement without the other payments. */
export function withPaymentsChosen(words: string, draft: CustomerStatementDraft): CustomerStatementDraft {
  const named = asksForPayments(words, draft) ? paymentsNamed(words, draft)?.payments : undefined;
  if (!named) return draft;
  const isWanted = ({ number }: MissingPayment) => named.some((each) => each.number === number) !== EXCEPT.test(words);
  return withPayments(draft, (payment) => (isWanted(payment) ? {} : { paid: undefined }));
}

/** "Tarehe ni 14 okt, nimeona bank", while the payments are summed up. */
export function saysDay(words: string, { asks }: CustomerStatementDraft): boolean {
  return asks === 'payments' && readReplyDate(words) !== null && readNamedAmounts(words).length === 0;
}

const CLAUSES = /[,;]\s+|\s+(?:na|and)\s+/i;

/** What a line says was sent, where it has no more than that, goes with it. */
function withAmount({ paid, amount, amountUsd }: Line, sent: number): Partial<Line> {
  return {
    paid: sent,
    ...(amount === paid && { amount: sent }),
    ...(amountUsd !== undefined && amountUsd === paid && { amountUsd: sent }),
  };
}

/** "Ya tatu hawajalipa", "QT-0294 haijaingia" */
const NOT_PAID =
  /^\D*\b(?:ha(?:wa|i|zi|ya|ja)(?:ja)?\w*(?:lip|tum|ingi|fik)\w*|(?:not|hasn't|haven't|isn't) (?:yet |been )*(?:paid|received|in))\b\D*$/i;

interface Correction {
  readonly number: string;
  /** 0 for what is left out. */
  readonly sent: number;
}

/** "Ile ya pili walilipa 2500 sio 2000", "ya HC-0321 iache": of a single payment, its amount or that it is left out. */
function correctionIn(words: string, draft: CustomerStatementDraft): Correction | null {
  const { payments: [only, another] = [], rest = '' } = paymentsNamed(words, draft) ?? {};
  if (!only || another) return null;
  const { number, amount } = only;
  const order = NOT_PAID.test(rest) ? 'ruka' : orderIn(rest);
  if (order === 'ruka') return { number, sent: 0 };
  if (/^\D*\b(?:nusu|half)\b\D*$/i.test(rest)) return { number, sent: amount / 2 };
  const sent = Number(/^jumla ([\d,.]+)$/.exec(order ?? '')?.[1]?.replaceAll(',', ''));
  return sent > 0 ? { number, sent } : null;
}

function corrected(draft: CustomerStatementDraft, { number, sent }: Correction): CustomerStatementDraft {
  return withPayments(draft, (payment, line) => {
    if (payment.number !== number) return {};
    return sent > 0 ? withAmount(line, sent) : { paid: undefined };
  });
}

/** "Ile tarehe weka 18 okt", "HL-0362 iliingia dollars account": what a reply changes of the payments that are summed up. */
export async function changedPayments(
  words: string,
  draft: CustomerStatementDraft,
  token: string,
): Promise<CustomerStatementDraft | null> {
  if (hasQuestionWord(words)) return null;
  const clauses = words.split(CLAUSES);
  // "HC-0190 tarehe 12, QT-0354 tarehe 18"
  const [first = '', ...others] = clauses;
  if (others.length > 0 && clauses.every((clause) => paymentsNamed(clause, draft))) {
    const changed = await changedPayments(first, draft, token);
    return changed && changedPayments(others.join(', '), changed, token);
  }
  const named = paymentsNamed(words, draft);
  const { payments: meant, rest } = named ?? { payments: missingPayments(draft), rest: words };
  const isMeant = ({ number }: MissingPayment) => meant.some((each) => each.number === number);
  const name = tidy(
    withoutDays(rest)
      .replace(ABOUT_PAYMENTS, ' ')
      .replace(/\bdola\b/i, 'dollars'),
  );
  const day = readReplyDate(words);
  const accounts = name ? await loadBanks(token) : [];
  const likes = (label: string) => name.split(' ').every((word) => label.toLowerCase().includes(word.toLowerCase()));
  const isProposed = name !== '' && meant.some(({ account = '' }) => likes(account));
  const found = (currency: MissingPayment['currency']) => {
    const account = name && !isProposed ? findAccount(accounts, name, currency) : null;
    const row = accounts.find(({ id }) => fieldText(id) === account?.id);
    // Nothing else may be said: "invoice mpya ni ya QIM" names no account.
    const isWhole =
      row && name.split(' ').every((word) => readBankAccountSearchHaystack(row).includes(word.toLowerCase()));
    return isWhole && account?.currency === currency ? row : undefined;
  };
  // However it is said that money came: the day is shown before anything is booked.
  const isDayTold = day !== null && (name === '' || named !== null || saysDay(words, draft));
  const isKnown = isDayTold || (name !== '' && (isProposed || meant.some(({ currency }) => found(currency))));
  if (!isKnown || meant.length === 0) return null;
  // "Jana", where some have no day yet, is theirs.
  const areAllDated = missingPayments(draft).every(({ paidOn }) => paidOn);
  return withPayments(draft, (payment) => {
    const account = isMeant(payment) ? found(payment.currency) : undefined;
    const isOfDay = isMeant(payment) && (named !== null || areAllDated || !payment.paidOn);
    return { ...(day && isOfDay && { paidOn: day }), ...(account && { paidInto: nameOf(account) }) };
  });
}

function paymentLine({ number, amount, currency, paidOn, account }: MissingPayment): string {
  return `• ${number} · ${formatMoneyWithCents(amount, currency)} · ${paidOn ?? 'tarehe gani?'} → ${account ?? 'akaunti gani?'}`;
}

/** Sums up what the customer has paid; a yes books it where every account is known. */
export async function sumUpPayments(token: string, statement: CustomerStatementDraft) {
  const draft = await withAccounts(token, statement);
  const payments = missingPayments(draft);
  const unknown = payments.find(({ account }) => !account);
  const names = unknown ? accountNames(await loadBanks(token)).filter((name) => name.endsWith(unknown.currency)) : [];
  const list = [`💰 Malipo ya ${draft.customerLabel}, vitabu bado havina:`, ...payments.map(paymentLine)].join('\n');
  const undated = payments.find(({ paidOn }) => !paidOn);
  const asked = (next: string, chips: readonly string[], isReady = false) => ({
    message: `${list}\n${next}`,
    draft: { ...draft, awaitingConfirmation: isReady, asks: 'payments' as const },
    suggestions: [...chips, 'ghairi'],
  });
  if (unknown) return asked(`Malipo ya ${unknown.number} yaliingia akaunti gani?`, names);
  if (undated) return asked(`Malipo ya ${undated.number} yaliingia tarehe gani?`, ['leo', 'jana']);
  const less = askWhichWasLess(payments, draft.lines);
  if (less) return asked(less.message, less.chips);
  return asked('Jibu **ndio** kuyaweka yote, au taja akaunti au tarehe nyingine. **ghairi** = acha.', ['ndio'], true);
}

/**
 * Each part of a message may change something: "wamelipa mara mbili. Pesa ziko petty cash dar". Where one of them speaks of
 * a payment and isn't understood, nothing is changed.
 */
export async function paymentsTold(
  words: string,
  draft: CustomerStatementDraft,
  token: string,
): Promise<CustomerStatementDraft | null> {
  let told: CustomerStatementDraft | null = null;
  for (const clause of words.split(/[,;.]\s+(?:(?:na|and)\s+)?/)) {
    const open: CustomerStatementDraft = told ?? draft;
    // "Ya pili" is so as the list was shown.
    const correction = correctionIn(clause, draft);
    const changed = correction ? corrected(open, correction) : await changedPayments(clause, open, token);
    if (!changed && paymentsNamed(clause, draft)) return null;
    told = changed ?? told;
  }
  return told;
}

const WHERE = /\b(?:petty|float|akaunti|account|a\/c|benki?|bank|operations|collections|dollars?|dola)\b/i;

/** "Ziko petty cash dar", while the payments are summed up. */
export function saysWhere(words: string, { asks }: CustomerStatementDraft): boolean {
  return asks === 'payments' && WHERE.test(words);
}

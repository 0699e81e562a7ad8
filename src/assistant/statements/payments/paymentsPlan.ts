/*
 * Turns a customer statement into the list of payments that the books lack, with the question to
 * put next. The draft first gets an account for its payments, and only then are the missing ones
 * read from it, so the list and the questions rest on the same accounts. The questions come one at
 * a time, account before date before amount, and the draft is marked as awaiting confirmation only
 * once none is left. Nothing is booked here: the caller gets the message, the changed draft and
 * the suggested replies, and has to keep that draft for the next turn.
 */
import { loadInvoicePayments } from '@/assistant/answers/reading/companyLists';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { accountNames, findAccount } from '@/assistant/money/names/accounts';
import type { CustomerStatementDraft } from '@/assistant/statements/statementDraft';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { readInvoicePersonDisplayName } from '@/records/invoices/invoiceParties';
import {
  claimedPayments,
  type MissingPayment,
  missingPayments,
  nameOfAccount,
  paidInOtherMoney,
  paymentsCovered,
  withPayments,
} from './paidByCustomer';
import { askWhichWasLess } from './paidInAll';

type Rows = readonly JsonRecord[];

/**
 * How many of the latest payments have to agree on one account before it counts as the usual one.
 */
const LAST_PAYMENTS = 10;

/** Where the last payments of the same company's invoices went, if all went there. */
function usualAccount(payments: Rows, accounts: Rows, { company, currency }: MissingPayment): string | undefined {
  // Currency counts as well as company, so a customer's dollar habit never picks the account for a
  // shilling payment.
  const own = payments.filter(({ invoice }) => {
    const paid = isJsonRecord(invoice) ? invoice : {};
    return readInvoicePersonDisplayName(paid) === company && readInvoiceRowCurrency(paid).toUpperCase() === currency;
  });
  // Newest first, by comparing the dates as text.
  const last = own.toSorted((a, b) => fieldText(b.payment_date).localeCompare(fieldText(a.payment_date)));
  // The set drops repeats: ten payments into one account leave a single id, while nine into one
  // and one into another leave two, and then no account is guessed. Without earlier payments both
  // names are undefined and no account matches.
  const [only, another] = new Set(last.slice(0, LAST_PAYMENTS).map(({ account_id }) => fieldText(account_id)));
  const account = another ? undefined : accounts.find(({ id }) => fieldText(id) === only);
  return account && nameOfAccount(account);
}

/** Each payment with the account that it reached: the one that the customer names, else the usual one. */
async function withAccounts(token: string, draft: CustomerStatementDraft): Promise<CustomerStatementDraft> {
  // Past payments only help to guess, so where they fail to load the list is empty and the account
  // is asked for. A failure to load the accounts does end the call.
  const [accounts, payments] = await Promise.all([loadBanks(token), loadInvoicePayments(token).catch(() => [])]);
  return withPayments(draft, (payment) => {
    const named = payment.account && findAccount(accounts, payment.account, payment.currency);
    const account = named && accounts.find(({ id }) => fieldText(id) === named.id);
    // An account in another currency than the payment is passed over, even where the customer
    // named it, and the usual one is tried instead.
    const isRight = named && named.currency === payment.currency;
    return { paidInto: account && isRight ? nameOfAccount(account) : usualAccount(payments, accounts, payment) };
  });
}

function paymentLine({ number, amount, currency, paidOn, account, hasVat, unheard }: MissingPayment): string {
  // A missing day or account shows as a question in its own place, so the line still tells which
  // payment it is about.
  const line = `• ${number} · ${formatMoneyWithCents(amount, currency)}${hasVat ? ' + VAT' : ''} · ${paidOn ?? 'tarehe gani?'} → ${account ?? 'akaunti gani?'}`;
  return unheard
    ? `${line}\n  ⚠️ Inasubiri, sikuelewa "${unheard}": sema "${number} ni sawa" au "${number} iache".`
    : line;
}

/** "✓ HC-0319 · TZS 1,950,000: tayari kwenye vitabu" */
const bookedLine = ({
  invoiceNumber,
  paid = 0,
  paidInBooks = paid,
  amountUsd,
}: CustomerStatementDraft['lines'][number]) =>
  `✓ ${invoiceNumber} · ${formatMoneyWithCents(paidInBooks, amountUsd === undefined ? 'TZS' : 'USD')}: tayari kwenye vitabu`;

const otherMoneyLine = ({ invoiceNumber, paid = 0 }: CustomerStatementDraft['lines'][number]) =>
  `⚠️ ${invoiceNumber} haimo: wamelipa ${formatMoneyWithCents(paid, 'USD')}, na invoice ni ya shilingi.`;

/** Nobody has said yet that it came. */
const claimedLine = ({ number, amount, currency }: MissingPayment) =>
  `⚠️ ${number} haimo: ${formatMoneyWithCents(amount, currency)} ni neno lao tu, haijasemwa kama imeingia.`;

/** Sums up what the customer has paid; a yes books it where every account is known. */
export async function sumUpPayments(token: string, statement: CustomerStatementDraft) {
  const draft = await withAccounts(token, statement);
  const payments = missingPayments(draft);
  // With nothing to book, the draft stops waiting for a yes and asks nothing, so a later yes isn't
  // taken as an answer to this list.
  if (payments.length === 0) {
    const message = `Hakuna malipo ya ${draft.customerLabel} yaliyobaki ya kuweka.`;
    return { message, draft: { ...draft, awaitingConfirmation: false, asks: undefined }, suggestions: [] };
  }
  const unknown = payments.find(({ account }) => !account);
  // The accounts are loaded only where one is missing, and just the names that end with the
  // currency of that payment are offered.
  const names = unknown ? accountNames(await loadBanks(token)).filter((name) => name.endsWith(unknown.currency)) : [];
  const list = [
    `💰 Malipo ya ${draft.customerLabel}, vitabu bado havina:`,
    ...payments.map(paymentLine),
    ...[
      ...draft.lines.filter(({ paidInBooks }) => paidInBooks),
      ...(draft.isOfPayments ? paymentsCovered(draft) : []),
    ].map(bookedLine),
    ...paidInOtherMoney(draft).map(otherMoneyLine),
    ...claimedPayments(draft).map(claimedLine),
  ].join('\n');
  const undated = payments.find(({ paidOn }) => !paidOn);
  // Whatever is asked, `asks` becomes 'payments', by which the next reply is read as being about
  // this list. Unless `isReady` is passed, the draft doesn't await a yes.
  const asked = (next: string, chips: readonly string[], isReady = false) => ({
    message: `${list}\n${next}`,
    draft: { ...draft, awaitingConfirmation: isReady, asks: 'payments' as const },
    suggestions: [...chips, 'ghairi'],
  });
  // A payment that lacks both account and day is asked for its account first; the day follows in a
  // later turn, when the list is summed up again.
  if (unknown) return asked(`Malipo ya ${unknown.number} yaliingia akaunti gani?`, names);
  if (undated) return asked(`Malipo ya ${undated.number} yaliingia tarehe gani?`, ['leo', 'jana']);
  const less = askWhichWasLess(payments, draft.lines);
  if (less) return asked(less.message, less.chips);
  // Where only some are unheard, the others can still be booked with a yes. The list isn't empty
  // here, so `every` can't hold for want of payments.
  if (payments.every(({ unheard }) => unheard)) return asked('Hakuna la kuweka kabla ya hapo.', []);
  return asked('Jibu **ndio** kuyaweka yote, au taja akaunti au tarehe nyingine. **ghairi** = acha.', ['ndio'], true);
}

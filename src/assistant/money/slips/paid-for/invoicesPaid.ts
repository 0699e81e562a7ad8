import { readModuleRows } from '@/assistant/exports/moduleRows';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { grossBankAmountFromTzsInvoiceNet } from '@/assistant/money/invoice-payment/bankVat';
import { invoicesOfTotal } from '@/assistant/money/invoice-payment/customerPayment';
import { unpaidInvoicesFor } from '@/assistant/money/invoice-payment/unpaidInvoices';
import { partyNames } from '@/assistant/money/names/knownNames';
import { amountsOf } from '@/assistant/money/slips/on-papers/slipTwins';
import { factsToOrder } from '@/assistant/money/slips/said-beside/orderOfSlips';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { amountValue } from '@/core/money/amounts';
import { wrapped } from '@/core/text/wrapped';
import { leadingDay } from '@/core/time/leadingDay';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { referenceToNote, type SlipHints, slipKey } from '@/records/documents/slipHints';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** "HL-0317" and "QT-0201" are written alike. */
const formOf = (number: string) => number.replace(/[a-z]/gi, 'A').replace(/\d/g, '0');
const lettersOf = (number: string) => /^[a-z]+(?=-?\d)/i.exec(number)?.[0].toUpperCase();

/** "Remittance info HL-0317": an invoice of ours that a paper names, and on which nothing is owed. */
export function invoiceNotOwed(text: string, unpaid: readonly JsonRecord[]): string | undefined {
  const owed = unpaid.map(readInvoiceNumber);
  const ours = new Set(owed.map(lettersOf));
  const isOurs = (number: string) =>
    ours.has(lettersOf(number)) && owed.some((each) => formOf(each) === formOf(number));
  return invoiceNumbersIn(text).find((number) => isOurs(number) && !owed.includes(number));
}

/** Into the bank: shillings came with their VAT. */
function cameToAsMuch(payment: JsonRecord, { amount, currency = 'TZS' }: SlipHints): boolean {
  const [shillings, dollars] = [payment.amount_paid, payment.amount_paid_usd].map(amountValue);
  if (currency !== 'TZS') return currency === 'USD' && dollars === amount;
  const withVat = payment.include_vat_on_bank_deposit ? grossBankAmountFromTzsInvoiceNet(shillings ?? 0) : shillings;
  return shillings === amount || withVat === amount;
}

const NOTED = /\bref \S*\d/i;
/** "SECOND AND FINAL INSTALMENT", "awamu ya pili", "BAL HC0319": as much was paid before, and this is what was left. */
const IS_NEXT =
  /\b(?:(?:second|2nd|third|3rd|final|last|remaining|balance)(?: (?:and|&) (?:final|last))? (?:instal\w+|payment|part|half)|(?:awamu|malipo|sehemu|nusu) (?:ya (?:pili|tatu|mwisho)|nyingine)|bal(?:ance)?(?: of)?(?: (?:invoice|inv))?\W{1,3}[a-z]{2}-?\d{3,}|balance of (?:invoice|inv))\b/i;
/** "Wamemalizia ile ya Lusaka", "balance yao", "the rest of it" */
const SAYS_NEXT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      [aw]a?me(?:sha)?mali(?:z|zi)a|\p{L}*liyobaki(?:a)?|(?:balance|salio|baki|mabaki) (?:ya|la|yao|yake|of|for)|
      remaining|remainder|the rest|other half
    )(?!\p{L})
  `,
  'iu',
);

/** Whoever says so of a payment means no earlier one of as much. */
export const isNextPayment = (said: string) => IS_NEXT.test(said) || SAYS_NEXT.test(said);

/** "Salio 131,411,000": an account of ours that lacks just this payment has it to come, and an equal one in the books is another. */
function isStillLacking({ amount = 0, rawText = '' }: SlipHints, accounts: readonly JsonRecord[]): boolean {
  const balances = figuresIn(rawText).flatMap(({ role, amount: printed }) => (role === 'balance' ? printed : []));
  return accounts.some(({ current_balance }) => {
    const balance = amountValue(current_balance) ?? 0;
    return balance > 0 && balances.includes(balance + amount);
  });
}

function isPaymentOf(payment: JsonRecord, { hints }: SlipBatchItem, words: string, isNew: boolean): boolean {
  const { date, rawText = '' } = hints;
  const note = fieldText(payment.description);
  const reference = referenceToNote(hints);
  if (!cameToAsMuch(payment, hints)) return false;
  if (reference && note.includes(reference)) return true;
  const isOther =
    isNew || IS_NEXT.test(rawText) || isNextPayment(words) || (reference !== undefined && NOTED.test(note));
  if (isOther || leadingDay(payment.payment_date) !== date) return false;
  const invoice = isJsonRecord(payment.invoice) ? payment.invoice : payment;
  const numbers = invoiceNumbersIn(rawText);
  const customer = normalizeAssistantText(readInvoiceParty(invoice));
  const own = fieldText(payment.invoice_number);
  // The number of another invoice says more than its customer.
  return numbers.some((number) => formOf(number) === formOf(own))
    ? numbers.includes(own)
    : customer !== '' && normalizeAssistantText(rawText).includes(customer);
}

/**
 * Customers also hand in what somebody has recorded already: each payment in the books stands for one slip, so that of two
 * alike the second one is new.
 */
export async function withInvoicesPaid(
  slips: readonly SlipBatchItem[],
  { words, options }: Turn,
): Promise<readonly SlipBatchItem[]> {
  const mayBeIncome = ({
    paidInvoice,
    hints: { amount, isUnpaid, isReceived, transactionKind, rawText },
  }: SlipBatchItem) =>
    paidInvoice === undefined &&
    amount !== undefined &&
    !isUnpaid &&
    (isReceived || transactionKind === 'deposit' || invoiceNumbersIn(rawText ?? '').length > 0);
  if (!slips.some(mayBeIncome)) return slips;
  const left = [...(await readModuleRows(options.token ?? '', { moduleId: 'transactions' }).catch(() => []))];
  const accounts = await loadBanks(options.token ?? '').catch(() => []);
  const paidBy = new Map<string | null, string>();
  return slips.map((slip) => {
    const key = slipKey(slip.hints);
    // The bank's copy lies beside the customer's.
    const ofCopy = key ? paidBy.get(key) : undefined;
    const isNew = isStillLacking(slip.hints, accounts);
    const at =
      ofCopy === undefined && mayBeIncome(slip) ? left.findIndex((each) => isPaymentOf(each, slip, words, isNew)) : -1;
    const [payment] = at < 0 ? [] : left.splice(at, 1);
    const paidInvoice = slip.paidInvoice ?? ofCopy ?? fieldText(payment?.invoice_number);
    paidBy.set(key, paidInvoice);
    return { ...slip, paidInvoice };
  });
}

/** "Gross 10,000,000, less withholding tax 200,000, net paid 9,800,000": what was kept back stays open on the last invoice. */
async function lessThanBilled(
  invoices: readonly string[],
  { amount = 0, currency = 'TZS', rawText = '' }: SlipHints,
  turn: Turn,
): Promise<string | null> {
  const unpaid = (await unpaidInvoicesFor(turn)).filter((invoice) => invoices.includes(readInvoiceNumber(invoice)));
  const owedIn = currency === 'USD' ? 'unpaid_amount_usd' : 'unpaid_amount';
  const billed = unpaid.reduce<number>((sum, invoice) => sum + (amountValue(invoice[owedIn]) ?? 0), 0);
  const isPrinted = figuresIn(rawText).some((figure) => figure.amount === billed);
  const [last, ...others] = invoices.toReversed();
  return amount > 0 && billed > amount && isPrinted
    ? `${currency} ${amount}: ${[...others.toReversed().map((number) => `${number} yote`), `${last} iliyobaki`].join(', ')}`
    : null;
}

/** Slips that lie side by side, each with an invoice of its own, pay one each. */
function eachForItsInvoice(items: readonly SlipBatchItem[]): readonly string[] | null {
  const numbers = new Set(items.flatMap(({ invoices = [] }) => invoices));
  const isClear = ({ hints, into, invoices = [] }: SlipBatchItem) =>
    into !== undefined && invoices.length === 1 && hints.amount !== undefined && !hints.isAmountGuessed;
  if (numbers.size < items.length || !items.every(isClear)) return null;
  return items.map((slip) => {
    const { amount, currency = 'TZS' } = slip.hints;
    return `lipa invoice ${slip.invoices?.[0]} ${currency} ${amount}${factsToOrder(slip)}`;
  });
}

/** "INV HL: 0382 and HC-0236", of which a photo has left one: with the only other invoice of its customer that was paid by the rest. */
async function withOtherPaid(
  invoices: readonly string[],
  { amount = 0, currency = 'TZS', rawText = '' }: SlipHints,
  turn: Turn,
): Promise<readonly string[]> {
  const [number, another] = invoices;
  if (!number || another) return invoices;
  const unpaid = await unpaidInvoicesFor(turn);
  const owedOn = (invoice: JsonRecord) =>
    amountValue(currency === 'USD' ? invoice.unpaid_amount_usd : invoice.unpaid_amount) ?? 0;
  const named = unpaid.find((invoice) => readInvoiceNumber(invoice) === number);
  const rest = named && owedOn(named) > 0 ? amount - owedOn(named) : 0;
  const others = unpaid.filter(
    (invoice) =>
      rest > 0 &&
      invoice !== named &&
      owedOn(invoice) === rest &&
      readInvoiceParty(invoice) === readInvoiceParty(named ?? {}),
  );
  const isPrinted = (invoice: JsonRecord) =>
    rawText.match(/\d+/g)?.includes(readInvoiceNumber(invoice).replace(/\D/g, '')) === true;
  const [other, more] = others.some(isPrinted) ? others.filter(isPrinted) : others;
  return other && !more ? [number, readInvoiceNumber(other)] : invoices;
}

/** "Total remitted 5,600: HL-0349, HL-0380": invoices that come to what was paid are each paid in full. */
export async function paymentsOf({ items }: SlipBatchDraft, turn: Turn): Promise<readonly string[] | null> {
  const [slip, another] = items;
  const { hints = {} } = slip ?? {};
  if (another && invoiceRefsIn(turn.words).length === 0) return eachForItsInvoice(items);
  if (!slip || another) return null;
  const invoices = await withOtherPaid(slip.invoices ?? [], hints, turn);
  if (invoices.length < 2) return null;
  const names = await partyNames(turn);
  const isNamed = invoiceRefsIn(turn.words).length > 0;
  const ofTotal = (amount: number) => `${invoices.join(', ')} ${amount}`;
  const lessTax = isNamed ? null : await lessThanBilled(invoices, hints, turn);
  // The parts stand there, too.
  for (const all of isNamed ? [] : [...amountsOf(hints).map(ofTotal), ...(lessTax ? [lessTax] : [])]) {
    const payments = await invoicesOfTotal(all, names, () => unpaidInvoicesFor(turn));
    if (payments) return payments.map((payment) => payment + factsToOrder(slip));
  }
  return null;
}

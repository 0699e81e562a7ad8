import { isTown } from '@/assistant/answers/logistics/places';
import { loadBanks, loadRegistrationNames } from '@/assistant/lists/moneyLists';
import { loadSuppliersForAssistant } from '@/assistant/lists/supplierLists';
import { owes, unpaidInvoicesFor } from '@/assistant/money/invoice-payment/unpaidInvoices';
import { findAccount, namesOfAccount } from '@/assistant/money/names/accounts';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { invoiceNotOwed } from '@/assistant/money/slips/paid-for/invoicesPaid';
import type { SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { withoutShortForms } from '@/assistant/reading/spelling/writtenForms';
import { onlyNamed } from '@/assistant/reading/words-left/wordAccount';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { isWayDoubtful, ownMoneyOn, withoutFalseDeposit } from '@/records/documents/own-accounts/ownMoney';
import {
  cameToUs,
  isCalled,
  isHolder,
  isOurs,
  isWhole,
  LEAST_OF_NAME,
  ownSides,
} from '@/records/documents/own-accounts/ownSides';
import { isReceiptOfOurs } from '@/records/documents/own-accounts/receiptOfOurs';
import type { SlipHints } from '@/records/documents/slipHints';
import { OF_CHEQUE } from '@/records/documents/slips/slipParties';
import { readInvoiceNumber, readInvoiceParty, readInvoiceTruckNumber } from '@/records/invoices/invoiceParties';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { isNumberIn, plainNumber } from '@/records/treasury/accountNumbers';
import { numberOfPlate } from '@/records/trucks/plates';
import { registrationNameLabel } from '@/records/trucks/registrationNames';
import { isSamePayee, longestPlacesIn } from './namesOnSlips';

type Rows = readonly JsonRecord[];

/** "Benki ya Pwani · HARBO LOGISTICS operations" */
function labelOf(account: JsonRecord | undefined): string | undefined {
  return account && namesOfAccount(account)[0];
}

function isIncoming({ transactionKind, isReceived }: SlipHints): boolean {
  return transactionKind === 'deposit' || isReceived === true;
}

const TILL = /\bpetty cash\b/i;

/** "PETTY CASH DSM", "HARBO LOGISTICS OPS": where no number stands, an account may go by the short name that people have for it. */
function calledInShort(party: string | undefined, accounts: Rows): JsonRecord | undefined {
  const name = withoutShortForms(party ?? '');
  const till = TILL.test(name) ? findAccount(accounts, name) : null;
  if (till) return accounts.find((account) => namesOfAccount(account)[0] === till.label);
  const whole = normalizeAssistantText(name);
  return isWhole(whole)
    ? accounts.find(({ account_name }) => normalizeAssistantText(fieldText(account_name)) === whole)
    : undefined;
}

const TITLE_OF_VOUCHER = /\b(?:petty cash|malipo madogo)\b/i;
const WHOM_IT_PAYS = /\b(?:pay|paid|payee|\w*lipwe?a?)\b/i;

/** "Cash box: Dar es Salaam" ends with a town. */
function townAtEnd(line: string): readonly string[] {
  const words = line.match(/\p{L}+/gu) ?? [];
  return words
    .map((_, at) => words.slice(at).join(' '))
    .filter(isTown)
    .slice(0, 1);
}

/**
 * The till that a voucher was written for, where only its town tells it from others: "Cash box: Dar es Salaam", "ofisi Tunduma".
 * Between its title and whom it pays stands no other place, nor above that where a photo has put the title below.
 */
function tillOfVoucher(text: string, accounts: Rows): JsonRecord | undefined {
  const title = text.search(TITLE_OF_VOUCHER);
  const [head = '', ...rest] = title < 0 ? [] : text.split(WHOM_IT_PAYS);
  if (rest.length === 0) return undefined;
  const tills = head
    .slice(title < head.length ? title : 0)
    .split('\n')
    .flatMap(townAtEnd)
    .map((town) => calledInShort(`petty cash ${town}`, accounts));
  const [till, another] = new Set(tills.filter((each) => each !== undefined));
  return another ? undefined : till;
}

function sidesOn(hints: SlipHints, accounts: Rows, isIncome: boolean): ReturnType<typeof ownSides> {
  const sides = ownSides(hints, accounts, isIncome, (party) => calledInShort(party, accounts));
  return sides.from || sides.into ? sides : { from: tillOfVoucher(hints.rawText ?? '', accounts) };
}

/** The account of the company that has paid a receipt or a voucher, by the number or name on it */
export const accountOfReceipt = ({ hints }: SlipBatchItem, accounts: Rows): JsonRecord | undefined =>
  hints.isUnpaid || hints.isFailed ? undefined : sidesOn(hints, accounts, false).from;

/** A bank writes "PWANI CLEARING AND FORWARDING" for the "&" of our books. */
const withSignForAnd = (name: string) => normalizeAssistantText(name).replace(/\s*(?:&|\b(?:and|na)\b)\s*/g, ' & ');

function owedByNamed(printed: string, unpaid: Rows): Rows {
  const text = withSignForAnd(printed);
  return unpaid.filter((invoice) => {
    const customer = withSignForAnd(readInvoiceParty(invoice));
    return isWhole(customer) && text.includes(customer);
  });
}

/** "Imewekwa na Ziwa Grain Mi": of a name that was cut off, the sum that one of his invoices owes proves whose it is. */
function owedByCutOff(printed: string, amount: number, unpaid: Rows): Rows {
  const text = withSignForAnd(printed);
  const found = unpaid.filter((invoice) => {
    const [first = '', second = '', ...more] = withSignForAnd(readInvoiceParty(invoice)).split(' ');
    const begun = `${first} ${second} `;
    return more.length > 0 && begun.length > LEAST_OF_NAME && owes(invoice, amount) && text.includes(begun);
  });
  return new Set(found.map(readInvoiceParty)).size === 1 ? found : [];
}

/**
 * What a customer owes who is named on a deposit: the invoices of as much, or else all of theirs. Of several, those for the
 * truck that it names.
 */
function invoicesOfPayer({ rawText = '', amount = 0, truckPlate = '' }: SlipHints, unpaid: Rows): Rows {
  const named = owedByNamed(rawText, unpaid);
  const theirs = named.length > 0 ? named : owedByCutOff(rawText, amount, unpaid);
  const ofAmount = theirs.filter((invoice) => owes(invoice, amount));
  const likely = ofAmount.length > 0 ? ofAmount : theirs;
  const truck = numberOfPlate(truckPlate);
  const ofTruck = truck ? likely.filter((invoice) => numberOfPlate(readInvoiceTruckNumber(invoice)) === truck) : [];
  return ofTruck.length > 0 ? ofTruck : likely;
}

/**
 * "NNVIQT-0274" for "INV/QT-0274", "HCO371" for "HC-0371", "HL370" for "HL-0370": photos lose the sign before a number of ours, and
 * banks and people that within and the noughts before it.
 */
function isPrintedIn(text: string, number: string): boolean {
  const [letters = '', digits = ''] = number.split('-');
  const asSeen = digits.replaceAll('0', '[0O]').replace(/^\[0O\]/, '[0O]?');
  return (
    /^[A-Z]{2}-\d{4,}$/.test(number) &&
    new RegExp(`(?:${letters}-\\n?|(?<![A-Z\\d-])${letters} ?)${asSeen}(?![\\w-])`).test(text)
  );
}

/** The company's invoices that a slip is for, as long as something is owed on them. */
async function invoicesOn(hints: SlipHints, turn: Turn): Promise<Rows> {
  const { rawText = '' } = hints;
  const numbers = invoiceNumbersIn(rawText);
  const cameIn = isIncoming(hints);
  if (numbers.length === 0 && !cameIn) return [];
  const unpaid = await unpaidInvoicesFor(turn).catch(() => []);
  const named = unpaid.filter((invoice) => {
    const number = readInvoiceNumber(invoice);
    return numbers.includes(number) || isPrintedIn(rawText, number);
  });
  // "Bado 5,460,000 ya HC-0343; HL-0383 tutalipa mwezi wa kwanza": of several, what was paid tells which.
  const [paid, another] = named.length > 1 ? named.filter((invoice) => owes(invoice, hints.amount ?? 0)) : [];
  if (paid && !another) return [paid];
  if (named.length > 0 || !cameIn) return named;
  const theirs = invoicesOfPayer(hints, unpaid);
  const other = invoiceNotOwed(rawText, unpaid);
  if (!other) return theirs;
  // Photos misread a digit; but the number of another invoice is never replaced: any of theirs may be meant.
  const near = theirs.filter((invoice) => levenshtein(readInvoiceNumber(invoice), other, 2) === 1);
  return near.length > 0 ? near : owedByNamed(rawText, unpaid);
}

async function notOwedOn({ rawText = '' }: SlipHints, invoices: Rows, turn: Turn): Promise<string | undefined> {
  const isNamed = invoices.some((invoice) => rawText.includes(readInvoiceNumber(invoice)));
  return isNamed ? undefined : invoiceNotOwed(rawText, await unpaidInvoicesFor(turn).catch(() => []));
}

/**
 * What its only invoice still owes was paid, of the amounts that a slip may mean, or where nothing else proves it. A paper
 * whose words and figures differ may be forged, or changed by hand: that, its user is told.
 */
function provenByInvoice(hints: SlipHints, invoices: Rows): SlipHints {
  const { amountsFound = [], amountNeedsReview, ...rest } = hints;
  const [invoice, another] = invoices;
  const isAsOwed = invoice && !another && rest.amount !== undefined && owes(invoice, rest.amount);
  if (hints.isAmountGuessed && isAsOwed) return { ...hints, isAmountGuessed: undefined };
  const [amount, other] = invoice && !another ? amountsFound.filter((found) => owes(invoice, found)) : [];
  const isProven =
    amountNeedsReview && !hints.amountInWords && !hints.isWaiting && !hints.saysAlso && amount !== undefined && !other;
  return isProven ? { ...rest, amount } : hints;
}

/** "Kopa wamelipa hii", beside our invoice to them: its own day is none of a payment. */
async function withOwnInvoice(slip: SlipBatchItem, turn: Turn): Promise<SlipBatchItem> {
  const [invoice, another] = await invoicesOn(slip.hints, turn);
  return invoice && !another
    ? { ...slip, hints: { ...slip.hints, date: undefined }, invoices: [readInvoiceNumber(invoice)] }
    : slip;
}

/** "To your balance at", "kwenda kwa", "imeingia", "tumelipa kwa niaba yenu", "muwape": whoever stands behind it gets the money. */
const GETS = new RegExp(
  wrapped`
    (?:
      \b(?:to|kwenda|iende|(?:i|zi)meingia|beneficiary|payee|recipient|credited|have paid)\b|
      (?:lipa|lipia|wape|tumia)\b
    )(?:
      \W+(?:
        the|customer|s|your|account|balance|deposit|of|on|behalf|at|with|name|kwa|kwenye|niaba|akaunti|salio|
        [ly]?enu|l?a|ya
      )\b
    )*\W*$
  `,
  'i',
);

/** Goods go to others, too: only a balance moves between two suppliers. */
const OF_BALANCE = /\b(?:balance|salio|credit|prepaid|deposit|transfer\w*|hamish\w*|float)\b/i;

interface NamedSuppliers {
  readonly payer?: string;
  readonly beneficiary?: string;
}

/** Of two suppliers on a paper, its words tell who gave the money to the other. "Mkuki Chalinze" is one in short. */
function suppliersOn(text: string, names: readonly string[], { supplier }: PartyNames): NamedSuppliers {
  const places = longestPlacesIn(text, supplier);
  const named = names.flatMap((name) => {
    const own = places.filter(({ from, to }) => {
      const [only, another] = names.filter(
        (each) => isWhole(text.slice(from, to)) && isSamePayee(each, text.slice(from, to)),
      );
      return only === name && !another;
    });
    return own.length > 0 ? { name, isPaid: own.some(({ from }) => GETS.test(text.slice(0, from))) } : [];
  });
  const [beneficiary, another] = named.filter(({ isPaid }) => isPaid);
  const payer = named.find(({ isPaid }) => !isPaid);
  return OF_BALANCE.test(text) && named.length === 2 && beneficiary && !another
    ? { payer: payer?.name, beneficiary: beneficiary.name }
    : {};
}

/** "Received from: HARBO CARRIERS", on a receipt of whoever got it: the money has left the company. */
function cameFromUs({ payer = '' }: SlipHints, companies: Rows): boolean {
  const giver = normalizeAssistantText(payer);
  return giver !== '' && companies.some((company) => normalizeAssistantText(registrationNameLabel(company)) === giver);
}

/**
 * Whoever owes us for invoices has paid, and nobody else got it: a customer's cheque may name no account of ours. "Pay HARBO
 * CARRIERS", above his name, says so, too.
 */
async function cameFromCustomer(
  { payer = '', beneficiary, rawText = '' }: SlipHints,
  accounts: Rows,
  turn: Turn,
): Promise<boolean> {
  const isForUs = payer === '' && isOurs(beneficiary ?? '', accounts);
  const names = isForUs ? rawText : beneficiary ? '' : payer;
  const unpaid = isWhole(names) ? await unpaidInvoicesFor(turn).catch(() => []) : [];
  return owedByNamed(names, unpaid).length > 0;
}

const SHORTEST_START = 5;
/** In a shorter one, another letter may make another name. */
const LEAST_MISSPELT = 10;

const inOneWord = (name: string) => name.replaceAll(' ', '');

/**
 * "BENEFICIARY E AGENTS, MIZANI WEIGHBRIDG": a narrow column has torn a name apart, and both parts stand on the paper. In
 * "RUSUMO BORDE R SERVICES", a photo has torn a word, and "RUSUMO BOR" was cut off. "Gurudumu Tires" is how somebody writes it.
 */
function wholeName(end: string | undefined, text: string, names: readonly string[]): string | undefined {
  const [last, printed] = [end ?? '', text].map(normalizeAssistantText);
  if (names.some((each) => normalizeAssistantText(each) === last)) return undefined;
  const [name, another] = names.filter((each) => {
    const whole = normalizeAssistantText(each);
    const isCutOff = last !== undefined && last.length >= LEAST_OF_NAME && whole.startsWith(last);
    const isMisspelt = last !== undefined && last.length >= LEAST_MISSPELT && levenshtein(whole, last, 1) === 1;
    if (last && (isCutOff || isMisspelt || inOneWord(whole) === inOneWord(last))) return true;
    const start = last && whole.endsWith(last) ? whole.slice(0, -last.length).trim() : '';
    return start.length >= SHORTEST_START && printed?.includes(start);
  });
  return another ? undefined : name;
}

/** "RUSUMO BOR DER SERVIC ES", alone on its line: a narrow column has torn its words. */
function tornName(text: string, names: readonly string[]): string | undefined {
  const lines = new Set(text.split('\n').map((line) => inOneWord(normalizeAssistantText(line))));
  return names.find((name) => lines.has(inOneWord(normalizeAssistantText(name))));
}

/** "A ENERGIES MAKAMBAKO": where a photo has lost the first word of a name, the others tell whose it may be. */
function namedInPart(text: string, names: readonly string[]): string | undefined {
  const lines = text.split('\n').map(normalizeAssistantText);
  const [name, another] = names.filter((each) => {
    const [, ...end] = normalizeAssistantText(each).split(' ');
    const isEnd = (line: string) => line.replace(/^.{0,2}(?:\s+|$)/, '') === end.join(' ');
    return end.length > 1 && lines.some(isEnd);
  });
  return another ? undefined : name;
}

const LINES_OF_WRITER = 2;

/** "BIMA SALAMA INSURANCE … RECEIVED 885,000": whoever sells to the company writes so of what it has paid him. */
function asWritten(hints: SlipHints, names: readonly string[]): SlipHints {
  const { rawText = '', transactionKind, isReceived, slipTitle = '' } = hints;
  const head = rawText.split('\n', LINES_OF_WRITER).join('\n');
  const isOfSeller = transactionKind === 'deposit' && !isReceived && !/\bdeposit\b/i.test(slipTitle);
  return isOfSeller && onlyNamed(head, names) ? { ...hints, transactionKind: 'unknown' } : hints;
}

/** "Ya Gurudumu Tyres", beside a screen that also shows what came in: they were paid. */
function asSaid(hints: SlipHints, words: string, names: readonly string[]): SlipHints {
  const { rawText = '', transactionKind, isReceived, payer } = hints;
  const supplier = transactionKind === 'deposit' && !isReceived && !payer ? onlyNamed(words, names) : undefined;
  return supplier && onlyNamed(rawText, [supplier])
    ? { ...hints, transactionKind: 'payment', beneficiary: supplier }
    : hints;
}

/** A customer's cheque names whom it pays, and no account: the money is in none before it was paid in there. */
const isChequeAlone = (text: string, accounts: Rows) =>
  OF_CHEQUE.test(text) && !accounts.some(({ account_number }) => isNumberIn(text, plainNumber(account_number)));

/** What the company's records tell of a slip: which of its accounts it names, and which of its invoices. */
export async function withRecords(slip: SlipBatchItem, turn: Turn): Promise<SlipBatchItem> {
  const { isFailed, rawText, isUnpaid, isWaiting } = slip.hints;
  if (isFailed || !rawText) return slip;
  if (isUnpaid && !isWaiting) return withOwnInvoice(slip, turn);
  const token = turn.options.token ?? '';
  const suppliers = await loadSuppliersForAssistant(token).catch(() => []);
  const names = suppliers.map(supplierDisplayName).filter(isWhole);
  const accounts = await loadBanks(token).catch(() => []);
  const printed = withoutFalseDeposit(asWritten(asSaid(slip.hints, turn.words, names), names), accounts);
  const companies = await loadRegistrationNames(token).catch(() => []);
  const isReceiptFromUs = isReceiptOfOurs(rawText, printed.payer, companies.map(registrationNameLabel)) || undefined;
  const isReceived =
    isReceiptFromUs ||
    cameToUs(printed, accounts) ||
    (!cameFromUs(printed, companies) && printed.isReceived) ||
    (await cameFromCustomer(printed, accounts, turn)) ||
    undefined;
  // On such a receipt, "Mpokeaji" is the cashier.
  const read: SlipHints = {
    ...printed,
    isReceived,
    isReceiptOfOurs: isReceiptFromUs,
    beneficiary: isReceiptFromUs ? undefined : printed.beneficiary,
  };
  const invoices = await invoicesOn(read, turn);
  const hints = provenByInvoice(read, invoices);
  const supplier = onlyNamed(rawText, names) ?? tornName(rawText, names);
  // "Fuel deposit": whoever it went to is no customer.
  const isForSupplier = supplier !== undefined && !isCalled(supplier, hints.payer) && !hints.isReceived;
  const isIncome = (isIncoming(hints) && !isForSupplier) || invoices.length > 0;
  const { from, into: named } = sidesOn(hints, accounts, isIncome);
  const isUndeposited = isIncome && !from && isChequeAlone(rawText, accounts);
  const into = isUndeposited ? undefined : named;
  const closed = [from, into].find((account) => account?.status === 'inactive');
  const own = labelOf(from ?? into);
  // "usp 4,900": where the paper tells no money, it is that of the account.
  const currency = hints.currency ?? (fieldText((from ?? into)?.currency) || undefined);
  const isOut = invoices.length === 0 && !hints.isReceived;
  // Where no account of the company has moved, a supplier writes what he gave to another one.
  const between = own ? {} : suppliersOn(rawText, names, await partyNames(turn));
  const payeeNamed = isReceiptFromUs ? undefined : (wholeName(hints.beneficiary, rawText, names) ?? hints.beneficiary);
  const inPart = isOut && !supplier ? namedInPart(rawText, names) : undefined;
  const payeeInPart = !payeeNamed || isSamePayee(payeeNamed, inPart) ? inPart : undefined;
  const payee = into || !isHolder(hints.beneficiary ?? '', from) ? payeeNamed : undefined;
  const paid = {
    ...hints,
    currency,
    payer: between.payer ?? hints.payer,
    beneficiary: between.beneficiary ?? payeeInPart ?? payee ?? (isOut ? supplier : undefined),
  };
  return {
    ...slip,
    // However the paper writes it
    hints: own ? { ...paid, bankQuery: own, sourceKind: 'bank', sourceLabel: own, isOwnAccount: true } : paid,
    from: labelOf(from),
    into: labelOf(into),
    closed: labelOf(closed),
    isUndeposited: isUndeposited || undefined,
    isWayOpen:
      (invoices.length === 0 && isWayDoubtful(printed, accounts, isIncome ? ['in', 'moved'] : ['out', 'moved'])) ||
      undefined,
    isFilling: (into && !from && ownMoneyOn(printed, accounts) === 'moved') || undefined,
    payeeInPart,
    invoices: invoices.map(readInvoiceNumber),
    ...(isIncome && { notOwed: await notOwedOn(hints, invoices, turn) }),
  };
}

/** Above what a wallet has sent, its screen shows how it was filled, also by the company itself: nobody was paid by that. */
export function withFillingsTold(
  known: readonly SlipBatchItem[],
  printed: readonly SlipBatchItem[],
): readonly SlipBatchItem[] {
  const isFilling = ({ isReceived, transactionKind, rawText = '' }: SlipHints) =>
    (isReceived === true || transactionKind === 'deposit') && figuresIn(rawText).some(({ role }) => role === 'balance');
  return known.map((slip, at) => {
    const hasSent = printed.some(({ uri, hints }) => uri === slip.uri && !hints.isReceived && !isFilling(hints));
    return hasSent && isFilling(printed[at]?.hints ?? {})
      ? { ...slip, hints: { ...slip.hints, isReceived: true } }
      : slip;
  });
}

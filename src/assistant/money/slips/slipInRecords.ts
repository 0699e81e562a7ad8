import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { figuresIn } from '@/records/documents/printedFigures';
import type { SlipHints } from '@/records/documents/slipHints';
import { readInvoiceNumber, readInvoiceParty, readInvoiceTruckNumber } from '@/records/invoices/invoiceParties';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { numberOfPlate } from '@/records/trucks/plates';
import { registrationNameLabel } from '@/records/trucks/registrationNames';

import { loadBanks, loadRegistrationNames } from '../../lists/moneyLists';
import { loadSuppliersForAssistant } from '../../lists/supplierLists';
import { onlyNamed } from '../../reading/wordAccount';
import { withoutShortForms } from '../../reading/writtenForms';
import { isNumberIn, plainNumber, SHORTEST_NUMBER } from '../../reconciliation/accountNumbers';
import type { Turn } from '../../turn/turn';
import { findAccount, namesOfAccount } from '../accounts';
import { owes, unpaidInvoicesFor } from '../invoice-payment/unpaidInvoices';
import { type PartyNames, partyNames } from '../knownNames';
import { invoiceNotOwed } from './invoicesPaid';
import type { SlipBatchItem } from './slipBatch';
import { isSamePayee, longestPlacesIn } from './slipPurpose';

type Rows = readonly JsonRecord[];

/** A name of one word may stand in any other. */
const isWhole = (name: string) => name.includes(' ');

function isCalled(name: string, party = ''): boolean {
  return isWhole(name) && normalizeAssistantText(party).includes(normalizeAssistantText(name));
}

function isCalledSo({ account_name }: JsonRecord, party?: string): boolean {
  return isCalled(fieldText(account_name), party);
}

/** "Benki ya Pwani · HARBO LOGISTICS operations" */
function labelOf(account: JsonRecord | undefined): string | undefined {
  return account && namesOfAccount(account)[0];
}

function isIncoming({ transactionKind, isReceived }: SlipHints): boolean {
  return transactionKind === 'deposit' || isReceived === true;
}

/** Nobody hides the last four digits. */
const END_OF_NUMBER = 4;
const LEAST_OF_HEAD = 3;

interface OwnSides {
  /** The company's account that the money has left. */
  readonly from?: JsonRecord;
  /** The one that got it. */
  readonly into?: JsonRecord;
}

const SIDES = /\b(?:(credit(?:ed)?|to|into|kwenda)|debit(?:ed)?|from|kutoka)\b/gi;

/**
 * "Debited 03481764389, credited 06619236980": the last such word before its number says which side an account is on; the
 * next one behind it, where the first of them `isBehind` a number.
 */
function sideOf({ account_number }: JsonRecord, text: string, isBehind = false): 'from' | 'into' | undefined {
  const number = plainNumber(account_number).replace(/^0+/, '');
  const [before = '', behind] = number ? text.split(number) : [];
  if (behind === undefined) return undefined;
  const said = isBehind ? [...behind.matchAll(SIDES)][0] : [...before.matchAll(SIDES)].at(-1);
  return said && (said[1] ? 'into' : 'from');
}

/** "WE DEBITED | WE CREDITED", above two accounts beside each other: they stand in that order. */
function sidesInColumns(accounts: readonly JsonRecord[], text: string): readonly ReturnType<typeof sideOf>[] {
  const places = accounts.map(({ account_number }) => text.indexOf(plainNumber(account_number).replace(/^0+/, '')));
  const above = [...text.slice(0, Math.min(...places)).matchAll(/\b(?:debit|(credit))(?:ed)?\b/gi)].slice(-2);
  const inOrder = above.map(([, credit]) => (credit ? 'into' : 'from'));
  const isFirst = (places[0] ?? 0) < (places[1] ?? 0);
  return new Set(inOrder).size > 1 ? (isFirst ? inOrder : inOrder.toReversed()) : [];
}

/** Of two accounts: "03481764389, debit account. 06619236980, credit account" has its labels behind them. */
function sidesOf(accounts: readonly JsonRecord[], text: string): readonly ReturnType<typeof sideOf>[] {
  const before = accounts.map((account) => sideOf(account, text));
  const behind = accounts.map((account) => sideOf(account, text, true));
  if (before.includes(undefined) && !behind.includes(undefined) && new Set(behind).size > 1) return behind;
  const inColumns = new Set(before).size === 1 ? sidesInColumns(accounts, text) : [];
  return inColumns.length > 0 ? inColumns : before;
}

/**
 * "A/C, JINA QIM TRANSPORT", "QIM TRANSPORT COLL" where the line ends, or the bank's name alone, where the number can't be read:
 * the company may have only one such account in that money.
 */
function onlyAccountOf({ payer = '', bankName = '', currency = 'TZS' }: SlipHints, accounts: Rows) {
  const [holder, bank] = [payer, bankName].map(normalizeAssistantText);
  const isTheirs = ({ status, currency: own, account_name, bank_name }: JsonRecord) =>
    status !== 'inactive' &&
    fieldText(own) === currency &&
    (isWhole(payer)
      ? normalizeAssistantText(fieldText(account_name)).startsWith(holder ?? '')
      : bank !== '' && normalizeAssistantText(fieldText(bank_name)) === bank);
  const [account, another] = accounts.filter(isTheirs);
  return another ? undefined : account;
}

/** "HARBO LOG..": a screen has cut the name off. */
const LEAST_OF_NAME = 8;

/**
 * "seee soe 6980 Benki ya Pwani", "***+6980 HARBO LOG..": photos see anything in the dots that hide a number, but its end
 * stands beside its bank, or before the beginning of its name.
 */
function endsBesideName({ account_number, bank_name, account_name }: JsonRecord, text: string): boolean {
  const end = plainNumber(account_number).slice(-END_OF_NUMBER);
  const [bank, name] = [bank_name, account_name].map((each) => normalizeAssistantText(fieldText(each)));
  const isNamed = (line: string) => {
    const behind = line.split(new RegExp(`(?<!\\d)${end}(?!\\d)`))[1]?.replace(/^\W+|\W+$/g, '');
    const isBegun = behind !== undefined && behind.length >= LEAST_OF_NAME && name?.startsWith(behind);
    return behind !== undefined && (isBegun || (bank && line.includes(bank)));
  };
  return end.length === END_OF_NUMBER && text.split('\n').map(normalizeAssistantText).some(isNamed);
}

/** "Your A/C *¥***6980", "0661****980": whatever a photo sees in the stars */
const MASKED =
  /(?<label>\b(?:a\/?i?c|acc(?:oun)?t|acct|akaunti|account)\b[\s:.]*(?:(?:no|yako|yetu)\.?\s*)?)?(?<![\d,.])(?<head>\d{0,5})\s?(?:[*x•¥+%#]{3,}|#)\s?(?<end>\d{3,4})(?![\d,.]*\d)/giu;

/** The only account of the company that may have a number of which a slip hides the middle. */
function accountMasked(text: string, accounts: Rows): JsonRecord | undefined {
  const found = [...text.matchAll(MASKED)].flatMap(({ index, groups: { label, head = '', end = '' } = {} }) => {
    const before = normalizeAssistantText(text.slice(text.lastIndexOf('\n', index) + 1, index));
    // "HARBO LOGISTICS ops ***6980"; "0713***406" may be a phone, and "CARD ****1411" is none of ours.
    const isNumber = label !== undefined || head.length >= LEAST_OF_HEAD;
    const [only, another] = accounts.filter(({ account_number, account_name, status }) => {
      const number = plainNumber(account_number);
      const isHeld =
        isNumber || before.includes(normalizeAssistantText(fieldText(account_name)).split(' ', 2).join(' '));
      return isHeld && status !== 'inactive' && number !== '' && number.startsWith(head) && number.endsWith(end);
    });
    return only && !another ? [only] : [];
  });
  return new Set(found).size === 1 ? found[0] : undefined;
}

/** "HARBO LOGISTICS LTD, 966192365940 operations", on its own bank's paper: the number was misread, and the name stands on two lines. */
function isCalledInParts({ account_name, bank_name }: JsonRecord, text: string): boolean {
  const words = new Set(normalizeAssistantText(text).split(/[^\p{L}\d]+/u));
  const name = normalizeAssistantText(fieldText(account_name)).split(' ');
  return name.length > 2 && name.every((word) => words.has(word)) && isCalled(fieldText(bank_name), text);
}

const TILL = /\bpetty cash\b/i;

/** "PETTY CASH DSM": a till has no number, and goes by the name that people have for it. */
function tillCalled(party: string | undefined, accounts: Rows): JsonRecord | undefined {
  const till = party && TILL.test(party) ? findAccount(accounts, withoutShortForms(party)) : null;
  return till ? accounts.find((account) => namesOfAccount(account)[0] === till.label) : undefined;
}

const EACH_NUMBER = /\d{9,}/g;

/** "01391625371" for 01891625371: a photo has misread a digit. */
function isNearlyIn(text: string, number: string): boolean {
  return (text.match(EACH_NUMBER) ?? []).some(
    (printed) => printed.length === number.length && levenshtein(printed, number, 2) === 1,
  );
}

/** Many numbers are alike: the end of one, or nearly all of it, proves an account only beside its bank, and in its currency. */
function isNumbered(account: JsonRecord, { rawText = '', currency = 'TZS' }: SlipHints): boolean {
  const number = plainNumber(account.account_number);
  const isOfBank = () => isCalled(fieldText(account.bank_name), rawText) && fieldText(account.currency) === currency;
  if (isNumberIn(rawText, number, SHORTEST_NUMBER)) return true;
  return (isNumberIn(rawText, number) || isNearlyIn(rawText, number)) && isOfBank();
}

/** "From account / name 06619236980" */
const PAYING_ACCOUNT = /\b(?:(?:paid|debited) from|from account|(?:debit|paying) account)\b[^\d\n]{0,12}(\d{9,})/i;

/** It has paid, whatever the payment is called: "Escort deposit" went out. */
function hasPaid({ account_number }: JsonRecord, text: string): boolean {
  return PAYING_ACCOUNT.exec(text)?.[1] === plainNumber(account_number);
}

/** Numbers prove whose accounts a slip names; names do so where it has only a part of the number. */
function ownSides({ rawText = '', ...hints }: SlipHints, accounts: Rows, isIncome: boolean): OwnSides {
  const { accountNumber = '', payer, beneficiary } = hints;
  const masked = accountMasked(rawText, accounts);
  const named = accounts.filter(
    (account) => isNumbered(account, { rawText, ...hints }) || endsBesideName(account, rawText) || account === masked,
  );
  const payers = accounts.filter((account) => isCalledSo(account, payer));
  const receivers = accounts.filter((account) => isCalledSo(account, beneficiary));
  const [first, second] = named;
  if (first && second) {
    const isOwn = ({ account_number }: JsonRecord) => isNumberIn(accountNumber, plainNumber(account_number));
    const [one, other] = sidesOf([first, second], rawText);
    const isTurned = one === other ? !isOwn(first) && isOwn(second) : one === 'into' || other === 'from';
    return isTurned ? { from: second, into: first } : { from: first, into: second };
  }
  const into = receivers.length === 1 ? receivers[0] : tillCalled(beneficiary, accounts);
  const from = payers.length === 1 ? payers[0] : tillCalled(payer, accounts);
  const sides = [from, into];
  const [called, another] = accounts.filter(
    (account) => ![first, ...sides].includes(account) && isCalledSo(account, rawText),
  );
  // One side may be named, and the other one have its number, or its name stand elsewhere: "From HARBO LOGISTICS operations".
  const other = first && !sides.includes(first) ? first : another ? undefined : called;
  // "From QIM TRANSPORT to Fuel float": between own accounts, the holder's name is enough.
  const giver = into && isWhole(hints.payer ?? '') ? onlyAccountOf(hints, accounts) : undefined;
  if (from ?? into) return { from: from ?? other ?? giver, into: into ?? other };
  // "Kutoka HARBO LOGISTICS operations, kwenda Fuel float 08206021411"
  if (first && called && !another && sideOf(first, rawText) === 'into') return { from: called, into: first };
  // "FROM A/C FUEL FLOAT", where its number can't be read
  const isCash = hints.transactionKind === 'withdraw';
  const holders = onlyAccountOf(hints, accounts);
  // "Transfer from HARBO LOGISTICS", on a paper of that account's own bank
  const isOfBank =
    holders !== undefined && isWhole(payer ?? '') && isCalled(fieldText(holders.bank_name), hints.bankName);
  const held = isCash || isOfBank ? holders : undefined;
  const [inParts, more] = first || called ? [] : accounts.filter((account) => isCalledInParts(account, rawText));
  const own = first ?? (another ? undefined : called) ?? held ?? (more ? undefined : inParts);
  return isIncome && !(own && hasPaid(own, rawText)) ? { into: own } : { from: own };
}

function owedByNamed(printed: string, unpaid: Rows): Rows {
  const text = normalizeAssistantText(printed);
  return unpaid.filter((invoice) => {
    const customer = normalizeAssistantText(readInvoiceParty(invoice));
    return isWhole(customer) && text.includes(customer);
  });
}

/**
 * What a customer owes who is named on a deposit: the invoices of as much, or else all of theirs. Of several, those for the
 * truck that it names.
 */
function invoicesOfPayer({ rawText = '', amount = 0, truckPlate = '' }: SlipHints, unpaid: Rows): Rows {
  const theirs = owedByNamed(rawText, unpaid);
  const ofAmount = theirs.filter((invoice) => owes(invoice, amount));
  const likely = ofAmount.length > 0 ? ofAmount : theirs;
  const truck = numberOfPlate(truckPlate);
  const ofTruck = truck ? likely.filter((invoice) => numberOfPlate(readInvoiceTruckNumber(invoice)) === truck) : [];
  return ofTruck.length > 0 ? ofTruck : likely;
}

/** "NNVIQT-0274" for "INV/QT-0274": photos lose the sign before a number of ours. */
function isPrintedIn(text: string, number: string): boolean {
  return /^[A-Z]{2}-\d{4,}$/.test(number) && new RegExp(`${number}(?![\\w-])`).test(text);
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

/** What its only invoice still owes was paid, of the amounts that a slip may mean, or where nothing else proves it. */
function provenByInvoice(hints: SlipHints, invoices: Rows): SlipHints {
  const { amountsFound = [], amountNeedsReview, ...rest } = hints;
  const [invoice, another] = invoices;
  const isAsOwed = invoice && !another && rest.amount !== undefined && owes(invoice, rest.amount);
  if (hints.isAmountGuessed && isAsOwed) return { ...hints, isAmountGuessed: undefined };
  const [amount, other] = invoice && !another ? amountsFound.filter((found) => owes(invoice, found)) : [];
  const isProven = amountNeedsReview && !hints.isWaiting && !hints.saysAlso && amount !== undefined && !other;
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

/** Whoever holds the account that has paid got nothing. */
function isHolder(party: string, from: JsonRecord | undefined): boolean {
  const holder = normalizeAssistantText(party);
  return (
    from !== undefined && isWhole(holder) && normalizeAssistantText(fieldText(from.account_name)).startsWith(holder)
  );
}

/** "Ordering customer: Karanga Oils. Beneficiary: HARBO LOGISTICS, 03481764389": whatever the paper is called, the money came in. */
function cameToUs(hints: SlipHints, accounts: Rows): boolean {
  const { payer = '', beneficiary = '' } = hints;
  const isOurs = (party: string) => accounts.some((account) => isHolder(party, account));
  return (
    isOurs(beneficiary) && payer !== '' && !isOurs(payer) && accounts.some((account) => isNumbered(account, hints))
  );
}

/** "Received from: HARBO CARRIERS", on a receipt of whoever got it: the money has left the company. */
function cameFromUs({ payer = '' }: SlipHints, companies: Rows): boolean {
  const giver = normalizeAssistantText(payer);
  return giver !== '' && companies.some((company) => normalizeAssistantText(registrationNameLabel(company)) === giver);
}

const SHORTEST_START = 5;

const inOneWord = (name: string) => name.replaceAll(' ', '');

/**
 * "BENEFICIARY E AGENTS, MIZANI WEIGHBRIDG": a narrow column has torn a name apart, and both parts stand on the paper. In
 * "RUSUMO BORDE R SERVICES", a photo has torn a word, and "RUSUMO BOR" was cut off.
 */
function wholeName(end: string | undefined, text: string, names: readonly string[]): string | undefined {
  const [last, printed] = [end ?? '', text].map(normalizeAssistantText);
  const [name, another] = names.filter((each) => {
    const whole = normalizeAssistantText(each);
    const isCutOff = last !== undefined && last.length >= LEAST_OF_NAME && whole.startsWith(last);
    if (last && last !== whole && (isCutOff || inOneWord(whole) === inOneWord(last))) return true;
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

/** What the company's records tell of a slip: which of its accounts it names, and which of its invoices. */
export async function withRecords(slip: SlipBatchItem, turn: Turn): Promise<SlipBatchItem> {
  const { hints: printed } = slip;
  if (printed.isFailed || !printed.rawText) return slip;
  if (printed.isUnpaid && !printed.isWaiting) return withOwnInvoice(slip, turn);
  const token = turn.options.token ?? '';
  const accounts = await loadBanks(token).catch(() => []);
  const companies = await loadRegistrationNames(token).catch(() => []);
  const isReceived =
    cameToUs(printed, accounts) || (!cameFromUs(printed, companies) && printed.isReceived) || undefined;
  const read: SlipHints = { ...printed, isReceived };
  const [suppliers, invoices] = await Promise.all([
    loadSuppliersForAssistant(token).catch(() => []),
    invoicesOn(read, turn),
  ]);
  const hints = provenByInvoice(read, invoices);
  const names = suppliers.map(supplierDisplayName).filter(isWhole);
  const supplier = onlyNamed(printed.rawText, names) ?? tornName(printed.rawText, names);
  // "Fuel deposit": whoever it went to is no customer.
  const isForSupplier = supplier !== undefined && !isCalled(supplier, hints.payer) && !hints.isReceived;
  const isIncome = (isIncoming(hints) && !isForSupplier) || invoices.length > 0;
  const { from, into } = ownSides(hints, accounts, isIncome);
  const closed = [from, into].find((account) => account?.status === 'inactive');
  const own = labelOf(from ?? into);
  // "usp 4,900": where the paper tells no money, it is that of the account.
  const currency = hints.currency ?? (fieldText((from ?? into)?.currency) || undefined);
  const isOut = invoices.length === 0 && !hints.isReceived;
  // Where no account of the company has moved, a supplier writes what he gave to another one.
  const between = own ? {} : suppliersOn(printed.rawText, names, await partyNames(turn));
  const named = wholeName(hints.beneficiary, printed.rawText, names) ?? hints.beneficiary;
  const inPart = isOut && !supplier ? namedInPart(printed.rawText, names) : undefined;
  const payeeInPart = !named || isSamePayee(named, inPart) ? inPart : undefined;
  const payee = into || !isHolder(hints.beneficiary ?? '', from) ? named : undefined;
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
  const isFilling = ({ isReceived, rawText = '' }: SlipHints) =>
    isReceived === true && figuresIn(rawText).some(({ role }) => role === 'balance');
  return known.map((slip, at) => {
    const hasSent = printed.some(({ uri, hints }) => uri === slip.uri && !hints.isReceived);
    return hasSent && isFilling(printed[at]?.hints ?? {})
      ? { ...slip, hints: { ...slip.hints, isReceived: true } }
      : slip;
  });
}

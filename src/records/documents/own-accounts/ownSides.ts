import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import type { SlipHints } from '@/records/documents/slipHints';
import { OF_CHEQUE } from '@/records/documents/slips/slipParties';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { levenshtein } from '@/records/matching/editDistance';
import { isNumberIn, plainNumber, SHORTEST_NUMBER } from '@/records/treasury/accountNumbers';
import { hiddenNumbersIn } from './hiddenNumbers';

type Rows = readonly JsonRecord[];

/** A name of one word may stand in any other. */
export const isWhole = (name: string) => name.includes(' ');

export function isCalled(name: string, party = ''): boolean {
  return isWhole(name) && normalizeAssistantText(party).includes(normalizeAssistantText(name));
}

function isCalledSo({ account_name }: JsonRecord, party?: string): boolean {
  return isCalled(fieldText(account_name), party);
}

/** Nobody hides the last four digits. */
const END_OF_NUMBER = 4;
const LEAST_OF_HEAD = 3;

/** A till has no number, and people have names of their own for it. */
type TillCalled = (party?: string) => JsonRecord | undefined;

interface OwnSides {
  /** The company's account that the money has left. */
  readonly from?: JsonRecord;
  /** The one that got it. */
  readonly into?: JsonRecord;
}

const SIDES = /\b(?:(credit(?:ed)?|to|into|kwenda|beneficiary)|debit(?:ed)?|from|kutoka)\b/gi;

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

/** On which side of a payment a paper says that the company's accounts are */
export function sidesSaid(accounts: Rows, printed: string): ReadonlySet<'from' | 'into'> {
  const text = withNumbersWhole(printed, accounts);
  return new Set(accounts.flatMap((account) => sideOf(account, text) ?? []));
}

/** "Kutoka" and "Kwenda", below each other, and what they say in another column */
const LABELS_APART = /^\W*(?:from|kutoka)\W*\n\W*(?:to|kwenda)\W*$/im;

/** Where a number stands, also one whose end was cut off */
function placeOf({ account_number }: JsonRecord, text: string): number {
  const number = plainNumber(account_number);
  const whole = text.indexOf(number.replace(/^0+/, ''));
  return whole < 0 ? text.indexOf(number.slice(0, LEAST_BEGUN)) : whole;
}

/** "WE DEBITED | WE CREDITED", above two accounts beside each other: they stand in that order. */
function sidesInColumns(accounts: readonly JsonRecord[], text: string): readonly ReturnType<typeof sideOf>[] {
  const places = accounts.map((account) => placeOf(account, text));
  const above = [...text.slice(0, Math.min(...places)).matchAll(/\b(?:debit|(credit))(?:ed)?\b/gi)].slice(-2);
  const inOrder = LABELS_APART.test(text)
    ? (['from', 'into'] as const)
    : above.map(([, credit]) => (credit ? 'into' : 'from'));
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

/** "HARBO LOGISTICS LTD, Dar es Salaam": its accounts are called without the rest. */
const holderIn = (party: string) =>
  normalizeAssistantText(party.split(',')[0]).replace(/(?: co(?:mpany)?)? (?:ltd|limited)$/, '');

/**
 * "A/C, JINA QIM TRANSPORT", "QIM TRANSPORT COLL" where the line ends, or the bank's name alone, where the number can't be read:
 * the company may have only one such account in that money.
 */
function onlyAccountOf({ payer = '', bankName = '', currency = 'TZS' }: SlipHints, accounts: Rows) {
  const [holder, bank] = [holderIn(payer), normalizeAssistantText(bankName)];
  const isTheirs = ({ status, currency: own, account_name, bank_name }: JsonRecord) =>
    status !== 'inactive' &&
    fieldText(own) === currency &&
    (isWhole(payer)
      ? normalizeAssistantText(fieldText(account_name)).startsWith(holder)
      : bank !== '' && normalizeAssistantText(fieldText(bank_name)) === bank);
  const [account, another] = accounts.filter(isTheirs);
  return another ? undefined : account;
}

/** "HARBO LOG..": a screen has cut the name off. */
export const LEAST_OF_NAME = 8;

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

/** "A/C ***6980" with the whole number of the only account of the company that it may be */
function withNumbersWhole(text: string, accounts: Rows): string {
  return hiddenNumbersIn(text).reduceRight((read, { from, to, isLabelled, head, end }) => {
    const before = normalizeAssistantText(text.slice(text.lastIndexOf('\n', from) + 1, from));
    // "HARBO LOGISTICS ops ***6980"; "0713***406" may be a phone, and "CARD ****1411" is none of ours.
    const isNumber = isLabelled || head.length >= LEAST_OF_HEAD;
    const [only, another] = accounts.filter(({ account_number, account_name, status }) => {
      const number = plainNumber(account_number);
      const isHeld =
        isNumber || before.includes(normalizeAssistantText(fieldText(account_name)).split(' ', 2).join(' '));
      return isHeld && status !== 'inactive' && number !== '' && number.startsWith(head) && number.endsWith(end);
    });
    return only && !another ? read.slice(0, from) + plainNumber(only.account_number) + read.slice(to) : read;
  }, text);
}

/** "HARBO LOGISTICS LTD, 966192365940 operations", on its own bank's paper: the number was misread, and the name stands on two lines. */
function isCalledInParts({ account_name, bank_name }: JsonRecord, text: string): boolean {
  const words = new Set(normalizeAssistantText(text).split(/[^\p{L}\d]+/u));
  const name = normalizeAssistantText(fieldText(account_name)).split(' ');
  return name.length > 2 && name.every((word) => words.has(word)) && isCalled(fieldText(bank_name), text);
}

const EACH_NUMBER = /\d{9,}/g;

/** "01391625371" for 01891625371: a photo has misread a digit. */
function isNearlyIn(text: string, number: string): boolean {
  return (text.match(EACH_NUMBER) ?? []).some(
    (printed) => printed.length === number.length && levenshtein(printed, number, 2) === 1,
  );
}

/** "018916253", of eleven digits: its column has cut off the end. */
const LEAST_BEGUN = 9;
const isBegunIn = (text: string, number: string) =>
  (text.match(EACH_NUMBER) ?? []).some((printed) => printed.length < number.length && number.startsWith(printed));

/** Many numbers are alike: the end of one, or nearly all of it, proves an account only beside its bank, and in its currency. */
function isNumbered(account: JsonRecord, { rawText = '', currency = 'TZS' }: SlipHints): boolean {
  const number = plainNumber(account.account_number);
  const isOfBank = () => isCalled(fieldText(account.bank_name), rawText) && fieldText(account.currency) === currency;
  if (isNumberIn(rawText, number, SHORTEST_NUMBER) || isBegunIn(rawText, number)) return true;
  return (isNumberIn(rawText, number) || isNearlyIn(rawText, number)) && isOfBank();
}

/** "From account / name 06619236980" */
const PAYING_ACCOUNT = /\b(?:(?:paid|debited) from|from account|(?:debit|paying) account)\b[^\d\n]{0,12}(\d{9,})/i;

/** It has paid, whatever the payment is called: "Escort deposit" went out. */
function hasPaid({ account_number }: JsonRecord, text: string): boolean {
  return PAYING_ACCOUNT.exec(text)?.[1] === plainNumber(account_number);
}

/**
 * "Kilimo Savings Bank, account name: QIM Transport": where no number can be read, bank, holder and money may leave one account
 * into which it came.
 */
function onlyReceiver(hints: SlipHints, accounts: Rows): JsonRecord | undefined {
  const { rawText = '', currency = 'TZS', bankName, accountName = hints.beneficiary } = hints;
  const [account, another] = accounts.filter(
    (each) =>
      fieldText(each.currency) === currency &&
      (!bankName || isCalled(fieldText(each.bank_name), rawText)) &&
      (!accountName || isHolder(accountName, each) || (bankName !== undefined && isNearlyHolder(accountName, each))),
  );
  return another || account?.status === 'inactive' || !(bankName ?? accountName) ? undefined : account;
}

/** Numbers prove whose accounts a slip names; names do so where it has only a part of the number. */
export function ownSides(
  { rawText: printed = '', ...hints }: SlipHints,
  accounts: Rows,
  isIncome: boolean,
  tillCalled: TillCalled = () => undefined,
): OwnSides {
  const { accountNumber = '', payer, beneficiary } = hints;
  const rawText = withNumbersWhole(printed, accounts);
  const named = accounts.filter(
    (account) => isNumbered(account, { rawText, ...hints }) || endsBesideName(account, rawText),
  );
  const payers = accounts.filter((account) => isCalledSo(account, payer));
  const receivers = accounts.filter((account) => isCalledSo(account, beneficiary));
  const [first, second] = named;
  if (first && second) {
    const isOwn = ({ account_number }: JsonRecord) => isNumberIn(accountNumber, plainNumber(account_number));
    const [one, other] = sidesOf([first, second], rawText);
    // Below its own account, a bank shows what came into it, or went out.
    const hasCome = one === undefined ? saysItCame(rawText) : one === 'into';
    const isOfOne = isOwn(first) !== isOwn(second);
    const isTurned = one === other ? isOfOne && isOwn(second) !== hasCome : one === 'into' || other === 'from';
    return isTurned ? { from: second, into: first } : { from: first, into: second };
  }
  const into = receivers.length === 1 ? receivers[0] : tillCalled(beneficiary);
  const from = payers.length === 1 ? payers[0] : tillCalled(payer);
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
  // What went to the account of somebody else came out of one, and out of no till.
  const isSent = isWhole(payer ?? '') && beneficiary !== undefined && rawText.match(EACH_NUMBER) !== null;
  const held = isCash || isOfBank || isSent ? holders : undefined;
  const [inParts, more] = first || called ? [] : accounts.filter((account) => isCalledInParts(account, rawText));
  const own = first ?? (another ? undefined : called) ?? held ?? (more ? undefined : inParts);
  return isIncome && !(own && hasPaid(own, rawText))
    ? { into: own ?? (another ? undefined : onlyReceiver({ rawText, ...hints }, accounts)) }
    : { from: own };
}

const MOST_MISREAD = 3;

/** "Qm Trangport (td" for QIM TRANSPORT, written by hand: beside its bank, a name that was misread is enough. */
function isNearlyHolder(party: string, { account_name }: JsonRecord): boolean {
  const [read, own] = [party, fieldText(account_name)].map((name) =>
    normalizeAssistantText(name).split(' ').slice(0, 2).join(' '),
  );
  const isLong = own !== undefined && own.length >= LEAST_OF_NAME && isWhole(own);
  return isLong && levenshtein(read ?? '', own, MOST_MISREAD) < MOST_MISREAD;
}

/** Whoever holds the account that has paid got nothing. */
export function isHolder(party: string, from: JsonRecord | undefined): boolean {
  const holder = holderIn(party);
  return (
    from !== undefined && isWhole(holder) && normalizeAssistantText(fieldText(from.account_name)).startsWith(holder)
  );
}

/** "HARBO LOGISTICS LTD", of whose accounts one is called "HARBO LOGISTICS operations" */
export function isOurs(party: string, accounts: Rows): boolean {
  const [name, ...more] = normalizeAssistantText(party).split(/\W+/);
  return accounts.some((account) => {
    const [first, second] = normalizeAssistantText(fieldText(account.account_name)).split(' ');
    return second !== undefined && name === first && more[0] === second;
  });
}

const PRINTED_ALONE = String.raw`\s?(?:(?:tzs|tshs?|usd)\W{0,2}|\$)?\d{1,3}(?:,\d{3})+(?:\.\d\d)?\W*(?:tzs|tshs?|usd)?\W*$`;
/** "+ 3,900,000.00" alone on its line, "Money in", "Credit", "Imeingia", "AMANA" */
const SAYS_IN = new RegExp(
  wrapped`
    ^\W*\+${PRINTED_ALONE}|\b(?:money|cash|funds?|paid|payment) (?:in|received)\b|^\W*(?:credit(?:ed)?|received|amana)\W*$|
    \b(?:i|zi|ya|u)me(?:ingia|ingizwa|wekwa|pokea|pokelewa)\b
  `,
  'im',
);
const CASH_DRAWN = /\bwithdr[a-z]+|\bkutoa\b|\bumetoa\b/i;
const SAYS_OUT = new RegExp(
  wrapped`
    ^\W*[-−–]${PRINTED_ALONE}|\b(?:money|cash|funds?|paid|payment) (?:out|sent)\b|\b(?:debit(?:ed)?|withdr[a-z]+|sent)\b|
    \b(?:i|zi|ya|u)me(?:toka|tolewa|tuma|tumwa|lipa|toa|katwa|hamisha)\b|\bkutoa\b
  `,
  'im',
);

const saysItCame = (text: string) => SAYS_IN.test(text) && !SAYS_OUT.test(text);

const ADVICE = /\b(?:payment|remittance|transfer) advice\b|\bavis de (?:virement|paiement)\b|\bproof of payment\b/i;

/** Whoever has paid writes it to whom he has paid, with all invoices that it was for. */
export const isAdviceOfPayer = (text: string) => ADVICE.test(text);

/**
 * Did the money of a paper come into the company? The side of its account is told by who else stands there, and by what the
 * paper says, never by its place: a bank's screen is headed by the account that one looks at, whatever came or went.
 */
export function cameToUs(hints: SlipHints, accounts: Rows): boolean {
  const { payer = '', beneficiary: named = '' } = hints;
  // "Kwenda: Benki ya Pwani ***4389": a bank gets money for whoever holds the account.
  const beneficiary = accounts.some(({ bank_name }) => isCalled(fieldText(bank_name), named)) ? '' : named;
  const rawText = withNumbersWhole(hints.rawText ?? '', accounts);
  const own = accounts.filter((account) => isNumbered(account, { ...hints, rawText }) || isCalledSo(account, rawText));
  if (isOurs(payer, accounts)) return false;
  // A cheque from somebody else names no account of ours.
  const isOfOther = payer !== '' || isAdviceOfPayer(rawText) || (OF_CHEQUE.test(rawText) && own.length === 0);
  if (isOurs(beneficiary, accounts) && isOfOther) return true;
  if (own.length === 0) return false;
  const isInto = own.some((account) => sideOf(account, rawText) === 'into');
  if (beneficiary) return isOurs(beneficiary, accounts) && (isInto || SAYS_IN.test(rawText));
  if (own.some((account) => sideOf(account, rawText) === 'from')) return false;
  // "Sent" and "debited" say of somebody else that he has paid. At an agent's, a name is only who gave out the cash.
  return payer === '' ? saysItCame(rawText) : !CASH_DRAWN.test(rawText);
}

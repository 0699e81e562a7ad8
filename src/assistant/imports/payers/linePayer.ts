import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isSettled,
  type LinePayer,
  type Payer,
} from '@/assistant/imports/importTypes';
import { withPaidOnPaper } from '@/assistant/imports/suppliers/otherRest';
import { IN_SHORT } from '@/assistant/money/order-frame/recordNames';
import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { oldDebtsIn } from '@/assistant/reading/costs/oldDebt';
import { withoutPartOfDebt } from '@/assistant/reading/costs/paidFor';
import { HELD_BY_THEM } from '@/assistant/reading/costs/supplierFunds';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { wrapped } from '@/core/text/wrapped';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { hiddenNumbersIn } from '@/records/documents/own-accounts/hiddenNumbers';
import { paidOnPaper } from '@/records/documents/own-accounts/paidOnPaper';
import { type CostKind, costKindIn, withoutBorderOfCosts } from '@/records/expenses/costKind';
import { namesCash } from '@/records/funding/fundingSources';
import { readBankAccountSearchHaystack } from '@/records/matching/bankAccounts';
import { findQimSupplier } from '@/records/matching/suppliers';
import { isPaidByTwo, namesBothParts, partPaid, paysOnlyPart } from './paidInPart';

type Rows = readonly JsonRecord[];
type Payers = readonly Payer[];

export const JOINS = new Set(
  'yes ndio ndiyo from by with via paid na kutoka toka kwa kwenye ya za wa imelipwa zimelipwa yote the our akaunti account'.split(
    ' ',
  ),
);
/** "Petty cash book – Tunduma" */
const OF_BOOK = /\b(?:book|buku|register|daftari|la|ya|wa)\b/gi;
const WORD = /[\p{L}\d]+/gu;

function ownFundIn(suppliers: Rows): Payers {
  const own = findQimSupplier(suppliers);
  const words = own?.name.toLowerCase().match(WORD) ?? [];
  return own ? [{ id: own.id, label: own.name, isCash: false, isOwnFund: true, words }] : [];
}

/** The accounts that are in use, and the company's own fund. */
export function payersOf(accounts: Rows, suppliers: Rows = []): Payers {
  const ofAccounts = accounts.flatMap((account) => {
    if (fieldText(account.status) === 'inactive') return [];
    const label = fieldText(account.account_name) || fieldText(account.bank_name);
    const words = readBankAccountSearchHaystack(account).match(WORD) ?? [];
    const isInDollars = fieldText(account.currency).toUpperCase() === 'USD';
    const isCash = namesCash(`${fieldText(account.bank_name)} ${label}`);
    const balance = isInDollars ? null : amountOrNull(account.current_balance);
    const holds = { ...(isInDollars && { isInDollars }), ...(balance !== null && { balance }) };
    return { id: fieldText(account.id), label, isCash, ...holds, words };
  });
  return [...ofAccounts, ...ownFundIn(suppliers)];
}

/** "Petty cash DSM" */
export const withWord = (payers: Payers, typed: string) => {
  const word = IN_SHORT[typed] ?? typed;
  return payers.filter(({ words }) => words.some((each) => each.startsWith(word)));
};

function withoutWords({ words: _, balance: __, ...payer }: Payer): LinePayer {
  return payer;
}

/**
 * The only one that is left. Of several, the one that holds shillings, unless its user says "dollars", or that has no other name:
 * "QIM" isn't "QIM TRANSPORT collections".
 */
function onlyOf(left: Payers, said: number): LinePayer | undefined {
  const inShillings = left.filter(({ isInDollars }) => !isInDollars);
  const likely = inShillings.length > 0 ? inShillings : left;
  const [found, another] = likely.length > 1 ? likely.filter(({ words }) => words.length === said) : likely;
  return found && !another ? withoutWords(found) : undefined;
}

const LEAST_DIGITS = 8;

/** "From account: 6980" */
const ENDS_ONLY = /^\W*(\d{4})\W*$/;

/** "CARD **** 1411", "A/C 0661****980": the only one of the company's accounts that may have such a number */
function payerOfHidden(payers: Payers, text: string): LinePayer | undefined {
  const [hidden] = hiddenNumbersIn(text);
  const { head = '', end = ENDS_ONLY.exec(text)?.[1] ?? '-' } = hidden ?? {};
  const [found, another] = payers.filter(({ words }) =>
    words.some(
      (word) => word.length >= LEAST_DIGITS && /^\d+$/.test(word) && word.startsWith(head) && word.endsWith(end),
    ),
  );
  return found && !another ? withoutWords(found) : undefined;
}

/** "Cash Tunduma": the only one that has all of these words. */
export function payerNamed(payers: Payers, text: string): LinePayer | undefined {
  // "Fuel float Mbeya" isn't the "Fuel float" at the branch of Mbeya.
  const whole = payers.find(({ label }) => label.toLowerCase() === text.trim().toLowerCase());
  if (whole) return withoutWords(whole);
  const hidden = payerOfHidden(payers, text);
  if (hidden) return hidden;
  const words = (text.toLowerCase().match(WORD) ?? []).filter((word) => !JOINS.has(word));
  return words.length > 0 ? onlyOf(words.reduce(withWord, payers), words.length) : undefined;
}

const IS_PAYER = /\b(?:cash|petty|float|till|benki?|bank|dollars?|dola)\b/i;
/** "Hizi zinalipwa na", "yametoka", but not "hazijalipwa" */
const SAYS_PAID =
  /(?:(?<!\p{L})(?:paid|taken|toa|(?!ha)\p{L}*(?:lipw|tok)[ae])\W+(?:(?:leo|jana|today|yesterday|zote|all)\W+)?(?:(?:na|kwa|by|with|from|kutoka|kwenye)\W+)?)$/iu;
/**
 * Above a list, "not yet paid, HARBO LOGISTICS" and "taken by HARBO LOGISTICS" tell whom it is for, and "paid by bank, HARBO LOGISTICS"
 * or "all from HARBO LOGISTICS operations" doesn't.
 */
const PAID_ABOVE_LIST =
  /(?<!\p{L})(?:all|[yz]ote)\s+(?:from|(?!ha)\p{L}*toka)\s+$|(?<!(?<!\p{L})(?:yet|not|be|not been)\s+)(?<!\p{L})(?:paid|(?!ha|ku|\p{L}{1,2}ta)\p{L}*lipwa)[\s:]+(?:(?:na|kwa|by|with|from|kutoka)\s+(?:(?:bank|benki)[\s,:-]+)?)?$/iu;
/** "Sio petty cash Dar", "usiweke kwenye petty cash Dar", "petty cash Dar sio, …" */
const IS_NOT =
  /(?<!\p{L})(?:si|sio|siyo|not|badala ya|instead of|usi\p{L}{3,})\s+(?:(?:ya|kwa|kwenye|kutoka|from|the)\s+)*$/iu;
/** "Not yet paid by petty cash Dar", "haijalipwa na operations" */
const NOT_PAID_BY =
  /(?<!\p{L})(?:(?:not|never)\s+(?:yet\s+)?(?:been\s+)?paid|ha\p{L}*(?:ja|ku)lipwa)\s+(?:(?:na|kwa|by|with|from|kutoka|out of)\s+)?$/iu;
const NOT_BEHIND = /^\s+(?:si|sio|siyo|hapana|no|not)\s*(?:[,;.]|$)/i;
/** "Toka account ya operations", "card ya harbo operations" */
const OF_ACCOUNT = /\b(?:akaunti|account|(?<!comesa )(?:card|kadi)|cheque|hundi)(?: ya| of)? $/i;
/** "Bulk payment 4471 from 01891625371", "debit account: 0661…": above a list, the account that has paid it */
const FROM_NUMBER =
  /(?<!\p{L})(?:from|kutoka|debit(?:ed)?|funding|source)(?:\s+(?:account|akaunti|a\/c|acct?))?[\s:.#]*$/iu;
const WHOLE_NUMBER = /^\d{8,}$/;
/** "Kilimo account", "operations imeshalipa" */
const PAYS = /^ (?:account|akaunti|(?:i|zi)me(?:sha)?(?:i|zi)?lipa|has paid)\b/i;
/** "Card ya T 103 DQC" names no account that begins so. */
const LEAST_LETTERS = 3;

interface PayerPlace {
  readonly payer: LinePayer;
  readonly from: number;
  readonly to: number;
}

export const FUNDS: LinePayer = { id: '', label: 'salio letu', isCash: false, isFunds: true };
/** What somebody else than the line's supplier holds pays nothing here: its user is asked whose funds were meant. */
export const OTHER_FUNDS = 'salio la msambazaji mwingine';
/** "Salio la vituo", "the stations' balance": each supplier of the file has been paid from his own. */
const OF_EACH =
  String.raw`(?:(?:kila|each)\s+\p{L}+|(?:the\s+)?(?:vituo|sheli|stations|suppliers|wasambazaji|wauzaji)(?!\s+(?:vya|ya|za|wa|of)\b)|` +
  String.raw`(?:the\s+)?(?:kituo|station|supplier)(?=\W*(?:[,;.]|$)))`;
/** "Inakatwa kwenye hela yetu iliyopo Nuru Tunduma", "take it off our deposit with them", "diesel ya Tunduma, prepaid" */
const FROM_FUNDS = new RegExp(
  String.raw`\b(?:pre-?paid(?!\s+(?:ya\s+)?(?:simu|umeme|luku|meter))|(?:(?:i|zi)?to(?:a|e|lewe)\s+(?:[yz]ote\s+)?)?(?:kwenye|katika|kutoka|toka|from|off|out of|against|using)\s+(?:(?:ile|hiyo|the)\s+)?(?:${HELD_BY_THEM}|` +
    String.raw`(?:deposit|advance|credit|prepaid|salio|balances?|akiba|funds?)\s+(?:[ylz]etu|[yl]ao|[yl]ake|(?:[ylz]a|kwa|with|at|of)\s+${OF_EACH})|` +
    String.raw`(?:the\s+)?(?:stations?|suppliers?)['’]?s?['’]?\s+(?:deposits?|balances?|funds)|` +
    String.raw`(?:hela|pesa|fedha|float|akaunti|account)\s+[yz]etu\s+(?:(?:(?:i|zi)li(?:yo|zo)(?:po|ko)?|pale|huko|kule|hapo)\b|kwao|kwake)|` +
    // "Bima Salama wameshakata kwenye salio"
    String.raw`(?<=kat(?:a|wa|ia)\s+\S+\s+)(?:deposit|salio|balance|akiba)|` +
    String.raw`our\s+(?:deposit|advance|credit|prepaid|balance|funds)|our\s+(?:money|float|account)\s+(?:with|at|there)|` +
    String.raw`their\s+(?:balance|float)))\b`,
  'giu',
);
const DENIES =
  /\b(?:si|sio|siyo|not|never|without|bila|ha\p{L}*ja\p{L}+|(?:u|i|wa|tu|m|zi)si\p{L}+e|ikiwa|if)\s(?:[^,;.]*\s)?$|n't\s[^,;.]*$/iu;

export const OWED: LinePayer = { id: '', label: 'deni', isCash: false, isFunds: true, isOwed: true };
/** "Bado hatujawalipa", "ni kwa mkopo" */
const STILL_OWED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      ha(?:tu|wa|i|zi|u|li|ya)ja\p{L}{0,4}lip\p{L}+|not (?:been )?(?:yet )?paid|
      (?:haven['’]?t|have not|hasn['’]?t|has not) (?:yet )?(?:been )?paid|unpaid|(?:kwa|ni) mkopo|on credit|
      (?:ni|iwe|ibaki|itabaki|liwe|bado|kama) deni|(?<=(?:^|[,;.])\W*)deni(?=\s*(?:[,;.]|$))|tunadaiwa|we owe
    )(?!\p{L})
  `,
  'giu',
);

/** "Mpaka agents, not paid yet", in the line itself */
export const saysStillOwed = ({ file: { beside = '', description } }: ExpenseImportRow) =>
  fundsIn(`${beside} · ${description}`).some(({ payer }) => payer.isOwed);

function fundsIn(text: string): readonly PayerPlace[] {
  const funds = [...text.matchAll(FROM_FUNDS)].flatMap(({ 0: said, index: from }) =>
    DENIES.test(text.slice(0, from)) ? [] : { payer: FUNDS, from, to: from + said.length },
  );
  if (funds.length > 0 || text.includes('?')) return funds;
  const before = oldDebtsIn(text);
  return [...text.matchAll(STILL_OWED)].flatMap(({ 0: said, index: from }) => {
    const wasOwed = before.some((place) => from >= place.from && from < place.to);
    return wasOwed ? [] : { payer: OWED, from, to: from + said.length };
  });
}

const AND_NAME = /^\s+(?:na|and|&)\s+(\p{L}{3,})(?!\p{L})/iu;

/** "Cash book ya Dar na Tunduma": the till of the other town, too */
function withTillBehind(text: string, place: PayerPlace, payers: Payers): readonly PayerPlace[] {
  const [said = '', name = ''] = (place.payer.isCash && AND_NAME.exec(text.slice(place.to))) || [];
  const tills = payers.filter(({ id, isCash }) => isCash && id !== place.payer.id);
  const payer = name ? onlyOf(withWord(tills, name.toLowerCase()), 1) : undefined;
  const to = place.to + said.length;
  return payer ? [place, { payer, from: to - name.length, to }] : [place];
}

/** Wherever a text names one in as many words as it takes: "petty cash Dar, leo". */
export function payerPlacesIn(text: string, payers: Payers, isSaid = true): readonly PayerPlace[] {
  const accounts = accountPlacesIn(text, payers, isSaid).flatMap((place) => withTillBehind(text, place, payers));
  return accounts.length > 0 || !isSaid ? accounts : fundsIn(text);
}

const RECORDS = '(?:statement|taarifa|miamala|transactions?|salio|balance|ledger|ripoti|report)';
const ASKS_BEFORE = new RegExp(String.raw`^\W*(?:\p{L}+\s+)?${RECORDS}\s+(?:(?:[yzl]a|of|for|the)\s+)*$`, 'iu');
const ASKS_BEHIND = new RegExp(String.raw`^\s+${RECORDS}(?!\p{L})`, 'iu');

/** "Statement ya petty cash Tunduma" wants to see what that account has, and says nothing of who has paid. */
export const asksOfAccount = (text: string, payers: Payers) =>
  accountPlacesIn(text, payers, true).some(
    ({ from, to }) =>
      ASKS_BEFORE.test(text.slice(0, from)) || (!text.slice(0, from).trim() && ASKS_BEHIND.test(text.slice(to))),
  );

function accountPlacesIn(text: string, payers: Payers, isSaid: boolean): readonly PayerPlace[] {
  const tokens = [...text.matchAll(WORD)]
    .map(({ 0: word, index }) => ({ word: word.toLowerCase(), from: index }))
    // "Agnes's cash" is none of a till whose name has a word with "s".
    .filter(({ word, from }) => word.replace(OF_BOOK, '') !== '' && !/^['’]s$/.test(text.charAt(from - 1) + word));
  const places: PayerPlace[] = [];
  let end = 0;
  for (const [start, { from }] of tokens.entries()) {
    if (from < end) continue;
    let left = payers;
    let to = from;
    const said = new Set<string>();
    for (const token of tokens.slice(start)) {
      const isNext = to === from || /^[ –—(-]+$/.test(text.slice(to, token.from).replace(OF_BOOK, ''));
      const fitting = isNext ? withWord(left, token.word) : [];
      // "Ya Tunduma petty cash Tunduma": the first one says what was paid.
      const isAgain = said.has(token.word);
      if (isAgain) left = [];
      if (fitting.length === 0 || isAgain) break;
      said.add(token.word);
      left = fitting;
      to = token.from + token.word.length;
    }
    const payer = onlyOf(left, said.size);
    const name = text.slice(from, to);
    const before = text.slice(0, from);
    // "Account Harbo" on a supplier's paper is the company's own with them.
    const isAccount = isSaid && name.length >= LEAST_LETTERS && (OF_ACCOUNT.test(before) || PAYS.test(text.slice(to)));
    const isNamed = name.includes(' ') || (isSaid && payer?.isOwnFund === true);
    const saysPaid = isSaid ? SAYS_PAID : PAID_ABOVE_LIST;
    const isNumber = !isSaid && WHOLE_NUMBER.test(name) && FROM_NUMBER.test(before);
    const isMeant = isAccount || isNumber || (isNamed && (IS_PAYER.test(name) || saysPaid.test(before)));
    const isDenied = [IS_NOT, NOT_PAID_BY].some((denial) => denial.test(before)) || NOT_BEHIND.test(text.slice(to));
    if (!payer || !isMeant) continue;
    if (!isDenied) places.push({ payer, from, to });
    end = to;
  }
  return places;
}

/** What tells one line from another, as far as people say with it what has paid it. */
interface Paid {
  /** Of its sheet. */
  readonly letterhead?: string;
  readonly kind?: CostKind | null;
  /** Whom its file names for it. */
  readonly supplier?: string;
  /** In shillings */
  readonly total?: number;
}

/** "Cash", where a file names the supplier: how a line was paid, and nobody's name. */
export const isCashAlone = (supplier: string) => /^\W*(?:petty\s*)?(?:cash|keshi|taslimu)\W*$/i.test(supplier);

/** "Palipoandikwa cash ni petty cash Dar, mengine kwa mkopo": only what the file has as paid. */
const REST_IS_OWED =
  /\b(?:mkopo|credit|on account|deni|ha(?:tuja|zija|ija)lip\w+|unpaid|not (?:yet )?paid)\b|\b(?:andik|writ|say|mark)\w*\W+(?:\w+\W+)?cash\b|\bcash\W+(?:ni|is|means)\b/i;

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(WORD) ?? [];

/** Does it tell which account "cash" in the file is? */
export function saysWhichCash(text: string, payers: Payers): boolean {
  return REST_IS_OWED.test(text) && payerPlacesIn(text, payers).length > 0;
}

/** "Advance ililipwa na petty cash Tunduma": the rest is still owed, and so the line is until all of it is paid. */
const OF_PART = /\b(?:advance|kianzio|nusu|sehemu|half|partly|part(?:ial)? payment)\b/i;

/** "200,000 imetoka petty cash Dar, iliyobaki tutalipa baadae": the account with what it has paid, where both are clear. */
function payerOfPart(text: string, said: readonly PayerPlace[], total: number): LinePayer | undefined {
  const [place, another] = said.filter(({ payer }) => !payer.isOwed);
  const clause = clausesOf(text).find((each) => place && each.includes(text.slice(place.from, place.to)));
  const part = place && !another ? partPaid(clause ?? text, text, total) : 0;
  return place && part > 0 ? { ...place.payer, part } : undefined;
}

/**
 * What a text says has paid a line: the only account that it names, unless that has paid another kind of cost ("parking
 * imetoka petty cash dar"), or the one that it names with the sheet, as in "sheet ya Dar imelipwa petty cash Dar, ya
 * Tunduma petty cash Tunduma".
 */
export function payerSaid(
  text: string,
  { letterhead = '', kind, supplier = '', total = 0 }: Paid,
  payers: Payers,
): LinePayer | undefined {
  const said = payerPlacesIn(text, payers);
  const besides = said.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), text);
  if (isPaidByTwo(text, total)) return undefined;
  const isOfPart = OF_PART.test(besides) && kind !== 'allowance';
  if (isOfPart || paysOnlyPart(text) || namesBothParts(text, total)) return payerOfPart(text, said, total);
  const isOfCash = REST_IS_OWED.test(text) && said.some(({ payer }) => !payer.isOwed);
  if (isOfCash && supplier.trim() && !isCashAlone(supplier)) return undefined;
  const places = said.map(({ payer, from }, at, all) => {
    const before = withoutBorderOfCosts(text).slice(all[at - 1]?.to ?? 0, from);
    const kinds = wordsIn(before.split(/[,;.]/).at(-1) ?? '').flatMap((word) => costKindIn(word) ?? []);
    return { payer, before, isOfOther: Boolean(kind) && kinds.length > 0 && !kinds.some((each) => each === kind) };
  });
  const own = places.filter(({ isOfOther }) => !isOfOther);
  if (new Set(own.map(({ payer }) => payer.id)).size === 1) return own[0]?.payer;
  const sheet = wordsIn(letterhead).filter((word) => word.length > 2);
  const ofSheet = own.filter(({ before }) => wordsIn(before).some((word) => sheet.includes(word)));
  return ofSheet.length === 1 ? ofSheet[0]?.payer : undefined;
}

/** "Imelipwa yote na petty cash" */
export const saysAllOfIt = (words: string) =>
  /(?<!\p{L})(?:yote|zote|all|everything|whole|in full|fully)(?!\p{L})/iu.test(words);

/** "Petty cash Dar", beside a bill that has an advance as paid: so much came from there, unless its user says that it was all. */
export function withPartOfPaper(payer: LinePayer, file: ExpenseFileRow, words: string): LinePayer {
  const { partPaid: part, total } = file;
  const isAll = part === undefined || part === total || saysAllOfIt(words);
  // "Nusu" is what people call any part of it.
  const isCounted = payer.part !== undefined && payer.part * 2 !== total;
  if (isAll || payer.isOwed) return payer;
  // Of several lines, what was paid of all has paid others.
  if (part === 0) return OWED;
  return isCounted ? payer : { ...payer, part };
}

/** Do words tell who has paid which part of the only line? */
export function saysPartPaid(words: string, { rows, payers = [] }: Pick<ExpenseImportSession, 'rows' | 'payers'>) {
  const [row, another] = rows;
  const now = row && !another ? withPayerSaid({ ...row, paidBy: undefined }, words, payers) : undefined;
  return now?.paidBy?.part !== undefined;
}

/** A line with what words say has paid it, unless it is in the books. */
export function withPayerSaid(row: ExpenseImportRow, words: string, payers: Payers = []): ExpenseImportRow {
  const { supplierLabel: supplier = '', file } = row;
  const kind = costKindIn(row.expenseTypeLabel);
  const total = row.dollars ? 0 : file.total;
  const said = file.paidFor ? withoutPartOfDebt(words) : words;
  const payer = payerSaid(said, { letterhead: file.letterhead, kind, supplier, total }, payers);
  if (!payer || isSettled(row)) return row;
  return {
    ...row,
    paidBy: withPartOfPaper(payer, withPaidOnPaper(file), words),
    ...(isCashAlone(supplier) && { supplierLabel: undefined }),
  };
}

/** "Parking yard Cash Dar", "Parking (cash Dar)" */
const TILL_BEHIND = /\s+\(?(?:petty\s+)?cash(?:\s+\p{L}+){1,4}\)?$/iu;

/** "NURU PETROLEUM TUNDUMA, CASH SALE": how a shop was paid, and no till of the company */
const OF_SHOP = /\bcash\s+(?:sales?|receipt|memo|bill|invoice|customer)\b/gi;

/** "To be taken off your funds with us", "off the deposit": only a seller speaks so, and "float ya Tunduma" may be a till of the company. */
const OF_SELLER = /\b(?:deposit|your|with us|[yl]enu|[yl]ako|kwetu)\b/i;

export const TILL = /(?<!\p{L})(?:petty\s+cash|petty|till|selcom)(?!\p{L})/iu;

/** "Parking, kutoka petty cash", where there are several, or the wallet that none is booked from: its user is asked which. */
function tillSaid(words: string, payers: Payers): string {
  const { 0: till = '', index = 0 } = TILL.exec(words) ?? {};
  const isKnown = paysOnlyPart(words) || payerPlacesIn(words, payers).length > 0;
  return isKnown || IS_NOT.test(words.slice(0, index)) ? '' : till;
}

interface Said {
  /** What was said beside the file. */
  readonly words: string;
  /** Its name. */
  readonly title: string;
  /** The line names one of the suppliers: "Station: Vigwaza" names none, and is of whoever wrote the paper. */
  readonly isOfSeller: boolean;
}

/** "M = Petty cash Dar", above the table: what stands before it marks lines. */
const LEGEND = /(?<![\p{L}\d])([\p{L}\d]{1,12})\s*=\s*$/u;

/** "Paid by HARBO LOGISTICS (Selcom payout)": out of which of their accounts */
const WHICH_OF_HOLDER = /^[^\S\n]*\(([^)\n]+)\)/;

/** "Ziwa Commercial Bank ****3307": somebody else's account at a bank of ours */
const NUMBER_BEHIND = /^[\s,:*•x.-]{0,12}(?:a\/?c\W*)?(\d{4,})\b/i;

function hasOtherNumber(behind: string, account: Payer | undefined): boolean {
  const [, number] = NUMBER_BEHIND.exec(behind) ?? [];
  return number !== undefined && account?.words.every((word) => !word.endsWith(number)) === true;
}

/** The accounts that the title of a file names for all of its lines, or for those with the mark of this one. */
function payersInTitle(title: string, { paidFrom, beside, description }: ExpenseFileRow, payers: Payers) {
  const marks = new Set(wordsIn([paidFrom, beside, description].filter(Boolean).join(' ')));
  // "Benki ya Pwani, USD" is where its seller wants to be paid.
  const ofTitle = payers.filter(({ isInDollars }) => !isInDollars);
  return payerPlacesIn(title, ofTitle, false).filter(({ from, to, payer }) => {
    const mark = LEGEND.exec(title.slice(0, from))?.[1];
    const [, which = ''] = WHICH_OF_HOLDER.exec(title.slice(to)) ?? [];
    const isOther = which !== '' && !wordsIn(which).some((word) => wordsIn(payer.label).includes(word));
    const isOfOthers = hasOtherNumber(
      title.slice(to),
      payers.find(({ id }) => id === payer.id),
    );
    return !isOther && !isOfOthers && (mark === undefined || marks.has(mark.toLowerCase()));
  });
}

/** In the column that tells who has paid */
export const IS_DEBT = /^\W*(?:(?:kwa|on|ni)\s+)?(?:mkopo|deni|credit|unpaid|not (?:yet )?paid|bado)\W*$/i;

/** Whatever names the till or account that has paid a line: its own column, the supplier's, its words, or the file's title. */
export function withPayer(file: ExpenseFileRow, payers: Payers, { words, title, isOfSeller }: Said) {
  const { paidFrom = '', supplierName, description, beside = '', letterhead = '' } = file;
  const [tail = ''] = TILL_BEHIND.exec(description) ?? [];
  const ofSupplier = IS_PAYER.test(supplierName) ? payerNamed(payers, supplierName) : undefined;
  const behind = tail ? payerNamed(payers, tail) : undefined;
  // "QIM collections", under whichever heading, is nothing but an account.
  const ofBeside = !paidFrom && /\S\s+\S/.test(beside) ? payerNamed(payers, beside) : undefined;
  const ofColumn = payerNamed(payers, paidFrom) ?? (IS_DEBT.test(paidFrom) ? OWED : ofBeside);
  const ofLine = ofColumn ?? ofSupplier ?? behind;
  const head = letterhead.replace(OF_SHOP, ' · ');
  // At a bank's counter, too, cash comes out of a till.
  const mayHavePaid = isCashAlone(paidFrom) ? payers.filter(({ isCash }) => isCash) : payers;
  const inTitle = supplierName ? [] : payersInTitle(`${title} · ${head}`, file, mayHavePaid);
  const [ofTitle, another] = new Map(inTitle.map(({ payer }) => [payer.id, payer])).values();
  const kind = costKindIn(file.expenseTypeName) ?? costKindIn(description);
  const total = file.currency ? 0 : file.total;
  const ofPayer = file.paidFor ? withoutPartOfDebt(words) : words;
  const said = payerSaid(ofPayer, { letterhead, kind, supplier: supplierName, total }, payers);
  const isOfFunds =
    (!isOfSeller || letterhead.includes(supplierName)) &&
    OF_SELLER.test(letterhead) &&
    paidOnPaper(letterhead, file.total).isFromDeposit;
  // Whoever hands in a receipt knows better than its paper, but of the lines of a list his words are said in general.
  const known = file.isPaid ? (said ?? ofLine) : (ofLine ?? said);
  const payer = known ?? (file.isFromDeposit || isOfFunds ? FUNDS : another ? undefined : ofTitle);
  const paidBy = payer && withPartOfPaper(payer, withPaidOnPaper(file), words);
  const till = paidBy ? '' : tillSaid(words, payers);
  return {
    paidBy,
    file: {
      ...file,
      ...(till && { paidFrom: till }),
      // A till sells nothing.
      ...((ofSupplier || (said && isCashAlone(supplierName))) && { supplierName: '' }),
      ...(behind && { description: description.slice(0, -tail.length) }),
    },
  };
}

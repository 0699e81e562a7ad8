import { isTown } from '@/assistant/answers/logistics/places';
import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { sideOfAccount } from '@/assistant/money/names/namedParties';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { namesToldApart } from '@/assistant/reading/names/namesToldApart';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { BEGUN_PLATE } from '@/assistant/reconciliation/booked-as/trucksNamed';
import { dayBeside } from '@/assistant/reconciliation/line-fixes/lineDetails';
import { STILL_HELD } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { takesCash } from '@/assistant/reconciliation/matching/sumsInBooks';
import { reviewableInOrder } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconFinding } from '@/assistant/reconciliation/reconciliationTypes';
import { costPlacesIn } from '@/assistant/uploads/told/costPlaces';
import { paymentPlacesIn } from '@/assistant/uploads/told/paymentSaid';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';

export const amountOf = ({ bankLine }: BankReconFinding) => bankLine?.credit || bankLine?.debit || 0;

export const amountsIn = (words: string) =>
  readNamedAmounts(words).flatMap(({ value, isDoubtful }) => (isDoubtful ? [] : (value ?? [])));

/** The command that says something of the only one of these lines. */
export function ofOnly([found, another]: readonly BankReconFinding[], order: string): string | null {
  const { number } = found?.bankLine ?? {};
  return number !== undefined && !another ? `mstari ${number} ${order}` : null;
}

const numbersIn = (text: string): readonly string[] => text.match(/[A-Z]{1,6}-\d+/g) ?? [];

/** "qt0315", "HL 370": as people type the number of an invoice */
function isTyped(words: string, number: string): boolean {
  const [letters = '', digits = ''] = number.split('-');
  return new RegExp(`(?<![\\p{L}\\d])${letters}[ -]?0*${Number(digits)}(?!\\d)`, 'iu').test(words);
}

/**
 * "One deposit, two invoices: HL-0321 and HL-0370", "qt0315 ndo imelipwa": whose invoices they are tells which line has paid them,
 * where nothing is said of how much each gets.
 */
function lineOfInvoices(words: string, open: readonly BankReconFinding[]): string | null {
  const mayPay = ({ invoices = [], note }: BankReconFinding) => [
    ...new Set(
      [...invoices.map(({ number }) => number), ...numbersIn(note)].filter((number) => isTyped(words, number)),
    ),
  ];
  const whole = invoiceRefsIn(words).filter((number) => /^[a-z]+-\d/i.test(number));
  const found = open.filter((finding) => {
    const numbers = mayPay(finding);
    return (finding.bankLine?.credit ?? 0) > 0 && numbers.length > 0 && numbers.length >= whole.length;
  });
  const [paid = 0] = found.map(amountOf);
  const [numbers = []] = found.map(mayPay);
  const isWhole = amountsIn(words).every((sum) => sum === paid || sum * numbers.length === paid);
  // One that is written in full is read with all that is said beside it.
  const isClear = numbers.length > 1 || whole.length === 0;
  return isClear && isWhole ? ofOnly(found, `ni malipo ya invoice ${numbers.join(' na ')}`) : null;
}

/** "HL-0370", "hl0370", "SO-0122" */
const EACH_BILL = /(?<![\p{L}\d-])([a-z]{2})-?(\d{4})(?![\d-])/giu;
const SHORTEST_WORD = 4;

/** Those of which a text has a word that the others don't have: "that agent deposit", "ya Athumani". */
export function saidByWord(words: string, open: readonly BankReconFinding[]): readonly BankReconFinding[] {
  const said = words.toLowerCase().match(/\p{L}+/gu) ?? [];
  const having = said
    .filter(({ length }) => length >= SHORTEST_WORD)
    .map((word) =>
      open.filter(({ bankLine }) =>
        bankLine?.narration
          .toLowerCase()
          .split(/[^\p{L}]+/u)
          .includes(word),
      ),
    );
  return [...new Set(having.flatMap(([only, another]) => (only && !another ? only : [])))];
}

/**
 * "Hl0370 imelipwa na 2,700,000 ya wakala", "TISS ya kwanza ni ya order SO-0122": one bill is said to be paid, and the line is that of
 * the amount, or the only one that has what is said. One that names another bill itself has paid that.
 */
function lineOfBill(said: string, open: readonly BankReconFinding[]): string | null {
  const words = withoutDenied(said);
  const [bill, another] = new Set(
    [...words.matchAll(EACH_BILL)].map(([, letters = '', digits = '']) => `${letters.toUpperCase()}-${digits}`),
  );
  const isOwed = paymentPlacesIn(words).some(({ is }) => is === 'owed');
  if (!bill || another || isOwed) return null;
  const isOrder = bill.startsWith('SO-');
  const mayPay = open.filter(({ bankLine, note, status }) => {
    const moved = isOrder ? bankLine?.debit : bankLine?.credit;
    const named = numbersIn(`${bankLine?.narration} ${note}`);
    return (moved ?? 0) > 0 && status !== 'bank_charge' && (named.length === 0 || named.includes(bill));
  });
  const sums = amountsIn(words.replace(EACH_BILL, ' '));
  const meant = sums.length > 0 ? mayPay.filter((each) => sums.includes(amountOf(each))) : saidByWord(words, mayPay);
  return ofOnly(meant, `ni malipo ya ${isOrder ? 'order' : 'invoice'} ${bill}`);
}

/**
 * "4,200 ni ya QT-0336 na 4,600 ni ya HC-0325", "swift in = qt0336 + hc0325": money that came in and pays several bills. The line is
 * that of all that is said of amounts, or the only one.
 */
function lineOfBills(said: string, open: readonly BankReconFinding[]): string | null {
  const words = withoutDenied(said).replace(EACH_BILL, (_, letters: string, digits: string) =>
    `${letters}-${digits}`.toUpperCase(),
  );
  const bills = [...new Set(numbersIn(words))];
  const sums = amountsIn(words.replace(EACH_BILL, ' '));
  const total = sums.reduce((sum, each) => sum + each, 0);
  if (bills.length < 2 || ![0, bills.length].includes(sums.length) || bills.some((bill) => bill.startsWith('SO-')))
    return null;
  const cameIn = open.filter(({ bankLine }) => (bankLine?.credit ?? 0) > 0);
  const meant = total > 0 ? cameIn.filter((each) => amountOf(each) === total) : cameIn;
  return ofOnly(meant, `ni malipo ya ${total > 0 ? words : `invoice ${bills.join(' na ')}`}`);
}

const TILL = /(?<!\p{L})(?:petty(?: ?cash)?|droo(?:ni)?|drawers?)(?!\p{L})/iu;
const IS_CASH = /\b(?:cash|wdl|withdraw\w*|atm|cheque|chq)\b/i;
const SAYS_CASH =
  /(?<!\p{L})(?:cash|taslimu|cheque|cheki|hundi|withdraw\p{L}*|(?:tu|ni|a|i)(?:li|me|ka)?\p{L}{0,2}to[al]\p{L}*)(?!\p{L})/iu;

const BRINGS =
  /(?<!\p{L})(?:\p{L}{0,5}(?:pelek|hamish|wek|ingiz|end)(?:a|e|wa|we|ia|ie)|move|put|take|went|goes)(?!\p{L})/iu;

/**
 * "Cheque 412 -> petty cash dar", "we only moved that 1,500,000 into the Dar petty cash": money that left the bank, and lies in the till
 * of a town. The line is that of the amount, or the only one of cash.
 */
function lineIntoTill(
  said: string,
  { accountLabel }: BankReconDraft,
  open: readonly BankReconFinding[],
): string | null {
  const words = withoutDenied(said);
  const till = TILL.exec(words);
  const [before, behind] = [words.slice(0, till?.index), words.slice(till?.index)];
  // "Ya Mbeya peleka petty cash Dar": the town of the till stands beside it.
  const townsIn = (text: string) => text.match(/\p{L}{3,}/gu)?.filter(isTown) ?? [];
  const town = townsIn(behind)[0] ?? townsIn(before).at(-1);
  const isOwn = accountLabel.toLowerCase().includes((town ?? '').toLowerCase());
  if (!till || !town || sideOfAccount(before) === 'from' || isOwn) return null;
  const wentOut = open.filter(({ bankLine, status }) => (bankLine?.debit ?? 0) > 0 && status !== 'bank_charge');
  const sums = amountsIn(words);
  const ofSum = wentOut.filter((finding) => sums.includes(amountOf(finding)));
  const ofCash = SAYS_CASH.test(words) ? wentOut.filter(({ bankLine }) => IS_CASH.test(bankLine?.narration ?? '')) : [];
  const ofWord = BRINGS.test(before) ? saidByWord(before, wentOut) : [];
  const meant = sums.length > 0 ? ofSum : ofWord.length === 1 ? ofWord : ofCash;
  return ofOnly(meant, `ilienda petty cash ${town}`);
}

/**
 * "Ile 250,000 ya wakala nimeiweka kwenye droo, bado ni petty cash hiyo hiyo": the line is that of the amount, or the only cash that was
 * taken.
 */
function lineStillHeld(said: string, open: readonly BankReconFinding[]): string | null {
  if (!STILL_HELD.test(said) || beginsWithCommand(said)) return null;
  const taken = open.filter(
    ({ bankLine, status }) =>
      (bankLine?.debit ?? 0) > 0 && status !== 'bank_charge' && takesCash(bankLine?.narration ?? ''),
  );
  const sums = amountsIn(said);
  const ofWord = saidByWord(said, taken);
  const meant =
    sums.length > 0 ? taken.filter((each) => sums.includes(amountOf(each))) : ofWord.length > 0 ? ofWord : taken;
  return ofOnly(meant, 'bado iko mkononi');
}

const ASKED_SELLER = /ni ya supplier gani: (.+)\?$/;

/** "Nuru ya Tunduma", where a line may be of either station: the one that a text tells apart, by the firm's name or the amount. */
function lineOfSeller(said: string, open: readonly BankReconFinding[]): string | null {
  const words = withoutDenied(said);
  if (TILL.test(words) || LEAVES.test(words)) return null;
  const sums = amountsIn(words);
  const answered = open.flatMap((finding) => {
    const names = ASKED_SELLER.exec(finding.note)?.[1]?.split(' au ') ?? [];
    const [firm = ''] = names[0]?.split(' ') ?? [];
    const isNamed = words.toLowerCase().includes(firm.toLowerCase()) || sums.includes(amountOf(finding));
    const [name, another] = isNamed && firm ? namesToldApart(names, words) : [];
    return name && !another && sums.every((sum) => sum === amountOf(finding)) ? { finding, name } : [];
  });
  const [only] = answered;
  const [truck] = platesIn(words);
  // "Ya T 403 DGH, diesel, Isaka" has bought it there.
  const bought = truck && [costPlacesIn(words).at(-1)?.said ?? 'diesel', truck].join(' ya ');
  return only
    ? ofOnly(
        answered.map(({ finding }) => finding),
        bought ? `ni ${bought}, ${only.name}` : `ni ya ${only.name}`,
      )
    : null;
}

/** "Mstari wa kwnza", "hiyo POS", "tukalipa kwa kadi" */
const POINTS_AT_LINE = /(?<!\p{L})(?:mstari|line|hiyo|ile|hapo|that|kadi|card|pos)(?!\p{L})/iu;

/**
 * "Dereva wa T 632 DFU aliishiwa mafuta, tukalipa 1,240,000 ya dizeli": what money that left the bank has bought for one truck. The
 * line is that of the amount, or the only one that may be meant.
 */
function lineOfTruck(said: string, open: readonly BankReconFinding[]): string | null {
  const words = withoutDenied(said);
  const [truck, another] = new Set(platesIn(words));
  const costs = costPlacesIn(words);
  const isOneKind = new Set(costs.map(({ kind }) => kind)).size === 1;
  if (!truck || another || !isOneKind || LEAVES.test(words) || beginsWithCommand(words)) return null;
  const wentOut = open.filter(({ bankLine, status }) => (bankLine?.debit ?? 0) > 0 && status !== 'bank_charge');
  const sums = amountsIn(words);
  const ofSum = wentOut.filter((finding) => sums.every((sum) => sum === amountOf(finding)));
  return sums.length > 0 || POINTS_AT_LINE.test(words) ? ofOnly(ofSum, `ni ${costs.at(-1)?.said} ya ${truck}`) : null;
}

const LETTERS_OF =
  /(?<![\p{L}\d])T?\s?(\d{3})\s+(?:is|ni|ndi[oy]o?|=)\s+(?:(?:the|ya|ile|ile ya)\s+)?([a-z]{3})(?!\p{L})/iu;

/** "T 876 is the DGX", of the only line that has such a truck without its letters */
function lineOfLetters(words: string, open: readonly BankReconFinding[]): string | null {
  const [, digits, letters = ''] = LETTERS_OF.exec(words) ?? [];
  const having = open.filter(({ bankLine }) => BEGUN_PLATE.exec(bankLine?.narration ?? '')?.[1] === digits);
  return digits ? ofOnly(having, `ni ya T ${digits} ${letters.toUpperCase()}`) : null;
}

/** What a text tells of a line that only the records name: as the command that says so, with the line's number. */
export function toldByRecords(words: string, draft: BankReconDraft): string | null {
  if (namesLineNumber(words) || words.includes('?') || hasQuestionWord(words)) return null;
  const open = reviewableInOrder(draft.findings);
  const command =
    lineOfBills(words, open) ??
    lineOfInvoices(words, open) ??
    lineOfBill(words, open) ??
    lineOfSeller(words, open) ??
    lineIntoTill(words, draft, open) ??
    lineStillHeld(words, open) ??
    lineOfTruck(words, open) ??
    lineOfLetters(words, open);
  const line = open.find(({ bankLine }) => command?.startsWith(`mstari ${bankLine?.number} `))?.bankLine;
  return command && [...dayBeside(words, line?.number, line?.date), command].join(' na ');
}

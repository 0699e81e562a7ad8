import { areWorthAlike } from '@/core/money/aboutWorth';
import { roundedToCents } from '@/core/money/amounts';
import type { Currency } from '@/core/money/namedCurrency';
import { UNREADABLE } from '@/platform/writtenOver';
import { NAMES_LITRES, SHILLINGS_A_LITRE } from '@/records/documents/fuelWords';
import { withoutWayPaid } from '@/records/documents/own-accounts/paidOnPaper';
import { showsPaid } from '@/records/documents/payment-proof/paymentState';
import { withWholeWords } from '@/records/documents/photo-text/spoiledWords';
import { isReordered } from './addedUp';
import { amountInWords } from './amountInWords';
import { isCutOff, mayLackBeginning, withBeginnings } from './cutFigures';
import { isExchanged, isInDollarsToo, shillingsToo, withDollarsNamed } from './exchangedMoney';
import { type FigureProof, isVatOf, MOST_FEE_ON_TOP, type PaperKind, proofsIn } from './figureProofs';
import {
  isMisread,
  paidWithoutTax,
  reckonedTotal,
  totalOfItems,
  withChangesBought,
  withClearCents,
  withCountsAside,
  withGross,
  withProducts,
  withSumsNamed,
  withTotalOfLines,
  withVatInTotal,
  withWholeAmount,
} from './figureRepairs';
import { type FigureRole, isOnlyLabel } from './figureRoles';
import { partsOf, sumsAround } from './figureSums';
import { currenciesOnPaper, currencyOfFigures, currencyOfTaxes, currencySaid } from './headCurrency';
import { lastSaidIn } from './lastSaid';
import { totalOfPaidColumn } from './paidColumn';
import { labelOf, paidOfTotal } from './paidOfTotal';
import { figuresIn, hasBrokenFigure, isCutAtEdge, LEAST_USUAL, type PrintedFigure } from './printedFigures';

/** What the figures of a paper prove, or else its words say, of the money that was paid. */
export interface PaidAmount {
  /** With VAT, without what a bank or a wallet took for the payment. */
  readonly paid?: number;
  readonly currency?: Currency;
  /** Where the paper shows VAT. */
  readonly beforeVat?: number;
  readonly fee?: number;
  /** Figures add up to it. */
  readonly isProven?: true;
  /** A count and a price on the paper come to it. */
  readonly isReckoned?: true;
  /** Who wrote it has corrected it there. */
  readonly isPutRight?: true;
  /** Nothing on the paper says that this figure was paid: it is only the one that stands there. */
  readonly isGuessed?: true;
  /** One of its figures has lost a digit. */
  readonly isBroken?: true;
  /** Any of them may have been paid; empty where the amount itself isn't among the figures. */
  readonly oneOf?: readonly number[];
  /** What it writes out, or the words that can be read of it, where its figures say otherwise. */
  readonly inWords?: number | string;
}

interface Reading {
  /** Among the figures that stand in this currency. */
  readonly currency?: Currency;
  readonly isBill?: boolean;
}

/**
 * Each of its messages ends with its time: "10:15 ✓✓", where photos see "10:15 J". Above them stands when the other one was
 * there last.
 */
export const IS_CHAT =
  /^\W*last\b[^\n]{0,6}\bseen (?:today|yesterday|on|at)\b|(?:^\d{1,2}:\d\d\W*(?:v+\w*|[A-Z])?$[\s\S]*?){2}/m;

/** What is longer is no paper of a payment, but a book or a statement. */
const LONGEST_PAPER = 30_000;
/** "Wakala wa Barabara" is an office for roads, and no agent of a bank or a wallet. */
const MOVES_MONEY =
  /\b(?:selcom|wakala(?! wa (?!benki|nmb|crdb|nbc|selcom|mixx|(?:\w+[ -]?)?(?:pesa|money)))|debit|credit|deposit(?! a\/?c\b)|withdr|transfer|beneficiary|recipient|payee|muamala)|(?:tuma|tumwa)\b/i;
/** Said by apps that pay, and by a shop's card reader, too. */
const WENT_WELL = /\bsuccess|(?:fanikiwa|kamilika)\b|\bkikamilifu\b|\b(?:you (?:have )?(?:sent|paid)|umelipa)\b/i;
/** Whoever prints this moves no money for others: what it calls a fee was paid. */
const OF_STATE = /\b(?:jamhuri\s+ya\s+muungano|united\s+republic\s+of)\b/i;
const BILLS = /\b(?:invoice|ankara|(?:debit|credit) note)\b/i;
/** The only money of a paper was paid, though it is called so: "Parking fee 10,000". */
const PAID_ALONE: readonly (FigureRole | undefined)[] = ['fee', 'handed', 'advance'];
const PAID_ROLES: readonly FigureRole[] = ['moved', 'total', 'due', 'amount'];
const BILLED_ROLES = PAID_ROLES.filter((role) => role !== 'moved');

function amountsOf(figures: readonly PrintedFigure[], ...roles: readonly (FigureRole | undefined)[]) {
  return [...new Set(figures.flatMap(({ amount, role }) => (roles.includes(role) ? amount : [])))];
}

/** Of all that is proven, what isn't only a part of another sum. Items may add up by chance: a total is called so. */
function provenAmounts(figures: readonly PrintedFigure[], proofs: readonly FigureProof[]): readonly number[] {
  const isPart = ({ paid }: FigureProof) => proofs.some((other) => other.paid !== paid && other.others.includes(paid));
  const isTotal = ({ paid }: FigureProof) => figures.some(({ amount, role }) => amount === paid && role === 'total');
  const wholes = proofs.filter((proof) => !isPart(proof));
  // By chance, an item may be the total less the change, and each of them a part of the other.
  const proven = [...new Set((wholes.length > 0 ? wholes : proofs.filter(isTotal)).map(({ paid }) => paid))];
  const isItem = (paid: number) =>
    figures.every(({ amount, role, currency }) => amount !== paid || (!currency && (!role || role === 'product')));
  const called = proven.filter((paid) => !isItem(paid));
  return called.length > 0 ? called : proven;
}

/** In any currency */
const LEAST_TO_PAY = 10;
/** In shillings, beside a usual amount: photos read "TZS" as "125". */
const LEAST_BESIDE = 1000;

const EACH_CURRENCY = /\b(?:tzs|tshs?|usd|zmw|ksh|kes)\b/gi;

/** "Kutoka 29/12/26 05:40" is when a truck has left. */
const NAMES_SIDE = /^\W*(?:to|from|kwenda|kutoka|a\/c|account|akaunti)\b(?!\W*\d{1,2}(?:[/.:-]\d| [a-z]{3}))/im;

/** "Overload fee 86,500" was bought. "Fee 2,360", beside where money went, was taken for that, whether or not its amount is there. */
function isOnTopOfMoney(figure: PrintedFigure, text: string): boolean {
  const label = labelOf(figure, text.replace(EACH_CURRENCY, '').split(/[\n\f]/));
  return figure.role === 'fee' && NAMES_SIDE.test(text) && isOnlyLabel(label);
}

/** What the words say, from the clearest to a figure that merely stands there. */
function namedAmounts(
  figures: readonly PrintedFigure[],
  { isTransfer, isBill }: PaperKind,
  text: string,
): readonly number[] {
  const isAlone = new Set(figures.flatMap(({ role, amount }) => (role === 'balance' ? [] : amount))).size === 1;
  const alone =
    isAlone && !isTransfer
      ? figures.filter((figure) => PAID_ALONE.includes(figure.role) && !isOnTopOfMoney(figure, text))
      : [];
  const isInShillings = figures.some(({ currency, amount }) => currency === 'TZS' && amount >= LEAST_USUAL);
  // "TZS 5,000,000", above "Kilimo Mobile 4.2"
  const mayBeAmount = ({ currency, amount }: PrintedFigure) =>
    !isInShillings || currency !== undefined || amount >= LEAST_BESIDE;
  const steps = [
    isBill ? [] : amountsOf(figures, 'moved'),
    amountsOf(figures, 'total', 'due', 'amount'),
    amountsOf(figures, 'product'),
    amountsOf(figures.filter(mayBeAmount), undefined, 'unclear', 'net'),
    amountsOf(figures, 'moved'),
    amountsOf(alone, ...PAID_ALONE),
  ];
  return steps.find((amounts) => amounts.length > 0) ?? [];
}

/** What may have been paid as well: another slip on the same photo, or a figure that was misread. */
function othersPaid(
  figures: readonly PrintedFigure[],
  known: ReadonlySet<number>,
  { isBill, isChat }: PaperKind,
): readonly number[] {
  // What is still owed beside "amount paid" was not paid.
  const isRestOwed = figures.some(({ role, amount }) => role === 'moved' && known.has(amount));
  const roles = isBill ? BILLED_ROLES : PAID_ROLES.filter((role) => role !== 'due' || !isRestOwed);
  const ofKnown = figures.find(({ amount, currency }) => currency && known.has(amount))?.currency;
  // In the pattern of a code, photos see "$6", and in a bank's stamp "BEN K1".
  const isSpeck = ({ amount, currency, isItem }: PrintedFigure) =>
    amount < LEAST_TO_PAY && (!isItem || (ofKnown !== undefined && currency !== ofKnown));
  const isTooSmall = ({ amount, currency = ofKnown ?? 'TZS' }: PrintedFigure) =>
    currency === 'TZS' && amount < LEAST_BESIDE && Math.max(...known) >= LEAST_USUAL;
  const last = figures.findLastIndex(({ amount }) => known.has(amount));
  const isSaidLater = (figure: PrintedFigure) =>
    isChat && figure.amount >= LEAST_USUAL && figures.indexOf(figure) > last;
  // "Retread 3 x 240,000 720,000", above figures that nothing explains: one line of a bill isn't all of it.
  const isOnlyLine = figures.every(({ amount, role }) => !known.has(amount) || role === 'product');
  // A receipt's total is what the message beside it has paid: a figure that nothing explains was torn off its label.
  const saidOf = (role: FigureRole) => figures.some((figure) => figure.role === role && known.has(figure.amount));
  const isSaidByBoth = saidOf('moved') && saidOf('total');
  const mayBePaid = (figure: PrintedFigure) =>
    figure.role
      ? roles.includes(figure.role)
      : isSaidLater(figure) ||
        (figure.currency !== undefined && !isSpeck(figure) && !isSaidByBoth) ||
        (isOnlyLine && figure.amount >= LEAST_USUAL);
  // "Equivalent USD 104.00, amount paid RWF 152,000": the same money, in that of elsewhere.
  const isWorthOfKnown = ({ amount, currency, role }: PrintedFigure) =>
    !role &&
    figures.some(
      (paid) =>
        known.has(paid.amount) &&
        paid.currency &&
        currency &&
        paid.currency !== currency &&
        areWorthAlike({ amount, currency }, { amount: paid.amount, currency: paid.currency }),
    );
  const unknown = figures.filter(
    (figure) => !known.has(figure.amount) && !isTooSmall(figure) && !isWorthOfKnown(figure),
  );
  // "Paid 850,000, paid 720,000, paid 640,000, successful 2,210,000". Below the whole stand shares of it.
  const items = unknown
    .filter((figure) => (!figure.role || roles.includes(figure.role)) && figures.indexOf(figure) < last)
    .map(({ amount }) => amount);
  const areParts = items.length > 1 && known.has(items.reduce((sum, amount) => sum + amount, 0));
  return areParts ? [] : unknown.filter(mayBePaid).map(({ amount }) => amount);
}

const digitsOf = (amount: number) => `${amount}`.replace(/0+$/, '').length;

/** "Paid 480, change 20": nobody gets back what he needn't have handed over, so 500 were. */
function isOnTop(off: number, figures: readonly PrintedFigure[]): boolean {
  return amountsOf(figures, 'moved').some((paid) => digitsOf(paid + off) < digitsOf(paid));
}

/** Whether a figure is left that ought to agree with the others: one of them was misread, or is missing. */
function isContradicted(
  figures: readonly PrintedFigure[],
  known: ReadonlySet<number>,
  { isTransfer, isBill }: PaperKind,
  isProven: boolean,
) {
  const has = (role: FigureRole) => figures.some((figure) => figure.role === role);
  const leaves = (role: FigureRole) => amountsOf(figures, role).some((amount) => !known.has(amount));
  // VAT and balance are those of the wallet.
  if (isTransfer || has('fee')) return has('fee') && leaves('debited');
  const vat = Math.max(0, ...amountsOf(figures, 'tax'));
  // "Excl. of tax 766,000, tax 8.00, incl. of tax 766,000": none was taken, whatever its figure was read as.
  const isUntaxed = amountsOf(figures, 'net').some(
    (net) => amountsOf(figures, 'total').includes(net) && !isVatOf(vat, net),
  );
  const isWithoutVat =
    !isUntaxed && vat > 0 && !known.has(vat) && ![...known].some((amount) => isVatOf(vat, amount - vat));
  // A line can't cost more than its total, nor than what is left of it.
  const total = figures.findIndex(({ role, amount }) => (role === 'total' || role === 'due') && known.has(amount));
  const most = figures[total]?.amount ?? 0;
  const isBelowLine =
    !isProven && figures.slice(0, Math.max(0, total)).some((line) => !line.role && line.amount > most);
  // What is left of a total is less; more than that, an account still has.
  const isRestUnclear = amountsOf(figures, 'balance').some((amount) => !known.has(amount) && amount <= most);
  return (
    isBelowLine ||
    isWithoutVat ||
    (!isProven && amountsOf(figures, 'off').some((off) => !known.has(off) && !isOnTop(off, figures))) ||
    (!isProven && has('total') && isRestUnclear) ||
    (isBill && leaves('net'))
  );
}

/** Nobody pays with less of these. */
const OF_LITTLE_WORTH: readonly Currency[] = ['TZS', 'UGX', 'RWF', 'BIF', 'CDF', 'MWK'];
const LEAST_COIN = 50;
/** On these, an amount below the usual may have lost its last thousands in a fold. */
const OF_LARGE_SUMS =
  /\b(?:cheque|deposit slip|payment voucher|invoice|ankara|(?:funds?|bank) transfer|transfer (?:slip|advice|receipt))\b/i;

/** "DIESEL, LITRES, TOTAL TZS 1,193": no station sells less than a litre, and the rest of its figure is outside the photo. */
const isOfFuel = (text: string) => NAMES_LITRES.test(text) && /\b(?:diesel|dizeli|petrol)\b/i.test(text);

/** The head of a column, or of the paper, may say the currency for all, and so may whoever gets its taxes. */
function currencyOfPaper(text: string): Currency | undefined {
  const ofAll = currencySaid(text) ?? currencyOfFigures(text);
  const [currency, another] = ofAll ? [ofAll] : currenciesOnPaper(withWholeWords(text));
  return another ? undefined : (currency ?? currencyOfTaxes(text));
}

function isForeign({ amount, currency }: PrintedFigure, sum: number): boolean {
  return amount === sum && currency !== undefined && currency !== 'TZS';
}

/** What a paper writes out proves a figure, and stands for one that can't be read. */
function heldAgainstWords(read: PaidAmount, text: string): PaidAmount {
  const { paid, oneOf = [], isGuessed, ...rest } = read;
  const figures = figuresIn(text).map(({ amount }) => amount);
  const { amount: spelt, isHeaded, isClosed, otherPiece, borneOut } = amountInWords(text, figures);
  if (spelt === null && otherPiece && paid && !read.isProven) return { oneOf: [paid], inWords: otherPiece };
  if (spelt === null) return paid && paid === borneOut ? { ...rest, paid, isProven: true } : read;
  if (!paid && !isHeaded && mayLackBeginning(spelt, text)) return { ...rest, oneOf: [] };
  const printed = figures.find((amount) => Math.floor(amount) === spelt);
  // "Two million", whose end lies under a stamp
  if (!printed && !isClosed) return { ...rest, oneOf: [...new Set([spelt, ...(paid ? [paid] : oneOf)])] };
  // Smaller figures are those of its items.
  const isOther = (amount: number) => amount > spelt || isReordered(amount, spelt);
  const isKnown =
    printed !== undefined || (paid ? isGuessed && (!isOther(paid) || isMisread(paid, spelt)) : !oneOf.some(isOther));
  const [currency, another] = currenciesOnPaper(text);
  return isKnown
    ? {
        ...rest,
        paid: printed ?? spelt,
        currency: rest.currency ?? (another ? undefined : currency),
        // "Laki tatu tu", beside a figure that was written over
        ...(printed ? { isProven: true } : text.includes(UNREADABLE) && { isGuessed: true }),
      }
    : { oneOf: [...new Set([spelt, ...(paid ? [paid] : oneOf)])], inWords: spelt };
}

/** "2 days at 320,000, total 640,000" */
function isMultiplied(figures: readonly PrintedFigure[], paid: number): boolean {
  const products = figures.filter(({ role }) => role === 'product');
  if (products.some(({ amount }) => amount === paid)) return true;
  return (
    products.length === 0 &&
    figures.some(({ role, amount }) => role === 'beside' && amount < paid && paid % amount === 0)
  );
}

export function readPaidAmount(printed: string, reading: Reading = {}): PaidAmount {
  if (printed.length > LONGEST_PAPER) return { oneOf: [] };
  const { text, isPutRight } = lastSaidIn(withBeginnings(printed), reading);
  const read: PaidAmount = isCutAtEdge(text)
    ? { oneOf: [], isBroken: true }
    : withHead(withLabelsShifted(withTax(readFigures(text, reading), text), text), text);
  const held = withoutItems(reading.currency ? read : heldAgainstWords(read, text), text);
  const { isGuessed, ...sure } = held;
  const shares = held.paid && !reading.isBill ? sharesOf(held.paid, text) : [];
  if (held.paid && shares.length > 0) return { oneOf: [...new Set([...shares, held.paid])] };
  return isPutRight ? { ...sure, isPutRight } : held;
}

/** "To be shared 7,500,000: Kassim 40% 3,000,000, Nassoro 35% 2,625,000": nobody has got the whole. */
export function sharesOf(whole: number, text: string): readonly number[] {
  const amounts = figuresIn(text).map(({ amount }) => amount);
  const shares = [...text.matchAll(/(\d+(?:\.\d+)?)\s?%/g)].map(([, percent]) =>
    roundedToCents((whole * Number(percent)) / 100),
  );
  const printed = shares.filter((share) => share < whole && amounts.includes(share));
  return printed.length > 1 ? printed : [];
}

/** Also "Shs. Z§0,000/=", at the foot of a receipt that somebody has filled in by hand */
const NAMES_TOTAL = /\b(?:total|jumla)\b|\b(?:tzs|t?shs?)\b[ .:]{0,3}(?=[^\s,]*[^\d\s,.])[^\s,]{1,4},\d{3}\/?=/i;
const OF_ITEM: readonly (FigureRole | undefined)[] = [undefined, 'product'];

/** Where the total of a paper can't be read, nobody has paid just one of its items. */
function withoutItems(read: PaidAmount, text: string): PaidAmount {
  const figures = figuresIn(text).filter(({ role }) => role !== 'beside' && role !== 'name');
  const items = figures.filter(({ role, currency }) => !currency && OF_ITEM.includes(role));
  const { paid = 0, isGuessed, isProven } = read;
  // "Wharfage 240, storage 105": the only one that is multiplied is still one of them.
  const amounts = new Set(items.map(({ amount }) => amount));
  const isOneOfThem = !isProven && amounts.size > 1 && amounts.has(paid) && partsOf(paid, items).length === 0;
  const { oneOf = paid && (isGuessed || isOneOfThem) ? [paid] : [] } = read;
  const isItem = (sum: number) => figures.every(({ amount, role }) => amount !== sum || OF_ITEM.includes(role));
  const isRead = !NAMES_TOTAL.test(text) || figures.some(({ role }) => role === 'total' || role === 'due');
  if (isRead || read.inWords || oneOf.length === 0 || !oneOf.every(isItem)) return read;
  const total = figures.every(({ role }) => OF_ITEM.includes(role)) ? totalOfItems(figures, text) : undefined;
  const [currency, another] = currenciesOnPaper(text);
  return total ? { paid: total, currency: another ? undefined : currency } : { oneOf: [] };
}

/** "Total excl. VAT 85,000, VAT 15 3OO, TOTAL 100,300": the rate tells what the tax itself can't. */
function withTax(read: PaidAmount, text: string): PaidAmount {
  const [net = 0, whole = 0, another] = (read.oneOf ?? []).toSorted((one, other) => one - other);
  const [currency, otherCurrency] = currenciesOnPaper(withWholeWords(text));
  // "Total excl of tax 50,847.46, 9,152.54, total 60 000.60"
  const isWithoutTax = ({ role, amount }: PrintedFigure) => role === 'net' && amount === whole;
  if (whole > 0 && !another && isVatOf(net, whole) && figuresIn(text).some(isWithoutTax))
    return { paid: roundedToCents(whole + net), currency: otherCurrency ? undefined : currency };
  const isTaxed = whole > 0 && !another && /\b(?:vat|tva)\b/i.test(text) && isVatOf(whole - net, net);
  return isTaxed && currency && !otherCurrency ? { paid: whole, currency } : read;
}

/** "Malipo yamefanikiwa", "LUKU imenunuliwa", "Payment successful" */
const SAYS_DONE = /\b(?:(?:i|ya|u|zi)me[a-z]{3,}(?:wa|ika)|success\w*|completed?|sent|paid)\W*$/i;

/** "Umetuma pesa", "You sent", above the amount */
const SAYS_SENT = /^\W*(?:ume(?:tuma|lipa|hamisha|fanikiwa)|you(?: have)? (?:sent|paid))\b[^\d]{0,20}$/i;
/** For any amount that is worth a slip, what a wallet or a bank takes is less. */
const MOST_FEE_OF_APP = 1 / 10;

/**
 * An app heads its screen with what was paid, alone on its line, and says so right above or below it. What stands below that
 * makes it up, or is the fee, though a photo may have lost its label.
 */
function withHead(read: PaidAmount, text: string): PaidAmount {
  if ((read.paid && !read.isGuessed) || read.isBroken) return read;
  const lines = text.split(/[\n\f]/);
  const figures = figuresIn(text);
  const [head, ...others] = figures.filter(({ role }) => role !== 'balance');
  // "Road toll charges -K1,200.00": a photo has put its payee beside it.
  const isAlone = head?.isTakenOff || !/[a-z]{4}/i.test(lines[(head?.line ?? 0) - 1] ?? '');
  if (head?.currency === undefined || !isAlone) return read;
  const above = lines[head.line - 2] ?? '';
  const isFee = ({ amount, role, isItem }: PrintedFigure) =>
    role === 'fee' || role === 'tax' || (!role && !isItem && amount < MOST_FEE_OF_APP * head.amount);
  const isHead =
    (SAYS_DONE.test(lines[head.line] ?? '') && others.every(({ amount }) => amount <= head.amount)) ||
    ((SAYS_SENT.test(above) || SAYS_DONE.test(above)) && others.every(isFee));
  return isHead ? { paid: head.amount, currency: head.currency } : read;
}

/** "FEE", with nothing behind it */
const EMPTY_FEE = /^\W*(?:fee|ada|makato|charges?)\W*\n(?!\W*(?:tzs|tshs?)?\W*\d)/im;

/** "3,000,000.00 | AMOUNT TZS 4,000.00 | FEE": on a tilted slip, each label stands a line too low. */
function withLabelsShifted(read: PaidAmount, text: string): PaidAmount {
  const { paid = 0 } = read;
  const [whole, another] = figuresIn(text).filter(({ amount, role }) => !role && amount > paid);
  const isShifted = paid > 0 && whole !== undefined && !another && EMPTY_FEE.test(text);
  return isShifted ? { ...read, paid: whole.amount, fee: paid, isGuessed: true } : read;
}

/** "Fee 1,500, total 451,500, balance 88,240", where the amount itself wasn't read: a wallet's total may hold its fee. */
function amountBelowFee(
  figures: readonly PrintedFigure[],
  said: readonly PrintedFigure[],
  { isTransfer, mayBeTransfer }: PaperKind,
): number {
  const [whole] = said;
  const total = whole?.amount ?? 0;
  // "Overload fee USD 57, payable TZS 148,200": what was taken for a payment is in its money.
  const isOfWhole = ({ currency }: PrintedFigure) => !currency || !whole?.currency || currency === whole.currency;
  const fee = figures.find((figure) => figure.role === 'fee' && isOfWhole(figure))?.amount ?? 0;
  const isOfWallet = isTransfer || (mayBeTransfer && figures.some(({ role }) => role === 'balance'));
  const isOnTop = fee > 0 && fee < MOST_FEE_ON_TOP * total;
  return isOfWallet && isOnTop && said.every(({ role }) => role === 'total') ? total - fee : 0;
}

/** "Lost ticket: fine TZS 50,000 per day." */
const isSentence = (line: string) => /[.!]\s*$/.test(line) && (line.match(/(?<!\S)[a-z]{3,}\b/g)?.length ?? 0) > 1;

/** Below the price of a ticket, sentences tell what else may have to be paid. */
function withoutConditions(figures: readonly PrintedFigure[], text: string): readonly PrintedFigure[] {
  const lines = text.split(/[\n\f]/);
  const isInSentence = ({ line }: PrintedFigure) => isSentence(lines[line - 1] ?? '');
  const isPrice = (figure: PrintedFigure) =>
    !isInSentence(figure) && (figure.role ? PAID_ROLES.includes(figure.role) : figure.currency && !figure.isItem);
  const price = figures.findIndex(isPrice);
  return price < 0 ? figures : figures.filter((each, at) => at < price || each.role || !isInSentence(each));
}

/** Whoever moves money has VAT on his fee only, and not on the largest amount. */
function isTaxed(figures: readonly PrintedFigure[]): boolean {
  const taxes = figures.filter(({ role }) => role === 'tax');
  const goods = figures.filter(({ role }) => role === undefined || role === 'net');
  const most = Math.max(0, ...goods.map(({ amount }) => amount));
  return taxes.some(({ amount }) => isVatOf(amount, most));
}

function readFigures(text: string, { currency, isBill = false }: Reading): PaidAmount {
  const onPaper = withoutConditions(figuresIn(text), text);
  const mayMove = !isBill && !BILLS.test(text) && !OF_STATE.test(text) && !isTaxed(onPaper);
  const isTransfer = mayMove && MOVES_MONEY.test(WENT_WELL.test(text) ? text : withoutWayPaid(text));
  const kind = { isTransfer, mayBeTransfer: mayMove && WENT_WELL.test(text), isBill, isChat: IS_CHAT.test(text) };
  const printed = withWholeAmount(
    withGross(
      withTotalOfLines(
        withProducts(
          withClearCents(
            withDollarsNamed(withChangesBought(withCountsAside(withVatInTotal(withSumsNamed(onPaper)), text)), text),
          ),
          text,
        ),
      ),
    ),
  );
  const worth = isBill ? undefined : shillingsToo(printed, text);
  const only = currency ?? worth?.currency ?? (isInDollarsToo(printed, text) ? 'USD' : undefined);
  const figures = printed
    .filter(
      (figure) =>
        figure.role !== 'beside' &&
        figure.role !== 'name' &&
        !(isBill && figure.role === 'balance') &&
        (!only || figure.currency === only),
    )
    // "Total USD 412, rate 2,600, cash collected TZS 1,071,200": nothing is given back of what the dollars come to.
    .map((figure) => (figure === worth && figure.role === 'handed' ? { ...figure, role: 'total' as const } : figure));
  if (figures.length === 0) return {};
  // A bill is for its whole amount.
  const net = isBill ? undefined : (paidWithoutTax(figures, text) ?? totalOfPaidColumn(figures, text));
  if (net) return { paid: net.amount, currency: net.currency ?? currencyOfPaper(text), isProven: true };
  const ofParts = isBill ? undefined : paidOfTotal(text);
  const ofWhole = isTransfer && !ofParts?.last ? undefined : ofParts;
  const part = figures.find(({ amount }) => amount === (ofWhole?.last ?? ofWhole?.part));
  if (part) return { paid: part.amount, currency: part.currency ?? currencyOfPaper(text), isProven: true };
  const proofs = proofsIn(figures, kind);
  const proven = provenAmounts(figures, proofs);
  const isProven = proven.length > 0;
  const reckoned = reckonedTotal(figures);
  if (reckoned)
    return { paid: reckoned, currency: figures.find((figure) => figure.currency)?.currency, isProven: true };
  const likely = isProven ? proven : namedAmounts(figures, kind, text);
  const [paid, another] = likely;
  if (paid === undefined) {
    const [fee] = amountsOf(figures, 'fee');
    return { oneOf: amountsOf(figures, 'handed'), fee };
  }
  if (another !== undefined) {
    // "Total fees 3,600,000, outstanding 2,400,000": what lies between them may have been paid.
    const rest = amountsOf(figures, undefined).filter((amount) => amount === Math.abs(paid - another));
    // "Bei 650,000, katoa 300,000, bado 350,000"
    const sum = likely.reduce((all, amount) => all + amount, 0);
    const whole = printed.flatMap(({ amount }) => (amount === sum ? amount : []));
    return { oneOf: [...new Set([...whole, ...rest, ...likely])] };
  }

  // What is left of a bill when a payment is off it.
  const left = isBill && isProven ? figures.map(({ amount }) => paid - amount) : [];
  const known = new Set([paid, ...left, ...proofs.flatMap((proof) => [proof.paid, ...proof.others])]);
  // No fee is more than what it was taken for: the labels were mixed up.
  const noFees = isProven ? [] : amountsOf(figures, 'fee').filter((fee) => fee > Math.max(...known));
  const others = [...othersPaid(figures, known, kind), ...noFees];
  const isClearElsewhere = ({ amount }: PrintedFigure) =>
    figures.some((other) => other.amount === amount && other.role !== 'unclear');
  const isUnclear = !isProven && figures.some((figure) => figure.role === 'unclear' && !isClearElsewhere(figure));
  // "Billed 24 0,000.00", beside "Paid 240,000.00"
  const lines = text.split(/[\n\f]/);
  const isWhole = ({ line }: PrintedFigure) => !hasBrokenFigure(lines[line - 1] ?? '');
  const isClear = figures.some((figure) => figure.amount === paid && figure.role === 'moved' && isWhole(figure));
  const isBroken = !isProven && !isClear && hasBrokenFigure(text);
  if (others.length > 0 || isUnclear || isBroken || isContradicted(figures, known, kind, isProven)) {
    // "TZS 1,8" is what is left of one.
    const isMoney = (amount: number) =>
      amount >= LEAST_COIN || (amount >= LEAST_TO_PAY && figures.some((figure) => isForeign(figure, amount)));
    const isRead = (amount: number) => !isBroken || figures.some((each) => each.amount === amount && isWhole(each));
    const oneOf = [...new Set([paid, ...others])].filter(
      (amount) => isMoney(amount) && isRead(amount) && !isCutOff(amount, text),
    );
    return { oneOf, ...(isBroken && { isBroken }) };
  }
  const said = figures.filter(({ amount }) => amount === paid);
  const withoutFee = isProven ? 0 : amountBelowFee(figures, said, kind);
  if (withoutFee > 0) return { oneOf: [withoutFee, paid] };
  const sums = isProven || isBill || said.some(({ role }) => role) ? [] : sumsAround(paid, printed);
  if (sums.length > 0) return { oneOf: [...sums, paid] };
  // A statement also says what was paid of all that is owed.
  const moved = said.every(({ role }) => role === 'due') ? amountsOf(figures, 'moved') : [];
  if (!isBill && moved.length > 0) return { oneOf: [...moved, paid] };
  const ofPaper = currencyOfPaper(text);
  const isSaid =
    // What the only line comes to stands below it once more.
    said.length > 1 ||
    said.some((figure) =>
      figure.role ? figure.role !== 'net' : figure.currency || figure.isNamed || kind.mayBeTransfer,
    ) ||
    showsPaid(text);
  const isWithoutVat = said.some(({ role }) => role === 'net');
  const currencyOfAll = ofPaper === 'USD' && isExchanged(printed, paid) ? 'TZS' : ofPaper;
  const paidIn = said.find((figure) => figure.currency)?.currency ?? currencyOfAll;
  // The rest of the amount is on another line, or wasn't read.
  const isInShillings = (paidIn ?? 'TZS') === 'TZS';
  const isLessThanLitre = isInShillings && !isProven && paid < SHILLINGS_A_LITRE.least && isOfFuel(text);
  if (isLessThanLitre || (OF_LITTLE_WORTH.includes(paidIn ?? 'TZS') && paid < LEAST_COIN)) return { oneOf: [] };
  const isShort = isInShillings && paid < LEAST_USUAL && OF_LARGE_SUMS.test(text);
  const isHardlySaid =
    !isSaid || isShort || (said.length === 1 && said[0]?.isHardlySeen === true && !isMultiplied(printed, paid));
  // Dollars at their rate are no goods at their price.
  const isChanged = printed.some((each) => each.role === 'beside' && each.currency && each.currency !== paidIn);
  const isReckoned = !isChanged && said.some(({ role }) => role === 'product');
  return {
    paid,
    currency: paidIn,
    beforeVat:
      proofs.find((proof) => proof.paid === paid && proof.beforeVat)?.beforeVat ?? (isWithoutVat ? paid : undefined),
    fee: feeBeside(figures, proofs, paid, paidIn),
    ...(isProven && { isProven }),
    ...(isReckoned && { isReckoned }),
    // Sums prove no currency: "Total 345.00" on an invoice is hardly in shillings.
    ...((isProven ? isShort && !paidIn : isHardlySaid) && { isGuessed: true }),
  };
}

/** "Clearing fees" that are part of an invoice's total are no bank's. */
function feeBeside(
  figures: readonly PrintedFigure[],
  proofs: readonly FigureProof[],
  paid: number,
  currency: Currency | undefined,
) {
  const proven = proofs.find(({ fee }) => fee)?.fee;
  const isOfSum = (fee: number) => fee === paid || proofs.some(({ others }) => others.includes(fee));
  // "Fee USD 48, paid TZS 120,000" was bought for shillings.
  const inSame = figures.filter((fee) => !fee.currency || !currency || fee.currency === currency);
  const printed = amountsOf(inSame, 'fee').filter((fee) => !isOfSum(fee));
  const sum = printed.reduce((all, fee) => all + fee, 0);
  // "Total fee 700 (fee 600 + levy 100)", "charge 10,000, VAT 1,800, total charges 11,800"
  const taxes = [0, ...amountsOf(figures, 'tax')];
  const isSumOf = (fee: number) => taxes.some((tax) => Math.abs(sum + tax - 2 * fee) < 1);
  const whole = printed.find((fee) => printed.length > 1 && isSumOf(fee));
  // "CHARGE 1,000, EXCISE/VAT 180"
  const ownTax = taxes.find((tax) => tax > 0 && isVatOf(tax, sum)) ?? 0;
  const fee = proven ?? whole ?? sum + ownTax;
  // "Licence fee 840,000" is what was bought.
  return fee && fee < MOST_FEE_ON_TOP * paid ? roundedToCents(fee) : undefined;
}

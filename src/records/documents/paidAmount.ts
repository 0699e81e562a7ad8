import { roundToCents } from '@/core/money/amounts';
import { type Currency, findCurrencies } from '@/core/money/currencyMentions';
import { hasShillingEquivalent, isConvertedFromDollars } from './convertedAmounts';
import { correctMisreadLabels } from './correctMisreadLabels';
import {
  calculateMissingTotal,
  correctMisreadProducts,
  correctMisreadTotal,
  type FigureProof,
  findFigureProofs,
  hasOneDifferentDigit,
  MAX_FEE_SHARE,
  type PaymentDocumentKind,
} from './figureProofs';
import type { FigureRole } from './figureRoles';
import { hasPaymentConfirmation } from './paymentState';
import {
  hasBrokenFigure,
  hasCutOffAmounts,
  type PrintedFigure,
  readPrintedFigures,
  USUAL_MINIMUM_AMOUNT,
} from './printedFigures';
import { readAmountInWords } from './readAmountInWords';

/** Sums of figures prove the paid amount, or else their labels decide. */
export interface PaidAmount {
  /** Includes VAT, but not the fee of a bank or wallet. */
  readonly paid?: number;
  readonly currency?: Currency;
  /** The amount without VAT, if the document shows VAT. */
  readonly beforeVat?: number;
  readonly fee?: number;
  /** Nothing on the document says that this amount was paid. */
  readonly isGuessed?: true;
  /** Any of these may be the paid amount. Empty if it can't be read. */
  readonly oneOf?: readonly number[];
}

interface Reading {
  /** Only amounts in this currency are read. */
  readonly currency?: Currency;
  readonly isBill?: boolean;
}

/** A longer text is a book or a statement, not the document of one payment. */
const LONGEST_PAPER = 30_000;
const MOVES_MONEY =
  /\b(?:selcom|wakala|debit|credit|deposit|withdr|transfer|beneficiary|recipient|payee|muamala)|(?:tuma|tumwa)\b/i;
/** Words for a successful payment, in payment apps and on card receipts. */
const WENT_WELL = /\bsuccess|fanikiwa\b|\bkikamilifu\b|\byou (?:have )?sent\b/i;
const BILLS = /\b(?:invoice|ankara|(?:debit|credit) note)\b/i;
/** Amounts with these roles were paid if the document has no other amount, as in "Parking fee 10,000". */
const PAID_ALONE: readonly (FigureRole | undefined)[] = ['fee', 'handed'];
const PAID_ROLES: readonly FigureRole[] = ['moved', 'total', 'due', 'amount'];
const BILLED_ROLES = PAID_ROLES.filter((role) => role !== 'moved');

function amountsOf(figures: readonly PrintedFigure[], ...roles: readonly (FigureRole | undefined)[]) {
  return [...new Set(figures.flatMap(({ amount, role }) => (roles.includes(role) ? amount : [])))];
}

/**
 * The proven amounts that aren't part of another sum. Items may add up by chance, so amounts with a label are
 * preferred.
 */
function provenAmounts(figures: readonly PrintedFigure[], proofs: readonly FigureProof[]): readonly number[] {
  const isPart = ({ paid }: FigureProof) => proofs.some((other) => other.paid !== paid && other.others.includes(paid));
  const isTotal = ({ paid }: FigureProof) => figures.some(({ amount, role }) => amount === paid && role === 'total');
  const wholes = proofs.filter((proof) => !isPart(proof));
  // If every amount is part of another sum by chance, the one labelled as total counts.
  const proven = [...new Set((wholes.length > 0 ? wholes : proofs.filter(isTotal)).map(({ paid }) => paid))];
  const isItem = (paid: number) =>
    figures.every(({ amount, role, currency }) => amount !== paid || (!currency && (!role || role === 'product')));
  const called = proven.filter((paid) => !isItem(paid));
  return called.length > 0 ? called : proven;
}

/** The amounts whose labels say most clearly that they were paid. */
function namedAmounts(
  figures: readonly PrintedFigure[],
  { isTransfer, isBill }: PaymentDocumentKind,
): readonly number[] {
  const isAlone = amountsOf(figures, ...figures.map(({ role }) => role)).length === 1;
  const alone = isAlone && !isTransfer ? figures.filter(({ role }) => PAID_ALONE.includes(role)) : [];
  const steps = [
    isBill ? [] : amountsOf(figures, 'moved'),
    amountsOf(figures, 'total', 'due', 'amount'),
    amountsOf(figures, 'product'),
    amountsOf(figures, undefined, 'unclear', 'net'),
    amountsOf(figures, 'moved'),
    amountsOf(alone, ...PAID_ALONE),
  ];
  return steps.find((amounts) => amounts.length > 0) ?? [];
}

/** Nobody pays less than this, in any currency. */
const LEAST_TO_PAY = 10;

/** Other amounts that may have been paid: from another slip in the same photo, or misread. */
function othersPaid(
  figures: readonly PrintedFigure[],
  known: ReadonlySet<number>,
  { isBill }: PaymentDocumentKind,
): readonly number[] {
  // If there is an "amount paid", the amount that is still due wasn't paid.
  const isRestOwed = figures.some(({ role, amount }) => role === 'moved' && known.has(amount));
  const roles = isBill ? BILLED_ROLES : PAID_ROLES.filter((role) => role !== 'due' || !isRestOwed);
  // OCR may see amounts such as "$6" in the pattern of a QR code.
  const isSpeck = ({ amount, hasWordsBefore }: PrintedFigure) => !hasWordsBefore && amount < LEAST_TO_PAY;
  const mayBePaid = (figure: PrintedFigure) =>
    figure.role ? roles.includes(figure.role) : figure.currency !== undefined && !isSpeck(figure);
  const unknown = figures.filter(({ amount }) => !known.has(amount));
  // Single payments may add up to the known amount: "Paid 850,000, paid 720,000, successful 1,570,000".
  const items = unknown.filter(({ role }) => !role || roles.includes(role)).map(({ amount }) => amount);
  const areParts = items.length > 1 && known.has(items.reduce((sum, amount) => sum + amount, 0));
  return areParts ? [] : unknown.filter(mayBePaid).map(({ amount }) => amount);
}

/** True if a figure should fit the others but doesn't, because one was misread or is missing. */
function isContradicted(
  figures: readonly PrintedFigure[],
  known: ReadonlySet<number>,
  { isTransfer, isBill }: PaymentDocumentKind,
  isProven: boolean,
) {
  const has = (role: FigureRole) => figures.some((figure) => figure.role === role);
  const leaves = (role: FigureRole) => amountsOf(figures, role).some((amount) => !known.has(amount));
  // On a transfer, VAT and balance are those of the wallet.
  if (isTransfer || has('fee')) return has('fee') && leaves('debited');
  const vat = Math.max(0, ...amountsOf(figures, 'tax'));
  const isWithoutVat = vat > 0 && !known.has(vat);
  // No line can cost more than the total.
  const total = figures.findIndex(({ role, amount }) => role === 'total' && known.has(amount));
  const most = figures[total]?.amount ?? 0;
  const isBelowLine =
    !isProven && figures.slice(0, Math.max(0, total)).some((line) => !line.role && line.amount > most);
  return (
    isBelowLine ||
    isWithoutVat ||
    (!isProven && leaves('off')) ||
    (!isProven && has('total') && leaves('balance')) ||
    (isBill && leaves('net'))
  );
}

/** Currencies in which nobody pays less than `LEAST_COIN`. */
const OF_LITTLE_WORTH: readonly Currency[] = ['TZS', 'UGX', 'RWF', 'BIF', 'CDF', 'MWK'];
const LEAST_COIN = 50;
/** A small amount on these may have lost its last digits in a fold of the paper. */
const OF_LARGE_SUMS =
  /\b(?:cheque|deposit slip|payment voucher|invoice|ankara|(?:funds?|bank) transfer|transfer (?:slip|advice|receipt))\b/i;

const TAXES: readonly (readonly [RegExp, Currency])[] = [
  [/\b(?:URA|EFRIS|uganda revenue authority)\b/i, 'UGX'],
  [/\b(?:ZRA|TPIN|NRFA|national road fund agency|zambia revenue authority)\b/i, 'ZMW'],
  [/\b(?:KRA|eTIMS|kenya revenue authority)\b/i, 'KES'],
  [/\b(?:RRA|rwanda revenue authority)\b/i, 'RWF'],
  [/\bOBR\b/, 'BIF'],
  [/\b(?:MRA|malawi revenue authority)\b/i, 'MWK'],
];

function currencyOfTaxes(text: string): readonly Currency[] {
  return TAXES.flatMap(([authority, currency]) => (authority.test(text) ? currency : []));
}

function isForeign({ amount, currency }: PrintedFigure, sum: number): boolean {
  return amount === sum && currency !== undefined && currency !== 'TZS';
}

/** The amount in words confirms the one in figures, or replaces it if it is unreadable. */
function heldAgainstWords(read: PaidAmount, spelt: number, text: string): PaidAmount {
  const { paid, oneOf = [], isGuessed, ...rest } = read;
  if (paid && Math.floor(paid) === spelt) return { ...rest, paid };
  // Smaller amounts are those of single items.
  const isOther = (amount: number) => amount > spelt;
  const isKnown = paid
    ? isGuessed && (!isOther(paid) || hasOneDifferentDigit(paid, spelt))
    : oneOf.includes(spelt) || !oneOf.some(isOther);
  const [currency, another] = findCurrencies(text);
  return isKnown
    ? { ...rest, paid: spelt, currency: rest.currency ?? (another ? undefined : currency) }
    : { oneOf: [...new Set([spelt, ...(paid ? [paid] : oneOf)])] };
}

/** True if the amount is a multiple of a printed price, as in "2 days at 320,000, total 640,000". */
function isMultiplied(figures: readonly PrintedFigure[], paid: number): boolean {
  const isOfLine = figures.some(({ role }) => role === 'product');
  return !isOfLine && figures.some(({ role, amount }) => role === 'beside' && amount < paid && paid % amount === 0);
}

export function readPaidAmount(text: string, options: Reading = {}): PaidAmount {
  if (text.length > LONGEST_PAPER) return { oneOf: [] };
  const read = hasCutOffAmounts(text) ? { oneOf: [] } : readFigures(text, options);
  const spelt = options.currency ? null : readAmountInWords(text);
  return spelt === null ? read : heldAgainstWords(read, spelt, text);
}

function readFigures(text: string, { currency, isBill = false }: Reading): PaidAmount {
  const mayMove = !isBill && !BILLS.test(text);
  const isTransfer = mayMove && MOVES_MONEY.test(text);
  const kind = { isTransfer, mayBeTransfer: mayMove && WENT_WELL.test(text), isBill };
  const printed = correctMisreadTotal(correctMisreadProducts(readPrintedFigures(text), text));
  const only = currency ?? (!isBill && hasShillingEquivalent(printed, text) ? 'TZS' : undefined);
  const figures = printed.filter(
    (figure) =>
      figure.role !== 'beside' &&
      figure.role !== 'name' &&
      !(isBill && figure.role === 'balance') &&
      (!only || figure.currency === only),
  );
  if (figures.length === 0) return {};
  const proofs = findFigureProofs(figures, kind);
  const proven = provenAmounts(figures, proofs);
  const isProven = proven.length > 0;
  const reckoned = calculateMissingTotal(figures);
  if (reckoned) return { paid: reckoned, currency: figures.find((figure) => figure.currency)?.currency };
  const likely = isProven ? proven : namedAmounts(figures, kind);
  const [paid, another] = likely;
  if (paid === undefined) return { oneOf: amountsOf(figures, ...PAID_ALONE) };
  if (another !== undefined) {
    // The difference may be what was paid, as in "Total fees 3,600,000, outstanding 2,400,000".
    const rest = amountsOf(figures, undefined).filter((amount) => amount === Math.abs(paid - another));
    return { oneOf: [...new Set([...rest, ...likely])] };
  }

  // What remains of a bill after a payment.
  const left = isBill && isProven ? figures.map(({ amount }) => paid - amount) : [];
  const known = new Set([paid, ...left, ...proofs.flatMap((proof) => [proof.paid, ...proof.others])]);
  // A fee can't be larger than the amount it was charged for. Then the labels were mixed up.
  const noFees = isProven ? [] : amountsOf(figures, 'fee').filter((fee) => fee > Math.max(...known));
  const others = [...othersPaid(figures, known, kind), ...noFees];
  const isNamedElsewhere = ({ amount }: PrintedFigure) =>
    figures.some((other) => other.amount === amount && other.role && other.role !== 'unclear');
  const isUnclear = !isProven && figures.some((figure) => figure.role === 'unclear' && !isNamedElsewhere(figure));
  const isBroken = !isProven && hasBrokenFigure(text);
  if (others.length > 0 || isUnclear || isBroken || isContradicted(figures, known, kind, isProven)) {
    // Leaves out the beginning of an unreadable amount, such as "TZS 1,8".
    const isMoney = (amount: number) =>
      amount >= LEAST_COIN || (amount >= LEAST_TO_PAY && figures.some((figure) => isForeign(figure, amount)));
    return { oneOf: [...new Set([paid, ...others])].filter(isMoney) };
  }
  const said = figures.filter(({ amount }) => amount === paid);
  // A statement also says how much of the debt was paid.
  const moved = said.every(({ role }) => role === 'due') ? amountsOf(figures, 'moved') : [];
  if (!isBill && moved.length > 0) return { oneOf: [...moved, paid] };
  // The currency may only be in a heading, or follow from the tax authority.
  const named = findCurrencies(correctMisreadLabels(text));
  const [ofPaper, ofOthers] = named.length > 0 ? named : currencyOfTaxes(text);
  const isSaid =
    said.some((figure) =>
      figure.role ? figure.role !== 'net' : figure.currency || figure.hasLabel || kind.mayBeTransfer,
    ) || hasPaymentConfirmation(text);
  const isWithoutVat = said.some(({ role }) => role === 'net');
  const currencyOfAll =
    ofPaper === 'USD' && isConvertedFromDollars(printed, paid) ? 'TZS' : ofOthers ? undefined : ofPaper;
  const paidIn = said.find((figure) => figure.currency)?.currency ?? currencyOfAll;
  // An amount this small is incomplete: the rest is on another line, or wasn't read.
  const isInShillings = (paidIn ?? 'TZS') === 'TZS';
  if (OF_LITTLE_WORTH.includes(paidIn ?? 'TZS') && paid < LEAST_COIN) return { oneOf: [] };
  const isShort = isInShillings && paid < USUAL_MINIMUM_AMOUNT && OF_LARGE_SUMS.test(text);
  const isHardlySaid =
    !isSaid || isShort || (said.every(({ isUncertain }) => isUncertain) && !isMultiplied(printed, paid));
  return {
    paid,
    currency: paidIn,
    beforeVat: proofs.find(({ beforeVat }) => beforeVat)?.beforeVat ?? (isWithoutVat ? paid : undefined),
    fee: feeBeside(figures, proofs, paid),
    // Sums don't prove the currency. For example, "Total 345.00" on an invoice is hardly in shillings.
    ...((isProven ? isShort && !paidIn : isHardlySaid) && { isGuessed: true }),
  };
}

/** "Clearing fees" that are part of an invoice's total aren't a fee for the payment. */
function feeBeside(figures: readonly PrintedFigure[], proofs: readonly FigureProof[], paid: number) {
  const proven = proofs.find(({ fee }) => fee)?.fee;
  const isOfSum = (fee: number) => fee === paid || proofs.some(({ others }) => others.includes(fee));
  const printed = amountsOf(figures, 'fee').filter((fee) => !isOfSum(fee));
  const sum = printed.reduce((all, fee) => all + fee, 0);
  // One fee may be the sum of the others, as in "Total fee 700 (fee 600 + levy 100)".
  const whole = printed.find((fee) => printed.length > 1 && Math.abs(sum - 2 * fee) < 1);
  const fee = proven ?? whole ?? sum;
  // "Licence fee 840,000" is what was bought, not a fee for the payment.
  return fee && fee < MAX_FEE_SHARE * paid ? roundToCents(fee) : undefined;
}

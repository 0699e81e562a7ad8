import { joinFilled } from '@/core/json/recordFields';
import { formatWithCents } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';

import { sumOfLines } from '@/records/documents/amounts/addedUp';
import { isMovedByExchange } from '@/records/documents/amounts/exchangedMoney';
import { paidOfTotal } from '@/records/documents/amounts/paidOfTotal';
import { withBillPaid } from '@/records/documents/payment-proof/billBesidePayment';
import { paperIs, paperStateOf } from '@/records/documents/payment-proof/paperState';
import { titleLineOf } from '@/records/documents/payment-proof/paperTitle';
import { isPartUnread } from '@/records/documents/payment-proof/paymentOnPaper';
import { showsPaid } from '@/records/documents/payment-proof/paymentState';
import { OCR_DOCUMENT_BREAK } from '@/records/documents/photo-text/ocrLines';
import { parseTextBankReceipt } from '@/records/documents/slips/bankReceipt';
import { isLongAgo } from '@/records/documents/slips/slipAmounts';
import {
  documentsFromRegions,
  extractFleetDocuments,
  scheduledVehicles,
} from '@/records/documents/truck-papers/fleetDocuments';
import { isVehicleDocument, policyNumbersIn } from '@/records/documents/truck-papers/fleetPlates';
import { isForBoth, readTruckPaper, readVehicleFields } from '@/records/documents/truck-papers/truckPaper';
import { validityDates } from '@/records/documents/truck-papers/validityDates';
import {
  BLANK_INTAKE,
  type DocumentIntake,
  type DocumentKind,
  intakeOf,
  plainAmount,
  severalDocumentsLabel,
} from './documentIntake';
import { LEAST_SHILLINGS } from './expenseFileRow';
import { isCashDrawn, parseSlipHintsFromText, type SlipHints } from './slipHints';
import { wholeWords } from './wholeWords';

const COVER = wholeWords('policy, premium, comesa, yellow card, bima');

/**
 * What the text of a paper is, and what can be read in it. Never fails: what isn't clear is left out. `known` is what the
 * company's accounts tell of it, such as that it got the money.
 */
export function classifyDocumentText(
  text: string | null | undefined,
  known: Pick<SlipHints, 'isReceived' | 'transactionKind'> = {},
): DocumentIntake {
  const clean = withBillPaid((text ?? '').replaceAll('\r', '').trim());
  const joined = clean.replaceAll(OCR_DOCUMENT_BREAK, '\n');
  if (!joined) return BLANK_INTAKE;
  if (!isVehicleDocument(joined)) {
    const hints = { ...parseSlipHintsFromText(joined), ...known };
    const receipt = parseTextBankReceipt(joined, hints);
    if (receipt) return receipt;
    const isReceipt =
      known.isReceived ||
      paperIs(joined) === 'receipt' ||
      hints.isFailed ||
      hints.isWaiting ||
      hints.saysAlso ||
      (hints.amount && hints.beneficiary);
    if (isReceipt) return financialIntake(hints, joined);
  }
  const pages = clean
    .split(OCR_DOCUMENT_BREAK)
    .map((page) => page.trim())
    .filter(Boolean);
  const fleet = scheduledVehicles(joined);
  // A receipt's number isn't that of a second vehicle.
  const isOne = pages.some(isForBoth) || isPremiumPaid(parseSlipHintsFromText(joined), joined);
  if (fleet.length === 0 && isOne) return singleIntake(joined);
  const byPage = pages.length > 1 ? documentsFromRegions(pages) : [];
  const parts = [fleet, byPage].find(({ length }) => length > 1) ?? extractFleetDocuments(joined);
  if (parts.length > 1) {
    return { kind: 'truck_insurance', confident: true, label: severalDocumentsLabel(parts.length), parts };
  }
  return singleIntake(joined);
}

function singleIntake(text: string): DocumentIntake {
  const hints = parseSlipHintsFromText(text);
  const isPaid = isPremiumPaid(hints, text);
  const paper = isPaid || isBillFor(text) ? undefined : readTruckPaper(text);
  if (paper) return paper;
  const printed = readVehicleFields(text);
  const isOfCover = COVER.test(text) && !isPaid;
  if (isPaid || (!isOfCover && isOfMoney(hints, text))) return { ...financialIntake(hints, text), ...printed };
  const { amountsFound = [], currency, date, reference, narration: description, payer, beneficiary } = hints;
  // "Total 600 bags" is no amount that anybody misses.
  const isMoney = paperIs(text) !== 'goods' && (hints.amount || amountsFound.length > 0);
  if (!isMoney && !printed.truckPlate) return BLANK_INTAKE;
  const amountNote = (isMoney && joinFilled(doubtsAbout(hints), ' ')) || undefined;
  const names = { description, fromLabel: payer, toLabel: beneficiary };
  return { ...BLANK_INTAKE, amount: amountOf(hints), amountNote, currency, date, reference, ...names, ...printed };
}

/**
 * What a licence, a permit or a cover will cost; a cover itself has a number, and days from which it holds. What is still to be
 * paid under the number of an authority is none yet, whichever day it was billed on.
 */
function isBillFor(text: string): boolean {
  if (paperStateOf(text)?.is === 'demand') return true;
  const isCover = policyNumbersIn(text).length > 0 || validityDates(text).from.length > 0;
  return !isCover && ['bill', 'offer'].includes(paperIs(text) ?? '');
}

/** "LATRA ROAD LICENCE - RENEWAL RECEIPT": whatever is paid there, and also where a photo has lost the day. */
const CALLED_RECEIPT = wholeWords('receipt, risiti, stakabadhi');

/** What an insurer or an authority has received, or a bank has sent them: a cover itself has a number, or days. */
function isPremiumPaid({ amount, isAmountGuessed, date, ...hints }: SlipHints, text: string): boolean {
  const isCover = policyNumbersIn(text).length > 0 || validityDates(text).to.length > 0;
  const title = paperIs(text);
  const isPaid = showsPaid(text);
  // "Payment confirmation", and whatever can't be read of it: no cover says from whose account it was sent, or will be.
  const isSent = Boolean(hints.bankName && hints.payer && hints.beneficiary);
  const isOfBank = isSent && !title && (isPaid || hints.isWaiting || hints.isFailed);
  if (isCover || !(title === 'receipt' || isOfBank)) return false;
  if (isSent) return true;
  const isProven = isPaid || (hints.reference ?? hints.bankName ?? hints.payer) !== undefined;
  const isDated = date !== undefined || CALLED_RECEIPT.test(titleLineOf(text) ?? '');
  return isProven && Boolean(amount && !isAmountGuessed) && isDated;
}

const INVOICE = wholeWords('invoice');
const SELLER = wholeWords('tin, vrn, efd');

/** A title says it, or what was paid, with a day, a number, a currency or a seller beside it. */
function isOfMoney({ amount, amountNeedsReview, isAmountGuessed, ...hints }: SlipHints, text: string): boolean {
  const title = paperIs(text);
  const isPrice = title === 'goods' || (title === 'offer' && !INVOICE.test(text));
  if (isPrice || !(amount || amountNeedsReview)) return false;
  const isKnown =
    ((amount && !isAmountGuessed) || hints.amountInWords) &&
    (hints.date || hints.reference || hints.currency || SELLER.test(text));
  return title !== undefined || Boolean(isKnown);
}

/** What the user is told before he takes the figures over. */
function doubtsAbout({ isFailed, amountNeedsReview, amountsFound = [], ...hints }: SlipHints): readonly string[] {
  const [found, another] = amountsFound;
  return [
    isFailed ? 'The document says that this payment failed. No money was paid.' : '',
    amountNeedsReview && !found ? 'The amount can’t be read. Enter it yourself.' : '',
    another ? 'Confirm the transaction amount. More than one amount is on the document.' : '',
    hints.isCopy ? 'This is a copy. The first one may have been recorded already.' : '',
    hints.isWaiting ? 'The document doesn’t show that this payment was made. It may still be waiting.' : '',
    hints.saysAlso ? `The document also says “${hints.saysAlso}”. Make sure that the money was paid.` : '',
    found && !another && !hints.isUnpaid && !hints.isWaiting
      ? 'Confirm the transaction amount. The document contradicts itself.'
      : '',
    found && hints.isUnpaid ? 'Enter the amount that was paid. This document only says what something costs.' : '',
    !found && hints.isUnpaid ? 'This document asks for money. It doesn’t prove that it was paid.' : '',
    hints.isAmountGuessed ? 'Confirm the transaction amount. Nothing on the document proves it.' : '',
    hints.isDateGuessed ? 'Confirm the date. More than one is on the document.' : '',
  ];
}

/** A shop that has added up wrongly was paid one of two amounts. */
function doubtAboutSum({ amount = 0 }: SlipHints, text: string): string {
  const listed = sumOfLines(text, amount);
  return listed ? `Confirm the transaction amount. What the document lists comes to ${formatWithCents(listed)}.` : '';
}

/** "Total 385,000, paid 200,000, balance 185,000": what was paid isn't what it has cost. */
function doubtAboutPart(text: string): string {
  if (isPartUnread(text)) return 'Enter what was paid. Something is still owed, and the figures can’t be read.';
  const { whole, part, last = part } = paidOfTotal(text) ?? {};
  return whole && last ? `Only ${formatWithCents(last)} was paid. All of it costs ${formatWithCents(whole)}.` : '';
}

function amountOf({ amount }: SlipHints): string | undefined {
  return amount ? plainAmount(amount) : undefined;
}

/** What a bill is for, though nobody has paid it yet, or only a part: "Amount to pay USD 160.00", and nothing else. */
function withAmountBilled(hints: SlipHints, text: string): SlipHints {
  const { amountsFound: [billed, another] = [], amountNeedsReview: _, ...bill } = hints;
  if (paperIs(text) !== 'bill') return hints;
  const whole = paidOfTotal(text)?.whole;
  const isBilled = hints.isUnpaid && !hints.amount && billed && !another;
  return whole || isBilled ? { ...bill, amount: whole ?? billed, amountsFound: undefined } : hints;
}

function financialIntake(read: SlipHints, text: string): DocumentIntake {
  const hints = withAmountBilled(read, text);
  const kind = slipIntakeKind(hints, text);
  const { currency, date, reference, narration, payer, beneficiary, bankName } = hints;
  const name = kind === 'balance_transfer' ? (payer ?? beneficiary) : undefined;
  const isMissing = !hints.isFailed && !hints.amount && !hints.amountNeedsReview;
  const notes = [
    ...doubtsAbout(hints),
    doubtAboutSum(hints, text),
    doubtAboutPart(text),
    isMissing ? 'No amount was found. Enter it yourself.' : '',
    hints.isCurrencyOpen ? 'Choose the currency. The document doesn’t say which one it means.' : '',
    !currency && hints.amount && hints.amount < LEAST_SHILLINGS
      ? 'Confirm the currency. The document names none, and so little is hardly in shillings.'
      : '',
    currency === 'TZS' && hints.amount && hints.amount < LEAST_SHILLINGS
      ? 'Confirm the transaction amount. Hardly anything costs so few shillings.'
      : '',
    date ? '' : 'No date was found. Without one, the form takes today.',
    name ? `Guess from the name on the slip: ${name}. Confirm before saving.` : '',
    date && date > businessDay() ? 'Confirm the date. It is still to come.' : '',
    isLongAgo(date) ? 'Confirm the date. It is long ago.' : '',
  ];
  return {
    ...intakeOf(kind),
    amount: amountOf(hints),
    currency,
    date,
    reference,
    description: narration,
    fromLabel: payer,
    toLabel: beneficiary ?? (hints.transactionKind === 'deposit' ? hints.accountName : undefined),
    bankLabel: bankName,
    // Its review says where a truck's cost belongs.
    ...(kind === 'personal_expense' && hints.truckPlate && { truckPlate: hints.truckPlate }),
    amountNote: joinFilled(notes, ' ') || undefined,
  };
}

/** "Received from" says the same on a shop's receipt. */
const CAME_IN = wholeWords('credited, cash deposit, deposited by, depositor, you have received, umepokea, umeweka');

/** What a bank tells whoever gets money from elsewhere */
const INWARD = wholeWords('(?:inward|incoming) (?:payment|remittance|transfer|swift|funds)');

/** "Lipa namba 5512873", "0700368241": no account of the company is at a wallet, so none of its balances has moved. */
const OF_WALLET =
  /\b(?:m-?pesa|[a-z]*airtel money|halo ?pesa|mixx|t(?:igo)?-? ?pesa|lipa namba|wakala mkuu)\b|\b0[67]\d{8}\b/i;

function slipIntakeKind(hints: SlipHints, text: string): DocumentKind {
  const { transactionKind: kind, payer, beneficiary, bankName, accountNumber } = hints;
  const title = paperIs(text);
  if (title === 'bill' || title === 'offer') return 'invoice';
  if (hints.isReceived || INWARD.test(text)) return 'transaction_receipt';
  // "Charged to account: HARBO", on a truck's ticket, names whoever owes it.
  const isOfTruck = hints.truckPlate !== undefined && !bankName && !accountNumber;
  const isOfWallet = OF_WALLET.test(text) && !bankName && !accountNumber;
  const isSent = (kind === 'withdraw' && payer) || (kind !== 'payment' && beneficiary);
  const isMoved = kind === 'transfer' || isCashDrawn(hints) || isMovedByExchange(text);
  if (isMoved || (isSent && !isOfTruck && !isOfWallet)) return 'balance_transfer';
  const isInBank = kind === 'deposit' && (bankName ?? accountNumber) !== undefined;
  return isInBank || CAME_IN.test(text) ? 'transaction_receipt' : 'personal_expense';
}

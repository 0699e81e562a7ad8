/*
 * Turns the text of a scanned or typed document into intake data for a form: a kind, an amount, a
 * date, parties and notes for the user. Text that isn't about a vehicle is tried as a bank receipt
 * and then as a payment slip. What is left is split into several truck documents where it holds
 * more than one, or else read as a single one. The slip hints parsed from the text feed the
 * amount, the warnings and the kind. The order of the checks matters, because the first one that
 * fits returns.
 */
import { joinFilled } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';

import { parseTextBankReceipt } from './bankReceipt';
import { detectDocumentType } from './detectDocumentType';
import {
  BLANK_INTAKE,
  buildDocumentIntake,
  type DocumentIntake,
  type DocumentKind,
  formatPlainAmount,
  severalDocumentsLabel,
} from './documentIntake';
import { createWholeWordRegex } from './documentWords';
import { documentsFromRegions, extractFleetDocuments, readFleetInsurance } from './fleetDocuments';
import { findPolicyNumbers, isVehicleDocument } from './fleetPlates';
import { OCR_DOCUMENT_BREAK } from './ocrLines';
import { hasPaymentConfirmation } from './paymentState';
import { isTruckAndTrailerInsurance, readScannedTruckDocument, readVehicleFields } from './readScannedTruckDocument';
import { isOverOneYearAgo } from './slipAmounts';
import { parseSlipHintsFromText, type SlipHints } from './slipHints';
import { validityDates } from './validityDates';

const COVER = createWholeWordRegex('policy, premium, comesa, yellow card, bima');

/** Recognises a document and reads its fields. Unclear fields are left out. */
export function classifyDocumentText(text: string | null | undefined): DocumentIntake {
  const clean = (text ?? '').replaceAll('\r', '').trim();
  // Checks on the whole text see plain line ends here, while `clean` keeps the breaks so that the
  // pages can be split further down.
  const joined = clean.replaceAll(OCR_DOCUMENT_BREAK, '\n');
  if (!joined) return BLANK_INTAKE;
  if (!isVehicleDocument(joined)) {
    const hints = parseSlipHintsFromText(joined);
    const receipt = parseTextBankReceipt(joined, hints);
    if (receipt) return receipt;
    // Without a receipt title, a failed or waiting payment is enough, and so is an amount together
    // with a beneficiary. An amount alone falls through to the checks below.
    const isReceipt =
      detectDocumentType(joined) === 'receipt' ||
      hints.isFailed ||
      hints.isWaiting ||
      (hints.amount && hints.beneficiary);
    if (isReceipt) return financialIntake(hints, joined);
  }
  const pages = clean
    .split(OCR_DOCUMENT_BREAK)
    .map((page) => page.trim())
    .filter(Boolean);
  // Read from the joined text, so that a list running over several pages stays whole.
  const fleet = readFleetInsurance(joined);
  // Must come before the splitting below, which could otherwise take the truck and its trailer for
  // two documents.
  if (fleet.length === 0 && pages.some(isTruckAndTrailerInsurance)) return singleIntake(joined);
  const byPage = pages.length > 1 ? documentsFromRegions(pages) : [];
  // A list counts only with two or more entries. With 1 in `fleet` and 3 in `byPage`, the 3 are
  // used; with 1 in each, the joined text is searched instead.
  const parts = [fleet, byPage].find(({ length }) => length > 1) ?? extractFleetDocuments(joined);
  if (parts.length > 1) {
    return { kind: 'truck_insurance', confident: true, label: severalDocumentsLabel(parts.length), parts };
  }
  return singleIntake(joined);
}

function singleIntake(text: string): DocumentIntake {
  const hints = parseSlipHintsFromText(text);
  const isPaid = isPremiumPaid(hints, text);
  // Paid receipts and bills name the same licence or insurance, so they skip this reader, which
  // could take them for the paper itself.
  const paper = isPaid || isBillFor(text) ? undefined : readScannedTruckDocument(text);
  if (paper) return paper;
  const printed = readVehicleFields(text);
  // Insurance words that gave no readable paper and no paid premium end here, before the money
  // check, so that a premium or insured sum isn't entered as a payment.
  if (COVER.test(text) && !isPaid) return BLANK_INTAKE;
  // The vehicle fields are spread last, so they replace slip fields of the same name.
  if (isOfMoney(hints, text)) return { ...financialIntake(hints, text), ...printed };
  const { amountsFound = [], currency, date, reference, narration: description } = hints;
  // Figures such as "Total 600 bags" on delivery notes aren't money, so they need no warning.
  const isMoney = detectDocumentType(text) !== 'goods' && (hints.amount || amountsFound.length > 0);
  // A plate alone is worth keeping, even on a delivery note without money.
  if (!isMoney && !printed.truckPlate) return BLANK_INTAKE;
  const amountNote = (isMoney && joinFilled(doubtsAbout(hints), ' ')) || undefined;
  return { ...BLANK_INTAKE, amount: amountOf(hints), amountNote, currency, date, reference, description, ...printed };
}

/** A bill or offer for a licence or insurance. The insurance itself has a policy number or a start date. */
function isBillFor(text: string): boolean {
  const isCover = findPolicyNumbers(text).length > 0 || validityDates(text).from.length > 0;
  return !isCover && ['bill', 'offer'].includes(detectDocumentType(text) ?? '');
}

/** A receipt for a licence or insurance. The insurance itself has a policy number or an end date. */
function isPremiumPaid({ amount, isAmountGuessed, date, reference }: SlipHints, text: string): boolean {
  const isCover = findPolicyNumbers(text).length > 0 || validityDates(text).to.length > 0;
  const isProven = hasPaymentConfirmation(text) || reference !== undefined;
  // A guessed amount or a missing date fails this test, and the text then goes on to the truck
  // document reader.
  return detectDocumentType(text) === 'receipt' && !isCover && isProven && Boolean(amount && !isAmountGuessed && date);
}

const INVOICE = createWholeWordRegex('invoice');
const SELLER = createWholeWordRegex('tin, vrn, efd');

/** True for documents about a payment: an amount, with a known title, date, number, currency or seller. */
function isOfMoney({ amount, amountNeedsReview, isAmountGuessed, ...hints }: SlipHints, text: string): boolean {
  const title = detectDocumentType(text);
  // An offer that also says "invoice" still counts as money; goods notes never do.
  const isPrice = title === 'goods' || (title === 'offer' && !INVOICE.test(text));
  if (isPrice || !(amount || amountNeedsReview)) return false;
  // Needed only without a title: a clear amount beside a TIN passes, a guessed one doesn't.
  const isKnown = amount && !isAmountGuessed && (hints.date || hints.reference || hints.currency || SELLER.test(text));
  return title !== undefined || Boolean(isKnown);
}

function doubtsAbout({ isFailed, amountNeedsReview, amountsFound = [], ...hints }: SlipHints): readonly string[] {
  // One figure found gives "isn't clear about it", unless the payment is unpaid or waiting; two
  // give "More than one amount" instead, so these two notes never appear together.
  const [found, another] = amountsFound;
  return [
    isFailed ? 'The document says that this payment failed. No money was paid.' : '',
    amountNeedsReview && !found ? 'Couldn’t read the amount. Enter it yourself.' : '',
    another ? 'Confirm the transaction amount. More than one amount is on the document.' : '',
    hints.isCopy ? 'This is a copy. Make sure that the original isn’t recorded already.' : '',
    hints.isWaiting ? 'This payment hasn’t been made yet. Wait until the money has been sent.' : '',
    hints.saysAlso ? `The document also says “${hints.saysAlso}”. Make sure that the money was paid.` : '',
    found && !another && !hints.isUnpaid && !hints.isWaiting
      ? 'Confirm the transaction amount. The document isn’t clear about it.'
      : '',
    found && hints.isUnpaid ? 'Enter the amount that was paid. This document only says what something costs.' : '',
    !found && hints.isUnpaid ? 'This document asks for money. It doesn’t prove that it was paid.' : '',
    hints.isAmountGuessed ? 'Confirm the transaction amount. The document doesn’t say that it was paid.' : '',
    hints.isDateGuessed ? 'Confirm the date. The document has more than one.' : '',
  ];
}

function amountOf({ amount }: SlipHints): string | undefined {
  // A zero amount is left out, just like a missing one.
  return amount ? formatPlainAmount(amount) : undefined;
}

function financialIntake(hints: SlipHints, text: string): DocumentIntake {
  const kind = slipIntakeKind(hints, text);
  const { currency, date, reference, narration, payer, beneficiary, bankName } = hints;
  // Only a balance transfer gets the note about a guessed name, and the payer goes before the
  // beneficiary.
  const name = kind === 'balance_transfer' ? (payer ?? beneficiary) : undefined;
  // A failed payment needs no amount, and an unreadable one already has its own note from
  // `doubtsAbout`.
  const isMissing = !hints.isFailed && !hints.amount && !hints.amountNeedsReview;
  const notes = [
    ...doubtsAbout(hints),
    isMissing ? 'Couldn’t find an amount. Enter it yourself.' : '',
    date ? '' : 'Couldn’t find a date. The form uses today’s date unless you change it.',
    name ? `Guess from the name on the slip: ${name}. Confirm before saving.` : '',
    date && date > businessDay() ? 'Confirm the date. It is in the future.' : '',
    isOverOneYearAgo(date) ? 'Confirm the date. It is more than a year ago.' : '',
  ];
  return {
    ...buildDocumentIntake(kind),
    amount: amountOf(hints),
    currency,
    date,
    reference,
    description: narration,
    fromLabel: payer,
    toLabel: beneficiary ?? (hints.transactionKind === 'deposit' ? hints.accountName : undefined),
    bankLabel: bankName,
    // With a plate, the review tells the user to record a truck's cost under Expenses.
    ...(kind === 'personal_expense' && hints.truckPlate && { truckPlate: hints.truckPlate }),
    amountNote: joinFilled(notes, ' ') || undefined,
  };
}

/** Words for incoming money. "Received from" isn't among them, because shop receipts say it too. */
const CAME_IN = createWholeWordRegex(
  'credited, cash deposit, deposited by, depositor, you have received, umepokea, umeweka',
);

function slipIntakeKind(hints: SlipHints, text: string): DocumentKind {
  const { transactionKind: kind, payer, beneficiary, bankName, accountNumber } = hints;
  const title = detectDocumentType(text);
  // Comes first, because a bill may name a payer, beneficiary or bank although nothing has been
  // paid yet.
  if (title === 'bill' || title === 'offer') return 'invoice';
  // "Charged to account: HARBO" on a truck's ticket names who owes the money, not who received it.
  const isOfTruck = hints.truckPlate !== undefined && !bankName && !accountNumber;
  // A beneficiary counts for every kind except a payment, even where the kind is unknown.
  const isSent = (kind === 'withdraw' && payer) || (kind !== 'payment' && beneficiary);
  if (kind === 'transfer' || (isSent && !isOfTruck)) return 'balance_transfer';
  // A deposit with a bank but no beneficiary gets here and becomes a transaction receipt; with a
  // beneficiary it has already returned as a balance transfer.
  const isInBank = kind === 'deposit' && (bankName ?? accountNumber) !== undefined;
  return isInBank || CAME_IN.test(text) ? 'transaction_receipt' : 'personal_expense';
}

import { joinFilled } from '@/core/json/recordFields';

import { parseTextBankReceipt } from './bankReceipt';
import {
  BLANK_INTAKE,
  type DocumentIntake,
  type DocumentKind,
  intakeOf,
  plainAmount,
  severalDocumentsLabel,
} from './documentIntake';
import { wholeWords } from './documentWords';
import { documentsFromRegions, extractFleetDocuments } from './fleetDocuments';
import { isVehicleDocument } from './fleetPlates';
import { OCR_DOCUMENT_BREAK } from './ocrLines';
import { parseSlipHintsFromText, type SlipHints } from './slipHints';
import { isForBoth, readTruckPaper, readVehicleFields } from './truckPaper';

const RECEIPT = wholeWords(
  'receipt, risiti, stakabadhi, selcom, mixx, ref\\s*no, reference\\s*no, trans\\s*type, transaction\\s*type, cash deposit, merchant id, terminal id, withdrawal, with the agent',
);
const COVER = wholeWords('policy, premium, comesa, yellow card, bima');
const SLIP = wholeWords(
  'slip, transfer, debited, credited, receipt, invoice, ankara, payment, malipo, deposit, withdrawal, mixx',
);
const PERSONAL = wholeWords('expense, receipt, risiti, stakabadhi, personal');
const INVOICE = /\binvoice|ankara\b/i;

/** What the text of a paper is, and what can be read in it. Never fails: what isn't clear is left out. */
export function classifyDocumentText(text: string | null | undefined): DocumentIntake {
  const clean = (text ?? '').replaceAll('\r', '').trim();
  const joined = clean.replaceAll(OCR_DOCUMENT_BREAK, '\n');
  if (!joined) return BLANK_INTAKE;
  if (!isVehicleDocument(joined)) {
    const hints = parseSlipHintsFromText(joined);
    const receipt = parseTextBankReceipt(joined, hints);
    if (receipt) return receipt;
    const isToSomebody = hints.amount && hints.beneficiary;
    if (RECEIPT.test(joined) || isToSomebody || hints.isFailed) return financialIntake(hints, joined);
  }
  const pages = clean
    .split(OCR_DOCUMENT_BREAK)
    .map((page) => page.trim())
    .filter(Boolean);
  if (pages.some(isForBoth)) return singleIntake(joined);
  const byPage = pages.length > 1 ? documentsFromRegions(pages) : [];
  const parts = byPage.length > 1 ? byPage : extractFleetDocuments(joined);
  if (parts.length > 1) {
    return { kind: 'truck_insurance', confident: true, label: severalDocumentsLabel(parts.length), parts };
  }
  return singleIntake(joined);
}

function singleIntake(text: string): DocumentIntake {
  const paper = readTruckPaper(text);
  if (paper) return paper;
  const printed = readVehicleFields(text);
  const isCover = COVER.test(text);
  const isSlip = SLIP.test(text);
  const hints = parseSlipHintsFromText(text);
  if (!isCover && isSlip && (hints.amount || hints.amountNeedsReview)) {
    return { ...financialIntake(hints, text), ...printed };
  }
  if (isCover || !(isSlip || printed.truckPlate || hints.amount || hints.amountsFound?.length)) return BLANK_INTAKE;
  const { currency, date, reference, narration: description } = hints;
  // "Total 600 bags" is no amount that anybody misses.
  const isMoney = hints.amount || hints.amountsFound?.length;
  const amountNote = (isMoney && joinFilled(doubtsAbout(hints), ' ')) || undefined;
  return { ...BLANK_INTAKE, amount: amountOf(hints), amountNote, currency, date, reference, description, ...printed };
}

/** What the user is told before he takes the figures over. */
function doubtsAbout({ isFailed, amountNeedsReview, amountsFound = [], ...hints }: SlipHints): readonly string[] {
  const [found, another] = amountsFound;
  return [
    isFailed ? 'The document says that this payment failed. No money was paid.' : '',
    amountNeedsReview && !found ? 'The amount can’t be read. Enter it yourself.' : '',
    another ? 'Confirm the transaction amount. More than one amount is on the document.' : '',
    found && !another ? 'Confirm the transaction amount. The document contradicts itself.' : '',
    hints.isAmountGuessed ? 'Confirm the transaction amount. Nothing on the document proves it.' : '',
    hints.isDateGuessed ? 'Confirm the date. More than one is on the document.' : '',
  ];
}

function amountOf({ amount }: SlipHints): string | undefined {
  return amount ? plainAmount(amount) : undefined;
}

function financialIntake(hints: SlipHints, text: string): DocumentIntake {
  const kind = slipIntakeKind(hints, text);
  const { currency, date, reference, narration, payer, beneficiary, bankName } = hints;
  const name = kind === 'balance_transfer' ? (payer ?? beneficiary) : undefined;
  const notes = [...doubtsAbout(hints), name ? `Guess from the name on the slip: ${name}. Confirm before saving.` : ''];
  return {
    ...intakeOf(kind),
    amount: amountOf(hints),
    currency,
    date,
    reference,
    description: narration,
    fromLabel: payer,
    toLabel: beneficiary,
    bankLabel: bankName,
    amountNote: joinFilled(notes, ' ') || undefined,
  };
}

function slipIntakeKind(hints: SlipHints, text: string): DocumentKind {
  const { transactionKind: kind, payer, beneficiary, amount, reference } = hints;
  const isTransfer = kind === 'transfer' || (kind === 'withdraw' && payer) || (kind !== 'payment' && beneficiary);
  if (isTransfer) return 'balance_transfer';
  if (INVOICE.test(text)) return 'invoice';
  const isPaid = kind === 'payment' || (kind === 'deposit' && amount && reference);
  return isPaid || PERSONAL.test(text) ? 'personal_expense' : 'uncertain';
}

import { formatMoneyWithCents } from '@/core/money/moneyText';

import { formatPlateForDisplay } from '../trucks/plates';
import { buildBankQueryFromMetadata } from './bankStatementHeader';
import { detectDocumentType, readTitleDocumentType } from './detectDocumentType';
import { createWholeWordRegex } from './documentWords';
import { findNonPaymentReason } from './findNonPaymentReason';
import { findOnlyTruckPlate } from './fleetPlates';
import { readDocumentNumber } from './readScannedTruckDocument';
import { readOwnAccount, removeReceiverLines } from './slipAccount';
import { extractPaymentDate, extractSlipAmount, type SlipAmount, type SlipDate } from './slipAmounts';
import { extractReference, pairSlipFields, splitNonEmptyLines } from './slipFields';
import { detectSourceKind, extractAccountHolder, extractSlipParties, type SlipParties } from './slipParties';
import { normalizeSlipText } from './slipText';

/** What a payment slip says. Facts that couldn't be read are left out. */
export interface SlipHints extends SlipAmount, SlipDate {
  /** The payment failed or was returned, so there is no amount. */
  readonly isFailed?: true;
  /** The money hasn't been sent yet. It waits for a date or an approval. */
  readonly isWaiting?: true;
  /** Text that speaks against the payment, on a document that says it was made. */
  readonly saysAlso?: string;
  /** A reprint. The original may already be recorded. */
  readonly isCopy?: true;
  /** The document only says what something costs. If it is a bill, `amount` is still set. */
  readonly isUnpaid?: true;
  /** The money was received, not paid. */
  readonly isReceived?: true;
  readonly reference?: string;
  readonly narration?: string;
  readonly sourceKind?: 'bank' | 'supplier';
  readonly sourceLabel?: string;
  readonly rawText?: string;
  readonly transactionKind?: 'withdraw' | 'deposit' | 'transfer' | 'payment' | 'unknown';
  readonly slipTitle?: string;
  readonly bankName?: string;
  readonly accountNumber?: string;
  readonly accountName?: string;
  readonly branchName?: string;
  readonly beneficiary?: string;
  readonly payer?: string;
  readonly truckPlate?: string;
  /** Search text that finds the company's bank account. */
  readonly bankQuery?: string;
}

/** Identifies a slip. Null without a proper reference, because another slip may have the same amount and date. */
export function slipKey({ reference = '', amount, date }: SlipHints): string | null {
  return /\d/.test(reference) && amount && date ? [reference, amount, date].join(' ') : null;
}

type TransactionKind = NonNullable<SlipHints['transactionKind']>;

const LONGEST_TEXT = 2000;
const LONGEST_NARRATION = 500;

/** Words for incoming money. A deposit to somebody else's account doesn't count. */
const RECEIVED = createWholeWordRegex(
  'umepokea, you have received, imeingiziwa, (?:has|have) been credited, (?:umeweka|you have deposited)(?![^.]*\\b(?:kwa(?! wakala)|kwenda|(?:akaunti|account|a\\/c)(?! yako))\\b)',
);
const RECEIVED_FROM = createWholeWordRegex(
  'received (?:with thanks |on [\\w ./-]{6,16} )?from, imepokelewa kutoka, nimepokea kutoka',
);
const AGENT = createWholeWordRegex('wakala, agent');
/** Words on a reprint. A "customer copy" is an original. */
const COPY = /\bre-?print(?:ed)?\b|\bnot valid as (?:a )?new\b|^(?:\W*(?:duplicate|copy|nakala)\b)+\W*$/im;

export function parseSlipHintsFromText(text: string | null | undefined): SlipHints {
  const read = normalizeSlipText(text ?? '');
  if (!read) return {};
  const lines = splitNonEmptyLines(read);
  const fields = pairSlipFields(lines);
  const slipTitle = extractSlipTitle(lines);
  const title = detectDocumentType(read);
  const isPrice = title === 'goods' || title === 'offer';
  const told = isPrice ? 'unknown' : detectTransactionKind(read, slipTitle);
  // A recipient who writes "received from" was paid by the company, even if the money went into an account.
  const transactionKind = told === 'deposit' && RECEIVED_FROM.test(read) ? 'payment' : told;
  const header = readOwnAccount(lines, transactionKind === 'deposit');
  const { bankName, accountNumber, branchName } = header;
  const accountName = header.accountName ?? (transactionKind === 'deposit' ? extractAccountHolder(lines) : undefined);
  const paid = extractSlipAmount(read);
  const day = extractPaymentDate(read);
  const { is: state, sourceLine } = findNonPaymentReason(read) ?? {};
  const isFailed = state === 'failed' || state === 'back';
  const isInDoubt = state === 'waiting' || state === 'partly' || isPrice;
  // A slip in shillings may also name a dollar account, so the currency beside the amount counts.
  const currency = paid.currency ?? header.currency;
  const isUnpaid = isPrice || title === 'bill' || title === 'cover';
  const { beneficiary, payer } = extractSlipParties(read, fields);
  // "To:" on a bill names the customer, not who received the money.
  const parties = isUnpaid || readTitleDocumentType(read) === 'bill' ? { payer } : { beneficiary, payer };
  const reference = extractReference(read, fields, title !== undefined && title !== 'receipt');
  const numberOfPaper = readDocumentNumber(read)?.replace(/[^a-z\d]/gi, '');
  const hints: SlipHints = {
    ...(isFailed ? { isFailed } : title === 'goods' ? {} : isInDoubt ? doubted(paid) : paid),
    isWaiting: state === 'waiting' || undefined,
    saysAlso: state === 'unclear' ? sourceLine : undefined,
    isCopy: COPY.test(read) || undefined,
    isUnpaid: isUnpaid || undefined,
    isReceived: RECEIVED.test(read) || undefined,
    ...day,
    reference: title === 'cover' ? (numberOfPaper ?? reference) : (reference ?? numberOfPaper),
    narration: extractNarration(lines, transactionKind === 'deposit' && payer ? { payer } : parties),
    // A bill may list several banks under "How to pay".
    ...(!isUnpaid &&
      detectSourceKind(transactionKind === 'deposit' ? read : removeReceiverLines(lines).join('\n'), bankName)),
    rawText: read.slice(0, LONGEST_TEXT),
    transactionKind,
    slipTitle,
    bankName,
    accountNumber,
    accountName,
    branchName,
    currency,
    ...parties,
    // A deposit through an agent goes to somebody else's account, so its name is the recipient.
    beneficiary: parties.beneficiary ?? (AGENT.test(read) && transactionKind === 'deposit' ? accountName : undefined),
    truckPlate: findOnlyTruckPlate(read),
    bankQuery: buildBankQueryFromMetadata({ ...header, currency }),
  };
  return Object.fromEntries(Object.entries(hints).filter(([, value]) => value !== undefined));
}

/** Marks the amount as uncertain, because the slip doesn't say whether it was paid. */
function doubted({ amount, ...paid }: SlipAmount): SlipAmount {
  return amount ? { ...paid, amountNeedsReview: true, amountsFound: [amount] } : paid;
}

const TITLE =
  /\b(?:(?:cash\s+)?(?:deposit|withdraw(?:al)?)\s+slip|(?:cash\s+)?withdraw(?:al)?\s+receipt|deposit\s+receipt|transfer\s+slip|payment\s+receipt|bank\s+slip)\b/i;

/** The title may continue on the next line. */
function extractSlipTitle(lines: readonly string[]): string | undefined {
  const places = [...lines.slice(0, 8), lines.slice(0, 5).join(' ')];
  return places.flatMap((place) => TITLE.exec(place)?.[0] ?? [])[0];
}

const WITHDRAWN = createWholeWordRegex(
  'withdraw, withdrawal, cash paid(?! in), amount debited, debited, debit(?! note), paid out, toa, kutoa pesa, kutoa fedha, cheque paid, you have sent, sent tzs, sent tsh',
);
const CASH = createWholeWordRegex(
  'withdraw, withdrawal, withdrawn, cash paid(?! in), toa, kutoa pesa, kutoa fedha, umetoa',
);
const DEPOSITED = createWholeWordRegex(
  'deposit, deposited, amount credited, credited, paid in, credit(?= (?:account|a\\/c|advice|alert)), (?<!sum |amount )received(?! (?:from|by|in|with|the|on)|[^\\n]* approved|:(?! (?:tzs|tsh|usd|\\d))), mapokezi, amepokea, you have received, kuweka pesa, kuweka fedha',
);
const TRANSFERRED = createWholeWordRegex(
  'fund transfer, internal transfer, inter bank, interbank, transfer slip, hamisha',
);
const PAID = createWholeWordRegex('payment, malipo, paid to, lipa, mobile money, mpesa, tigo pesa, airtel money');

/** Words count with different weights. If two kinds have the same score, the first one wins. */
function detectTransactionKind(text: string, title = ''): TransactionKind {
  const weigh = (...signs: readonly (readonly [where: string, sign: RegExp, weight: number])[]) =>
    signs.reduce((sum, [where, sign, weight]) => sum + (sign.test(where) ? weight : 0), 0);
  const scores: readonly (readonly [TransactionKind, number])[] = [
    [
      'withdraw',
      weigh(
        [text, WITHDRAWN, 2],
        [title, createWholeWordRegex('withdraw slip, withdrawal slip'), 4],
        [text, createWholeWordRegex('amount debited'), 3],
        [text, createWholeWordRegex('you have sent'), 2],
      ),
    ],
    [
      'deposit',
      weigh(
        [text, DEPOSITED, 2],
        [title, createWholeWordRegex('deposit slip'), 4],
        [text, createWholeWordRegex('amount credited'), 3],
        [text, createWholeWordRegex('you have received'), 2],
      ),
    ],
    ['transfer', weigh([text, TRANSFERRED, 2], [title, createWholeWordRegex('transfer slip'), 3])],
    ['payment', weigh([text, PAID, 1], [text, createWholeWordRegex('you have sent'), 2])],
  ];
  const most = Math.max(...scores.map(([, score]) => score));
  return (most >= 2 && scores.find(([, score]) => score === most)?.[0]) || 'unknown';
}

const NARRATION =
  /\b(?:narration|description|maelezo|details|purpose|remarks)\s*[:-]\s*(.*)|^(?:narration|narrative|maelezo|(?:payment )?details|purpose|remarks|reason|being|in respect of|kwa ajili ya)\b\W*(.*)/i;
const NO_NARRATION =
  /^(?:\W*(?:(?:start|end) of )?legal|\W*mwanzo wa risiti|tra$|tin|vrn|account|akaunti|a\/c|the united|jamhuri|\W*\d\d:\d\d|amount|kiasi|date|tarehe|ref|reference|receipt|total|balance|tzs|tsh|beneficiary|payer)|^20\d\d-\d\d-\d\d$/i;

/** Messages may break a line anywhere, so a single line doesn't say what the payment was for. */
const IS_MESSAGE = /\b(?:imethibitishwa|confirmed|ume[a-z]{3,}|you have|your account|ndugu|dear)\b/i;

const LETTERHEAD = /\b(?:bank|benki|success\w*|alerts?|confirmation|advice|e-?receipt|pesa|money)\b/i;

/** What the payment was for, or else the first line in words. For a message, who sent or received the money. */
function extractNarration(lines: readonly string[], { beneficiary, payer }: SlipParties): string | undefined {
  const named = lines.flatMap((line) => NARRATION.exec(line)?.slice(1).find(Boolean) ?? [])[0];
  const party = beneficiary ? `Kwa ${beneficiary}` : payer && `Kutoka ${payer}`;
  if (!named && party && lines.some((line) => IS_MESSAGE.test(line))) return party;
  const inWords = lines.find((line) => {
    const isAmount = line.length < 40 && /\d{1,3}(?:,\d{3})+/.test(line);
    return /[a-z]{4}/i.test(line) && !NO_NARRATION.test(line) && !isAmount && !TITLE.test(line);
  });
  // A name says more than a letterhead.
  if (!named && party && LETTERHEAD.test(inWords ?? '')) return party;
  // Removes strokes that OCR has seen before the text.
  return (named || inWords?.replace(/^[^a-z\d]+(?=[a-z])/i, ''))?.slice(0, LONGEST_NARRATION);
}

const PETTY_CASH = createWholeWordRegex('petty cash');

/** How to record this slip, or null if that isn't certain. */
export function inferSlipActionFromHints(hints: SlipHints): 'cash_withdraw' | 'supplier_topup' | null {
  const { transactionKind, amount, rawText = '', bankName, beneficiary, truckPlate } = hints;
  // Money for a recipient wasn't taken out as cash, and "debited" is said of any payment.
  if (transactionKind === 'withdraw') return !beneficiary && CASH.test(rawText) ? 'cash_withdraw' : null;
  if (transactionKind === 'deposit') return 'supplier_topup';
  if (PETTY_CASH.test(rawText) && !truckPlate) return 'cash_withdraw';
  if (!amount || transactionKind === 'payment') return null;
  if (WITHDRAWN.test(rawText)) return 'cash_withdraw';
  return DEPOSITED.test(rawText) && bankName ? 'supplier_topup' : null;
}

const KINDS: Readonly<Record<TransactionKind, string>> = {
  deposit: 'Weka pesa (Deposit)',
  withdraw: 'Toa pesa (Withdraw)',
  transfer: 'Hamisha (Transfer)',
  payment: 'Malipo (Payment)',
  unknown: '',
};

export function formatSlipHintsSummary(hints: SlipHints): string {
  const { currency = 'TZS', amount, charges, sourceKind, bankName } = hints;
  const line = (label: string, value: string | undefined) => (value ? `• ${label}: ${value}` : '');
  const bold = (value: string | undefined) => value && `**${value}**`;
  const lines = [
    line('Aina', bold(hints.transactionKind && KINDS[hints.transactionKind])),
    line('Aina ya hati', hints.slipTitle),
    line('Benk', bold(bankName)),
    line('Akaunti', bold(hints.accountNumber)),
    line('Jina la akaunti', hints.accountName),
    line('Tawi', hints.branchName),
    line('Kiasi', amount ? `**${formatMoneyWithCents(amount, currency)}**` : undefined),
    line('Tozo/gharama', charges ? formatMoneyWithCents(charges, currency) : undefined),
    line('Tarehe', hints.date),
    line('Rejea', hints.reference),
    line('Mlipaji / kutoka', hints.payer),
    line('Mpokeaji / kwenda', hints.beneficiary),
    line('Lori', hints.truckPlate && formatPlateForDisplay(hints.truckPlate)),
    line('Maelezo', hints.narration),
    sourceKind && !bankName ? line(`Chanzo (${sourceKind})`, hints.sourceLabel || '—') : '',
  ].filter(Boolean);
  const nothing = '• Sikupata maelezo ya kutosha — hakikisha picha ni wazi, au andika kiasi na tarehe.';
  return ['📄 **Nimesoma slip yako:**', ...(lines.length > 0 ? lines : [nothing])].join('\n');
}

export function slipMetadataConfidence({ bankName, amount, transactionKind }: SlipHints): 'high' | 'medium' | 'low' {
  const isKnownKind = transactionKind !== undefined && transactionKind !== 'unknown';
  if (amount && bankName && isKnownKind) return 'high';
  return amount || isKnownKind ? 'medium' : 'low';
}

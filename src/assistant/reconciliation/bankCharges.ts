import { type CostKind, readCostKind } from '@/records/expenses/costKind';

import { createPhraseRegex } from '../language/phrases';

const CHARGE = createPhraseRegex(
  'charge, charges, fee, fees, commission, comm, levy, tariff, service charge, bank charge, transaction fee, maintenance, ' +
    'sms alert, sms alerts, sms bundle, kamisheni, vat on charge, excise, chg, ada, makato, tozo, cheque book, chequebook, stamp duty',
);

export function isBankChargeNarration(text: string | null | undefined): boolean {
  return CHARGE.test(text ?? '');
}

/** Bank charges whose text doesn't call them a charge. */
const BESIDE_CHARGE = [
  /VAT\s*\(\s*18\s*%\s*\)/i,
  /Value Added Tax\s*\(\s*VAT\s*\)/i,
  /\bBalance Enq/i,
  /Fund Transfer\s*[–-]\s*EFT Payment/i,
  /\b(?:Undercharg|Uncharg)/i,
];
const SMALL = { words: createPhraseRegex('vat, enq, enquiry'), below: 6000 };

/** The word "VAT" alone only counts for small amounts. */
export function isFeeOrVatSibling(narration: string, amount: number): boolean {
  if (isBankChargeNarration(narration) || BESIDE_CHARGE.some((words) => words.test(narration))) return true;
  return amount > 0 && amount < SMALL.below && SMALL.words.test(narration);
}

/** "Parking fees Tunduma" is a cost of a truck, not a bank charge. */
const OF_THE_ROAD: readonly (CostKind | null)[] = ['fuel', 'tyres', 'allowance', 'toll', 'parking', 'escort'];

/** Fees of others than the bank, such as "port charges" or "ada ya shule" (school fees). */
const OF_OTHERS =
  /\b(?:school|tuition|exam|college|university|hospital|medical|legal|lawyers?|court|audit|consult\w+|professional|port|ports|harbou?r|wharfage|storage|handling|clearing|clearance|customs|agency|demurrage|licen[cs]e|permit|registration|visa|passport|rent|training|membership|garbage|security|inspection|weighbridge)\s+(?:fees?|charges?|levy|tariff|comm(?:ission)?)\b|\b(?:ada|tozo|gharama)\s+(?:ya|za)\s+(?:shule|chuo|mtihani|hospitali|wakili|bandari|leseni|kibali|maegesho|usafi)\b/i;

/** Bank charges that look like fees of others, such as "SWIFT handling fee". */
const OF_BANK =
  /\b(?:swift|rtgs|tiss|eft|tips|fx|atm|pos|card|cheque|chq|sms|ledger|account|a\/c)\s+(?:\w+\s+)?(?:fees?|charges?|commission|levy)\b/i;

export function isNonBankCharge(narration: string): boolean {
  if (OF_BANK.test(narration)) return false;
  return OF_OTHERS.test(narration) || OF_THE_ROAD.includes(readCostKind(narration));
}

/** If the text only resembles a bank charge, the amount has to be small. */
export function isPostableBankCharge(narration: string, amount: number): boolean {
  const isCharge = isBankChargeNarration(narration) || (amount < SMALL.below && isFeeOrVatSibling(narration, amount));
  return isCharge && !isNonBankCharge(narration);
}

const IN_BOOKS = createPhraseRegex('charge, charges, vat, commission, encash, fee, fees, enq, enquiry');

/** Recognises charges by the words that people write in the books. */
export function isBookedBankCharge(narration: string): boolean {
  return IN_BOOKS.test(narration) || isBankChargeNarration(narration);
}

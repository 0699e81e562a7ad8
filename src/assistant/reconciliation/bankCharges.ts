import { type CostKind, costKindIn } from '@/records/expenses/costKind';

import { anywhere } from '../language/phrases';

const CHARGE = anywhere(
  'charge, charges, fee, fees, commission, comm, levy, tariff, service charge, bank charge, transaction fee, maintenance, ' +
    'sms alert, sms alerts, sms bundle, kamisheni, vat on charge, excise, chg, ada, makato, tozo, cheque book, chequebook, stamp duty',
);

/** Does a line tell of what the bank took for itself? */
export function isBankChargeNarration(text: string | null | undefined): boolean {
  return CHARGE.test(text ?? '');
}

/** What banks take beside a charge, without such a word. */
const BESIDE_CHARGE = [
  /VAT\s*\(\s*18\s*%\s*\)/i,
  /Value Added Tax\s*\(\s*VAT\s*\)/i,
  /\bBalance Enq/i,
  /Fund Transfer\s*[–-]\s*EFT Payment/i,
  /\b(?:Undercharg|Uncharg)/i,
];
const SMALL = { words: anywhere('vat, enq, enquiry'), below: 6000 };

/** A fee, or the VAT on one. Only small amounts are told by "VAT" alone. */
export function isFeeOrVatSibling(narration: string, amount: number): boolean {
  if (isBankChargeNarration(narration) || BESIDE_CHARGE.some((words) => words.test(narration))) return true;
  return amount > 0 && amount < SMALL.below && SMALL.words.test(narration);
}

/** "Parking fees Tunduma" left the account for a truck, and not for the bank. */
const OF_THE_ROAD: readonly (CostKind | null)[] = ['fuel', 'tyres', 'allowance', 'toll', 'parking', 'escort'];

/** "School fees", "port charges": somebody else took them. */
const OF_OTHERS =
  /\b(?:school|tuition|exam|college|university|hospital|medical|legal|lawyers?|court|audit|consult\w+|professional|port|ports|harbou?r|wharfage|storage|handling|clearing|clearance|customs|agency|demurrage|licen[cs]e|permit|registration|visa|passport|rent|training|membership|garbage|security|inspection|weighbridge)\s+(?:fees?|charges?|levy|tariff|comm(?:ission)?)\b/i;

/** "SWIFT inward handling commission", "TT handling fee", "cheque processing charges" */
const OF_BANK =
  /\b(?:swift|rtgs|tiss|eft|tips|tt|telex|inward|outward|fx|atm|pos|card|cheque|chq|sms|ledger|account|a\/c)\s+(?:(?!to\b|for\b|kwa\b)\w+\s+){0,2}(?:fees?|charges?|commission|levy)\b|\bcash\s+(?:handling|counting|processing|deposit|withdrawal)\s+(?:fees?|charges?|commission)\b/i;

/** "Ada ya takataka": what follows says whose fee it is, and of all there are only the bank's own services are known. */
const WHOSE = /\b(?:ada|tozo|gharama|makato)\s+(?:ya|za|kwa)\s+(?:ajili\s+ya\s+)?(\w+)/i;
const BANKS_OWN =
  /^(?:benki|benk|huduma|akaunti|leja|mwezi|mwaka|muamala|miamala|u?hamisho|kuhamisha|kutoa|kutuma|kupokea|kuweka|kulipa|malipo|sms|ujumbe|atm|pos|kadi|cheki|hundi|taarifa|salio|wakala|mtandao|simu|serikali|kodi|vat|swift|tiss|eft|rtgs|tips|tt|usimamizi|uendeshaji|utunzaji|lipa|mkopo|statement|transfer|withdrawal)$/i;

export function isChargeOfOthers(narration: string): boolean {
  const [, whose] = WHOSE.exec(narration) ?? [];
  if (whose) return !BANKS_OWN.test(whose);
  if (OF_BANK.test(narration)) return false;
  return OF_OTHERS.test(narration) || OF_THE_ROAD.includes(costKindIn(narration));
}

const SERVICES = anywhere(
  'sms, alert, alerts, banking, statement, printing, reprint, certificate, enquiry, inquiry, leaves, replacement, ' +
    'reissue, subscription, excise, withholding',
);
const BESIDE_SERVICE = anywhere(
  'bank, mobile, internet, online, sim, print, copy, request, balance, bal, card, atm, pin, token, debit, visa, annual, ' +
    'monthly, quarterly, account, acc, ac, ledger, service, cheque, chq, chequebook, book, duty, tax, levy, vat, on, of, for, ' +
    'the, and, ya, za, na, kwa, swift, tiss, eft, jan, feb, mar, apr, may, jun, jul, aug, sep, sept, oct, nov, dec, january, ' +
    'february, march, april, june, july, august, september, october, november, december',
);
const MOST_FOR_SERVICE = 60_000;

/** "SMS banking", "Statement printing": a line that names nothing but a service of the bank is what it took for it. */
function isForService(narration: string, amount: number): boolean {
  const words = narration.match(/(?<![\w-])[a-z]+(?![\w-]*\d)/gi) ?? [];
  return (
    amount < MOST_FOR_SERVICE &&
    words.length > 1 &&
    words.some((word) => SERVICES.test(word)) &&
    words.every((word) => SERVICES.test(word) || BESIDE_SERVICE.test(word))
  );
}

/** A charge that may be posted as one. What only resembles a charge waits for a person, unless it is small. */
export function isChargeToPost(narration: string, amount: number): boolean {
  if (isForService(narration, amount)) return true;
  const isCharge = isBankChargeNarration(narration) || (amount < SMALL.below && isFeeOrVatSibling(narration, amount));
  return isCharge && !isChargeOfOthers(narration);
}

const IN_BOOKS = anywhere('charge, charges, vat, commission, encash, fee, fees, enq, enquiry');

/** The same, as people note it in the books. */
export function isChargeInBooks(narration: string): boolean {
  return IN_BOOKS.test(narration) || isBankChargeNarration(narration);
}

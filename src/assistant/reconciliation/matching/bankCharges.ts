import { anywhere } from '@/assistant/language/phrases';
import { wrapped } from '@/core/text/wrapped';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';

const CHARGE = anywhere(
  'charge, charges, fee, fees, commission, comm, levy, tariff, service charge, bank charge, transaction fee, maintenance, ' +
    'sms alert, sms alerts, sms bundle, kamisheni, vat on charge, excise, chg, ada, makato, tozo, cheque book, chequebook, kitabu cha hundi, kitabu cha cheki, vitabu vya hundi, stamp duty, chgs, chrg, chrgs, telex, cheque penalty, chq penalty, frais, agios',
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
const SMALL = { words: anywhere('vat, enq, enquiry, ushuru wa bidhaa'), below: 6000 };

/** A fee, or the VAT on one. Only small amounts are told by "VAT" or "ushuru wa bidhaa" alone. */
export function isFeeOrVatSibling(narration: string, amount: number): boolean {
  if (isBankChargeNarration(narration) || BESIDE_CHARGE.some((words) => words.test(narration))) return true;
  return amount > 0 && amount < SMALL.below && SMALL.words.test(narration);
}

/** "Parking fees Tunduma" left the account for a truck, and not for the bank. */
const OF_THE_ROAD: readonly (CostKind | null)[] = ['fuel', 'tyres', 'allowance', 'toll', 'parking', 'escort'];

/** "School fees", "port charges": somebody else took them. */
const OF_OTHERS = new RegExp(
  wrapped`
    \b(?:
      school|tuition|exam|college|university|hospital|medical|legal|lawyers?|court|audit|consult\w+|professional|
      port|ports|harbou?r|wharfage|storage|handling|clearing|clearance|customs|agency|demurrage|licen[cs]e|permit|
      registration|visa|passport|rent|training|membership|garbage|security|inspection|weighbridge
    )\s+(?:fees?|charges?|levy|tariff|comm(?:ission)?)\b
  `,
  'i',
);

const FEE = '(?:fees?|charges?|chg|commission|comm|levy|tariff)';
const NAMED_SERVICE =
  'swift|rtgs|tiss|eft|tips|tt|telex|inward|outward|fx|atm|pos|cards?|cheque|chq|sms|ledger|account|a/c';
const PART_OF_SERVICE =
  `(?:${NAMED_SERVICE}|book|processing|handling|clearing|collection|registration|enquiry|annual|renewal|withdrawal|` +
  'transfer|payment|return|statement|alerts?)';

/** "SWIFT inward handling commission", "TT handling fee", "cheque processing charges", but no "CHQ 366 audit fee" */
const OF_BANK = new RegExp(
  String.raw`\b(?:(?:${NAMED_SERVICE})\s+(?:${PART_OF_SERVICE}\s+){0,2}|cash\s+(?:handling|counting|processing|deposit|withdrawal)\s+)${FEE}\b`,
  'i',
);

const MOST_FOR_SERVICE = 60_000;
const BANK_SERVICES = new RegExp(
  `^(?:${[
    NAMED_SERVICE,
    'banks?|service|monthly|annual|quarterly|maintenance|transaction|transfer|trf|payment|forex|exchange|visa|statement',
    'alerts?|withdrawal|deposit|cash|loan|facility|overdraft|arrangement|processing|commitment|guarantee|lc|standing|order',
    'correspondent|intermediary|renewal|our|sha|ben|government|govt|excise|vat|online|internet|mobile|handling|counting|collection',
    'returned|unpaid|on|of|and|total|other|sundry|tariff|book',
  ].join('|')})$`,
  'i',
);

/** Sizes are only known in shillings. */
const isLarge = (amount: number) => amount >= MOST_FOR_SERVICE && Number.isFinite(amount);

/** "Ada ya takataka": what follows says whose fee it is, and of all there are only the bank's own services are known. */
const WHOSE =
  /\b(?:ada|tozo|gharama|makato|frais)\s+(?:(?:ya|za|kwa|de la|de|du|des|sur)\s+|d['’]\s?)(?:ajili\s+ya\s+)?(\w+)/i;
const BANKS_OWN = new RegExp(
  wrapped`
    ^(?:
      benki|benk|huduma|akaunti|leja|mwezi|mwaka|muamala|miamala|u?hamisho|kuhamisha|kutoa|kutuma|kupokea|kuweka|
      kulipa|malipo|sms|ujumbe|atm|pos|kadi|cheki|cheque|chq|hundi|bulk|taarifa|salio|wakala|mtandao|simu|serikali|
      kodi|vat|swift|tiss|eft|rtgs|tips|tt|usimamizi|uendeshaji|utunzaji|lipa|mkopo|statement|transfer|withdrawal|
      transferts?|virements?|tenue|comptes?|cartes?|gestion|releves?|retraits?|dossier|service|banque|bancaires?|
      operations?|change
    )$
  `,
  'i',
);

const SERVICES = anywhere(
  'sms, alert, alerts, banking, processing, statement, printing, reprint, certificate, enquiry, inquiry, leaves, replacement, ' +
    'reissue, issuance, subscription, setup, activation, excise, withholding, frais, tva, agios',
);
const BESIDE_SERVICE = anywhere(
  'bank, e, bulk, profile, x, incl, inc, mobile, internet, online, sim, print, copy, request, balance, bal, card, atm, pin, token, debit, visa, annual, ' +
    'monthly, quarterly, account, acc, ac, ledger, service, cheque, chq, chequebook, book, duty, tax, levy, vat, on, of, for, ' +
    'the, and, ya, za, na, kwa, swift, tiss, eft, jan, feb, mar, apr, may, jun, jul, aug, sep, sept, oct, nov, dec, january, ' +
    'february, march, april, june, july, august, september, october, november, december, ' +
    'tenue, de, du, compte, carte, virement, releve, sur, janvier, fevrier, mars, avril, mai, juin, juillet, aout, ' +
    'septembre, octobre, novembre, decembre',
);

const PAID_BY_CARD = new RegExp(String.raw`^\W*(?:cards?|pos|visa|mastercard)\s+(.+?)\s+${FEE}\b`, 'i');

/** "CARD SATLINK GPS ANNUAL FEE": a name between the card and the fee is that of whoever was paid with it. */
function isPaidByCard(narration: string): boolean {
  const between = PAID_BY_CARD.exec(narration)?.[1]?.match(/\p{L}{2,}/gu) ?? [];
  return between.some((word) => ![BANK_SERVICES, SERVICES, BESIDE_SERVICE].some((words) => words.test(word)));
}

/** What banks take much for is their own service, and names nobody: "MSIMBAZI HOUSE SERVICE CHARGE" is that of a house. */
function namesOther(narration: string): boolean {
  const words = narration.match(/(?<![\p{L}\d])\p{L}{3,}(?![\p{L}\d])/gu) ?? [];
  const known = [BANK_SERVICES, SERVICES, BESIDE_SERVICE, BANKS_OWN, CHARGE];
  return words.some((word) => !known.some((each) => each.test(word)));
}

export function isChargeOfOthers(narration: string): boolean {
  const [, whose] = WHOSE.exec(narration) ?? [];
  if (whose) return !BANKS_OWN.test(whose);
  if (isPaidByCard(narration)) return true;
  if (OF_BANK.test(narration)) return false;
  return OF_OTHERS.test(narration) || OF_THE_ROAD.includes(costKindIn(narration));
}

/** "SMS banking", "Statement printing": a line that names nothing but a service of the bank is what it took for it. */
function isForService(narration: string, amount: number): boolean {
  const words = narration.match(/(?<![\w-])(?:bulk payments?|[a-z]+)(?![\w-]*\d)/gi) ?? [];
  return (
    amount < MOST_FOR_SERVICE &&
    words.length > 1 &&
    words.some((word) => SERVICES.test(word)) &&
    words.every((word) => SERVICES.test(word) || BESIDE_SERVICE.test(word))
  );
}

/** "RTGS handling", but no "EFT handling Dar port"; "Agency commission", where nobody else is named */
const HANDLING =
  /\b(?:rtgs|swift|tiss|eft|tips|tt|remittance|cash)\s+handling\W*$|^\W*agen(?:cy|t)\s+comm(?:ission)?\W*$/i;

/** "W/TAX ON INTEREST 10%": the bank keeps it for the state. */
const TAX_ON_INTEREST = /\b(?:tax|wht|kodi)\s+(?:on|ya)\s+(?:\w+\s+)?(?:interest|int|riba)\b/i;

/** "VAT ON HANDLING FEE": whoever else charges a fee takes its VAT together with it. */
const VAT_ALONE = /^\W*vat on\b/i;

/** A charge that may be posted as one. What only resembles a charge waits for a person, unless it is small. */
export function isChargeToPost(narration: string, amount: number): boolean {
  if (
    TAX_ON_INTEREST.test(narration) ||
    isForService(narration, amount) ||
    ((VAT_ALONE.test(narration) || HANDLING.test(narration)) && !isLarge(amount))
  )
    return true;
  const isCharge = isBankChargeNarration(narration) || (amount < SMALL.below && isFeeOrVatSibling(narration, amount));
  return isCharge && !isChargeOfOthers(narration) && !(isLarge(amount) && namesOther(narration));
}

const IN_BOOKS = anywhere('charge, charges, vat, commission, encash, fee, fees, enq, enquiry');

/** The same, as people note it in the books. */
export function isChargeInBooks(narration: string): boolean {
  return IN_BOOKS.test(narration) || isBankChargeNarration(narration);
}

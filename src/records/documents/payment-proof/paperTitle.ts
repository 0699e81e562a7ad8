import { type CurrencyPlace, currencyPlacesIn } from '@/core/money/namedCurrency';
import { wrapped } from '@/core/text/wrapped';
import { labelOf, paidOfTotal } from '@/records/documents/amounts/paidOfTotal';
import { figuresIn, ON_SCALES } from '@/records/documents/amounts/printedFigures';
import { litresFilled, printedSumOfLitres } from '@/records/documents/receipts/fuelDelivery';
import { validityDates } from '@/records/documents/truck-papers/validityDates';
import { wholeWords } from '@/records/documents/wholeWords';
import { ALERT } from './bankAlerts';
import { saysNothingPaid, withNothingPaid } from './paidNothing';
import { showsPaid } from './paymentState';

/**
 * What papers are called, and what they are for then: a receipt proves a payment, a bill asks for one, an offer or an
 * order only names a price, a cover says what it costs, and goods bring papers along that may say what they are worth.
 */
const TITLES = {
  goods: wholeWords(
    'delivery note, proof of delivery, delivery order, dispatch note, goods received note, grn, consignment note, waybill, way bill, bill of lading, packing list, interchange, gate pass, loading order, loading slip, manifest, cargo receipt, (?:transit|customs|export|import) declaration, hati ya (?:mizigo|makabidhiano)',
  ),
  offer: wholeWords(
    'quotation, (?:premium|price|insurance) quote, estimate, pro-?forma, pro forma, price list, (?:purchase|sales|transport|work|job|service|repair|supply|fuel|local|standing) order, job card, standing instructions?, order (?:confirmation|form|summary|acknowledge?ment), l\\.?p\\.?o, oda, requisition, credit note, (?:payment|transfer) request, application form, request for payment, payment instructions?, maagizo ya malipo, agreement, contract, mkataba, nukuu ya bei, makadirio, pleased to (?:quote|offer), (?:cash|till) count, kuhesabu (?:kasha|fedha|pesa|hela), maombi ya [a-z]+, ombi la [a-z]+, statement of account, account statement',
  ),
  cover: wholeWords('cover note, policy schedule, certificate of insurance, hati ya bima'),
  receipt: wholeWords(
    'receipt, rcpt, re[cç]u, quittance, bordereau, risiti, stakabadhi, cash sale, voucher, vocha, (?<!ya )malipo, slip, ticket, tiketi, advice, avis de (?:virement|paiement|d[ée]bit|cr[ée]dit), confirmed, imethibitishwa, success\\w*, \\w+fanikiwa, deposit, withdrawal, transfer, transaction, txn, muamala, ume[a-z]{3}[a-z]*, (?:inward|incoming|swift|telegraphic|wire) (?:payment|remittance|credit|swift|funds), (?:funds|payment) received, mt ?103',
  ),
  bill: wholeWords(
    'invoice, ankara, bili, bill, debit note, facture, reminder, (?:renewal|premium|demand|final|payment) notice, demand note, credit sale, payment registration',
  ),
} as const;

export type PaperTitle = keyof typeof TITLES;
const NAMES = Object.keys(TITLES).filter((name): name is PaperTitle => name in TITLES);

const OF_SELLER = wholeWords('tin, vrn, efd, uin, pump, diesel, petrol, qty');
/** "PAYMENT: CREDIT A/C", "CREDIT 3,284,400", "MKOPO / CREDIT A/C", "Paid by invoice"; beside "Debit" it is a column of an account. */
const BY_CREDIT = new RegExp(
  wrapped`
    ^(?![\s\S]*\bdebit)[\s\S]*(?:
      \b(?:payment|paid|pay|sale|tender|malipo)(?:\W+(?:mode|method|type|by|via|kwa))?\W*
      (?:(?:on|customer|client) )?(?:credit|mkopo|deni)\b(?!.*\b(?:card|kadi|cash|taslimu|cheque|hundi|m-?pesa)\b)
      (?: (?:a\/c|[a-z]+))*\W*(?:\([^)\n]*\)\W*)?(?:\n|$)|
      \b(?:paid|payment|settled)\W+(?:mode|method|type|by|via)\W+invoice\W*(?:\n|$)|
      \n\W*(?:on )?(?:credit|mkopo)(?: (?:sale|a\/c|account))?\W*(?:tzs|tshs?|usd)?\W*[1-9][\d,.]*\W*(?:\n|$)|
      \n\W*(?:mkopo\W+(?:on )?credit|(?:on )?(?:credit|mkopo) (?:sale|a\/c|account))(?: (?:sale|a\/c|account))?[^\S\n]*(?:\n|$)
    )
  `,
  'i',
);
const ON_CREDIT = wholeWords(
  '(?:sold|sale|bought|taken|supplied|payment) on (?:credit|account), invoice \\(?credit, credit invoice, account sale, charged to (?:the |your )?(?:customer |client )?account, (?:malipo|mauzo|ameuziwa|amechukua|umechukua) kwa mkopo',
);

const NAMES_ACCOUNT = /\b(?:accounts?|akaunti|a\/c|credit|mkopo|deni)\b/i;
/** A bank has paid then, or what lies with the seller. */
const HAS_PAID = /\b(?:card|kadi|visa|bank|benki|pre-?paid|prepay\w*|deposit|advance|float|amana|balance|bal|salio)\b/i;

/** "PAYMENT TYPE: ACCOUNT", "Malipo: akaunti ya mteja" */
const PAYS_BY_ACCOUNT =
  /^\W*(?:payment|paid|tender|malipo)\b[^\d\n]{0,20}\b(?:account|akaunti|a\/c)\b(?!.*\btransfer\b)[^\d\n]*$/im;

/** Behind its total, a till prints that sum once more, beside what has taken it: "ACCOUNT 2,960,000.00", above "CASH 0.00" */
function isPutOnAccount(text: string): boolean {
  if (HAS_PAID.test(text)) return false;
  if (PAYS_BY_ACCOUNT.test(text)) return true;
  const figures = figuresIn(text);
  const lines = text.split(/[\n\f]/);
  const start = figures.findIndex(({ role }) => role === 'total');
  const total = figures[start]?.amount;
  const labels = figures.slice(start + 1).flatMap((figure) => (figure.amount === total ? labelOf(figure, lines) : []));
  return labels.some((label) => NAMES_ACCOUNT.test(label));
}

/** Its field for how it was paid says that it wasn't. */
export const isByCredit = (text: string) => OF_SELLER.test(text) && (BY_CREDIT.test(text) || isPutOnAccount(text));

/** "Fleet account sale, account HARBO (prepaid)" */
const PREPAID = /\bpre-?paid\b/i;

/** A shop prints a receipt also for what is still to be paid. */
function isOnCredit(text: string): boolean {
  return isByCredit(text) || (OF_SELLER.test(text) && ON_CREDIT.test(text) && !PREPAID.test(text));
}

/** "Our property until fully paid", "if not paid by": a condition, and nothing that took place. */
const PAID_ONCE = /\b(?:until|unless|if|once|when|upon|before|not|to be|must be|be)(?: [a-z]+){0,2} paid\b/gi;

/** Also "Cash 70,000", "Change 7,500", and a stamp whose first stroke is lost; "oil change 120,000" is work. */
const PAID = new RegExp(
  wrapped`
    \b(?<!un|not |be )paid\b|\bexecuted\b|\b(?:(?:[iu]?me|zime|kili)lipwa|ume(?:sha)?lipa)\b|\breceived with thanks\b|
    \b(?:cash|(?<![a-z][^\S\n]+)change|chenji)(?:[^\S\n]*:?[^\S\n]*(?:[a-z]{1,3}\s?)?|\s*:?\s*(?:[a-z]{1,4}\s*)?(?=\d+[.,]\d))[1-9]|
    \bcard\s*:?\s*(?:[a-z]{1,3}\s?)?\d{1,3}(?:,\d{3})|
    ^\s*(?:cash|visa|m-?pesa)\s*$|\besp[eè]ces\b|^\W*(?:(?:official|cash|payment) )?(?:receipt|risiti|stakabadhi)\b
  `,
  'im',
);

const EACH_RECEIPT = /\b(?:receipt|risiti|stakabadhi)\b/gi;

/** "PAID", "CASH 45,000", "Payment sent": what it is called says less, as tills print receipts for debts, too. */
export const saysPaid = (text: string) =>
  PAID.test(text.replace(PAID_ONCE, ' ').replace(EACH_RECEIPT, ' ')) || showsPaid(text, 'told');

/** Whoever asks for money hasn't got it. */
const ASKS = new RegExp(
  wrapped`
    \b(?:please|kindly|tafadhali)\s+(?:pay|supply|transfer|debit|remit|settle|lipa)\b|
    \b(?:
      pay(?:able|ment)?\s+(?:by|before|within)|lipa\s+kabla|[il]lipwe\s+(?:kabla|ndani|ifikapo)|usipolipa|ndani\s+ya\s+siku\s+\d+|(?:valid|binding)\s+only\s+upon
    )\b|\b(?:pending|awaiting)\s+payment\b|\bunpaid\b|\bnot (?:yet )?paid\b(?! (?:by|before|within))|\b\w*jalipwa\b
  `,
  'i',
);

/** "TAX INVOICE 2291 / Job card 1807": what stands behind a number or a stroke is another paper. */
const PARTS = /[/|;]|\d{2,}/;

function titleInLine(line: string): PaperTitle | undefined {
  return line.split(PARTS).flatMap((part) => NAMES.find((name) => TITLES[name].test(part)) ?? [])[0];
}

/** "TAX INVOICE No. 22", "BILL 2276", a title of its own */
const OWN_TITLE =
  /^\W*(?:(?:tax|sales|fiscal|cash|official|efd) )*(?:invoice|receipt|bill|ankara|bili|risiti|stakabadhi|(?:cash|credit) sale)\b\W*(?:(?:no|na|number)\b.*|[\w/-]*\d)?$/i;
const HEAD_LINES = 8;

/** "RECEIPT 8812", "BILL No. 2206": a paper with a number of its own is one, whatever it lists. */
export function isNumberedPaper(text: string): boolean {
  const title = titleLineOf(text) ?? '';
  return printedTitleOf(text) === 'bill' || (/\d/.test(title) && OWN_TITLE.test(title));
}

/** Shops also print it into the head of their receipts. "CREDIT NOTE CN-0219, Date 28/12/2026" has no amount, as a line of a list has. */
const CREDIT_ALONE =
  /^\W*(?:credit (?:note|memo)|hati ya mkopo)(?:\W+(?:no\W*)?[a-z]{1,4}\W?\d{2,}(?!.*\d,\d{3}).*)?\W*$/im;
const NAMES_CREDIT = /^.*\b(?:credit (?:note|memo)|refund(?:ed)?|returned)\b.*$/im;
/** "TOTAL EXCL OF TAX: -320,500.00"; a stroke behind a single total may be a colon. */
const TOTAL_BELOW_ZERO = /^.*\btotal\b[^\n\d-]* -\d{1,3}(?:,\d{3})+/gim;

/** The line that says that the money comes back. "HATI YA MKOPO", with a field for what was paid, is a sale on credit. */
function creditLineOf(text: string): string | undefined {
  if (saysNothingPaid(text)) return undefined;
  const totals = text.match(TOTAL_BELOW_ZERO) ?? [];
  const [line] = CREDIT_ALONE.exec(text) ?? (totals.length > 1 ? (NAMES_CREDIT.exec(text) ?? totals) : []);
  return line?.trim();
}

export function isCredit(text: string): boolean {
  return creditLineOf(text) !== undefined;
}

/** "LPO NO", "Delivery note no: 2281" */
const FIELD = /\b(?:no|number|na|namba|ref)\b\W*(?:[\w/-]*\d[\w/-]*\W*)?$/i;

/** "Gate pass and sanitary office 65.00" */
const HAS_PRICE = /\p{L}.*\s(?:\d{1,3}(?:,\d{3})+(?:\.\d\d)?|\d+\.\d\d)\W*$/u;

/** "Remarks: Hospital bill PR-0013", "Details: settlement of your invoice": what a payment was for, and no title. */
const PURPOSE =
  /^\W*(?:remarks?|details?|narrati(?:on|ve)|purpose|reason|being|note|maelezo|sababu|kumbukumbu|(?:in )?(?:settlement|payment) (?:of|for)|kwa ajili ya)\b/i;

/** "Kuweka [ ] Kutoa [x] Bili [ ]": an agent's pad is for all of them. */
const TO_BE_TICKED = /\b(?:kuweka|deposit|cash in)\b.*\b(?:kutoa|withdraw\w*|cash out)\b/i;

/** Below its head, a paper says in its fields what it was ordered by or what came with it, and in its rows what that has cost. */
function isReference(line: string, at: number): boolean {
  if (TO_BE_TICKED.test(line)) return true;
  if (at > 0 && PURPOSE.test(line) && titleInLine(line) !== 'receipt') return true;
  const isOfPart = (at >= HEAD_LINES && FIELD.test(line)) || (at > 0 && HAS_PRICE.test(line));
  return isOfPart && ['offer', 'goods'].includes(titleInLine(line) ?? '');
}

/** The first line in which a paper is called something. "LPO No. 4471" above "TAX INVOICE" is what it was ordered by. */
export function titleLineOf(text: string): string | undefined {
  const credit = creditLineOf(text);
  if (credit) return credit;
  // "RENEWAL NOTICE & / INSURANCE QUOTATION", "TRANSPORT / ORDER"
  const lines = text.replace(/(?<=&)\n|\n(?=(?:order|note)\s*(?:\n|$))/gi, ' ').split('\n');
  const first = lines.findIndex((line, at) => titleInLine(line) && !isReference(line, at));
  const line = lines[first];
  const isOfOther = line !== undefined && /\d/.test(line) && ['offer', 'goods'].includes(titleInLine(line) ?? '');
  // A paper may be called a "CREDIT SALE" only at its foot.
  const own = isOfOther ? lines.slice(first + 1).find((other) => OWN_TITLE.test(other)) : undefined;
  return (own ?? line)?.trim();
}

/** The first that a paper names: those below it are papers that it refers to. */
export function printedTitleOf(text: string): PaperTitle | undefined {
  return titleInLine(titleLineOf(text) ?? '');
}

/** The litres on a station's delivery note */
export function fuelDelivered(text: string): number | undefined {
  return printedTitleOf(text) === 'goods' ? litresFilled(text) : undefined;
}

/** A station's delivery note says what was sold; other goods are a customer's, whatever they are worth. */
function isFuelSold(text: string): boolean {
  return printedSumOfLitres(text) !== undefined || fuelDelivered(text) !== undefined;
}

/** A garage writes on the card of a job what is to be done, and then what it came to. */
const OF_WORK = /\b(?:work|job|service|repair) (?:order|card)\b/i;
const WORK_DONE = wholeWords(
  '(?:work|job|repairs?|service|all)\\W+(?:is |was )?(?:finished|done|completed?), kazi ime(?:kamilika|malizika|isha|fanyika), (?:truck|vehicle|gari|lori)\\W+(?:is |was )?(?:released|collected|handed over|limechukuliwa|limetolewa), (?:charged? )?(?:on|to) account, received in good (?:order|condition)',
);

/** "Job card / Invoice No. 0417" is both, also with its day and truck on the same line. What was paid of it, work was done for. */
function isWorkDone(text: string): boolean {
  const title = titleLineOf(text) ?? '';
  const isInvoice = title.split(PARTS).some((part) => OWN_TITLE.test(part));
  return OF_WORK.test(title) && (isInvoice || WORK_DONE.test(text) || paidOfTotal(text) !== undefined);
}

/** "LESENI YA USAFIRISHAJI", "Goods Vehicle Licence": a line of its own, without a figure */
const LICENCE = /^[^\d:]*\b(?:licen[cs]e|leseni|permit|kibali|certificate|cheti|carte jaune)\b[^\d:]*$/i;

/** "Goods vehicle licence - receipt of fee" is both. */
const OWN_RECEIPT = /\b(?:licen[cs]e|leseni|permit|kibali)\b[^\n\d:]*\b(?:receipt|risiti|stakabadhi)\b/i;

/** What a paper is called that holds until a day. "Fee paid" only recalls a payment, which has a receipt of its own. */
export function licenceLineOf(text: string): string | undefined {
  const lines = text.split('\n');
  const at = lines.findIndex((line) => LICENCE.test(line));
  const title = at < 0 ? undefined : printedTitleOf(lines.slice(0, at).join('\n'));
  const isLicence = !title && !OWN_RECEIPT.test(text) && validityDates(text).to.length > 0;
  return isLicence ? lines[at]?.trim() : undefined;
}

const OF_FEE = /\bk\W*[1-9]|\d,\d{3}\.00(?!\s*kg)|\b(?:cash|change|chenji)\W*[1-9]\d{0,2}(?:,\d{3})/i;

/** On a ticket of a weighbridge, in whatever money: a truck that keeps its limit pays nothing. */
function hasFee(text: string): boolean {
  const isBesideMoney = ({ from, to }: CurrencyPlace) =>
    /^\W*[1-9]/.test(text.slice(to)) || /\d,\d{3}(?:\.\d\d)?\s*\(?$/.test(text.slice(0, from));
  return OF_FEE.test(text) || currencyPlacesIn(text).some(isBesideMoney);
}

/** It also lists what was paid long ago. */
const STATEMENT = /^\W*(?:[a-z]+ ){0,2}statement(?: of account)?\W*$/im;

const CARRIED_ON = wholeWords(
  'brought forward, balance (?:b\\/f|forward), opening balance, salio (?:la mwanzo|anzia|la awali)',
);
const DATED_ROW = /^\W*\d{1,2}[/.-]\d{1,2}\b.*\d,\d{3}/gm;
/** A receipt has one row for a day. */
const ROWS_OF_ACCOUNT = 3;

/** An account, which says for days what came and went. */
export function isStatement(text: string): boolean {
  return STATEMENT.test(text) || (CARRIED_ON.test(text) && (text.match(DATED_ROW) ?? []).length >= ROWS_OF_ACCOUNT);
}

/** "This is not a receipt", "hii si stakabadhi" */
const NO_RECEIPT = /\b(?:not|si|sio|siyo)\b(?:\s+\S+){0,3}?\s+(?:receipt|risiti|stakabadhi)\b/gi;

/**
 * "PREMIUM RECEIPT", "COVER NOTE & RECEIPT No. BS/118820", "Premium receipt - RCT 0099163", "TOTAL PAID 1,250,000", on a
 * cover note; "premium paid" only recalls a payment.
 */
const SAYS_RECEIPT = new RegExp(
  wrapped`
    ^\W*(?:[a-z]+\W{1,3}){0,5}(?:receipt|risiti|stakabadhi)\W*$|
    ^[^\d\n]*(?:[&\/]|\b(?:and|na)\b)\W*(?:[a-z]+ ){0,2}(?:receipt|risiti|stakabadhi) n[oa]\b|
    ^\W*(?:(?!paid)[a-z]+ ){1,2}(?:receipt|risiti|stakabadhi)[^\w\n]+(?:[a-z]{2,4}\W+)?\d{4}|
    ^\W*(?:total|amount|jumla) (?:paid|received|iliyolipwa)\b\D*\d{1,3}(?:,\d{3})
  `,
  'im',
);

/** Whether a paper that holds for a while, such as a cover, is the receipt of what it has cost, too. */
export function isOwnReceipt(text: string): boolean {
  return SAYS_RECEIPT.test(text);
}

/** "Payment instruction", "request for payment" */
export const ORDERS_PAYMENT = /\b(?:payment|transfer|malipo|standing)\b/i;

/** "DELIVERY NOTE & CASH RECEIPT 1027": the goods were paid as they were handed over. */
const RECEIPT_OF_MONEY = /\b(?:cash|official|payment) receipt\b/i;

const PAID_STATUS = /\b(?:status|hali)\W+(?:paid|imelipwa)\b|^\W*(?:paid|imelipwa)\W+(?:on\W+)?\d{1,2}[/.-]\d/im;

const BY_BANK = new RegExp(ALERT, 'i');

/** "TZS 250,000 imetolewa kwenye A/C … SVC CONTRACT T793DJN": what a bank has moved names its purpose, and no paper. */
function isToldByBank(text: string): boolean {
  const [start, title] = [text.search(BY_BANK), titleLineOf(text)];
  return start >= 0 && title !== undefined && start < text.indexOf(title) + title.length;
}

/** What a paper is: whatever it is called, it is a receipt once it says that it was paid. */
export function titleOf(read: string): PaperTitle | undefined {
  const text = withNothingPaid(read.replace(NO_RECEIPT, ' '));
  if (isToldByBank(text)) return 'receipt';
  const printed = printedTitleOf(text);
  // What was filled for a company's own order is sold.
  const isSold = (printed === 'goods' || (printed === 'offer' && saysNothingPaid(text))) && isFuelSold(text);
  const title = isWorkDone(text) || isSold ? 'bill' : printed;
  if (licenceLineOf(text)) return 'cover';
  if (isStatement(text) || isCredit(text)) return 'offer';
  if (ON_SCALES.test(text) && !hasFee(text)) return 'goods';
  if (title !== 'goods' && title !== 'offer' && isOnCredit(text)) return 'bill';
  if (title === 'cover' && isOwnReceipt(text)) return 'receipt';
  if (title === 'goods' && RECEIPT_OF_MONEY.test(titleLineOf(text) ?? '')) return 'receipt';
  if (title && PAID.test(text.replace(PAID_ONCE, ' '))) return 'receipt';
  // The bank's stamp on it: "PROCESSED 20 OCT 2026"
  if (title === 'offer' && ORDERS_PAYMENT.test(titleLineOf(text) ?? '') && showsPaid(text)) return 'receipt';
  const isAsked = (title === undefined || title === 'receipt' || title === 'bill') && ASKS.test(text);
  // "Pay before 04/01/2027", on a notice whose status is "paid"
  const isPaid = title === 'receipt' ? showsPaid(text, 'told') : title === undefined && PAID_STATUS.test(text);
  return isAsked && !isPaid ? 'bill' : title;
}

const IS_RECEIPT = /\b(?:receipt|risiti|stakabadhi|quittance)\b|\bre[cç]u\b/i;
/** Such a machine prints its receipt for each sale, also for one on credit. */
const OF_FISCAL_PRINTER = /\b(?:tin|vrn|efd|uin|z ?n(?:o|umber)|(?:legal|fiscal|tax) receipt)\b/i;

/** "ON ACCOUNT - HARBO", "Payment: customer account" */
const OF_ACCOUNT = /\b(?:on account|(?:customer|client|fleet|credit) (?:account|a\/c))\b/i;
const MAY_BE_OWED = /\b(?:acc(?:ount|\.)? bal(?:ance)?|credit|mkopo|deni)\b/i;

export const isOnAccount = (text: string) => OF_ACCOUNT.test(text);

/** A receipt that somebody writes once he has the money: of an authority, a border post, a car park. */
export function isReceiptAlone(text: string): boolean {
  const mayBeOwed = [OF_FISCAL_PRINTER, OF_ACCOUNT, MAY_BE_OWED].some((says) => says.test(text));
  return titleOf(text) === 'receipt' && IS_RECEIPT.test(titleLineOf(text) ?? '') && !mayBeOwed;
}

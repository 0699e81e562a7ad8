import { createWholeWordRegex } from './documentWords';
import { hasPaymentConfirmation } from './paymentState';
import { WEIGHBRIDGE_DOCUMENT } from './printedFigures';
import { validityDates } from './validityDates';

/**
 * Titles of documents by their meaning. `receipt`: proves a payment. `bill`: asks for one. `offer`: an offer or an
 * order, which only names a price. `cover`: an insurance. `goods`: comes with a delivery and may state its value.
 */
const TITLES = {
  goods: createWholeWordRegex(
    'delivery note, proof of delivery, delivery order, dispatch note, goods received note, grn, consignment note, waybill, way bill, bill of lading, packing list, interchange, gate pass, loading order, loading slip, manifest, cargo receipt, (?:transit|customs|export|import) declaration, hati ya (?:mizigo|makabidhiano)',
  ),
  offer: createWholeWordRegex(
    'quotation, (?:premium|price|insurance) quote, estimate, pro-?forma, pro forma, price list, (?:purchase|sales|transport|work|job|service|repair|supply|fuel|local|standing) order, job card, standing instructions?, order (?:confirmation|form|summary|acknowledge?ment), l\\.?p\\.?o, oda, requisition, credit note, payment request, application form, request for payment, payment instructions?, maagizo ya malipo, agreement, contract, mkataba, nukuu ya bei, makadirio, pleased to (?:quote|offer), (?:cash|till) count, kuhesabu (?:kasha|fedha|pesa|hela), maombi ya [a-z]+, ombi la [a-z]+, statement of account, account statement',
  ),
  cover: createWholeWordRegex('cover note, policy schedule, certificate of insurance, hati ya bima'),
  receipt: createWholeWordRegex(
    'receipt, re[cç]u, bordereau, risiti, stakabadhi, cash sale, voucher, vocha, (?<!ya )malipo, slip, ticket, tiketi, advice, confirmed, imethibitishwa, success\\w*, \\w+fanikiwa, deposit, withdrawal, transfer, transaction, muamala, ume[a-z]{3}[a-z]*',
  ),
  bill: createWholeWordRegex(
    'invoice, ankara, bill, debit note, facture, reminder, (?:renewal|premium|demand|final|payment) notice, demand note, credit sale, payment registration',
  ),
} as const;

export type PrintedDocumentType = keyof typeof TITLES;
const NAMES = Object.keys(TITLES).filter((name): name is PrintedDocumentType => name in TITLES);

const OF_SELLER = createWholeWordRegex('tin, vrn, efd, uin, pump, diesel, petrol, qty');
/** A sale on credit, as in "PAYMENT: CREDIT" or "CREDIT 3,284,400". Beside "Debit", it is a column instead. */
const BY_CREDIT =
  /^(?![\s\S]*\bdebit)[\s\S]*(?:\b(?:payment|paid|pay|sale|tender|malipo)(?:\W+(?:mode|method|type|by|via|kwa))?\W*(?:on )?(?:credit|mkopo)\W*(?:\n|$)|\n\W*(?:on )?credit(?: sale)?\W*(?:tzs|tshs?|usd)?\W*[1-9][\d,.]*\W*(?:\n|$)|\ncredit (?:a\/c|account)\W*[1-9]\d{0,2}(?:,\d{3})+)/i;
const ON_CREDIT = createWholeWordRegex(
  '(?:sold|sale|bought|taken|supplied|payment) on (?:credit|account), account sale, charged to (?:the |your )?(?:customer |client )?account, (?:malipo|mauzo|ameuziwa|amechukua|umechukua) kwa mkopo',
);

/** True for a shop's receipt about goods that aren't paid yet. */
function isOnCredit(text: string): boolean {
  return OF_SELLER.test(text) && (BY_CREDIT.test(text) || ON_CREDIT.test(text));
}

/** "Paid" as a condition, not as a fact: "until fully paid", "if not paid by". */
const PAID_ONCE = /\b(?:until|unless|if|once|when|upon|before|not|to be|must be|be)(?: [a-z]+){0,2} paid\b/gi;

/** Words that prove a payment, including "Cash 70,000" and "Change 7,500". */
const PAID =
  /\b(?<!un|not |be )paid\b|\bexecuted\b|\b(?:ime|ume|zime|kili)lipwa\b|\breceived with thanks\b|\b(?:cash|change|chenji)\s*:?\s*(?:[a-z]{1,3}\s?)?\d|\bcard\s*:?\s*(?:[a-z]{1,3}\s?)?\d{1,3}(?:,\d{3})|^\s*(?:cash|visa|m-?pesa)\s*$|\besp[eè]ces\b|^\W*(?:(?:official|cash|payment) )?(?:receipt|risiti|stakabadhi)\b/im;

/** Requests for money. They show that it hasn't been paid yet. */
const ASKS =
  /\b(?:please|kindly|tafadhali)\s+(?:pay|supply|transfer|debit|remit|settle|lipa)\b|\b(?:pay(?:able|ment)?\s+(?:by|before|within)|lipa\s+kabla|ndani\s+ya\s+siku\s+\d+|(?:valid|binding)\s+only\s+upon)\b|\b(?:pending|awaiting)\s+payment\b|\bunpaid\b|\bnot (?:yet )?paid\b(?! (?:by|before|within))|\b\w*jalipwa\b/i;

/** After a number or a slash, a line names another document: "TAX INVOICE 2291 / Job card 1807". */
const PARTS = /[/|;]|\d{2,}/;

function titleInLine(line: string): PrintedDocumentType | undefined {
  return line.split(PARTS).flatMap((part) => NAMES.find((name) => TITLES[name].test(part)) ?? [])[0];
}

/** A line that is only a title, such as "TAX INVOICE No. 22". */
const OWN_TITLE =
  /^\W*(?:(?:tax|sales|fiscal|cash|official|efd) )*(?:invoice|receipt|bill|ankara|risiti|stakabadhi|(?:cash|credit) sale)\b\W*(?:(?:no|na|number)\b.*)?$/i;
const HEAD_LINES = 8;

/** If the first title only names an order, such as "LPO No. 4471", the document's own title below it counts. */
export function findTitleLine(text: string): string | undefined {
  const lines = text.split('\n');
  const first = lines.findIndex((line) => titleInLine(line));
  const line = lines[first];
  const isOfOther = line !== undefined && /\d/.test(line) && ['offer', 'goods'].includes(titleInLine(line) ?? '');
  const own = isOfOther ? lines.slice(first + 1, HEAD_LINES).find((other) => OWN_TITLE.test(other)) : undefined;
  return (own ?? line)?.trim();
}

/** Titles further down belong to documents that this one refers to. */
export function readTitleDocumentType(text: string): PrintedDocumentType | undefined {
  return titleInLine(findTitleLine(text) ?? '');
}

/** Titles of job cards. A garage first writes the planned work on them, and later what it has cost. */
const OF_WORK = /\b(?:work|job|service|repair) (?:order|card)\b/i;
const WORK_DONE = createWholeWordRegex(
  '(?:work|job|repairs?|service|all)\\W+(?:is |was )?(?:finished|done|completed?), kazi ime(?:kamilika|malizika|isha|fanyika), (?:truck|vehicle|gari|lori)\\W+(?:is |was )?(?:released|collected|handed over|limechukuliwa|limetolewa), (?:charged? )?(?:on|to) account, received in good (?:order|condition)',
);

function isWorkDone(text: string): boolean {
  return OF_WORK.test(findTitleLine(text) ?? '') && WORK_DONE.test(text);
}

/** The title of a licence on a line of its own, such as "LESENI YA USAFIRISHAJI" (transport licence). */
const LICENCE = /^[^\d:]*\b(?:licen[cs]e|leseni|permit|kibali|certificate|cheti)\b[^\d:]*$/i;

/** A licence has an expiry date. "Fee paid" on it doesn't make it a receipt. */
function isLicence(text: string): boolean {
  const lines = text.split('\n');
  const at = lines.findIndex((line) => LICENCE.test(line));
  const title = at < 0 ? undefined : readTitleDocumentType(lines.slice(0, at).join('\n'));
  return at >= 0 && !title && validityDates(text).to.length > 0;
}

/** An amount of money on a weighbridge ticket. A truck within its weight limit pays nothing. */
const HAS_FEE =
  /\b(?:tzs|tshs?|zmw|usd|k)\W*[1-9]|\d,\d{3}\.00(?!\s*kg)|\d,\d{3}(?:\.\d\d)?\s*(?:\/=|\(?(?:tzs|tshs?|zmw|usd))/i;

/** The title of an account statement, which also lists old payments. */
const STATEMENT = /^\W*(?:[a-z]+ ){0,2}statement(?: of account)?\W*$/im;

const CARRIED_ON = createWholeWordRegex(
  'brought forward, balance (?:b\\/f|forward), opening balance, salio (?:la mwanzo|anzia|la awali)',
);
const DATED_ROW = /^\W*\d{1,2}[/.-]\d{1,2}\b.*\d,\d{3}/gm;
/** Fewer rows with a date may also be on a receipt. */
const ROWS_OF_ACCOUNT = 3;

export function isAccountStatement(text: string): boolean {
  return STATEMENT.test(text) || (CARRIED_ON.test(text) && (text.match(DATED_ROW) ?? []).length >= ROWS_OF_ACCOUNT);
}

/** Phrases such as "This is not a receipt", in English or Swahili. */
const NO_RECEIPT = /\b(?:not|si|sio|siyo)\b(?:\s+\S+){0,3}?\s+(?:receipt|risiti|stakabadhi)\b/gi;

/** Whatever its title, a document is a receipt if it says that it was paid. */
export function detectDocumentType(printed: string): PrintedDocumentType | undefined {
  const text = printed.replace(NO_RECEIPT, ' ');
  const title = isWorkDone(text) ? 'bill' : readTitleDocumentType(text);
  if (isLicence(text)) return 'cover';
  if (isAccountStatement(text)) return 'offer';
  if (WEIGHBRIDGE_DOCUMENT.test(text) && !HAS_FEE.test(text)) return 'goods';
  if (title !== 'goods' && title !== 'offer' && isOnCredit(text)) return 'bill';
  if (title && PAID.test(text.replace(PAID_ONCE, ' '))) return 'receipt';
  const isAsked = title !== 'goods' && title !== 'offer' && ASKS.test(text);
  return isAsked && !(title === 'receipt' && hasPaymentConfirmation(text, 'told')) ? 'bill' : title;
}

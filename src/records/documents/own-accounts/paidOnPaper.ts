import { wrapped } from '@/core/text/wrapped';
import type { FigureRole } from '@/records/documents/amounts/figureRoles';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { withNothingPaid } from '@/records/documents/payment-proof/paidNothing';
import { isReceiptAlone, printedTitleOf } from '@/records/documents/payment-proof/paperTitle';
import { paymentStateIn, showsPaid } from '@/records/documents/payment-proof/paymentState';
import { costKindIn } from '@/records/expenses/costKind';
import { hiddenNumbersIn } from './hiddenNumbers';

const WHOSE = String.raw`(?:(?:the|your|our|their|its|prepaid|dollar|usd|shilling|(?:client|customer|company)(?:'?s)?)\s+)`;
export const FUNDS = String.raw`(?:pre-?paid|prepayment|deposit|advance|(?:credit\s+)?balance|funds|float|salio|akiba|amana)`;
/** "We have drawn this on your float" */
const WHAT = String.raw`(?:\s+(?:this|it|these|them|all|the\s+(?:above|total|amount)))?`;
const ACCOUNT = `(?:a/c|account|akaunti)`;
/**
 * Behind its total, a shop prints what has paid it: "CUSTOMER ADVANCE A/C 820,000", "ACCOUNT (PREPAID): 820,000". What was
 * paid before is another sum.
 */
const TENDERED = wrapped`
  (?:
    (?:customer|client|company)(?:'?s)?\s+(?:pre-?paid|prepayment|deposit|advance|float)(?:\s+${ACCOUNT})?|
    ${ACCOUNT}\W+pre-?paid|pre-?paid\W+${ACCOUNT}
  )(?=\W+(?:tzs|tshs?)?\W*\d{1,3}(?:,\d{3})+)
`;
/** "FLEET ACCOUNT 767,500, ACC BALANCE 16,832,500": what is left on an account has paid it; without that, it may be owed there. */
const FROM_ACCOUNT = wrapped`
  (?:fleet|customer|client|company)(?:'?s)?\s+${ACCOUNT}(?=
    \W+(?:tzs|tshs?)?\W*\d[\d,]*(?:[.\s]\d\d)?\s+(?:(?:${ACCOUNT}|acc|available|remaining|new)\s+)+bal(?:ance)?\W*
    (?:tzs|tshs?)?\W*[1-9]
  )
`;
/** On a pad: "Cash / Cheque No. ___" */
const HOW_ON_PAD = String.raw`(?:cash|taslimu)\s*/\s*(?:cheque|hundi)\s+n[oa]\b\.?`;
const THEIRS = String.raw`(?:[yl]enu|[yl]ao|[yl]ako|[yl]ake|[yl]a\s+(?!simu|m-?pesa|airtel|halo|mixx|tigo)[a-z]+)(?!\s+la\s+m-?pesa)`;

/**
 * What a supplier holds for the company, as the source of a payment: "Deducted from your deposit with us", "PAID BY PREPAID
 * A/C". What is charged to an account is owed, "paid by deposit" may be one at a bank, and "deposit 500,000" was paid before.
 */
const FROM_FUNDS = new RegExp(
  String.raw`\b(?:${[
    String.raw`(?:deduct(?:ed)?|charged?|taken?|debit(?:ed)?|draw[ns]?|settled?|paid|payment|recover(?:ed)?|set\s+off)\W+(?:from|to|against|off|out\s+of)\s+${WHOSE}*${FUNDS}`,
    String.raw`(?:from|against|off|out\s+of)\W+${WHOSE}+${FUNDS}`,
    String.raw`(?:draw[ns]?|deducted|debited|taken|charged|booked|covered|cleared|met)${WHAT}\W+(?:(?:up)?on|by|through|via|under)\W+your\s+${WHOSE}*${FUNDS}`,
    wrapped`
      (?:paid|payment|pay|settle(?:d|ment)|sale|tender|mode|method|type|malipo)\W+
      (?:(?:mode|method|type|by|via|through|with|using|kwa|ni)\W+)*
      (?:${WHOSE}+${FUNDS}|(?:${ACCOUNT}\W+)?pre-?paid|(?:deposit|advance|salio)\s+${ACCOUNT})
    `,
    String.raw`${WHOSE}+${FUNDS}\s+(?:with\s+us\s+)?(?:has\s+been|was|is)\s+(?:debited|charged|reduced|used)`,
    String.raw`${HOW_ON_PAD}\W+(?:${WHOSE}+)?${FUNDS}`,
    TENDERED,
    // "Account HARBO / QIM FLEET (prepaid)"
    String.raw`${ACCOUNT}\W+(?:(?!not|no|is|if|or)[a-z]+\W+){1,5}\(pre-?paid\)?`,
    FROM_ACCOUNT,
    // "[ ] Cash [X] Client deposit account"
    String.raw`x[\]l|)]?\s+${WHOSE}+${FUNDS}`,
    String.raw`(?:kwenye|kutoka|katika|toka|kwa)\s+${FUNDS}\s+${THEIRS}`,
    // "Compte client (à déduire du dépôt)"
    String.raw`d[eé]dui(?:re|te?)\s+(?:du|de|sur)\s+(?:l[ea]|votre|son)?\s*(?:d[eé]p[oô]t|avance|solde|provision)`,
    String.raw`${FUNDS}\s+${THEIRS}\s+(?:i|li)me(?:katwa|punguzwa|pungua|tumika)`,
  ].join('|')})(?!\w)(?:\W+(?:tzs|tshs?)?\W*(\d{1,3}(?:,\d{3})+))?`,
  'gi',
);

const NAMES_FUNDS = new RegExp(String.raw`\b${FUNDS}\b`, 'i');
const OF_TILL = /\b(?:petty|cash|till)\b/i;

/** "HARBO deposit", where it stands what has paid a line; "driver advance" is what he has got himself. */
export const isOfFunds = (payer: string) =>
  NAMES_FUNDS.test(payer) && !OF_TILL.test(payer) && costKindIn(payer) === null;

/** "Your prepayment", whatever heads it */
export const OWN_FUNDS = new RegExp(String.raw`^\W*(?:${WHOSE}+${FUNDS}|${FUNDS}\s+${THEIRS})\W*$`, 'i');

/** "Late returns are charged to your deposit", "interest is charged on your balance", "haijakatwa kwenye salio lenu" */
const NOT_SO =
  /\b(?:not|never|no|if|unless|may|can|late|interest|riba|any|refund\w*|bila|kama|ikiwa|ha[iy]\w*ja\w+|bado)\b[^.;:]{0,60}$/i;

const BY_TRANSFER =
  /\b(?:paid|settled|payment (?:mode|method)|(?:mode|method) of payment)\W+(?:(?:by|via|through|kwa)\W+)?(?:[a-z]+ )?(?:transfer|deposit)\b(?! to\b)/gi;

/** "Njia CRDB WAKALA" */
const BY_CHANNEL = /^\W*(?:(?:payment )?channel|njia(?: ya malipo)?)\b.*$/gim;

/** "Settlement: client deposit account", "Paid by bank transfer": how a receipt was paid makes no transfer of it. */
export const withoutWayPaid = (paper: string) =>
  [FROM_FUNDS, BY_TRANSFER, BY_CHANNEL].reduce((left, way) => left.replace(way, ' ; '), paper);

/** What a supplier says of the money that he holds for the company has paid his receipt, unless it was another sum. */
export function paidOnPaper(paper: string, total: number): Pick<ExpenseFileRow, 'isFromDeposit'> {
  const text = paper.replace(/\s+/g, ' ');
  const isPaid = [...text.matchAll(FROM_FUNDS)].some(
    ({ index, 1: sum }) =>
      !NOT_SO.test(text.slice(0, index)) && (!sum || Number(sum.replaceAll(',', '')) === Math.round(total)),
  );
  return isPaid ? { isFromDeposit: true } : {};
}

const PAYING_ACCOUNT = wrapped`
  funded\s+(?:from|by)|(?:from|paying|source|debit(?:ed)?|charged)\s+(?:account|a\/c|wallet)|
  (?:account|a\/c|wallet)\s+(?:debited|charged)|akaunti\s+(?:iliyo(?:tozwa|katwa|lipa)|inayolipa)
`;
const CAME_FROM = String.raw`(?:(?:(?:i|zi|ya)me)?toka|kutoka|from|chanzo|source|paid\s+(?:from|by|out\s+of)|(?:i|zi|ya)melipwa\s+(?:na|kutoka))`;
/** "Debit account 06619236980", "Paid from 01891625371", "Kutoka: Petty cash Dar"; a load may come "from Dar", too. */
const SOURCE = new RegExp(
  wrapped`
    ^\W*(?:
      (?:${PAYING_ACCOUNT})\b\W*(\w.*)|
      ${CAME_FROM}\b\W*
      ((?=(?!(?:0|255)[67]\d{8}\b)\d{8}|.*\b(?:cash(?! (?:sale|bill|memo|receipt))|petty|float|till)\b)\w.*)
    )$
  `,
  'im',
);
/** "CARD **** 1411 FUEL FLOAT": the company's, where it has paid the company's cost */
const OF_CARD = /^\W*(?:[a-z]+ )?card\b\W*(?:no\b\W*)?[*•x][*•x\s-]*\d{4}\b.*$/im;
/** "Paid from A/C ending 6980", "kutoka ****6980", on a paper that was paid; "credited" tells where money went. */
const TELLS_PAYER =
  /^(?!.*\b(?:to|into|kwenda|credited|received)\b).*\b(?:card|kadi|visa|master ?card|paid|transfer|debit(?:ed)?|from|kutoka|\w*lipwa)\b/i;
const hiddenPayerOn = (paper: string) =>
  paper.split('\n').find((line) => TELLS_PAYER.test(line) && hiddenNumbersIn(line).length > 0);
/** Whoever writes one has paid it out of a till. */
const VOUCHER = /\bpetty\s+cash(?=\s+(?:payment\s+)?voucher\b)/i;

/** "Approved by J. Mushi", "Authorised dealer": said of people and shops, and of no payment */
const OF_OTHERS =
  /\b(?:approved|authori[sz]ed|confirmed|processed|posted|sent)[ \t]+(?!(?:to|on|at|successfully)\b)[a-z]{2,}/gi;

const CASH = String.raw`(?:cash|(?:fedha\s+)?taslimu|esp[eè]ces)`;
const WAY = wrapped`
  (?:
    ${CASH}|(?:(?:bank|debit|credit|visa|fuel|fleet)\s+)?card|kadi|visa|(?:bank\s+)?transfer|
    (?:mobile|e)[\s-]*money|m-?pesa|cheque|hundi
  )
`;
/** "TZS 20,000", and right below it "Fedha taslimu": a ticket has no word for its total. */
const BELOW_TOTAL = String.raw`(?<=^\W*(?:total|jumla)\b[\s\S]*\n|\d,\d{3}(?:\.\d\d)?(?:\s?/[=-])?[^\S\n]*\n)`;
const LABEL_OF_WAY = wrapped`
  (?:
    (?:njia|aina|namna)(?:\s+ya\s+malipo)?|malipo|payment(?:\s+(?:mode|method|type))?|
    (?:mode|method)(?:\s+of\s+payment)?|tender|(?:mode\s+de\s+)?(?:paiement|r[eè]glement)
  )
`;
/** "Malipo: taslimu Mkusanyaji: POS 14": a field ends with its line, or where another begins that is no other way to pay. */
const END_OF_FIELD = String.raw`(?:\W*$|\s+(?!${WAY}|credit|mkopo|bank|benki)[a-z]+(?:\s[a-z]+)?\s?:)`;
/** "FEDHA TASLIMU 1,200,000.00": what was handed over may stand beside it. */
const HANDED = String.raw`(?:\W+(?:(?:tzs|tshs?)\W*)?[1-9]\d{0,2}(?:,\d{3})+(?:\.\d\d)?)?`;
/**
 * "Malipo: TASLIMU", "PAYMENT MODE" above "CARD": the field says it alone, where "Cash / Mkopo" on a pad leaves it open. A
 * till prints it without a label below the total.
 */
const WAY_OF_PAYMENT = new RegExp(
  String.raw`^\W*${LABEL_OF_WAY}\W+(?:(?:kwa|by|in|en)\s+)?${WAY}${END_OF_FIELD}|${BELOW_TOTAL}\W*${WAY}${HANDED}\W*$`,
  'im',
);

/** "CASH SALE", "Paid by bank transfer", "Received from Harbo Logistics", "Kiasi kilicholipwa" */
const SAYS_RECEIVED = new RegExp(
  String.raw`\b(?:${[
    String.raw`(?:cash|official|payment|premium|exchequer)\s+receipt`,
    // "CASH SALE | TAX INVOICE" heads a pad for both.
    String.raw`cash\s+sale(?!\W*(?:tax\s+)?invoice)`,
    String.raw`received\s+(?:with\s+thanks|from)|total\s+received`,
    String.raw`paid\s+(?:(?:in|by)\b\W+)?(?:cash|card|cheque|(?:bank\s+)?transfer|m-?pesa)`,
    String.raw`(?:paid\s+amount|amount\s+paid)\D{0,12}[1-9][\d,.]*`,
    // "PAYÉ EN USD 20,00"
    String.raw`(?<!\b(?:be|to|if|when)\s+)(?:paid|pay[eé]e?|lipwa)\s+(?:in|en|kwa)\s+(?:usd|\$|dol[a-z]+|tzs|tshs?|zmw|k(?:wacha)?|fc|cdf)\s*\d+`,
    '(?:ki|i|zi|ya)li(?:cho|yo|zo)(?:lipwa|pokelewa)|(?:i|zi|ya)me(?:sha)?(?:lipwa|pokelewa)|(?:a|u|wa)me(?:sha)?lipa',
    String.raw`(?:total|montant|somme)\s+(?:pay(?:e|(?=é))|re[cç]u|per[cç]u)`,
  ].join('|')})\b`,
  'i',
);
/** Below the total of a shop: "CASH 300,000, CHANGE 1,700", "IMELIPWA 165,000" */
const OF_PAYER: readonly (FigureRole | undefined)[] = ['handed', 'moved'];
/** "Paid 275,000, balance 0.00" */
const NOTHING_LEFT =
  /\b(?:paid|received|lipwa|lipa)\W*(?:[a-z]{2,4}\W*)?[1-9][\s\S]*\b(?:balance|baki|due|outstanding|deni)\W*(?:[a-z]{2,4}\W*)?(?:0(?:[.,]0+)?(?![\d.,]*\d)|nil\b)/i;
/** "Balance due 210,000": not all of it was. */
const STILL_DUE = /\b(?:balance|baki|due|outstanding|deni)\b\D{0,12}[1-9][\d,]*(?:,\d{3}|\.\d\d)/i;

/** "FEE DUE TZS 187,500, PAID TZS 187,500": what was to be paid was, unless something is left below it. */
const PAID_AS_DUE = wrapped`
  \b(?:due|payable|pay|total|jumla|kiasi|amount|fee|ada|faini|deni)\b\D{0,12}([1-9]\d{0,2}(?:,\d{3})+)(?:\.00)?(?!,?\d)[\s\S]*?
  \b(?:(?:amount|total|fee|kiasi)\W+)?(?:paid|received|(?:i|ya|ki|zi)(?:li|me)(?:cho|yo)?(?:lipwa|pokelewa))\b
  \W*(?:[a-z]{2,4}\W*)?\1(?!,?\d)
`;

function isAllPaid(paper: string): boolean {
  const [upToPaid] = new RegExp(PAID_AS_DUE, 'i').exec(paper) ?? [];
  return upToPaid !== undefined && !STILL_DUE.test(paper.slice(paper.indexOf(upToPaid) + upToPaid.length));
}

/** "KUWEKA PESA … Muamala CI261229.1027": a wallet or a bank's agent numbers what he has carried out. */
const BY_AGENT =
  /\b(?:wakala|bank agent|agent (?:no|name|code|id|number)|(?:kuweka|kutoa|kutuma) (?:pesa|fedha)|cash[- ]?(?:in|out)|m-?pesa|airtel money|halo ?pesa|mixx|tigo ?pesa|t-?pesa)\b/i;
const CARRIED_OUT_AS =
  /\b(?:muamala|kumbukumbu(?: namba)?|(?:transaction|trans|txn|trx)(?: ?(?:id|no|number|ref(?:erence)?))?|tid|receipt no)\b\W*(?:(?:na|no|namba|id)\b\W*)?(?=[\w.]*\d)[A-Z\d][A-Z\d.]{7,}/i;

/** "KUTOA FEDHA … Ada ya kutoa TZS 6,500": what he has taken a fee for is done, also where a photo has lost its number. */
const TAKEN_FOR_IT =
  /\b(?:ada|makato|fee|charges?)(?: (?:ya|for) \w+)?\W*(?:(?:tzs|tshs?)\W*)?[1-9]\d{0,2}(?:,?\d{3})/i;

const isAgentsSlip = (paper: string) =>
  BY_AGENT.test(paper) && (CARRIED_OUT_AS.test(paper) || TAKEN_FOR_IT.test(paper)) && !paymentStateIn(paper);

/** A stamp may have lost the first letter of "IMELIPWA". */
const IS_PAID = String.raw`(?:(?:fully|all)\s+)?(?:paid|pay[eé]e?|r[eé]gl[eé]e?|acquitt[eé]e?|(?:[iyz][ai]?|\W|\b)me(?:sha)?lipwa)(?:\s+(?:in\s+full|yote|zote))?`;
/** "PAID", "VAT inclusive - PAID - CASH", "Paid in full, cash": by itself, and no label of a figure */
const STAMPED_PAID = new RegExp(
  String.raw`(?:^|[-–|·.;,*]\s)\W?${IS_PAID}(?:\W{1,3}(?:(?:in|by|kwa|en|na)\s+)?${WAY})?\s*(?:[-–|·.;,*!]\s.*|[.*!)\]|]*)$`,
  'im',
);
/** In the head of a table, or above its own figure */
const OF_FIGURES =
  /^\W*(?:(?:total|jumla|amount|kiasi|balance|baki|salio|due|deni|outstanding)\W*|(?:(?:tzs|tshs?|usd)\W*)?\d{1,3}(?:[, ]\d{3})+.*)$/i;

/** A column that says it of each line says nothing of the whole. */
const MOST_STAMPS = 2;
const NOT_ALL = /\b(?:unpaid|not (?:yet )?paid|part(?:ly|ial(?:ly)?)|pending|ha[iyz]\w*jalipwa|impay[eé]e?)\b/i;

function isStampedPaid(paper: string): boolean {
  const lines = paper.split('\n').filter((line) => line.trim());
  const stamps = lines.filter((line, at) => STAMPED_PAID.test(line) && !OF_FIGURES.test(lines[at + 1] ?? ''));
  return stamps.length > 0 && stamps.length <= MOST_STAMPS && !NOT_ALL.test(paper);
}

/** "OFFICIAL RECEIPT 0938", beside its bill or below it */
const RECEIPT_OF_BILL = /^\W*(?:official|cash|payment)\s+receipt\b\W*(?:n[oa]\b\W*)?[\w/-]*\d\W*$/im;

/** "CASH 413,000", "M-PESA 180,000" */
const HANDED_OVER = new RegExp(
  String.raw`^\W*${WAY}\W+(?:(?:tzs|tshs?)\W*)?([1-9]\d{0,2}(?:,\d{3})+)(?:\.\d\d)?\W*$`,
  'gim',
);

/** What was handed over is just what the bill comes to. */
function isTendered(paper: string): boolean {
  const totals = figuresIn(paper).flatMap(({ role, amount }) => (role === 'total' ? amount : []));
  return [...paper.matchAll(HANDED_OVER)].some(([, sum = '']) => totals.includes(Number(sum.replaceAll(',', ''))));
}

/** "TOTAL 120,000, CASH 150,000, CHANGE 30,000": whoever gave more than it costs has got the rest back. */
function isChangeGiven(paper: string): boolean {
  const figures = figuresIn(paper);
  const printed = new Set(
    (paper.match(/\d{1,3}(?:,\d{3})+/g) ?? []).map((figure) => Number(figure.replaceAll(',', ''))),
  );
  const paid = figures.flatMap(({ role, amount }) => (role === undefined || role === 'total' ? amount : []));
  return figures.some(({ role, amount }) => role === 'handed' && paid.some((each) => printed.has(amount - each)));
}

/** What a bill calls paid may be a part, or an earlier one: only its stamp counts. */
function provesPayment(paper: string): boolean {
  const isSettled =
    isStampedPaid(paper) || isReceiptAlone(paper) || [NOTHING_LEFT, RECEIPT_OF_BILL].some((says) => says.test(paper));
  if ((isSettled && !STILL_DUE.test(paper)) || isAllPaid(paper) || isTendered(paper)) return true;
  const isBill = printedTitleOf(paper) === 'bill';
  const saysHow = SAYS_RECEIVED.test(paper) || WAY_OF_PAYMENT.test(paper) || isAgentsSlip(paper);
  const isReceived = saysHow || figuresIn(paper).some(({ role }) => OF_PAYER.includes(role));
  if (!isBill && isReceived && !STILL_DUE.test(paper)) return true;
  return showsPaid(paper.replace(OF_OTHERS, ' '), isBill ? 'stated' : 'told');
}

/** "CASH 330,000", "Paid in cash", "Imelipwa taslimu", "MODE CASH", "Cash [X]": out of somebody's hand, whoever had it from which till */
const IN_CASH = new RegExp(
  wrapped`
    ^\W*${CASH}\W*(?:(?:tzs|tshs?|usd|zmw)\W*)?[1-9]|\bcash\s*[[(]\s*x\s*[\])]|
    \b(?:paid|in full|mode|payment|malipo|\w*lipw?a|paiement|r[eè]glement|pay[eé]e?)\W+(?:(?:in|by|kwa|ya|en)\W+)?${CASH}(?:${END_OF_FIELD}|\W*[.;]\s)|
    ${BELOW_TOTAL}\W*${CASH}\W*$
  `,
  'im',
);

/** "Selcom Business, payout wallet, payout details": whose screen it is has paid. A shop that Selcom collects for prints its name, too. */
const PAID_OUT = /\b(selcom)\b[\s\S]*\bpay-?out\b/i;

/** "Amelipa 000, bado 000", "Balance ,000": a part was paid, though nobody can read how much. */
const PART_UNREAD =
  /\b(?:balance|baki|bado|due|outstanding|deni|rest)\b\W*(?:(?:tzs|tshs?)\W*)?(?:\d{0,2}[^\s\w,.]\d{0,2},|0?,|(?<![\d,.]))000\b/i;

export const isPartUnread = (paper: string) => PART_UNREAD.test(paper);

type Payment = Pick<ExpenseFileRow, 'isPaid' | 'mayBePaid' | 'paidFrom'>;

/** What a receipt, a voucher or the screen of a bank says of the money that has paid a cost. */
export function paymentOnPaper(printed: string): Payment {
  const paper = withNothingPaid(printed.replaceAll('\f', '\n'));
  if (isPartUnread(paper)) return { mayBePaid: true };
  const [, account, till] = SOURCE.exec(paper) ?? [];
  // "06619236980 (TZS Current)"
  const [number] = /\b\d{8,}\b/.exec(account ?? '') ?? [];
  const paidFrom = (
    number ??
    account ??
    till ??
    OF_CARD.exec(paper)?.[0] ??
    VOUCHER.exec(paper)?.[0] ??
    PAID_OUT.exec(paper)?.[1]
  )?.trim();
  if (paidFrom) return { paidFrom, isPaid: true };
  if (isChangeGiven(paper) && !STILL_DUE.test(paper)) return { paidFrom: 'cash', isPaid: true };
  if (!provesPayment(paper)) return {};
  const source = IN_CASH.test(paper) ? 'cash' : hiddenPayerOn(paper)?.trim();
  return { ...(source && { paidFrom: source }), isPaid: true };
}

import { parseGroupedMoney } from '@/core/money/groupedMoney';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { extractInvoiceRefsFromText } from '@/records/invoices/invoiceReferences';

import { literally } from '../language/phrases';
import { parseAmountFromText, wantsSlipTotalAmount } from './amounts';
import { MONTHS } from './readReplyDate';
import { platesIn } from './readReplyPlate';
import { NUMBER, readSpokenAmount, SPOKEN_AMOUNT, UNIT } from './spokenAmount';

export const CURRENCY = 'tzs|tsh|usd|shilingi|dola|dollars?';
const AMOUNT = String.raw`(?:${SPOKEN_AMOUNT}|(?:${NUMBER})(?!\w))`;
/** Whatever such a word stands with is money, also where it looks like a reference or a plate. */
const MONEY = new RegExp(
  String.raw`\b(?:kiasi|amount|${CURRENCY})(?:\s+(?:ni|cha|iwe|${CURRENCY}))?\s*[:=-]?\s*${AMOUNT}(?:\s*(?:${CURRENCY})\b)?` +
    String.raw`|(?<![\w-])(?:${SPOKEN_AMOUNT}|(?:${NUMBER})\s*(?:(?:${CURRENCY})\b|/=))`,
  'i',
);
/** "Sio 600000 ni 500000", "kutoka 600000 kwenda 500000" */
const NO_MORE = new RegExp(
  String.raw`\b(?:sio|siyo|si|not|badala ya|instead of)\s+(?:(?:kiasi|${CURRENCY})\s+)?${AMOUNT}` +
    String.raw`|\b(?:kutoka|from)\s+${AMOUNT}(?=\s+(?:kwenda|hadi|mpaka|to)\s+${AMOUNT})`,
  'gi',
);
const AROUND_MONEY = new RegExp(
  String.raw`^(?:kiasi|amount|${CURRENCY}|ni|cha|iwe|[\s:=-])+|\s*(?:${CURRENCY}|/=)$`,
  'gi',
);
const NAMES_CURRENCY = new RegExp(CURRENCY, 'i');

/** "Iwe TZS 500,000" */
const ONLY_MONEY = new RegExp(
  String.raw`^(?:(?:kiasi|amount|iwe|ni|kuwa|hadi|mpaka|to)\s+)*(?:(?:${CURRENCY}|\$)\s*)?${AMOUNT}(?:\s*(?:${CURRENCY}|\$|/=))?(?:\s+(?:tu|tafadhali|please))?[.!]*$`,
  'i',
);

export function isOnlyAmount(words: string): boolean {
  return ONLY_MONEY.test(words.trim());
}

/** Numbers that count or name something else. */
const NO_AMOUNTS: readonly RegExp[] = [
  /\b[\da-f]{8}-[\da-f]{4}-[\da-f-]{22}\b/gi,
  /\b20\d\d-\d\d-\d\d\b|\b\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d\b/g,
  new RegExp(String.raw`\b\d{1,2}\s+(?:${MONTHS})\b(?:\s+20\d\d\b)?|\b(?:${MONTHS})\s+(?:20\d\d|\d{1,2})\b`, 'gi'),
  /\b(?:tarehe|date)\s+(?:(?:ni|iwe)\s+)?\d{1,2}\b/gi,
  /(?:\+|\b)255[\s-]?\d{3}[\s-]?\d{3}[\s-]?\d{3}\b|\b0\d{3}[\s-]?\d{3}[\s-]?\d{3}\b|\b0\d{7,}\b|\b\d{13,}\b/g,
  /\b(?:mwezi|month|mwaka|year|route|safari|mstari|line|namba|number|no\.?|invoice|ankara|akaunti|account)\s*[:#]?\s*\d{1,8}\b(?![,.]\d{3})/gi,
  /\b(?:ref|reference|rejea|risiti|receipt|stakabadhi)\b\s*(?:namba|number|no\.?)?\s*[:#]?\s*[\w-]*\d[\w-]*/gi,
];

/** References have no blanks here: "INV-7 500000" is one and an amount. */
function withoutReferences(text: string): string {
  return extractInvoiceRefsFromText(text)
    .filter((reference) => /^\S*[a-z-]\S*$/i.test(reference))
    .sort((a, b) => b.length - a.length)
    .reduce((left, reference) => left.replace(new RegExp(literally(reference), 'gi'), ' ; '), text);
}

function withoutOtherNumbers(words: string): string {
  const cleared = NO_AMOUNTS.reduce((left, numbers) => left.replace(numbers, ' ; '), words);
  return withoutReferences(platesIn(cleared).reduce((left, plate) => left.replace(plate, ' ; '), cleared));
}

/** The amount of a reply, in whole shillings or dollars. Other numbers in it are none. */
export function readReplyAmount(reply: string): number | null {
  const words = reply.replace(NO_MORE, ' ; ');
  const money = MONEY.exec(words)?.[0] ?? '';
  const figure = money.replace(AROUND_MONEY, '').replace(/(\d) (?=\d{3})/g, '$1');
  // "50 USD" is an amount, a bare "50" rather a slip of the finger.
  const named =
    readSpokenAmount(figure) ??
    parseAmountFromText(figure) ??
    (NAMES_CURRENCY.test(money) ? parseGroupedMoney(figure) : null);
  if (named !== null) return named;

  const rest = withoutOtherNumbers(words);
  if (wantsSlipTotalAmount(rest) && !/\d{4,}/.test(rest.replaceAll(',', ''))) return null;
  const figures = figuresIn(rest);
  return (figures.find(({ isDoubtful }) => !isDoubtful) ?? figures[0])?.amount ?? null;
}

const EACH_AMOUNT = new RegExp(String.raw`(?<![\w-])${AMOUNT}(?!-)`, 'gi');
const YEAR = /^20[2-3]\d$/;
const COUNTS_OTHERS = /\b(?:cheque|check|chaki|lita|litres?|liters?)\s*$/i;

/** "Cheque 445566 500000", "insurance 2027 500000": the first number is an amount only where there is no other. */
function figuresIn(words: string): readonly { readonly amount: number; readonly isDoubtful: boolean }[] {
  return [...words.matchAll(EACH_AMOUNT)].flatMap(({ 0: text, index }) => {
    const amount = readSpokenAmount(text) ?? parseAmountFromText(text.replaceAll(' ', ''));
    const isDoubtful = YEAR.test(text) || COUNTS_OTHERS.test(words.slice(0, index));
    return amount === null ? [] : { amount, isDoubtful };
  });
}

const beside = (currency: string) =>
  new RegExp(String.raw`(?<!\w)(?:${currency})\s*:?\s*\d|\d\s*(?:(?:${UNIT})\s*)?(?:${currency})(?!\w)`, 'i');
const IN_DOLLARS = beside('usd|dola|dollars?|\\$');
const IN_SHILLINGS = beside('tzs|tsh|shilingi');

/** In which currency the money itself is named: "benk CRDB USD kiasi 500000" says nothing of it. */
export function amountCurrencyIn(reply: string): 'USD' | 'TZS' | undefined {
  if (IN_DOLLARS.test(reply)) return 'USD';
  return IN_SHILLINGS.test(reply) ? 'TZS' : undefined;
}

const SMALLEST = 1000;
const ONE_AMOUNT = 'kila rekodi ina kiasi kimoja, kwa TZS';

/** Whatever else in a reply looks like money. */
function otherAmounts(reply: string, taken: number): readonly number[] {
  const figures = figuresIn(withoutOtherNumbers(reply.replace(NO_MORE, ' ; ')));
  const others = figures.filter(({ amount, isDoubtful }) => !isDoubtful && amount !== taken && amount >= SMALLEST);
  return [...new Set(others.map(({ amount }) => amount))];
}

export interface ReadShillings {
  readonly amount?: number;
  /** Other amounts of the reply: the answer says that they aren't in the draft, and why. */
  readonly untaken?: string;
}

/** For a draft that is booked in shillings alone: of dollars, not even an earlier amount stays in their place. */
export function readShillings(reply: string): ReadShillings {
  const amount = readReplyAmount(reply);
  if (amount === null) return {};
  if (amountCurrencyIn(reply) === 'USD')
    return { amount: undefined, untaken: `${formatMoneyWhole(amount, 'USD')}: ${ONE_AMOUNT}` };
  const others = otherAmounts(reply, amount).map((other) => formatMoneyWhole(other));
  return { amount, ...(others.length > 0 && { untaken: `${others.join(', ')}: ${ONE_AMOUNT}` }) };
}

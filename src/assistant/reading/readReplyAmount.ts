import { parseGroupedMoney } from '@/core/money/groupedMoney';
import { extractInvoiceRefsFromText } from '@/records/invoices/invoiceReferences';

import { literally } from '../language/phrases';
import { parseAmountFromText, wantsSlipTotalAmount } from './amounts';
import { MONTHS } from './readReplyDate';
import { platesIn } from './readReplyPlate';
import { NUMBER, readSpokenAmount, SPOKEN_AMOUNT } from './spokenAmount';

export const CURRENCY = 'tzs|tsh|usd|shilingi';
const AMOUNT = String.raw`(?:${SPOKEN_AMOUNT}|(?:${NUMBER})(?!\w))`;
/** Whatever such a word stands with is money, also where it looks like a reference or a plate. */
const MONEY = new RegExp(
  String.raw`\b(?:kiasi|amount|${CURRENCY})(?:\s+(?:ni|cha|iwe|${CURRENCY}))?\s*[:=-]?\s*${AMOUNT}` +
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

/** Numbers that count or name something else. */
const NO_AMOUNTS: readonly RegExp[] = [
  /\b[\da-f]{8}-[\da-f]{4}-[\da-f-]{22}\b/gi,
  /\b20\d\d-\d\d-\d\d\b|\b\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d\b/g,
  new RegExp(String.raw`\b\d{1,2}\s+(?:${MONTHS})\b(?:\s+20\d\d\b)?|\b(?:${MONTHS})\s+(?:20\d\d|\d{1,2})\b`, 'gi'),
  /\b(?:tarehe|date)\s+(?:(?:ni|iwe)\s+)?\d{1,2}\b/gi,
  /(?:\+|\b)255[\s-]?\d{3}[\s-]?\d{3}[\s-]?\d{3}\b|\b0\d{3}[\s-]?\d{3}[\s-]?\d{3}\b|\b0\d{7,}\b|\b\d{13,}\b/g,
  /\b(?:mwezi|month|mwaka|year|route|safari|mstari|line|namba|number|no\.?|invoice|ankara|akaunti|account)\s*[:#]?\s*\d{1,8}\b(?![,.]\d{3})/gi,
];

/** References have no blanks here: "INV-7 500000" is one and an amount. */
function withoutReferences(text: string): string {
  return extractInvoiceRefsFromText(text)
    .filter((reference) => /^\S*[a-z-]\S*$/i.test(reference))
    .sort((a, b) => b.length - a.length)
    .reduce((left, reference) => left.replace(new RegExp(literally(reference), 'gi'), ' ; '), text);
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

  const cleared = NO_AMOUNTS.reduce((left, numbers) => left.replace(numbers, ' ; '), words);
  const rest = withoutReferences(platesIn(cleared).reduce((left, plate) => left.replace(plate, ' ; '), cleared));
  if (wantsSlipTotalAmount(rest) && !/\d{4,}/.test(rest.replaceAll(',', ''))) return null;
  for (const [number] of rest.matchAll(new RegExp(String.raw`(?<![\w-])(?:${NUMBER})(?![\w-])`, 'g'))) {
    const amount = parseAmountFromText(number.replaceAll(' ', ''));
    if (amount !== null) return amount;
  }
  return null;
}

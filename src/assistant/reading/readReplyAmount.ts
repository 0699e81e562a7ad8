import { parseGroupedMoney } from '@/core/money/groupedMoney';
import { extractInvoiceRefsFromText } from '@/records/invoices/invoiceReferences';

import { literally } from '../language/phrases';
import { parseAmountFromText, wantsSlipTotalAmount } from './amounts';
import { platesIn } from './readReplyPlate';

export const NUMBER = String.raw`\d{1,3}(?: \d{3})+(?!\d)|\d[\d,.]*`;
export const UNIT = 'milioni|million|m|laki|lak';
export const CURRENCY = 'tzs|tsh|usd|shilingi';
/** Whatever such a word stands with is money, also where it looks like a reference or a plate. */
const MONEY = new RegExp(
  String.raw`\b(?:kiasi|amount|${CURRENCY})(?:\s+(?:ni|cha|iwe|${CURRENCY}))?\s*[:=-]?\s*(?:${NUMBER})(?:\s*(?:${UNIT})\b)?` +
    String.raw`|(?<![\w-])(?:${NUMBER})\s*(?:(?:${UNIT}|${CURRENCY})\b|/=)|\b(?:milioni|million)\s*(?:${NUMBER})`,
  'i',
);
const AROUND_MONEY = new RegExp(
  String.raw`^(?:kiasi|amount|${CURRENCY}|ni|cha|iwe|[\s:=-])+|\s*(?:${CURRENCY}|/=)$`,
  'gi',
);
const NAMES_CURRENCY = new RegExp(CURRENCY, 'i');

const MONTHS =
  'jan(?:uary|uari)?|feb(?:ruary|ruari)?|mar(?:ch)?|machi|apr(?:il|ili)?|may|mei|june?|juni|july?|julai|aug(?:ust)?|agosti|' +
  'sep(?:t|tember|temba)?|oct(?:ober)?|okt(?:oba)?|nov(?:ember|emba)?|dec(?:ember)?|des(?:emba)?';
/** Numbers that count or name something else. */
const NO_AMOUNTS: readonly RegExp[] = [
  /\b[\da-f]{8}-[\da-f]{4}-[\da-f-]{22}\b/gi,
  /\b20\d\d-\d\d-\d\d\b|\b\d{1,2}[/.-]\d{1,2}[/.-](?:20)?\d\d\b/g,
  new RegExp(String.raw`\b\d{1,2}\s+(?:${MONTHS})\b(?:\s+20\d\d\b)?|\b(?:${MONTHS})\s+(?:20\d\d|\d{1,2})\b`, 'gi'),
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
export function readReplyAmount(words: string): number | null {
  const money = MONEY.exec(words)?.[0] ?? '';
  const figure = money.replace(AROUND_MONEY, '').replace(/(\d) (?=\d{3})/g, '$1');
  // "50 USD" is an amount, a bare "50" rather a slip of the finger.
  const named = parseAmountFromText(figure) ?? (NAMES_CURRENCY.test(money) ? parseGroupedMoney(figure) : null);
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

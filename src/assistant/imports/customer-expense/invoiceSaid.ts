import { readNamedAmounts } from '../../reading/namedAmounts';
import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { withoutDenied } from '../../reading/withoutDenied';
import type { CustomerExpenseDraft } from './expenseDraft';
import { asksOf } from './pricesSaid';

const PAYS = /(?<!\p{L})(?:lipa|pay|(?:wa|a)me(?:sha)?lipa|paid)(?!\p{L})/iu;
/** "Wataikata kwenye …", "less it from …", "the fuel goes against …" */
const TAKES_OFF =
  /\p{L}*(?:kat[aew]|punguz)\p{L}*|(?<!\p{L})(?:deduct|less|against|off|mafuta|fuel|diesel|dizeli)(?!\p{L})/iu;

/** "Ikatwe HC-0282, sio HL-0376": the invoice that it comes off, where that isn't the one of its trip. */
export function invoiceSaid(words: string, { totalAmount, next = [] }: CustomerExpenseDraft): string | null {
  const said = withoutDenied(words);
  const [number, another] = invoiceRefsIn(said).filter((reference) => /^[a-z]+-\d/i.test(reference));
  const sums = readNamedAmounts(number ? said.replace(number, ' ') : said).filter(({ isDoubtful }) => !isDoubtful);
  const isOther = sums.some(({ value }) => value !== totalAmount) || (PAYS.test(said) && !TAKES_OFF.test(said));
  return !number || another || next.length > 0 || isOther || asksOf(words, number) ? null : number.toUpperCase();
}

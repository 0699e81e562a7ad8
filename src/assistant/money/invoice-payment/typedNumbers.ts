import type { JsonRecord } from '@/core/json/jsonRecord';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';

/** "hl382", "HL 382" */
const IN_HASTE = /\b(?!(?:sio|siyo|si|not|ref|lpo|tzs|tsh|usd|na|ni|ya|wa|la|za)\b)[a-z]{2,4}[ -]?\d{2,6}\b/gi;

/** "Invoice 383" */
const ONLY_DIGITS =
  /\b(?:invoice|ankara)\s+(?:(?:no|namba|number|ya)\b\.?\s*)?(\d{2,5})\b(?![.,]\d|\s*(?:k|m|elfu|laki|milioni|tzs|usd)\b)/gi;

/** Without what people leave out. */
function keyOf(number: string): string {
  return number
    .toLowerCase()
    .replace(/[\s/-]/g, '')
    .replace(/^([a-z]+)0+/, '$1');
}

export function invoicesWrittenAs(invoices: readonly JsonRecord[], typed: string): readonly JsonRecord[] {
  return invoices.filter((invoice) => keyOf(readInvoiceNumber(invoice)) === keyOf(typed));
}

/** "Lipa hl382" with the number as the invoice has it: "lipa HL-0382". The list is read only where a word may be one. */
export async function withNumbersAsWritten(
  words: string,
  readInvoices: () => Promise<readonly JsonRecord[]>,
): Promise<string> {
  if (words.search(IN_HASTE) < 0 && words.search(ONLY_DIGITS) < 0) return words;
  const invoices = await readInvoices().catch(() => []);
  const whole = words.replace(ONLY_DIGITS, (typed, digits: string) => {
    const isSame = (number: string) => Number(/\d+$/.exec(number)?.[0]) === Number(digits);
    const [number, another] = invoices.map(readInvoiceNumber).filter(isSame);
    return number && !another ? `invoice ${number}` : typed;
  });
  const numbers = invoices.map(readInvoiceNumber).map((number) => ({ number, key: keyOf(number) }));
  return whole.replace(IN_HASTE, (typed) => {
    const key = keyOf(typed);
    const [meant, another] = numbers.filter((each) => each.key === key);
    return meant && !another ? meant.number : typed;
  });
}

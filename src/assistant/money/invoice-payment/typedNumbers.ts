import type { JsonRecord } from '@/core/json/jsonRecord';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';

/** "hl382", "HL 382" */
const IN_HASTE = /\b(?!(?:sio|siyo|si|not|ref|lpo|tzs|tsh|usd|na|ni|ya|wa|la|za)\b)[a-z]{2,4}[ -]?\d{2,6}\b/gi;

const PAYS = String.raw`\b(?:\w*(?<!s)lip|pa(?:id|y))\w*`;
/** "Invoice 383", "0383 imelipwa", "malipo ya 383 500000": no amount begins with 0, or stands before another. */
const ONLY_DIGITS = new RegExp(
  String.raw`\b(?:(?<=\b(?:invoice|ankara)\s+(?:(?:no|namba|number|ya)\b\.?\s*)?)|(?=0|\d+\s+(?:\w+\s+)?\d{4})(?:(?<=${PAYS}\s+(?:(?:ya|for|of)\s+)?)|(?<![\w/.-])(?=\d+\s+(?:na\s+\d+\s+)*${PAYS})))\d{2,5}\b(?![.,]\d|\s*(?:k|m|elfu|laki|milioni|tzs|usd|dol\w+)\b)`,
  'gi',
);

/** Without what people leave out. */
function keyOf(number: string): string {
  return number
    .toLowerCase()
    .replace(/[\s/-]/g, '')
    .replace(/^([a-z]+)0+/, '$1');
}

const digitsOf = (number: string) => /0*(\d+)$/.exec(number)?.[1];

export function invoicesWrittenAs(invoices: readonly JsonRecord[], typed: string): readonly JsonRecord[] {
  return invoices.filter((invoice) => keyOf(readInvoiceNumber(invoice)) === keyOf(typed));
}

/** "Lipa hl382" with the number as the invoice has it: "lipa HL-0382". The list is read only where a word may be one. */
export async function withNumbersAsWritten(
  words: string,
  readInvoices: () => Promise<readonly JsonRecord[]>,
): Promise<string> {
  if (words.search(IN_HASTE) < 0 && words.search(ONLY_DIGITS) < 0) return words;
  const numbers = (await readInvoices().catch(() => [])).map(readInvoiceNumber);
  const asWritten = (partOf: (number: string) => string | undefined) => (typed: string) => {
    const part = partOf(typed);
    const [meant, another] = numbers.filter((number) => partOf(number) === part);
    return meant && !another ? meant : typed;
  };
  return words.replace(ONLY_DIGITS, asWritten(digitsOf)).replace(IN_HASTE, asWritten(keyOf));
}

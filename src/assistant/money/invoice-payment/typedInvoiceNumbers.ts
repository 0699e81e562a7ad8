import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinPatternLines } from '@/core/text/joinPatternLines';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';

/** Invoice numbers typed without a hyphen: "hl382", "HL 382". */
const IN_HASTE = /\b(?!(?:sio|siyo|si|not|ref|lpo|tzs|tsh|usd|na|ni|ya|wa|la|za)\b)[a-z]{2,4}[ -]?\d{2,6}\b/gi;

/** As in "imelipwa" (it was paid), "has been paid", and other forms of "pay". */
const PAYS = String.raw`\b(?:(?:has|have|is|was)\s+(?:been\s+)?)?(?:\w*(?<!s)lip|pa(?:id|y))\w*`;
const AFTER_INVOICE = String.raw`(?<=\b(?:invoice|ankara)\s+(?:(?:no|namba|number|ya)\b\.?\s*)?)`;
const AFTER_PAYS = String.raw`(?<=${PAYS}\s+(?:(?:ya|for|of)\s+)?)`;
const BEFORE_PAYS = String.raw`(?<![\w/.-])(?=\d+\s+(?:na\s+\d+\s+)*${PAYS})`;
/** Digits that begin with 0, or that an amount follows, aren't an amount themselves. */
const IS_NO_AMOUNT = String.raw`(?=0|\d+\s+(?:(?:${PAYS}|\w+)\s+)?\d{4})`;
/** As in "invoice 383", "0383 imelipwa" (0383 has been paid) and "malipo ya 383 500000" (payment of 383, 500,000). */
const ONLY_DIGITS = new RegExp(
  joinPatternLines`
    \b(?:${AFTER_INVOICE}|${IS_NO_AMOUNT}(?:${AFTER_PAYS}|${BEFORE_PAYS}))
    \d{2,5}\b(?![.,]\d|\s*(?:k|m|elfu|laki|milioni|tzs|usd|dol\w+)\b)
  `,
  'gi',
);

/** Removes spaces, hyphens, slashes and leading zeros, which people often leave out. */
function keyOf(number: string): string {
  return number
    .toLowerCase()
    .replace(/[\s/-]/g, '')
    .replace(/^([a-z]+)0+/, '$1');
}

const digitsOf = (number: string) => /0*(\d+)$/.exec(number)?.[1];

export function findInvoicesByTypedNumber(invoices: readonly JsonRecord[], typed: string): readonly JsonRecord[] {
  return invoices.filter((invoice) => keyOf(readInvoiceNumber(invoice)) === keyOf(typed));
}

/**
 * Turns "lipa hl382" (pay hl382) into "lipa HL-0382". Loads the invoices only if the text may contain a short number.
 */
export async function completeInvoiceNumbers(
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

import type { JsonRecord } from '@/core/json/jsonRecord';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';

import { searchInvoices } from './invoiceSearch';

type Rows = readonly JsonRecord[];

/** Blanks, dashes, capitals and zeros behind the letters make no other number: "hc353" is HC-0353. */
const plain = (number: string) =>
  number
    .toLowerCase()
    .replace(/[^a-z\d]/g, '')
    .replace(/^([a-z]+)0+(?=\d)/, '$1');
const LETTERS_AND_DIGITS = /^([a-z]*)\W*(\d+)$/i;
/** "0349" is HL-0349, where that is one of the customer's. */
const digitsOf = (number: string) => /(\d+)\D*$/.exec(number)?.[1]?.replace(/^0+/, '') ?? '';
/** So many tell whether a customer writes numbers in another way. */
const TRIED = 3;

interface Spelled {
  /** A number as the books write it; itself where they don't have it. */
  readonly inBooks: (number: string) => string;
  /** The invoices that were found under another spelling. */
  readonly rows: Rows;
}

/** How the books write the numbers of a list, of which `known` has those that are found as they stand. */
export async function spellAsInBooks(
  token: string,
  numbers: readonly string[],
  known: Rows,
  isOfCustomer: (invoice: JsonRecord) => boolean = () => false,
): Promise<Spelled> {
  const unknown = numbers.filter(
    (number) => LETTERS_AND_DIGITS.test(number) && findInvoicesByNumberQueryStrict(known, number).length === 0,
  );
  const found = new Map<string, string>();
  const rows: JsonRecord[] = [];
  const look = async (some: readonly string[]) => {
    const digits = some.map((number) => LETTERS_AND_DIGITS.exec(number)?.[2] ?? '');
    for (const row of await searchInvoices(digits, token)) {
      const own = readInvoiceNumber(row);
      const number = some.find(
        (each) =>
          plain(each) === plain(own) || (/^\d+$/.test(each) && digitsOf(each) === digitsOf(own) && isOfCustomer(row)),
      );
      if (number === undefined) continue;
      found.set(number, own);
      rows.push(row);
    }
  };
  await look(unknown.slice(0, TRIED));
  if (found.size > 0) await look(unknown.slice(TRIED));
  const [, gap, ownDigits = ''] = /^[A-Z]+(\W*)(\d+)$/.exec([...found.values()][0] ?? '') ?? [];
  return {
    rows,
    inBooks(number) {
      const [, letters = '', digits = ''] = LETTERS_AND_DIGITS.exec(number) ?? [];
      if (gap === undefined || !unknown.includes(number) || letters === '') return found.get(number) ?? number;
      return found.get(number) ?? `${letters.toUpperCase()}${gap}${digits.padStart(ownDigits.length, '0')}`;
    },
  };
}

import type { JsonRecord } from '@/core/json/jsonRecord';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';

import { searchInvoices } from './invoiceSearch';

type Rows = readonly JsonRecord[];

/** Spaces, dashes, capitals and zeros after the letters don't matter: "hc353" is HC-0353. */
const plain = (number: string) =>
  number
    .toLowerCase()
    .replace(/[^a-z\d]/g, '')
    .replace(/^([a-z]+)0+(?=\d)/, '$1');
const LETTERS_AND_DIGITS = /^([a-z]*)\W*(\d+)$/i;
/** "0349" means HL-0349, if the customer has this invoice. */
const digitsOf = (number: string) => /(\d+)\D*$/.exec(number)?.[1]?.replace(/^0+/, '') ?? '';
/** How many numbers show whether the customer spells them differently. */
const TRIED = 3;

interface Spelled {
  /** Returns a number in the spelling of the books. */
  readonly inBooks: (number: string) => string;
  /** Invoices that were found under another spelling. */
  readonly rows: Rows;
}

/** Finds out how the books spell the numbers of a list. `known` has the invoices that are already found. */
export async function findBookedInvoiceSpellings(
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

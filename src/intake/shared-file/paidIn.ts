import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { SlipHints } from '@/records/documents/slipHints';
import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';

const wordsIn = (name = '') => name.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** "Harbo Logistics", of the account "HARBO LOGISTICS operations" */
const LEAST_ALIKE = 2;

function isHolder(party: string | undefined, { account_name: name }: JsonRecord): boolean {
  const own = wordsIn(fieldText(name)).slice(0, LEAST_ALIKE);
  return own.length === LEAST_ALIKE && own.every((word, at) => wordsIn(party)[at] === word);
}

/** Whoever fills up a till or a float is one of the company's own people. */
const OWN_USE = /\b(?:cash|float|till|salary|mishahara)\b/i;

const digitsIn = (text: string) => text.replace(/\D/g, '');

/**
 * Was it paid into one of the company's own accounts, whose holder stands on it with its number, or with an invoice? Then a
 * customer has paid.
 */
export function isPaidIn(
  text: string,
  { payer, beneficiary = '' }: SlipHints,
  accounts: readonly JsonRecord[],
): boolean {
  const numbers = (text.match(/\d(?:[ -]?\d){7,}/g) ?? []).map(digitsIn);
  const isOwn = (party?: string) => accounts.some((account) => isHolder(party, account));
  const isPrinted = accounts.some(({ account_number: number }) => numbers.includes(digitsIn(fieldText(number))));
  // A cheque names no account that it shall go to.
  return (
    (isPrinted || invoiceNumbersIn(text).length > 0) &&
    isOwn(beneficiary) &&
    !OWN_USE.test(beneficiary) &&
    !isOwn(payer)
  );
}

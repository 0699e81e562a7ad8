import type { JsonRecord } from '@/core/json/jsonRecord';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { findAllInvoiceReferences } from '../../reading/readInvoiceReference';
import type { PartyNames } from '../knownNames';
import { readCommandParts } from '../namedParties';

/**
 * If the listed invoices add up to the amount, returns an order to pay each in full: "Umoja wametuma dola 7300, ni za
 * HC-0375 na HC-0365" (Umoja have sent 7300 dollars for … and …).
 */
export async function splitPaymentAcrossInvoices(
  words: string,
  names: PartyNames,
  readUnpaid: () => Promise<readonly JsonRecord[]>,
): Promise<readonly string[] | null> {
  const numbers = findAllInvoiceReferences(words).filter((number) => /[a-z]/i.test(number));
  const rest = numbers.reduce((left, number) => left.replace(number, ' '), words);
  const [amount, another] = readMentionedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  if (numbers.length < 2 || !amount?.value || another) return null;
  const unpaid = await readUnpaid().catch(() => []);
  const named = numbers.flatMap((number): readonly JsonRecord[] => {
    return unpaid.filter((invoice) => readInvoiceNumber(invoice) === number);
  });
  const comesTo = (field: 'unpaid_amount' | 'unpaid_amount_usd') =>
    named.reduce<number>((sum, invoice) => sum + parseMoneyDigitsOnly(invoice[field]), 0) === amount.value;
  if (named.length !== numbers.length || !(comesTo('unpaid_amount') || comesTo('unpaid_amount_usd'))) return null;
  const account = readCommandParts(rest, names).find(({ party }) => party?.sorts.join() === 'account')?.party;
  return numbers.map((number) => `lipa invoice ${number} yote${account ? ` kutoka benk ${account.name}` : ''}`);
}

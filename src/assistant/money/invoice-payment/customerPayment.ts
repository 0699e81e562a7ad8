import type { JsonRecord } from '@/core/json/jsonRecord';
import { readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

import { tellsIncome } from '../../reading/moneyVerbs';
import { readNamedAmounts } from '../../reading/namedAmounts';
import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { customerIn, readMessage } from '../../requests/readMessage';
import type { MoneyOrder } from '../kindOfOrder';
import type { PartyNames } from '../knownNames';
import { piecesIn } from '../namedParties';

export const owes = (invoice: JsonRecord, value: number) =>
  [invoice.unpaid_amount, invoice.unpaid_amount_usd].some((owed) => parseMoneyDigitsOnly(owed) === value);

/**
 * "Baobab wametuma dola 3900 leo, akaunti ya dola ya HARBO" pays an invoice of theirs: the only one that owes as much,
 * or else it is asked which. Null where no customer pays.
 */
export async function asCustomerPayment(
  { turn, rest, names }: MoneyOrder,
  readUnpaid: () => Promise<readonly JsonRecord[]>,
): Promise<string | null> {
  if (!tellsIncome(rest) || invoiceRefsIn(rest).length > 0) return null;
  const customer = customerIn(await readMessage({ ...turn, words: rest }));
  const pieces = piecesIn(rest, names);
  const parties = pieces.flatMap(({ party }) => party ?? []);
  const account = parties.find(({ sorts }) => sorts.join() === 'account');
  const [amount, another] = readNamedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  if (!customer || !amount?.value || another || parties.length > (account ? 1 : 0)) return null;
  const theirs = (await readUnpaid().catch(() => [])).filter((invoice) => readInvoiceParty(invoice) === customer);
  const [only, more] = theirs.filter((invoice) => owes(invoice, amount.value ?? 0));
  const day = pieces.find(({ is }) => is === 'day');
  return [
    `lipa invoice ${only && !more ? readInvoiceNumber(only) : ''}`,
    `kiasi ${rest.slice(amount.from, amount.to)}`,
    day && rest.slice(day.from, day.to),
    account && `kutoka benk ${account.name}`,
    // Which of theirs it is can be asked.
    !only || more ? `maelezo ${customer}` : '',
  ]
    .filter(Boolean)
    .join(' ');
}

/** "Umoja wametuma dola 7300, ni za HC-0375 na HC-0365": invoices that come to the amount are each paid in full. */
export async function invoicesOfTotal(
  words: string,
  names: PartyNames,
  readUnpaid: () => Promise<readonly JsonRecord[]>,
): Promise<readonly string[] | null> {
  const numbers = invoiceRefsIn(words).filter((number) => /[a-z]/i.test(number));
  const rest = numbers.reduce((left, number) => left.replace(number, ' '), words);
  const [amount, another] = readNamedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  if (numbers.length < 2 || !amount?.value || another) return null;
  const unpaid = await readUnpaid().catch(() => []);
  const named = numbers.flatMap((number): readonly JsonRecord[] => {
    return unpaid.filter((invoice) => readInvoiceNumber(invoice) === number);
  });
  const comesTo = (field: 'unpaid_amount' | 'unpaid_amount_usd') =>
    named.reduce<number>((sum, invoice) => sum + parseMoneyDigitsOnly(invoice[field]), 0) === amount.value;
  if (named.length !== numbers.length || !(comesTo('unpaid_amount') || comesTo('unpaid_amount_usd'))) return null;
  const account = piecesIn(rest, names).find(({ party }) => party?.sorts.join() === 'account')?.party;
  return numbers.map((number) => `lipa invoice ${number} yote${account ? ` kutoka benk ${account.name}` : ''}`);
}

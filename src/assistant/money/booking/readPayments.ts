/*
 * Turns bank statement rows into payments that can be held against what somebody tells or is about
 * to book. The rows of each chosen account are fetched side by side for a widened period, and
 * those where money went out become entries for the matching.
 */
import { loadBanks } from '@/assistant/lists/moneyLists';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { fetchBankAccountStatementRows } from '@/core/server-calls/bankStatementRows';
import { addCalendarDays } from '@/core/time/calendarDays';
import { accountCurrencyOf } from '@/records/treasury/accountCurrency';
import { plateNamedIn } from '@/records/trucks/plates';
import { ledgerEntry } from './ledgerEntries';
import { type BookedPayment, heldAgainstBooks, type InBooks, MOST_DAYS_APART, type Payment } from './paymentsInBooks';

const PARTY = fieldList('recipient', 'supplier_name', 'counterparty_detail');
const DESCRIPTION = fieldList('description', 'narration', 'notes');
/** The books know who got it. */
const GOES_TO_PARTY = /transfer|top.?up|order/i;

function bookedPayment(row: JsonRecord, account: JsonRecord): BookedPayment | null {
  const { date: day, amount, category, truck } = ledgerEntry(row, 0);
  // Outgoing rows are negative here: -290,000 becomes a payment of 290,000, while zero and
  // incoming rows are dropped.
  if (amount >= 0) return null;
  const [party, description] = [firstFilledText(row, PARTY), firstFilledText(row, DESCRIPTION)];
  const owner = truck || plateNamedIn('', description);
  // Owner and recipient are left out rather than set empty, because the matching reads a present
  // recipient in place of the words.
  return {
    ...{ accountId: fieldText(account.id), day, amount: -amount, words: description || party },
    ...(accountCurrencyOf(account.currency) === 'USD' && { currency: 'USD' }),
    ...(owner && { owner }),
    ...(party && GOES_TO_PARTY.test(category) && { to: party }),
    ...(/expense/i.test(category) && { isCost: true }),
  };
}

/** What has left some accounts, all where none is named, around these days. */
export async function paymentsAround(
  token: string,
  days: readonly string[],
  only?: string,
): Promise<readonly BookedPayment[]> {
  const sorted = days.filter(Boolean).toSorted();
  const [first = '', last = ''] = [sorted[0], sorted.at(-1)];
  if (!first) return [];
  // A single day of 2026-12-19 reads from 2026-12-16 to 2026-12-22, as far as the matching
  // accepts.
  const period = { from: addCalendarDays(first, -MOST_DAYS_APART), to: addCalendarDays(last, MOST_DAYS_APART) };
  const accounts = (await loadBanks(token)).filter(({ id }) => only === undefined || fieldText(id) === only);
  const ledgers = accounts.map(async (account) => {
    const rows = await fetchBankAccountStatementRows(token, fieldText(account.id), period);
    return rows.flatMap((row) => bookedPayment(row, account) ?? []);
  });
  // One account that fails rejects the whole read, so a caller gets no partial list.
  return (await Promise.all(ledgers)).flat();
}

/** What the books may have in place of a payment that is about to be booked; undefined where its account can't be read. */
export async function bookedInstead(payment: Payment, token: string): Promise<InBooks | undefined> {
  // A failed read becomes an empty list, so undefined also covers an account without a matching
  // entry.
  const booked = await paymentsAround(token, [payment.day], payment.accountId).catch(() => []);
  return heldAgainstBooks([payment], booked)[0];
}

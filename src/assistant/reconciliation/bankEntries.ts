import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { fetchCompleteList } from '@/core/server-calls/pagedLists';
import { parseTime } from '@/core/time/parseTime';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';
import { readBankFlowId } from '@/records/treasury/bankFlowId';
import type { CashEntryPath } from '@/records/treasury/saveCashEntry';

import { roundForCurrency } from './pairEntries';
import type { BankReconSystemLine } from './reconciliationTypes';

/** A row of the list of cash deposits or cash withdrawals. */
export interface BankEntry {
  readonly id: string;
  /** Empty if the row doesn't name its account. */
  readonly accountId: string;
  readonly date: string;
  readonly amount: number;
  readonly notes: string;
  /** In milliseconds since 1970, or 0 if unknown. */
  readonly createdAt: number;
}

const DATE = fieldList('date', 'deposit_date', 'withdraw_date');
const AMOUNT = fieldList('amount', 'total_amount');
const NOTES = fieldList('notes', 'note', 'description');
const CREATED = fieldList('created_at', 'updated_at', 'date');

function readEntry(row: JsonRecord, currency: AccountCurrency): BankEntry {
  const created = firstFilledText(row, CREATED);
  return {
    id: readBankFlowId(row),
    accountId: fieldText(row.account_id) || (isJsonRecord(row.account) ? fieldText(row.account.id) : ''),
    date: readIsoDay(firstPresent(row, DATE)),
    amount: roundForCurrency(Math.abs(amountOrZero(firstPresent(row, AMOUNT))), currency),
    notes: firstFilledText(row, NOTES),
    createdAt: parseTime(created.includes('T') ? created : `${created.slice(0, 10)}T12:00:00Z`) || 0,
  };
}

export function fetchEntryRows(token: string, list: CashEntryPath): Promise<readonly JsonRecord[]> {
  return fetchCompleteList(token, list);
}

export function readEntries(rows: readonly JsonRecord[], currency: AccountCurrency): readonly BankEntry[] {
  return rows.map((row) => readEntry(row, currency));
}

export function entryKey({ date, amount }: Pick<BankEntry, 'date' | 'amount'>): string {
  return `${date}|${amount}`;
}

/** How ledgers categorise deposits and withdrawals. */
const CASH = /withdraw|deposit|cash|debit|credit|bank/i;

/**
 * Finds entries of a cash list that the account's ledger doesn't show. If the ledger uses other ids, the same day,
 * amount and direction are enough.
 */
export function findEntriesMissingFromLedger(
  entries: readonly BankEntry[],
  ledger: readonly BankReconSystemLine[],
  list: CashEntryPath,
  currency: AccountCurrency,
): readonly BankEntry[] {
  const listed = new Set(entries.map(({ id }) => id));
  const shown = new Set(ledger.flatMap(({ id, reference }) => [id, reference]));
  const isIncoming = list === '/cash-deposit';
  const unnamed = ledger.filter(
    ({ id, reference, amount, category }) =>
      !listed.has(id) && !listed.has(reference) && amount > 0 === isIncoming && (!category || CASH.test(category)),
  );
  const others = countBy(
    unnamed.map(({ date, amount }) => entryKey({ date, amount: roundForCurrency(Math.abs(amount), currency) })),
  );
  return entries.filter((entry) => {
    if (shown.has(entry.id)) return false;
    const left = others.get(entryKey(entry)) ?? 0;
    others.set(entryKey(entry), left - 1);
    return left <= 0;
  });
}

export function countBy(keys: readonly string[]): Map<string, number> {
  const counts = new Map<string, number>();
  for (const key of keys) counts.set(key, (counts.get(key) ?? 0) + 1);
  return counts;
}

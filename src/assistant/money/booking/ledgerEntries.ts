import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent, firstPresentText } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { leadingDay } from '@/core/time/leadingDay';
import { plateNamedIn } from '@/records/trucks/plates';

/** What happened on one of the company's accounts, as its books tell it. */
export type LedgerEntry = {
  readonly id: string;
  /** Of the deposit, withdrawal or payment behind it. */
  readonly reference: string;
  readonly date: string;
  readonly narration: string;
  /** Below 0 when money left the account. */
  readonly amount: number;
  readonly category: string;
  /** Whose cost it was, in normal form. */
  readonly truck?: string;
};

const ID = fieldList('id', 'reference');
const DATE = fieldList('date', 'transaction_date', 'value_date');
const NARRATION = fieldList('description', 'narration', 'recipient', 'reference', 'customer_name', 'category');
const OUT = fieldList('debit', 'withdrawal');
const INTO = fieldList('credit', 'deposit');
const AMOUNT = fieldList('amount', 'transaction_amount');
const KIND = fieldList('type', 'transaction_type', 'category');
const CATEGORY = fieldList('category', 'type');
const TRUCK = fieldList('truck_registration_number', 'recipient', 'counterparty_detail');

/** Below 0 for money that left the account. */
function amountOf(row: JsonRecord): number {
  const [out, into] = [OUT, INTO].map((fields) => Math.abs(readableAmount(firstPresent(row, fields))));
  if (into) return into;
  if (out) return -out;
  const amount = readableAmount(firstPresent(row, AMOUNT));
  return /withdraw|payment|debit/i.test(firstPresentText(row, KIND)) ? -Math.abs(amount) : amount;
}

export function ledgerEntry(row: JsonRecord, index: number): LedgerEntry {
  const date = leadingDay(firstPresent(row, DATE));
  const amount = amountOf(row);
  const truck = amount < 0 ? plateNamedIn(firstFilledText(row, TRUCK)) : '';
  return {
    id: firstFilledText(row, ID) || `sys-${index}-${date}`,
    reference: firstFilledText(row, fieldList('reference')),
    date,
    narration: firstFilledText(row, NARRATION) || 'Transaction',
    amount,
    category: firstFilledText(row, CATEGORY),
    ...(truck && { truck }),
  };
}

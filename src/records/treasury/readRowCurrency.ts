import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

import { readExpenseRowTypeName } from '../expenses/expenseNames';
import { normalizeAccountCurrency } from './accountCurrency';

const OWN = fieldList('currency');
const OWN_OR_OF_ACCOUNT = fieldList('currency', 'from_account_currency', 'account_currency', 'account.currency');

/** The record's own currency, or that of the account on which the money moved. */
export const readRowCurrency = memoizeByObject((row: JsonRecord): string => {
  // Costs are booked in shillings, even if they were paid from a dollar account.
  const isCost = readExpenseRowTypeName(row) !== '';
  return currencyCode(firstFilledText(row, isCost ? OWN : OWN_OR_OF_ACCOUNT));
});

/** The currency of one field. Some records have an amount in both currencies, or after conversion. */
export function readFieldCurrency(row: JsonRecord, field: string): string {
  if (field.endsWith('_usd')) return 'USD';
  if (field.endsWith('_tzs') || amountOrZero(row[`${field}_usd`]) !== 0) return 'TZS';
  return field === 'converted_amount' ? currencyCode(fieldText(row.to_account_currency)) : readRowCurrency(row);
}

function currencyCode(text: string): string {
  return normalizeAccountCurrency(text) ?? (text.toUpperCase() || 'TZS');
}

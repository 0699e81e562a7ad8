import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { oncePer } from '@/core/json/oncePer';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';

import { readExpenseRowTypeName } from '../expenses/expenseNames';
import { accountCurrencyOf } from './accountCurrency';

const OWN = fieldList('currency');
const OWN_OR_OF_ACCOUNT = fieldList('currency', 'from_account_currency', 'account_currency', 'account.currency');

/** In which currency the amounts of a record are: its own, else that of the account on which they moved. */
export const rowCurrency = oncePer((row: JsonRecord): string => {
  // The books hold costs in shillings, also those that a dollar account has paid.
  const isCost = readExpenseRowTypeName(row) !== '';
  return currencyCode(firstFilledText(row, isCost ? OWN : OWN_OR_OF_ACCOUNT));
});

/** The same of the amount in one field: a record may hold its dollars in shillings too, or say what they were changed into. */
export function fieldCurrency(row: JsonRecord, field: string): string {
  if (field.endsWith('_usd')) return 'USD';
  if (field.endsWith('_tzs') || readableAmount(row[`${field}_usd`]) !== 0) return 'TZS';
  return field === 'converted_amount' ? currencyCode(fieldText(row.to_account_currency)) : rowCurrency(row);
}

function currencyCode(text: string): string {
  return accountCurrencyOf(text) ?? (text.toUpperCase() || 'TZS');
}

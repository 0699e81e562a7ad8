import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { readIsoDay } from '@/core/time/readIsoDay';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { moduleTitle } from '../actions/moduleAccess';

const AMOUNT = fieldList('amount', 'total_amount');
const PARTY = fieldList('owner_name', 'supplier_name', 'account_name');
const DAY = fieldList('date', 'expense_date', 'revenue_date');

/** Name, amount and date of an earlier attempt, as booked. If the server's answer has no amount, we name the module. */
export function formatBookedPayment(record: JsonRecord, moduleId: ModuleId, currency: AccountCurrency = 'TZS'): string {
  const amount = firstFilledText(record, AMOUNT);
  if (!amount) return `Hatujui kiasi chake. Kiangalie kwenye ${moduleTitle(moduleId)}.`;
  const day = readIsoDay(firstFilledText(record, DAY));
  const party = firstFilledText(record, PARTY);
  return [
    ...(party ? [`Kwa: ${party}`] : []),
    `Kiasi: ${formatMoneyWithCents(amountValue(amount), currency)}`,
    ...(day ? [`Tarehe: ${day}`] : []),
  ].join('\n');
}

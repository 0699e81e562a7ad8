import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { leadingDay } from '@/core/time/leadingDay';
import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { moduleTitle } from '../actions/moduleAccess';

const AMOUNT = fieldList('amount', 'total_amount');
const PARTY = fieldList('owner_name', 'supplier_name', 'account_name');
const DAY = fieldList('date', 'expense_date', 'revenue_date');

/** Whose an earlier try is, with its amount and day, as the books hold it. Some answers don't tell: then the module does. */
export function bookedFacts(record: JsonRecord, moduleId: string, currency: AccountCurrency = 'TZS'): string {
  const amount = firstFilledText(record, AMOUNT);
  if (!amount) return `Server haikutaja kiasi chake: kiangalie kwenye ${moduleTitle(moduleId)}.`;
  const day = leadingDay(firstFilledText(record, DAY));
  const party = firstFilledText(record, PARTY);
  return [
    ...(party ? [`Kwa: ${party}`] : []),
    `Kiasi: ${formatMoneyWithCents(amountValue(amount), currency)}`,
    ...(day ? [`Tarehe: ${day}`] : []),
  ].join('\n');
}

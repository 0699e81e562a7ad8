import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { readIsoDay } from '@/core/time/readIsoDay';

import { loadModuleRows } from '../exports/moduleRows';

const ACCOUNT = fieldList('account_id', 'from_account_id', 'account.id');
const AMOUNT = fieldList('amount', 'total_amount');

interface Movement {
  readonly accountId?: string;
  readonly supplierId?: string;
  readonly amount?: number;
  readonly date: string;
}

/** Does the module already list a payment with this account, amount, date and supplier? */
export async function hasDuplicatePayment(
  moduleId: ModuleId,
  token: string,
  { accountId, supplierId, amount, date }: Movement,
): Promise<boolean> {
  const rows = await loadModuleRows(token, { moduleId });
  return rows.some(
    (row) =>
      firstFilledText(row, ACCOUNT) === accountId &&
      (!supplierId || fieldText(row.supplier_id) === supplierId) &&
      amountValue(firstFilledText(row, AMOUNT)) === amount &&
      readIsoDay(fieldText(row.date)) === date,
  );
}

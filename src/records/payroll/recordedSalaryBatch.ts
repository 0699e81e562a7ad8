import { fieldText, parseJsonRecord } from '@/core/json/jsonRecord';
import { getBuildSetting } from '@/platform/buildConfig';

import { parseMoneyDigitsOnly } from '../rowAmounts';

/** A salary batch that was recorded before the app could do it. Payroll shows it, but never records it again. */
export interface RecordedSalaryBatch {
  readonly reference: string;
  /** Employees who were paid, and those whose amount was 0. */
  readonly count: number;
  readonly zeroCount: number;
  readonly amountTzs: number;
  /** The account that paid. */
  readonly source: string;
}

/** The batch set for this deployment. Most deployments have none. */
export function getRecordedSalaryBatch(): RecordedSalaryBatch | null {
  const batch = parseJsonRecord(getBuildSetting('recordedSalaryBatch'));
  const reference = fieldText(batch?.reference);
  if (!batch || !reference) return null;
  return {
    reference,
    count: parseMoneyDigitsOnly(batch.count),
    zeroCount: parseMoneyDigitsOnly(batch.zeroCount),
    amountTzs: parseMoneyDigitsOnly(batch.amountTzs),
    source: fieldText(batch.source),
  };
}

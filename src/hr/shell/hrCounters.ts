import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';

import type { HrTab } from './tabRights';

export interface HrCounter {
  readonly label: string;
  readonly text: string;
  /** The tab that opens when the figure is pressed. */
  readonly tab: HrTab;
}

const TABS: ReadonlyMap<string, HrTab> = new Map([
  ['activeEmployees', 'profile'],
  ['payrollDue', 'payroll'],
  ['payrollUnpaid', 'payroll'],
  ['loansOutstanding', 'loans'],
  ['leaveRequests', 'profile'],
  ['documentsExpiring', 'documents'],
  ['mileagePending', 'approvals'],
  ['mileageApprovedUnpaid', 'approvals'],
]);

/** Reads the figures in the server's order and turns names such as `payrollDue` into labels such as "Payroll due". */
export function readHrCounters(reply: unknown): readonly HrCounter[] {
  return Object.entries(isJsonRecord(reply) ? reply : {}).map(([key, value]) => {
    const words = key.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`).trim();
    return {
      label: words.charAt(0).toUpperCase() + words.slice(1),
      text: fieldText(value) || '—',
      tab: TABS.get(key) ?? 'profile',
    };
  });
}

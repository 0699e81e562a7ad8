import type { ModuleId } from '@/core/navigation/moduleIds';
import type { ModuleOpenOptions } from '@/navigation/workspace/moduleTab';
import { countAllRequests, readRequestCounts } from '@/records/requests/requestCounts';

type NeedsActionId = 'new-requests' | 'diesel' | 'breakdowns' | 'docs' | 'invoices';

interface NeedsActionLine {
  readonly id: NeedsActionId;
  readonly label: string;
  readonly moduleId: ModuleId;
  readonly options?: ModuleOpenOptions;
}

/** The number of records found by each check. Missing until the check has answered. */
export type NeedsActionCounts = { readonly [Id in Exclude<NeedsActionId, 'docs'>]?: number | 'failed' };

/** Missing documents aren't counted. Their row only opens the list. */
export type NeedsActionRow = NeedsActionLine & { readonly state: number | 'failed' | 'open' };

const LINES: readonly NeedsActionLine[] = [
  {
    id: 'new-requests',
    label: 'New requests',
    moduleId: 'requests-approvals',
    options: { expenseWorkflow: 'request_payment' },
  },
  {
    id: 'diesel',
    label: 'Diesel awaiting approval',
    moduleId: 'requests-approvals',
    options: { query: 'diesel_fuel', expenseWorkflow: 'request_payment' },
  },
  { id: 'breakdowns', label: 'Breakdowns', moduleId: 'fleet-maintenance', options: { openAction: 'breakdowns' } },
  { id: 'docs', label: 'Missing documents', moduleId: 'truck-documents', options: { truckDocumentFilter: 'missing' } },
  { id: 'invoices', label: 'Routes awaiting invoices', moduleId: 'routes-needing-invoice' },
];

/** The rows in their fixed order. Checks that haven't answered yet are left out. */
export function buildNeedsActionRows(states: NeedsActionCounts): readonly NeedsActionRow[] {
  return LINES.flatMap((line) => {
    const state = line.id === 'docs' ? 'open' : states[line.id];
    return state === undefined ? [] : [{ ...line, state }];
  });
}

/** "New requests" counts all kinds, including diesel, because its row opens all of them. */
export function readInboxCounts(answer: unknown): NeedsActionCounts {
  const counts = readRequestCounts(answer);
  return { 'new-requests': countAllRequests(counts), diesel: counts.get('diesel_fuel') ?? 0 };
}

export function hasNeedsActionCounts(states: NeedsActionCounts): boolean {
  return Object.keys(states).length > 0;
}

export function areAllChecksClear(states: NeedsActionCounts): boolean {
  return hasNeedsActionCounts(states) && Object.values(states).every((state) => state === 0);
}

/** For example "2 categories need attention". Empty if there are none. */
export function formatAttentionCount(states: NeedsActionCounts): string {
  const count = Object.values(states).filter((state) => typeof state === 'number' && state > 0).length;
  return count === 0 ? '' : `${count} ${count === 1 ? 'category needs' : 'categories need'} attention`;
}

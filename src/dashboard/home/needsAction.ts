import type { ModuleOpenOptions } from '@/navigation/workspace/moduleTab';
import { countAllRequests, readRequestCounts } from '@/records/requests/requestCounts';

type NeedsActionId = 'new-requests' | 'diesel' | 'breakdowns' | 'docs' | 'invoices';

interface NeedsActionLine {
  readonly id: NeedsActionId;
  readonly label: string;
  readonly moduleId: string;
  readonly options?: ModuleOpenOptions;
}

/** What a check has last found; one that has not answered yet is missing. */
export type CheckStates = { readonly [Id in Exclude<NeedsActionId, 'docs'>]?: number | 'failed' };

/** Nobody counts the missing documents: their row is only a way in. */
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

/** In their fixed order; a check that has not answered yet has no row. */
export function needsActionRows(states: CheckStates): readonly NeedsActionRow[] {
  return LINES.flatMap((line) => {
    const state = line.id === 'docs' ? 'open' : states[line.id];
    return state === undefined ? [] : [{ ...line, state }];
  });
}

/** Each counts what its row opens: new requests are those of all kinds. */
export function inboxStates(answer: unknown): CheckStates {
  const counts = readRequestCounts(answer);
  return { 'new-requests': countAllRequests(counts), diesel: counts.get('diesel_fuel') ?? 0 };
}

export function hasChecks(states: CheckStates): boolean {
  return Object.keys(states).length > 0;
}

export function isAllClear(states: CheckStates): boolean {
  return hasChecks(states) && Object.values(states).every((state) => state === 0);
}

/** Such as "2 categories need attention"; empty when none does. */
export function attentionLine(states: CheckStates): string {
  const count = Object.values(states).filter((state) => typeof state === 'number' && state > 0).length;
  return count === 0 ? '' : `${count} ${count === 1 ? 'category needs' : 'categories need'} attention`;
}

import { apiPath } from '@/core/http/apiPath';
import { fieldText } from '@/core/json/jsonRecord';

/** The next step for a trip or a route. The server may still refuse it. */
export type LifecycleAction = 'start' | 'complete';
export type LifecycleKind = 'trip' | 'route';

export interface LifecycleRequest {
  readonly method: 'POST';
  readonly path: string;
}

export interface LifecycleConfirmation {
  readonly title: string;
  readonly message: string;
  readonly confirmText: string;
}

interface LifecycleLabels {
  readonly tripLabel: string;
  readonly truckLabel: string;
  readonly routeLabel?: string;
}

interface LifecycleStep extends LifecycleLabels {
  readonly kind: LifecycleKind;
  readonly action: LifecycleAction;
}

interface LifecycleRun extends LifecycleStep {
  readonly id: string;
  /** Shared by all buttons of a screen, so that a second press sends nothing. */
  readonly inFlight: Set<string>;
  confirm(title: string, message: string, confirmText: string): Promise<boolean>;
  submit(request: LifecycleRequest): Promise<unknown>;
}

const TRIP_LABELS: ReadonlyMap<string, string> = new Map([
  ['not_started', 'Planned'],
  ['open', 'Active'],
  ['closed', 'Completed'],
  ['not_complete', 'Cancelled'],
]);
const ROUTE_LABELS: ReadonlyMap<string, string> = new Map([
  ['not_started', 'Not started'],
  ['open', 'Active'],
  ['closed', 'Completed'],
  ['failed', 'Failed'],
  ['not_complete', 'Failed'],
]);

export const DETAIL_VIEW_LABEL = 'View details';
export const DETAIL_HIDE_LABEL = 'Hide details';

function statusWord(status: unknown): string {
  return fieldText(status).toLowerCase();
}

/** The status of a trip. Reports about owners have their own `tripStatusLabel`, for whether a truck is on a trip. */
export function tripStatusLabel(status: unknown): string {
  const word = statusWord(status);
  return TRIP_LABELS.get(word) ?? (word || 'Unknown');
}

export function routeStatusLabel(status: unknown): string {
  const word = statusWord(status);
  return ROUTE_LABELS.get(word) ?? (word || 'Unknown');
}

export function tripLifecycleAction(tripStatus: unknown): LifecycleAction | null {
  const status = statusWord(tripStatus);
  if (status === 'not_started') return 'start';
  return status === 'open' ? 'complete' : null;
}

/** A route can start only while its trip is open, but it can be completed at any time. */
export function routeLifecycleAction(routeStatus: unknown, tripStatus: unknown): LifecycleAction | null {
  const action = tripLifecycleAction(routeStatus);
  return action === 'start' && statusWord(tripStatus) !== 'open' ? null : action;
}

export function lifecycleButtonLabel(kind: LifecycleKind, action: LifecycleAction): string {
  return `${action === 'start' ? 'Start' : 'Complete'} ${kind === 'trip' ? 'Trip' : 'Route'}`;
}

export function lifecycleRequest(kind: LifecycleKind, id: string, action: LifecycleAction): LifecycleRequest {
  return { method: 'POST', path: kind === 'trip' ? apiPath`/trips/${id}/${action}` : apiPath`/routes/${id}/${action}` };
}

export function lifecycleConfirmation({ kind, action, ...labels }: LifecycleStep): LifecycleConfirmation {
  const title = lifecycleButtonLabel(kind, action);
  return { title, message: `${title.replace(/\w+$/, kind)} ${consequence(kind, action, labels)}`, confirmText: title };
}

function consequence(kind: LifecycleKind, action: LifecycleAction, labels: LifecycleLabels): string {
  const trip = labels.tripLabel.trim() || 'this trip';
  const truck = labels.truckLabel.trim() || 'the assigned truck';
  if (kind === 'trip') {
    return action === 'start'
      ? `${trip} on truck ${truck}? The trip becomes Active. The truck and driver are marked on a trip.`
      : `${trip} on truck ${truck}? The trip becomes Completed only when every route on it is Completed. The truck and driver are marked available.`;
  }
  const route = labels.routeLabel?.trim() || 'this route';
  return action === 'start'
    ? `${route} on trip ${trip}, truck ${truck}? Only this route becomes Active. The trip and the other routes stay as they are.`
    : `${route} on trip ${trip}, truck ${truck}? Only this route becomes Completed. The other routes and the trip stay unchanged.`;
}

/** Asks the user to confirm, then sends the step. A second press on the same button does nothing meanwhile. */
export async function runLifecycleAction(run: LifecycleRun): Promise<'ignored' | 'cancelled' | 'saved'> {
  const { kind, id, action, inFlight } = run;
  const key = `${kind}-${id}-${action}`;
  if (inFlight.has(key)) return 'ignored';
  inFlight.add(key);
  try {
    const { title, message, confirmText } = lifecycleConfirmation(run);
    if (!(await run.confirm(title, message, confirmText))) return 'cancelled';
    await run.submit(lifecycleRequest(kind, id, action));
    return 'saved';
  } finally {
    inFlight.delete(key);
  }
}

export function detailToggleLabel(expanded: boolean): string {
  return expanded ? DETAIL_HIDE_LABEL : DETAIL_VIEW_LABEL;
}

export function toggleExpanded(keys: ReadonlySet<string>, key: string): ReadonlySet<string> {
  const next = new Set(keys);
  if (!next.delete(key)) next.add(key);
  return next;
}

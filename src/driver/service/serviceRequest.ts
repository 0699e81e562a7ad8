import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

import type { DriverText } from '@/core/language/driverTexts';

export const SERVICE_URGENCIES = [
  { value: 'normal', label: 'Normal / Kawaida', sw: 'Kawaida' },
  { value: 'urgent', label: 'Urgent / Haraka', sw: 'Haraka' },
  { value: 'safety', label: 'Safety / Usalama', sw: 'Usalama' },
] as const;

/** The urgency in the driver's language only. The labels above always show both languages. */
export function serviceUrgencyLabel(urgency: string, t: DriverText): string {
  const { sw = urgency } = SERVICE_URGENCIES.find(({ value }) => value === urgency) ?? {};
  return t(sw, urgency);
}

export type ServiceUrgency = (typeof SERVICE_URGENCIES)[number]['value'];

export interface FleetServiceRequestItem {
  readonly id: string;
  /** Number of the job. If the server sends none, its position in the list. */
  readonly sequence: number;
  readonly description: string;
  readonly urgency: string;
  /** "requested", "assigned_in_progress", "work_completed" or "driver_confirmed". */
  readonly step: string;
  readonly stepLabel: { readonly tick: string; readonly en: string; readonly sw: string };
  readonly addedAfterSubmit: boolean;
  readonly canDriverTick: boolean;
  readonly mechanicCompleted: boolean;
  readonly driverConfirmed: boolean;
}

/** The jobs that a driver wants done at the truck's next service. */
export interface FleetServiceRequest {
  readonly id: string;
  readonly reference: string;
  readonly truckPlate: string;
  readonly driverName: string;
  readonly status: string;
  readonly submittedAt: string;
  readonly createdAt: string;
  /** The server's words on the progress. Null if it sends none. */
  readonly checklist: { readonly label: string; readonly remaining: string } | null;
  readonly items: readonly FleetServiceRequestItem[];
}

export function readServiceRequest(row: JsonRecord): FleetServiceRequest {
  const text = (name: string) => fieldText(row[name]);
  const { checklist } = row;
  return {
    id: text('id'),
    reference: text('reference') || text('id'),
    truckPlate: text('truckPlate'),
    driverName: text('driverName'),
    status: text('status'),
    submittedAt: text('submittedAt'),
    createdAt: text('createdAt'),
    checklist: isJsonRecord(checklist)
      ? { label: fieldText(checklist.label), remaining: fieldText(checklist.remaining) }
      : null,
    items: readRecords(row.items).map(readItem),
  };
}

function readItem(item: JsonRecord, place: number): FleetServiceRequestItem {
  const text = (name: string) => fieldText(item[name]);
  const label = isJsonRecord(item.stepLabel) ? item.stepLabel : {};
  return {
    id: text('id'),
    sequence: text('sequence') ? Number(item.sequence) : place + 1,
    description: text('description'),
    urgency: text('urgency') || 'normal',
    step: text('step'),
    stepLabel: { tick: fieldText(label.tick), en: fieldText(label.en), sw: fieldText(label.sw) },
    addedAfterSubmit: item.addedAfterSubmit === true,
    canDriverTick: Boolean(item.canDriverTick),
    mechanicCompleted: item.mechanicCompleted === true,
    driverConfirmed: item.driverConfirmed === true,
  };
}

/** Finds the jobs that have the description that was sent. */
export function findJobsByDescription(
  jobs: readonly FleetServiceRequestItem[],
  { description }: JsonRecord,
): readonly FleetServiceRequestItem[] {
  return jobs.filter((job) => job.description === description);
}

/** True if the answer is a request with this job. */
export function isJobInAnswer(answer: unknown, job: JsonRecord): boolean {
  return isJsonRecord(answer) && findJobsByDescription(readServiceRequest(answer).items, job).length > 0;
}

export function isServiceRequestSubmitted({ submittedAt, status }: FleetServiceRequest): boolean {
  return submittedAt !== '' || !['', 'draft'].includes(status.toLowerCase());
}

function ofTruck(requests: readonly FleetServiceRequest[], truckPlate: string): readonly FleetServiceRequest[] {
  return requests.filter((row) => !row.truckPlate || !truckPlate || row.truckPlate === truckPlate);
}

/** The truck's service request that was begun but not submitted yet. */
export function findDraftServiceRequest(
  requests: readonly FleetServiceRequest[],
  truckPlate: string,
): FleetServiceRequest | null {
  return ofTruck(requests, truckPlate).find((row) => !isServiceRequestSubmitted(row)) ?? null;
}

/**
 * The same key on all phones. It changes after each submitted request, because next month's jobs would otherwise end up
 * in the old request.
 */
export function serviceRequestKey(
  requests: readonly FleetServiceRequest[],
  truckId: string | null,
  truckPlate: string,
): string {
  const order = ({ submittedAt, id }: FleetServiceRequest) => `${submittedAt} ${id.padStart(12, '0')}`;
  const [latest] = ofTruck(requests, truckPlate)
    .filter(isServiceRequestSubmitted)
    .sort((one, other) => (order(one) < order(other) ? 1 : -1));
  return [`svc-draft-${truckId || 'x'}`, latest?.id].filter(Boolean).join('-after-');
}

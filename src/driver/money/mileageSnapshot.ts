import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { type DriverText, driverRequestStatusLabel } from '@/core/language/driverTexts';

/** Whether the driver can request something now, and if not, why. */
interface RequestAction {
  readonly canRequest: boolean;
  readonly reason: string;
}

export interface MileageStage {
  readonly id: string;
  readonly display: string;
  readonly name: string;
  readonly amount: unknown;
  /** Status of the driver's request, or of the stage if there is no request. */
  readonly status: string;
  /** Status of the stage itself. */
  readonly progress: string;
  readonly action: RequestAction;
}

export interface OverstayLocation {
  readonly id: string;
  readonly name: string;
  readonly arrival: string;
  readonly freeDays: string;
  readonly isByFullDays: boolean;
  readonly startsOn: string;
  readonly days: string;
  readonly rate: unknown;
  readonly amount: unknown;
  readonly explanation: string;
  readonly status: string;
  readonly action: RequestAction;
}

export interface AllowanceRequest {
  readonly id: string;
  readonly stageId: string;
  readonly locationId: string;
  readonly kind: string;
  readonly name: string;
  readonly amount: unknown;
  readonly status: string;
  readonly reason: string;
  /** The server's record, for the summary that the driver can share. */
  readonly source: JsonRecord;
}

/** What the driver can request for the trip, and the requests so far. The server calculates all of this. */
export interface DriverMileageSnapshot {
  readonly stages: readonly MileageStage[];
  readonly hasTemplate: boolean;
  readonly mileageAction: RequestAction;
  readonly locations: readonly OverstayLocation[];
  readonly overstayAction: RequestAction;
  readonly mileageRequests: readonly AllowanceRequest[];
  readonly overstayRequests: readonly AllowanceRequest[];
  /** Empty if unknown, like `truck` and `driver`. */
  readonly trip: string;
  readonly truck: string;
  readonly driver: string;
}

export function readMileageSnapshot(reply: unknown): DriverMileageSnapshot {
  const snapshot = isJsonRecord(reply) ? reply : {};
  const overstay = nestedRecord(snapshot, 'overstay') ?? {};
  return {
    stages: readRecords(snapshot.stages).map(readStage),
    hasTemplate: snapshot.templatePresent !== false,
    mileageAction: readAction(snapshot.mileageAction),
    locations: readRecords(overstay.locations).map(readLocation),
    overstayAction: readAction(overstay.action),
    mileageRequests: readRecords(snapshot.requests).map(readRequest),
    overstayRequests: readRecords(overstay.requests).map(readRequest),
    trip: fieldText(snapshot.tripNumber ?? snapshot.trip_number),
    truck: fieldText(snapshot.truckPlate ?? snapshot.truck_registration_number),
    driver: fieldText(snapshot.driverName ?? snapshot.driver_name),
  };
}

/** Swahili texts for stages that haven't been requested yet. */
const IN_SWAHILI: ReadonlyMap<string, readonly [display: string, reason: string]> = new Map([
  ['eligible', ['Unaweza kuomba sasa', '']],
  ['waiting', ['Bado', 'Lori bado halijafika hatua hii.']],
]);

/** Describes the state of a stage. The server sends only English, so known statuses are translated here. */
export function translateMileageStage({ display, name, status, progress, action }: MileageStage, t: DriverText) {
  const [stands, why] = IN_SWAHILI.get(progress) ?? [driverRequestStatusLabel(status).sw, ''];
  const isKnown = stands !== status && display !== name;
  return { display: t(isKnown ? stands : display, display), reason: t(why || action.reason, action.reason) };
}

function readAction(action: unknown): RequestAction {
  const { canRequest, reason } = isJsonRecord(action) ? action : {};
  return { canRequest: canRequest === true, reason: fieldText(reason) };
}

function readStage(stage: JsonRecord): MileageStage {
  return {
    id: fieldText(stage.id),
    display: fieldText(stage.display) || fieldText(stage.name),
    name: fieldText(stage.name),
    amount: stage.entitlement ?? stage.amount,
    status: fieldText(stage.requestStatus) || fieldText(stage.status),
    progress: fieldText(stage.status),
    action: readAction(stage.action),
  };
}

function readLocation(location: JsonRecord): OverstayLocation {
  return {
    id: fieldText(location.id),
    name: fieldText(location.name),
    arrival: fieldText(location.arrival),
    freeDays: fieldText(location.freeWaitingDays),
    isByFullDays: location.counting === 'completed_24h',
    startsOn: fieldText(location.overstayStartDate),
    days: fieldText(location.eligibleUnclaimedDays),
    rate: location.rate,
    amount: location.amount,
    explanation: fieldText(location.explanation),
    status: fieldText(location.requestStatus),
    action: readAction(location.action),
  };
}

function readRequest(request: JsonRecord): AllowanceRequest {
  return {
    id: fieldText(request.id),
    stageId: fieldText(request.stageId),
    locationId: fieldText(request.locationId ?? request.location_id),
    kind: fieldText(request.kind),
    name: fieldText(request.name),
    amount: request.amount,
    status: fieldText(request.status),
    reason: fieldText(request.reason) || fieldText(request.rejection_reason),
    source: request,
  };
}

type AllowanceKind = 'all' | 'mileage' | 'overstay';

/** Requests without a kind count as mileage. */
export function filterRequestsByKind(
  { mileageRequests, overstayRequests }: DriverMileageSnapshot,
  kind: AllowanceKind,
): readonly AllowanceRequest[] {
  return [...mileageRequests, ...overstayRequests].filter((request) => {
    const word = request.kind.toLowerCase();
    if (kind === 'overstay') return word.includes('over');
    return kind === 'all' || word.includes('mile') || !word.includes('over');
  });
}

/**
 * The same for each retry, so that a stage is requested only once. After a refusal the key changes, because the server
 * would answer with the refused request.
 */
export function mileageStageRequestKey({ mileageRequests }: DriverMileageSnapshot, stageId: string): string {
  const refused = mileageRequests.filter((request) => request.stageId === stageId && isRequestRefused(request));
  return ['mileage-stage', stageId, ...refused.map(({ id }) => id).sort()].join(':');
}

export function isRequestRefused({ status }: Pick<AllowanceRequest, 'status'>): boolean {
  return ['rejected', 'declined', 'refused'].includes(status.toLowerCase());
}

/** Requests for a stage or a location, including refused ones. Some servers send the location's name without its id. */
export function findRequestsForAllowance(
  { mileageRequests, overstayRequests, locations }: DriverMileageSnapshot,
  what: 'mileage' | 'overstay',
  id: string,
): readonly AllowanceRequest[] {
  const name = locations.find((location) => location.id === id)?.name;
  return what === 'mileage'
    ? mileageRequests.filter(({ stageId }) => stageId === id)
    : overstayRequests.filter((request) => (request.locationId ? request.locationId === id : request.name === name));
}

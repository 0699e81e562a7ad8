import { isJsonRecord } from '@/core/json/jsonRecord';

import {
  booleanOrNull,
  createListReader,
  createRowReader,
  keepRawValue,
  number,
  readTextList,
  text,
} from './createRowReader';

/**
 * The command center's data. The server works it out for the signed-in user, and no section works out the state of the
 * fleet itself.
 */
export type CommandCenterPayload = ReturnType<typeof readDocument>;
export type DailyFleetReport = NonNullable<CommandCenterPayload['dailyReport']>;
export type SpeedMonitorPayload = NonNullable<CommandCenterPayload['speedMonitor']>;
export type CommandCenterReviews = NonNullable<CommandCenterPayload['reviews']>;
export type SpeedMonitorSettings = ReturnType<typeof readSettings>;
export type GpsAttentionRow = ReturnType<typeof readGpsAttention>;
export type DocumentExpiryRow = ReturnType<typeof readDocumentExpiry>;
export type UnreadableDocumentDate = ReturnType<typeof readUnreadableDate>;
export type SpeedMonitorTruck = ReturnType<typeof readSpeedTruck>;
export type SpeedEvent = ReturnType<typeof readSpeedEvent>;
export type SmartAlert = ReturnType<typeof readSmartAlert>;
export type TripProgressRow = ReturnType<typeof readTripProgress>;
export type AvailableTruckRow = ReturnType<typeof readAvailableTruck>;
export type FleetIndexRow = ReturnType<typeof readFleetIndex>;
export type ReviewIssueRow = ReturnType<typeof readIssue>;
export type ReviewMapPoint = ReturnType<typeof readMapPoint>;
export type ReviewSearchRow = ReturnType<typeof readReviewSearch>;
export type GpsSignalRow = ReturnType<typeof readSignal>;
export type DeliveryFollowUpRow = ReturnType<typeof readDelivery>;
export type FuelReviewRow = ReturnType<typeof readFuel>;
export type DriverFollowUpRow = ReturnType<typeof readDriverFollowUp>;
export type FleetHistoryRow = ReturnType<typeof readHistory>;

/** "ok", "restricted" (not for this role) or "unavailable" (the check failed). If missing, the section is hidden. */
export type SectionStatus = string | undefined;

/** Used if the command center couldn't load: all checks count as failed. */
export const UNAVAILABLE_COMMAND_CENTER: CommandCenterPayload = {
  access: 'allowed',
  dataStatus: 'unavailable',
  unavailableSources: ['command-center'],
};

export function readCommandCenter(answer: unknown): CommandCenterPayload | null {
  return isJsonRecord(answer) ? readDocument(answer) : null;
}

const nested =
  <Read>(read: (row: Readonly<Record<string, unknown>>) => Read) =>
  (value: unknown) =>
    isJsonRecord(value) ? read(value) : undefined;

/** Unchanged, because the map leaves out trucks whose coordinates aren't numbers. */
const COORDINATES = { gpsLatitude: keepRawValue, gpsLongitude: keepRawValue };
const POSITION = { placeName: text, gpsTime: text, ...COORDINATES };
const TRIP = { tripId: text, tripNumber: text, customerName: text };

const readGpsAttention = createRowReader({
  ...POSITION,
  ...TRIP,
  plate: text,
  stoppedSince: text,
  stopped: booleanOrNull,
  longStop: booleanOrNull,
  offline: booleanOrNull,
  offlineAttention: booleanOrNull,
  routeStatus: text,
  origin: text,
  destination: text,
});

const readLateTrip = createRowReader({
  ...TRIP,
  plate: text,
  routeStatus: text,
  endDate: text,
  origin: text,
  destination: text,
  routes: createListReader(createRowReader({ customerName: text })),
  placeName: text,
  overdueDays: number,
});

const DOCUMENT = { documentId: text, plate: text, assetKind: text, documentName: text, status: text };
const readDocumentExpiry = createRowReader({ ...DOCUMENT, expiredDate: text, daysRemaining: number, reason: text });
const readUnreadableDate = createRowReader({ ...DOCUMENT, rawDate: text });

const readSpeedTruck = createRowReader({ ...POSITION, plate: text, speedKmh: number, movement: text });
const readSpeedEvent = createRowReader({
  plate: text,
  startedAt: text,
  speedKmh: number,
  limitKmh: number,
  durationMinutes: number,
  placeName: text,
  active: booleanOrNull,
  eventType: text,
});
const readSettings = createRowReader({
  speedLimitKmh: number,
  nightStart: text,
  nightEnd: text,
  canEdit: booleanOrNull,
});
const readMovement = createRowReader({ ...POSITION, ...TRIP, plate: text, movement: text, speedKmh: number });

const readSmartAlert = createRowReader({
  id: text,
  kind: text,
  severity: text,
  title: text,
  detail: text,
  action: text,
  plate: text,
  tripId: text,
  documentId: text,
  assetKind: text,
  eventTime: text,
  gpsTime: text,
});

const readContact = createRowReader({ e164: text, label: text, isPrimaryCall: booleanOrNull });
const readTripProgress = createRowReader({
  ...POSITION,
  ...TRIP,
  plate: text,
  trailerPlate: text,
  driverName: text,
  driverPhone: text,
  driverContacts: nested(
    createRowReader({ primaryCall: nested(readContact), contacts: createListReader(readContact) }),
  ),
  origin: text,
  destination: text,
  routeStatus: text,
  startDate: text,
  plannedEndDate: text,
  elapsedDays: number,
  overdueDays: number,
  eta: text,
  etaNote: text,
});

const readBorderWatch = createRowReader({
  plate: text,
  borderName: text,
  placeName: text,
  arrivalTime: text,
  gpsTime: text,
  minutesAtBorder: number,
  longerThanExpected: booleanOrNull,
  note: text,
});
const readAvailableTruck = createRowReader({ ...POSITION, truckId: text, plate: text, reason: text });
const readCargoTruck = createRowReader({
  ...COORDINATES,
  plate: text,
  tripId: text,
  tripNumber: text,
  delayed: booleanOrNull,
  placeName: text,
  destination: text,
});
const readCustomerCargo = createRowReader({
  customerName: text,
  activeTrips: number,
  trucks: createListReader(readCargoTruck),
});
const readFleetIndex = createRowReader({
  ...TRIP,
  plate: text,
  driverName: text,
  placeName: text,
  movement: text,
  atBorder: booleanOrNull,
  delayed: booleanOrNull,
  documentAttention: booleanOrNull,
  documentId: text,
  assetKind: text,
});

const readMapPoint = createRowReader({
  ...TRIP,
  plate: text,
  latitude: keepRawValue,
  longitude: keepRawValue,
  movement: text,
  stale: booleanOrNull,
  placeName: text,
  gpsTimeLabel: text,
});
const readReviewSearch = createRowReader({
  id: text,
  kind: text,
  label: text,
  plate: text,
  tripId: text,
  documentId: text,
});
const readIssue = createRowReader({ id: text, title: text, detail: text, plate: text, tripId: text, documentId: text });
const issues = createListReader(readIssue);

const readReviews = createRowReader({
  mapPoints: createListReader(readMapPoint),
  search: createListReader(readReviewSearch),
  idle: issues,
  gpsQuality: issues,
  borderQueue: issues,
  tripCompletion: issues,
  pod: issues,
  customers: issues,
  customerDelivery: issues,
  capacity: issues,
  trailers: issues,
  drivers: issues,
  driverHistory: issues,
  dataQuality: issues,
  inbox: issues,
  gpsCoverage: issues,
  consistency: issues,
  documents: issues,
  turnaround: issues,
  briefing: readTextList,
  handover: readTextList,
  mapNote: text,
  journeyNote: text,
  deviationNote: text,
  idleNote: text,
  podNote: text,
  driverNote: text,
  maintenanceNote: text,
  fuelNote: text,
  expensesNote: text,
  invoicesNote: text,
  receivablesNote: text,
  capacityNote: text,
  driverHistoryNote: text,
  turnaroundNote: text,
  invoicesStatus: text,
  utilization: nested(
    createRowReader({ period: text, active: number, available: number, inactive: number, note: text }),
  ),
});

const readTimeline = createRowReader({
  id: text,
  plate: text,
  title: text,
  kind: text,
  atLabel: text,
  tripNumber: text,
  detail: text,
  tripId: text,
});
const readSignal = createRowReader({
  plate: text,
  group: text,
  lastSignal: text,
  lastSignalLabel: text,
  minutesSilent: number,
  placeName: text,
  tripNumber: text,
  customerName: text,
  note: text,
});
const readDelivery = createRowReader({ ...TRIP, plate: text, missing: text, note: text });
const readMaintenance = createRowReader({ plate: text, odometerKm: number, readingDate: text, detail: text });
const readFuel = createRowReader({
  id: text,
  plate: text,
  litres: number,
  tripNumber: text,
  expenseDate: text,
  discrepancy: text,
  efficiencyKmPerLitre: number,
  note: text,
  tripId: text,
});
const readDriverFollowUp = createRowReader({
  id: text,
  plate: text,
  tripNumber: text,
  reasons: readTextList,
  driverName: text,
  driverPhone: text,
  tripId: text,
});
const readHistory = createRowReader({ id: text, plate: text, title: text, atLabel: text, source: text, at: text });

const readDocument = createRowReader({
  access: text,
  dataStatus: text,
  unavailableSources: readTextList,
  generatedAt: text,
  exportAllowed: booleanOrNull,
  dailyReport: nested(
    createRowReader({
      status: text,
      note: text,
      moving: number,
      stopped: number,
      offline: number,
      delayed: number,
      available: number,
      documentAlerts: number,
    }),
  ),
  longStops: createListReader(readGpsAttention),
  offlineAttention: createListReader(readGpsAttention),
  lateTrips: createListReader(readLateTrip),
  expiringDocuments: createListReader(readDocumentExpiry),
  unreadableDocumentDates: createListReader(readUnreadableDate),
  speedMonitor: nested(
    createRowReader({
      trucks: createListReader(readSpeedTruck),
      activeOverspeed: createListReader(readSpeedEvent),
      activeNight: createListReader(readSpeedEvent),
      history: createListReader(readSpeedEvent),
      settings: nested(readSettings),
    }),
  ),
  fleetMovement: createListReader(readMovement),
  smartAlerts: createListReader(readSmartAlert),
  tripProgress: createListReader(readTripProgress),
  tripProgressStatus: text,
  borderWatch: createListReader(readBorderWatch),
  borderWatchStatus: text,
  availableTrucks: createListReader(readAvailableTruck),
  availableTrucksStatus: text,
  customerCargo: createListReader(readCustomerCargo),
  customerCargoStatus: text,
  fleetIndex: createListReader(readFleetIndex),
  reviews: nested(readReviews),
  tripTimelines: createListReader(readTimeline),
  tripTimelineStatus: text,
  tripTimelineNote: text,
  gpsSignals: createListReader(readSignal),
  gpsSignalStatus: text,
  gpsSignalNote: text,
  deliveryFollowUp: createListReader(readDelivery),
  deliveryFollowUpStatus: text,
  deliveryFollowUpNote: text,
  maintenance: createListReader(readMaintenance),
  maintenanceStatus: text,
  maintenanceNote: text,
  fuelReview: createListReader(readFuel),
  fuelReviewStatus: text,
  fuelReviewNote: text,
  driverFollowUp: createListReader(readDriverFollowUp),
  driverFollowUpStatus: text,
  driverFollowUpNote: text,
  fleetHistory: createListReader(readHistory),
  fleetHistoryStatus: text,
  fleetHistoryNote: text,
});

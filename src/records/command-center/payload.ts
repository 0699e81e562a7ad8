import { isJsonRecord } from '@/core/json/jsonRecord';

import { asSent, flag, listOf, number, rowReader, text, texts } from './rowReader';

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
export const UNAVAILABLE_DOCUMENT: CommandCenterPayload = {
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
const COORDINATES = { gpsLatitude: asSent, gpsLongitude: asSent };
const POSITION = { placeName: text, gpsTime: text, ...COORDINATES };
const TRIP = { tripId: text, tripNumber: text, customerName: text };

const readGpsAttention = rowReader({
  ...POSITION,
  ...TRIP,
  plate: text,
  stoppedSince: text,
  stopped: flag,
  longStop: flag,
  offline: flag,
  offlineAttention: flag,
  routeStatus: text,
  origin: text,
  destination: text,
});

const readLateTrip = rowReader({
  ...TRIP,
  plate: text,
  routeStatus: text,
  endDate: text,
  origin: text,
  destination: text,
  routes: listOf(rowReader({ customerName: text })),
  placeName: text,
  overdueDays: number,
});

const DOCUMENT = { documentId: text, plate: text, assetKind: text, documentName: text, status: text };
const readDocumentExpiry = rowReader({ ...DOCUMENT, expiredDate: text, daysRemaining: number, reason: text });
const readUnreadableDate = rowReader({ ...DOCUMENT, rawDate: text });

const readSpeedTruck = rowReader({ ...POSITION, plate: text, speedKmh: number, movement: text });
const readSpeedEvent = rowReader({
  plate: text,
  startedAt: text,
  speedKmh: number,
  limitKmh: number,
  durationMinutes: number,
  placeName: text,
  active: flag,
  eventType: text,
});
const readSettings = rowReader({ speedLimitKmh: number, nightStart: text, nightEnd: text, canEdit: flag });
const readMovement = rowReader({ ...POSITION, ...TRIP, plate: text, movement: text, speedKmh: number });

const readSmartAlert = rowReader({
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

const readContact = rowReader({ e164: text, label: text, isPrimaryCall: flag });
const readTripProgress = rowReader({
  ...POSITION,
  ...TRIP,
  plate: text,
  trailerPlate: text,
  driverName: text,
  driverPhone: text,
  driverContacts: nested(rowReader({ primaryCall: nested(readContact), contacts: listOf(readContact) })),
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

const readBorderWatch = rowReader({
  plate: text,
  borderName: text,
  placeName: text,
  arrivalTime: text,
  gpsTime: text,
  minutesAtBorder: number,
  longerThanExpected: flag,
  note: text,
});
const readAvailableTruck = rowReader({ ...POSITION, truckId: text, plate: text, reason: text });
const readCargoTruck = rowReader({
  ...COORDINATES,
  plate: text,
  tripId: text,
  tripNumber: text,
  delayed: flag,
  placeName: text,
  destination: text,
});
const readCustomerCargo = rowReader({ customerName: text, activeTrips: number, trucks: listOf(readCargoTruck) });
const readFleetIndex = rowReader({
  ...TRIP,
  plate: text,
  driverName: text,
  placeName: text,
  movement: text,
  atBorder: flag,
  delayed: flag,
  documentAttention: flag,
  documentId: text,
  assetKind: text,
});

const readMapPoint = rowReader({
  ...TRIP,
  plate: text,
  latitude: asSent,
  longitude: asSent,
  movement: text,
  stale: flag,
  placeName: text,
  gpsTimeLabel: text,
});
const readReviewSearch = rowReader({
  id: text,
  kind: text,
  label: text,
  plate: text,
  tripId: text,
  documentId: text,
});
const readIssue = rowReader({ id: text, title: text, detail: text, plate: text, tripId: text, documentId: text });
const issues = listOf(readIssue);

const readReviews = rowReader({
  mapPoints: listOf(readMapPoint),
  search: listOf(readReviewSearch),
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
  briefing: texts,
  handover: texts,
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
  utilization: nested(rowReader({ period: text, active: number, available: number, inactive: number, note: text })),
});

const readTimeline = rowReader({
  id: text,
  plate: text,
  title: text,
  kind: text,
  atLabel: text,
  tripNumber: text,
  detail: text,
  tripId: text,
});
const readSignal = rowReader({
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
const readDelivery = rowReader({ ...TRIP, plate: text, missing: text, note: text });
const readMaintenance = rowReader({ plate: text, odometerKm: number, readingDate: text, detail: text });
const readFuel = rowReader({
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
const readDriverFollowUp = rowReader({
  id: text,
  plate: text,
  tripNumber: text,
  reasons: texts,
  driverName: text,
  driverPhone: text,
  tripId: text,
});
const readHistory = rowReader({ id: text, plate: text, title: text, atLabel: text, source: text, at: text });

const readDocument = rowReader({
  access: text,
  dataStatus: text,
  unavailableSources: texts,
  generatedAt: text,
  exportAllowed: flag,
  dailyReport: nested(
    rowReader({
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
  longStops: listOf(readGpsAttention),
  offlineAttention: listOf(readGpsAttention),
  lateTrips: listOf(readLateTrip),
  expiringDocuments: listOf(readDocumentExpiry),
  unreadableDocumentDates: listOf(readUnreadableDate),
  speedMonitor: nested(
    rowReader({
      trucks: listOf(readSpeedTruck),
      activeOverspeed: listOf(readSpeedEvent),
      activeNight: listOf(readSpeedEvent),
      history: listOf(readSpeedEvent),
      settings: nested(readSettings),
    }),
  ),
  fleetMovement: listOf(readMovement),
  smartAlerts: listOf(readSmartAlert),
  tripProgress: listOf(readTripProgress),
  tripProgressStatus: text,
  borderWatch: listOf(readBorderWatch),
  borderWatchStatus: text,
  availableTrucks: listOf(readAvailableTruck),
  availableTrucksStatus: text,
  customerCargo: listOf(readCustomerCargo),
  customerCargoStatus: text,
  fleetIndex: listOf(readFleetIndex),
  reviews: nested(readReviews),
  tripTimelines: listOf(readTimeline),
  tripTimelineStatus: text,
  tripTimelineNote: text,
  gpsSignals: listOf(readSignal),
  gpsSignalStatus: text,
  gpsSignalNote: text,
  deliveryFollowUp: listOf(readDelivery),
  deliveryFollowUpStatus: text,
  deliveryFollowUpNote: text,
  maintenance: listOf(readMaintenance),
  maintenanceStatus: text,
  maintenanceNote: text,
  fuelReview: listOf(readFuel),
  fuelReviewStatus: text,
  fuelReviewNote: text,
  driverFollowUp: listOf(readDriverFollowUp),
  driverFollowUpStatus: text,
  driverFollowUpNote: text,
  fleetHistory: listOf(readHistory),
  fleetHistoryStatus: text,
  fleetHistoryNote: text,
});

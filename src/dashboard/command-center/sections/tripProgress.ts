/*
 * Joins each trip with what the payload's other lists know about its truck, sorts the pairs and
 * writes their cards. The lists are indexed by normalized plate once per sort; each trip then
 * merges its own fields with the matching rows and hands them to presentTruck. Sorting and card
 * text both read the presented truck, so the order and the shown status agree. Pass the same now
 * to sorting and card building, or ages could contradict the status.
 */
import { compareTexts } from '@/core/text/compareTexts';
import { formatDarClock } from '@/records/command-center/gpsClock';
import type { CommandCenterPayload, SpeedEvent, TripProgressRow } from '@/records/command-center/payload';
import { normTruckPlate } from '@/records/trucks/plates';
import type { AlertCardContent } from '../AlertCard';
import { type DetailLine, joinWithDots, LOCATION_PENDING_LABEL } from '../cardTexts';
import { durationText, gpsAgeLabel, type PresentedTruck, presentTruck, statusLabel } from '../presentedTruck';

/** Rows by registration, because each trip looks for its truck in many lists. */
type ByPlate<Row> = ReadonlyMap<string, Row>;

/**
 * The first three maps keep whole rows of one list each, whereas places boils many lists down to
 * one name per plate.
 */
export interface TripLocationSources {
  readonly speed: ByPlate<NonNullable<NonNullable<CommandCenterPayload['speedMonitor']>['trucks']>[number]>;
  readonly movement: ByPlate<NonNullable<CommandCenterPayload['fleetMovement']>[number]>;
  readonly points: ByPlate<NonNullable<NonNullable<CommandCenterPayload['reviews']>['mapPoints']>[number]>;
  /** For each truck, the first known place in any of the lists. */
  readonly places: ReadonlyMap<string, string>;
}

export interface TripWithTruck {
  readonly trip: TripProgressRow;
  readonly truck: PresentedTruck;
}

/**
 * The position is the sort rank. indexOf gives -1 for a status that isn't listed, which would sort
 * before moving trucks, so a new status needs a place here.
 */
const STATUS_ORDER = ['moving', 'stopped', 'offline'];
/**
 * Used only if neither the overspeed event nor the monitor's settings give a limit.
 */
const DEFAULT_LIMIT_KMH = 80;
/**
 * Decides the "GPS data" line here, not the truck's status. An age of exactly 30 minutes already
 * counts as stale.
 */
const STALE_MS = 30 * 60_000;

/**
 * Treats the pending label as no place. Otherwise the placeholder in an early list would block a
 * real name in a later one.
 */
export function storedPlaceName(place: string | null | undefined): string {
  return place && place !== LOCATION_PENDING_LABEL ? place : '';
}

/** Some lists have coordinates as text. */
export function storedCoord(value: unknown): number | null {
  // Number('') is 0, which would pass for a real coordinate, so blank text stays text and ends as
  // null. "-6.8" becomes -6.8, "abc" becomes NaN and then null, and a real 0 is kept.
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

function tripPlaces(document: CommandCenterPayload): TripLocationSources {
  const { speedMonitor, fleetMovement, reviews, customerCargo } = document;
  const places = new Map<string, string>();
  // The order is the priority: the first list with a usable name for a plate wins. A place from
  // the speed monitor's trucks therefore beats one from the fleet index.
  const lists: readonly (readonly { readonly plate?: string; readonly placeName?: string }[] | undefined)[] = [
    speedMonitor?.trucks,
    speedMonitor?.activeOverspeed,
    speedMonitor?.activeNight,
    speedMonitor?.history,
    fleetMovement,
    document.longStops,
    document.offlineAttention,
    document.availableTrucks,
    document.borderWatch,
    document.fleetIndex,
    reviews?.mapPoints,
    customerCargo?.flatMap(({ trucks = [] }) => trucks),
  ];
  for (const { plate, placeName } of lists.flatMap((list) => list ?? [])) {
    const key = normTruckPlate(plate);
    const place = storedPlaceName(placeName);
    if (key && place && !places.has(key)) places.set(key, place);
  }
  return {
    speed: byPlate(speedMonitor?.trucks),
    movement: byPlate(fleetMovement),
    points: byPlate(reviews?.mapPoints),
    places,
  };
}

function byPlate<Row extends { readonly plate?: string }>(rows: readonly Row[] = []): ByPlate<Row> {
  const found = new Map<string, Row>();
  for (const row of rows) {
    const plate = normTruckPlate(row.plate);
    // Rows with an empty normalized plate are skipped, or trucks without a plate would match one
    // another. Among duplicates the first row stays.
    if (plate && !found.has(plate)) found.set(plate, row);
  }
  return found;
}

export function verifiedPlace(
  plate: string | undefined,
  { places }: TripLocationSources,
  ownPlace: string | undefined,
): string {
  // The trip's own place wins unless it is empty or pending. The result is empty if no list knows
  // a place either.
  return storedPlaceName(ownPlace) || (places.get(normTruckPlate(plate)) ?? '');
}

/** The truck of a trip, with data from all lists of the command center. */
export function tripGps(
  trip: TripProgressRow,
  document: CommandCenterPayload,
  known: TripLocationSources,
  now: number,
) {
  const key = normTruckPlate(trip.plate);
  const speed = known.speed.get(key);
  const movement = known.movement.get(key);
  const point = known.points.get(key);
  // Takes the first usable coordinate in the order given. The test is for null and not for falsy
  // values, so a coordinate of 0 isn't skipped.
  const first = (values: readonly unknown[]) => values.map(storedCoord).find((value) => value !== null);
  // The || for gpsTime moves past empty text, while ?? for movement moves only past a missing
  // value. The speed row's time is preferred, since the speed comes from that row.
  return presentTruck(
    {
      plate: trip.plate || speed?.plate,
      speedKmh: speed?.speedKmh,
      movement: speed?.movement ?? movement?.movement,
      placeName: verifiedPlace(trip.plate, known, trip.placeName),
      gpsTime: speed?.gpsTime || trip.gpsTime || movement?.gpsTime,
      gpsLatitude: first([trip.gpsLatitude, speed?.gpsLatitude, movement?.gpsLatitude, point?.latitude]),
      gpsLongitude: first([trip.gpsLongitude, speed?.gpsLongitude, movement?.gpsLongitude, point?.longitude]),
    },
    document.speedMonitor,
    now,
  );
}

/** Moving trucks first, then stopped and offline ones. */
export function sortTripsByTruckStatus(document: CommandCenterPayload, now: number): readonly TripWithTruck[] {
  const known = tripPlaces(document);
  // map makes a new array, so sorting in place doesn't reorder the payload. Within one status,
  // trips go by their plate as stored, and a missing plate compares as empty text.
  return (document.tripProgress ?? [])
    .map((trip) => ({ trip, truck: tripGps(trip, document, known, now) }))
    .sort(
      (a, b) =>
        STATUS_ORDER.indexOf(a.truck.status) - STATUS_ORDER.indexOf(b.truck.status) ||
        compareTexts(a.trip.plate ?? '', b.trip.plate ?? ''),
    );
}

type TripCard = Required<Pick<AlertCardContent, 'title' | 'status' | 'place' | 'summary' | 'notice' | 'lines'>>;

export function buildTripProgressCard(
  { trip, truck }: TripWithTruck,
  document: CommandCenterPayload,
  now: number,
): TripCard {
  const { status, gpsMs, placeName } = truck;
  const isOffline = status === 'offline';
  // The status already says that the truck is offline, so the age loses that word: "Offline · last
  // seen 31 min ago" becomes "Last seen 31 min ago". An offline truck's age goes beside its place,
  // the age of others into the status.
  const age = isOffline ? gpsAgeLabel(gpsMs, now, true).replace(/^Offline · l/, 'L') : '';
  const notices = runningNotices(truck, document);
  // Zero or missing days add nothing to the summary; 2 gives "2 days overdue".
  const overdueDays = trip.overdueDays ?? 0;
  return {
    title: `${trip.plate || 'Plate was not stored'} · Trip ${trip.tripNumber || 'number was not stored'}`,
    status: joinWithDots([statusLabel(status), speedText(truck), !isOffline && gpsAgeLabel(gpsMs, now)]),
    place: joinWithDots([placeName ? `📍 ${placeName}` : LOCATION_PENDING_LABEL, age]),
    summary: joinWithDots([customerOf(trip), overdueDays > 0 && `${overdueDays} days overdue`]),
    notice: notices.join(' · '),
    lines: [
      ...tripLines(trip, truck, now),
      ...numbered('Alert', notices),
      ...numbered('Earlier alert', earlier(trip, document)),
    ],
  };
}

function customerOf({ customerName }: TripProgressRow): string {
  return customerName || 'Customer was not stored';
}

/**
 * A speed of zero is a stored value and reads "0 km/h".
 */
function speedText({ speedKmh }: PresentedTruck): string {
  return speedKmh === null ? 'Speed was not stored' : `${speedKmh} km/h`;
}

function runningNotices(
  { overspeed, night }: PresentedTruck,
  { speedMonitor }: CommandCenterPayload,
): readonly string[] {
  const duration = ({ durationMinutes }: SpeedEvent) => durationText(durationMinutes) || 'an unstored duration';
  // The event's own limit comes before the general setting. With a setting of 70, no limit on the
  // event and 61 minutes, the text is "Speed limit 70 km/h · Overspeed for 1 h 1 min".
  const limit = overspeed?.limitKmh ?? speedMonitor?.settings?.speedLimitKmh ?? DEFAULT_LIMIT_KMH;
  return [
    ...(overspeed ? [`Speed limit ${limit} km/h · Overspeed for ${duration(overspeed)}`] : []),
    ...(night ? [`Night driving for ${duration(night)}`] : []),
  ];
}

/** The truck's latest alerts that are over. */
function earlier({ plate }: TripProgressRow, { speedMonitor }: CommandCenterPayload): readonly string[] {
  // An empty key must match nothing. Without that check in the filter, a trip without a plate
  // would collect the events that have none.
  const key = normTruckPlate(plate);
  // Nothing is sorted here: the first three matches are taken, so which alerts count as latest
  // rests on the order of history. Any event type but 'overspeed' reads as night driving.
  return (speedMonitor?.history ?? [])
    .filter((event) => !event.active && key !== '' && normTruckPlate(event.plate) === key)
    .slice(0, 3)
    .map(({ eventType, startedAt, durationMinutes }) =>
      joinWithDots([
        eventType === 'overspeed' ? 'Overspeed' : 'Night driving',
        formatDarClock(startedAt) || 'start was not stored',
        durationText(durationMinutes) || 'duration was not stored',
      ]),
    );
}

/**
 * Numbers start at 1, so two notices become "Alert 1" and "Alert 2".
 */
function numbered(label: string, values: readonly string[]): readonly DetailLine[] {
  return values.map((value, index) => ({ label: `${label} ${index + 1}`, value }));
}

function tripLines(trip: TripProgressRow, truck: PresentedTruck, now: number): readonly DetailLine[] {
  const { gpsMs } = truck;
  // A count of 0 reads "0 days"; only a value that isn't a number gets the missing text.
  const days = (count: number | null | undefined, missing: string) =>
    typeof count === 'number' ? `${count} days` : missing;
  // The lines and their order are the same for each trip, because a missing value becomes a
  // sentence instead of removing its line. The phone line tells whether driverPhone is filled and
  // doesn't show the number.
  const lines: readonly (readonly [label: string, value: string])[] = [
    ['GPS status', statusLabel(truck.status)],
    ['Speed', speedText(truck)],
    ['Location', truck.placeName ?? LOCATION_PENDING_LABEL],
    ['Last GPS', gpsMs === null ? 'GPS time was not stored' : `${formatDarClock(new Date(gpsMs))} Tanzania`],
    ['GPS data', gpsMs === null ? 'Not recorded' : now - gpsMs >= STALE_MS ? 'Stale' : 'Current'],
    ['Customer', customerOf(trip)],
    ['Trailer', trip.trailerPlate || 'Trailer registration was not stored'],
    ['Driver', trip.driverName || 'Driver name was not stored'],
    ['Driver phone', trip.driverPhone ? 'Verified number available' : 'No verified driver phone is stored'],
    ['From', trip.origin || 'Origin was not stored'],
    ['To', trip.destination || 'Destination was not stored'],
    ['Route status', trip.routeStatus || 'Route status was not stored'],
    ['Started', trip.startDate || 'Start date was not stored'],
    ['Planned end', trip.plannedEndDate || 'Planned end date was not stored'],
    ['Elapsed', days(trip.elapsedDays, 'Start date was not stored')],
    ['Overdue', days(trip.overdueDays, 'No overdue duration is stored')],
    ['Arrival time', trip.eta || trip.etaNote || 'No reliable arrival time is stored'],
  ];
  return lines.map(([label, value]) => ({ label, value }));
}

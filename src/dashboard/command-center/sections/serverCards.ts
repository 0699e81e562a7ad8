/*
 * Turns rows of the command center payload into alert cards, with a separate builder for each kind
 * of list. Rows keep their order, and missing values become sentences that say so. Each card's
 * open action passes a target made from its row to the shared handler. The two GPS builders go
 * through gpsCards and differ only in section name, summary and detail lines.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import {
  buildGpsTarget,
  buildTripTarget,
  type OpenTargetHandler,
  operationsOpenTarget,
} from '@/navigation/opening/openTargets';
import { borderClock, formatDar, storedGpsTime } from '@/records/command-center/gpsClock';
import type {
  CommandCenterPayload,
  DocumentExpiryRow,
  GpsAttentionRow,
  SmartAlert,
} from '@/records/command-center/payload';
import type { AlertCardContent } from '../AlertCard';
import {
  daysLabel,
  durationLabel,
  eventLabel,
  FIELD_NOT_INCLUDED_LABEL,
  joinWithDots,
  mapAction,
  placeTitle,
  priorityLabel,
  routeLine,
  shown,
} from '../cardTexts';
import { documentDays, documentReason, documentTarget } from '../documentAlerts';
import { conditionLine, gpsDetailLines } from '../gpsDetailLines';

/**
 * SectionCards compares the key with the one open key that sections share, so it must be unique
 * across sections and not just within one. The section's name at its start ensures that.
 */
export interface KeyedAlertCard extends AlertCardContent {
  /** The section's name and the card's position in it. */
  readonly key: string;
}

const NO_PLATE = 'Plate was not stored';

function line(label: string, value: string) {
  return { label, value };
}

export function buildSmartAlertCards(data: CommandCenterPayload, onOpen: OpenTargetHandler): readonly KeyedAlertCard[] {
  return (data.smartAlerts ?? []).map((alert, place) => {
    const { kind, severity, eventTime, gpsTime, plate } = alert;
    // A border alert's clock gets both the event time and a stored GPS time, and brings its own
    // label. The summary names that label only when it isn't "Event time", so another kind of time
    // isn't taken for the event's.
    const time =
      kind === 'border'
        ? borderClock(eventTime, storedGpsTime(gpsTime, plate, data.borderWatch ?? []))
        : line('Event time', eventLabel(eventTime));
    const priority = priorityLabel(severity);
    return {
      key: `Smart alerts ${place}`,
      title: alert.title || 'Alert title was not stored',
      summary: joinWithDots([priority, time.label === 'Event time' ? time.value : `${time.label} ${time.value}`]),
      lines: [
        line('Priority', priority),
        line('Why', alert.detail || 'No further detail was stored'),
        time,
        line('Action', alert.action || 'Open the related screen'),
        line('Truck or trailer', plate || 'Registration was not stored'),
      ],
      action: alertAction(alert),
      // The new kind must come after the spread, because the alert has a kind of its own. That
      // one, such as 'overdue_trip', moves to alertKind.
      onOpen: () => onOpen(operationsOpenTarget({ ...alert, kind: 'smartAlert', alertKind: kind })),
    };
  });
}

/**
 * Picks only the button's text. The destination comes from operationsOpenTarget, so the two must
 * agree when a kind of alert is added. Kinds not named here read "Open in GPS".
 */
function alertAction({ kind }: SmartAlert): string {
  if (kind === 'document') return 'Open document';
  return kind === 'overdue_trip' ? 'Open trip' : 'Open in GPS';
}

export function buildBorderCards(data: CommandCenterPayload, onOpen: OpenTargetHandler): readonly KeyedAlertCard[] {
  return (data.borderWatch ?? []).map((row, place) => {
    const { plate, gpsTime, minutesAtBorder: minutes, note } = row;
    const border = row.borderName || 'Border name was not stored';
    // The type check keeps zero as a real stay of "0 h 0 min". For 135 minutes the result is "2 h
    // 15 min".
    const stay =
      typeof minutes === 'number'
        ? `${Math.floor(minutes / 60)} h ${minutes % 60} min`
        : 'Stay duration was not calculated';
    // The longerThanExpected flag alone chooses the attention text; the minutes aren't compared
    // with 120 here. Without a GPS time its line is left out, while the other lines stay and say
    // what is missing.
    return {
      key: `Border monitoring ${place}`,
      title: joinWithDots([plate || NO_PLATE, border]),
      place: placeTitle(row),
      summary: row.longerThanExpected
        ? 'Longer than the 120-minute border attention window'
        : note || 'Border note was not stored',
      lines: [
        line('Border', border),
        line('Arrival', row.arrivalTime ? eventLabel(row.arrivalTime) : 'Arrival time was not verified'),
        ...(gpsTime ? [line('Last GPS update', borderClock(null, gpsTime).value)] : []),
        line('Time there', stay),
        line('Note', note || 'No border note was stored'),
      ],
      action: 'Open in GPS',
      onOpen: () => onOpen(buildGpsTarget(plate)),
    };
  });
}

export function buildAvailableTruckCards(
  data: CommandCenterPayload,
  onOpen: OpenTargetHandler,
): readonly KeyedAlertCard[] {
  return (data.availableTrucks ?? []).map((row, place) => {
    // If formatDar gives no text, the card shows the stored time unchanged and without "Dar".
    const clock = formatDar(row.gpsTime);
    return {
      key: `Available trucks ${place}`,
      title: row.plate || NO_PLATE,
      place: placeTitle(row),
      summary: 'Potentially available. This does not assign the truck.',
      lines: [
        line('Check', row.reason || 'The availability check was not stored'),
        line('Last GPS', clock ? `${clock} Dar` : row.gpsTime || 'Last GPS update was not stored'),
      ],
      action: 'Open in GPS',
      onOpen: () => onOpen(buildGpsTarget(row.plate)),
      onMap: mapAction(row),
    };
  });
}

export function buildCustomerCargoCards(
  data: CommandCenterPayload,
  onOpen: OpenTargetHandler,
): readonly KeyedAlertCard[] {
  // Makes a card for each truck, not for each customer: three trucks give three cards, and a
  // customer without trucks gives none. activeTrips belongs to the customer and is repeated on
  // each of those cards.
  return (data.customerCargo ?? []).flatMap(({ customerName, activeTrips, trucks = [] }, customer) => {
    // These links search by the customer's name, whereas the card itself opens the truck's trip. A
    // missing name leaves the search empty.
    const openFor = (label: string, openModuleId: ModuleId) => {
      return { label, onPress: () => onOpen({ openModuleId, openSearchQuery: customerName ?? '' }) };
    };
    // The truck's position starts again at 0 for each customer, so the key needs both positions.
    return trucks.map((truck, place) => ({
      key: `Customer cargo ${customer} ${place}`,
      title: customerName || 'Customer name was not stored',
      place: placeTitle(truck),
      summary: joinWithDots([
        truck.plate || NO_PLATE,
        truck.delayed ? 'Delayed' : 'On time',
        `${activeTrips ?? 0} active`,
      ]),
      lines: [
        line('Truck', truck.plate || NO_PLATE),
        line('Trip', truck.tripNumber || 'Trip number was not stored'),
        line('Delayed', truck.delayed ? 'Yes' : 'No'),
        line('Last location', placeTitle(truck)),
        line('Destination', truck.destination || 'Destination was not stored'),
      ],
      action: 'Open trip',
      onOpen: () => onOpen(buildTripTarget(truck.plate, truck.tripId)),
      onMap: mapAction(truck),
      links: [openFor('Open trips', 'trips'), openFor('Open invoices', 'invoices'), openFor('Customer', 'customers')],
    }));
  });
}

export function buildLongStopCards(
  rows: readonly GpsAttentionRow[],
  now: number,
  onOpen: OpenTargetHandler,
): readonly KeyedAlertCard[] {
  // The duration runs from stoppedSince to now, and an empty label gives way to the missing text.
  return gpsCards('Stopped too long', rows, onOpen, (row) => ({
    summary: durationLabel(row.stoppedSince, now) || 'Stop duration was not stored',
    lines: gpsDetailLines(row, now, true),
  }));
}

export function buildGpsAttentionCards(
  rows: readonly GpsAttentionRow[],
  now: number,
  onOpen: OpenTargetHandler,
): readonly KeyedAlertCard[] {
  return gpsCards('GPS needs attention', rows, onOpen, (row) => ({
    summary: conditionLine(row) || 'GPS condition was not stored',
    lines: gpsDetailLines(row, now, false),
  }));
}

/**
 * Holds what the two GPS lists have in common. The callback supplies the summary and lines, and
 * its result is spread first so that the shared fields win.
 */
function gpsCards(
  section: string,
  rows: readonly GpsAttentionRow[],
  onOpen: OpenTargetHandler,
  words: (row: GpsAttentionRow) => Pick<KeyedAlertCard, 'summary' | 'lines'>,
): readonly KeyedAlertCard[] {
  return rows.map((row, place) => ({
    ...words(row),
    key: `${section} ${place}`,
    title: shown(row.plate),
    place: placeTitle(row),
    action: 'Open in GPS',
    onOpen: () => onOpen(buildGpsTarget(row.plate)),
    onMap: mapAction(row),
  }));
}

export function buildLateTripCards(
  { lateTrips = [] }: CommandCenterPayload,
  onOpen: OpenTargetHandler,
): readonly KeyedAlertCard[] {
  return lateTrips.map((row, place) => {
    const { plate, tripId, tripNumber, routeStatus, endDate, origin, destination, routes = [] } = row;
    // Older servers don't send these fields. That isn't the same as an empty value.
    const hasRoute = origin !== undefined;
    // hasRoute lets routeLine tell a route that wasn't sent from an empty one. The summary drops
    // the route when it wasn't sent.
    const route = routeLine(origin, destination, hasRoute);
    // A trip can have several routes and so several customers. Missing names are dropped before
    // joining, or they would leave stray commas.
    const customers = routes.map(({ customerName }) => customerName).filter(Boolean);
    // An undefined tripNumber wasn't sent, so the trip's ID is shown instead; an empty one says
    // that it wasn't stored. routeStatus makes the same distinction.
    return {
      key: `Late trips ${place}`,
      title: `${shown(plate)} · trip ${shown(tripNumber)}`,
      summary: joinWithDots([`Ended ${shown(endDate)}`, hasRoute && route]),
      lines: [
        line('Trip', tripNumber === undefined ? shown(tripId) : tripNumber || 'Trip number was not stored'),
        line(
          'Status',
          routeStatus === undefined ? FIELD_NOT_INCLUDED_LABEL : routeStatus || 'Route status was not stored',
        ),
        line('Ended', shown(endDate)),
        line('Route', route),
        line('Customer', customers.join(', ') || 'No customer on this trip'),
      ],
      action: 'Open trip',
      onOpen: () => onOpen(buildTripTarget(plate, tripId)),
    };
  });
}

export function buildDocumentExpiryCards(
  rows: readonly DocumentExpiryRow[],
  onOpen: OpenTargetHandler,
): readonly KeyedAlertCard[] {
  return rows.map((row, place) => {
    const name = row.documentName || 'Document type name was not returned';
    const [reason, days] = [documentReason(row), daysLabel(documentDays(row))];
    // Any assetKind but 'trailer' reads as a truck, a missing one included. The expiry date is
    // shown as stored, while the days come from documentDays.
    return {
      key: `Document expiry ${place}`,
      title: joinWithDots([shown(row.plate), name]),
      summary: joinWithDots([reason, days]),
      lines: [
        line('Asset', row.assetKind === 'trailer' ? 'Trailer' : 'Truck'),
        line('Document', name),
        line('Expiry', row.expiredDate || 'Expiry date was not stored'),
        line('Days', days),
        line('Reason', reason),
        line('Recorded status', row.status || 'Recorded status was not stored'),
      ],
      action: 'Open document',
      onOpen: () => onOpen(documentTarget(row)),
    };
  });
}

/*
 * Assembles the home screen's fleet overview from one set of records at one moment. It first
 * derives shared lists, such as the open trips, the fleet with its positions, the late trips and
 * the documents about to run out, and then shapes them into the sections of the result. Trucks,
 * trips and documents are joined by number plate. Checks listed as unfinished empty the lists that
 * depend on them, and the status fields tell that apart from a fleet with nothing to report. The
 * right to manage changes only the export and edit flags, not the data.
 */
import { businessDay } from '@/core/time/businessTime';
import { formatDar } from '@/records/command-center/gpsClock';

import { groupedBy } from '../listPages';
import { findCorridor } from '../records/corridors';
import type { Records } from '../records/records';
import type { Route } from '../records/routes';
import type { VehicleDocument } from '../records/vehicleDocuments';
import { liveVehicles } from './liveVehicles';

const MINUTE_MS = 60_000;
/**
 * A day has 1440 minutes, so this is 86,400,000 milliseconds.
 */
const DAY_MS = 1440 * MINUTE_MS;

/** The fleet overview on the home screen. Its times are in UTC, without a time zone. */
export function commandCenter(records: Records, mayManage: boolean) {
  const { trucks, routes, speedMonitor } = records;
  // Read once, so that all ages and timestamps in the result refer to the same moment.
  const now = Date.now();
  const finished = (check: string) => !speedMonitor.unfinishedChecks.includes(check);
  // Turns an age in minutes into a timestamp. Cutting the ISO text to 19 characters removes the
  // milliseconds and the Z, and the T becomes a space.
  const utc = (minutesAgo: number) =>
    new Date(now - minutesAgo * MINUTE_MS).toISOString().slice(0, 19).replace('T', ' ');
  const label = (minutesAgo: number) => formatDar(utc(minutesAgo));

  const open = routes.filter(({ status }) => status === 'open');
  // Keyed by plate, because a live vehicle is known here by its name and not by a truck id. If two
  // open routes had the same truck, the later one in the list would win.
  const tripOf = new Map(open.map((route) => [route.truck_registration_number, route]));
  // Without the GPS check the fleet is empty, and so is everything derived from it: the moving,
  // standing and silent trucks, the stops, the speed history and the map points.
  const fleet = finished('gps')
    ? liveVehicles(records, true).vehicles.map((vehicle, index) => {
        // Every ninth vehicle is silent, beginning with index 8. Its last signal is then 95 + 8 *
        // 7 = 151 minutes old, while the signals of the others are 0 to 7 minutes old.
        const isSilent = index % 9 === 8;
        // Indexes 3, 16, 29 and so on get 96 km/h. A silent vehicle counts as offline whatever its
        // speed, because the movement below tests silence first.
        const speedKmh = index % 13 === 3 ? 96 : vehicle.speed;
        return {
          plate: vehicle.name,
          placeName: index % 17 === 5 ? null : vehicle.locationLabel,
          gpsTime: utc(isSilent ? 95 + index * 7 : index % 9),
          gpsLatitude: vehicle.latitude,
          gpsLongitude: vehicle.longitude,
          speedKmh,
          movement: isSilent ? 'offline' : speedKmh > 0 ? 'moving' : 'stopped',
          isSilent,
        };
      })
    : [];
  // Each vehicle has exactly one movement, and offline is the same as silent. The three lists
  // therefore don't overlap, and their lengths add up to the size of the fleet.
  const driving = fleet.filter(({ movement }) => movement === 'moving');
  const standing = fleet.filter(({ movement }) => movement === 'stopped');
  const silent = fleet.filter(({ isSilent }) => isSilent);
  // Joins a vehicle to its open trip by plate. For a truck without one, the trip fields are
  // undefined and the position is still given.
  const truckOnTrip = ({ plate, placeName, gpsTime, gpsLatitude, gpsLongitude }: (typeof fleet)[number]) => {
    const route = tripOf.get(plate);
    return {
      plate,
      placeName,
      gpsTime,
      gpsLatitude,
      gpsLongitude,
      tripId: route?.trip_id,
      tripNumber: route?.trip_number,
      routeStatus: route?.current_stage,
      origin: route?.initial_location,
      destination: route?.final_location,
      customerName: route?.customer_name,
    };
  };

  // Starts from the moving trucks, so a silent one never shows up as speeding. Driving at exactly
  // the limit isn't overspeed.
  const activeOverspeed = driving
    .filter(({ speedKmh }) => speedKmh > speedMonitor.speedLimitKmh)
    .map((truck) => ({
      plate: truck.plate,
      startedAt: utc(12),
      speedKmh: truck.speedKmh,
      limitKmh: speedMonitor.speedLimitKmh,
      durationMinutes: 12,
      placeName: truck.placeName,
    }));
  // The stops began 190, 245, 300, 355 and 410 minutes ago, all more than three hours. The smart
  // alerts compute their times with the same formula and take the first three stops in the same
  // order, so a change here has to be made there too.
  const longStops = standing.slice(0, 5).map((truck, index) => ({
    ...truckOnTrip(truck),
    stoppedSince: utc(190 + index * 55),
    stopped: true,
    longStop: true,
  }));
  const offlineAttention = silent.map((truck) => ({ ...truckOnTrip(truck), offline: true, offlineAttention: true }));
  const trips = open.map((route) => tripProgress(route, now));
  // Trips without a corridor have 0 overdue days and can't be late. While this check is unfinished
  // the list is empty, so no truck is marked as delayed.
  const late = finished('lateTrips') ? trips.filter(({ overdueDays }) => overdueDays > 0) : [];
  // Expired documents have negative days and are included. The limit of 30 is the one that
  // separates expiring from valid when the documents are seeded. Truck documents come first, so
  // sections that take only the first few prefer them to trailer documents.
  const papers = finished('documents')
    ? [...records.truckDocuments, ...records.trailerDocuments].filter(
        ({ days_until_expiry }) => days_until_expiry <= 30,
      )
    : [];
  const atBorder = open.filter(({ current_stage }) => current_stage === 'Border').slice(0, 6);
  // An active truck is free if no trip is open for it. This uses the truck's own counter and not
  // the open routes above.
  const free = trucks.filter(({ is_active, open_trip_count }) => is_active && open_trip_count === 0);
  const byCustomer = groupedBy(open, ({ customer_name }) => customer_name);
  // A section is ok only if all the checks it names are finished.
  const status = (...checks: readonly string[]) => (checks.every(finished) ? 'ok' : 'unavailable');
  // Finds a truck's position by plate for the free trucks and the customers' cargo. It is empty
  // without GPS data, and the place names are then undefined.
  const placeOf = new Map(fleet.map((truck) => [truck.plate, truck]));

  // A single unfinished check makes the overall data status unavailable, even if other sections
  // are complete. If only the documents are unfinished, for example, the daily report still has
  // its counts of moving and stopped trucks.
  return {
    access: 'allowed',
    dataStatus: speedMonitor.unfinishedChecks.length > 0 ? 'unavailable' : 'ok',
    unavailableSources: speedMonitor.unfinishedChecks,
    generatedAt: new Date(now).toISOString(),
    exportAllowed: mayManage,
    dailyReport: finished('gps')
      ? {
          status: 'ok',
          moving: driving.length,
          stopped: standing.length,
          offline: silent.length,
          delayed: late.length,
          available: free.length,
          documentAlerts: papers.length,
        }
      : { status: 'unavailable' },
    longStops,
    offlineAttention,
    lateTrips: late.map((trip) => ({
      ...trip,
      endDate: trip.plannedEndDate,
      routes: [{ customerName: trip.customerName }],
    })),
    expiringDocuments: papers.map(expiringPaper),
    unreadableDocumentDates: papers.slice(0, 1).map((paper) => ({
      ...expiringPaper(paper),
      documentId: `${paper.id}-copy`,
      rawDate: '31/02/2026',
    })),
    speedMonitor: {
      trucks: fleet,
      activeOverspeed,
      activeNight: driving.slice(2, 3).map(({ plate, placeName }) => {
        // At most one truck is listed, the third of the moving ones, and none if fewer than three
        // are moving.
        return { plate, placeName, startedAt: utc(80), speedKmh: null, durationMinutes: 80 };
      }),
      history: driving.slice(0, 8).map(({ plate, placeName }, index) => ({
        plate,
        placeName,
        startedAt: utc(1500 + index * 200),
        speedKmh: 88 + index,
        durationMinutes: 9 + index * 8,
        active: false,
        eventType: index % 2 === 0 ? 'overspeed' : 'night',
      })),
      settings: { ...speedMonitor, canEdit: mayManage },
    },
    smartAlerts: [
      ...longStops.slice(0, 3).map((stop, index) => ({
        id: `stop-${stop.plate}`,
        kind: 'long_stop',
        severity: 'warning',
        title: `${stop.plate} has stood for more than 3 hours`,
        detail: `Near ${stop.placeName ?? 'an unknown place'}`,
        action: 'Call the driver',
        plate: stop.plate,
        tripId: stop.tripId,
        eventTime: utc(190 + index * 55),
      })),
      ...offlineAttention.slice(0, 2).map(({ plate, gpsTime }) => ({
        id: `gps-${plate}`,
        kind: 'gps_offline',
        severity: 'warning',
        title: `${plate} sends no position`,
        detail: 'The tracker has been silent for more than 90 minutes',
        plate,
        eventTime: gpsTime,
      })),
      ...late.slice(0, 3).map(({ plate, tripId, tripNumber, overdueDays }) => ({
        id: `late-${tripId}`,
        kind: 'overdue_trip',
        severity: 'critical',
        title: `Trip ${tripNumber} of ${plate} is late`,
        detail: `${overdueDays} days past its planned end`,
        plate,
        tripId,
        eventTime: utc(overdueDays * 1440),
      })),
      ...papers.slice(0, 3).map((paper) => ({
        id: `paper-${paper.id}`,
        kind: 'document',
        severity: 'medium',
        title: `${plateOf(paper)} ${paper.document_type_name}`,
        detail: `Runs out on ${paper.expired_date}`,
        plate: plateOf(paper),
        documentId: paper.id,
        assetKind: paper.truck_id ? 'truck' : 'trailer',
        eventTime: paper.expired_date,
      })),
    ],
    tripProgress: trips,
    tripProgressStatus: 'ok',
    borderWatch: atBorder.map((route, index) => ({
      plate: route.truck_registration_number,
      borderName: route.border_name,
      placeName: route.border_name,
      arrivalTime: index === 0 ? null : utc(60 + index * 45),
      gpsTime: utc(index),
      minutesAtBorder: 45 + index * 45,
      longerThanExpected: index > 1,
      note: 'Inside the approximate fence',
    })),
    borderWatchStatus: status('gps'),
    availableTrucks: free.map(({ id, registration_number }) => ({
      truckId: id,
      plate: registration_number,
      reason: 'Its last trip is closed',
      placeName: placeOf.get(registration_number)?.placeName,
    })),
    availableTrucksStatus: 'ok',
    customerCargo: [...byCustomer].slice(0, 8).map(([customerName, its]) => ({
      customerName,
      activeTrips: its.length,
      trucks: its.map((route) => ({
        ...placeOf.get(route.truck_registration_number),
        plate: route.truck_registration_number,
        tripId: route.trip_id,
        tripNumber: route.trip_number,
        delayed: late.some(({ tripId }) => tripId === route.trip_id),
        destination: route.final_location,
      })),
    })),
    customerCargoStatus: status('customers'),
    fleetIndex: fleet.map(({ plate, placeName, movement }) => ({
      plate,
      placeName,
      movement,
      tripId: tripOf.get(plate)?.trip_id,
      tripNumber: tripOf.get(plate)?.trip_number,
      customerName: tripOf.get(plate)?.customer_name,
      driverName: tripOf.get(plate)?.driver_name,
      atBorder: tripOf.get(plate)?.current_stage === 'Border',
      delayed: late.some((trip) => trip.plate === plate),
      documentAttention: papers.some((paper) => paper.truck_registration_number === plate),
      documentId: papers.find((paper) => paper.truck_registration_number === plate)?.id,
      assetKind: 'truck',
    })),
    reviews: {
      briefing: [`${open.length} trips are open.`, `${late.length} of them are late.`],
      handover: ['Call the drivers of the silent trucks first.'],
      inbox: late.slice(0, 4).map(({ plate, tripId, tripNumber }) => {
        // The trip's id doubles as the id of the inbox entry.
        return { id: tripId, plate, tripId, title: `Trip ${tripNumber}`, detail: 'Past its planned end' };
      }),
      mapNote: 'Positions at the time of this overview.',
      mapPoints: fleet.map((truck) => ({
        plate: truck.plate,
        latitude: truck.gpsLatitude,
        longitude: truck.gpsLongitude,
        movement: truck.movement,
        stale: truck.isSilent,
        placeName: truck.placeName,
        tripId: tripOf.get(truck.plate)?.trip_id,
        tripNumber: tripOf.get(truck.plate)?.trip_number,
        customerName: tripOf.get(truck.plate)?.customer_name,
        gpsTimeLabel: label(5),
      })),
      documents: papers.slice(0, 30).map((paper) => ({
        id: paper.id,
        documentId: paper.id,
        plate: plateOf(paper),
        title: `${plateOf(paper)} ${paper.document_type_name}`,
        detail: `Runs out on ${paper.expired_date}`,
      })),
      invoicesStatus: 'ok',
      invoicesNote: 'Unpaid invoices have their own list.',
      utilization: { active: open.length, available: free.length },
      search: open.slice(0, 40).map(({ trip_id, trip_number, truck_registration_number }) => {
        return {
          id: trip_id,
          kind: 'trip',
          label: `Trip ${trip_number}`,
          plate: truck_registration_number,
          tripId: trip_id,
        };
      }),
    },
    gpsSignals: silent.map((truck, index) => ({
      ...truckOnTrip(truck),
      group: 'oneTwenty',
      lastSignal: truck.gpsTime,
      minutesSilent: 95 + index * 60,
    })),
    gpsSignalStatus: status('gps'),
    tripTimelines: open.slice(0, 12).map((route, index) => ({
      id: route.id,
      plate: route.truck_registration_number,
      title: route.current_stage,
      kind: 'confirmed',
      atLabel: label(index * 300),
      tripId: route.trip_id,
      tripNumber: route.trip_number,
    })),
    tripTimelineStatus: 'ok',
    fuelReview: open.slice(0, 5).map((route, index) => ({
      id: route.id,
      plate: route.truck_registration_number,
      tripId: route.trip_id,
      tripNumber: route.trip_number,
      litres: 412.5 + index * 20,
      efficiencyKmPerLitre: index === 0 ? null : 2.4,
    })),
    fuelReviewStatus: 'ok',
    maintenanceStatus: 'restricted',
    deliveryFollowUpStatus: 'ok',
    driverFollowUpStatus: 'unavailable',
    driverFollowUpNote: 'Drivers are being counted again.',
    fleetHistory: fleet.map(({ plate }, index) => ({
      id: `event-${index}`,
      plate,
      title: index % 2 === 0 ? 'Stop ended' : 'GPS signal returned',
      at: new Date(now - index * DAY_MS * 0.4).toISOString(),
      atLabel: label(index * 576),
      source: 'Tracker',
    })),
    fleetHistoryStatus: 'ok',
    fleetHistoryNote: 'Events of the last 30 days.',
  };
}

/** Expects trips to be faster than usual, so that some are late. Without a corridor, a trip has no expected end. */
function tripProgress(route: Route, now: number) {
  // Both places must belong to a known corridor. Otherwise the days stay undefined, the planned
  // end is null and the trip never counts as overdue.
  const corridor = findCorridor(route.initial_location, route.final_location);
  // Rounds up to whole days: a corridor of 6 days gives 4.2 and so 5. A trip that began 8 days ago
  // is then 3 days overdue, and one that began 4 days ago is 0, not -1.
  const days = corridor && Math.ceil(corridor.days * 0.7);
  // Counts from calendar day to calendar day, so the time of day doesn't make a trip older.
  const elapsedDays = Math.round((Date.parse(businessDay(now)) - Date.parse(route.start_date)) / DAY_MS);
  // Without a phone number, the contacts are null as well and not an object with an empty call.
  const phone = route.driver_phone_number;
  return {
    tripId: route.trip_id,
    tripNumber: route.trip_number,
    plate: route.truck_registration_number,
    trailerPlate: route.trailer_registration_number,
    customerName: route.customer_name,
    driverName: route.driver_name,
    driverPhone: phone,
    driverContacts: phone && { primaryCall: { e164: phone }, contacts: [] },
    origin: route.initial_location,
    destination: route.final_location,
    routeStatus: route.current_stage,
    startDate: route.start_date,
    plannedEndDate: days ? new Date(Date.parse(route.start_date) + days * DAY_MS).toISOString().slice(0, 10) : null,
    elapsedDays,
    overdueDays: days ? Math.max(0, elapsedDays - days) : 0,
    etaNote: 'No arrival time is calculated for this corridor',
  };
}

/**
 * Tests the truck's id and not its plate, because a trailer's document can carry the plate of the
 * truck it is assigned to. Testing the plate would show that truck instead of the trailer.
 */
function plateOf(paper: VehicleDocument): string | null {
  return paper.truck_id ? paper.truck_registration_number : paper.trailer_registration_number;
}

/**
 * The reason knows only expired and expiring, so it suits documents that already passed the 30-day
 * filter. A document that runs out today, with 0 days left, is still expiring.
 */
function expiringPaper(paper: VehicleDocument) {
  return {
    documentId: paper.id,
    plate: plateOf(paper),
    assetKind: paper.truck_id ? 'truck' : 'trailer',
    documentName: paper.document_type_name,
    expiredDate: paper.expired_date,
    daysRemaining: paper.days_until_expiry,
    reason: paper.days_until_expiry < 0 ? 'expired' : 'expiring',
    status: paper.status,
  };
}

import type { JsonRecord } from '@/core/json/jsonRecord';
import { pickLiveVehicleForTruck } from '@/records/gps/liveVehicleMatch';
import {
  buildTruckLocationSnapshot,
  formatTruckLocationMessage,
  readTruckPlateFromRouteRow,
} from '@/records/gps/truckLocation';
import { formatTypoAlert, matchTruckByPlate, plateSimilarityScore, truckRowPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate, truckPlateLabel } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';

import { loadAllRoutes, loadLive, readPostedRoutes } from '../reading/companyLists';
import { askWhichTruck, normPlate } from '../reading/plates';
import { isCompletedRoute, type RouteFacts, readRouteFacts } from '../reading/routeFacts';

const LIKELY = 75;

export interface TruckLocation {
  readonly message: string;
  /** The plate that the user may have meant: the message asks whether it is this one. */
  readonly proposed?: string;
  /** The plates that begin as the user wrote. */
  readonly choices?: readonly string[];
  /** The truck that was found. */
  readonly plate?: string;
  /** Whose load it carries. */
  readonly customer?: string;
}

/** Where a truck is, as staff have posted it and by its GPS. Fails when nothing was found and not all could be read. */
export async function answerTruckLocation(token: string, askedPlate: string): Promise<TruckLocation> {
  const [live, posted, trucks] = await Promise.allSettled([
    loadLive(token),
    readPostedRoutes(token),
    readTruckList(token),
  ]);
  const listed = readOf(trucks) ?? [];
  const plateQuery = pulledBy(listed, askedPlate) ?? askedPlate;
  const { truck: likeliest, exact, suggestions } = matchTruckByPlate(listed, plateQuery);
  const begun = exact ? [] : listed.map(truckRowPlate).filter((own) => beginsLike(own, plateQuery));
  if (begun.length > 1) return { message: askWhichTruck(plateQuery, begun), choices: begun };
  // One that is only written alike is asked about, and never told in its place.
  const truck = exact || begun.length === 1 ? likeliest : null;
  const wanted = (truck && truckPlateLabel(truck)) || plateQuery;
  // Plates differ by a letter: what is another truck's own is never taken for this one's.
  const others = new Set(listed.filter((row) => row !== truck).map((row) => normTruckPlate(truckRowPlate(row))));
  const isOthers = (plate: string) =>
    others.has(normTruckPlate(plate)) && normTruckPlate(plate) !== normTruckPlate(wanted);

  const route = likeliestRoute(readOf(posted) ?? [], wanted, isOthers);
  const plate = truck || !route ? wanted : readTruckPlateFromRouteRow(route);
  const vehicle = pickLiveVehicleForTruck(
    plate,
    (readOf(live) ?? []).filter(({ name }) => !isOthers(name)),
  );
  if (!truck && !route && !vehicle) {
    const failed = [trucks, posted, live].find((read) => read.status === 'rejected');
    if (failed?.status === 'rejected') throw failed.reason;
    const [first] = suggestions;
    return first
      ? { message: formatTypoAlert(plateQuery, suggestions), proposed: first.plate }
      : { message: `Lori "${plateQuery}" haipatikani kwenye mfumo.` };
  }
  const last = truck && !route && posted.status === 'fulfilled' ? await lastTripOf(plate, token) : undefined;
  const snapshot = buildTruckLocationSnapshot({
    displayPlate: truck || route ? plate : (vehicle?.name ?? plate.toUpperCase()),
    routeRow: route,
    liveVehicle: vehicle,
  });
  const { driver = '', customer } = route ? readRouteFacts(route) : {};
  return {
    plate,
    customer,
    message: formatTruckLocationMessage({
      ...snapshot,
      ...(driver && { routeContext: `${snapshot.routeContext} · dereva ${driver}` }),
      ...(last && { postedText: `Hakuna safari wazi: ya mwisho ${last.from} → ${last.to} iliisha ${last.ended}` }),
      ...(posted.status === 'rejected' && { postedText: 'Sikuweza kusoma safari zilizo wazi.' }),
      ...(live.status === 'rejected' && { liveLabel: 'Sikuweza kusoma GPS live.' }),
    }),
  };
}

/** The trip that it ended last. */
async function lastTripOf(plate: string, token: string): Promise<RouteFacts | undefined> {
  const routes = await loadAllRoutes(token).catch(() => []);
  const ended = routes.filter((route) => route.plate === normPlate(plate) && isCompletedRoute(route) && route.ended);
  return ended.toSorted((a, b) => a.ended.localeCompare(b.ended)).at(-1);
}

/** A trailer is where its truck is. */
function pulledBy(trucks: readonly JsonRecord[], plate: string): string | undefined {
  const wanted = normTruckPlate(plate);
  const truck = trucks.find((row) => wanted !== '' && normTruckPlate(row.trailer_registration_number) === wanted);
  return truck && truckRowPlate(truck);
}

function beginsLike(plate: string, typed: string): boolean {
  return normTruckPlate(plate).startsWith(normTruckPlate(typed));
}

function readOf<Value>(read: PromiseSettledResult<Value>): Value | null {
  return read.status === 'fulfilled' ? read.value : null;
}

function likeliestRoute(
  routes: readonly JsonRecord[],
  plate: string,
  isOthers: (plate: string) => boolean,
): JsonRecord | null {
  let best: { readonly route: JsonRecord; readonly score: number } | null = null;
  for (const route of routes) {
    const own = readTruckPlateFromRouteRow(route);
    const score = isOthers(own) ? 0 : plateSimilarityScore(plate, own);
    if (score >= LIKELY && score > (best?.score ?? 0)) best = { route, score };
  }
  return best?.route ?? null;
}

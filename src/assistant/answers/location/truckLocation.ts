/*
 * Finds a truck by a typed plate and reports its posted position and its GPS position. The plate
 * is settled first, through the trailer, the truck list and similar plates, and only then used to
 * pick a route and a live vehicle. The three lists load independently, so the answer can still be
 * given when some of them fail.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { pickLiveVehicleForTruck } from '@/records/gps/liveVehicleMatch';
import {
  buildTruckLocationSnapshot,
  formatTruckLocationMessage,
  readTruckPlateFromRouteRow,
} from '@/records/gps/truckLocation';
import { formatTypoAlert, matchTruckByPlate, plateSimilarityScore, truckRowPlate } from '@/records/trucks/plateMatch';
import { normTruckPlate, truckPlateLabel } from '@/records/trucks/plates';
import { loadTruckList } from '@/records/trucks/truckList';

import { loadLive, loadRoutesWithPositions } from '../reading/companyLists';
import { truckClarificationMessage } from '../reading/plates';

const LIKELY = 75;

export interface TruckLocationAnswer {
  readonly message: string;
  /** A similar plate. The message asks the user whether this one was meant. */
  readonly proposed?: string;
  /** Plates that begin with what the user typed, if there are several. */
  readonly choices?: readonly string[];
}

/**
 * Tells where a truck is, by GPS and by the position that staff have posted. Throws if nothing was found and some of
 * the data couldn't be loaded.
 */
export async function answerTruckLocation(token: string, askedPlate: string): Promise<TruckLocationAnswer> {
  // `allSettled` keeps one failed list from discarding the others. The failures are looked at
  // again below, once it's known what was found.
  const [live, posted, trucks] = await Promise.allSettled([
    loadLive(token),
    loadRoutesWithPositions(token),
    loadTruckList(token),
  ]);
  const listed = readOf(trucks) ?? [];
  // The user may have typed the plate of a trailer; the search then continues with the truck that
  // pulls it.
  const plateQuery = pulledBy(listed, askedPlate) ?? askedPlate;
  const { truck, exact, suggestions } = matchTruckByPlate(listed, plateQuery);
  // A typed beginning such as "T 123" can fit both T 123 ABC and T 123 ABD, and the user then has
  // to choose. An exact match skips this question.
  const begun = exact ? [] : listed.map(truckRowPlate).filter((own) => beginsLike(own, plateQuery));
  if (begun.length > 1) return { message: truckClarificationMessage(plateQuery, begun), choices: begun };
  const wanted = (truck && truckPlateLabel(truck)) || plateQuery;
  // Plates often differ by one letter, so data that belongs to another truck's plate is never used.
  const others = new Set(listed.filter((row) => row !== truck).map((row) => normTruckPlate(truckRowPlate(row))));
  // The second test matters if the list has two rows with the wanted plate: the other row puts it
  // into `others`, yet its data may still be used.
  const isOthers = (plate: string) =>
    others.has(normTruckPlate(plate)) && normTruckPlate(plate) !== normTruckPlate(wanted);

  const route = likeliestRoute(readOf(posted) ?? [], wanted, isOthers);
  // Without a listed truck, the plate written on the matched route is used to look for the
  // vehicle.
  const plate = truck || !route ? wanted : readTruckPlateFromRouteRow(route);
  const vehicle = pickLiveVehicleForTruck(
    plate,
    (readOf(live) ?? []).filter(({ name }) => !isOthers(name)),
  );
  if (!truck && !route && !vehicle) {
    // The reply that a truck doesn't exist is given only if all three lists were read. Otherwise
    // the first failure is thrown, with the truck list before the routes and GPS.
    const failed = [trucks, posted, live].find((read) => read.status === 'rejected');
    if (failed?.status === 'rejected') throw failed.reason;
    const [first] = suggestions;
    return first
      ? { message: formatTypoAlert(plateQuery, suggestions), proposed: first.plate }
      : { message: `Lori "${plateQuery}" haipatikani kwenye mfumo.` };
  }
  const snapshot = buildTruckLocationSnapshot({
    displayPlate: truck || route ? plate : (vehicle?.name ?? plate.toUpperCase()),
    routeRow: route,
    liveVehicle: vehicle,
  });
  // A failed read replaces the text of its part, so that missing data doesn't look like a truck
  // without a position. Spreading `false` adds nothing.
  return {
    message: formatTruckLocationMessage({
      ...snapshot,
      ...(posted.status === 'rejected' && { postedText: 'Sikuweza kusoma safari zilizo wazi.' }),
      ...(live.status === 'rejected' && { liveLabel: 'Sikuweza kusoma GPS live.' }),
    }),
  };
}

/** Plate of the truck that pulls this trailer. */
function pulledBy(trucks: readonly JsonRecord[], plate: string): string | undefined {
  const wanted = normTruckPlate(plate);
  // Without the check for an empty plate, an empty query could match a truck that has no trailer.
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
    // Only a strictly higher score replaces the best one, so scores of 80, 90 and 90 keep the
    // second route. Plates of other trucks score 0 and can't reach the limit, however similar they
    // look.
    if (score >= LIKELY && score > (best?.score ?? 0)) best = { route, score };
  }
  return best?.route ?? null;
}

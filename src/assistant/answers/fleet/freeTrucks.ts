import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { loadTruckList } from '@/records/trucks/truckList';

import { nearDestinationLines } from '../logistics/nearDestination';
import { ANSWER_SOURCE_NAMES, createAnswerSources } from '../reading/answerSources';
import { truncateLines } from '../reading/answerTexts';
import { type FleetVehicle, loadLive, loadOpenRoutes } from '../reading/companyLists';
import { hoursSince } from '../reading/days';
import { normPlate, plateMatches } from '../reading/plates';
import type { RouteFacts } from '../reading/routeFacts';

export interface FreeTrucksResult {
  readonly free: readonly { readonly plate: string; readonly where: string }[];
  readonly total: number;
  /** Number of open routes that have a truck. */
  readonly busy: number;
  readonly inactive: number;
}

const NOT_IN_USE = /inactive|sold|disabled|grounded|scrap|deleted/i;

/** Finds trucks in use that have no open route. `vehicles` is null if the GPS data couldn't be loaded. */
export function computeFreeTrucks(
  trucks: readonly JsonRecord[],
  routes: readonly RouteFacts[],
  vehicles: readonly FleetVehicle[] | null,
): FreeTrucksResult {
  const busy = routes.map(({ plate }) => plate).filter(Boolean);
  const free: { plate: string; where: string }[] = [];
  let inactive = 0;
  for (const truck of trucks) {
    const plate = fieldText(truck.registration_number);
    if (!plate) continue;
    const key = normPlate(plate);
    if (NOT_IN_USE.test(fieldText(truck.status))) inactive += 1;
    else if (!busy.some((other) => plateMatches(key, other))) free.push({ plate, where: whereIs(key, vehicles) });
  }
  return { free, total: trucks.length, busy: busy.length, inactive };
}

function whereIs(plate: string, vehicles: readonly FleetVehicle[] | null): string {
  if (!vehicles) return 'GPS haikusomeka';
  const vehicle = vehicles.find((each) => plateMatches(plate, each.plate));
  if (!vehicle) return 'hakuna GPS';
  if (!vehicle.locationLabel) return 'GPS bila jina la mahali';
  const hours = hoursSince(vehicle.lastUpdate);
  return `${vehicle.locationLabel}${hours === null ? '' : ` (GPS saa ${Math.round(hours)} zilizopita)`}`;
}

export async function answerFreeTrucks(token: string): Promise<string> {
  const sources = createAnswerSources();
  const [trucks, routes, vehicles] = await Promise.all([
    loadTruckList(token),
    loadOpenRoutes(token),
    sources.read(ANSWER_SOURCE_NAMES.gps, loadLive(token)),
  ]);
  const { free, total, busy, inactive } = computeFreeTrucks(trucks, routes, vehicles);
  const near = nearDestinationLines(routes, vehicles ?? []).slice(0, 5);
  const lines = free.map(({ plate, where }) => `• ${plate} · ${where}`);
  return [
    `Lori tayari kwa mzigo — kutoka mfumo (lori ${total}, safari wazi ${busy}):`,
    '',
    ...(lines.length > 0
      ? [`Hazina safari wazi (${lines.length}):`, ...truncateLines(lines, 12)]
      : ['Kila lori lina safari wazi kwenye mfumo kwa sasa.']),
    ...(near.length > 0 ? ['', 'Zinakaribia kumaliza safari (karibu na destination):', ...near] : []),
    ...(inactive > 0 ? ['', `Sikuhesabu lori ${inactive} zenye status isiyo hai (inactive/sold).`] : []),
    '',
    'Kumbuka: "free" = hakuna safari wazi kwenye mfumo. Hakiki na dereva kabla ya kupakia.',
    ...sources.unreadLines(),
  ].join('\n');
}

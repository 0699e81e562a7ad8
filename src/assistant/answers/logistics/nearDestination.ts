/*
 * Finds trucks that are about to finish their trip, so that they can be given the next load. Each
 * route is paired with its live vehicle by plate, then judged by place names and, failing that, by
 * distance. The same lines serve the chat answer and the general advice.
 */
import { ANSWER_SOURCE_NAMES, createAnswerSources } from '../reading/answerSources';
import { type FleetVehicle, loadLive, loadOpenRoutes } from '../reading/companyLists';
import { platesMatch } from '../reading/plates';
import type { RouteFacts } from '../reading/routeFacts';
import { findNearbyDestinationTown, readTownWords } from './places';

/** Lists trucks that are close to their destination, by GPS or by the position that staff have posted. */
export function nearDestinationLines(
  routes: readonly RouteFacts[],
  vehicles: readonly FleetVehicle[],
): readonly string[] {
  return routes.flatMap((route) => {
    const { truck, plate, to, customer } = route;
    const vehicle = vehicles.find((each) => platesMatch(each.plate, plate));
    // A route without a truck or destination is skipped. A missing vehicle is fine, because the
    // posted position may be enough.
    const place = truck && to && placeAtEnd(route, vehicle);
    return place
      ? `• ${truck} yuko karibu na ${place} (mwisho: ${to}, mteja ${customer || 'customer'}). Gawa lori hii kwa mzigo ujao.`
      : [];
  });
}

function placeAtEnd({ to, position }: RouteFacts, vehicle: FleetVehicle | undefined): string | null {
  const seen = `${vehicle?.locationLabel ?? ''} ${position}`.toLowerCase();
  // "Lusaka, Zambia" is searched only as "lusaka", so a truck at "Nakonde, Zambia" doesn't match.
  // Coordinates are tried only after the text has failed.
  if (readTownWords(to).some((word) => seen.includes(word))) return position || vehicle?.locationLabel || to;
  return findNearbyDestinationTown(to, vehicle?.latitude, vehicle?.longitude);
}

export async function answerAllocateNearDestination(token: string): Promise<string> {
  const sources = createAnswerSources();
  const [routes, vehicles] = await Promise.all([
    loadOpenRoutes(token),
    sources.read(ANSWER_SOURCE_NAMES.gps, loadLive(token)),
  ]);
  const near = nearDestinationLines(routes, vehicles ?? []);
  // That no truck is near is said only if GPS was read. Otherwise `found` is null and just the
  // lines about unread sources remain.
  const found =
    near.length > 0
      ? ['Lori za kugawa (karibu na destination):', '', ...near.slice(0, 6)]
      : vehicles && [
          'Hakuna lori iliyo karibu na mwisho wa safari kwa sasa. Nitakuambia tena ukisema "Gawa lori" au "Nipe ushauri".',
        ];
  return [...(found ?? []), ...sources.unreadLines()].join('\n').trim();
}

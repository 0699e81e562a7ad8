import { loadList } from '@/assistant/lists/listCache';
import type {
  CustomerStatementLine,
  UnnumberedTrip,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { readTruckFromDashboardRoute } from '@/records/routes/routeRows';
import { matchTruckByPlate } from '@/records/trucks/plateMatch';
import { plateNamedIn } from '@/records/trucks/plates';
import { truckPulling } from '@/records/trucks/pulledTrailers';

type Lines = readonly CustomerStatementLine[];

/** One letter off, or others behind the same number: it may be one of ours, misprinted. */
const MAY_BE_OURS = 84;

/** All trucks that drive for the company: a hired one is known by its trips. None where they can't be read. */
async function loadOwnTrucks(token: string) {
  const [trucks, trips] = await Promise.all([
    loadList(token, '/trucks')().catch(() => []),
    loadList(token, '/routes')().catch(() => []),
  ]);
  const hired = trips.map((trip) => ({ registration_number: readTruckFromDashboardRoute(trip) }));
  return trucks.length > 0 && trips.length > 0 ? [...trucks, ...hired] : [];
}

/** Whoever lists all its transporters names trucks of other companies, too: none of their trips gets an invoice of ours. */
export async function withoutTrucksOfOthers(lines: Lines, token: string) {
  const isListed = lines.some(({ unnumbered = [] }) => unnumbered.length > 0);
  const trucks = isListed ? await loadOwnTrucks(token) : [];
  const isOfOther = ({ truckHint = '' }: UnnumberedTrip) => {
    if (trucks.length === 0 || !plateNamedIn(truckHint)) return false;
    const { exact, suggestions } = matchTruckByPlate(trucks, truckHint);
    return !exact && suggestions.every(({ score }) => score < MAY_BE_OURS);
  };
  return {
    lines: lines.map(({ unnumbered, ...line }) => ({
      ...line,
      ...(unnumbered && { unnumbered: unnumbered.filter((trip) => !isOfOther(trip)) }),
    })),
    plates: lines.flatMap(({ unnumbered = [] }) =>
      unnumbered.filter(isOfOther).flatMap(({ truckHint }) => truckHint ?? []),
    ),
  };
}

export const othersText = (plates: readonly string[]) =>
  plates.length > 0 ? `\n\nMalori haya si ya kampuni, safari zao sijazigusa: ${[...new Set(plates)].join(', ')}.` : '';

/** A customer may know a load by its trailer: the trip is that of the truck which pulls it. */
export async function withTrucksOfTrailers(lines: Lines, token: string): Promise<Lines> {
  const trucks = await loadList(token, '/trucks')().catch(() => []);
  const ofTruck = <Trip extends Pick<CustomerStatementLine, 'truckHint' | 'trailerHint'>>(trip: Trip): Trip => {
    const { truckHint: trailerHint = '' } = trip;
    const truckHint = truckPulling(trailerHint, trucks);
    return truckHint ? { ...trip, truckHint, trailerHint } : trip;
  };
  return lines.map(({ unnumbered, ...line }) => ({
    ...ofTruck(line),
    ...(unnumbered && { unnumbered: unnumbered.map(ofTruck) }),
  }));
}

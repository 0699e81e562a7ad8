import type { CustomerStatementLine } from '@/records/invoices/customerStatementLines';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';

import { loadList } from '../lists/listCache';

type Lines = readonly CustomerStatementLine[];

/** A customer may know a load by its trailer: the trip is that of the truck which pulls it. */
export async function withTrucksOfTrailers(lines: Lines, token: string): Promise<Lines> {
  const trucks = await loadList(token, '/trucks')().catch(() => []);
  const ofTruck = <Trip extends Pick<CustomerStatementLine, 'truckHint' | 'trailerHint'>>(trip: Trip): Trip => {
    const { truckHint: plate } = trip;
    const isTruck = !plate || trucks.some((truck) => truckPlatesMatch(truck.registration_number, plate));
    const pulling = isTruck
      ? []
      : trucks.filter(({ trailer_registration_number: trailer }) => truckPlatesMatch(trailer, plate));
    const [only, another] = pulling;
    if (!only || another) return trip;
    return { ...trip, truckHint: formatSystemTruckPlate(only.registration_number), trailerHint: plate };
  };
  return lines.map(({ unnumbered, ...line }) => ({
    ...ofTruck(line),
    ...(unnumbered && { unnumbered: unnumbered.map(ofTruck) }),
  }));
}

import { loadList } from '@/assistant/lists/listCache';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import { truckPulling } from '@/records/trucks/pulledTrailers';

type Lines = readonly CustomerStatementLine[];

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

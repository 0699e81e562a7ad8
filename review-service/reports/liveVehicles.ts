import type { Records } from '../records/records';
import type { Truck } from '../records/trucks';

/** Latitude and longitude of the places that the trucks pass. */
const PLACES: Readonly<Record<string, readonly [number, number]>> = {
  'Dar es Salaam': [-6.816, 39.28],
  Chalinze: [-6.638, 38.354],
  Morogoro: [-6.822, 37.661],
  Dodoma: [-6.173, 35.742],
  Iringa: [-7.77, 35.691],
  Makambako: [-8.85, 34.832],
  Mbeya: [-8.909, 33.461],
  Tunduma: [-9.3, 32.767],
  Kasumbalesa: [-12.261, 27.797],
  Kasumulu: [-9.583, 33.833],
  Rusumo: [-2.379, 30.784],
  Kabanga: [-2.639, 30.456],
  Lubumbashi: [-11.66, 27.479],
  Ndola: [-12.969, 28.637],
  Lusaka: [-15.387, 28.323],
  Lilongwe: [-13.963, 33.774],
  Kigali: [-1.944, 30.062],
  Bujumbura: [-3.383, 29.362],
  Mwanza: [-2.517, 32.9],
  Arusha: [-3.387, 36.683],
};

interface Roads extends Pick<Records, 'routes'> {
  readonly trucks: readonly Truck[];
}

/** Where the trackers of the trucks on the road are; asked for the places' names, it says them too. */
export function liveVehicles({ trucks, routes }: Roads, withNames: boolean) {
  const places = new Map(routes.filter(({ status }) => status === 'open').map((route) => [route.truck_id, route]));
  const vehicles = trucks.flatMap(({ id, registration_number }, index) => {
    const route = places.get(id);
    // Staff post places in their own way: "TUNDUMA(moving)".
    const posted = route?.tracking_summary.current_location?.toLowerCase() ?? '';
    const place = Object.keys(PLACES).find((name) => posted.startsWith(name.toLowerCase())) ?? route?.initial_location;
    const position = place && PLACES[place];
    if (!position) return [];
    const isMoving = index % 3 === 0;
    return {
      id: index + 1,
      name: registration_number,
      // Nobody parks on the spot where another truck stands.
      latitude: position[0] + ((index % 7) - 3) / 50,
      longitude: position[1] + ((index % 11) - 5) / 50,
      speed: isMoving ? 62 : 0,
      heading: (index * 40) % 360,
      lastUpdate: new Date(Date.now() - (index % 9) * 60_000).toISOString(),
      status: index % 11 === 10 ? 'offline' : 'online',
      ...(withNames && { locationLabel: place }),
    };
  });
  return { vehicles, source: 'gps' };
}

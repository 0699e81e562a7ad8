import { PLACES } from '../records/places';
import type { Records } from '../records/records';
import type { Truck } from '../records/trucks';
import { recordingsOf } from './trackedRoutes';

interface Roads extends Pick<Records, 'routes' | 'routeRecordings'> {
  readonly trucks: readonly Truck[];
}

/** Where the trackers of the trucks on the road are; asked for the places' names, it says them too. */
export function liveVehicles({ trucks, routes, routeRecordings }: Roads, withNames: boolean) {
  const open = new Map(routes.filter(({ status }) => status === 'open').map((route) => [route.truck_id, route]));
  const vehicles = trucks.flatMap(({ id, registration_number }, index) => {
    const route = open.get(id);
    const place = route && recordingsOf({ routeRecordings }, route).place;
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

import { PLACES } from '../records/places';
import type { Records } from '../records/records';
import type { Truck } from '../records/trucks';
import { recordingsOf } from './trackedRoutes';

type Roads = Pick<Records, 'trucks' | 'routes' | 'routeRecordings'>;

/** GPS positions of trucks on the road. They are the same for all users. Place names are optional. */
export function liveVehicles(roads: Roads, withNames: boolean, wanted: readonly Truck[] = roads.trucks) {
  const onTheRoad = roads.routes.filter(({ status }) => status === 'open');
  const open = new Map(onTheRoad.map((route) => [route.truck_id, route]));
  const vehicles = roads.trucks.flatMap((truck, index) => {
    const route = wanted.includes(truck) && open.get(truck.id);
    const place = route && recordingsOf(roads, route).place;
    const position = place && PLACES[place];
    if (!position) return [];
    const isMoving = index % 3 === 0;
    return {
      id: index + 1,
      name: truck.registration_number,
      // Moves each truck a little, so that trucks in the same town don't cover each other on the map.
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

/*
 * Lists the locations that drivers have shared, previews one, and stores a new one. Reading is
 * limited to the trucks that the caller may see, and sharing to the truck that the caller drives.
 * A new share must also be recent, and it goes to the front of the same list that is read.
 */
import { randomUUID } from 'node:crypto';

import { endpoints, reply } from '../call';
import { momentOrDay, optional, orElse, readFields, recordIn, text, wrongField } from '../fields';
import type { LocationShare } from '../records/maintenance';
import { rowsOfVisibleTrucks } from '../rights';

/**
 * Fifteen minutes, or 900,000 milliseconds.
 */
const OLDEST_MS = 15 * 60_000;

/** Single locations that drivers share. There is no continuous tracking. */
export const locationShareEndpoints = endpoints()
  .get('/trips/location-shares', (call) => {
    const { trip_id, truck_id } = call.req.query();
    // Rights are applied first, so the filters can only narrow what the caller may see. A filter
    // that is missing or empty lets everything through.
    const rows = rowsOfVisibleTrucks(call, call.var.side.records.maintenance.shares).filter(
      (share) => (!trip_id || share.trip_id === trip_id) && (!truck_id || share.truck_id === truck_id),
    );
    return reply(call, rows);
  })
  .get('/trips/location-shares/preview', (call) => {
    const { latitude } = call.req.query();
    // The place is a fixed text that appears only when a latitude was sent; no lookup is made.
    return reply(call, {
      placeName: latitude ? 'Ubungo, Dar es Salaam' : '',
      recipients: 'Operations desk, Zuberi Malima (truck owner)',
    });
  })
  .post('/trips/location-shares', async (call) => {
    const { account, side } = call.var;
    const { trucks, routes, maintenance } = side.records;
    // recordIn turns the sent truck id into the truck itself, so truck_id holds a record from here
    // on.
    const sent = await readFields(call, {
      truck_id: recordIn(trucks),
      trip_id: optional(text),
      latitude: text,
      longitude: text,
      captured_at: momentOrDay,
      landmark: orElse(text, ''),
    });
    if (sent.truck_id.driver_id !== account.id) throw wrongField('truck_id', 'This is not your truck.');
    if (Math.abs(Number(sent.latitude)) > 90) throw wrongField('latitude', "This latitude isn't valid.");
    // A location captured 16 minutes ago is refused, and one of 14 minutes is accepted.
    if (Date.now() - Date.parse(sent.captured_at) > OLDEST_MS)
      throw wrongField('captured_at', 'This location is too old. Share your location again.');
    // Driver name, plate and trip number are copied, so the share keeps them if those records
    // change later. Without a matching trip the number is an empty string.
    const share: LocationShare = {
      id: randomUUID(),
      label: 'Location shared',
      driverName: `${account.first_name} ${account.last_name}`,
      truck_id: sent.truck_id.id,
      truckPlate: sent.truck_id.registration_number,
      trip_id: sent.trip_id,
      tripNumber: String(routes.find(({ trip_id }) => trip_id === sent.trip_id)?.trip_number ?? ''),
      placeName: 'Ubungo, Dar es Salaam',
      landmark: sent.landmark,
      capturedAt: sent.captured_at,
      mapUrl: `https://maps.example/?q=${sent.latitude},${sent.longitude}`,
    };
    maintenance.shares.unshift(share);
    return reply(call, share);
  });

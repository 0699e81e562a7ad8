import { endpoints, reply } from '../call';
import { trailersOf } from '../records/trucks';

export const fleetEndpoints = endpoints()
  .get('/trucks', (call) => reply(call, call.var.side.records.trucks))
  .get('/trailers', (call) => reply(call, trailersOf(call.var.side.records.trucks)))
  .get('/trucks/owners/all', (call) => reply(call, call.var.side.records.owners))
  .get('/tracking', (call) => reply(call, call.var.side.records.routes));

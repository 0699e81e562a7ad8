import { type Call, endpoints, readBody, refuseFields, reply } from '../call';
import { UNRESTRICTED, type UserScope } from '../records/userScopes';

/** The suppliers and vehicles that an administrator assigns to a user. */
export const userScopeEndpoints = endpoints()
  .get('/users/:id/assigned-suppliers', (call) => {
    const { supplierIds, supplierListScope } = scopeOf(call);
    const { suppliers } = call.var.side.records;
    return reply(call, {
      items: suppliers
        .filter(({ id }) => supplierIds.includes(id))
        .map(({ id, supplier_name }) => ({ supplier_id: id, supplier_name })),
      supplier_list_scope: supplierListScope,
    });
  })
  .put('/users/:id/assigned-suppliers', async (call) => {
    const supplierIds = idList((await readBody(call)).supplier_ids);
    return supplierIds ? change(call, { supplierIds }) : refuseFields(call, { supplier_ids: 'A list is required.' });
  })
  .put('/users/:id/supplier-list-scope', async (call) => {
    const scope = (await readBody(call)).supplier_list_scope;
    if (scope === 'assigned' || scope === 'all') return change(call, { supplierListScope: scope });
    return refuseFields(call, { supplier_list_scope: 'Choose "assigned" or "all".' });
  })
  .get('/users/:id/assigned-vehicles', (call) => {
    const { truckIds, trailerIds } = scopeOf(call);
    const { trucks, trailers } = call.var.side.records;
    return reply(call, {
      truckIds,
      trailerIds,
      trucks: trucks.filter(({ id }) => truckIds.includes(id)),
      trailers: trailers.filter(({ id }) => trailerIds.includes(id)),
    });
  })
  .put('/users/:id/assigned-vehicles', async (call) => {
    const body = await readBody(call);
    const truckIds = idList(body.truck_ids);
    const trailerIds = idList(body.trailer_ids);
    if (truckIds && trailerIds) return change(call, { truckIds, trailerIds });
    return refuseFields(call, { truck_ids: 'Both lists are required.' });
  });

function scopeOf(call: Call): UserScope {
  return call.var.side.records.userScopes.get(call.req.param('id') ?? '') ?? UNRESTRICTED;
}

function change(call: Call, scope: Partial<UserScope>) {
  call.var.side.records.userScopes.set(call.req.param('id') ?? '', { ...scopeOf(call), ...scope });
  return reply(call, null, 'Saved.');
}

function idList(value: unknown): readonly string[] | null {
  return Array.isArray(value) ? value.map(String) : null;
}

import { type Call, endpoints, reply } from '../call';
import { idIn, listOf, oneOf, orElse, readFields } from '../fields';
import { UNRESTRICTED, type UserScope } from '../records/userScopes';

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
    const supplier = idIn(call.var.side.records.suppliers);
    const { supplier_ids: supplierIds } = await readFields(call, { supplier_ids: orElse(listOf(supplier), []) });
    return change(call, { supplierIds });
  })
  .put('/users/:id/supplier-list-scope', async (call) => {
    const { supplier_list_scope } = await readFields(call, { supplier_list_scope: oneOf('assigned', 'all') });
    return change(call, { supplierListScope: supplier_list_scope });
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
    const { trucks, trailers } = call.var.side.records;
    const { truck_ids: truckIds, trailer_ids: trailerIds } = await readFields(call, {
      truck_ids: orElse(listOf(idIn(trucks)), []),
      trailer_ids: orElse(listOf(idIn(trailers)), []),
    });
    return change(call, { truckIds, trailerIds });
  });

function scopeOf(call: Call): UserScope {
  return call.var.side.records.userScopes.get(call.req.param('id') ?? '') ?? UNRESTRICTED;
}

function change(call: Call, scope: Partial<UserScope>) {
  call.var.side.records.userScopes.set(call.req.param('id') ?? '', { ...scopeOf(call), ...scope });
  return reply(call, null, 'Saved.');
}

import { readSupplierScope, readVehicleScope, savedSuppliersMessage } from './userScopes';

it('names assigned suppliers that the list lacks, and reads any scope but "assigned" as all', () => {
  const assigned = [{ id: 'row 1', supplier_id: 9, supplier_name: 'Old Garage' }, { supplier_id: 1 }];
  const scope = readSupplierScope(
    { items: [{ id: 1, supplier_name: 'Pwani Fuel' }, { name: 'No id' }] },
    { suppliers: assigned, supplier_list_scope: 'assigned' },
  );
  expect(scope).toEqual({
    options: [
      { id: '1', label: 'Pwani Fuel' },
      { id: '9', label: 'Old Garage' },
    ],
    selectedIds: ['9', '1'],
    listScope: 'assigned',
  });
  expect(readSupplierScope([], assigned).listScope).toBe('all');
  expect(readSupplierScope([], { data: assigned, supplier_list_scope: 'assigned' })).toMatchObject({
    selectedIds: ['9', '1'],
    listScope: 'assigned',
  });
  expect(readSupplierScope([], { suppliers: assigned, supplier_list_scope: 'Assigned' }).listScope).toBe('all');

  expect(savedSuppliersMessage({ ...scope, selectedIds: ['9'] })).toBe(
    'Saved 1 assigned supplier: Old Garage. List: assigned only.',
  );
  expect(savedSuppliersMessage(readSupplierScope([], null))).toBe(
    'Saved 0 assigned suppliers: none. List: all suppliers.',
  );
});

it('takes the assigned vehicles from their ids, else from their rows', () => {
  const { trucks, trailers } = readVehicleScope([{ id: 1, plate: 'T 1 AAA' }, { id: 2 }], null, {
    truckIds: [2, 5],
    trucks: [{ id: 1 }],
    trailers: [{ id: 7, registration: 'T 7 EEE' }],
  });
  expect(trucks).toEqual({
    options: [
      { id: '1', label: 'T 1 AAA' },
      { id: '2', label: '2' },
    ],
    selectedIds: ['2', '5'],
  });
  expect(trailers).toEqual({ options: [{ id: '7', label: 'T 7 EEE' }], selectedIds: ['7'] });
});

import { truckOwnerOptions } from './vehicleOptions';

it('sorts truck owners by name, with all their phone numbers', () => {
  const owners = [
    { id: 1, name: 'Juma', phone_number: '["0700000002","0700000003"]' },
    { id: 2, name: 'asha' },
  ];
  expect(truckOwnerOptions(owners).map(({ label, subtitle }) => `${label}: ${subtitle}`)).toEqual([
    'asha: Truck owner',
    'Juma: Truck owner · 0700000002, 0700000003',
  ]);
});

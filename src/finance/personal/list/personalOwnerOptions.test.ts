import { buildPersonalFinanceRefLookups } from '@/records/expenses/personal/personalRefs';

import { personalOwnerFilterOptions } from './personalOwnerOptions';

it('offers every known owner and those that only the records name, each person once', () => {
  const asha = { first_name: 'Asha', role_name: 'Truck Owner' };
  const owners = [
    { ...asha, id: 2, phone_number: '["0700000002","0700000003"]' },
    { ...asha, id: 1 },
    { id: 3, first_name: 'Juma', role_name: 'Driver' },
  ];
  const records = [{ owner_id: 2 }, { owner_id: 3 }, { owner_id: 4 }, { person_id: 5, owner_name: 'Zuhura' }, {}];
  const options = personalOwnerFilterOptions(owners, records, buildPersonalFinanceRefLookups(owners, [], []));
  expect(options.map(({ id, label, subtitle = '' }) => `${id} ${label} ${subtitle}`.trim())).toEqual([
    '4 4',
    '2 Asha Truck owner · 0700000002, 0700000003',
    '1 Asha Truck owner',
    '3 Juma',
    '5 Zuhura',
  ]);
});

import { matchesTypeaheadQuery } from '@/ui/typeahead/matching';

import { customerOptions, truckOptions } from './pickerOptions';

it.each([
  [truckOptions, { id: 1, registration_number: 'T 1 ABC', registration_name: 'Ziwa Traders' }, 'ziwa'],
  [customerOptions, { id: 1, customer_name: 'Beta', phone_number: '0712', email: 'ops@freight.example' }, 'ops@'],
])('finds a record by the text below its name: %#', (optionsOf, record, query) => {
  const found = optionsOf([record]).filter(({ label, subtitle }) => matchesTypeaheadQuery(query, label, subtitle));
  expect(found).toHaveLength(1);
});

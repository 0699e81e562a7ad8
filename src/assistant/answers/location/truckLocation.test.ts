/*
 * Checks that a truck's location answer uses only data of that truck, and that a failed truck list
 * isn't mistaken for a missing truck. The HTTP answers are faked per address, so the real loading
 * and matching code runs on them.
 */
import { answerAddresses } from '../../../../test/platform/httpTransport';
import { answerTruckLocation } from './truckLocation';

const vehicle = (id: number, name: string, locationLabel: string) => ({ id, name, locationLabel, status: 'online' });
const listed = (rows: unknown) => ({ data: { data: rows } });

beforeEach(() => {
  answerAddresses({
    '/vehicles/live': listed({ vehicles: [vehicle(1, 'T123ABC', 'Lusaka'), vehicle(2, 'T 700 XYZ', 'Mbeya')] }),
    '/reports/tracking': listed([
      { truck_registration_number: 'T 123 ABC', customer_name: 'Kopel', current_position_name: 'Nakonde' },
    ]),
    '/trucks': listed(
      ['T 123 ABC', 'T 123 ABD', 'T 700 XYZ'].map((registration_number, id) => ({ id, registration_number })),
    ),
  });
});

// The last plate isn't in the list and differs from T 700 XYZ by one letter, so the similar truck
// answers.
test.each([
  ['T 123 ABC', ['Lori T 123 ABC', '• Nakonde', '• Lusaka']],
  ['T 123 ABD', ['Lori T 123 ABD', '• Hakuna posted position kwenye mfumo.', '• Hakuna GPS live kwa sasa.']],
  ['T 700 XYQ', ['Lori T 700 XYZ', '• Hakuna posted position kwenye mfumo.', '• Mbeya']],
])('%s has its own place, or none', async (plate, expected) => {
  const { message } = await answerTruckLocation(`token of ${plate}`, plate);
  expect(message.split('\n')).toEqual(expect.arrayContaining(expected));
  // T 123 ABD is one letter away from T 123 ABC, whose customer and GPS place must not show up
  // here.
  if (plate.endsWith('ABD')) expect(message).not.toMatch(/Kopel|Lusaka/);
});

test('nobody is told that a truck is missing while the list of trucks fails', async () => {
  // `/trucks` has no entry, so it gets the 403 from the second argument while the other lists load
  // empty.
  answerAddresses({ '/vehicles/live': listed({ vehicles: [] }), '/tracking': listed([]) }, { status: 403, data: {} });
  await expect(answerTruckLocation('another token', 'T 123 ABC')).rejects.toMatchObject({ status: 403 });
});

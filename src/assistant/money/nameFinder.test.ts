import { startTalk, type Talk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/** Adds a second supplier called Gurudumu Tyres, with another phone number. */
function withNamesake(): Talk {
  const talk = startTalk('Accountant');
  const { suppliers } = talk.side.records;
  const known = suppliers.find(({ supplier_name }) => supplier_name === 'Gurudumu Tyres');
  if (known) suppliers.push({ ...known, id: '5b0c1d2e-0000-4000-8000-000000000001', phone_number: '+255 700 555 666' });
  return talk;
}

test.each([
  ['Personal expense Kassim Kessy tyre 500000', /^Kassim Kessy 0700\d{6}$/, 'Truck owner'],
  ['Supplier topup kutoka Fuel float TZS kwenda Gurudumu 500000', /^Gurudumu Tyres 0700/, 'Kwenda supplier'],
  ['Ongeza salio Gurudumu Tyres 500000', /^Gurudumu Tyres 0700/, '• Supplier'],
  ['Hamisha 500000 kutoka QIM kwenda Gurudumu Tyres', /^Gurudumu Tyres 0700/, 'Kwenda'],
  ['Hamisha 500000 kutoka Gurudumu kwenda QIM', /^Gurudumu Tyres 0700/, 'Kutoka'],
])('"%s" may mean two, and each chip finds its own', async (order, form, label) => {
  const talk = withNamesake();
  const { suggestions: chips = [] } = await talk.says(order);
  expect(chips).toEqual([expect.stringMatching(form), expect.stringMatching(form)]);
  for (const chip of chips) {
    await talk.says(order);
    expect((await talk.says(chip)).message).toContain(`${label}: ${chip}\n`);
    await talk.says('ghairi');
  }
  expect(talk.side.bookings).toEqual([]);
});

test('a first name offers only those who have it', async () => {
  const { suggestions = [] } = await startTalk('Accountant').says('Personal expense Kassim 500000');
  expect(suggestions.filter((name) => !name.startsWith('Kassim '))).toEqual([]);
  expect(suggestions.length).toBeGreaterThan(2);
});

test('of two trucks with one plate, the one that is named carries the cost', async () => {
  const talk = startTalk('Accountant');
  const { trucks } = talk.side.records;
  const known = trucks.find(({ registration_number }) => registration_number === 'T 103 DQC');
  const id = '5b0c1d2e-0000-4000-8000-000000000002';
  if (known) trucks.push({ ...known, id, registration_name: 'QIM TRANSPORT' });
  const { suggestions = [] } = await talk.says('monthly expense T 103 DQC parking 45000');
  expect(suggestions).toEqual(['T 103 DQC HARBO CARRIERS', 'T 103 DQC QIM TRANSPORT']);
  expect((await talk.says('ndio')).suggestions).toEqual(suggestions);
  expect((await talk.says('T 103 DQC QIM TRANSPORT')).message).toContain(
    'Truck: T 103 DQC QIM TRANSPORT\nJina: parking',
  );
  await talk.says('ndio');
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([{ truck_id: id }]);
});

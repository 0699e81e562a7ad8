/*
 * Plays whole conversations with an accountant who hands over a CSV of road costs and orders them
 * posted. A cost goes to the books once it is known who paid it or who is owed; until then the
 * assistant asks, and the answer decides the booking. The order of the messages matters, since
 * each reply depends on what was said before.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('a cost that nobody is owed for waits until it is told who has paid it, and that is said of no other line', async () => {
  const talk = startTalk('Accountant');
  const [trip] = talk.side.records.routes.filter(({ status }) => status === 'closed');
  const costs = ['Repair,41000,Morogoro,mkopo', 'Parking,52000,,Cash Tunduma', 'Puncture,63000,,', 'Road toll,74000,,'];
  const rows = costs.map((cost) => `${trip?.start_date},${trip?.truck_registration_number},${cost}`);
  const sheet = ['Date,Truck,Item,Amount,Garage,Paid from', ...rows].join('\n');
  await talk.handsOver([new File([sheet], 'road.csv')], '', 'expense');
  expect((await talk.says('post zote')).message).toContain('Mstari 3, 4: imelipwa kutoka akaunti gani, au ni deni la');
  for (const said of ['ndio', 'ndio']) await talk.says(said);
  // The first two lines are booked while the other two still wait for their payer.
  expect(talk.side.bookings).toHaveLength(2);
  for (const said of ['petty cash Dar', 'ndio']) await talk.says(said);
  const garage = talk.side.records.suppliers.find(({ supplier_name }) => supplier_name.startsWith('Morogoro'));
  const [dar, tunduma] = ['Dar', 'Tunduma'].map(
    (town) => talk.side.records.bankAccounts.find(({ account_name }) => account_name.includes(`cash ${town}`))?.id,
  );
  // Matching a whole array also checks its length, so there are four bookings and none is made
  // twice. Naming Dar must leave the debt of 41,000 and the Tunduma payment as they were.
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    // The only garage there
    { total_amount: 41_000, supplier_id: garage?.id },
    { total_amount: 52_000, funding_source_id: tunduma },
    { total_amount: 63_000, funding_source_id: dar },
    { total_amount: 74_000, funding_source_id: dar },
  ]);
});

// Here the sheet has no garage column, so "mkopo" says that the repair is a debt but not to whom.
// The answers try a supplier named in part, a name that isn't found, and a debt with no name.
test.each([
  ['ni deni la Morogoro Diesel', /Supplier: Morogoro Diesel Clinic .* mistari 1\n[\s\S]*deni: TZS 41,000 /],
  ['ni deni la Seif Juma', /Sikupata supplier "seif juma"/],
  ['ni deni', /deni: TZS 41,000 /],
])('on credit from nobody that is known, "%s" tells whose debt a line is', async (said, told) => {
  const talk = startTalk('Accountant');
  const [trip] = talk.side.records.routes.filter(({ status }) => status === 'closed');
  const rows = ['Repair,41000,mkopo', 'Parking,52000,Cash Tunduma'].map(
    (cost) => `${trip?.start_date},${trip?.truck_registration_number},${cost}`,
  );
  await talk.handsOver(
    [new File([['Date,Truck,Item,Amount,Paid from', ...rows].join('\n')], 'road.csv')],
    '',
    'expense',
  );
  // Just the parking is ready to post; the repair is held back with a question about whose debt it
  // is.
  expect((await talk.says('post zote')).message).toMatch(/kuchapishwa: 1 [\s\S]* 1\. .*ni deni la nani\?/);
  expect((await talk.says(said)).message).toMatch(told);
});

test('looked at one by one, too, a cost is asked about, and its yes stands below who has paid', async () => {
  const talk = startTalk('Accountant');
  const [trip] = talk.side.records.routes.filter(({ status }) => status === 'closed');
  const rows = ['Parking,52000', 'Road toll,74000'].map(
    (cost) => `${trip?.start_date},${trip?.truck_registration_number},${cost}`,
  );
  await talk.handsOver([new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'road.csv')], '', 'expense');
  for (const said of ['mstari mmoja', 'ndio']) await talk.says(said);
  expect((await talk.says('post')).message).toContain('Imelipwa kutoka akaunti gani');
  for (const said of ['petty cash Dar', 'mstari mmoja', 'post', 'ndio']) await talk.says(said);
  // The dot doesn't match a line break, so the request for a yes must stand directly below the
  // line with the till and its 52,000.
  expect((await talk.says('post')).message).toMatch(/Petty cash Dar es Salaam: TZS 52,000 .*\nJibu ndio/);
});

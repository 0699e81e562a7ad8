/*
 * Plays whole conversations with the assistant: a file is handed over, replies follow in order,
 * and the tests check both the answers and what reached the books. Both tests are about costs
 * whose payment becomes known only after the file was read.
 */
import { pictures } from '../../../../test/platform/textRecognition';
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('costs that were booked as owed are paid from what their supplier holds, once that is said, and not booked again', async () => {
  const talk = startTalk('Accountant');
  const { routes } = talk.side.records;
  // Dates and plates come from open trips in the test records, so that each line has a trip to
  // belong to.
  const trips = routes.filter(({ status }) => status === 'open').slice(0, 2);
  const days = trips.map(({ start_date }) => start_date);
  // The amounts differ by one shilling: 37,000 + 37,001 gives the 74,001 expected below, which
  // proves that both lines were counted.
  const lines = trips.map((trip, at) => `${days[at]},${trip.truck_registration_number},Road toll,${37_000 + at}`);
  const file = new File([['Date,Truck,Item,Amount', ...lines].join('\n')], 'tolls.csv');
  await talk.handsOver([file], 'Mizani Weighbridge Agents', 'supplier_statement');
  await talk.says('post zote');
  await talk.says('ndio');
  // Counted after booking and before payment, so the last check fails if paying adds an expense.
  const count = talk.side.records.expenses.length;
  expect((await talk.says('zinakatwa kwenye balance yetu kwao')).message).toContain(
    'Imelipwa kutoka salio letu kwa Mizani Weighbridge Agents: TZS 74,001 · mistari 2',
  );
  await talk.says('ndio');
  // The payments are read only after the second "ndio", which confirms the announced sum.
  const paid = talk.side.bookings.filter(({ path }) => path.startsWith('/expense-payments/'));
  expect(paid.map(({ body }) => body)).toMatchObject(
    days.map((payment_date, at) => ({ payment_date, amount_paid: 37_000 + at })),
  );
  expect(talk.side.records.expenses).toHaveLength(count);
});

test.each([
  [
    'Deposit paid 28/12/2026 100,000\nBalance due 140,000',
    'TZS 100,000 imelipwa. Kutoka akaunti gani?',
    'petty cash Tunduma',
  ],
  // Nobody can read how much that was.
  [
    'Amelipa cash 000\nBado 000',
    'haijulikani kama imelipwa, yote au sehemu',
    'imelipwa 100,000 na petty cash Tunduma, iliyobaki ni deni',
  ],
])(
  'what was paid of a bill never ends as a debt: a yes waits until its user has said it: %j',
  async (paid, asked, said) => {
    // 180,000 + 60,000 = 240,000. With 100,000 paid, both cases must end with a debt of 140,000,
    // whether the bill or the user gives the paid part.
    const bill = 'IRINGA ROADSIDE GARAGE\nINVOICE No 0577\nDate 28/12/2026\nVehicle T 105 DYL\nGearbox service 180,000';
    pictures.set('bill.jpg', `${bill}\nOil seal 60,000\nTOTAL 240,000\n${paid}`);
    const talk = startTalk('Accountant');
    await talk.handsOver(['bill.jpg'], 'slip');
    // This first yes gets a question back instead of a booking.
    expect((await talk.says('ndio')).message).toContain(asked);
    expect((await talk.says(said)).message).toMatch(/Petty cash Tunduma: TZS 100,000[\s\S]*itabaki deni: TZS 140,000/);
  },
);

/*
 * Plays a whole conversation: a supplier's file of two tolls is booked without a payer, then a
 * later message says that the supplier's balance covers them. The expenses must gain payments, not
 * copies.
 */
import { startTalk } from '../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('costs that were booked as owed are paid from what their supplier holds, once that is said, and not booked again', async () => {
  const talk = startTalk('Accountant');
  const { routes } = talk.side.records;
  const trips = routes.filter(({ status }) => status === 'open').slice(0, 2);
  const days = trips.map(({ start_date }) => start_date);
  // The index keeps the totals apart, 37,000 and 37,001, so the reply must come to 74,001 and each
  // payment can be matched to its own line and day.
  const lines = trips.map((trip, at) => `${days[at]},${trip.truck_registration_number},Road toll,${37_000 + at}`);
  const file = new File([['Date,Truck,Item,Amount', ...lines].join('\n')], 'tolls.csv');
  await talk.handsOver([file], 'Mizani Weighbridge Agents', 'supplier_statement');
  await talk.says('post zote');
  await talk.says('ndio');
  // Counted after the first booking, so that the last check shows the second "ndio" added no
  // expense.
  const count = talk.side.records.expenses.length;
  expect((await talk.says('zinakatwa kwenye balance yetu kwao')).message).toContain(
    'Imelipwa kutoka salio letu kwa Mizani Weighbridge Agents: TZS 74,001 · mistari 2',
  );
  await talk.says('ndio');
  const paid = talk.side.bookings.filter(({ path }) => path.startsWith('/expense-payments/'));
  expect(paid.map(({ body }) => body)).toMatchObject(
    days.map((payment_date, at) => ({ payment_date, amount_paid: 37_000 + at })),
  );
  expect(talk.side.records.expenses).toHaveLength(count);
});

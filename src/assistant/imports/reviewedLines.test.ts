import { utils, write } from '@e965/xlsx';

import { startTalk } from '../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('the yes to a review books no line that was not ready then', async () => {
  const talk = startTalk('Accountant');
  const { routes, expenses } = talk.side.records;
  const [one, two] = routes.filter(({ status }) => status === 'closed');
  if (!one || !two) throw new Error('Too few trips.');
  // Removes all other trips, so that each truck has only one.
  routes.splice(0, routes.length, one, two);
  const line = ({ start_date, truck_registration_number }: typeof one, litres: number) => [
    start_date,
    truck_registration_number,
    litres,
    3000,
  ];
  const book = utils.book_new();
  const head = ['DATE', 'TRUCK', 'LITRE', 'RATE'];
  utils.book_append_sheet(book, utils.aoa_to_sheet([head, line(one, 671), line(two, 672)]), 'Sheet1');
  const sheet = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'Diesel.xlsx');
  // The second line is in the books already.
  const [known] = expenses;
  const there = { truck_id: two.truck_id, truck_registration_number: two.truck_registration_number, route_id: two.id };
  const amounts = { item_number: 672, item_price: 3000, total_amount: 2_016_000 };
  if (known)
    expenses.push({ ...known, ...there, ...amounts, id: 'x', expense_name: 'Diesel', expense_date: two.start_date });
  await talk.handsOver([sheet], '', 'expense');
  expect((await talk.says('post zote')).message).toContain('zinaweza kuchapishwa: 1 ');

  // A colleague deletes that expense. The books are reloaded before posting.
  expenses.pop();
  await jest.advanceTimersByTimeAsync(60 * 60_000);
  await talk.says('ndio');
  const litres = expenses.map(({ item_number }) => item_number);
  expect([671, 672].filter((each) => litres.includes(each))).toEqual([671]);
});

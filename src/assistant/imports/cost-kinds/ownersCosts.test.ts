/*
 * Books a list of owners' personal spending through the talk: one line the books already have, and
 * one new line that costs as much as an office's rent bill.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('what was spent for owners is booked to each of them, once, whatever bill of the office costs as much', async () => {
  const talk = startTalk('Accountant');
  const { personalExpenses, owners, hr } = talk.side.records;
  const [known] = personalExpenses;
  const rent = hr.bills.bills.findLast(({ name }) => name === 'RENT STAFF HOUSE MBEYA');
  const day = known?.expense_date;
  // The name must be unique, because a name that two owners share leaves the line without an
  // owner's id.
  const owner = owners.find(({ full_name }) => owners.filter((each) => each.full_name === full_name).length === 1);
  const rows = [
    'Matumizi binafsi ya wamiliki',
    'Tarehe,Mmiliki,Sababu,Kiasi',
    `${day},${known?.owner_name},${known?.expense_name},${known?.amount}`,
    `${day},${owner?.full_name},House rent,${rent?.amount}`,
  ];
  const file = new File([rows.join('\n')], 'owners.csv');
  const { message } = await talk.handsOver([file], 'zimelipwa HARBO LOGISTICS operations', 'expense');
  expect(message).toMatch(/posted OK: 1/);
  await talk.says('post zote');
  await talk.says('ndio');
  // The array must match in length, too: neither the known expense nor a bill payment may be among
  // the bookings.
  expect(talk.side.bookings).toMatchObject([
    { path: '/personal-expenses', body: { owner_id: owner?.id, amount: rent?.amount } },
  ]);
});

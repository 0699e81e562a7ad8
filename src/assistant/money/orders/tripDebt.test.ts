/*
 * Plays whole conversations with the assistant and checks both its replies and the bookings they
 * lead to. Each test first cuts the expense records down to the costs it needs, so that only the
 * wording decides which debt is meant.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

test('what is left of a truck’s repair is paid once it is clear which supplier is owed', async () => {
  const talk = startTalk('Accountant');
  const { expenses } = talk.side.records;
  const [repair, other] = expenses.filter(({ unpaid_amount: unpaid, supplier_id: supplier }) => unpaid > 0 && supplier);
  if (!repair || !other) throw new Error('Two costs are owed.');
  const { truck_registration_number: truck, route_id } = repair;
  // With truck and route made equal, the plate fits both costs, and the expense type is left to
  // tell them apart.
  Object.assign(other, { truck_registration_number: truck, route_id, expense_type_name: 'Tyres' });
  Object.assign(repair, { expense_type_name: 'Repair' });
  expenses.splice(0, expenses.length, repair, other);

  const { message } = await talk.says(`sasa lipa ile baki ya ${truck} kutoka operations`);
  expect(message).toMatch(/^Sijalipa kitu\. Ni deni lipi\?\n• .*\n• .*$/);
  const { message: told } = await talk.says(`tumelipa deni la repair la ${truck} kutoka operations`);
  expect(told).toContain(`inalipa deni la ${repair.expense_date}`);
  await talk.says('ghairi');
  const { message: summary } = await talk.says(`repair ya ${truck} ilipwe yote kutoka operations`);
  expect(summary).toContain(`inalipa deni la ${repair.expense_date}`);
  await talk.says('ndio');
  const unpaid = repair.unpaid_amount;
  // An array has to match in length too, so the order cancelled with "ghairi" must have booked
  // nothing.
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([{ amount: unpaid }, { amount_paid: unpaid }]);
});

test('a debt that is ordered among the talk about a file is paid, and the file comes back', async () => {
  const talk = startTalk('Accountant');
  const { expenses } = talk.side.records;
  const debt = expenses.find(({ unpaid_amount: unpaid, supplier_id: supplier }) => unpaid > 0 && supplier);
  if (!debt) throw new Error('A cost is owed.');
  const { truck_registration_number: truck, unpaid_amount: unpaid, supplier_name: supplier } = debt;
  expenses.splice(0, expenses.length, debt);
  // The file is handed over first, so that the debt is ordered while other work is open.
  await talk.handsOver(
    [new File(['Date,Truck,Item,Amount\n2026-10-01,T 999 ZZZ,Parking,41000'], 'desk.csv')],
    '',
    'expense',
  );

  const { message } = await talk.says(
    `ngoja kwanza, lipa ${supplier} ile ${unpaid} ya ${truck}, itoke kwenye salio letu kwao`,
  );
  expect(message).toContain(`inalipa deni la ${debt.expense_date}`);
  expect((await talk.says('ndio')).message).toContain('desk.csv bado iko wazi');
  // Paid from the balance with the supplier, the debt takes one booking, without the separate
  // `amount` that paying from operations needs above.
  expect(talk.side.bookings).toMatchObject([{ body: { amount_paid: unpaid } }]);
});

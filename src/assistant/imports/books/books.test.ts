import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('a cost that the lists of the office hide has left its account, and is not booked again', async () => {
  const talk = startTalk('Accountant');
  const hidden = talk.side.records.expenses.find(({ is_qa, item_number }) => is_qa && item_number === 1);
  if (!hidden) throw new Error('No hidden cost.');
  const { expense_date, expense_type_name, truck_registration_number, total_amount } = hidden;
  const line = [expense_date, expense_type_name, truck_registration_number, total_amount].join();
  const { message } = await talk.handsOver(
    [new File([`Date,Details,Truck,Amount\n${line}`], 'list.csv')],
    '',
    'expense',
  );
  expect(message).toContain('posted OK: 1');
});

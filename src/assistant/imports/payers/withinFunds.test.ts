/*
 * Takes a supplier's statement through a whole talk, from handing over the file to posting it,
 * with a deposit too small for all of it. Of 600,000, 500,000 and 400,000 against 1,000,000, the
 * first fits, the second would make 1,100,000 and stays owed, and the third brings the sum to
 * exactly 1,000,000.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('what a supplier has taken off the deposit is paid from there as far as the books have it, and the rest stays owed', async () => {
  const talk = startTalk('Accountant');
  const { routes, suppliers } = talk.side.records;
  const station = suppliers.find(({ supplier_name }) => supplier_name === 'Nuru Petroleum Isaka');
  if (!station) throw new Error('Too few records.');
  station.available_amount = 1_000_000;
  const trips = routes.filter(({ status }) => status === 'open').slice(0, 3);
  // The latest start of the three, so that no fill is dated before its trip began.
  const day = trips
    .map(({ start_date }) => start_date)
    .toSorted()
    .at(-1);
  // The last column runs down from the 9,000,000 brought forward by each amount in turn.
  const fills = trips.map(({ truck_registration_number: truck }, at) =>
    [day, `${truck};Diesel`, 600_000 - at * 100_000, [8_400_000, 7_900_000, 7_500_000][at]].join(';'),
  );
  const head = ['NURU PETROLEUM ISAKA', 'Date;Truck;Item;Amount;Balance', `${day};Balance b/f;;;9000000`];
  const file = new File([[...head, ...fills].join('\n')], 'statement.csv');
  const { message } = await talk.handsOver([file], station.supplier_name, 'supplier_statement');
  expect(message).toContain('Imelipwa kutoka salio letu kwa Nuru Petroleum Isaka: TZS 1,000,000 · mistari 2');
  expect(message).toContain('vitabu vina TZS 1,000,000 tu, haitoshi zote: mstari 2 inabaki deni.');
  await talk.says('post zote kwenye balance yao');
  expect(station.available_amount).toBe(0);
});

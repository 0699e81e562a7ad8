/*
 * Plays a whole conversation: a sheet with two diesel lines is handed over, all of it is ordered
 * in, and then one line is corrected. The answer has to show that line as it now stands.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

test.each([
  // The day only names the line.
  ['ya mwisho tarehe DAY ni ya T 742 DZG sio TRUCK', 'T 742 DZG · Qty 672'],
  ['mstari 2 lita 672', 'haujabadilika:\nQty 672'],
])('"%s" is answered with what the line is now: %j', async (words, told) => {
  const talk = startTalk('Accountant');
  const trip = talk.side.records.routes.find(({ status }) => status === 'closed');
  const [day = '', truck = ''] = [trip?.start_date, trip?.truck_registration_number];
  // The lines differ in nothing but litres, so "Qty 672" proves that the second was meant.
  const lines = [671, 672].map((litres) => [day, truck, litres, 3000].join());
  const file = new File([['DATE,TRUCK,LITRE,RATE', ...lines].join('\n')], 'Diesel, Fuel float.csv');
  await talk.handsOver([file], '', 'expense');
  await talk.says('post zote');
  // Number drops a leading zero: day "08" is typed as 8.
  const said = words.replace('DAY', `${Number(day.slice(8))}`).replace('TRUCK', truck);
  expect((await talk.says(said)).message).toContain(told);
});

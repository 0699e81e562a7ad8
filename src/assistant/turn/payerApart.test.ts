/*
 * Hands over an expense file with two lines and checks that an account named in a sentence of its
 * own pays both, while the figure beside it corrects one.
 */
import { startTalk } from '../../../test/talk';

beforeAll(() => jest.useFakeTimers());

// The sums are 18,000 + 151,000 and 41,000 + 140,000.
test.each([
  ['petty cash tunduma. Parking ni 18,000', /Petty cash Tunduma: TZS 169,000 · mistari 2/],
  [
    'The clearance was 140,000. All of it came out of petty cash Tunduma',
    /Petty cash Tunduma: TZS 181,000 · mistari 2/,
  ],
])('an account in a sentence of its own has paid all lines: %s', async (said, paid) => {
  const talk = startTalk('Accountant');
  const [trip] = talk.side.records.routes.filter(({ status }) => status === 'closed');
  const rows = ['Parking,41000', 'Border clearance,151000'].map(
    (cost) => `${trip?.start_date},${trip?.truck_registration_number},${cost}`,
  );
  await talk.handsOver([new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'desk.csv')], '', 'expense');
  expect((await talk.says(said)).message).toMatch(paid);
});

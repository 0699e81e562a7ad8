/*
 * Talks to the assistant about an expense file of two costs, 41,000 and 151,000, and checks which
 * lines an account named in a message has paid. Each test hands the file over to a new talk and
 * then sends its messages in order, since a reply depends on what was said before. The replies
 * show the sums, and the recorded bookings show what was really posted.
 */
import { startTalk, type Talk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

async function handOver(talk: Talk): Promise<void> {
  const [trip] = talk.side.records.routes.filter(({ status }) => status === 'closed');
  // Both rows carry the date and plate of the same closed trip, so only item and amount tell them
  // apart.
  const rows = ['Parking,41000', 'Border clearance,151000'].map(
    (cost) => `${trip?.start_date},${trip?.truck_registration_number},${cost}`,
  );
  await talk.handsOver([new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'desk.csv')], '', 'expense');
}

// The figure changes one line and the account pays both: 18,000 + 151,000 = 169,000, and 41,000 +
// 140,000 = 181,000.
test.each([
  ['petty cash tunduma. Parking ni 18,000', /Petty cash Tunduma: TZS 169,000 · mistari 2/],
  [
    'The clearance was 140,000. All of it came out of petty cash Tunduma',
    /Petty cash Tunduma: TZS 181,000 · mistari 2/,
  ],
])('an account in a sentence of its own has paid all lines: %s', async (said, paid) => {
  const talk = startTalk('Accountant');
  await handOver(talk);
  expect((await talk.says(said)).message).toMatch(paid);
});

test('what was paid by an account that was named is cleared up before anything is booked', async () => {
  const talk = startTalk('Accountant');
  await handOver(talk);
  await talk.says('baadhi zilitoka petty cash Tunduma');
  await talk.says('parking iache');
  // While it is open which lines the account paid, even a plain yes must book nothing.
  for (const order of ['post zote', 'ndio']) expect((await talk.says(order)).message).toContain('siweki kitu');
  // "Zote" doesn't bring back the parking line that was left out before, so 151,000 remains.
  expect((await talk.says('zote zimetoka petty cash Tunduma')).message).toContain('Tunduma: TZS 151,000 · mistari 1');
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(1);
});

test.each([
  ['ya parking iingize, nimelipa kutoka petty cash tunduma', 41_000, 151_000],
  ['book the clearance first, it was paid from petty cash tunduma', 151_000, 41_000],
])('whoever orders one line, and says what has paid it, orders none of the others: %s', async (said, total, rest) => {
  const talk = startTalk('Accountant');
  await handOver(talk);
  await talk.says('post zote');
  expect((await talk.says(said)).message).toContain(
    `Petty cash Tunduma: TZS ${total.toLocaleString('en')} · mistari 1`,
  );
  await talk.says('ndio');
  // The array must match in length too, so a second booking would fail here.
  expect(talk.side.bookings).toMatchObject([{ body: { total_amount: total } }]);
  // The other line must still ask who paid it.
  expect((await talk.says('post zilizobaki')).message).toMatch(
    new RegExp(`Mistari: 1 .*\n[\\s\\S]*TZS ${rest.toLocaleString('en')} .*nani amelipa`),
  );
});

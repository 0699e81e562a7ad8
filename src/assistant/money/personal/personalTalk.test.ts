/*
 * Plays whole conversations with the assistant about personal expenses and revenues, and checks
 * its replies, the session and the records behind it. The messages of one talk build on each
 * other, so their order matters: details are given first, then "ndio" confirms them. Faults stay
 * with the talk and stand for answers that get lost on the way. The role given to `startTalk`
 * decides whether anything may be recorded at all.
 */
import { accountWithRole } from '../../../../review-service/records/accounts';
import { startTalk, type Talk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/**
 * Covers both paths, so expense and revenue tests can share it. A test has to clear the faults
 * itself before a "ndio" whose answer should arrive.
 */
function loseAnswers({ faults }: Talk): void {
  for (const path of ['/personal-expenses', '/personal-revenues']) faults.add({ path, fault: { kind: 'lost reply' } });
}

test("an owner's expense changes in every field, and is booked once", async () => {
  const talk = startTalk('Accountant');
  // The user isn't a truck owner, so the record isn't for the user by default.
  expect((await talk.says('Personal expense 500000')).message).toMatch(/Ni truck owner gani\?/);
  expect((await talk.says('Abdallah Athumani')).message).toMatch(/Supplier: QIM\nTruck owner: Abdallah Athumani\n/);
  expect((await talk.says('kutoka benk Pwani USD')).suggestions).toContain('Fungua Personal Expenses');
  await talk.says('Fuel float');
  // After the summary, a name replaces the owner. It isn't a note.
  expect((await talk.says('hapana, sio Abdallah ni Mariam Shayo')).message).toMatch(/Truck owner: Mariam Shayo\n/);
  await talk.says('mmiliki Esther Swai');
  // One message changes three fields. The date is read day first: 5/12/2026 becomes 2026-12-05,
  // not May 12.
  const { message } = await talk.says('kiasi 600000 tarehe 5/12/2026 maelezo diesel na toll');
  expect(message).toMatch(
    /Fuel float\nTruck owner: Esther Swai\nKiasi: TZS 600,000\nTarehe: 2026-12-05\nMaelezo: diesel na toll/,
  );
  loseAnswers(talk);
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika/);
  // Restarting between the lost answer and the next "ndio" checks that the draft can still be
  // confirmed afterwards, without a second booking.
  talk.restart();
  talk.faults.clear();
  const { message: done, session } = await talk.says('ndio');
  expect(done).toMatch(/^Personal expense imehifadhiwa! TZS 600,000 · 2026-12-05\./);
  expect(session.lastPersonalFinance).toMatchObject({ ownerLabel: 'Esther Swai', amount: 600_000 });
  // A third "ndio", after the success message, must not book again: the count below covers all
  // three.
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(1);
  expect(talk.side.records.personalExpenses[0]).toMatchObject({
    owner_name: 'Esther Swai',
    amount: 600_000,
    expense_date: '2026-12-05',
  });
});

test('whoever is an owner records it for themselves', async () => {
  const talk = startTalk('Accountant');
  const { accounts, owners } = talk.side.records;
  const { id, first_name, last_name } = accountWithRole(accounts, 'Accountant');
  const [other] = owners;
  // Sharing the accountant's own id and names makes the user an owner, so the first reply already
  // fills in the owner instead of asking for one.
  if (other) owners.push({ ...other, id, first_name, last_name, full_name: `${first_name} ${last_name}` });
  expect((await talk.says('Personal expense 500000')).message).toContain(`Truck owner: ${first_name} ${last_name}`);
});

test('of a revenue that changed after a lost answer, the reply names both', async () => {
  const talk = startTalk('Accountant');
  await talk.says('Personal revenue kutoka benk Fuel float 1 milioni');
  await talk.says('Esther Swai');
  loseAnswers(talk);
  expect((await talk.says('ndio')).suggestions).toContain('Fungua Personal Revenue');
  talk.faults.clear();
  await talk.says('kiasi 2 milioni');
  // The 1,000,000 was stored although its answer got lost. With the amount now 2,000,000, "ndio"
  // first gets a question whether this is another one, and only the next "ndio" books it.
  expect((await talk.says('ndio')).message).toMatch(/TZS 1,000,000[\s\S]*Je, ni nyingine\?[\s\S]*TZS 2,000,000/);
  await talk.says('ndio');
  // Newest first: the 2,000,000 booked last comes before the 1,000,000.
  expect(talk.side.records.personalRevenues.slice(0, 2).map(({ amount }) => amount)).toEqual([2_000_000, 1_000_000]);
});

// Each row holds the message, the expected supplier and the expected note. Where no supplier is
// named, QIM is expected; "Gurudumu" alone is enough for Gurudumu Tyres. The second row doesn't
// even say that it's a personal expense.
test.each([
  ['Personal expense to Abdallah Athumani tyre 50000', 'QIM', 'tyre'],
  ['Abdallah Athumani tyre 50000', 'QIM', 'tyre'],
  ['Personal expense Abdallah Athumani 50000 tairi mbili', 'QIM', 'tairi mbili'],
  ['toa kutoka supplier Gurudumu 50000 kwa Abdallah Athumani maelezo tairi', 'Gurudumu Tyres', 'tairi'],
  ['Toa 50000 toka supplier Gurudumu kwa Abdallah Athumani kwa ajili ya tairi', 'Gurudumu Tyres', 'tairi'],
  ['Personal expense Abdallah Athumani 50000 kutoka supplier Gurudumu maelezo tairi', 'Gurudumu Tyres', 'tairi'],
])('"%s" says all in one sentence', async (words, supplier, description) => {
  const { message } = await startTalk('Accountant').says(words);
  expect(message).toContain(`Supplier: ${supplier}\nTruck owner: Abdallah Athumani\nKiasi: TZS 50,000\n`);
  expect(message).toContain(`Maelezo: ${description}\n`);
});

// Questions, greetings and requests to look something up, none with an amount. Even "personal
// expenses" beside a person's name must not open a draft.
test.each([
  'nani anatudai pesa nyingi',
  'habari za asubuhi boss',
  'gharama za mmiliki',
  'angalia personal expenses',
  'Personal expenses za Agnes Maro',
])('"%s" records nothing', async (words) => {
  expect((await startTalk('Accountant').says(words)).session.personalFinanceDraft).toBeNull();
});

test('an owner records nothing', async () => {
  const talk = startTalk('Truck Owner');
  // The refusal comes at once, though the message names both a receiver and an amount.
  expect((await talk.says('personal expense to Esther Swai 500000')).message).toMatch(/^Huna ruhusa/);
});

import { createSeed } from '../../../review-service/records/seed';
import { startTalk, type Talk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers({ now: Date.parse('2026-10-20T09:00:00Z') });
});

const SUPPLIERS = ['Gurudumu', 'Kibaha Tyre Centre', 'Nuru Petroleum Isaka', 'Nuru', 'QIM'];
const ACCOUNTS = [
  'fuel float',
  'petty cash',
  'Petty cash Tunduma',
  'QIM TRANSPORT dollars',
  'HARBO LOGISTICS',
  'Pwani',
];
const OWNERS = ['Esther Swai', 'Abdallah Athumani'];
const AMOUNTS = ['50000', '70,000', 'laki 1', '60 000', '20 USD', 'TZS 90000', '300', 'elfu 80'];
const TRUCKS = ['T 103 DQC', 'T 810 DVD'];

/** "#" is replaced by an amount, "S" by a supplier, "B" by an account, "O" by an owner, and "T" by a truck. */
const REQUESTS = [
  'hamisha # kutoka S kwenda S',
  'toa # toka benk B',
  'supplier topup kutoka B kwenda S #',
  'ongeza salio S #',
  'personal expense O #',
  'personal revenue O # kutoka B',
  'monthly expense truck T Insurance # month 5',
];
const REPLIES = [
  ...['#', 'S', 'B', 'O', 'kiasi #', 'hapana, kiasi #', 'sio # ni #', 'ndio, sio #'],
  ...['kutoka S', 'kutoka B', 'kwenda S', 'kwa S', 'kwa O', 'benk B', 'supplier S', 'lori T', 'sio T ni T', 'asante'],
  ...['tarehe jana', 'tarehe 2026-05-20', 'maelezo lipa 20 laki kwa Asha', 'ndiyo, lakini kiasi #'],
];

/** The names, amounts and dates of a booking. */
function factsOf({ side }: Talk, { path, body }: Talk['side']['bookings'][number]): readonly string[] {
  const { suppliers, bankAccounts, owners, trucks } = side.records;
  const sent = Object.entries({ ...Object(body), at: path.split('/')[2] });
  const names = new Map([
    ...suppliers.map(({ id, supplier_name }) => [id, supplier_name] as const),
    ...bankAccounts.map(({ id, account_name }) => [id, account_name] as const),
    ...owners.map(({ id, full_name }) => [id, full_name] as const),
    ...trucks.map(({ id, registration_number }) => [id, registration_number] as const),
  ]);
  return sent.flatMap(([field, value]) => {
    if (field === 'amount') return Number(value).toLocaleString('en-US');
    return /date$/.test(field) ? String(value) : (names.get(String(value)) ?? []);
  });
}

test('whatever is said before it, a yes books what the summary has shown', async () => {
  const dice = createSeed('live').dice('talk');
  const lists = { '#': AMOUNTS, S: SUPPLIERS, B: ACCOUNTS, O: OWNERS, T: TRUCKS };
  const say = (choices: readonly string[]) =>
    Object.entries(lists).reduce(
      (text, [sign, names]) => text.replace(new RegExp(`(?<!\\w)${sign}(?!\\w)`, 'g'), () => dice.pick(names)),
      dice.pick(choices),
    );
  const talk = startTalk('Accountant');
  const said: string[] = [];
  let shown = '';
  for (let turn = 0; turn < 400; turn += 1) {
    if (dice.happens(0.1)) talk.restart();
    const isOpen = Object.entries(talk.session()).some(([slot, draft]) => slot.endsWith('Draft') && draft !== null);
    const words = isOpen ? say(dice.happens(0.3) ? ['ndio'] : REPLIES) : say(REQUESTS);
    said.push(words);
    const before = talk.side.bookings.length;
    const { message } = await talk.says(words);
    const booked = talk.side.bookings.slice(before);
    const unseen = booked.flatMap((booking) => factsOf(talk, booking)).filter((fact) => !shown.includes(fact));
    const isMeant = booked.length === 0 || words === 'ndio';
    expect([said.slice(-10), unseen, isMeant]).toEqual([said.slice(-10), [], true]);
    if (message.includes('Tarehe: ')) shown = message;
  }
  expect(talk.side.bookings.length).toBeGreaterThan(15);
});

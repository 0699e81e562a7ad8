import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

test('a withdrawal in dollars is filled in, changed and booked once', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('cash withdraw')).message).toMatch(/^Cash withdraw kutoka benk[\s\S]*Ni akaunti gani/);
  expect((await talk.says('Pwani USD')).message).toMatch(/^Kiasi cha kutoa \(USD\)/);
  expect((await talk.says('80')).message).toMatch(/HARBO LOGISTICS dollars\nKiasi: USD 80\n[\s\S]*Njia: cash/);
  await talk.says('cheque');
  // 80 dollars must not become 80 shillings.
  expect((await talk.says('benk Fuel float')).message).toMatch(/ni akaunti ya TZS, si USD\. Kiasi cha kutoa \(TZS\)/);
  await talk.says('500000');
  const { message } = await talk.says('tarehe 2026-05-20 maelezo: fee 20 laki');
  expect(message).toMatch(/Fuel float\nKiasi: TZS 500,000\nTarehe: 2026-05-20\nNjia: check\nMaelezo: fee 20 laki\n/);

  talk.faults.add({ path: '/cash-withdraw', method: 'POST', fault: { kind: 'lost reply' } });
  // The list of withdrawals shows that it was booked.
  expect((await talk.says('ndio')).message).toMatch(/^Cash withdraw imehifadhiwa! TZS 500,000 · 2026-05-20\.$/);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu/);
  const float = talk.side.records.bankAccounts.find(({ account_name }) => account_name === 'Fuel float');
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { account_id: float?.id, amount: 500_000, date: '2026-05-20', method: 'check' },
  ]);
});

test('the currency of the money chooses among accounts, and a new request names another one', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('Cash withdraw HARBO LOGISTICS 300 USD')).message).toContain('dollars\nKiasi: USD 300\n');
  expect((await talk.says('toa 50000 benk Petty cash')).suggestions).toHaveLength(2);
  expect((await talk.says('Petty cash Tunduma TZS')).message).toContain('Petty cash Tunduma\nKiasi: TZS 50,000\n');
  expect((await talk.says('kiasi 20 USD')).message).toMatch(/ni akaunti ya TZS, si USD\. Kiasi cha kutoa \(TZS\)/);
});

test.each([
  ['Cash withdraw Fuel float 500000', 'cash'],
  ['bank withdraw Fuel float 500000', 'bank'],
  ['Cash withdraw Fuel float 500000 cheque', 'check'],
  ['toa 500000 Fuel float', 'check'],
])('%s: the money leaves by %s', async (order, method) => {
  expect((await startTalk('Accountant').says(order)).message).toContain(`\nNjia: ${method}\n`);
});

test('"toa" with an amount takes money out', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('toa 500k benki ya Fuel float')).message).toMatch(/Fuel float\nKiasi: TZS 500,000\n/);
  expect((await talk.says('asante')).message).toMatch(/^Thibitisha cash withdraw/);
  await talk.says('ghairi');
  expect((await talk.says('nimetoa elfu 50 petty cash Tunduma')).message).toMatch(/Tunduma\nKiasi: TZS 50,000\n/);
  await talk.says('ghairi');
  const { message } = await talk.says('cheki ya 2,200,000 ya customs bond kutoka Fuel float');
  expect(message).toMatch(/Fuel float\nKiasi: TZS 2,200,000\n.*\nNjia: check\nMaelezo: customs bond\n/);
  await talk.says('ghairi');
  const dated = await talk.says('cash withdraw Fuel float 500000 cheque 2026-05-20');
  expect(dated.message).toMatch(/Kiasi: TZS 500,000\nTarehe: 2026-05-20\nNjia: check\n\n/);
});

test('while nobody can tell what became of it, a changed withdrawal is no second one', async () => {
  const talk = startTalk('Accountant');
  await talk.says('toa benk Petty cash Tunduma 50000');
  talk.faults.add({ path: '/cash-withdraw', method: 'POST', fault: { kind: 'lost reply' } });
  // The list of withdrawals can be loaded before the attempt, but not after it.
  let reads = 0;
  const when = () => ++reads > 1;
  talk.faults.add({ path: '/cash-withdraw', method: 'GET', fault: { kind: 'status', status: 500 }, when });
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika/);
  talk.restart();
  talk.faults.clear();
  await talk.says('kiasi 70000');
  const { message } = await talk.says('ndio');
  expect(message).toMatch(/ulichotuma mwanzo[\s\S]*TZS 50,000[\s\S]*Je, ni nyingine\?[\s\S]*TZS 70,000/);
  await talk.says('ghairi');
  expect(talk.side.bookings).toHaveLength(1);
});

test('accounts that can not be read are named, and those in another currency not taken', async () => {
  const talk = startTalk('Accountant');
  talk.faults.add({ path: '/bank-accounts', fault: { kind: 'status', status: 500 } });
  const { message } = await talk.says('Cash withdraw Kilimo USD 500');
  expect(message).toMatch(/^Sikuweza kufungua orodha ya akaunti za benk/);
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toContain('QIM TRANSPORT dollars\nKiasi: USD 500');
  expect((await talk.says('kutoka Ziwa USD')).message).toBe('Sikupata akaunti ya benk "ziwa usd".');
});

test('a truck owner takes nothing out', async () => {
  const talk = startTalk('Truck Owner');
  expect((await talk.says('Cash withdraw Fuel float 500000')).message).toBe('Huna ruhusa ya cash withdraw.');
});

test('dollars keep their cents', async () => {
  const talk = startTalk('Accountant');
  await talk.says('Toa 250.75 kutoka QIM TRANSPORT dollars');
  expect((await talk.says('250.75')).message).toContain('Kiasi: USD 250.75\n');
  expect((await talk.says('ndio')).message).toContain('USD 250.75');
  expect(talk.side.bookings.map(({ body }) => body)).toEqual([expect.objectContaining({ amount: 250.75 })]);
});

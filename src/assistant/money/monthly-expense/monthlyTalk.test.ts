import { startTalk, type Talk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/** Leaves five trucks of QIM TRANSPORT active. Each owes 100,000 for this year's insurance, and last year's is paid. */
function shareAmongFive({ side }: Talk) {
  const { trucks, monthlyExpenses } = side.records;
  const company = trucks.filter(({ registration_name }) => registration_name === 'QIM TRANSPORT');
  for (const truck of company.slice(5)) Object.assign(truck, { is_active: false });
  const five = company.slice(0, 5);
  const [seeded] = monthlyExpenses;
  if (!seeded) throw new Error('There are monthly expenses.');
  const costs = five.flatMap(({ id: truck_id, registration_number: truck_registration_number }) => {
    const cost = { ...seeded, truck_id, truck_registration_number, expense_name: 'Insurance', amount: 100_000 };
    return [
      { ...cost, id: `${truck_id.slice(0, -2)}00`, paid_amount: 100_000, unpaid_amount: 0 },
      { ...cost, id: `${truck_id.slice(0, -2)}01`, paid_amount: 0, unpaid_amount: 100_000 },
    ];
  });
  monthlyExpenses.splice(0, monthlyExpenses.length, ...costs);
  return five.map(({ id, registration_number: plate }) => ({ plate, cost: `${id.slice(0, -2)}01` }));
}

const sent = ({ side }: Talk) => side.bookings.map(({ body }) => body);

test('a cost of one truck is filled in, changed after a near plate, and booked once', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('monthly expense')).message).toMatch(/Monthly expense kwa truck au registration name\?/);
  expect((await talk.says('truck T 103 DQE')).message).toMatch(/^⚠ Lori "T 103 DQE" haipo/);
  expect((await talk.says('ndio')).message).toMatch(/^Jina la gharama ni lipi/);
  expect((await talk.says('Insurance')).message).toMatch(/^Kiasi \(TZS\)\?[\s\S]*Mfano suppliers: Mkuki/);
  await talk.says('500000');
  const { message } = await talk.says('mwezi wa sita supplier QIM maelezo: kiasi cha 2 milioni');
  expect(message).toMatch(
    /Truck: T 103 DQC\nJina: Insurance\nKiasi: TZS 500,000\nMwezi: 6\n.*\nSupplier: QIM\nMaelezo: kiasi cha 2 milioni/,
  );
  talk.faults.add({ path: '/monthly-expenses', method: 'POST', fault: { kind: 'lost reply' } });
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika/);
  talk.restart();
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toMatch(/^✓ Monthly expense kwa T 103 DQC[\s\S]*mara moja tu/);
  expect(sent(talk)).toMatchObject([{ month: 6, amount: 500_000, supplier_id: expect.any(String) }]);
});

test('a company name shares a cost among its trucks, without those that are left out', async () => {
  const talk = startTalk('Accountant');
  const five = shareAmongFive(talk);
  const [first] = five;
  const { message } = await talk.says('Monthly expense registration Qim Permit 2 milioni mwezi 6');
  expect(message).toMatch(/QIM TRANSPORT \(5 trucks — split\)\nJina: Permit\nKiasi: TZS 2,000,000\nMwezi: 6/);
  const lost = { path: '/monthly-expenses/by-registration-name', fault: { kind: 'lost reply' } } as const;
  talk.faults.add(lost);
  await talk.says('ndio');
  // A cost for four trucks would be recorded in addition to the first one, which may have been saved.
  expect((await talk.says(`iondoe truck ${first?.plate}`)).message).toMatch(
    /^Huenda ulichotuma mwanzo kimesharekodiwa/,
  );
  talk.faults.clear();
  await talk.says('ndio');
  expect(sent(talk)).toMatchObject([{ truck_ids: { length: 5 }, inactive_exceptions: [], amount: 2_000_000 }]);

  await talk.says('Monthly expense registration Qim Parking 1000002');
  const less = await talk.says(`iondoe truck ${first?.plate}`);
  expect(less.message).toMatch(/imeondolewa kwenye mgawanyo \(4 trucks\)[\s\S]*Kiasi: TZS 1,000,002/);
  await talk.says('ndio');
  expect(sent(talk).slice(1)).toMatchObject([250_001, 250_001, 250_000, 250_000].map((amount) => ({ amount })));
});

test('a payment over five trucks pays each once, past a lost answer and a refusal', async () => {
  const talk = startTalk('Accountant');
  const five = shareAmongFive(talk);
  const [, , third, fourth] = five.map(({ cost }) => `/monthly-expense-payments/${cost}`);
  const { message } = await talk.says('Lipa registration QIM Insurance 300000 — gawa kwa magari');
  expect(message).toMatch(/Jina: Insurance\nRegistration: QIM TRANSPORT\nMalipo: TZS 300,000/);

  talk.faults.add({ path: third, fault: { kind: 'lost reply' } });
  let reads = 0;
  const when = () => ++reads > 0;
  talk.faults.add({ path: '/monthly-expenses', fault: { kind: 'status', status: 500 }, when });
  expect((await talk.says('ndio')).message).toMatch(
    new RegExp(`^Hatuna uhakika[\\s\\S]*Zilizorekodiwa: ${five[0]?.plate}`),
  );
  talk.restart();
  talk.faults.clear();
  talk.faults.add({ path: fourth, fault: { kind: 'status', status: 422, message: 'Closed.' } });
  expect((await talk.says('ndio')).message).toMatch(new RegExp(`^✗ Imeshindikana[\\s\\S]*${five[2]?.plate}`));
  expect((await talk.says('kiasi 900000')).message).toMatch(/^Baadhi zimesharekodiwa/);
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toMatch(/^✓ Malipo yamegawanywa kwa 5 lori — jumla TZS 300,000/);
  const paid = five.map(({ cost }) => talk.side.records.monthlyExpenses.find(({ id }) => id === cost)?.paid_amount);
  expect(paid).toEqual([60_000, 60_000, 60_000, 60_000, 60_000]);
});

test('one truck that can not be paid keeps all payments back', async () => {
  const talk = startTalk('Accountant');
  const [first] = shareAmongFive(talk);
  const { message, suggestions } = await talk.says('Lipa registration QIM Insurance 600000');
  expect(message).toBe(`Malipo TZS 120,000 yanazidi salio la ${first?.plate} (TZS 100,000).`);
  expect(suggestions).toEqual([`iondoe truck ${first?.plate}`]);
  expect(sent(talk)).toHaveLength(0);
});

test('a truck without the cost is not answered with that of another one', async () => {
  const talk = startTalk('Accountant');
  shareAmongFive(talk);
  const { message } = await talk.says('Lipa monthly expense Insurance T 504 DWS');
  expect(message).toMatch(/^Sikupata monthly expense "Insurance T 504 DWS"/);
});

test('a cost is found, corrected in what was typed, and paid in parts', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('Edit monthly expense foo bar')).message).toMatch(/^Sikupata monthly expense "foo bar"/);
  expect((await talk.says('Truck insurance T504DWS')).message).toMatch(/^Unataka kubadilisha nini/);
  expect((await talk.says('kiasi 600000')).message).toMatch(/Truck: T 504 DWS\nKiasi: TZS 600,000/);
  await talk.says('ndio');
  expect(sent(talk)).toEqual([{ amount: 600_000 }]);

  expect((await talk.says('Lipa monthly expense Truck insurance T 504 DWS')).message).toMatch(/Malipo: TZS 600,000/);
  expect((await talk.says('900000')).message).toMatch(/Salio: TZS 600,000\.$/);
  await talk.says('200000');
  talk.faults.add({ path: '/monthly-expense-payments', fault: { kind: 'lost reply' } });
  // The paid amount in the books shows that the payment was saved.
  expect((await talk.says('ndio')).message).toMatch(/^✓ Malipo yamefanikiwa — TZS 200,000/);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu/);
});

test('a word for a shared cost names no other truck', async () => {
  const talk = startTalk('Accountant');
  await talk.says('Monthly expense truck T 103 DQC Insurance 500000 month 5');
  expect((await talk.says('iondoe truck T 810 DVD')).message).toMatch(/^Hakuna mgawanyo hapa/);
  expect((await talk.says('ndio')).message).toMatch(/Truck: T 103 DQC\n.*\nKiasi: TZS 500,000/);
});

test('a cost that the books have and that is still owed is told before it is recorded anew', async () => {
  const talk = startTalk('Accountant');
  const [owed] = shareAmongFive(talk);
  const month = talk.side.records.monthlyExpenses[0]?.month;
  const { message } = await talk.says(`monthly expense Insurance ${owed?.plate} 100000 month ${month}`);
  expect(message).toMatch(/imesharekodiwa na bado inadaiwa TZS 100,000[\s\S]*Thibitisha\?/);
});

import { createSide } from '../../../../review-service/side';
import { startTalk, type Talk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

const SEEDED = createSide('live').records.balanceTransfers.length;

/** The transfers that this conversation has booked, newest first. */
const moved = ({ side }: Talk) =>
  side.records.balanceTransfers
    .slice(0, -SEEDED)
    .map(({ from_supplier_name: from, to_supplier_name: to, amount }) => [from, to, amount]);

function loseAnswers({ faults }: Talk): void {
  for (const path of ['/balance-transfers', '/balance-transfer']) faults.add({ path, fault: { kind: 'lost reply' } });
}

test('funds move field by field, with changes after the summary, a lost answer and a restart: once', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('hamisha salio')).message).toMatch(
    /^Balance transfer — kutoka[\s\S]*Kwenda — ni supplier gani/,
  );
  expect((await talk.says('Gurudumu')).message).toMatch(/^Kiasi ni kipi/);
  expect((await talk.says('500000')).message).toMatch(/Kutoka: QIM\nKwenda: Gurudumu Tyres\nKiasi: TZS 500,000\n/);
  await talk.says('kutoka Nuru Petroleum Isaka');
  await talk.says('kwenda Kibaha Tyre Centre');
  const { message: summary } = await talk.says(
    'ndiyo, lakini kiasi 600000 tarehe 2026-05-20 maelezo: lipa 20 laki kwa Gurudumu',
  );
  expect(summary).toMatch(
    /Kutoka: Nuru Petroleum Isaka\nKwenda: Kibaha Tyre Centre\nKiasi: TZS 600,000\n.*\nMaelezo: lipa 20 laki kwa Gurudumu\n/,
  );
  expect(talk.side.bookings).toHaveLength(0);

  loseAnswers(talk);
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika kama imerekodiwa\. Andika "ndio" kutuma tena/);
  talk.restart();
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toMatch(/^Imefanikiwa[\s\S]*TZS 600,000[\s\S]*imerekodiwa mara moja tu\.$/);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu kinachosubiri/);
  expect(moved(talk)).toEqual([['Nuru Petroleum Isaka', 'Kibaha Tyre Centre', 600_000]]);
  expect(talk.side.records.balanceTransfers[0]?.date).toBe('2026-05-20');
});

test('an earlier try with another amount is told, and the new one asked about', async () => {
  const talk = startTalk('Accountant');
  await talk.says('Fanya transfer kutoka Nuru Petroleum Isaka kwenda Gurudumu kiasi 500000');
  loseAnswers(talk);
  await talk.says('ndio');
  talk.faults.clear();
  await talk.says('kiasi 700000');
  const { message, session } = await talk.says('ndio');
  expect(message).toMatch(/ulichotuma mwanzo[\s\S]*TZS 500,000[\s\S]*Je, ni nyingine\?[\s\S]*TZS 700,000/);
  expect(session.lastBalanceTransfer).toMatchObject({ amount: 500_000 });
  expect((await talk.says('ndio')).message).toMatch(/^Imefanikiwa[\s\S]*TZS 700,000/);
  expect(moved(talk).map(([, , amount]) => amount)).toEqual([700_000, 500_000]);
});

test('an equal transfer of the day is not called a success, and another amount goes out', async () => {
  const talk = startTalk('Accountant');
  const words = 'Fanya transfer kutoka Nuru Petroleum Isaka kwenda Gurudumu kiasi 500000';
  await talk.says(words);
  await talk.says('ndio');
  await talk.says(words);
  const { message } = await talk.says('ndio');
  expect(message).toMatch(/^Transfer hii haijarekodiwa, kwa sababu tayari kuna nyingine/);
  await talk.says('kiasi 400000');
  await talk.says('ndio');
  expect(moved(talk).map(([, , amount]) => amount)).toEqual([400_000, 500_000]);
});

test('another order ends the draft, and says when it may be booked', async () => {
  const talk = startTalk('Accountant');
  const words = 'Fanya transfer kutoka Nuru Petroleum Isaka kwenda Gurudumu kiasi 500000';
  await talk.says(words);
  const { message } = await talk.says('Cash withdraw NMB TZS 500000');
  expect(message).toMatch(
    /^Sikupata akaunti[\s\S]*\(Draft ya balance transfer imeghairiwa — anza tena ikiwa unahitaji\.\)$/,
  );
  await talk.says(words);
  loseAnswers(talk);
  await talk.says('ndio');
  expect((await talk.says('Fungua trucks')).message).toMatch(/balance transfer bado inasubiri/);
  expect((await talk.says('Ongeza salio QIM 500000')).message).toMatch(/huenda imerekodiwa/);
});

test.each([
  'hamisha 500000 toka Nuru Petroleum Isaka kwenda Gurudumu',
  'hamisha 500000 Nuru Petroleum Isaka kwenda Gurudumu',
  'Fanya transfer ya 500000 kutoka Nuru Petroleum Isaka kwa Gurudumu',
  'tuma pesa kwa Gurudumu 500000 kutoka Nuru Petroleum Isaka kwa ajili ya tairi',
])('"%s" takes the funds from who was named', async (words) => {
  const { message } = await startTalk('Accountant').says(words);
  expect(message).toContain('Kutoka: Nuru Petroleum Isaka\nKwenda: Gurudumu Tyres\nKiasi: TZS 500,000\n');
});

test('what can not be is told before anything goes out', async () => {
  const talk = startTalk('Accountant');
  const same = await talk.says('Fanya transfer kutoka QIM kwenda QIM kiasi 500000');
  expect(same.message).toBe('From and to supplier must be different.');
  const [name = ''] = same.suggestions ?? [];
  expect((await talk.says(name)).message).toContain(`Kwenda: ${name}\nKiasi: TZS 500,000`);
  const refused = await talk.says('Tuma pesa kutoka Nuru Petroleum Isaka kwenda Gurudumu kiasi 900 milioni');
  expect(refused.message).toMatch(/^Nuru Petroleum Isaka ina TZS [\d,]+ tu\. Punguza kiasi/);
  // A name now means another supplier to pay from, not another receiver.
  expect((await talk.says('Mizani')).message).toMatch(/^Mizani Weighbridge Agents ina TZS [\d,]+ tu/);
  await talk.says('500000');
  expect((await talk.says('tarehe 2026-02-31')).message).toMatch(/^Tarehe 2026-02-31 haipo kwenye kalenda/);
  await talk.says('leo');
  // Two suppliers fit this name equally well, so neither is chosen.
  expect((await talk.says('kwenda Mkuki Energies Depot')).message).toMatch(
    /^"Mkuki Energies Depot" ni supplier gani\?/,
  );
  await talk.says('Gurudumu');
  expect((await talk.says('kiasi 300 USD')).message).toMatch(/^Sijachukua USD 300: [\s\S]*Kiasi ni kipi \(TZS\)\?/);
  await talk.says('500000');
  expect((await talk.says('kwenda Pwani Fuel')).message).toMatch(/^Hakuna supplier "Pwani Fuel" kwenye mfumo/);
  expect((await talk.says('Kibaha Tyre')).message).toMatch(/Kwenda: Kibaha Tyre Centre\nKiasi: TZS 500,000/);

  // If the funds can't be loaded, they don't count as 0.
  talk.faults.add({ path: '/supplier-balances', fault: { kind: 'status', status: 500 } });
  const unknown = await talk.says('kiasi 900 milioni');
  expect(unknown.message).toMatch(/Kiasi: TZS 900,000,000/);
  expect(unknown.message).not.toMatch(/salio linalobaki/);
  expect((await talk.says('ghairi')).message).toMatch(/^Balance transfer imeghairiwa/);
  expect(talk.side.bookings).toHaveLength(0);
});

test('suppliers that can not be read are named, and what was typed stays', async () => {
  const talk = startTalk('Accountant');
  talk.faults.add({ path: '/suppliers', fault: { kind: 'status', status: 500 } });
  const { message } = await talk.says('Fanya transfer kutoka Bima Salama kwenda Mizani kiasi 500000');
  expect(message).toMatch(/^Sikuweza kufungua orodha ya suppliers/);
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toMatch(/Kwenda: Mizani Weighbridge Agents\nKiasi: TZS 500,000/);
  expect(talk.side.bookings).toHaveLength(0);
});

test('who may only look moves nothing', async () => {
  const talk = startTalk('Viewer');
  expect((await talk.says('hamisha salio')).message).toMatch(/^Akaunti yako haina ruhusa/);
});

/*
 * Plays whole top-up conversations against the assistant and checks both its replies and the
 * bookings that result. Each talk keeps its draft from one message to the next, so the order of
 * the messages matters.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

test('a top-up is filled in, changed, sent twice without an answer, and booked once', async () => {
  const talk = startTalk('Accountant');
  await talk.says('supplier topup');
  expect((await talk.says('Fuel float')).message).toMatch(/^Kwenda supplier gani/);
  expect((await talk.says('Gurudumu')).message).toMatch(/^Kiasi/);
  await talk.says('5 laki');
  // The dollar account is refused, but its side stays open, so the lone name "Kilimo TZS" in the
  // next message replaces it.
  const dollars = await talk.says('kutoka Pwani USD');
  expect(dollars.message).toMatch(/inahitaji exchange rate/);
  expect(dollars.suggestions).toContain('Fungua Supplier Topups');
  await talk.says('Kilimo TZS');
  const { message } = await talk.says('kwenda QIM kiasi 700000 tarehe 2026-05-20 maelezo: mafuta');
  expect(message).toMatch(/QIM TRANSPORT collections\nKwenda supplier: QIM\nKiasi: TZS 700,000\n.*\nMaelezo: mafuta/);

  // The reply to the booking is lost, so the assistant has no answer to rely on. It then has to
  // survive a restart and a repeated "ndio" without booking again.
  talk.faults.add({ path: '/supplier-topups', fault: { kind: 'lost reply' } });
  expect((await talk.says('ndio')).suggestions).toContain('Fungua Supplier Topups');
  talk.restart();
  await talk.says('ndio');
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toMatch(
    /^Supplier topup imehifadhiwa! TZS 700,000 → QIM\.[\s\S]*mara moja/,
  );
  const { suppliers, bankAccounts } = talk.side.records;
  // toMatchObject also compares the length of an array, so a second booking would fail the test.
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    {
      supplier_id: suppliers.find(({ supplier_name }) => supplier_name === 'QIM')?.id,
      from_account_id: bankAccounts.find(({ account_name }) => account_name === 'QIM TRANSPORT collections')?.id,
      amount: 700_000,
      date: '2026-05-20',
    },
  ]);
});

test('"ongeza supplier" tops up only where money is named', async () => {
  const talk = startTalk('Accountant');
  expect((await talk.says('Ongeza supplier Afroil')).message).toMatch(/^Nitaunda supplier mpya/);
  for (const words of [
    'Ongeza supplier Gurudumu 300000 kutoka benk Fuel float',
    'hamisha 300000 kutoka benk Fuel float kwenda Gurudumu',
    'ongeza salio la Gurudumu 300000 toka benk Fuel float',
  ]) {
    // Each sentence gets a new talk. In a shared one, the draft of the sentence before could
    // supply the expected names.
    const { message } = await startTalk('Accountant').says(words);
    expect(message).toMatch(/Fuel float\nKwenda supplier: Gurudumu Tyres\nKiasi: TZS 300,000/);
  }
});

/*
 * Plays whole conversations with the assistant and checks both its replies and what ends up in the
 * books. Each test starts its own talk, adds unpaid invoices with `owe`, and reads the recorded
 * payments back with `paid`. Messages within a test build on each other, so their order can't be
 * changed. Faults added by `loseAnswer` stay until they are cleared.
 */
import { startTalk, type Talk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

/** Adds unpaid invoices with these balances. */
function owe({ side }: Talk, owed: Readonly<Record<string, number | { readonly usd: number }>>): void {
  // An existing invoice serves as the pattern for the fields not set below. Without one, nothing
  // is added.
  const [known] = side.records.invoices;
  if (!known) return;
  for (const [invoice_number, balance] of Object.entries(owed)) {
    const usd = typeof balance === 'number' ? 0 : balance.usd;
    // Dollar invoices get a rate of 2,500, so 5,000 dollars are 12,500,000 shillings. The amounts
    // expected below depend on it.
    const tzs = typeof balance === 'number' ? balance : usd * 2_500;
    side.records.invoices.push({
      ...known,
      id: `${String(side.records.invoices.length).padStart(8, '0')}-1111-4111-8111-111111111111`,
      invoice_number,
      invoice_type: usd ? 'usd' : 'tzs',
      customer_name: 'KOPEL',
      status: 'open',
      total_amount: tzs,
      unpaid_amount: tzs,
      total_amount_usd: usd,
      unpaid_amount_usd: usd,
      paid_amount: 0,
      paid_amount_usd: 0,
    });
  }
}

/**
 * Keeps only the invoices added by `owe`, by their customer. Each entry is number, shillings,
 * dollars.
 */
const paid = ({ side }: Talk) =>
  side.records.invoicePayments
    .filter(({ invoice }) => invoice.customer_name === 'KOPEL')
    .map((payment) => [payment.invoice_number, payment.amount_paid, payment.amount_paid_usd]);

/** The payment is saved, but the answer is lost and the invoice can't be loaded. */
function loseAnswer({ faults }: Talk): void {
  faults.add({ path: '/transactions', fault: { kind: 'lost reply' } });
  // The first read of the invoices still works, so the payment can be sent. Reads after it fail,
  // so the assistant can't check whether the payment arrived.
  let reads = 0;
  faults.add({
    path: '/invoices',
    fault: { kind: 'status', status: 500 },
    when: () => {
      reads += 1;
      return reads > 1;
    },
  });
}

test('a payment is filled in field by field, changed after the summary, and booked once', async () => {
  const talk = startTalk('Accountant');
  owe(talk, { 'INV-123': 2_000_000, 'INV-124': 900_000 });
  expect((await talk.says('rekodi malipo')).message).toMatch(/^Rekodi malipo ya invoice\.[\s\S]*Invoice ipi\?/);
  const { message: source, suggestions } = await talk.says('inv-123');
  expect(source).toMatch(/^Malipo kutoka wapi\?/);
  expect(suggestions).toContain('HARBO LOGISTICS operations TZS');
  expect((await talk.says('QIM')).message).toMatch(/INV-123 · KOPEL[^•]*• Kiasi: TZS 2,000,000\n• Supplier: QIM\n/);
  // No amount was typed, so the amount follows the new invoice and changes from 2,000,000 to
  // 900,000. The supplier stays.
  const other = await talk.says('hapana, sio INV-123 ni INV-124');
  expect(other.message).toMatch(/INV-124 · KOPEL[^•]*• Kiasi: TZS 900,000/);
  // A yes with a change in it isn't a confirmation. The summary is shown again and nothing is
  // booked.
  const { message } = await talk.says('ndiyo, lakini kiasi 500000 tarehe 2026-10-01 maelezo: awamu ya 1');
  expect(message).toMatch(/INV-124 · KOPEL[^•]*• Kiasi: TZS 500,000\n[\s\S]*Maelezo: awamu ya 1/);
  expect(talk.side.bookings).toHaveLength(0);

  loseAnswer(talk);
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika kama imerekodiwa/);
  // The doubt about the payment has to outlast a restart. The next yes finds the payment already
  // recorded, so there's one entry, not two.
  talk.restart();
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toMatch(/^Malipo yamerekodiwa kwa mafanikio\./);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu kinachosubiri/);
  expect(paid(talk)).toEqual([['INV-124', 500_000, 0]]);
  expect(talk.side.bookings[0]?.body).toMatchObject({ payment_date: '2026-10-01' });
});

// 1,180,000 / 1.18 = 1,000,000, the balance. In the second case, the amount comes before the
// invoice is known and is then repeated, which mustn't take off the VAT twice.
test.each([
  [['Lipa invoice INV-1 kiasi 1180000 benk Kilimo TZS']],
  [['Rekodi malipo kiasi 1180000 benk Kilimo TZS', 'INV-1', 'tarehe leo', 'kiasi 1180000']],
])('what reached the bank with VAT pays the balance without it, once: %j', async (texts) => {
  const talk = startTalk('Accountant');
  owe(talk, { 'INV-1': 1_000_000 });
  for (const text of texts) await talk.says(text);
  await talk.says('ndio');
  expect(paid(talk)).toEqual([['INV-1', 1_000_000, 0]]);
});

// Without a currency, 3,386 is within the balance of 5,000 and counts as dollars, while 2,500,000
// is above it and counts as shillings. No amount pays everything.
test.each([
  ['3386 USD', 8_465_000, 3_386],
  ['kiasi 3386', 8_465_000, 3_386],
  ['kiasi 2500000', 2_500_000, 1_000],
  ['', 12_500_000, 5_000],
])('of a dollar invoice, "%s" pays TZS %d and USD %d', async (amount, tzs, usd) => {
  const talk = startTalk('Accountant');
  owe(talk, { 'INV-1': { usd: 5_000 } });
  await talk.says(`Lipa invoice INV-1 ${amount} kutoka supplier QIM`);
  await talk.says('ndio');
  expect(paid(talk)).toEqual([['INV-1', tzs, usd]]);
});

test('what only resembles a number is offered, and of several the one named then is paid', async () => {
  const talk = startTalk('Accountant');
  owe(talk, { 'INV-12': 100_000, 'INV-2023-041': 200_000, '0INV-5': 300_000, 'INV-5': 400_000 });
  const near = await talk.says('Lipa invoice INV-2024-041 kutoka supplier QIM');
  expect(near.message).toMatch(/^Sikupata invoice "INV-2024-041"/);
  expect(near.suggestions).toContain('INV-2023-041 · KOPEL · salio TZS 200,000');
  expect((await talk.says('INV-1')).suggestions).toContain('INV-12 · KOPEL · salio TZS 100,000');
  // The first "INV-5" fits two invoices. The second is an answer to the offer and picks the exact
  // one.
  expect((await talk.says('INV-5')).message).toMatch(/nimepata zaidi ya moja/);
  expect((await talk.says('INV-5')).message).toMatch(/• Invoice: INV-5 · KOPEL/);
  // Naming the number with "invoice" and then sending a full label moves the draft to the other
  // invoice, and only that one is paid.
  await talk.says('invoice INV-5');
  await talk.says('0INV-5 · KOPEL · salio TZS 300,000');
  await talk.says('ndio');
  expect(paid(talk)).toEqual([['0INV-5', 300_000, 0]]);
});

test('a source that both lists have is asked about; one that none has is not sent', async () => {
  const talk = startTalk('Accountant');
  owe(talk, { 'INV-1': 100_000 });
  const [bank] = talk.side.records.bankAccounts;
  const [supplier] = talk.side.records.suppliers;
  if (!bank || !supplier) throw new Error('The books are empty.');
  // From here on, "NMB" is both a bank account and a supplier. "NMB TZS" still leads to the bank,
  // but "NMB" alone has to be asked about.
  talk.side.records.bankAccounts.push({ ...bank, id: 'nmb', bank_name: 'NMB', account_name: 'Main' });
  talk.side.records.suppliers.push({ ...supplier, id: 'agent', supplier_name: 'NMB' });
  expect((await talk.says('Lipa invoice INV-1 kutoka NMB TZS')).message).toContain('• Benk: NMB · Main\n');
  // An account named in full is used, even if its currency differs from the invoice's.
  expect((await talk.says('benk QIM TRANSPORT dollars')).message).toContain('· QIM TRANSPORT dollars\n');
  const asked = await talk.says('kutoka NMB');
  expect(asked.message).toMatch(/^"NMB" ni supplier na pia akaunti/);
  const [first = ''] = asked.suggestions ?? [];
  expect((await talk.says(first)).message).toContain('• Supplier: NMB\n');
  expect((await talk.says('kutoka Pwani Fuel Depot')).message).toMatch(/^Sikupata supplier/);
  // The supplier wasn't found, so this yes mustn't book anything, not even with the earlier
  // source.
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(0);
});

test('an earlier payment without an answer is told, and what is left is asked about', async () => {
  const talk = startTalk('Accountant');
  owe(talk, { 'INV-1': 900_000 });
  await talk.says('Lipa invoice INV-1 kiasi 300000 kutoka supplier QIM');
  loseAnswer(talk);
  await talk.says('ndio');
  talk.faults.clear();
  // The first payment was saved although its answer was lost. That leaves 900,000 − 300,000 =
  // 600,000, so the second payment of 500,000 still fits, but only after another yes.
  await talk.says('kiasi 500000');
  const { message } = await talk.says('ndio');
  expect(message).toMatch(/ulichotuma mwanzo[\s\S]*TZS 300,000[\s\S]*Je, ni nyingine\?[\s\S]*salio TZS 600,000/);
  await talk.says('ndio');
  expect(paid(talk).map(([, amount]) => amount)).toEqual([300_000, 500_000]);
});

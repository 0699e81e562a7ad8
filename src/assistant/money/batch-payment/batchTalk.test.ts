import { startTalk, type Talk } from '../../../../test/talk';
import { isBatchPaymentStart, parseBatchInvoicePayRequest, parseBatchRequestWithCustomers } from './batchRequest';

beforeAll(() => {
  jest.useFakeTimers();
});

test.each([
  ['Lipa invoice zote za KOPEL MINING kutoka SELCOM', { customerQuery: 'KOPEL MINING', sourceQuery: 'SELCOM' }],
  ['Lipa invoice zote za mteja KOPEL kutoka supplier SELCOM', { customerQuery: 'KOPEL', sourceQuery: 'SELCOM' }],
  ['Clear all invoices of KOPEL to QIM', { customerQuery: 'KOPEL', sourceQuery: 'QIM' }],
  ['Pay all KOPEL & SONS invoices from SELCOM', { customerQuery: 'KOPEL & SONS', sourceQuery: 'SELCOM' }],
  ['Lipa invoice zote za KOPEL kwa benk NMB TZS', { customerQuery: 'KOPEL', sourceQuery: 'benk NMB TZS' }],
  ['Pay all invoices of VELMORA', { supplierQuery: 'VELMORA' }],
  ['lipa invoice zote za mteja KOPEL', { customerQuery: 'KOPEL' }],
  [
    'Lipa invoice zote za QIM zenye salio chini ya 500k kutoka SELCOM',
    { customerQuery: 'QIM', sourceQuery: 'SELCOM', maxAmount: 500_000 },
  ],
  ['Lipa invoice zote za QIM chini ya 2 milioni', { supplierQuery: 'QIM', maxAmount: 2_000_000 }],
  [
    'Kopa Ridge QT-0294 na QT-0315 wamelipa zote QIM collections',
    { numbers: ['QT-0294', 'QT-0315'], sourceQuery: 'QIM collections' },
  ],
  ['Lipa invoice INV-7 kutoka SELCOM', null],
])('"%s" asks for %j', (text, request) => {
  expect(parseBatchInvoicePayRequest(text)).toEqual(request);
});

test.each(['Mteja Kwanza', 'Benki Street Garage'])('an order for %s is never for all customers', (name) => {
  const request = parseBatchRequestWithCustomers(
    `Lipa invoice zote za mteja ${name} kutoka SELCOM`,
    new Set([name.toLowerCase()]),
  );
  expect(request).toEqual({ customerQuery: name, sourceQuery: 'SELCOM' });
});

test.each([
  ['Lipa invoice zote za KOPEL', true],
  ['Lipa invoice ya KOPEL kiasi 500000', false],
  ['Lipa invoice zote za KOPEL INV-7', false],
  ['Nani alilipa invoice zote za KOPEL?', false],
])('"%s" pays several: %s', (words, isBatch) => {
  expect(isBatchPaymentStart({ typedText: words, normalizedText: words })).toBe(isBatch);
});

const NUMBERS = Array.from({ length: 12 }, (_, index) => `K-${index + 101}`);

function startWithTwelve(): Talk {
  const talk = startTalk('Accountant');
  const { invoices } = talk.side.records;
  const [known] = invoices;
  if (!known) throw new Error('The books are empty.');
  for (const [index, invoice_number] of ['0K-101', ...NUMBERS].entries()) {
    const owed = (index + 1) * 1_000;
    const amounts = { total_amount: owed, unpaid_amount: owed, paid_amount: 0 };
    const dollars = { total_amount_usd: 0, unpaid_amount_usd: 0, paid_amount_usd: 0 };
    const customer_name = index === 0 ? 'OTHERS' : 'KOPEL MINING';
    invoices.push({
      ...known,
      ...amounts,
      ...dollars,
      id: `invoice-${invoice_number}`,
      invoice_number,
      customer_name,
      invoice_type: 'tzs',
      status: 'open',
    });
  }
  return talk;
}

function payElsewhere({ side }: Talk, number: string): void {
  const { invoices } = side.records;
  const at = invoices.findIndex(({ invoice_number }) => invoice_number === number);
  const invoice = invoices[at];
  if (invoice) invoices[at] = { ...invoice, unpaid_amount: 0, status: 'paid' };
}

const paid = ({ side }: Talk) => side.bookings.map(({ path }) => path.split('invoice-')[1]);

test('twelve invoices, each after its own yes, until one is cancelled', async () => {
  const talk = startWithTwelve();
  const preview = await talk.says('Lipa invoice zote za KOPEL MINING kutoka QIM');
  expect(preview.message).toMatch(/^Malipo ya pamoja — invoice zote za mteja KOPEL MINING[\s\S]*… na 2 zingine\./);
  expect((await talk.says('ndio')).message).toMatch(/^Malipo 1\/12: K-101 · KOPEL MINING\n[\s\S]*• Supplier: QIM\n/);
  expect(talk.side.bookings).toHaveLength(0);
  expect((await talk.says('ndio')).message).toMatch(/^Malipo yamerekodiwa[\s\S]*▶ Endelea — Malipo 2\/12: K-102/);

  // An answer is lost and the app is closed. Meanwhile, a colleague pays the next invoice.
  talk.faults.add({ path: '/transactions', fault: { kind: 'lost reply' } });
  talk.faults.add({
    path: '/invoices/invoice-K-102',
    fault: { kind: 'status', status: 500 },
    when: () => paid(talk).length > 1,
  });
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika kama imerekodiwa/);
  talk.restart();
  talk.faults.clear();
  payElsewhere(talk, 'K-103');
  expect((await talk.says('ndio')).message).toMatch(/zimeshalipwa tayari: K-103\.\n\n▶ Endelea — Malipo 4\/12: K-104/);

  // A colleague pays the invoice after its summary was shown.
  payElsewhere(talk, 'K-104');
  expect((await talk.says('ndio')).message).toMatch(/^Invoice K-104 imeshalipwa tayari[\s\S]*Malipo 5\/12: K-105/);

  // The next payment can't be prepared. The last one is still reported, and isn't sent again.
  talk.faults.add({ path: '/invoices/unpaid', fault: { kind: 'status', status: 500 } });
  talk.faults.add({ path: '/invoices', fault: { kind: 'status', status: 500 }, when: () => paid(talk).length > 2 });
  expect((await talk.says('ndio')).message).toMatch(
    /^Malipo yamerekodiwa(?![\s\S]*hakuna kilichorekodiwa)[\s\S]*Andika "ndio" kuandaa invoice inayofuata/,
  );
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toMatch(/^▶ Endelea — Malipo 6\/12: K-106/);

  // Paying an invoice out of turn doesn't skip the current one.
  await talk.says('Lipa invoice K-112 kiasi 500 kutoka supplier QIM');
  expect((await talk.says('ndio')).message).toMatch(/K-112[\s\S]*▶ Endelea — Malipo 6\/12: K-106/);
  const { message } = await talk.says('ghairi');
  expect(message).toMatch(/Malipo ya pamoja yamesitishwa: invoice 3 kati ya 12 zimelipwa\.$/);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu kinachosubiri/);
  expect(paid(talk)).toEqual(['K-101', 'K-102', 'K-105', 'K-112']);
});

test('a source that was missing is asked for once, and the last payment ends the batch', async () => {
  const talk = startWithTwelve();
  for (const number of NUMBERS.slice(2)) payElsewhere(talk, number);
  await talk.says('Lipa invoice zote za KOPEL MINING');
  expect((await talk.says('ndio')).message).toMatch(/kamilisha maelezo:\n\nMalipo kutoka wapi\?/);
  expect((await talk.says('ndio')).message).toMatch(/^Malipo kutoka wapi\?/);
  await talk.says('supplier QIM');
  expect((await talk.says('ndio')).message).toMatch(/Malipo 2\/2: K-102[\s\S]*• Supplier: QIM\n/);
  expect((await talk.says('ndio')).message).toMatch(/✓ Malipo ya pamoja yamekamilika — invoice 2 zote\.$/);
  expect(paid(talk)).toEqual(['K-101', 'K-102']);
});

test('without "kutoka", the end of a name is the source only if a supplier has that name', async () => {
  const talk = startWithTwelve();
  expect((await talk.says('Pay all KOPEL MINING invoices QIM')).message).toContain(
    'mteja KOPEL MINING kutoka supplier QIM:',
  );
  expect((await talk.says('ghairi')).message).toBe('Malipo ya pamoja yameghairiwa.');
  expect((await talk.says('Lipa invoice zote za mteja KOPEL MINING')).message).toContain('mteja KOPEL MINING:');
});

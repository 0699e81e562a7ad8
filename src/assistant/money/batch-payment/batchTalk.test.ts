import { startTalk, type Talk } from '../../../../test/talk';
import { parseBatchInvoicePayRequest, startsBatchPayment } from './batchRequest';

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

test.each([
  ['Lipa invoice zote za KOPEL', true],
  ['Lipa invoice ya KOPEL kiasi 500000', false],
  ['Lipa invoice zote za KOPEL INV-7', false],
  ['Nani alilipa invoice zote za KOPEL?', false],
  ['give me all paid invoices of KOPEL', false],
])('"%s" pays several: %s', (words, isBatch) => {
  expect(startsBatchPayment({ words, text: words })).toBe(isBatch);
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

test('one yes pays all: what has no answer is sent once, and what is refused waits alone', async () => {
  const talk = startWithTwelve();
  const refuse = () => talk.faults.add({ path: '/transactions/invoice-K-104', fault: { kind: 'status', status: 422 } });
  const order = await talk.says('Lipa invoice zote za KOPEL MINING kutoka QIM');
  expect(order.message).toMatch(/^Malipo ya invoice 12:\n• K-101 · [\s\S]*• K-112 · [\s\S]*\nSupplier: QIM\n/);
  expect((await talk.says('toa K-111 na K-112')).message).toMatch(/^K-111, K-112: haitalipwa sasa[\s\S]*invoice 10:/);

  // A colleague pays one, one is refused, an answer is lost, and the app is closed.
  payElsewhere(talk, 'K-103');
  refuse();
  talk.faults.add({ path: '/transactions/invoice-K-106', fault: { kind: 'lost reply' } });
  talk.faults.add({
    path: '/invoices/invoice-K-106',
    fault: { kind: 'status', status: 500 },
    when: () => paid(talk).includes('K-106'),
  });
  expect((await talk.says('ndio')).message).toMatch(/^Haijulikani kama imerekodiwa[\s\S]*K-101[^.]*K-102[^.]*K-105/);
  talk.restart();
  talk.faults.clear();

  refuse();
  const { message } = await talk.says('ndio');
  expect(message).toMatch(/K-103: imeshalipwa tayari[\s\S]*K-104 haijalipwa[\s\S]*Zilizobaki:[\s\S]*Invoice: K-104/);
  talk.faults.clear();
  await talk.says('ndio');
  expect(paid(talk)).toEqual(['K-101', 'K-102', 'K-105', 'K-106', 'K-107', 'K-108', 'K-109', 'K-110', 'K-104']);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu kinachosubiri/);
});

test('a source that was missing is asked for once', async () => {
  const talk = startWithTwelve();
  for (const number of NUMBERS.slice(2)) payElsewhere(talk, number);
  expect((await talk.says('Lipa invoice zote za KOPEL MINING')).message).toMatch(/Malipo kutoka wapi\?/);
  expect((await talk.says('ndio')).message).toMatch(/Malipo kutoka wapi\?/);
  await talk.says('supplier QIM');
  await talk.says('ndio');
  expect(paid(talk)).toEqual(['K-101', 'K-102']);
});

test('without "kutoka", the end of a name is the source only if a supplier has that name', async () => {
  const talk = startWithTwelve();
  expect((await talk.says('Pay all KOPEL MINING invoices QIM')).message).toContain('\nSupplier: QIM\n');
  expect((await talk.says('ghairi')).message).toBe('Malipo yameghairiwa.');
  expect((await talk.says('Lipa invoice zote za mteja KOPEL MINING')).message).toContain('Malipo kutoka wapi?');
});

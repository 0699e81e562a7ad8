import { startTalk, type Talk } from '../../../../test/talk';
import { createTurn } from '../../turn/turn';
import { invoiceCreateConversation } from './invoiceCreateConversation';

beforeAll(() => {
  jest.useFakeTimers();
});

const LEGS = [
  ['route-1', 'T 514 ABC', 'KOPEL', '7001-1'],
  ['route-2', 'T 900 XYZ', 'KOPEL', '7002-1'],
  ['route-3', 'T 514 ABC', 'VELMORA', '7003-1'],
  ['route-4', 'T 514 ABD', 'VELMORA', '7004-1'],
] as const;

/** Adds four routes without an invoice to the records. */
function startWithLegs(): Talk {
  const talk = startTalk('Accountant');
  const { routes } = talk.side.records;
  const [known] = routes;
  if (!known) throw new Error('The books are empty.');
  for (const [id, truck_registration_number, customer_name, route_number] of LEGS) {
    const facts = { id, truck_registration_number, customer_name, route_number, invoice_number: null };
    const when = { start_date: '2026-03-01', end_date: '2026-03-04', tracking_date: null };
    routes.push({ ...known, ...facts, ...when, route_type: 'going', registration_name: 'QIM TRANSPORT' });
  }
  return talk;
}

const created = ({ side }: Talk) =>
  side.records.invoices
    .filter(({ route_id }) => route_id.startsWith('route-'))
    .map((invoice) => [invoice.route_id, invoice.invoice_number, invoice.invoice_name, invoice.total_amount]);

test('one sentence names the leg by customer and truck', async () => {
  const talk = startWithLegs();
  const { message, suggestions } = await talk.says('unda invoice mteja KOPEL lori T514 namba INV-1 kiasi 3 milioni');
  expect([message, suggestions?.[0]]).toEqual([expect.stringMatching(/^Invoice person ni nani\?/), 'QIM TRANSPORT']);
  expect((await talk.says('QIM TRANSPORT')).message).toMatch(
    /Route: KOPEL · T 514 ABC[\s\S]*Namba: INV-1\n.*TZS 3,000,000/,
  );
  await talk.says('ndio');
  expect(created(talk)).toEqual([['route-1', 'INV-1', 'QIM TRANSPORT', 3_000_000]]);
  const again = await talk.says('Unda invoice INV-2 route 7001-1 invoice person QIM TRANSPORT kiasi 1 milioni');
  expect(again.message).toMatch(/^Invoice tayari imepost kwenye lori T 514 ABC/);
  expect((await talk.says('ndio')).message).toBe(again.message);
});

test('while its number is asked, the sum may be put right, and other digits are the number', async () => {
  const talk = startWithLegs();
  await talk.says('Unda invoice route 7002-1 invoice person QIM TRANSPORT kiasi 1.9m');
  expect((await talk.says('Sio 1.9 ni 2.9')).message).toMatch(/^Namba ya invoice\?/);
  expect((await talk.says('3017')).message).toMatch(/Namba: 0?3017[\s\S]*TZS 2,900,000/);
  expect((await talk.says('kiasi ni USD 620')).message).toMatch(/USD 620 · TZS [\d,]+ \(usd\)/);
  expect((await talk.says('bila shilingi')).message).toContain('USD 620 (usd)');
});

test('field by field, changed after the summary, with a lost answer: once', async () => {
  const talk = startWithLegs();
  expect((await talk.says('Unda invoice')).message).toMatch(/^Sawa — nitakusaidia[\s\S]*Route gani\?/);
  expect((await talk.says('Velmora')).message).toMatch(/^Nimepata routes zaidi ya moja/);
  await talk.says('VELMORA · T 514 ABC · going · route 7003-1 · 2026-03-01');
  await talk.says('HARBO LOGISTICS');
  expect((await talk.says('3017')).message).toMatch(/^Kiasi cha invoice\?/);
  expect((await talk.says('4,000,000')).message).toMatch(/Namba: 3017\n.*TZS 4,000,000/);
  await talk.says('lori T 900 XYZ mteja KOPEL');
  await talk.says('badilisha customer QIM TRANSPORT');
  const { message } = await talk.says('ndiyo, lakini kiasi 5000 USD, TZS 12500000');
  expect(message).toMatch(/KOPEL · T 900 XYZ[\s\S]*person: QIM TRANSPORT\n[\s\S]*USD 5,000 · TZS 12,500,000 \(usd\)/);

  talk.faults.add({ path: '/invoices', method: 'POST', fault: { kind: 'lost reply' } });
  let reads = 0;
  talk.faults.add({
    path: '/invoices',
    fault: { kind: 'status', status: 500 },
    when: () => {
      reads += 1;
      return reads > 1;
    },
  });
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika kama imerekodiwa/);
  talk.restart();
  talk.faults.clear();
  expect((await talk.says('ndio')).message).toMatch(/^Invoice imeundwa kwa mafanikio\./);
  expect(created(talk)).toEqual([['route-2', '3017', 'QIM TRANSPORT', 12_500_000]]);
});

test('a number of another company gets a zero, and keeps it only for that company', async () => {
  const talk = startWithLegs();
  const taken = talk.side.records.invoices.find(({ invoice_name }) => invoice_name === 'HARBO LOGISTICS');
  const number = taken?.invoice_number ?? '';
  const asked = `Unda invoice ${number} route 7002-1 invoice person QIM TRANSPORT kiasi 900000`;
  expect((await talk.says(asked)).message).toContain(`nimebadilisha kuwa 0${number}`);
  expect((await talk.says('invoice person HARBO LOGISTICS')).message).toMatch(
    new RegExp(`^Invoice ${number} tayari imepost chini ya HARBO LOGISTICS`),
  );
  await talk.says('invoice person QIM TRANSPORT');
  await talk.says('ndio');
  expect(created(talk)).toEqual([['route-2', `0${number}`, 'QIM TRANSPORT', 900_000]]);
});

test('of two companies that a name may mean, neither is taken', async () => {
  const talk = startWithLegs();
  const { suggestions = [] } = await talk.says('Unda invoice INV-5 route 7002-1 invoice person HARBO kiasi 900000');
  expect(suggestions).toEqual(['HARBO LOGISTICS', 'HARBO CARRIERS']);
  expect((await talk.says('HARBO CARRIERS')).message).toContain('Invoice person: HARBO CARRIERS\n');
});

test('a photographed invoice is completed, and a typed plate replaces the one misread', async () => {
  const talk = startWithLegs();
  const options = { token: 'a.token', role: 'Accountant', showAllModules: false };
  const rawText =
    'TAX INVOICE No. INV-88\nDate 3/3/2026\nBill to: QIM TRANSPORT\nT 514 ABE\nAmount USD 2,000\nTel 0754 123 456';
  const session = invoiceCreateConversation.takeSlip?.(
    createTurn('', talk.session(), options),
    { rawText },
    'file:///a.jpg',
  );
  talk.hold(session ?? talk.session());
  const near = await talk.says('');
  expect(near.message).toMatch(/Nimepata routes zaidi ya moja kwa lori T 514 ABE tarehe 2026-03-03/);
  expect((await talk.says('lori T 514 ABD')).message).toMatch(
    /Mteja kwenye invoice \(OCR\): QIM TRANSPORT\n[\s\S]*USD 2,000 · TZS [\d,]+ \(usd\)[\s\S]*Nimetumia rate ya mwisho/,
  );
  const { message } = await talk.says('TZS 5000000');
  expect(message).toMatch(/Lori: T 514 ABD\n[\s\S]*Namba: INV-88\n.*USD 2,000 · TZS 5,000,000 \(usd\)\n.*2026-03-03/);
  await talk.says('ndio');
  expect(created(talk)).toEqual([['route-4', 'INV-88', 'QIM TRANSPORT', 5_000_000]]);
});

test('where paper and route name different customers, the question for the invoice person says so', async () => {
  const talk = startWithLegs();
  const options = { token: 'a.token', role: 'Accountant', showAllModules: false };
  const rawText = 'TAX INVOICE No. INV-89\nDate 3/3/2026\nBill to: ZANTEL MILLERS\nT 514 ABD\nAmount TZS 2,000,000';
  const session = invoiceCreateConversation.takeSlip?.(
    createTurn('', talk.session(), options),
    { rawText },
    'file:///a.jpg',
  );
  talk.hold(session ?? talk.session());
  expect((await talk.says('')).message).toMatch(
    /\n\nMara nyingi jina kwenye invoice halifanani na mteja wa route — .*\nAndika invoice person kutoka orodha/,
  );
});

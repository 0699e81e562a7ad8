import { pictures } from '../../../test/platform/textRecognition';
import { startTalk, type Talk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

const LEGS = [
  ['leg-1', 'T 514 ABC', 'KOPEL LTD', '2026-03-01'],
  ['leg-2', 'T 900 XYZ', 'KOPEL LTD', '2026-03-01'],
  ['leg-3', 'T 900 XYZ', 'DELTA LTD', '2026-04-01'],
  ['leg-4', 'T 777 XYZ', 'KOPEL LTD', '2026-03-01'],
] as const;

/** Adds two customers with similar names, and some trips without an invoice. */
function startWithCustomers(): Talk {
  const talk = startTalk('Accountant');
  const { routes, customers } = talk.side.records;
  const [route, customer] = [routes[0], customers[0]];
  if (!route || !customer) throw new Error('The books are empty.');
  for (const name of ['KOPEL LTD', 'DELTA LTD']) customers.push({ ...customer, id: name, customer_name: name });
  for (const [id, truck_registration_number, customer_name, day] of LEGS) {
    const facts = { id, truck_registration_number, customer_name, customer_id: customer_name, invoice_number: null };
    const when = { start_date: day, end_date: day, tracking_date: null };
    routes.push({ ...route, ...facts, ...when, route_type: 'going', registration_name: 'QIM TRANSPORT' });
  }
  return talk;
}

function invoiced({ side }: Talk, number: string, customer: string): void {
  const [invoice] = side.records.invoices;
  if (!invoice) throw new Error('The books are empty.');
  const whose = { customer_id: customer, customer_name: customer, route_id: `of ${number}` };
  side.records.invoices.push({ ...invoice, ...whose, id: number, invoice_number: number });
}

const created = ({ side }: Talk) =>
  side.records.invoices
    .filter(({ route_id }) => route_id.startsWith('leg-'))
    .map((invoice) => [invoice.route_id, invoice.invoice_number, invoice.total_amount, invoice.total_amount_usd]);

const STATEMENT = `Statement ya invoice KOPEL
KP-101 2026-03-01 T 514 ABC TZS 3,750,000 HARBO CARRIERS LTD
KP-102 2026-03-01 T 900 XYZ USD 1,500 TZS 3,900,000
KP-103 2026-03-01 T 900 XYZ 800,000
KP-104 2026-04-01 T 900 XYZ 900,000
KP-105 KP-106 2026-03-01 T 777 XYZ 900,000
KP-107 2026-03-01 T 777 XYZ 500,000`;

test.each(['Kopa Ridge Mining', 'Lipa Logistics'])('the statement of %s pays nothing', async (name) => {
  const talk = startTalk('Accountant');
  Object.assign(talk.side.records.customers[0] ?? {}, { customer_name: name });
  const { message } = await talk.says(`Statement ya invoice ${name}\nHL-0382 2,500,000\nKP-101 1,500,000`);
  expect(message).toContain(`📋 Statement ya invoice — ${name} (2)`);
});

test('one missing invoice by its chip, the rest at once, each on its own trip', async () => {
  const talk = startWithCustomers();
  invoiced(talk, 'KP-101', 'DELTA LTD');
  const checked = await talk.says(STATEMENT);
  expect(checked.message).toMatch(/^📋 Statement ya invoice — KOPEL LTD \(7\)\n\n.*: 0\n• Hazijapost kwa KOPEL LTD: 7/);
  expect(checked.message).toContain('• KP-101 · TZS 3,750,000 · T 514 ABC · 2026-03-01 → KP-101 (mteja: DELTA LTD)');
  expect((await talk.says('endelea')).message).toMatch(/^Kabla ya kuweka invoice/);
  expect((await talk.says('Post zisizokuwa')).message).toMatch(/^Thibitisha makubaliano na KOPEL LTD kwanza/);
  expect((await talk.says('Tumeongea, hajakubali')).message).toMatch(/^Statement ya KOPEL LTD: invoice 7 hazijapost/);
  await talk.says('Ame kubali');
  expect((await talk.says('Post zote isipokuwa KP-102')).message).toMatch(/^Sijaweka invoice yoyote/);
  expect((await talk.says('Post zote za DELTA')).message).toMatch(/^📌 KOPEL LTD/);
  // Below a single invoice, a yes doesn't create all of them.
  expect((await talk.says('ndio')).message).toMatch(/^✓ Tumekubaliana na KOPEL LTD/);
  const { message, suggestions } = await talk.says('endelea');
  expect(message).toMatch(/^📌 KOPEL LTD · invoice 2\/7 haijapost: KP-102/);

  const [chip = ''] = suggestions ?? [];
  expect(chip).toBe('Unda invoice KP-102 mteja KOPEL LTD lori T 900 XYZ tarehe 2026-03-01 USD 1,500');
  expect((await talk.says(chip)).message).toMatch(
    /KOPEL LTD · T 900 XYZ[\s\S]*KP-102\n.*USD 1,500 · TZS 3,900,000 \(usd\)/,
  );
  expect((await talk.says('ndio')).message).toMatch(
    /^Invoice imeundwa[\s\S]*Bado invoice 6 za KOPEL LTD hazijapost\.$/,
  );
  // A second yes, as from a double tap, doesn't create the others.
  expect((await talk.says('ndio')).message).toMatch(/^✓ Tumekubaliana/);
  expect((await talk.says('endelea')).message).toMatch(/invoice 2\/6 haijapost: KP-103/);

  invoiced(talk, 'KP-107', 'KOPEL LTD');
  const posted = await talk.says('Post zisizokuwa');
  expect(posted.message).toMatch(/✓ Imewekwa: 1\n {2}• KP-101 /);
  expect(posted.message).toMatch(/tayari 1:\n {2}• KP-107\n/);
  expect(posted.message).toMatch(/KP-103 · T 900 XYZ: Invoice tayari imepost/);
  expect(posted.message).toMatch(/KP-104 · T 900 XYZ · 2026-04-01: hakuna route ya KOPEL LTD — kuna: DELTA LTD/);
  expect(posted.message).toMatch(/KP-105: kiasi kwenye mstari wake ni cha invoice kadhaa/);
  expect(created(talk)).toEqual([
    ['leg-1', '0KP-101', 3_750_000, 0],
    ['leg-2', 'KP-102', 3_900_000, 1500],
  ]);
  // The statement names the issuer of the first invoice. The second one has that of its trip.
  const issuers = talk.side.records.invoices.filter(({ route_id }) => route_id.startsWith('leg-'));
  expect(issuers.map(({ invoice_name }) => invoice_name)).toEqual(['HARBO CARRIERS', 'QIM TRANSPORT']);
});

test('a number over two trucks, and an amount in kwacha, are left to the clerk', async () => {
  const talk = startWithCustomers();
  const { message } = await talk.says(`Statement ya invoice KOPEL
KP-501 2026-03-01 T 514 ABC 700,000
KP-501 2026-03-01 T 900 XYZ 800,000
KP-501 2026-03-01 T 514 ABC 700,000
KP-502 2026-03-01 T 777 XYZ ZMW 37,500.00`);
  expect(message).toContain('• KP-501 · TZS 700,000 · T 514 ABC · 2026-03-01; TZS 800,000 · T 900 XYZ · 2026-03-01\n');
  await talk.says('Tumekubaliana');
  const posted = await talk.says('Post zisizokuwa');
  expect(posted.message).toMatch(
    /KP-501: namba hii ina mistari kadhaa[\s\S]*KP-502: kiasi chake ni ZMW[\s\S]*Bado invoice 2/,
  );
  expect(created(talk)).toEqual([]);

  await talk.says('Unda invoice KP-501 lori T 900 XYZ');
  expect((await talk.says('ndio')).message).toMatch(/Bado invoice 2/);
  expect(created(talk)).toEqual([['leg-2', 'KP-501', 800_000, 0]]);
});

const TWO = 'Statement ya invoice KOPEL\nKP-201 2026-03-01 T 514 ABC 700,000\nKP-202 2026-03-01 T 777 XYZ 800,000';

test('what could not be searched is not created, and a lost answer is looked for first', async () => {
  const talk = startWithCustomers();
  let searches = 0;
  const first = () => {
    searches += 1;
    return searches % 2 === 1;
  };
  talk.faults.add({ path: '/invoices', method: 'GET', fault: { kind: 'status', status: 500 }, when: first });
  expect((await talk.says(TWO)).message).toMatch(/• Hazijapost kwa KOPEL LTD: 1\n• Hazikukaguliwa: 1/);
  talk.faults.clear();
  expect((await talk.says('Kagua tena')).message).toMatch(/• Hazijapost kwa KOPEL LTD: 2\n/);
  await talk.says('Tumekubaliana');

  talk.faults.add({ path: '/registration-names', fault: { kind: 'status', status: 500 } });
  expect((await talk.says('Post zisizokuwa')).message).toMatch(/^Sikuweza kufungua orodha ya registration names/);
  expect(created(talk)).toEqual([]);
  talk.faults.clear();

  // The answer gets lost, and the books can't be searched for the invoice.
  talk.faults.add({ path: '/invoices', method: 'POST', fault: { kind: 'lost reply' }, times: 1 });
  let isSent = false;
  talk.faults.add({
    path: '/invoices',
    method: 'GET',
    fault: { kind: 'status', status: 500 },
    when: () => {
      isSent ||= created(talk).length > 0;
      return isSent;
    },
  });
  expect((await talk.says('Post zisizokuwa')).message).toMatch(
    /✓ Imewekwa: 1\n.*KP-202[\s\S]*Hatuna uhakika na 1, .*\n {2}• KP-201$/,
  );
  talk.faults.clear();
  talk.restart();
  expect((await talk.says('Post zisizokuwa')).message).toMatch(/tayari 1:\n {2}• KP-201\n\nStatement yote imepost/);
  expect(created(talk).map(([, number]) => number)).toEqual(['KP-202', 'KP-201']);
  expect((await talk.says('Post zisizokuwa')).message).toMatch(/^Nimeelewa/);
});

test('numbers alone are looked up, and the missing ones gone through', async () => {
  const talk = startWithCustomers();
  invoiced(talk, '0KP-7001', 'DELTA LTD');
  invoiced(talk, 'KP-2023-7002', 'DELTA LTD');
  const { message, suggestions } = await talk.says('KP-7001, KP-8881, KP-9991, INV-2024-7002');
  expect(message).toMatch(/KP-7001 → 0KP-7001 .*0\/00\/000 mbele/);
  expect(message).toMatch(/INV-2024-7002 → KP-2023-7002 .*mwisho tu wa namba unafanana/);
  expect(suggestions).toEqual([
    ...['Post zisizokuwa', 'Unda invoice KP-8881', 'Unda invoice KP-9991', 'Unda invoice INV-2024-7002'],
  ]);
  expect((await talk.says('Post zisizokuwa')).message).toMatch(/^📌 Invoice 1\/2 haijapost: KP-8881/);
  await talk.says('Unda invoice KP-8881 lori T 514 ABC invoice person QIM TRANSPORT kiasi 900000');
  expect((await talk.says('ndio')).message).toMatch(/Bado invoice 1 hazijapost\. Sema "endelea"/);
  expect((await talk.says('endelea')).message).toMatch(/^📌 Invoice 1\/1 haijapost: KP-9991[\s\S]*ya mwisho/);
  expect((await talk.says('Fungua routes')).message).not.toMatch(/Bado invoice/);
});

test.each(['KP-101\nKP-102', 'Kagua KP-101, KP-102'])('%j is checked, too', async (list) => {
  const talk = startWithCustomers();
  invoiced(talk, 'KP-101', 'KOPEL LTD');
  expect((await talk.says(list)).suggestions).toEqual(['Post zisizokuwa', 'Unda invoice KP-102']);
});

test('a list without gaps is closed by any other message, which gets its answer', async () => {
  const talk = startWithCustomers();
  invoiced(talk, 'KP-301', 'KOPEL LTD');
  invoiced(talk, 'KP-302', 'KOPEL LTD');
  const all = 'Statement ya invoice KOPEL\nKP-301 1,000,000\nKP-302 1,000,000';
  expect((await talk.says(all)).message).toMatch(/hakuna ya kuongeza\.$/);
  expect((await talk.says('Tumekubaliana')).message).toMatch(/^Tumekubaliana na KOPEL LTD\./);
  await talk.says('Fungua routes');
  expect(talk.opened).toEqual(['routes']);
  expect(talk.session().customerInvoiceStatementDraft).toBeNull();
});

test('a picture is only checked, or posted at once on the word for it; whose it is may be told afterwards', async () => {
  const talk = startWithCustomers();
  const paper = 'KP-401 2026-03-01 T 514 ABC 700,000\nKP-402 2026-03-01 T 777 XYZ 800,000';
  pictures.set('scan 7.jpeg', paper).set('KOPEL.jpeg', paper);
  const handOver = (name: string, words: string) => talk.handsOver([name], words, 'customer_invoice_statement');
  const nameless = await handOver('scan 7.jpeg', '');
  expect([nameless.asksForName, nameless.message]).toEqual([true, expect.stringMatching(/^Ni mteja gani\?/)]);
  expect((await handOver('scan 7.jpeg', 'Kagua invoice za LTD')).message).toMatch(/Karibu: .*KOPEL LTD/);
  const { said } = await handOver('scan 7.jpeg', 'Kagua invoice za KOPEL');
  expect([said, created(talk)]).toEqual(['Customer invoice statement upload: scan 7.jpeg · KOPEL LTD', []]);
  const { message } = await handOver('KOPEL.jpeg', 'Post those invoice');
  expect(message).toMatch(/Hazijapost kwa KOPEL LTD: 2[\s\S]*Imewekwa: 2[\s\S]*Statement yote imepost/);
  expect([created(talk).length, talk.session().customerInvoiceStatementDraft]).toEqual([2, null]);
});

test('an invoice that the customer has at another amount, and without its zero, is in the books', async () => {
  const talk = startWithCustomers();
  invoiced(talk, 'KP-0310', 'KOPEL LTD');
  const booked = talk.side.records.invoices.find(({ id }) => id === 'KP-0310');
  Object.assign(booked ?? {}, { total_amount: 900_000, unpaid_amount: 900_000, total_amount_usd: 0 });
  const { message } = await talk.says(
    'Statement ya invoice KOPEL\nKP-310 2026-03-01 TZS 800,000\nKP-311 2026-03-01 TZS 700,000',
  );
  expect(message).toContain('• KP-0310: statement TZS 800,000, mfumo TZS 900,000');
  expect(message).toContain('• KP-0311 · TZS 700,000');
});

test('amounts without a currency are asked about, and one rate makes all invoices in dollars', async () => {
  const talk = startWithCustomers();
  const rows = ['Invoice,Date,Truck,Amount', 'KP-1,01/03/2026,T 514 ABC,1500', 'KP-2,01/03/2026,T 900 XYZ,1800'];
  const file = new File([rows.join('\n')], 'KOPEL.csv');
  expect((await talk.handsOver([file], '', 'customer_invoice_statement')).message).toContain('Sema **ni dola**');
  await talk.says('Tumekubaliana');
  await talk.says('Post zisizokuwa');
  expect(created(talk)).toEqual([]);
  await talk.says('ni dola');
  expect((await talk.says('Post zisizokuwa')).message).toMatch(/^Invoice 2 ni za dola \(USD 3,300\)/);
  expect((await talk.says('endelea')).message).toMatch(/invoice 1\/2 haijapost/);
  await talk.says('Post zisizokuwa');
  await talk.says('kurs 2,650');
  expect(created(talk)).toEqual([
    ['leg-2', 'KP-2', 4_770_000, 1800],
    ['leg-1', 'KP-1', 3_975_000, 1500],
  ]);
});

test('what a customer says that it has paid is proposed invoice by invoice, and booked once', async () => {
  const talk = startTalk('Accountant');
  const [invoice] = talk.side.records.invoices.filter(
    ({ paid_amount, invoice_type, status }) => paid_amount === 0 && invoice_type === 'tzs' && status !== 'paid',
  );
  if (!invoice) throw new Error('The books are empty.');
  const { invoice_number: number = '', customer_name, unpaid_amount } = invoice;
  pictures.set('paid.jpg', `REMITTANCE ADVICE\n${number} 05/03/2026 TZS ${unpaid_amount.toLocaleString('en-US')}`);
  const handed = await talk.handsOver(
    ['paid.jpg'],
    `statement ya invoice ${customer_name}`,
    'customer_invoice_statement',
  );
  expect(handed.message).toContain('💰 Malipo ya');
  await talk.says('HARBO LOGISTICS operations');
  expect((await talk.says('tarehe 4 machi ndio iliingia')).message).toContain('2026-03-04 →');
  const arrived = unpaid_amount - 50_000;
  await talk.says(`hiyo ${number} ni ${arrived} si ${unpaid_amount}, benki ilikata`);
  await talk.says('ndio');
  const payments = talk.side.records.invoicePayments.filter(({ invoice_number }) => invoice_number === number);
  expect(payments.map(({ amount_paid }) => amount_paid)).toEqual([arrived]);
});

test('half an invoice that was paid on the day of the advice is not paid again', async () => {
  const talk = startTalk('Accountant');
  const payment = talk.side.records.invoicePayments.find(({ invoice_number, amount_paid }) =>
    talk.side.records.invoices.some(
      (each) => each.invoice_number === invoice_number && amount_paid > 0 && each.unpaid_amount === amount_paid,
    ),
  );
  if (!payment) throw new Error('No invoice is half paid.');
  const { invoice_number: number, amount_paid: half, payment_date } = payment;
  const { customer_name } = talk.side.records.invoices.find((each) => each.invoice_number === number) ?? {};
  pictures.set('half.jpg', `REMITTANCE ADVICE ${payment_date}\n${number} TZS ${half.toLocaleString('en-US')}`);
  const words = `statement ya invoice ${customer_name}`;
  const { message } = await talk.handsOver(['half.jpg'], words, 'customer_invoice_statement');
  expect(message).toContain(number);
  expect(message).not.toContain('💰');
});

test.each([
  ['books what was paid, into the account of its company', true],
  ['tells of them where the accounts can not be read behind them', false],
])('one yes creates the missing invoices and %s', async (_, isRead) => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments, routes, customers } = talk.side.records;
  const owed = invoices.find(
    ({ invoice_type, paid_amount, status }) => invoice_type === 'tzs' && !paid_amount && status === 'open',
  );
  const route = routes.find(({ invoice_number, status, truck_id }) => !invoice_number && status === 'open' && truck_id);
  if (!owed || !route) throw new Error('The books are empty.');
  const customer = customers.find(({ id }) => id === owed.customer_id)?.customer_name;
  Object.assign(route, { customer_id: owed.customer_id, customer_name: customer });
  const rows = [
    'Invoice no,Date,Truck,Amount TZS,Paid,When',
    `${owed.invoice_number},${owed.invoice_date},,${owed.unpaid_amount},${owed.unpaid_amount},2026-10-19`,
    `ZZ-0901,${route.start_date},${route.truck_registration_number},900000,,`,
  ];
  const file = new File([rows.join('\n')], `${customer}.csv`);
  const { message } = await talk.handsOver([file], 'create what is missing', 'customer_invoice_statement');
  expect(message).toMatch(
    new RegExp(`${owed.invoice_number} · TZS .* · 2026-10-19 → .*(?:operations|collections) TZS`),
  );
  const count = invoicePayments.length;
  const isWritten = () => invoices.some(({ invoice_number }) => invoice_number === 'ZZ-0901');
  const when = () => !isRead && isWritten();
  talk.faults.add({ path: '/bank-accounts', fault: { kind: 'status', status: 500 }, when });
  expect((await talk.says('ndio')).message).toMatch(/Imewekwa: 1\n.*ZZ-0901/);
  expect([isWritten(), invoicePayments.length - count]).toEqual([true, isRead ? 1 : 0]);
});

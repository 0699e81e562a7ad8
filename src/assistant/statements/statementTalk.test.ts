import { utils, write } from '@e965/xlsx';

import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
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

type Invoices = Talk['side']['records']['invoices'];

const unpaidInDollars = (invoices: Invoices) =>
  invoices.filter(
    ({ status, paid_amount, invoice_type }) => status === 'open' && !paid_amount && invoice_type === 'usd',
  );

/** Those of the first customer who has so many among them. */
const ofOneCustomer = (invoices: Invoices, many = 2) =>
  invoices
    .map((one) => invoices.filter(({ customer_id }) => customer_id === one.customer_id))
    .find(({ length }) => length >= many) ?? [];

/** Two customers whose names end alike, and a few trips that wait for their invoice. */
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

/** An invoice that somebody else has written. */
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

test('one missing invoice by its chip, the rest at once, each on its own trip', async () => {
  const talk = startWithCustomers();
  invoiced(talk, 'KP-101', 'DELTA LTD');
  const checked = await talk.says(STATEMENT);
  expect(checked.message).toMatch(/^📋 Statement ya invoice — KOPEL LTD \(7\)\n\n.*: 0\n• Hazijapost kwa KOPEL LTD: 7/);
  expect(checked.message).toContain('• KP-101 · TZS 3,750,000 · T 514 ABC · 2026-03-01 → KP-101 (mteja: DELTA LTD)');
  expect((await talk.says('endelea')).message).toMatch(/^Kabla ya kuweka invoice/);
  expect((await talk.says('Post zisizokuwa')).message).toMatch(/^Thibitisha makubaliano na KOPEL LTD kwanza/);
  expect((await talk.says('hizo hatujawatumia invoice')).message).toMatch(
    /^Thibitisha makubaliano na KOPEL LTD kwanza/,
  );
  expect((await talk.says('Tumeongea, hajakubali')).message).toMatch(/^Statement ya KOPEL LTD: invoice 7 hazijapost/);
  expect((await talk.says('Post zote za DELTA')).message).toContain('Sijaweka invoice yoyote');
  await talk.says('Ame kubali');
  expect((await talk.says('endelea')).message).toMatch(/^📌 KOPEL LTD/);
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
  // The statement names one issuer, the other is that of the trip.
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

test.each(['Post zote', 'ndio'])(
  'the report tells what can not be created, "%s" lists the rest, and the agreement creates it',
  async (order) => {
    const talk = startWithCustomers();
    const { message } = await talk.says(`${TWO}\nKP-203 2026-03-01 T 777 XYZ 90,000\nKP-204 T 900 XYZ USD 2,700,000`);
    expect(message).toMatch(
      /Haziwezi kuwekwa zilivyo: 2\n.*KP-203 · T 777 XYZ: Invoice tayari imepost.*\n.*KP-204: USD 2,700,000 kwa safari moja\?/,
    );
    expect((await talk.says(order)).message).toMatch(/zitawekwa 2:\n.*KP-201.*\n.*KP-202.*\n\n⚠️/);
    expect((await talk.says('Tumekubaliana')).message).toMatch(/Imewekwa: 2/);
    expect(created(talk)).toHaveLength(2);
    // Nobody's word makes dollars of so many shillings.
    expect((await talk.says('KP-204 ni sawa')).message).toContain('(shilingi au dola?)');
    await talk.says('Post zisizokuwa');
    expect(created(talk)).toHaveLength(2);
  },
);

test('sheets of the companies that the invoices are from are one list', async () => {
  const talk = startWithCustomers();
  const book = utils.book_new();
  const sheet = (number: string, truck: string) =>
    utils.aoa_to_sheet([
      ['Invoice', 'Date', 'Truck', 'Amount TZS'],
      [number, '2026-03-01', truck, 700_000],
    ]);
  utils.book_append_sheet(book, sheet('KP-201', 'T 514 ABC'), 'HARBO CARRIERS');
  utils.book_append_sheet(book, sheet('KP-202', 'T 777 XYZ'), 'QIM');
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'KOPEL.xlsx');
  const { message } = await talk.handsOver([file], '', 'customer_invoice_statement');
  expect(message).toMatch(/KOPEL LTD \(2\)[\s\S]*KP-201[\s\S]*KP-202/);
});

test("a customer's own numbers are none of ours, which stand with the trips", async () => {
  const talk = startWithCustomers();
  const leg = talk.side.records.routes.find(({ id }) => id === 'leg-1');
  if (leg) leg.invoice_number = 'KP-100';
  invoiced(talk, 'KP-100', 'KOPEL LTD');
  const rows = [
    ['Loaded', 'Truck', 'GRN', 'TZS'],
    ['2026-03-01', 'T 514 ABC', 'G7710', 700_000],
    ['2026-03-01', 'T 777 XYZ', 'G7713', 800_000],
    ['2026-03-01', 'T 900 XYZ', 'G7714', 900_000],
  ];
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(rows), 'Sheet1');
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'KOPEL.xlsx');
  const { message } = await talk.handsOver([file], '', 'customer_invoice_statement');
  expect(message).toMatch(/Zimepost kwa KOPEL LTD: 1\n[\s\S]*namba ni yetu kutoa:\n• TZS 800,000 · T 777 XYZ/);
  await talk.says('T 777 XYZ ni KP-101');
  await talk.says('ndio');
  expect(created(talk)).toEqual([['leg-4', 'KP-101', 800_000, 0]]);
  // The last one gets the number that comes next.
  expect((await talk.says('post zote')).message).toMatch(/✓ [A-Z]{2}-\d{4}: TZS 900,000 · T 900 XYZ/);
  await talk.says('ndio');
  expect(created(talk)).toContainEqual(['leg-2', expect.stringMatching(/^[A-Z]{2}-\d{4}$/), 900_000, 0]);
});

test("under the customer's own number, an invoice and whose it is are known by truck and amount, though the day is another", async () => {
  const talk = startTalk('Accountant');
  const { invoices, routes } = talk.side.records;
  const [billed] = invoices.filter(({ invoice_type, status }) => invoice_type === 'tzs' && status === 'open');
  if (!billed) throw new Error('The books are empty.');
  const { invoice_number, invoice_date, customer_name, total_amount } = billed;
  const truck = routes.find(({ id }) => id === billed.route_id)?.truck_registration_number;
  const loaded = addCalendarDays(invoice_date, -1);
  const lines = [
    'Voucher Loaded Truck Amount',
    `HV-4417 ${loaded} ${truck} TZS ${total_amount.toLocaleString('en-US')}`,
  ];
  pictures.set('vouchers.jpg', lines.join('\n'));
  const { message } = await talk.handsOver(['vouchers.jpg'], '', 'customer_invoice_statement');
  expect(message).toContain(`Statement ya invoice — ${customer_name}`);
  expect(message).toContain(`• ${invoice_number} → ${invoice_number}`);
  expect(message).not.toContain('HV-4417');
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
  expect((await talk.says('Post zisizokuwa')).message).toMatch(/^Orodha ya registration names haikusomeka/);
  expect(created(talk)).toEqual([]);
  talk.faults.clear();

  // Nor can the books be asked whether they have it.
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
    /✓ Imewekwa: 1\n.*KP-202[\s\S]*Haijulikani 1 .*\n {2}• KP-201$/,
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
  const { message, suggestions } = await talk.says('Kagua invoice KP-7001, KP-8881, KP-9991, INV-2024-7002');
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
  expect(message).toContain('• KP-0310 · wao TZS 800,000, sisi TZS 900,000');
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
  const { message } = await talk.says(`hiyo ${number} ni ${arrived} si ${unpaid_amount}, benki ilikata`);
  expect(message).toContain(arrived.toLocaleString('en-US'));
  const sent = arrived - 10_000;
  await talk.says(`${number} wamelipa ${sent} tu`);
  await talk.says('ndio');
  const payments = talk.side.records.invoicePayments.filter(({ invoice_number }) => invoice_number === number);
  expect(payments.map(({ amount_paid }) => amount_paid)).toEqual([sent]);
});

test.each([
  ['is not paid again', 0],
  ['is another payment where they have kept something back', 50_000],
])('half an invoice that was paid on the day of the advice %s', async (_, less) => {
  const talk = startTalk('Accountant');
  const payment = talk.side.records.invoicePayments.find(({ invoice_number, amount_paid }) =>
    talk.side.records.invoices.some(
      (each) => each.invoice_number === invoice_number && amount_paid > 0 && each.unpaid_amount === amount_paid,
    ),
  );
  if (!payment) throw new Error('No invoice is half paid.');
  const { invoice_number: number, amount_paid: half, payment_date } = payment;
  const invoice = talk.side.records.invoices.find((each) => each.invoice_number === number);
  const truck = invoice?.registration_number;
  const [owed, kept, sent] = [half, less, half - less].map((each) => each.toLocaleString('en-US'));
  const claim = less > 0 ? `\nLess: broken pallets ${truck} (${kept})\nNET PAID TZS ${sent}` : '';
  pictures.set('half.jpg', `REMITTANCE ADVICE ${payment_date}\n${number} ${truck} TZS ${owed}${claim}`);
  const words = `statement ya invoice ${invoice?.customer_name}`;
  const { message } = await talk.handsOver(['half.jpg'], words, 'customer_invoice_statement');
  expect(message).toContain(number);
  expect(message.includes(`• ${number} · TZS ${sent} · ${payment_date} →`)).toBe(less > 0);
  expect(message.includes('💰')).toBe(less > 0);
});

test('of what an advice has sent on one day, the second half of an invoice is as new as the others', async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments } = talk.side.records;
  const today = businessDay();
  const inShillings = invoices.filter(({ invoice_type }) => invoice_type === 'tzs');
  const [pair] = inShillings.flatMap((half) => {
    const [paid, another] = invoicePayments.filter(({ invoice_number }) => invoice_number === half.invoice_number);
    const isOther = (each: typeof half) => each.customer_name === half.customer_name && each.paid_amount === 0;
    const open = inShillings.find(isOther);
    return paid && !another && half.unpaid_amount === paid.amount_paid && open ? [{ half, open, paid }] : [];
  });
  if (!pair) throw new Error('No invoice is half paid beside an open one.');
  const { half, open, paid } = pair;
  Object.assign(paid, { payment_date: addCalendarDays(today, -3) });
  const advice = [
    `${half.customer_name} REMITTANCE ADVICE`,
    `Value date ${today}`,
    'Your invoice,Total,Paid',
    [half.invoice_number, half.total_amount, half.unpaid_amount].join(','),
    [open.invoice_number, open.total_amount, open.total_amount].join(','),
  ];
  const file = new File([advice.join('\n')], 'advice.csv');
  const { message } = await talk.handsOver([file], '', 'customer_invoice_statement');
  for (const { invoice_number } of [half, open]) expect(message).toContain(`• ${invoice_number} · TZS`);
});

test.each([
  ['both halves', true, true],
  ['the half that the books have', true, false],
  ['the half that they lack', false, true],
])(
  'of an advice with %s of an invoice, each with its VAT, only what is new is booked',
  async (_, hasFirst, hasSecond) => {
    const talk = startTalk();
    const { invoices, invoicePayments } = talk.side.records;
    const today = businessDay();
    const half = invoicePayments.find(
      ({ invoice_number, amount_paid, payment_date = '' }) =>
        addCalendarDays(payment_date, 10) < today &&
        invoices.some(
          (each) =>
            each.invoice_number === invoice_number && each.invoice_type === 'tzs' && each.unpaid_amount === amount_paid,
        ),
    );
    if (!half) throw new Error('No invoice is half paid.');
    const gross = Math.round(half.amount_paid * 1.18);
    const days = [...(hasFirst ? [half.payment_date] : []), ...(hasSecond ? [today] : [])];
    const rows = [
      'Paid on,Your invoice,Amount paid TZS',
      ...days.map((day) => `${day},${half.invoice_number},${gross}`),
    ];
    const customer = invoices.find(({ invoice_number }) => invoice_number === half.invoice_number)?.customer_name;
    const count = invoicePayments.length;
    await talk.handsOver(
      [new File([rows.join('\n')], `${customer} remittance advice.csv`)],
      '',
      'customer_invoice_statement',
    );
    await talk.says('post zote');
    const booked = invoicePayments.slice(count).map((each) => [each.payment_date, each.amount_paid]);
    expect(booked).toEqual(hasSecond ? [[today, half.amount_paid]] : []);
  },
);

test('what was paid has a yes of its own, after the missing invoices, and reaches the account of its company', async () => {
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
  await talk.handsOver([file], '', 'customer_invoice_statement');
  await talk.says('create what is missing');
  const count = invoicePayments.length;
  const { message } = await talk.says('ndio');
  expect(invoices.some(({ invoice_number }) => invoice_number === 'ZZ-0901')).toBe(true);
  expect(message).toMatch(
    new RegExp(`${owed.invoice_number} · TZS .* · 2026-10-19 → .*(?:operations|collections) TZS`),
  );
  expect(invoicePayments).toHaveLength(count);
  await talk.says('ndio');
  expect(invoicePayments).toHaveLength(count + 1);
});

test.each(['create what is missing', 'mstari 3 ndo haijapata invoice, itengeneze'])(
  "among our numbers, one that looks like none of them is the customer's: %s gives it our next number",
  async (order) => {
    const talk = startTalk('Accountant');
    const { invoices, routes } = talk.side.records;
    const route = routes.find(
      ({ invoice_number, status, truck_id }) => !invoice_number && status === 'open' && truck_id,
    );
    const own = invoices.filter(({ customer_id }) => customer_id === route?.customer_id).slice(0, 2);
    const rows = [
      'Invoice no,Date,Truck,Amount TZS',
      ...own.map(({ invoice_number, invoice_date }) => `${invoice_number},${invoice_date},,900000`),
      `SCF-26-119,${route?.start_date},${route?.truck_registration_number},900000`,
    ];
    const file = new File([rows.join('\n')], `${route?.customer_name}.csv`);
    await talk.handsOver([file], '', 'customer_invoice_statement');
    await talk.says(order);
    await talk.says('ndio');
    expect(invoices.find(({ route_id }) => route_id === route?.id)?.invoice_number).toMatch(/^(?:HL|HC|QT)-\d{4}$/);
  },
);

test('what their list calls paid is booked by one order, and another payment told below it is an order of its own', async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments } = talk.side.records;
  const [first, second] = ofOneCustomer(unpaidInDollars(invoices));
  const rows = [
    'Invoice,USD,Status',
    `${first?.invoice_number},${first?.total_amount_usd},PAID 12/10/2026`,
    `${second?.invoice_number},${second?.total_amount_usd},in process`,
  ];
  const file = new File([rows.join('\n')], `${first?.customer_name}.csv`);
  await talk.handsOver([file], '', 'customer_invoice_statement');
  const count = invoicePayments.length;
  for (const words of ['post zote', `thanks. They just paid ${second?.invoice_number}, it's in harbo usd`])
    await talk.says(words);
  expect(invoicePayments.slice(count).map(({ invoice_number }) => invoice_number)).toEqual([first?.invoice_number]);
  await talk.says('yes');
  expect(invoicePayments.at(-1)?.invoice_number).toBe(second?.invoice_number);
});

test("a list of transfers whose days are later than its invoices' is what was paid, into the account above each", async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments, bankAccounts } = talk.side.records;
  const [first, second] = ofOneCustomer(unpaidInDollars(invoices));
  const accounts = bankAccounts.filter(({ currency }) => currency === 'USD').slice(0, 2);
  const rows = accounts.flatMap(({ account_number }, at) => {
    const { invoice_number, total_amount_usd: usd, invoice_date: day = '' } = [first, second][at] ?? {};
    return [`To a/c '${account_number}`, `${invoice_number},${addCalendarDays(day, 1)},${usd}`];
  });
  const file = new File([['Bank transfers', 'Invoice,Date,USD', ...rows].join('\n')], `${first?.customer_name}.csv`);
  await talk.handsOver([file], '', 'customer_invoice_statement');
  const count = invoicePayments.length;
  await talk.says('post zote');
  expect(invoicePayments.slice(count).map(({ account_id }) => account_id)).toEqual(accounts.map(({ id }) => id));
});

test.each([
  [
    'is on another invoice where its user says so',
    (wrong: string, right: string) => `${wrong} wamekosea, ni ya ${right}`,
    true,
  ],
  ['waits as long as nobody understands what is said of it', (wrong: string) => `${wrong} kuna utata na boss`, false],
])('a payment of their list %s', async (_, remark, isMoved) => {
  const talk = startTalk();
  const { invoices, invoicePayments } = talk.side.records;
  const [first, second, right] = ofOneCustomer(unpaidInDollars(invoices), 3);
  if (!first || !second || !right) throw new Error('No customer owes three invoices.');
  const paid = [first, second].map((each) => `30/12/2026,${each.invoice_number},USD,${each.total_amount_usd}`);
  const file = new File([['Date,Your invoice,Currency,Amount paid', ...paid].join('\n')], `${first.customer_name}.csv`);
  await talk.handsOver([file], 'harbo dollars', 'customer_invoice_statement');
  const count = invoicePayments.length;
  await talk.says(remark(second.invoice_number ?? '', right.invoice_number ?? ''));
  await talk.says('wanalipa vizuri siku hizi');
  await talk.says('ndio');
  const booked = invoicePayments.slice(count).map(({ invoice_number }) => invoice_number);
  expect(booked).toEqual([first, ...(isMoved ? [right] : [])].map(({ invoice_number }) => invoice_number));
});

test('two invoices that were paid in one transfer are one payment below their list, and its sum names both', async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments } = talk.side.records;
  const [first, second] = ofOneCustomer(unpaidInDollars(invoices));
  if (!first || !second) throw new Error('Nobody owes two.');
  const numbers = [first, second].map(({ invoice_number }) => invoice_number);
  const sum = first.total_amount_usd + second.total_amount_usd;
  const rows = [
    'Invoice,USD,Status',
    ...[first, second].map((each) => `${each.invoice_number},${each.total_amount_usd},open`),
  ];
  await talk.handsOver([new File([rows.join('\n')], `${first.customer_name}.csv`)], '', 'customer_invoice_statement');
  const count = invoicePayments.length;
  await talk.says(`${numbers.join(' and ')} were paid today in one transfer, ${sum}, to harbo usd`);
  await talk.says(`fine, post the ${sum}`);
  expect(invoicePayments.slice(count).map(({ invoice_number }) => invoice_number)).toEqual(numbers);
});

test('one payment for two invoices, in a ledger that has others as billed, gives each of them what it owes', async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments } = talk.side.records;
  const [one, other, ...billed] = ofOneCustomer(unpaidInDollars(invoices), 4).slice(0, 4);
  if (!one || !other) throw new Error('Nobody owes so many.');
  const rows = [
    'Day,Ref,Out,In',
    ...billed.map((each) => `${each.invoice_date},${each.invoice_number},${each.total_amount_usd},`),
    `2026-12-29,${one.invoice_number} + ${other.invoice_number},,${one.total_amount_usd + other.total_amount_usd}`,
  ];
  const file = new File([['USD', ...rows].join('\n')], `${one.customer_name}.csv`);
  await talk.handsOver([file], '', 'customer_invoice_statement');
  const count = invoicePayments.length;
  await talk.says('ndio');
  expect(invoicePayments.slice(count).map((each) => [each.invoice_number, each.amount_paid_usd])).toEqual(
    [one, other].map((each) => [each.invoice_number, each.total_amount_usd]),
  );
});

test('an invoice of another customer is not made again, and keeps back none of the payments beside it', async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments } = talk.side.records;
  const owing = unpaidInDollars(invoices);
  const [own] = owing;
  const other = owing.find(({ customer_id }) => customer_id !== own?.customer_id);
  const rows = [
    'Invoice,USD,Paying now',
    ...[own, other].map((each) => `${each?.invoice_number},${each?.total_amount_usd},${each?.total_amount_usd}`),
  ];
  const file = new File([rows.join('\n')], `${own?.customer_name}.csv`);
  const counts = [invoices.length, invoicePayments.length + 1];
  await talk.handsOver([file], 'wamelipa leo, harbo dollars', 'customer_invoice_statement');
  await talk.says('hiyo moja nitawauliza, zingine post');
  expect([invoices.length, invoicePayments.length]).toEqual(counts);
  expect(invoicePayments.at(-1)?.invoice_number).toBe(own?.invoice_number);
});

test('of a list that was not read whole no invoice is made before somebody says that its line is right', async () => {
  const talk = startWithCustomers();
  const rows = [
    ['Invoice', 'Date', 'Truck', 'TZS'],
    ['KP-101', '2026-03-01', 'T 514 ABC', 3_750_000],
    ['Total', '', '', 4_750_000],
  ];
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(rows), 'Sheet1');
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'KOPEL.xlsx');
  await talk.handsOver([file], 'KOPEL', 'customer_invoice_statement');
  expect((await talk.says('post zote')).message).toContain('KP-101: sikusoma statement yote vizuri');
  await talk.says('KP-101 ni sawa');
  await talk.says('post zote');
  await talk.says('ndio');
  expect(created(talk)).toMatchObject([['leg-1', 'KP-101', 3_750_000, 0]]);
});

test('what corrects an invoice of which no line was read starts no other one', async () => {
  const talk = startWithCustomers();
  const rows = ['KOPEL LTD,see also HL-0999,', 'Invoice,Date,Truck,USD', 'HL-0998,01/03/2026,T 514 ABC,1500'];
  await talk.handsOver([new File([rows.join('\n')], 'KOPEL.csv')], '', 'customer_invoice_statement');
  expect((await talk.says('HL-0999 ni 4,200 sio 4,020')).message).toContain('Sikusoma mstari wa HL-0999');
});

test('payments that are more than their paper says wait until one of them is known, and each goes where it is said to have gone', async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments } = talk.side.records;
  const owing = invoices.filter(({ status, paid_amount }) => status === 'open' && !paid_amount);
  const [dollars] = owing.filter(
    ({ invoice_type, total_amount_usd }) => invoice_type === 'usd' && total_amount_usd > 500,
  );
  const other = owing.find(
    (each) => each.customer_id === dollars?.customer_id && each.invoice_type === 'usd' && each !== dollars,
  );
  if (!dollars || !other) throw new Error('The books are empty.');
  const sum = dollars.total_amount_usd + other.total_amount_usd;
  const rows = [
    'Payment advice 2026-10-19,,',
    'Invoice,Date,USD',
    ...[dollars, other].map((each) => `${each.invoice_number},${each.invoice_date},${each.total_amount_usd}`),
    `Total,,${sum - 100}`,
  ];
  const file = new File([rows.join('\n')], `${dollars.customer_name}.csv`);
  const count = invoicePayments.length;
  expect((await talk.handsOver([file], '', 'customer_invoice_statement')).message).toContain('pungufu kwa USD 100');
  await talk.says('ndio');
  expect(invoicePayments).toHaveLength(count);
  await talk.says(`leave the 100 open on ${dollars.invoice_number}`);
  const { message } = await talk.says('hela ya dola imeingia qim dollars');
  expect(message).toContain(
    `${dollars.invoice_number} · USD ${(dollars.total_amount_usd - 100).toLocaleString('en-US')}`,
  );
  expect(message.match(/→ QIM TRANSPORT dollars/g)).toHaveLength(2);
  await talk.says('ndio');
  expect(invoicePayments).toHaveLength(count + 2);
});

test('of payments that are summed up, one is meant by its series, its day, or the clause before; nothing else changes', async () => {
  const talk = startTalk('Accountant');
  const { invoices } = talk.side.records;
  const series = ({ invoice_number }: { readonly invoice_number: string }) => invoice_number.slice(0, 2);
  const owing = unpaidInDollars(invoices);
  const isOther = (one: (typeof owing)[number], other: (typeof owing)[number]) =>
    one.customer_id === other.customer_id && series(one) !== series(other);
  const first = owing.find((one) => owing.some((other) => isOther(one, other)));
  const second = first && owing.find((other) => isOther(first, other));
  if (!first || !second) throw new Error('The books are empty.');
  const rows = [
    'Invoice,USD,Paid on,Paid USD',
    ...[first, second].map(
      ({ invoice_number, total_amount_usd: usd }, at) => `${invoice_number},${usd},1${at}/10/2026,${usd}`,
    ),
  ];
  const file = new File([rows.join('\n')], `${first.customer_name}.csv`);
  await talk.handsOver([file], '', 'customer_invoice_statement');
  const says = async (words: string) => {
    const { message } = await talk.says(words);
    return [first, second].map(
      ({ invoice_number }) => new RegExp(`${invoice_number} · .* · (.*) USD`).exec(message)?.[1] ?? '',
    );
  };
  await says(`${series(first)} ziko QIM dollars, ${series(second)} ziko HARBO dollars`);
  expect(await says(`${second.invoice_number} kweli imeingia, nimeiona tarehe 12 oktoba`)).toEqual([
    '2026-10-10 → QIM TRANSPORT dollars',
    '2026-10-12 → HARBO LOGISTICS dollars',
  ]);
  expect(await says('ile ya tarehe 10 oktoba usiiweke, hela haijaja')).toEqual([
    '',
    '2026-10-12 → HARBO LOGISTICS dollars',
  ]);
});

test.each([
  ['iache, ya QIM nitaiangalia kwenye statement', 1],
  ['iache, ya QIM ilikuwa 777 kwenye statement', 0],
])(
  'who leaves out a payment has the others booked, unless nobody understands what else he says: "%s"',
  async (said, booked) => {
    const talk = startTalk('Accountant');
    const { invoices, invoicePayments } = talk.side.records;
    const [first, second] = ofOneCustomer(unpaidInDollars(invoices));
    if (!first || !second) throw new Error('The books are empty.');
    const rows = [first, second].map((each) => `${each.invoice_number},${each.total_amount_usd},12/10/2026`);
    const file = new File([['Invoice,USD,Paid on', ...rows].join('\n')], `${first.customer_name}.csv`);
    await talk.handsOver([file], '', 'customer_invoice_statement');
    await talk.says('HARBO dollars');
    const count = invoicePayments.length;
    await talk.says(`${first.invoice_number} ${said}`);
    await talk.says('post malipo yote');
    const added = invoicePayments.slice(count).map(({ invoice_number }) => invoice_number);
    expect(added).toEqual(booked ? [second.invoice_number] : []);
  },
);

test('an invoice that can not be created keeps no payment back, and once all is booked the list still answers', async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments } = talk.side.records;
  const [first, second] = ofOneCustomer(unpaidInDollars(invoices));
  if (!first || !second) throw new Error('The books are empty.');
  const rows = [
    'Invoice,USD,Paid on,Paid USD',
    ...[first, second].map(({ invoice_number, total_amount_usd: usd }) => `${invoice_number},${usd},12/10/2026,${usd}`),
    'HL-9998,900,,',
  ];
  const file = new File([rows.join('\n')], `${first.customer_name}.csv`);
  await talk.handsOver([file], '', 'customer_invoice_statement');
  const count = invoicePayments.length;
  const { message } = await talk.says(
    `${first.invoice_number} went to QIM dollars on the 13th of october, the other one to harbo dollars. post those two`,
  );
  expect(message).toMatch(
    new RegExp(
      `${first.invoice_number} .* 2026-10-13 → QIM TRANSPORT dollars[^]*${second.invoice_number} .* 2026-10-12 → HARBO`,
    ),
  );
  await talk.says('yes');
  expect(invoicePayments).toHaveLength(count + 2);
  expect((await talk.says('anything else to book from this file?')).message).toMatch(/bado:\n• HL-9998[^\n]*$/);
});

test('a list of what is still open tells by its remarks what was paid; less came in, the cheque waits, and other money is no word about it', async () => {
  const talk = startTalk('Accountant');
  const { invoices, invoicePayments } = talk.side.records;
  const owing = unpaidInDollars(invoices).filter(({ total_amount_usd: usd }) => usd > 1000);
  const [first, second, third] = ofOneCustomer(owing, 3);
  if (!first || !second || !third) throw new Error('The books are empty.');
  const rows = [
    'Invoice,Open USD,Status',
    `${first.invoice_number},0,PAID 12/10/2026`,
    `${second.invoice_number},${second.total_amount_usd},cheque 13/10/2026`,
    `${third.invoice_number},${third.total_amount_usd - 200},less 200 damaged`,
  ];
  const file = new File([rows.join('\n')], `${first.customer_name}.csv`);
  const { message } = await talk.handsOver([file], '', 'customer_invoice_statement');
  const amount = (usd: number) => `USD ${usd.toLocaleString('en-US')}`;
  expect(message).toContain(`${first.invoice_number} · ${amount(first.total_amount_usd)} · 2026-10-12`);
  expect(message).toContain(`${second.invoice_number} · ${amount(second.total_amount_usd)} · 2026-10-13`);
  expect((await talk.says('hiyo 200 usiiguse')).message).toContain(`${third.invoice_number} inabaki`);
  const less = first.total_amount_usd - 50;
  const summary = await talk.says(
    `${first.invoice_number} imeingia ${less} tu QIM dollars, benki ilikata 50. the cheque hasn't cleared`,
  );
  expect(summary.message).toMatch(new RegExp(`${first.invoice_number} · ${amount(less)} · .* → QIM TRANSPORT dollars`));
  expect(summary.message).not.toContain(second.invoice_number);
  const count = invoicePayments.length;
  await talk.says('ndio');
  expect(invoicePayments).toHaveLength(count + 1);
  expect((await talk.says('toa 150,000 petty cash dar ya maji')).message).toContain('Thibitisha cash withdraw');
});

test.each([
  ['HARBO dollars', 2, 'HARBO LOGISTICS dollars'],
  ['dola za harbo na qim kila moja kwake', 2, 'dollars'],
  ["FIRST kilimo usd acc, the other one hasn't come", 1, 'QIM TRANSPORT dollars'],
  ['haijaingia hata moja', 0, ''],
  ['nimeangalia, hakuna kitu HARBO dollars', 0, ''],
])('"%s" leaves %i of two payments that their customer tells of', async (words, placed, account) => {
  const talk = startTalk('Accountant');
  const [first, second] = ofOneCustomer(unpaidInDollars(talk.side.records.invoices));
  if (!first || !second) throw new Error('The books are empty.');
  const rows = [first, second].map((each) => `${each.invoice_number},${each.total_amount_usd},2026-10-19`);
  const file = new File([['Invoice,USD,Imelipwa tarehe', ...rows].join('\n')], `${first.customer_name}.csv`);
  const { message } = await talk.handsOver([file], '', 'customer_invoice_statement');
  expect(message).toMatch(/^💰/);
  const { message: summary } = await talk.says(words.replace('FIRST', first.invoice_number));
  expect(summary.match(new RegExp(`2026-10-19 → .*${account}`, 'g')) ?? []).toHaveLength(placed);
  expect(summary.includes('Siweki kitu kwa neno lao')).toBe(placed === 0);
});

test.each(['ipi haijalipwa?', 'wana invoice ngapi wazi?', 'hawajalipa ngapi?', 'how much do they owe us'])(
  '"%s" below a list is asked of its customer',
  async (question) => {
    const talk = startTalk('Accountant');
    const [first, second] = ofOneCustomer(unpaidInDollars(talk.side.records.invoices));
    if (!first || !second) throw new Error('The books are empty.');
    const rows = [first, second].map((each) => `${each.invoice_number},${each.total_amount_usd},2026-10-19`);
    const file = new File([['Invoice,USD,Paid on', ...rows].join('\n')], `${first.customer_name}.csv`);
    await talk.handsOver([file], '', 'customer_invoice_statement');
    const { message } = await talk.says(question);
    expect(message).toContain(`hazijalipwa — ${first.customer_name}`);
  },
);

test('a list with a customer in each line makes no invoice for one of them alone', async () => {
  const talk = startTalk('Accountant');
  const [one, other] = talk.side.records.customers.map(({ customer_name }) => customer_name);
  const rows = ['Invoice,Customer,Truck,USD', `HL-9901,${one},T 744 DBK,4900`, `HL-9902,${other},T 249 DGQ,6800`];
  const file = new File([rows.join('\n')], 'new invoices.csv');
  const { suggestions } = await talk.handsOver([file], '', 'customer_invoice_statement');
  expect(suggestions).toEqual([
    expect.stringContaining(`HL-9901 mteja ${one}`),
    expect.stringContaining(`HL-9902 mteja ${other}`),
  ]);
});

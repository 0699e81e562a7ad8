import { startsConversation } from '@/assistant/turn/what-waits/openQuestion';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import type { Invoice } from '../../../../review-service/records/invoices';
import type { Route } from '../../../../review-service/records/routes';
import { pdfs } from '../../../../test/platform/pdfText';
import { pictures } from '../../../../test/platform/textRecognition';
import { startTalk, type Talk } from '../../../../test/talk';
import { ASSISTANT_QUICK_PROMPTS } from '../../help/quickPrompts';
import { emptyAssistantSession } from '../../turn/session';
import { createTurn } from '../../turn/turn';

beforeAll(() => jest.useFakeTimers());

/** An open trip, the only one of its truck that day, with its unpaid invoice. */
function billedTrip({ side }: Talk, currency: 'tzs' | 'usd'): { route: Route; invoice: Invoice } {
  const { routes, invoices } = side.records;
  for (const invoice of invoices) {
    const route = routes.find(({ id }) => id === invoice.route_id);
    if (!route || invoice.invoice_type !== currency || invoice.paid_amount > 0 || route.status !== 'open') continue;
    const others = routes.filter(({ truck_id, status }) => truck_id === route.truck_id && status === 'open');
    if (others.length === 1 && (route.tracking_date ?? '') >= route.start_date) return { route, invoice };
  }
  throw new Error('No such trip.');
}

function owed({ side }: Talk, { id }: Invoice): readonly unknown[] {
  return side.records.invoices
    .filter((each) => each.id === id)
    .map((each) => [each.unpaid_amount, each.unpaid_amount_usd]);
}

test('a typed line: corrected, answer lost, yes said twice, and the invoice goes down once', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const line = `${route.truck_registration_number} 200L bei 4399 tarehe ${route.start_date}`;
  const first = await talk.says(`expense kwa mteja ${line}`);
  expect(first.message).toContain('Itakatwa kwenye invoice: TZS 879,800\n');
  expect((await talk.says('bei 4500')).message).toMatch(
    /Bei: TZS 4,500\nJumla: TZS 900,000\n[\s\S]*Jibu ndio kuchapisha/,
  );
  talk.faults.add({ path: `/expenses/${route.id}`, fault: { kind: 'lost reply' }, times: 1 });
  expect((await talk.says('ndio')).message).toContain('Haijulikani');
  expect((await talk.says('bei 4600')).message).toContain('huenda limerekodiwa');
  talk.restart();
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa/);
  expect((await talk.says('ndio')).message).toContain('Hakuna kitu kinachosubiri');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 900_000, 0]]);

  await talk.says(`expense kwa mteja ${line.replace('4399', '4500')}`);
  expect((await talk.says('ndio')).message).toContain('Vitabu vina expense hii tayari');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 900_000, 0]]);
  // One of its facts was wrong.
  expect((await talk.says('210L')).message).toMatch(/Jumla: TZS 945,000\n[\s\S]*Jibu ndio kuchapisha/);
});

test('of a trip that is closed only its own days are booked, and what the books refuse waits for a change', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  Object.assign(route, { status: 'closed', end_date: route.start_date });
  const form = ['Diesel 200 L', 'Total TZS 600,000'];
  const [truck, day] = [route.truck_registration_number, addCalendarDays(route.start_date, 5)];
  pictures.set('late.jpg', [`Bill to: ${invoice.customer_name}`, `Truck ${truck}`, `Date ${day}`, ...form].join('\n'));
  const handed = await talk.handsOver(['late.jpg'], '', 'customer_expense');
  expect(handed.message).toContain(`sema "tarehe ${route.start_date}"`);
  expect((await talk.says(`tarehe ${route.start_date}`)).message).toContain('Jibu ndio kuchapisha');
  talk.faults.add({
    path: `/expenses/${route.id}`,
    fault: { kind: 'status', status: 422, message: 'Full.' },
    times: 1,
  });
  expect((await talk.says('ndio')).message).toContain('Imeshindikana kuchapisha: Full.');
  expect((await talk.says('ndio')).message).toContain('Imeshindikana kuchapisha: Full.');
  expect((await talk.says('lita 210')).message).toContain('Jibu ndio kuchapisha');
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa/);
});

test('on the day between two trips, fuel is taken off the invoice that is still owed', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const { routes, invoices } = talk.side.records;
  const day = route.start_date;
  const before = { ...route, id: 'before', status: 'closed' as const, end_date: day };
  routes.push({ ...before, start_date: addCalendarDays(day, -5), invoice_number: 'HL-1' });
  const paid = { paid_amount: invoice.total_amount, unpaid_amount: 0, unpaid_amount_usd: 0 };
  invoices.push({ ...invoice, ...paid, id: 'paid', invoice_number: 'HL-1', route_id: 'before' });
  Object.assign(route, { status: 'closed', end_date: addCalendarDays(day, 5) });
  const summary = await talk.says(`expense kwa mteja ${route.truck_registration_number} 200L bei 4399 tarehe ${day}`);
  expect(summary.message).toContain(`Invoice: #${invoice.invoice_number}`);
});

test('a photographed form in dollars: the litres are asked for, and a name that differs is confirmed', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'usd');
  const plate = route.truck_registration_number;
  const form = [
    'Bill to: Zuberi Somebody',
    `Truck ${plate}`,
    `Date ${route.start_date}`,
    'Diesel 200 L',
    'Total USD 230',
  ];
  pictures.set(`${plate} 250L.jpg`, [...form, 'Total TZS 575,000'].join('\n'));
  const handed = await talk.handsOver([`${plate} 250L.jpg`], '', 'customer_expense');
  expect(handed.message).toContain('Jina la faili linasema 250 L, fomu inasema 200 L.');
  expect((await talk.says('200L')).message).toMatch(/Bei: USD 1\.15\nJumla: USD 230\n[\s\S]*⚠ Jina kwenye fomu/);
  expect((await talk.says('ndio')).message).toContain('⚠ Jina kwenye fomu');
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa/);
  expect(owed(talk, invoice)).toMatchObject([[expect.any(Number), invoice.unpaid_amount_usd - 230]]);
});

test('of a list of fills each may be corrected or passed over, and one yes books all that are ready', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const fill = (litres: number, truck = route.truck_registration_number) =>
    `${route.start_date} ${truck} ${litres} 3,100 ${litres * 3100}`;
  pictures.set(
    'list.jpg',
    [
      invoice.customer_name,
      'To: HARBO LOGISTICS',
      'Date Vehicle Litres Price Total',
      fill(200, 'T 111 ABC'),
      fill(150),
      fill(100, 'T 222 ABC'),
      fill(90, 'T 333 ABC'),
      fill(80, 'T 444 ABC'),
      fill(70, 'T 555 ABC'),
    ].join('\n'),
  );
  const handed = await talk.handsOver(['list.jpg'], '', 'customer_expense');
  expect(handed.message).toContain(`Mteja kwenye fomu: ${invoice.customer_name}\n`);
  expect(handed.suggestions).toContain('ruka');
  await talk.says('toa mstari 5 na 6, hazina invoice');
  expect((await talk.says('ya mwisho iache')).message).toMatch(/^✓ T 333 ABC · \S+ imetolewa[\s\S]*Lori: T 111 ABC/);
  // It isn't the one on view.
  expect((await talk.says('mstari 3 ni lita 120 sio 100')).message).toMatch(/^✓ T 222 ABC · \S+: lita 120\./);
  const both = await talk.says('mstari 3, T 222 ABC ni lita 110 = 341,000, dereva hakupata 120. Ya 222 nitauliza 5');
  expect(both.message).toMatch(/lita 110 jumla 341,000\.\n❔ Sikuelewa "Ya 222 nitauliza 5"/);
  expect((await talk.says(`post zote za ${invoice.customer_name}`)).message).toMatch(
    /3\. 2[\s\S]*T 222 ABC .*Sikuelewa "Ya 222 nitauliza 5"/,
  );
  expect((await talk.says('post zote ila ya Kigoma kesho')).message).toMatch(/^❔ Sikuelewa/);
  expect((await talk.says('ruka')).message).toContain('Jumla: TZS 465,000');
  expect((await talk.says('sio lita 150 ni 160')).message).toContain('Jumla: TZS 496,000');
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa[\s\S]*Lori: T 222 ABC/);
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 496_000, 0]]);
});

test('what may be said of several fills holds back each of them, until it is clear which one was meant', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const { start_date: day, truck_registration_number: truck } = route;
  const fill = (litres: number) => `${day} ${truck} ${litres} 3,100 ${litres * 3100}`;
  const other = `${day} T 111 ABC 90 3,100 279,000`;
  const head = [invoice.customer_name, 'To: HARBO LOGISTICS', 'Date Vehicle Litres Price Total'];
  pictures.set('twice.jpg', [...head, fill(200), fill(60), other].join('\n'));
  await talk.handsOver(['twice.jpg'], '', 'customer_expense');
  expect((await talk.says(`${truck} ilijaza lita 50 tu, 155,000`)).message).toContain('Ni mstari 1 au 2?');
  await talk.says('post zote');
  await talk.says('ndio');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount, 0]]);
  expect((await talk.says('mstari 2')).message).toMatch(/lita 50, jumla 155,000[\s\S]*Jumla: TZS 620,000/);
  await talk.says('ndio');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 775_000, 0]]);
});

test('of a list that proves itself, a fill without a readable truck waits for it, and the order to deduct is for all', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const { truck_registration_number: truck, start_date: day } = route;
  const lines = [`${invoice.customer_name}`, 'Mafuta @ 3,100', `No 4467 ${day} ${truck} 130 lita 403,000`];
  pdfs.set('fuel.pdf', [...lines, `No 4471 ${day} T 2?? 80 lita 248,000`, 'JUMLA 210 lita 651,000'].join('\n'));
  expect((await talk.handsOver(['fuel.pdf'], '', 'customer_expense')).message).toContain(`2. ${day} (lori?) diesel`);
  expect((await talk.says(`vocha 4471 ni ${truck}`)).message).toContain(`lori ${truck}`);
  const ofLine = `ya ${truck} ikatwe kwenye ${invoice.invoice_number}`;
  for (const order of ['punguza kwenye invoice zao', 'zikatwe kwenye invoice zao kama walivyoandika', ofLine])
    expect((await talk.says(order)).message).toContain('Jibu **ndio** kuweka zote');
  expect(talk.side.bookings).toEqual([]);
  // A litre has one price on all of its lines.
  await talk.says('tulikubaliana elfu tatu kwa lita, sio 3,100');
  await talk.says('ndio');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 630_000, 0]]);
});

test('a list without days is booked on none before somebody has said it', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const truck = route.truck_registration_number;
  pdfs.set(
    'fuel.pdf',
    [
      invoice.customer_name,
      'Mafuta @ 3,100',
      `${truck} 130 lita 403,000`,
      `${truck} 80 lita 248,000`,
      'JUMLA 210 lita 651,000',
    ].join('\n'),
  );
  expect((await talk.handsOver(['fuel.pdf'], '', 'customer_expense')).message).toContain('Orodha haisemi tarehe');
  await talk.says('weka zote');
  await talk.says('ndio');
  expect(talk.side.bookings).toEqual([]);
  await talk.says(`zote ni za tarehe ${route.start_date}`);
  await talk.says('ndio, weka zote');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 651_000, 0]]);
});

test('what a customer has paid for besides fuel keeps its name, and asks for a type that the company has', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const form = [
    `Truck: ${route.truck_registration_number}`,
    `Date: ${route.start_date}`,
    'Fuel (litres) 100',
    'Fuel value TZS 310,000',
    'Container wash TZS 45,000',
    'Total advance TZS 355,000',
  ];
  pictures.set('advance.jpg', form.join('\n'));
  expect((await talk.handsOver(['advance.jpg'], '', 'customer_expense')).message).toMatch(
    /Qty: 100 L\nBei: TZS 3,100\nJumla: TZS 310,000\nAina: Diesel/,
  );
  expect((await talk.says('ndio')).message).toContain('⚠ "Container wash" ni aina gani ya gharama?');
  expect((await talk.says('sio diesel, ni repair')).message).toMatch(/Aina: Repair\nMaelezo: Container wash/);
  await talk.says('ndio');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 355_000, 0]]);
});

test('a form in kwacha waits for its total in shillings', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const plate = route.truck_registration_number;
  pictures.set('form.jpg', `Truck ${plate}\nDate ${route.start_date}\nLitres: 200\nTotal K 8,550.00`);
  const handed = await talk.handsOver(['form.jpg'], '', 'customer_expense');
  expect(handed.message).toContain('Kiasi kwenye fomu ni ZMW, si shilingi.');
  await talk.says('ndio');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount, 0]]);
  expect((await talk.says('jumla 900000')).message).toMatch(/Jumla: TZS 900,000\n[\s\S]*Jibu ndio kuchapisha/);
});

test('of two trips one is picked, and its missing invoice is created in between', async () => {
  const talk = startTalk('Accountant');
  const { routes, invoices } = talk.side.records;
  const { route, invoice } = billedTrip(talk, 'tzs');
  routes.push({ ...route, id: 'second', trip_id: 'second', route_number: 'second', invoice_number: null });
  const yesterday = addCalendarDays(businessDay(), -1);
  expect((await talk.says('expense kwa mteja 200L bei 4399 jana')).message).toContain(`Tarehe: ${yesterday}`);
  const asked = await talk.says(`lori ${route.truck_registration_number} tarehe ${route.start_date}`);
  expect(asked.suggestions).toEqual(['1', '2', 'ghairi']);
  const number = asked.message.includes('1. ') && /1\. .*Route second/.test(asked.message) ? '1' : '2';
  expect((await talk.says(number)).message).toContain('⚠ Route hii haina invoice — unda invoice kwanza.');
  invoices.push({ ...invoice, id: 'new', route_id: 'second', invoice_number: 'HL-9911' });
  expect((await talk.says('ndio')).message).toMatch(/Invoice: #HL-9911[\s\S]*Jibu ndio kuchapisha/);
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa/);
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount, 0]]);
  expect(invoices.find(({ id }) => id === 'new')?.unpaid_amount).toBe(invoice.unpaid_amount - 879_800);

  const fill = (number: string, litres: number) =>
    `${number} ${route.start_date} ${route.truck_registration_number} ${litres} 3,100 ${litres * 3100}`;
  const fills = [fill(invoice.invoice_number, 100), fill('HL-9911', 50)];
  pictures.set('list.jpg', ['Invoice Date Vehicle Litres Price Total', ...fills, 'Total 465,000'].join('\n'));
  const handed = await talk.handsOver(['list.jpg'], '', 'customer_expense');
  expect(handed.message).toContain(`Invoice: #${invoice.invoice_number}`);
  expect((await talk.says('ruka')).message).toContain('Invoice: #HL-9911');
});

test('a receipt that stands twice on a list is booked once, and equal fills with a receipt each are two', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const fill = (receipt: number | string) =>
    `${receipt} ${route.start_date} ${route.truck_registration_number} 100 3,100 310,000`;
  const list = ['Receipt Date Vehicle Litres Price Total', ...[20131, 20131, 20139].map(fill), 'Total 930,000'];
  pictures.set('list.jpg', list.join('\n'));
  const { message } = await talk.handsOver(['list.jpg'], '', 'customer_expense');
  expect(message).toMatch(
    /2\. .* — ni sawa na mstari 1: inawekwa mara moja tu\n {2}3\. .* TZS 310,000 — invoice #\S+\n/,
  );
  const left = (invoice.unpaid_amount - 620_000).toLocaleString('en-US');
  for (const question of ['invoice itabaki na deni kiasi gani?', 'invoice ina deni gani kabla ya kukata mafuta?']) {
    expect((await talk.says(question)).message).toContain(`itabaki TZS ${left} (sasa`);
  }
  await talk.says('ndio');
  await talk.says('ndio');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 620_000, 0]]);

  talk.side.records.invoices.push({ ...invoice, id: 'other', route_id: 'other', invoice_number: 'HL-9912' });
  pictures.set('other.jpg', [...['HL-9912', 20140].map(fill), 'Total 620,000'].join('\n'));
  const other = await talk.handsOver(['other.jpg'], '', 'customer_expense');
  expect(other.message).toContain('⚠ Faili linataja invoice HL-9912');
});

test('a list tells what each line takes off an invoice in dollars, and at which rate', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'usd');
  const fill = (litres: number) =>
    `${route.start_date} ${route.truck_registration_number} ${litres} 3,100 ${litres * 3100}`;
  pictures.set('list.jpg', ['Date Vehicle Litres Price Total', fill(100), fill(50), 'Total 465,000'].join('\n'));
  const { message } = await talk.handsOver(['list.jpg'], '', 'customer_expense');
  expect(message).toMatch(new RegExp(`2\\. .* — invoice #${invoice.invoice_number}: USD \\d+ kwa rate \\d,\\d{3}\n`));
});

test('fuel that a customer has given comes off no invoice of another one, but off the one that is named for the list', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const other = talk.side.records.customers.find(({ customer_name }) => customer_name !== invoice.customer_name);
  const fill = (litres: number) =>
    `${route.start_date} ${route.truck_registration_number} ${litres} 3,100 ${litres * 3100}`;
  pictures.set(
    'list.jpg',
    [other?.customer_name, 'Date Vehicle Litres Price Total', fill(100), fill(50), 'Total 465,000'].join('\n'),
  );
  const { message } = await talk.handsOver(['list.jpg'], '', 'customer_expense');
  expect(message).toMatch(/\n {2}2\. .* — ⚠ Mafuta ni ya /);
  await talk.says('ndio');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount, 0]]);
  const number = 'HL-9913';
  const own = { ...invoice, id: 'own', route_id: 'own', invoice_number: number, customer_name: other?.customer_name };
  talk.side.records.invoices.push(own as typeof invoice);
  jest.advanceTimersByTime(20_000);
  expect((await talk.says(`cut it from ${number}`)).message).toMatch(/Invoice: #HL-9913[\s\S]*\n {2}2\. .*#HL-9913/);
});

test('a truck without an open trip never gets that of its neighbour', async () => {
  const talk = startTalk('Accountant');
  const { route } = billedTrip(talk, 'tzs');
  const plate = route.truck_registration_number;
  const near = `${plate.slice(0, -1)}${plate.endsWith('A') ? 'B' : 'A'}`;
  const line = (truck: string) => `expense kwa mteja ${truck} 200L bei 4399 tarehe ${route.start_date}`;
  expect((await talk.says(line(near))).message).toMatch(/Chagua route \(namba\):\n/);
  const [truck] = talk.side.records.trucks;
  if (truck) talk.side.records.trucks.push({ ...truck, id: 'near', registration_number: near });
  talk.side.records.trucks.sort();
  jest.advanceTimersByTime(20_000);
  const { message, suggestions } = await talk.says(line(near));
  expect([message.includes('Hakuna route wazi kwa lori'), suggestions]).toEqual([true, ['ghairi']]);

  const waiting = talk.session().customerInvoiceExpenseDraft;
  for (const { example } of ASSISTANT_QUICK_PROMPTS) {
    const options = { token: null, role: '', showAllModules: false };
    if (startsConversation(createTurn(example, emptyAssistantSession(), options))) continue;
    await talk.says(example);
    expect([example, talk.session().customerInvoiceExpenseDraft]).toEqual([example, waiting]);
  }
});

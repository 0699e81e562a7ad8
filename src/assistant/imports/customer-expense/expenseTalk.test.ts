import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import type { Invoice } from '../../../../review-service/records/invoices';
import type { Route } from '../../../../review-service/records/routes';
import { pictures } from '../../../../test/platform/textRecognition';
import { startTalk, type Talk } from '../../../../test/talk';
import { ASSISTANT_QUICK_PROMPTS } from '../../help/quickPrompts';
import { isConversationStart } from '../../turn/openConversations';
import { emptyAssistantSession } from '../../turn/session';
import { createTurn } from '../../turn/turn';

beforeAll(() => jest.useFakeTimers());

/** An open trip with an unpaid invoice, the only open trip of its truck. */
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
  expect((await talk.says('ndio')).message).toContain('Hatuna uhakika');
  expect((await talk.says('bei 4600')).message).toContain('Huenda ulichotuma mwanzo kimesharekodiwa');
  talk.restart();
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa/);
  expect((await talk.says('ndio')).message).toContain('Hakuna kitu kinachosubiri');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 900_000, 0]]);

  await talk.says(`expense kwa mteja ${line.replace('4399', '4500')}`);
  expect((await talk.says('ndio')).message).toContain('Expense hii imesharekodiwa');
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 900_000, 0]]);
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
  expect(handed.message).toContain('Kwenye jina la faili lita ni 250, lakini kwenye fomu ni 200.');
  expect((await talk.says('200L')).message).toMatch(/Bei: USD 1\.15\nJumla: USD 230\n[\s\S]*⚠ Jina kwenye fomu/);
  expect((await talk.says('ndio')).message).toContain('⚠ Jina kwenye fomu');
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa/);
  expect(owed(talk, invoice)).toMatchObject([[expect.any(Number), invoice.unpaid_amount_usd - 230]]);
});

test('a list of fills goes on truck by truck, and each may be corrected or passed over', async () => {
  const talk = startTalk('Accountant');
  const { route, invoice } = billedTrip(talk, 'tzs');
  const fill = (litres: number, truck = route.truck_registration_number) =>
    `${route.start_date} ${truck} ${litres} 3,100 ${litres * 3100}`;
  pictures.set(
    'list.jpg',
    [
      'Date Vehicle Litres Price Total',
      fill(200, 'T 111 ABC'),
      fill(150),
      fill(100, 'T 222 ABC'),
      fill(90, 'T 333 ABC'),
    ].join('\n'),
  );
  expect((await talk.handsOver(['list.jpg'], '', 'customer_expense')).suggestions).toContain('ruka');
  expect((await talk.says('ya mwisho iache')).message).toMatch(/^✓ T 333 ABC · \S+ imetolewa[\s\S]*Lori: T 111 ABC/);
  // Line 3 can be corrected although another one is on screen.
  expect((await talk.says('mstari 3 ni lita 120 sio 100')).message).toMatch(/^✓ T 222 ABC · \S+: lita 120\./);
  expect((await talk.says('ruka')).message).toContain('Jumla: TZS 465,000');
  expect((await talk.says('sio lita 150 ni 160')).message).toContain('Jumla: TZS 496,000');
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa[\s\S]*Lori linalofuata/);
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount - 496_000, 0]]);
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
  invoices.push({ ...invoice, id: 'new', route_id: 'second', invoice_number: 'NEW-1' });
  expect((await talk.says('ndio')).message).toMatch(/Invoice: #NEW-1[\s\S]*Jibu ndio kuchapisha/);
  expect((await talk.says('ndio')).message).toMatch(/^✓ Expense imechapishwa/);
  expect(owed(talk, invoice)).toEqual([[invoice.unpaid_amount, 0]]);
  expect(invoices.find(({ id }) => id === 'new')?.unpaid_amount).toBe(invoice.unpaid_amount - 879_800);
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
    if (isConversationStart(createTurn(example, emptyAssistantSession(), options))) continue;
    await talk.says(example);
    expect([example, talk.session().customerInvoiceExpenseDraft]).toEqual([example, waiting]);
  }
});

test.each([
  ['expense kwa mteja', true],
  ['pakia expense kwa mteja', true],
  ['expense kwa mteja T 777 XYZ', true],
  ['customer expense mwezi huu', false],
])('"%s" begins a cost: %s', async (words, isBegun) => {
  const talk = startTalk('Accountant');
  await talk.says(words);
  expect(talk.session().customerInvoiceExpenseDraft !== null).toBe(isBegun);
});

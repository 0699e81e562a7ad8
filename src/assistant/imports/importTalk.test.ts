import { utils, write } from '@e965/xlsx';
import { businessDay } from '@/core/time/businessTime';

import type { Expense } from '../../../review-service/records/expenses';
import type { Route } from '../../../review-service/records/routes';
import { pdfs } from '../../../test/platform/pdfText';
import { pictures } from '../../../test/platform/textRecognition';
import { startTalk, type Talk } from '../../../test/talk';
import { ASSISTANT_QUICK_PROMPTS } from '../help/quickPrompts';
import { isConversationStart } from '../turn/openConversations';
import { emptyAssistantSession } from '../turn/session';
import { createTurn } from '../turn/turn';
import { findSupplierInDocumentText } from './importSession';

beforeAll(() => jest.useFakeTimers());

type Line = readonly [day: string, truck: string, litres: number, rate: number, amount?: number, supplier?: string];

function dieselSheet(lines: readonly Line[], name = 'Diesel.xlsx'): File {
  const book = utils.book_new();
  const head = ['DATE', 'TRUCK', 'LITRE', 'RATE', 'AMOUNT', 'SUPPLIER'];
  utils.book_append_sheet(book, utils.aoa_to_sheet([head, ...lines.map((line) => [...line])]), 'Sheet1');
  // A summary sheet, whose sums must not be booked.
  const sums = lines.map(([, truck, litres, rate]) => [truck, litres, litres * rate]);
  utils.book_append_sheet(book, utils.aoa_to_sheet([['TRUCK', 'LITRES', 'AMOUNT'], ...sums]), 'SUMMARY');
  return new File([write(book, { type: 'array', bookType: 'xlsx' })], name);
}

/** One closed trip for each truck that had no other trip that day. */
function trips({ side }: Talk): readonly Route[] {
  const { routes } = side.records;
  const isAlone = (route: Route) =>
    !routes.some(
      (other) =>
        other !== route &&
        other.truck_id === route.truck_id &&
        other.start_date <= route.start_date &&
        (other.end_date ?? other.tracking_date ?? other.start_date) >= route.start_date,
    );
  const found = new Map<string, Route>();
  for (const route of routes)
    if (route.status === 'closed' && isAlone(route) && !found.has(route.truck_id)) found.set(route.truck_id, route);
  return [...found.values()];
}

function fuelOf(talk: Talk, litres: readonly number[]): readonly Expense[] {
  return talk.side.records.expenses.filter(({ item_number }) => litres.includes(item_number));
}

test('a sheet is booked once: past a restart, lost and refused answers, and when it comes again', async () => {
  const talk = startTalk('Accountant');
  const [one, two, three] = trips(talk);
  if (!one || !two || !three) throw new Error('Too few trips.');
  const line = (route: Route, litres: number): Line => [
    route.start_date,
    route.truck_registration_number,
    litres,
    3000,
  ];
  // The second truck has refuelled twice that day.
  const lines = [line(one, 611), line(two, 612), line(two, 613), line(two, 613)];
  const handed = await talk.handsOver([dieselSheet(lines)], '', 'expense');
  expect(handed.message).toContain('Rows: 4 — ✓ posted OK: 0, ✗ not posted: 4');
  expect(handed.message).toContain('zinarudia au kujumlisha mistari hii: "SUMMARY"');
  const review = await talk.says('diesel expense');
  expect(review.message).toContain('→ zinaweza kuchapishwa: 3 · ⚠ tatizo: 0');
  expect(review.message).toContain('ni sawa na mstari mwingine kwenye faili: 4 (= 3)');

  talk.restart();
  talk.faults.add({ path: `/expenses/${one.id}`, fault: { kind: 'lost reply' }, times: 1 });
  talk.faults.add({ path: `/expenses/${two.id}`, fault: { kind: 'status', status: 422 }, times: 1 });
  const first = await talk.says('ndio');
  expect(first.message).toMatch(
    /imefanikiwa 1 mpya \/ 3[\s\S]*Imeshindikana 1:\n2\.[\s\S]*Hatuna uhakika kama zimerekodiwa 1:\n1\./,
  );
  expect((await talk.says('ndio')).message).toMatch(/imefanikiwa 1 mpya[\s\S]*mstari 4 ni gharama nyingine/);
  expect(fuelOf(talk, [611, 612, 613])).toHaveLength(3);

  // A second fill on the same day: as many litres, at another price.
  const second: Line = [one.start_date, one.truck_registration_number, 611, 3100];
  const sheet = dieselSheet([second, ...lines, line(three, 614)], 'Diesel again.xlsx');
  expect((await talk.handsOver([sheet], '', 'expense')).message).toContain('✓ posted OK: 3, ✗ not posted: 3');
  await talk.says('post zote');
  expect((await talk.says('ndio')).message).toContain('imefanikiwa 2 mpya / 2');
  expect(fuelOf(talk, [611, 612, 613, 614])).toHaveLength(5);
});

test('if the app is closed while lines are sent, those that were booked are counted and not sent again', async () => {
  const talk = startTalk('Accountant');
  const { bookings, keyedReplies } = talk.side;
  const [one, two] = trips(talk);
  const parking = (route?: Route) => `${route?.start_date},${route?.truck_registration_number},Parking,17000`;
  const rows = ['Date,Truck,Item,Amount', `${one?.start_date},,Service fee,900`, parking(one), parking(two)];
  await talk.handsOver([new File([rows.join('\n')], 'costs.csv')], '', 'expense');
  await talk.says('zote zimelipwa na petty cash Dar');
  let atClosing = talk.session();
  const isLast = () => {
    atClosing = talk.session();
    return bookings.length === 2;
  };
  talk.faults.add({ method: 'POST', path: '/expenses', fault: { kind: 'no connection' }, when: isLast });
  await talk.says('ndio');

  talk.faults.clear();
  // Some servers don't recognise repeated withdrawals.
  keyedReplies.clear();
  talk.hold(atClosing);
  talk.restart();
  expect((await talk.says('ndio')).message).toContain('Ukaguzi umekamilika — posted: 3,');
  expect(bookings).toHaveLength(3);
});

test('a photographed statement is corrected at the review, and gets a trip by hand', async () => {
  const talk = startTalk('Accountant');
  const { routes, suppliers } = talk.side.records;
  const [one, two] = trips(talk);
  const supplier = suppliers.find(({ supplier_type }) => supplier_type === 'Fuel');
  if (!one || !two || !supplier) throw new Error('Too few records.');
  const lineOf = ({ start_date, truck_registration_number }: Route, figures: string) =>
    `${start_date} ${truck_registration_number} Diesel ${figures}`;
  pictures.set('IMG_2031.jpg', [lineOf(one, '621 L 3,000 1,863,000'), lineOf(two, '622 L 3,000 1,000')].join('\n'));
  // Two trips that can't be told apart by date.
  const undated = { tracking_date: null, start_date: '', end_date: null, status: 'open' } as const;
  routes.push({ ...Object.assign(two, undated, { created_at: null }), id: 'second', trip_id: 'second' });

  expect((await talk.handsOver(['IMG_2031.jpg'], '', 'supplier_statement')).asksForName).toBe(true);
  const { message } = await talk.handsOver(['IMG_2031.jpg'], supplier.supplier_name, 'supplier_statement');
  expect(message).toContain(`Supplier statement: ${supplier.supplier_name}\n`);
  expect(message).toContain('Mstari 2: Diesel L — hitilafu ya hesabu (622×3000≠1000)');
  await talk.says('post zote');
  expect((await talk.says('bei 3100')).message).toContain('Ni mstari upi?');
  expect((await talk.says('1')).message).toMatch(/^Mstari 1\.[\s\S]*= TZS 1,925,100\n[\s\S]*zinaweza kuchapishwa: 1 /);
  expect((await talk.says('ndiyo, lakini mstari 2 jumla 1,866,000')).message).toContain('(1 chagua route');

  // Another question doesn't close the import, but the next yes only shows the review again.
  await talk.says('Kuna invoice ngapi hazijalipwa?');
  expect((await talk.says('ndio')).message).toContain('zinaweza kuchapishwa: 1 ');
  expect((await talk.says('ndio')).message).toMatch(/imefanikiwa 1 mpya \/ 1[\s\S]*Bado mistari 1 inahitaji mkono/);
  expect((await talk.says('mstari mmoja')).suggestions).toEqual(['1', '2', 'ruka']);
  await talk.says('2');
  talk.restart();
  await talk.says('ndio');
  await talk.says('post');
  talk.faults.add({ path: '/expenses/second', fault: { kind: 'lost reply' }, times: 1 });
  expect((await talk.says('ndio')).message).toContain('Hatuna uhakika');
  expect((await talk.says('ndio')).message).toMatch(
    /ilirekodiwa ulipoituma mara ya kwanza\.\nUkaguzi umekamilika — posted: 2, /,
  );
  const booked = fuelOf(talk, [621, 622]).map((row) => [row.route_id, row.total_amount, row.supplier_id]);
  expect(booked).toEqual([
    ['second', 1_866_000, supplier.id],
    [one.id, 1_925_100, supplier.id],
  ]);
  expect(talk.session().expenseImport).toBeNull();
});

test('lines that the clerk leaves out are not booked, and no supplier gets the costs of another', async () => {
  const talk = startTalk('Accountant');
  const sheet = trips(talk)
    .slice(0, 4)
    .map((route, at): Line => {
      const supplier = at === 0 ? 'Star Weighbridge' : 'QIM';
      return [route.start_date, route.truck_registration_number, 651 + at, 3000, undefined, supplier];
    });
  await talk.handsOver([dieselSheet(sheet)], '', 'expense');
  await talk.says('post zote');
  expect((await talk.says(`post zote isipokuwa ${sheet[1]?.[1]}`)).message).toContain('zinaweza kuchapishwa: 3 ');
  await talk.says('mstari 2 rudisha');
  expect((await talk.says('mstari 2 ruka')).message).toContain('zinaweza kuchapishwa: 3 ');
  expect((await talk.says('ndio, isipokuwa mstari 3')).message).toContain('haitachapishwa: 2, 3.');
  expect((await talk.says('mstari 4 bei ya lita 2600')).message).toContain('Qty 654 × TZS 2,600 = TZS 1,700,400');
  expect((await talk.says('ndio')).message).toContain('posted: 2, skipped: 2.');
  const booked = fuelOf(talk, [651, 652, 653, 654, 2600]).map((row) => [row.item_number, row.supplier_name]);
  expect(booked.sort()).toEqual([
    [651, null],
    [654, 'QIM'],
  ]);
});

test('lines that are corrected after a review without any ready one are posted together', async () => {
  const talk = startTalk('Accountant');
  const sheet = trips(talk)
    .slice(0, 2)
    .map((route, at): Line => [route.start_date, route.truck_registration_number, 661 + at, 3000, 1000]);
  await talk.handsOver([dieselSheet(sheet)], '', 'expense');
  expect((await talk.says('post zote')).message).toContain('zinaweza kuchapishwa: 0 ');
  await talk.says('mstari 1 jumla 1,983,000');
  await talk.says('mstari 2 jumla 1,986,000');
  expect((await talk.says('post zote')).message).toContain('zinaweza kuchapishwa: 2 ');
  await talk.says('ndio');
  expect(fuelOf(talk, [661, 662])).toHaveLength(2);
});

test('nothing is posted while the books are not whole', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  if (!one) throw new Error('No trip.');
  const line = `${one.start_date} ${one.truck_registration_number}`;
  pdfs.set('fuel.pdf', `${line} AGO 631 L 3,000 1,893,000\n${line} Border clearance USD 632.00`);
  let page = 0;
  const fault = { kind: 'status', status: 500 } as const;
  talk.faults.add({ path: '/expenses', method: 'GET', fault, when: () => ++page > 1 });
  expect((await talk.handsOver(['fuel.pdf'], '', 'expense')).message).toContain('hatukuweza kuona expense zote');
  expect((await talk.says('post zote')).message).not.toContain('zinaweza kuchapishwa');
  await talk.says('ndio');
  expect(fuelOf(talk, [631])).toEqual([]);
  talk.faults.clear();
  // The import as an older version of the app has stored it.
  const { expenseImport } = talk.session();
  const stored = JSON.parse(JSON.stringify(expenseImport), (_, value) =>
    value?.dollars ? { ...value, dollars: undefined, file: { ...value.file, total: 632, isInDollars: true } } : value,
  );
  talk.hold({ ...talk.session(), expenseImport: stored });
  expect((await talk.says('post zote')).message).toContain('ni ya USD');
  await talk.says('ndio');
  expect(fuelOf(talk, [631])).toHaveLength(1);
  expect(talk.side.records.expenses.filter(({ total_amount }) => total_amount === 632)).toEqual([]);
});

test('kwacha and possible sums wait for their user, and what the file takes back is named', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  if (!one) throw new Error('No trip.');
  const [day, truck] = [one.start_date, one.truck_registration_number];
  const sheet = [
    ['Date', 'Receipt No', 'Truck', 'Litres', 'Price', 'Amount'],
    [day, 'R1', truck, 661, 3000, 1_983_000],
    [day, 'R2', truck, 661, 3000, 1_983_000],
    ['', '', truck, '', '', 3_966_000],
    [day, 'R3', truck, 662, 24, 'K 15,888.00'],
    [day, 'R4', truck, 663, 3000, 1_989_000],
    [day, 'R5', truck, -663, 3000, -1_989_000],
  ];
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(sheet), 'Sheet1');
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'Fuel.xlsx');
  const handed = await talk.handsOver([file], '', 'expense');
  expect(handed.message).toMatch(/kwenye faili zimefutwa: .*1,989,000/);
  const review = await talk.says('post zote');
  expect(review.message).toMatch(/zinaweza kuchapishwa: 2 · ⚠ tatizo: 2[\s\S]*"mstari 3 ni gharama"[\s\S]*ni ya ZMW/);
  expect((await talk.says('mstari 4 bei K 24')).message).toContain('zinaweza kuchapishwa: 2');
  expect((await talk.says('mstari 4 jumla 1986000')).message).toContain('zinaweza kuchapishwa: 3');
  expect((await talk.says('mstari 3 ni jumla')).message).toContain('Imerukwa, haitachapishwa: 3.');
  await talk.says('ndio');
  const booked = talk.side.records.expenses.filter(({ item_number }) => [661, 662, 663].includes(item_number));
  expect(booked.map(({ total_amount }) => total_amount).sort()).toEqual([1_983_000, 1_983_000, 1_986_000]);
});

test('lines in dollars are booked in dollars, at the last rate or the one that is said', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  const line = `${one?.start_date} ${one?.truck_registration_number}`;
  pdfs.set('agent.pdf', `Amounts in USD\n${line} Clearance 385.50\n${line} Parking 25.00`);
  await talk.handsOver(['agent.pdf'], '', 'expense');
  expect((await talk.says('post zote')).message).toMatch(
    /zisizokuwa: TZS 1,067,300[\s\S]*USD 410\.50\), kwa rate 2,600/,
  );
  expect((await talk.says('dola moja ni 2,700')).message).toContain('Jumla ya zisizokuwa: TZS 1,108,350');
  expect((await talk.says('parking ni 30 sio 25')).message).toContain('TZS 81,000 (USD 30)');
  await talk.says('ndio');
  const booked = talk.side.records.expenses.flatMap(({ total_amount_usd: dollars, total_amount: total }) =>
    dollars === 385.5 || dollars === 30 ? total : [],
  );
  expect(booked.sort()).toEqual([1_040_850, 81_000]);
});

test('a cost without a truck is that of its driver', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  pdfs.set('road.pdf', `Date Item Amount\n${one?.start_date} Posho ya dereva ${one?.driver_name} 77,000`);
  await talk.handsOver(['road.pdf'], '', 'expense');
  expect((await talk.says('post zote')).message).toContain(`${one?.truck_registration_number} · Driver allowance`);
});

test('other requests pass an open import by', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  if (!one) throw new Error('No trip.');
  await talk.handsOver([dieselSheet([[one.start_date, one.truck_registration_number, 641, 3000]])], '', 'expense');
  const waiting = talk.session().expenseImport;
  for (const { example } of ASSISTANT_QUICK_PROMPTS) {
    // Requests that record money replace the import, so we skip them.
    if (
      isConversationStart(
        createTurn(example, emptyAssistantSession(), { token: null, role: '', showAllModules: false }),
      )
    ) {
      continue;
    }
    await talk.says(example);
    expect([example, talk.session().expenseImport]).toEqual([example, waiting]);
  }
});

test('money that is taken out in between leaves the import open behind it', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  if (!one) throw new Error('No trip.');
  await talk.handsOver([dieselSheet([[one.start_date, one.truck_registration_number, 671, 3000]])], '', 'expense');
  await talk.says('post zote');
  await talk.says('toa benk Petty cash Tunduma');
  expect((await talk.says('50000')).message).toContain('Kiasi: TZS 50,000');
  expect((await talk.says('ndio')).message).toMatch(
    /^Cash withdraw imehifadhiwa[\s\S]*Bado hatujamaliza faili ya expense Diesel\.xlsx/,
  );
  expect(fuelOf(talk, [671])).toEqual([]);
  expect((await talk.says('post zote')).message).toContain('zinaweza kuchapishwa: 1 ');
  const other = await talk.handsOver(
    [dieselSheet([[one.start_date, 'T 1 A', 672, 3000]], 'Other.xlsx')],
    '',
    'expense',
  );
  expect(other.message).toContain('Draft ya kuagiza faili ya matumizi imeghairiwa');
  await talk.handsOver([dieselSheet([[one.start_date, one.truck_registration_number, 671, 3000]])], '', 'expense');
  await talk.says('post zote');
  await talk.says('ndio');
  expect(fuelOf(talk, [671])).toHaveLength(1);
});

test('orders of the store are known, the office is paid from petty cash, and kwacha get their rate', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  const [order, another] = talk.side.records.stockOrders;
  if (!one || !order || !another) throw new Error('Too few records.');
  const { start_date: day, truck_registration_number: truck } = one;
  const sheet = utils.aoa_to_sheet([
    ['Date', 'Truck', 'Description', 'Amount'],
    [day, '', order.order_number, order.total_order_price],
    [day, '', 'Stamps', 15_000],
    [day, truck, 'Parking ZMW', 'ZMW 200'],
    [day, another.order_number, 'Air hose', another.total_order_price],
  ]);
  const book = utils.book_new();
  utils.book_append_sheet(book, sheet, 'Sheet1');
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'Mixed.xlsx');
  await talk.handsOver([file], '', 'expense');
  const { message, suggestions = [] } = await talk.says('post zote');
  expect(message).toMatch(/tayari imepost \(mfumo\/DONE\): 2 [\s\S]*2\. .*Stamps · TZS 15,000 — haina lori/);
  await talk.says(suggestions.at(-1) ?? '');
  await talk.says('Petty cash Dar es Salaam');
  expect((await talk.says('ndio')).message).toContain('Bado hatujamaliza faili');
  expect((await talk.says('ZMW 1 ni shilingi 100')).message).toContain('Jumla ya zisizokuwa: TZS 20,000');
  await talk.says('ndio');
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { amount: 15_000, notes: 'Stamps' },
    { total_amount: 20_000 },
  ]);
});

test('the till that paid a line pays it in the books, and a cost of the month needs no trip', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  const { expenses, monthlyExpenses, trucks } = talk.side.records;
  const known = monthlyExpenses.find(({ expense_date }) => expense_date > '2026-10');
  const other = trucks.find(({ id }) => !monthlyExpenses.some(({ truck_id }) => truck_id === id));
  const rows = [
    'Date,Truck,Item,Amount,Paid from',
    `${one?.start_date},${one?.truck_registration_number},Parking,17000,Cash Tunduma`,
    `${known?.expense_date},${known?.truck_registration_number},${known?.expense_name},${known?.amount},`,
    `${known?.expense_date},${other?.registration_number},${known?.expense_name},91000,`,
    `${known?.expense_date},${other?.registration_number},GPS tracking,35000,`,
    `${one?.start_date},,Service fee,900,Cash Tunduma`,
  ];
  const file = new File([rows.join('\n')], 'costs.csv');
  await talk.handsOver([file], '', 'expense');
  expect((await talk.says('zote zimelipwa na petty cash Dar')).message).toContain(
    'Petty cash Dar es Salaam: TZS 143,900',
  );
  await talk.handsOver([file], '', 'expense');
  const { message } = await talk.says('ndio, zote');
  expect(message).toContain('Imelipwa kutoka Petty cash Tunduma: TZS 17,900');
  // Lines are booked as debt until the user names the account that has paid.
  const [, owed, example = ''] = /deni, .*: TZS ([\d,]+) .* sema mf\. "(.+)"/.exec(message) ?? [];
  expect(owed).toBe('126,000');
  expect((await talk.says(example)).message).toContain('Imelipwa kutoka Petty cash Dar es Salaam: TZS 91,000');
  const count = monthlyExpenses.length;
  await talk.says('post zote');
  expect(expenses.find(({ total_amount }) => total_amount === 17_000)?.paid_amount).toBe(17_000);
  expect(talk.side.bookings.filter(({ path }) => path === '/cash-withdraw')).toMatchObject([{ body: { amount: 900 } }]);
  expect((await talk.handsOver([file], '', 'expense')).message).toContain('✓ posted OK: 5');
  expect(monthlyExpenses.slice(0, monthlyExpenses.length - count)).toMatchObject([
    { truck_id: other?.id, expense_name: 'GPS tracking' },
    { truck_id: other?.id, expense_name: known?.expense_name },
  ]);
});

test.each([
  [' - NOVEMBA', ''],
  ['', 'bima za mwezi uliopita'],
  ['', 'bima za mwezi uliopita, nimelipa jana'],
  ['', 'nimelipa tarehe 20 desemba bima za novemba'],
])('a list without dates, called "Bima%s" and sent with "%s", is about November', async (ofMonth, words) => {
  const talk = startTalk('Accountant');
  const { monthlyExpenses } = talk.side.records;
  const november = monthlyExpenses.filter(({ month }) => month === 11);
  monthlyExpenses.splice(0, monthlyExpenses.length, ...november);
  const { expense_name, truck_registration_number, amount } = november[0] ?? {};
  const rows = [`${expense_name}${ofMonth}`, 'TRUCK,AMOUNT', `${truck_registration_number},${amount}`];
  const { message } = await talk.handsOver([new File([rows.join('\n')], 'costs.csv')], words, 'expense');
  expect(message).toContain('✓ posted OK: 1');
});

test('a monthly cost moves to the corrected truck and month', async () => {
  const talk = startTalk('Accountant');
  const [one, other] = talk.side.records.trucks;
  const rows = ['DATE,TRUCK,ITEM,AMOUNT', `2026-12-20,${one?.registration_number},GPS tracking,33000`];
  await talk.handsOver([new File([rows.join('\n')], 'costs.csv')], '', 'expense');
  await talk.says(`mstari 1 lori ${other?.registration_number}`);
  await talk.says('mstari 1 tarehe 20 mwezi uliopita');
  await talk.says('ndio');
  expect(talk.side.bookings).toMatchObject([{ body: { truck_id: other?.id, month: 11, expense_date: '2026-11-20' } }]);
});

test('what a photographed receipt leaves open is answered in plain words', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = trips(talk);
  const paper = `MJI WA MBEYA\nUSHURU WA MAEGESHO\nNA. 3318846\n${one?.start_date}\nGARI: ${one?.truck_registration_number}`;
  pictures.set('parking.jpg', `${paper}\nKIASI: 12S 10,0060`);
  const { message } = await talk.handsOver(['parking.jpg'], '', 'expense');
  expect(message).toMatch(/^Ukaguzi wa pamoja[\s\S]*kiasi kisichosomeka vizuri: sema "mstari 1 kiasi …"$/);
  expect((await talk.says('ni elfu kumi')).message).toContain('Parking · TZS 10,000');
  expect((await talk.says('hii ililipwa na petty cash dar')).message).toMatch(
    /^Mstari 1\. Imelipwa kutoka Petty cash Dar es Salaam\.\n/,
  );
  expect((await talk.says(`hapana, ni ya ${two?.truck_registration_number}`)).message).toMatch(
    new RegExp(`^Mstari 1\\. .*\n[\\s\\S]* ${two?.truck_registration_number} `),
  );
});

test('a receipt whose day cannot be read says that it is booked as of today, until its user names the day', async () => {
  const talk = startTalk('Accountant');
  const now = businessDay();
  const isOpen = ({ start_date, end_date, status }: Route) =>
    start_date < now && (end_date ?? now) >= now && status !== 'closed';
  const plate = talk.side.records.routes.find(isOpen)?.truck_registration_number;
  pictures.set('dayless.jpg', `Receipt No 4471\n19/16/26\nGARI: ${plate}\nMAEGESHO\nJUMLA TZS 10,000`);
  const { message } = await talk.handsOver(['dayless.jpg'], '', 'expense');
  expect(message).toContain('Tarehe haikusomeka, nimeweka ya leo: mstari 1.');
  expect((await talk.says(`mstari 1 tarehe ${now}`)).message).not.toContain('haikusomeka');
});

test.each([
  ['Rusumo border, October 2026', undefined],
  ['Rusumo services, October 2026', 'Rusumo Border Services'],
])('"%s" above costs names %s', (head, supplierLabel) => {
  const suppliers = [{ id: '1', supplier_name: 'Rusumo Border Services' }];
  expect(findSupplierInDocumentText(suppliers, head).supplierLabel).toBe(supplierLabel);
});

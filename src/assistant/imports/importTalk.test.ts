import { utils, write } from '@e965/xlsx';
import { supplierAbove, supplierOnPaper } from '@/assistant/imports/suppliers/namedSuppliers';
import { startsConversation } from '@/assistant/turn/what-waits/openQuestion';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import type { Expense } from '../../../review-service/records/expenses';
import type { Route } from '../../../review-service/records/routes';
import { pdfs } from '../../../test/platform/pdfText';
import { pictures } from '../../../test/platform/textRecognition';
import { startTalk, type Talk } from '../../../test/talk';
import { ASSISTANT_QUICK_PROMPTS } from '../help/quickPrompts';
import { emptyAssistantSession } from '../turn/session';
import { createTurn } from '../turn/turn';

beforeAll(() => jest.useFakeTimers());

type Line = readonly [day: string, truck: string, litres: number, rate: number, amount?: number, supplier?: string];

function dieselSheet(lines: readonly Line[], name = 'Diesel.xlsx'): File {
  const book = utils.book_new();
  const head = ['DATE', 'TRUCK', 'LITRE', 'RATE', 'AMOUNT', 'SUPPLIER', 'PAID FROM'];
  const rows = lines.map(([day, truck, litres, rate, amount, supplier]) => {
    return [day, truck, litres, rate, amount, supplier, supplier ? '' : 'Fuel float'];
  });
  utils.book_append_sheet(book, utils.aoa_to_sheet([head, ...rows]), 'Sheet1');
  // What offices keep for their own eyes.
  const sums = lines.map(([, truck, litres, rate]) => [truck, litres, litres * rate]);
  utils.book_append_sheet(book, utils.aoa_to_sheet([['TRUCK', 'LITRES', 'AMOUNT'], ...sums]), 'SUMMARY');
  return new File([write(book, { type: 'array', bookType: 'xlsx' })], name);
}

/** Trips whose truck had no other that day, each of another truck. */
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
  const [one, two, three, four] = trips(talk);
  if (!one || !two || !three || !four) throw new Error('Too few trips.');
  const line = (route: Route, litres: number): Line => [
    route.start_date,
    route.truck_registration_number,
    litres,
    3000,
  ];
  const lines = [line(one, 611), line(two, 612), line(three, 613), line(three, 613)];
  const handed = await talk.handsOver([dieselSheet(lines)], '', 'expense');
  expect(handed.message).toContain('Rows: 4 — ✓ posted OK: 0, ✗ not posted: 4');
  expect(handed.message).toContain('zinarudia au kujumlisha mistari hii: "SUMMARY"');
  const review = await talk.says('diesel expense');
  expect(review.message).toContain('→ zinaweza kuchapishwa: 3 · ⚠ tatizo: 0');
  expect(review.message).toContain('ni sawa na mstari mwingine wa faili: 4 (= 3)');

  talk.restart();
  talk.faults.add({ path: `/expenses/${one.id}`, fault: { kind: 'lost reply' }, times: 1 });
  talk.faults.add({ path: `/expenses/${two.id}`, fault: { kind: 'status', status: 422 }, times: 1 });
  const first = await talk.says('ndio');
  expect(first.message).toMatch(
    /imefanikiwa 1 mpya \/ 3[\s\S]*Imeshindikana 1:\n2\.[\s\S]*Haijulikani kama zimerekodiwa 1:\n1\./,
  );
  expect((await talk.says('ndio')).message).toMatch(/imefanikiwa 1 mpya[\s\S]*mstari 4 ni gharama nyingine/);
  expect(fuelOf(talk, [611, 612, 613])).toHaveLength(3);

  // Beside it a second fill of that day: as many litres, at another price.
  const second: Line = [one.start_date, one.truck_registration_number, 611, 3100];
  const sheet = dieselSheet([second, ...lines, line(four, 614)], 'Diesel again.xlsx');
  expect((await talk.handsOver([sheet], '', 'expense')).message).toContain('✓ posted OK: 3, ✗ not posted: 3');
  await talk.says('post zote');
  expect((await talk.says('ndio')).message).toContain('imefanikiwa 2 mpya / 2');
  expect(fuelOf(talk, [611, 612, 613, 614])).toHaveLength(5);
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
  // Two trips that no date tells apart.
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

  // Another question meanwhile closes nothing; a yes after its answer only brings the review back.
  await talk.says('Kuna invoice ngapi hazijalipwa?');
  expect((await talk.says('ndio')).message).toContain('zinaweza kuchapishwa: 1 ');
  expect((await talk.says('ndio')).message).toMatch(/imefanikiwa 1 mpya \/ 1[\s\S]*Bado mistari 1 inahitaji mkono/);
  expect((await talk.says('mstari mmoja')).suggestions).toEqual(['1', '2', 'ruka']);
  await talk.says('2');
  talk.restart();
  await talk.says('ndio');
  await talk.says('post');
  talk.faults.add({ path: '/expenses/second', fault: { kind: 'lost reply' }, times: 1 });
  expect((await talk.says('ndio')).message).toContain('Haijulikani');
  expect((await talk.says('ndio')).message).toMatch(/jaribio la awali lilifika\.\nUkaguzi umekamilika — posted: 2, /);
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
    .slice(0, 5)
    .map((route, at): Line => {
      const supplier = ['Star Weighbridge', 'QIM', 'QIM', 'QIM', ''][at];
      return [route.start_date, route.truck_registration_number, 651 + at, 3000, undefined, supplier];
    });
  await talk.handsOver([dieselSheet(sheet)], '', 'expense');
  await talk.says('post zote');
  // "Post zote" beside a correction is no yes to what was summed up before it.
  expect((await talk.says('mstari 2 ruka, post zoote')).message).toContain('zinaweza kuchapishwa: 4 ');
  expect((await talk.says('post zote, ya Kigoma kesho')).message).toContain('Sijachapisha chochote');
  await talk.says('post zote');
  expect((await talk.says('ndio, isipokuwa mstari 3')).message).toContain('haitachapishwa: 2, 3.');
  expect((await talk.says('mstari 4 bei ya lita 2600')).message).toContain('Qty 654 × TZS 2,600 = TZS 1,700,400');
  // What changes nothing takes no yes away.
  expect((await talk.says('hawa jamaa wanapandisha kila siku')).message).toMatch(/haibadilishi mistari[\s\S]*ndio/);
  expect((await talk.says('ndio')).message).toContain('posted: 3, skipped: 2.');
  const booked = fuelOf(talk, [651, 652, 653, 654, 655, 2600]).map((row) => [row.item_number, row.supplier_name]);
  expect(booked.sort()).toEqual([
    [651, null],
    [654, 'QIM'],
    [655, null],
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
  // What was said of a line, and nobody has understood, keeps it back until that is cleared up; the other was shown as it is.
  expect((await talk.says('mstari 2 dereva anabisha hizo 662')).message).toContain('Mstari 2 haujabadilika');
  expect((await talk.says('post zote')).message).toMatch(/imefanikiwa 1 [\s\S]*1 inahitaji jibu lako/);
  expect((await talk.says('mstari 2 ni sawa')).message).toContain('zinaweza kuchapishwa: 1 ');
  await talk.says('ndio');
  expect(fuelOf(talk, [661, 662])).toHaveLength(2);
});

test('a line of which something was said that nobody has understood is not booked with the others', async () => {
  const talk = startTalk('Accountant');
  const sheet = trips(talk).slice(0, 2);
  const lines = sheet.map((route, at): Line => [route.start_date, route.truck_registration_number, 651 + at, 3000]);
  await talk.handsOver([dieselSheet(lines)], '', 'expense');
  await talk.says(`${sheet[0]?.truck_registration_number} ile lita 651 dereva alishalipa mwenyewe`);
  await talk.says('salio la petty cash?');
  expect((await talk.says('post zote')).message).toMatch(/zinaweza kuchapishwa: 1 [\s\S]*sikuelewa ".*alishalipa/);
  await talk.says('ndio');
  expect(fuelOf(talk, [651, 652])).toHaveLength(1);
});

test('what nobody has understood of two lines still keeps back the one when the other is corrected', async () => {
  const talk = startTalk('Accountant');
  const rows = trips(talk)
    .slice(0, 3)
    .map((route, at) => [route.start_date, route.truck_registration_number, at === 0 ? 'Parking' : 'Posho', 7000 + at]);
  await talk.handsOver(
    [new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'petty cash Dar.csv')],
    '',
    'expense',
  );
  expect((await talk.says('posho zilikuwa pungufu kwa 500')).message).toContain('mistari 2, 3 inasubiri');
  expect((await talk.says('mstari 2 jumla 6,501')).message).toMatch(/zinaweza kuchapishwa: 2 [\s\S]* 3\. .*sikuelewa/);
});

test.each([
  ['walisema ni pungufu ya 31,500', /na sikuelewa/],
  ['lipa hizi kutoka petty cash Dar, lakini 31,500 itoke petty cash Tunduma', /na sikuelewa/],
  ['gari lao ni T 105 DYL', /^Ni mstari upi/],
])(
  'what is told beside a file is said of it, and holds its lines back until it is cleared up: "%s"',
  async (told, asked) => {
    const talk = startTalk('Accountant');
    const lines = trips(talk)
      .slice(0, 2)
      .map((route, at): Line => [route.start_date, route.truck_registration_number, 655 + at, 3000]);
    await talk.handsOver([dieselSheet(lines)], '', 'expense');
    for (const said of [told, 'post zote']) expect((await talk.says(said)).message).toMatch(asked);
    await talk.says('ndio');
    expect(fuelOf(talk, [655, 656])).toEqual([]);
  },
);

test('who has paid all lines clears up no figure that nobody has understood', async () => {
  const talk = startTalk('Accountant');
  const lines = trips(talk)
    .slice(0, 2)
    .map((route, at): Line => [route.start_date, route.truck_registration_number, 655 + at, 3000]);
  await talk.handsOver([dieselSheet(lines)], '', 'expense');
  for (const said of ['walisema ni pungufu ya 31,500', 'zote zimetoka petty cash Tunduma']) await talk.says(said);
  expect((await talk.says('post zote')).message).toMatch(/na sikuelewa/);
  expect(fuelOf(talk, [655, 656])).toEqual([]);
});

test('a total that is a little off its litres at their price waits, until somebody says which is right', async () => {
  const talk = startTalk('Accountant');
  const lines = [1_956_000, 1_968_000].map((total, at): Line => {
    const route = trips(talk)[at];
    return [route?.start_date ?? '', route?.truck_registration_number ?? '', 655 + at, 3000, total];
  });
  await talk.handsOver([dieselSheet(lines)], '', 'expense');
  const { message } = await talk.says('post zote');
  expect(message).toMatch(/kuchapishwa: 1 [\s\S]* ni TZS 1,965,000, imeandikwa TZS 1,956,000/);
  for (const said of ['sahihi ni lita x bei', 'ndio']) await talk.says(said);
  expect(fuelOf(talk, [655]).map((row) => row.total_amount)).toEqual([1_965_000]);
});

test('what is said of a line beside its list is heard as if it came after it', async () => {
  const talk = startTalk('Accountant');
  const lines = trips(talk)
    .slice(0, 2)
    .map((route, at): Line => [route.start_date, route.truck_registration_number, 657 + at, 3000]);
  await talk.handsOver([dieselSheet(lines)], 'Mafuta ya wiki hii. Ile ya lita 657 usiweke, hatukupewa', 'expense');
  for (const said of ['post zote', 'ndio']) await talk.says(said);
  expect([fuelOf(talk, [657]).length, fuelOf(talk, [658]).length]).toEqual([0, 1]);
});

test('an order below the summary books it where what is said beside it is so already, and tells else what it has changed', async () => {
  const talk = startTalk('Accountant');
  const lines = trips(talk)
    .slice(0, 2)
    .map((route, at): Line => [route.start_date, route.truck_registration_number, 655 + at, 3000]);
  await talk.handsOver([dieselSheet(lines)], '', 'expense');
  await talk.says('post zote');
  const { message } = await talk.says('zipost zote, petty cash Dar');
  expect(message).toMatch(/^Kimebadilika: malipo Petty cash Dar es Salaam \(mistari 2\)\./);
  // It has just been paid.
  await talk.says('post zote, tutalipa kesho');
  expect(fuelOf(talk, [655, 656])).toEqual([]);
  await talk.says('weka zote, tutalipa kesho, nitawapigia');
  expect(fuelOf(talk, [655, 656])).toHaveLength(2);
});

test('nothing is posted while the books are not whole', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  if (!one) throw new Error('No trip.');
  const line = `${one.start_date} ${one.truck_registration_number}`;
  pdfs.set(
    'fuel.pdf',
    `MKUKI ENERGIES CHALINZE\n${line} AGO 631 L 3,000 1,893,000\n${line} Border clearance USD 632.00`,
  );
  let page = 0;
  const fault = { kind: 'status', status: 500 } as const;
  talk.faults.add({ path: '/expenses', method: 'GET', fault, when: () => ++page > 1 });
  expect((await talk.handsOver(['fuel.pdf'], '', 'expense')).message).toContain('hayakusomeka yote');
  expect((await talk.says('post zote')).message).not.toContain('zinaweza kuchapishwa');
  await talk.says('ndio');
  expect(fuelOf(talk, [631])).toEqual([]);
  talk.faults.clear();
  // As an older app has left it on the device.
  const { expenseImport } = talk.session();
  const stored = JSON.parse(JSON.stringify(expenseImport), (_, value) =>
    value?.dollars ? { ...value, dollars: undefined, file: { ...value.file, total: 632, isInDollars: true } } : value,
  );
  talk.hold({ ...talk.session(), expenseImport: stored });
  expect((await talk.says('post zote')).message).toContain('iko kwa USD');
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
    [day, 'R6', truck, 670, 3000, 2_010_000],
    [day, 'CN 6', truck, -6, 3000, -18_000],
  ];
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(sheet), 'Sheet1');
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'Fuel float.xlsx');
  const handed = await talk.handsOver([file], '', 'expense');
  expect(handed.message).toMatch(/Zimefutwa na faili yenyewe, haziingizwi: .*1,989,000/);
  const review = await talk.says('post zote');
  expect(review.message).toMatch(/zinaweza kuchapishwa: 3 · ⚠ tatizo: 2[\s\S]*"mstari 3 ni gharama"[\s\S]*iko kwa ZMW/);
  expect((await talk.says('mstari 4 bei K 24')).message).toContain('(ZMW 15,888). Sema "ZMW 1 ni shilingi …"');
  expect((await talk.says('mstari 4 jumla 1986000')).message).toContain('zinaweza kuchapishwa: 4');
  expect((await talk.says('mstari 3 ni jumla')).message).toContain('Imerukwa, haitachapishwa: 3.');
  await talk.says('ndio');
  const booked = talk.side.records.expenses.filter(({ item_number }) => [661, 662, 663, 664].includes(item_number));
  // Of the last one, its credit note has left 664 litres.
  const totals = booked.map(({ total_amount }) => total_amount).sort();
  expect(totals).toEqual([1_983_000, 1_983_000, 1_986_000, 1_992_000]);
});

test('lines in dollars are booked in dollars, at the last rate or the one that is said', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  const line = `${one?.start_date} ${one?.truck_registration_number}`;
  pdfs.set('agent.pdf', `KASUMBALESA TRANSIT DESK\nAmounts in USD\n${line} Clearance 385.50\n${line} Parking 25.00`);
  await talk.handsOver(['agent.pdf'], '', 'expense');
  expect((await talk.says('post zote')).message).toMatch(
    /zisizokuwa: TZS 1,067,300[\s\S]*USD 410\.50\), kwa rate 2,600/,
  );
  expect((await talk.says('za dola weka kwa rate ya 2,650')).message).toContain('Jumla ya zisizokuwa: TZS 1,087,825');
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
  pdfs.set(
    'road.pdf',
    `Petty cash Dar\nDate Item Amount\n${one?.start_date} Posho ya dereva ${one?.driver_name} 77,000`,
  );
  await talk.handsOver(['road.pdf'], '', 'expense');
  expect((await talk.says('post zote')).message).toContain(`${one?.truck_registration_number} · Driver allowance`);
});

test("below another truck's lines, a driver's allowance is that of his own truck, and no sum of them", async () => {
  const talk = startTalk('Accountant');
  const [one, other] = trips(talk);
  const [day, plate] = [one?.start_date, other?.truck_registration_number];
  const above = ['Escort,90000', 'Parking,30000', 'Toll,47000'].map((cost) => `${day},${plate},${cost}`);
  const list = ['Date,Truck,Item,Amount', ...above, `,,Posho ya ${one?.driver_name},77000`].join('\n');
  await talk.handsOver([new File([list], 'petty cash Dar.csv')], '', 'expense');
  const { message } = await talk.says('post zote');
  expect(message).toMatch(
    new RegExp(`4\\. .*${one?.truck_registration_number} · Driver allowance · TZS 77,000 · Route`),
  );
});

test('other requests pass an open import by', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  if (!one) throw new Error('No trip.');
  await talk.handsOver([dieselSheet([[one.start_date, one.truck_registration_number, 641, 3000]])], '', 'expense');
  const waiting = talk.session().expenseImport;
  for (const { example } of ASSISTANT_QUICK_PROMPTS) {
    // What records money itself takes its place.
    if (
      startsConversation(createTurn(example, emptyAssistantSession(), { token: null, role: '', showAllModules: false }))
    ) {
      continue;
    }
    await talk.says(example);
    expect([example, talk.session().expenseImport]).toEqual([example, waiting]);
  }
  const { message } = await talk.says('sasa nionyeshe salio la petty cash Tunduma');
  expect(message).toMatch(/^Salio la benki — Petty cash Tunduma/);
});

test('a question below the summary books nothing, and one whether all is right shows it again', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  if (!one) throw new Error('No trip.');
  await talk.handsOver([dieselSheet([[one.start_date, one.truck_registration_number, 641, 3000]])], '', 'expense');
  const { message: summary } = await talk.says('post zote');
  const { message: again } = await talk.says('zingine zote ni sawa?');
  expect(again).toBe(summary);
  await talk.says('hizo zote ziwekwe?');
  expect(fuelOf(talk, [641])).toEqual([]);
});

test('money that is taken out in between leaves the import open behind it', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  if (!one) throw new Error('No trip.');
  const sheet = dieselSheet([[one.start_date, one.truck_registration_number, 671, 3000]]);
  // "s cash" begins no "Petty cash Dar es Salaam".
  await talk.handsOver([sheet], "Agnes's cash from the trip", 'expense');
  expect((await talk.says('post zote')).message).not.toContain('Petty cash Dar');
  await talk.says('toa benk Petty cash Tunduma');
  expect((await talk.says('50000')).message).toContain('Kiasi: TZS 50,000');
  expect((await talk.says('ndio')).message).toMatch(/^Cash withdraw imehifadhiwa[\s\S]*Diesel\.xlsx bado iko wazi/);
  const order = 'sawa.. leo pia Upendo Sanga kachukua cash 120,000 petty cash Tunduma, weka withdrawal';
  expect((await talk.says(order)).message).toContain('Kiasi: TZS 120,000');
  expect((await talk.says('ndio')).message).toMatch(/^Cash withdraw imehifadhiwa! TZS 120,000/);
  // Of two accounts, one has paid the file's lines.
  const both =
    'All paid from petty cash Tunduma. And I just withdrew 60,000 from petty cash Dar for cleaning, book that first';
  const [ofFile, ofOrder] = (await talk.says(both)).message.split('\n\n');
  expect(ofFile).toContain('Petty cash Tunduma');
  expect(ofOrder).toMatch(/Petty cash Dar es Salaam[\s\S]*TZS 60,000/);
  await talk.says('ghairi');
  expect((await talk.says('post Diesel ones')).message).toContain('Imelipwa kutoka Petty cash Tunduma');
  // What a till has paid for a truck is summed up as a cost, and the file lies behind that, too.
  const cost = 'toa 40,000 petty cash Tunduma ya parking T 948 DHV';
  expect((await talk.says(cost)).message).toContain('Imelipwa kutoka Petty cash Tunduma: TZS 40,000');
  expect((await talk.says('ghairi')).message).toContain('Diesel.xlsx bado iko wazi');
  // The town where it was is no supplier who is called so.
  const there = await talk.says('parking 15000 T 948 DHV makambako cash ya tunduma');
  expect(there.message).toContain('Imelipwa kutoka Petty cash Tunduma: TZS 15,000');
  await talk.says('ghairi');
  const besides =
    'halafu dereva wa T 948 DHV kaomba 50,000 ya chakula, nimempa kutoka petty cash Tunduma, iandike kwanza';
  expect((await talk.says(besides)).message).toMatch(/^Ukaguzi wa pamoja — Chakula T 948 DHV\nMistari: 1 /);
  await talk.says('ghairi');
  await talk.says(cost);
  expect((await talk.says('ndio')).message).toMatch(/imefanikiwa 1 mpya[\s\S]*Diesel\.xlsx bado iko wazi/);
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
    ['Date', 'Truck', 'Description', 'Amount', 'Your ref'],
    [day, '', 'Inv 3391', order.total_order_price, order.order_number],
    [day, '', 'Stamps', 15_000],
    [day, truck, 'Parking ZMW', 'ZMW 200'],
    [day, another.order_number, 'Air hose', another.total_order_price],
  ]);
  const book = utils.book_new();
  utils.book_append_sheet(book, sheet, 'Sheet1');
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'Mixed.xlsx');
  await talk.handsOver([file], '', 'expense');
  // None of the file's lines is meant, and "0122" is its order, not an invoice of that number.
  expect((await talk.says(`leo tulipe ${order.order_number}, kutoka operations`)).message).toContain('Order Payments');
  expect((await talk.says(`na ${order.order_number.slice(-4)}?`)).message).toContain(`Order — ${order.order_number}`);
  const { message, suggestions = [] } = await talk.says('post zote');
  expect(message).toMatch(/tayari imepost \(mfumo\/DONE\): 2 [\s\S]*2\. .*Stamps · TZS 15,000 — haina lori/);
  await talk.says(suggestions.at(-1) ?? '');
  await talk.says('Petty cash Dar es Salaam');
  expect((await talk.says('ndio')).message).toContain('bado iko wazi');
  expect((await talk.says('ZMW 1 ni shilingi 100, petty cash Dar')).message).toContain(
    'Jumla ya zisizokuwa: TZS 20,000',
  );
  await talk.says('ndio');
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { amount: 15_000, notes: 'Stamps' },
    { total_amount: 20_000 },
  ]);
});

test('below a list, a part paid of its line is no withdrawal, money that somebody else gets is one, and two questions get two answers', async () => {
  const talk = startTalk('Accountant');
  const [{ start_date: day, truck_registration_number: truck } = { start_date: '', truck_registration_number: '' }] =
    trips(talk);
  const rows = ['Date,Truck,Item,Amount', `${day},${truck},Wheel bearing,320000`, `${day},${truck},Parking,17000`];
  await talk.handsOver([new File([rows.join('\n')], 'garage.csv')], '', 'expense');
  const asked = await talk.says('hiyo 320,000 ni ya nini, na Kasumbalesa Transit Desk tuna hela ngapi kwao?');
  expect(asked.message).toMatch(/Wheel bearing[\s\S]*Salio la Kasumbalesa Transit Desk/);
  const told = await talk.says('wheel bearing tumelipa 200,000 tu, petty cash Dar');
  expect(told.message).not.toContain('cash withdraw');
  const { message } = await talk.says('CEO wants 300,000 from petty cash Dar for a visitor, record it');
  expect(message).toMatch(/Kiasi: TZS 300,000[\s\S]*CEO, visitor/);
});

test('what the office has bought leaves the till with the costs of trucks, and nobody guesses whose a repair is', async () => {
  const talk = startTalk('Accountant');
  const [{ start_date: day, truck_registration_number: truck } = { start_date: '', truck_registration_number: '' }] =
    trips(talk);
  const rows = [
    `${day},${truck},Parking,17000`,
    ',,Toll,9000',
    ',,Photocopy,5000',
    `${day},,Chai na sukari,18000`,
    `${day},,Fundi,70000`,
  ];
  // Above a list, letters are no end of a torn plate.
  const heads = [`TILL ${truck.slice(-3)}`, 'Date,Truck,Item,Amount'];
  await talk.handsOver([new File([[...heads, ...rows].join('\n')], 'till.csv')], '', 'expense');
  await talk.says('petty cash Dar es Salaam');
  expect((await talk.says('post zote')).message).toMatch(/imefanikiwa 4 mpya [\s\S]*Bado mistari 1 /);
  for (const said of ['ni kazi ya yard, haina gari', 'ndio']) await talk.says(said);
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { total_amount: 17_000 },
    { total_amount: 9000 },
    { amount: 5000, notes: 'Photocopy' },
    { amount: 18_000, notes: 'Chai na sukari' },
    { amount: 70_000, notes: 'Fundi' },
  ]);
});

test('what a card was charged leaves its account in dollars as it is', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  const [known] = talk.side.records.bankAccounts;
  if (!known) throw new Error('There are no accounts.');
  talk.side.records.bankAccounts.push({ ...known, id: 'card', account_name: 'Travel card', currency: 'USD' });
  const rows = [
    `${one?.start_date},${one?.truck_registration_number},Parking,40`,
    `${one?.start_date},,Foreign txn fee,4.4`,
  ];
  await talk.handsOver([new File([['Date,Truck,Item,USD', ...rows].join('\n')], 'card.csv')], '', 'expense');
  await talk.says('zote travel card');
  await talk.says('ndio');
  const booked = talk.side.bookings.map(({ body }) => body);
  expect(booked).toMatchObject([{ total_amount: 40 }, { account_id: 'card', amount: 4.4 }]);
});

test('a line that was left out is booked alone, once the others are, and only where nothing else is ordered', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = trips(talk).map((trip) => `${trip.start_date},${trip.truck_registration_number}`);
  const rows = ['Date,Truck,Driver,Item,Amount', `${one},Asha,Allowance,170000`, `${two},Omary,Allowance,190000`];
  await talk.handsOver([new File([rows.join('\n')], 'posho.csv')], '', 'expense');
  for (const said of ['petty cash Dar es Salaam', 'mstari 2 ruka', 'ndio']) await talk.says(said);
  expect((await talk.says('weka parking ya Omary')).message).not.toContain('190,000');
  expect((await talk.says('Omary amekuja kuchukua zake 190, ziweke pia')).message).toContain('kuchapishwa: 1 ');
  await talk.says('ndio');
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { total_amount: 170_000 },
    { total_amount: 190_000 },
  ]);
});

test('what was taken to pay the costs of a list is told above the yes, and booked with them once that is said', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = trips(talk).map((trip) => `${trip.start_date},${trip.truck_registration_number},Parking`);
  const rows = ['Date,Truck,Item,Amount,Fee', `${one},17000,350`, `${two},19000,400`];
  await talk.handsOver([new File([rows.join('\n')], 'wallet.csv')], '', 'expense');
  expect((await talk.says('petty cash Dar es Salaam')).message).toContain('Makato ya TZS 750 hayamo');
  for (const said of ['post zote ada pia', 'ndio']) await talk.says(said);
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { total_amount: 17_000 },
    { total_amount: 19_000 },
    { amount: 350 },
    { amount: 400 },
  ]);
});

test.each(['Juma ametuma za Zambia, ni kwacha', 'all of these are in kwacha'])(
  '"%s": a list that names no money is in that of its user',
  async (said) => {
    const talk = startTalk('Accountant');
    const [one, two] = trips(talk).map((trip) => `${trip.start_date},${trip.truck_registration_number},Parking`);
    const rows = ['Date,Truck,Item,Amount', `${one},7000`, `${two},9000`];
    await talk.handsOver([new File([rows.join('\n')], 'petty cash Dar.csv')], '', 'expense');
    expect((await talk.says(said)).message).toContain('Mistari 2 iko kwa ZMW (ZMW 16,000)');
    expect((await talk.says('kwacha 1 ni 100')).message).toContain('Jumla ya zisizokuwa: TZS 1,600,000');
  },
);

test('a receipt whose form leaves its currency open is booked once its user has told that', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const paper = `BORDER PARKING\nRECEIPT No. 0939\nDate: ${trip?.start_date}\nTruck ${trip?.truck_registration_number}`;
  pictures.set('border.jpg', `${paper}\nParking\nTOTAL 45,000\nTZS / RWF / USD\nPaid in cash`);
  const handOver = () => talk.handsOver(['border.jpg'], 'petty cash Tunduma', 'expense');
  expect((await handOver()).message).toContain('hakuna iliyochaguliwa');
  expect((await talk.says('mstari 1 ni gharama')).message).toContain('hakuna iliyochaguliwa');
  expect((await talk.says('ni faranga za Rwanda')).message).toContain('RWF 45,000');
  await talk.says('ghairi');
  await handOver();
  for (const said of ['ni TZS', 'ndio']) await talk.says(said);
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([{ total_amount: 45_000 }]);
});

test('the truck of one line is that of no other, and what is said to be of the office pays no trip', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const day = trip?.start_date ?? '';
  const rows = [
    'karatasi A4 rim 4,56000',
    `parking ${trip?.truck_registration_number},10000`,
    'boda kwenda benki,8000',
  ];
  const file = new File([['Date,Item,Amount', ...rows.map((row) => `${day},${row}`)].join('\n')], 'week.csv');
  await talk.handsOver([file], 'petty cash Dar ya ofisi', 'expense');
  for (const said of ['post zote', 'ndio']) await talk.says(said);
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { amount: 56_000 },
    { total_amount: 10_000 },
    { amount: 8000 },
  ]);
});

test("a supplier's statement knows the orders that it names, and the books' costs that it leaves out are told", async () => {
  const talk = startTalk('Accountant');
  const { expenses, stockOrders } = talk.side.records;
  const cost = expenses.find(({ supplier_id }) => stockOrders.some((order) => order.supplier_id === supplier_id));
  const order = stockOrders.find(({ supplier_id }) => supplier_id === cost?.supplier_id);
  if (!order || !cost?.supplier_name) throw new Error('Too few records.');
  pdfs.set('account.pdf', `${cost.expense_date} Inv 7730 Your order ${order.order_number} 3,500,000.00`);
  const { message } = await talk.handsOver(['account.pdf'], cost.supplier_name, 'supplier_statement');
  expect(message).toContain('✓ posted OK: 1, ✗ not posted: 0');
  expect(message).toContain(`  • ${cost.expense_date} · ${cost.truck_registration_number} · `);
  // Beside a truck, too, what comes to just as much is that order.
  const ofTruck = `${cost.expense_date} Inv 7731 T 103 DQC Your order ${order.order_number}`;
  pdfs.set('truck.pdf', `${ofTruck} ${order.total_order_price.toLocaleString('en')}.00`);
  const beside = await talk.handsOver(['truck.pdf'], cost.supplier_name, 'supplier_statement');
  expect(beside.message).toContain('✓ posted OK: 1, ✗ not posted: 0');
});

test("whoever pays all of a supplier's list pays what the books have as owed of it, on the day that he says", async () => {
  const talk = startTalk('Accountant');
  const payment_date = addCalendarDays(businessDay(), -1);
  const open = talk.side.records.expenses.filter(
    ({ expense_type_name: type, expense_date, total_amount, unpaid_amount }) =>
      type === 'Diesel' && unpaid_amount === total_amount && expense_date <= payment_date,
  );
  const owed = open.filter(({ supplier_id }) => supplier_id === open[0]?.supplier_id).slice(0, 2);
  const lines = owed.map(
    (cost) => `${cost.expense_date},${cost.truck_registration_number},Diesel,${cost.total_amount}`,
  );
  const file = new File([['Date,Truck,Item,Amount', ...lines].join('\n')], 'SOA.csv');
  await talk.handsOver([file], owed[0]?.supplier_name ?? '', 'supplier_statement');
  await talk.says('zote tulizilipa jana kutoka HARBO LOGISTICS operations');
  await talk.says('ndio');
  const paid = talk.side.bookings.filter(({ path }) => path.startsWith('/expense-payments/'));
  expect(paid.map(({ body }) => body)).toMatchObject(owed.map(() => ({ payment_date })));
});

test("a supplier's list of orders has what is still owed on them, and others that are owed are told", async () => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.stockOrders.filter(({ unpaid_amount }) => unpaid_amount > 0);
  const own = owed.filter(({ supplier_id }) => supplier_id === owed[0]?.supplier_id);
  const [left, ...listed] = own;
  for (const order of listed) Object.assign(order, { total_order_price: order.unpaid_amount * 2 });
  const rows = listed.map((order) => `${order.order_date},${order.order_number},${order.unpaid_amount}`);
  const file = new File([['Date,Your order,Amount TZS', ...rows].join('\n')], 'SOA.csv');
  const name = left?.supplier?.supplier_name ?? '';
  const { message } = await talk.handsOver([file], name, 'supplier_statement');
  expect(message).not.toContain('kwa kiasi kingine');
  expect(message).toContain(`• ${left?.order_number} · `);
  expect((await talk.says('what did they leave out?')).message).toContain(`• ${left?.order_number} · `);
  const [first, second] = listed;
  const paid = await talk.says(`${first?.order_number} nimeilipa leo kutoka petty cash dar`);
  expect(paid.message).toMatch(/bado inadaiwa[\s\S]*Order Payments/);
  // Beside the whole price, its rest is held against that of the books.
  const rests = [first, second].map(
    (order, at) =>
      `${order?.order_date},${order?.order_number},${order?.total_order_price},${at ? order?.unpaid_amount : 0}`,
  );
  const ledger = new File([['Date,Your order,Amount TZS,Balance', ...rests].join('\n')], 'ledger.csv');
  const held = await talk.handsOver([ledger], name, 'supplier_statement');
  expect(held.message).toContain(`${first?.order_number} — kwao bado TZS 0, kwetu `);
  expect(held.message).not.toContain(`${second?.order_number} — kwao`);
});

test("a fuel supplier's litres are diesel, but for its oils, and a trailer stands for the truck that pulls it", async () => {
  const talk = startTalk('Accountant');
  const { trucks } = talk.side.records;
  const [trip] = trips(talk).filter(({ truck_id }) =>
    trucks.some(({ id, trailer_registration_number: trailer }) => id === truck_id && trailer),
  );
  const trailer = trucks.find(({ id }) => id === trip?.truck_id)?.trailer_registration_number;
  const { supplier_name: name = '' } = talk.side.records.suppliers.find((one) => one.supplier_type === 'Fuel') ?? {};
  const day = trip?.start_date;
  const lines = [
    ...[`${name} - SERVICE STATION`, 'Date        Note      Vehicle     Litres   Price         Amount      You owe us'],
    `${day}  RCPT 883  PAYMENT                        -5,600,000       2,850,000`,
    `${day}  PUMP 2    ${trip?.truck_registration_number}      150   3,091        463,650       3,313,650`,
    `${day}  ENGINE OIL  ${trailer}      20   9,500        190,000       3,503,650`,
  ];
  pdfs.set('account.pdf', lines.join('\n'));
  await talk.handsOver(['account.pdf'], name, 'supplier_statement');
  const { message } = await talk.says('post zote');
  expect(message).toMatch(/1\. .* · (?:Diesel|150L) .*TZS 463,650/);
  expect(message).toMatch(new RegExp(`2\\. .* ${trip?.truck_registration_number} · Spare parts ×20 .*TZS 190,000`));
});

test('a column that only says where leaves its lines to the supplier who was named beside the file', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const toll = (station: string) => `${trip?.start_date},${station},${trip?.truck_registration_number}`;
  const rows = ['Date,Station,Vehicle,Fee', `${toll('KIBAHA')},15000`, `${toll('MIKESE')},22500`];
  await talk.handsOver([new File([rows.join('\n')], 'tolls.csv')], 'Mizani Weighbridge Agents', 'expense');
  expect((await talk.says('post zote')).message).toContain('Supplier: Mizani Weighbridge Agents (');
});

test('the engine oil of a filling station is owed to whoever has sold its diesel, and what nobody knows is no diesel', async () => {
  const talk = startTalk('Accountant');
  const station =
    talk.side.records.suppliers.find(({ supplier_type }) => supplier_type === 'Fuel')?.supplier_name ?? '';
  const [trip] = trips(talk);
  const bought = (what: string) =>
    `${trip?.start_date},${station.split(' ').at(-1)},${trip?.truck_registration_number},${what}`;
  const rows = [
    'Date,Station,Vehicle,Product,Qty,Price,Amount',
    bought('Diesel,200,3080,616000'),
    bought('Engine oil,1,62000,62000'),
    bought('Rimula bucket,1,185000,185000'),
  ];
  await talk.handsOver([new File([rows.join('\n')], 'cards.csv')], 'hatujalipa', 'expense');
  const { message } = await talk.says('post zote');
  expect(message).not.toContain('Deni lisilo na supplier');
  expect(message).toContain('aina haijulikani ("Rimula bucket")');
});

test('a note that names the seller first still says what was bought', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const note = `${trip?.start_date} truck ${trip?.truck_registration_number} Fundi Truck Spares fan belt 65000`;
  const { message } = await talk.handsOver([new File([note], 'notes.csv')], '', 'expense');
  expect(message).toMatch(/ fan belt · TZS 65,000[\s\S]*Supplier kutoka Excel: Fundi Truck Spares/);
});

test('below a list, "them" are those who have sold it', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = trips(talk);
  const line = (trip?: Route) => `${trip?.start_date},${trip?.truck_registration_number},Parking,20000`;
  const file = new File([['Date,Truck,Item,Amount', line(one), line(two)].join('\n')], 'bill.csv');
  await talk.handsOver([file], '', 'expense');
  await talk.says('hii ni ya Fundi Truck Spares, tutalipa baadaye');
  expect((await talk.says('tuna balance ngapi kwao?')).message).toContain('Salio la Fundi Truck Spares');
  const order = await talk.says('waongezee milioni 1 kutoka petty cash Tunduma');
  expect(order.message).toMatch(/supplier topup[\s\S]*Fundi Truck Spares[\s\S]*1,000,000/);
});

test('of the branches of a supplier, the one whose deliveries a statement has is meant', async () => {
  const talk = startTalk('Accountant');
  const { expenses, suppliers } = talk.side.records;
  const nameOf = ({ supplier_name }: (typeof suppliers)[number]) => supplier_name;
  const family = (name: string) => name.split(' ').slice(0, 2).join(' ');
  const branches = suppliers.filter((one) =>
    suppliers.some((other) => other !== one && family(nameOf(other)) === family(nameOf(one))),
  );
  const branch = branches.findLast(({ id }) => expenses.filter((cost) => cost.supplier_id === id).length > 2);
  if (!branch) throw new Error('No such supplier.');
  const lines = expenses
    .filter(({ supplier_id }) => supplier_id === branch.id)
    .slice(0, 3)
    .map((cost) => `${cost.expense_date} ${cost.truck_registration_number} Diesel ${cost.total_amount}.00`);
  pdfs.set('account.pdf', [`${family(nameOf(branch))} LTD, P.O. Box 11`, ...lines].join('\n'));
  const { message } = await talk.handsOver(['account.pdf'], '', 'supplier_statement');
  expect(message).toContain(`Supplier: ${nameOf(branch)}\n`);
  const place = nameOf(branch).split(' ').at(-1);
  const rows = suppliers.map((each) => ({ ...each }));
  expect(supplierAbove(rows, { section: place, letterhead: `${family(nameOf(branch))} LTD` }).supplierId).toBe(
    branch.id,
  );
});

test('shillings said for all lines in other money are shared among them, and a price of none is asked about', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  const line = `${one?.start_date},${one?.truck_registration_number}`;
  const rows = ['Date,Truck,Item,Amount', `${line},Parking,ZMW 100`, `${line},Road toll,ZMW 200`];
  const file = new File([rows.join('\n')], 'road.csv');
  await talk.handsOver([file], '', 'expense');
  expect((await talk.says('bei 20,000')).message).toMatch(/^Ni mstari upi\?/);
  await talk.handsOver([file], '', 'expense');
  expect((await talk.says('jumla ni tzs 34,000, petty cash tunduma')).message).toContain('zinaweza kuchapishwa: 2');
  await talk.says('ndio');
  const paid = { funding_method: 'cash' };
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([
    { total_amount: 11_333, ...paid },
    { total_amount: 22_667, ...paid },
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
  expect((await talk.says('zote zimelipwa cash kutoka petty cash Dar')).message).toMatch(
    /^Ukaguzi[\s\S]*Petty cash Dar es Salaam: TZS 143,900/,
  );
  await talk.handsOver([file], '', 'expense');
  expect((await talk.says('ndio, zote')).message).toContain('Imelipwa kutoka Petty cash Tunduma: TZS 17,900');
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

test('each sheet is paid by its own till, and a supplier stands above his lines', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = trips(talk);
  const [first, second] = talk.side.records.suppliers
    .filter(({ supplier_type }) => /fuel|diesel/i.test(supplier_type ?? ''))
    .map(({ supplier_name }) => supplier_name);
  const sheet = (head: string, route: Route | undefined, amount: number) =>
    utils.aoa_to_sheet([
      [head],
      ['Na', 'Siku', 'Gari', 'Matumizi', 'Kiasi'],
      [1, route?.start_date, route?.truck_registration_number, 'parking', amount],
    ]);
  const book = utils.book_new();
  utils.book_append_sheet(book, sheet('Petty cash Tunduma', one, 17_000), 'TUNDUMA');
  utils.book_append_sheet(book, sheet('Petty cash Dar es Salaam', two, 19_000), 'DAR');
  await talk.handsOver([new File([write(book, { type: 'array', bookType: 'xlsx' })], 'wiki.xlsx')], '', 'expense');
  expect((await talk.says('post zote')).message).toMatch(/Tunduma: TZS 17,000[\s\S]*Dar es Salaam: TZS 19,000/);

  const [fill, other] = [one, two].map(
    (route) => `Tarehe,Gari,Lita,Bei,Jumla\n${route?.start_date},${route?.truck_registration_number},120,3000,360000`,
  );
  const rows = [`${first},,,,`, fill, `${second},,,,`, other];
  await talk.handsOver([new File([rows.join('\n')], 'fuel.csv')], '', 'expense');
  const { message } = await talk.says('post zote');
  for (const name of [first, second]) expect(message).toMatch(new RegExp(`Supplier: ${name} .* mistari 1`));

  // Whoever isn't known has sold it all the same, and not the one above him.
  const ofUnknown = rows.with(2, 'Gereji ya Mzee Juma,,,,');
  await talk.handsOver([new File([ofUnknown.join('\n')], 'fuel.csv')], '', 'expense');
  const shown = (await talk.says('post zote')).message;
  expect(shown).toMatch(new RegExp(`Supplier: ${first} .* mistari 1\n.*"Gereji ya Mzee Juma" haijulikani`));
});

test('what a photographed receipt leaves open is answered in plain words', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = trips(talk);
  const paper = `MJI WA MBEYA\nUSHURU WA MAEGESHO\nNA. 3318846\n${one?.start_date}\nGARI: ${one?.truck_registration_number}`;
  pictures.set('parking.jpg', `${paper}\nKIASI: 12S 10,0060`);
  const { message } = await talk.handsOver(['parking.jpg'], '', 'expense');
  expect(message).toMatch(/^Ukaguzi wa pamoja[\s\S]*kiasi kisichosomeka vizuri: sema "mstari 1 kiasi …"$/);
  expect((await talk.says('elfu kumi, toa petty cash tunduma')).message).toMatch(
    /Petty cash Tunduma: TZS 10,000[\s\S]*Parking · TZS 10,000/,
  );
  expect((await talk.says('hii ililipwa na petty cash dar')).message).toMatch(
    /^Mstari 1\. Imelipwa kutoka Petty cash Dar es Salaam\.\n/,
  );
  expect((await talk.says(`hapana, ni ya ${two?.truck_registration_number}`)).message).toMatch(
    new RegExp(`^Mstari 1\\. .*\n[\\s\\S]* ${two?.truck_registration_number} `),
  );
});

test('what was owed before a bill stays out of it, and a line that was dropped is not brought back by what is said next', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const lines = 'Tyres 2 x 690,000 1,380,000\nBalance brought forward 450,000\nTOTAL DUE TZS 1,830,000';
  pictures.set(
    'tyres.jpg',
    `GURUDUMU TYRES\nINVOICE 2754\nDate: ${trip?.start_date}\n${trip?.truck_registration_number}\n${lines}`,
  );
  await talk.handsOver(['tyres.jpg'], '', 'expense');
  const { message } = await talk.says('mbili tu, deni la nyuma acha');
  expect(message).toMatch(/Tyres ×2 · TZS 1,380,000[\s\S]*Deni la nyuma \(TZS 450,000\) halimo/);
  // What is paid in part stays owed for the rest.
  expect((await talk.says('nusu imelipwa na petty cash dar')).message).toContain('itabaki deni: TZS 690,000');
  const ofPart = await talk.says('paid 500k from petty cash dar, balance next week');
  expect(ofPart.message).toMatch(/Petty cash Dar es Salaam: TZS 500,000 .*\n.*itabaki deni: TZS 880,000/);
  await talk.says('iache');
  expect((await talk.says('bado hatujalipa')).message).toContain('Imerukwa, haitachapishwa: 1.');
});

test.each(['bei ya lita?', 'walituuzia ngapi kwa lita', 'how much was one litre'])(
  '"%s", below a receipt of fuel, is answered from it',
  async (asked) => {
    const talk = startTalk('Accountant');
    const [trip] = trips(talk);
    const head = `Receipt No 4471\nDate: ${trip?.start_date}\nGARI: ${trip?.truck_registration_number}`;
    pictures.set('pump.jpg', `${head}\nDIESEL 150 LTS x 3,118\nTOTAL TSH 467,700`);
    await talk.handsOver(['pump.jpg'], '', 'expense');
    expect((await talk.says(asked)).message).toContain('150 × TZS 3,118');
  },
);

test('whoever names again what stands on a receipt agrees with it', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const plate = trip?.truck_registration_number;
  pictures.set('again.jpg', `Receipt No 4471\nDate: ${trip?.start_date}\nGARI: ${plate}\nPARKING\nTOTAL TSH 10,000`);
  await talk.handsOver(['again.jpg'], '', 'expense');
  expect((await talk.says(`${plate} haipo`)).message).not.toMatch(/^Ukaguzi wa pamoja/);
  expect((await talk.says(`parking ya ${plate}, 10,000`)).message).toMatch(/^Ukaguzi wa pamoja/);
  expect((await talk.says('road toll, petty cash dar')).message).toMatch(/Petty cash Dar[\s\S]* · Road toll · /);
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(1);
});

test.each([
  ['', 'fundi truck spares, toka balance yao'],
  ['spare toa balance ya Fundi', ''],
  ['spares balance ya Makambako', 'sorry, Fundi'],
])(
  'beside a receipt ("%s") or below it ("%s"), whose it is and what has paid it say nothing of what was bought',
  async (beside, below) => {
    const talk = startTalk('Accountant');
    const [trip] = trips(talk);
    const head = `FUNDI TRUCK SPARES\nReceipt No 4471\nDate: ${trip?.start_date}`;
    pictures.set(
      'lining.jpg',
      `${head}\nGARI: ${trip?.truck_registration_number}\nBrake lining set\nTOTAL TSH 300,000`,
    );
    const handed = await talk.handsOver(['lining.jpg'], beside, 'expense');
    const { message } = below ? await talk.says(below) : handed;
    expect(message).toMatch(/salio letu kwa Fundi Truck Spares[\s\S]* · Spare parts · /);
  },
);

test.each([
  [
    'hatujamaliza kulipa, tumetoa 120,000 petty cash Dar na 180,000 watatudai',
    /Petty cash Dar es Salaam: TZS 120,000 .*\n.*itabaki deni: TZS 180,000/,
  ],
  ['walitupa punguzo, tumelipa 280,000 petty cash Dar', /Petty cash Dar es Salaam: TZS 280,000 · mistari 1\n {2}1\./],
  ['tairi 2, tumia salio letu Kibaha', /salio letu kwa Kibaha Tyre Centre: TZS 300,000/],
  ['tairi za Kibaha, yakatwe kwenye float yetu ya Kibaha Tyre', /salio letu kwa Kibaha Tyre Centre: TZS 300,000/],
])('"%s" says the same beside a receipt and below it', async (said, told) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const head = `KIBAHA TYRE CENTRE\nReceipt No 4471\nDate: ${trip?.start_date}\nGARI: ${trip?.truck_registration_number}`;
  pictures.set('tyre.jpg', `${head}\nTyre 315/80\nTOTAL TSH 300,000`);
  expect((await talk.handsOver(['tyre.jpg'], said, 'expense')).message).toMatch(told);
  await talk.handsOver(['tyre.jpg'], '', 'expense');
  expect((await talk.says(said)).message).toMatch(told);
});

test.each(['current_position', 'driver_name', 'route_number'] as const)(
  'of two trucks that begin alike, none is booked before it is told apart, as by its %s',
  async (known) => {
    const talk = startTalk('Accountant');
    const onTheirWay = talk.side.records.routes.filter(
      ({ truck_registration_number: truck, status }) => truck.startsWith('T 103 ') && status !== 'closed',
    );
    const [meant, other] = onTheirWay;
    if (!meant || !other || meant[known] === other[known]) throw new Error('They are alike.');
    pictures.set(
      'cut.jpg',
      `MSAMVU AUTO SPARES\nCASH SALE 2281\nTarehe ${businessDay()}\nAir hose 60,000\nJUMLA 60,000`,
    );
    const { message } = await talk.handsOver(['cut.jpg'], 'spea za T 103, petty cash Dar', 'expense');
    expect(message).toContain('zinaweza kuchapishwa: 0');
    const { message: chosen } = await talk.says(`ile ya ${meant[known]}`);
    expect(chosen).toContain(`· ${meant.truck_registration_number} · Spare parts · TZS 60,000`);
  },
);

test.each(['ilitoka petty cash Dar', 'mstari 1 ni deni'])(
  'what a slip proves as paid is no debt before "%s"',
  async (from) => {
    const talk = startTalk('Accountant');
    const [trip] = trips(talk);
    const head = `Payment sent\nTSH 30,000\nFrom wallet Payouts\nRef 4471AB\nDate: ${trip?.start_date}`;
    pictures.set('sent.jpg', `${head}\nGARI: ${trip?.truck_registration_number}\nParking`);
    const { message } = await talk.handsOver(['sent.jpg'], '', 'expense');
    expect(message).toContain('imelipwa kutoka "Payouts": ni akaunti gani?');
    await talk.says('ndio');
    expect(talk.side.bookings).toHaveLength(0);
    await talk.says(from);
    await talk.says('ndio');
    expect(talk.side.bookings).toHaveLength(1);
  },
);

test.each([{ kind: 'lost reply' } as const, { kind: 'status', status: 422 } as const])(
  'a slip pays what its supplier is owed, and after %p neither the cost nor its money goes out twice',
  async (fault) => {
    const talk = startTalk('Accountant');
    const owed = talk.side.records.expenses.find(
      ({ expense_type_name: type, total_amount, unpaid_amount }) => type === 'Diesel' && unpaid_amount === total_amount,
    );
    if (!owed) throw new Error('No diesel is owed.');
    const { id, truck_registration_number: truck, supplier_name: supplier, total_amount: total } = owed;
    const head = `Payment sent\nTSH ${total.toLocaleString('en')}\nTo ${supplier}\nRef 4471AB`;
    pictures.set('owed.jpg', `${head}\nDate: ${businessDay()}\nDiesel ${truck}`);
    const said = `diesel ya ${owed.expense_date}, ilitoka HARBO LOGISTICS operations`;
    const { message } = await talk.handsOver(['owed.jpg'], said, 'expense');
    expect(message).toContain(`inalipa deni la ${owed.expense_date}`);
    expect(message).toContain(`1. ${businessDay()}`);
    const { message: same } = await talk.says(`ndio ni ile ya ${owed.expense_date}, ilikuwa haijalipwa`);
    expect(same).toContain(`inalipa deni la ${owed.expense_date}`);
    talk.faults.add({ path: `/expense-payments/${id}`, fault, times: 1 });
    await talk.says('ndio');
    talk.restart();
    await talk.says('ndio');
    expect(talk.side.records.expenses.find((each) => each.id === id)?.unpaid_amount).toBe(0);
    const again = await talk.handsOver(['owed.jpg'], 'ilitoka HARBO LOGISTICS operations', 'expense');
    expect(again.message).toContain('tayari imepost (mfumo/DONE): 1');
    expect(talk.side.bookings.map(({ path }) => path)).toEqual(['/supplier-topups', `/expense-payments/${id}`]);
  },
);

test.each([
  ['ndio, petty cash dar', 1],
  ['yes, 385,000 paid from petty cash', 1],
  ['ndio, petty cash tunduma', 0],
  ['ndio, 380,000', 0],
])('"%s" is a yes where the summary has just that', async (words, booked) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const head = `FUNDI TRUCK SPARES\nReceipt No 4471\nDate: ${trip?.start_date}\nGARI: ${trip?.truck_registration_number}`;
  pictures.set('pads.jpg', `${head}\nBrake pads\nTOTAL TSH 385,000\nPAID`);
  await talk.handsOver(['pads.jpg'], 'petty cash dar', 'expense');
  await talk.says(words);
  expect(talk.side.bookings).toHaveLength(booked);
});

test.each([
  ['FUEL DELIVERY VOUCHER\nDiesel\n300', '3,060 kwa lita', '300 × TZS 3,060 = TZS 918,000'],
  ['VOUCHER 0771\nBrake pads set x 4', 'elfu 85 kila moja', '4 × TZS 85,000 = TZS 340,000'],
  ['PUMP SLIP\nDIESEL\nUNIT PRICE 3,060', 'lita 310', '310 × TZS 3,060 = TZS 948,600'],
])('the price of one is never all that a voucher without prices comes to: %j', async (goods, said, told) => {
  const talk = startTalk('Clerk');
  const [trip] = trips(talk);
  pictures.set('voucher.jpg', `${goods}\n${trip?.start_date}\nVehicle ${trip?.truck_registration_number}`);
  expect((await talk.handsOver(['voucher.jpg'], '', 'expense')).message).toMatch(/haina (?:bei|idadi)/);
  expect((await talk.says(said)).message).toContain(told);
});

test('a part of a debt is paid once, whatever truck it was for, and no cost of its own', async () => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.expenses.find(
    ({ expense_type_name: type, total_amount, unpaid_amount }) => type === 'Tyres' && unpaid_amount === total_amount,
  );
  if (!owed) throw new Error('No tyres are owed.');
  const { id, truck_registration_number: truck, supplier_name: supplier, total_amount: total } = owed;
  const head = `${supplier}\nRECEIPT 9912\n${businessDay()}\n${truck}`;
  pictures.set('part.jpg', `${head}\nTyres\nTZS 200,000\nPAID`);
  const handOver = async () => await talk.handsOver(['part.jpg'], 'nusu ya deni la tairi, petty cash dar', 'expense');
  expect((await handOver()).message).toContain(`TZS 200,000 · inalipa sehemu ya deni la ${owed.expense_date}`);
  await talk.says('ndio');
  expect(talk.side.records.expenses.find((each) => each.id === id)?.unpaid_amount).toBe(Number(total) - 200_000);
  expect((await handOver()).message).toContain('tayari imepost (mfumo/DONE): 1');
});

test('a fine is no part of the truck that it was for: its user chooses the kind', async () => {
  const talk = startTalk('Accountant');
  const truck = `Vehicle T 671 DXT\nDate ${businessDay()}`;
  pictures.set(
    'fine.jpg',
    `POLICE FORCE\nRECEIPT\n${truck}\nOffence Defective tail lamp\nFine TZS 30,000\nPaid in cash`,
  );
  const { message, suggestions } = await talk.handsOver(['fine.jpg'], '', 'expense');
  expect(message).toContain('aina haijulikani ("Fine")');
  expect(suggestions).toContain('aina Road toll');
});

test('what is on account may be paid by the funds with the supplier, and is where the paper has just so much left', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const head = `FUNDI TRUCK SPARES\nReceipt No 4471\nDate: ${trip?.start_date}\nGARI: ${trip?.truck_registration_number}`;
  pictures.set('filter.jpg', `${head}\nOil filter\nTOTAL TSH 30,000\nON ACCOUNT - HARBO`);
  const { message, suggestions = [] } = await talk.handsOver(['filter.jpg'], '', 'expense');
  expect(message).toMatch(/itabaki deni[\s\S]*Kwa Fundi Truck Spares tuna salio TZS/);
  const [chip = ''] = suggestions.filter((each) => each.includes('salio'));
  const paid = /Imelipwa kutoka salio letu kwa Fundi Truck Spares: TZS 30,000/;
  expect((await talk.says(chip)).message).toMatch(paid);
  const [, funds = ''] = /tuna salio TZS ([\d,]+)/.exec(message) ?? [];
  const left = (Number(funds.replaceAll(',', '')) - 30_000).toLocaleString('en');
  pictures.set('left.jpg', `${head}\nOil filter\nTOTAL TSH 30,000\nAcc. balance ${left}`);
  expect((await talk.handsOver(['left.jpg'], '', 'expense')).message).toMatch(paid);
});

test.each([
  ['to be taken off your funds with us', 'Details', 'Imelipwa kutoka salio letu kwa Fundi Truck Spares'],
  // Places below it are no other sellers.
  ['to be taken off your funds with us', 'Station', 'Imelipwa kutoka salio letu kwa Fundi Truck Spares'],
  ['kutoka float ya Tunduma', 'Details', 'itabaki deni'],
])('what stands above a list of costs, "%s", tells what has paid them, below "%s", too', async (said, column, told) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const line = (what: string, amount: number) => [trip?.start_date, trip?.truck_registration_number, what, amount];
  const rows = [[`Costs for HARBO trucks, ${said}`], ['Date', 'Truck', column, 'Amount']];
  const lines = [...rows, line('Oil filter', 30_000), line('Wiper blades', 20_000)].map((row) => row.join(';'));
  await talk.handsOver([new File([lines.join('\n')], 'October.csv')], 'Fundi Truck Spares', 'expense');
  expect((await talk.says('post zote')).message).toContain(told);
});

test('a column of the file tells that a deposit has paid, and a sheet of its own that takes the costs off one', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const [day = '', truck = ''] = [trip?.start_date, trip?.truck_registration_number];
  const head = ['Date', 'Truck', 'Work', 'Amount'];
  const costs = [
    ['Fundi Truck Spares'],
    head,
    [day, truck, 'Oil filter', 30_000],
    [day, truck, 'Wiper blades', 20_000],
  ];
  const funds = [
    ['Advance'],
    ['Advance b/f', 900_000],
    ['Sold last week', -100_000],
    ['Sold', -50_000],
    ['Left', 750_000],
  ];
  const ofColumn = costs.map((row, at) => [...row, ...(at > 1 ? ['HARBO deposit'] : at === 1 ? ['paid_from'] : [])]);
  const paid =
    /zinaweza kuchapishwa: 2 · ⚠ tatizo: 0[\s\S]*Imelipwa kutoka salio letu kwa Fundi Truck Spares: TZS 50,000/;
  for (const sheets of [[costs, funds], [ofColumn]]) {
    const book = utils.book_new();
    for (const rows of sheets) utils.book_append_sheet(book, utils.aoa_to_sheet(rows));
    const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'Costs.xlsx');
    await talk.handsOver([file], '', 'expense');
    expect((await talk.says('post zote')).message).toMatch(paid);
    await talk.says('ghairi');
  }
});

test("fuel is a trip's, whoever of the tracking office has ordered it, and no account that is called so has paid it", async () => {
  const talk = startTalk('Accountant');
  const [one, two] = trips(talk);
  const rows = [one, two].map((trip) => [
    trip?.start_date,
    trip?.truck_registration_number,
    'Nuru Isaka',
    200,
    3000,
    600_000,
  ]);
  const lines = [
    ['Imetolewa na: Saidi (Tracking)'],
    ['Date', 'Truck', 'Station', 'Litres', 'Price/L', 'Total'],
    ...rows,
  ];
  const text = lines.map((row) => row.join(';')).join('\n');
  await talk.handsOver([new File([text], 'Forms.csv')], '', 'expense');
  expect((await talk.says('fuel forms za wiki')).message).toMatch(
    /itabaki deni: TZS 1,200,000[\s\S]* · 200L · .* · Route /,
  );
});

test('a type, and how much was paid, is said of all lines of a bill', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = trips(talk);
  const [truck, other] = [one, two].map((trip) => trip?.truck_registration_number);
  const line = (item: string) => `${one?.start_date},${truck},${item},Kasumbalesa Transit Desk`;
  const rows = ['Date,Truck,Item,Supplier,Amount', `${line('Border clearance')},151000`, `${line('Parking')},41000`];
  await talk.handsOver([new File([rows.join('\n')], 'desk.csv')], '', 'expense');
  expect((await talk.says(`border clearance ${other}`)).message).not.toContain('Aina imewekwa');
  const { message } = await talk.says(`border clearance ${truck}`);
  expect(message).toContain('Aina imewekwa: Border clearance');
  expect(message).not.toContain('· Parking ·');
  const ofPart = await talk.says('laki 1 na elfu 60 petty cash Dar, iliyobaki bado');
  expect(ofPart.message).toMatch(/Petty cash Dar es Salaam: TZS 160,000 .*\n.*itabaki deni: TZS 32,000/);
});

test.each([
  ['Border clearance', 'zote mbili pamoja, petty cash Tunduma', 1],
  ['Parking', 'zote mbili pamoja', 2],
  ['Parking', 'pamoja na parking', 1],
])('clearance and "%s" on one bill, then "%s": so many costs: %d', async (second, said, count) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const line = (item: string) =>
    `${trip?.start_date},${trip?.truck_registration_number},${item},Kasumbalesa Transit Desk`;
  const rows = ['Date,Truck,Item,Supplier,Amount', `${line('Border clearance')},151000`, `${line(second)},41000`];
  await talk.handsOver([new File([rows.join('\n')], 'desk.csv')], '', 'expense');
  for (const words of [said, 'post zote', 'ndio']) await talk.says(words);
  expect(talk.side.bookings).toHaveLength(count);
});

test.each([
  ['ya Mwanaidi usiweke', 'haihusu mistari', 0],
  ['Mwanaidi ana 5 yake hapo', 'post zote', 0],
  ['asante, kazi nzuri', 'ndio', 2],
  ['za wikendi, kuna sehemu sikumaliza kujaza', 'ndio', 2],
  ['parking ilikuwa ya usiku, foleni kubwa mpakani', 'ndio', 2],
  ['leave that one', 'haihusu mistari', 0],
  ['ile payment ya 3,000,000 iache kwanza, nitaiangalia', 'ndio', 2],
])(
  '"%s", below a list that has nobody of that name, "post zote", "%s": so many costs: %d',
  async (said, next, count) => {
    const talk = startTalk('Accountant');
    const [trip] = trips(talk);
    const costs = ['Parking,41000', 'Border clearance,151000'];
    const rows = costs.map((cost) => `${trip?.start_date},${trip?.truck_registration_number},${cost}`);
    await talk.handsOver(
      [new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'petty cash Dar.csv')],
      '',
      'expense',
    );
    for (const words of [said, 'post zote', next]) await talk.says(words);
    expect(talk.side.bookings).toHaveLength(count);
    await talk.says('ndio');
    expect(talk.side.bookings).toHaveLength(2);
  },
);

test.each([
  ['then leave it, I will ask them why it was there', 1],
  ['basi achana nayo, nitawauliza', 1],
  ['ok skip that one', 1],
  ['itoe basi kwenye list', 1],
  ['the parking came out of our own pocket, drop that line', 1],
  ['drop the whole file, wrong one', 0],
])('"%s", below a question about one truck of a list, leaves %d line to be booked', async (said, count) => {
  const talk = startTalk('Accountant');
  const costs = ['Parking,41000', 'Border clearance,151000'];
  const [one, two] = trips(talk);
  const rows = [one, two].map((trip, at) => `${trip?.start_date},${trip?.truck_registration_number},${costs[at]}`);
  await talk.handsOver(
    [new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'petty cash Dar.csv')],
    '',
    'expense',
  );
  await talk.says(`ok and ${two?.truck_registration_number}, is it on a trip?`);
  for (const words of [said, 'ndio']) await talk.says(words);
  expect(talk.side.bookings).toHaveLength(count);
});

test.each([
  ['ile parking sio 41 yote parking, 30 parking na 11 ni posho', [30_000, 151_000, 11_000]],
  ['mstari 2 ni border 150,000 na parking 1,000', [41_000, 150_000, 1000]],
  ['mstari 2 ni border 100,000 na parking 50,000', [41_000]],
])('"%s" makes a line of each kind, and holds back what these do not come to: %j', async (said, amounts) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const costs = ['Parking,41000', 'Border clearance,151000'];
  const rows = costs.map((cost) => `${trip?.start_date},${trip?.truck_registration_number},${cost}`);
  await talk.handsOver(
    [new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'petty cash Dar.csv')],
    '',
    'expense',
  );
  for (const words of [said, 'post zote', 'ndio']) await talk.says(words);
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject(amounts.map((total_amount) => ({ total_amount })));
});

test('a remark that nobody understands holds back its own lines, and an order in between follows the file', async () => {
  const talk = startTalk('Accountant');
  const costs = ['Parking,41000', 'Border clearance,151000'];
  const rows = trips(talk)
    .slice(0, costs.length)
    .map((trip, at) => `${trip.start_date},${trip.truck_registration_number},${costs[at]}`);
  await talk.handsOver(
    [new File([['Date,Truck,Item,Amount', ...rows].join('\n')], 'petty cash Dar.csv')],
    '',
    'expense',
  );
  expect((await talk.says('clearance tutaongea nao')).message).toContain('mstari 2 unasubiri');
  await talk.says('na pia toa 120,000 petty cash Dar, wino wa printer');
  expect((await talk.says('post zote')).message).toMatch(/zisizokuwa: TZS 41,000[\s\S]*cash withdraw inafuata/);
  expect((await talk.says('ndio')).message).toContain('cash withdraw bado inasubiri');
  expect(talk.side.bookings).toHaveLength(1);
  expect((await talk.says('ndio')).message).toContain('TZS 120,000');
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(2);
});

test('an account behind a mark in the title has paid the lines with that mark', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const costs = ['Parking,cash,41000', 'Border clearance,,151000'];
  const rows = costs.map((cost) => `${trip?.start_date},${trip?.truck_registration_number},${cost}`);
  const sheet = ['cash = Petty cash Tunduma', 'Date,Truck,Item,Paid,Amount', ...rows].join('\n');
  await talk.handsOver([new File([sheet], 'desk.csv')], '', 'expense');
  expect((await talk.says('post zote')).message).toMatch(
    /Tunduma: TZS 41,000[\s\S]*Mstari 2: imelipwa kutoka akaunti gani, au ni deni la nani/,
  );
});

test('a receipt that is booked as something else leaves nothing open', async () => {
  const talk = startTalk('Accountant');
  pictures.set('shop.jpg', 'DUKA LA VIFAA\nReceipt No 4471\nDate: 2026-10-14\nSpare parts\nTOTAL TSH 300,000.00');
  await talk.handsOver(['shop.jpg'], '', 'expense');
  await talk.says('personal expense ya Esther Ngowi 300,000 kutoka petty cash Dar, vifaa vya nyumba');
  expect((await talk.says('ndio')).message).not.toContain('bado iko wazi');
  expect(talk.session().expenseImport).toBeNull();
  expect(talk.side.bookings).toHaveLength(1);
});

test.each([
  ['', (plate: string) => `ni ${plate.slice(-3).toLowerCase()}`],
  ['', (plate: string) => `lori ${plate.slice(-3)}`],
  ['T 103 D', () => 'ndio'],
])('of a receipt without a whole plate ("%s"), a part of it tells whose it is', async (printed, reply) => {
  const talk = startTalk('Accountant');
  const trip = trips(talk).find((each) => each.truck_registration_number === 'T 103 DQC') ?? trips(talk)[0];
  const plate = `${trip?.truck_registration_number}`;
  const torn = printed && plate.slice(0, -2);
  pictures.set('torn.jpg', `ROAD TOLL\nReceipt No 4471\n${torn}\nDate: ${trip?.start_date}\nTOTAL TSH 20,000.00`);
  await talk.handsOver(['torn.jpg'], 'toll, petty cash Tunduma', 'expense');
  expect((await talk.says(reply(plate))).message).toContain(plate);
});

test.each([
  ['TSH 20,000', ', ilikuwa ya dereva. wanatoa kwenye deposit yetu pale QIM', 'supplier_available_funds', 20_000],
  // The funds of somebody else pay nothing here: its user is asked.
  ['TSH 20,000', '. wanatoa kwenye deposit yetu pale Gurudumu Tyres', undefined, undefined],
  ['ZMW 400', '. tunahesabu 112 kwa kwacha moja, petty cash ya Tunduma', 'cash', 44_800],
  ['ZMW 400', ', petty cash ya Tunduma. rate 108', 'cash', 43_200],
  ['RWF 76000', ', petty cash ya Tunduma. faranga 1 ni 1.8', 'cash', 136_800],
  ['MWK 40,000', '. 1 MK = 1.5 TZS, petty cash ya Tunduma', 'cash', 60_000],
  ['MWK 40,000', '. kwacha moja ni 1.5, petty cash ya Tunduma', 'cash', 60_000],
  ['MWK 40,000', '. dereva alibadilisha, kwacha moja shilingi moja na nusu, petty cash ya Tunduma', 'cash', 60_000],
  ['ZMW 400', '. kwacha moja tumebadili 102, petty cash ya Tunduma', 'cash', 40_800],
  ['ZMW 400', '. kwacha 1 tunahesabu sh 100. dereva alipewa cash ya petty Tunduma', 'cash', 40_000],
])('what is said after a receipt of %s counts as if it stood beside it: "%s"', async (amount, said, way, total) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  pictures.set('toll.jpg', `QIM\nROAD TOLL\nReceipt No 4471\nDate: ${trip?.start_date}\nTOTAL ${amount}.00`);
  await talk.handsOver(['toll.jpg'], 'toll, supplier QIM', 'expense');
  await talk.says(`ni ya ${trip?.truck_registration_number}${said}`);
  await talk.says('ndio');
  const { total_amount, funding_method } = Object(talk.side.bookings.at(-1)?.body);
  expect([total_amount, funding_method]).toEqual([total, way]);
});

test.each([
  'faranga 2800 ni dola moja',
  'tumia 2,800 francs to the dollar',
  '1 usd = 2800 fc',
  'the CDF one was 40 dollars',
])('dollars beside francs tell what makes one, or what the line has cost: "%s"', async (rate) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const plate = trip?.truck_registration_number;
  const day = trip?.start_date;
  pdfs.set(
    'agent.pdf',
    `KASUMBALESA TRANSIT DESK\nDate  Truck  Item  Amount\n${day}  ${plate}  Road toll  CDF 112,000\n${day}  ${plate}  Parking  USD 20.00`,
  );
  await talk.handsOver(['agent.pdf'], '', 'expense');
  expect((await talk.says(rate)).message).toContain('TZS 104,000 (USD 40)');
});

test('who was paid may be said with the price of a receipt in other money', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  pictures.set('levy.jpg', `BORDER COUNCIL\nReceipt No 4471\nDate: ${trip?.start_date}\nTOTAL ZMW 1,250.00`);
  await talk.handsOver(['levy.jpg'], `${trip?.truck_registration_number} border clearance`, 'expense');
  const { message } = await talk.says('137,500 tsh, Kasumbalesa Transit Desk');
  expect(message).toContain('Kutoka akaunti gani?');
  expect((await talk.says('ya Tunduma')).message).toMatch(/Supplier: Kasumbalesa Transit Desk[\s\S]*TZS 137,500/);
});

test.each([
  ['TRUCK. iweke, petty cash Dar', 'Petty cash Dar es Salaam: TZS 88,500'],
  ['spea za TRUCK, nilimpa laki moja ya petty cash dar', 'Petty cash Dar es Salaam: TZS 88,500'],
  ['spea za TRUCK, petty cash dar, nilitoa 95,000', 'imeandikwa TZS 95,000'],
])(
  'a receipt is put in for the truck that is only named, and the notes that a till got are no other amount: "%s"',
  async (words, told) => {
    const talk = startTalk('Accountant');
    const [trip] = trips(talk);
    pictures.set(
      'till.jpg',
      `SOKOINE AUTO PARTS\nRECEIPT NO 20933\nDATE ${trip?.start_date}\nCOOLANT 88,500\nTOTAL 88,500\nCASH 100,000\nCHANGE 11,500`,
    );
    const said = words.replace('TRUCK', `${trip?.truck_registration_number}`);
    expect((await talk.handsOver(['till.jpg'], said, 'expense')).message).toContain(told);
  },
);

test('two photos of one payment are one cost, what failed before it is none, and short answers settle what is asked', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const failed = '9AB55KKT1P Muamala wa kutuma Tsh410,000.00 kwenda ASHA haujafanikiwa. Salio halijakatwa.';
  const sent = (code: string, day = `${trip?.start_date}`) =>
    `${code} Imethibitishwa. Umetuma Tsh410,000.00 kwenda ASHA tarehe ${day}. Ada Tsh4,000.00. Salio jipya Tsh303,260.00.`;
  pictures.set('one.jpg', `${failed}\n${sent('9AB56RWQ8D')}`).set('again.jpg', sent('9AB56RWQ8D'));
  const words = `posho ya ${trip?.truck_registration_number}`;
  const { message } = await talk.handsOver(['one.jpg', 'again.jpg'], words, 'expense');
  expect(message).toMatch(/Mistari: 1 [\s\S]*TZS 410,000/);
  expect((await talk.says('cash, dar')).message).toMatch(/Petty cash Dar es Salaam: TZS 410,000/);
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(1);
  pictures.set('next.jpg', sent('9AB57AAA1B', addCalendarDays(`${trip?.start_date}`, 1)));
  const next = await talk.handsOver(['next.jpg'], `${words}, petty cash Dar`, 'expense');
  expect(next.message).toContain('Ni nyingine?');
  expect((await talk.says('ndio, hii ni ya pili')).message).toContain('zinaweza kuchapishwa: 1');
});

test('two tickets of one booth are two costs, in the money of its country at the rate that was said beside them', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const ticket = (number: string, amount: string) =>
    `REPUBLIC OF ZAMBIA\nROAD TOLL\nDate ${trip?.start_date}\nReg ${trip?.truck_registration_number}\n${amount}\nTicket ${number}`;
  pictures.set('tickets.jpg', `${ticket('0071946', '900.00')}\f${ticket('0330218', '700.00')}`);
  const { message } = await talk.handsOver(
    ['tickets.jpg'],
    'toll zote mbili, kwacha ni 110, petty cash Tunduma',
    'expense',
  );
  expect(message).toMatch(/TZS 99,000\?[\s\S]*TZS 77,000\?/);
  // A yes to the amounts books nothing yet.
  expect((await talk.says('ndio')).message).toContain('Jumla ya zisizokuwa: TZS 176,000');
  expect(talk.side.bookings).toHaveLength(0);
  // Whoever says again what stands there agrees with it.
  const again = await talk.says(`tzs 176,000, tarehe ${trip?.start_date}`);
  expect(again.message).toContain('Jumla ya zisizokuwa: TZS 176,000');
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(2);
});

test('the truck of a paper whose edge is cut off is the one that begins so, or that is named beside it', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const [plate = '', day = ''] = [trip?.truck_registration_number, trip?.start_date].map(String);
  const [year, month, date] = day.split('-');
  const lines = 'Transit entry 120,000\nParking 30,000\nTOTAL TZS 150,000';
  pictures.set(
    'cut.jpg',
    `BORDER POST\nReceipt 5526\nDate ${date}/${month}/20\nTruck ${plate.slice(0, -1).replace(' ', '.')}\n${lines}`,
  );
  pictures.set('spoiled.jpg', `Parking\nReceipt 5527\nDate ${day}\nTruck ${plate.slice(0, -1)})\nTOTAL TZS 15,000`);
  for (const [paper, beside] of [['cut.jpg'], ['cut.jpg', plate], ['spoiled.jpg']] as const) {
    const { message } = await talk.handsOver([paper], beside ?? '', 'expense');
    expect(message).toContain(`${year}-${month}-${date} · ${plate} · `);
  }
});

test('a plate that a photo has misread is that of the truck whose trailer stands below it, and else is asked about', async () => {
  const talk = startTalk('Accountant');
  const trip = trips(talk).find(({ trailer_registration_number }) => trailer_registration_number);
  const plate = String(trip?.truck_registration_number);
  const misread = plate.replace(/\d/, (digit) => `${(Number(digit) % 9) + 1}`);
  const paper = `Parking\nReceipt 5528\nDate ${trip?.start_date}\nTruck ${misread}\nTOTAL TZS 15,000`;
  pictures.set('misread.jpg', `${paper}\nTrailer ${trip?.trailer_registration_number}`);
  pictures.set('alone.jpg', paper);
  const withFigure = plate.replace(/D(?=..$)/, '0');
  pictures.set('figure.jpg', paper.replace(misread, withFigure));
  const { message } = await talk.handsOver(['misread.jpg'], '', 'expense');
  expect(message).toContain(`linasomeka "${misread}", nimechukua ${plate}`);
  expect(message).toContain(`${trip?.start_date} · ${plate} · `);
  expect((await talk.handsOver(['misread.jpg'], `ya ${plate}`, 'expense')).message).not.toContain('linasomeka');
  expect((await talk.handsOver(['alone.jpg'], '', 'expense')).message).toContain(`Ni ${plate}?`);
  const other = await talk.handsOver(['figure.jpg'], '', 'expense');
  expect(other.message).toContain(`linasomeka "${withFigure}", nimechukua ${plate}`);
  pictures.set('beside.jpg', paper.replace(misread, `${plate.slice(0, -1)}) ${trip?.trailer_registration_number}`));
  expect((await talk.handsOver(['beside.jpg'], '', 'expense')).message).toContain(`${trip?.start_date} · ${plate} · `);
});

test('a driver who was paid, and was on no trip that day, may be known by his truck', async () => {
  const talk = startTalk('Accountant');
  const { trucks } = talk.side.records;
  const truck = trucks.find(
    ({ driver_name: name }) => trucks.filter((other) => other.driver_name === name).length === 1,
  );
  pictures.set('sent.jpg', `Tsh50,000.00 imetumwa kwa ${truck?.driver_name} tarehe 2/1/20. Posho ya dereva`);
  const { message } = await talk.handsOver(['sent.jpg'], '', 'expense');
  expect(message).toContain(`ni ya ${truck?.registration_number}?`);
});

test('without a trip, parking is a cost of the truck itself, and an allowance is asked about', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const lastYear = Number(`${trip?.start_date}`.slice(0, 4)) - 1;
  const paper = `Receipt 5529\nDate ${lastYear}-01-15\nTruck ${trip?.truck_registration_number}\nTOTAL TZS 15,000`;
  pictures.set('parked.jpg', `Parking\n${paper}`);
  pictures.set('food.jpg', `Driver allowance\n${paper}`);
  const OF_TRUCK = /zinaweza kuchapishwa: 1[\s\S]*gharama ya (?:lori|mwezi)/;
  expect((await talk.handsOver(['parked.jpg'], 'petty cash Dar', 'expense')).message).toMatch(OF_TRUCK);
  await talk.says('ghairi');
  expect((await talk.handsOver(['food.jpg'], 'petty cash Dar', 'expense')).message).toContain('Ni gharama ya lori tu');
  expect((await talk.says('ndio')).message).toMatch(OF_TRUCK);
  expect(talk.side.bookings).toEqual([]);
});

test('what has paid a cost of the month makes it none of a trip', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  pictures.set(
    'card.jpg',
    `COMESA YELLOW CARD\nCard No TZ 0771925\nBIMA SALAMA INSURANCE\nRegistration ${trip?.truck_registration_number}\nPremium paid TZS 180,000\nDate of issue: ${trip?.start_date}`,
  );
  await talk.handsOver(['card.jpg'], 'monthly expense, comesa card');
  await talk.says('balance ya bima salama');
  await talk.says('ndio');
  expect(talk.side.bookings.at(-1)).toMatchObject({
    path: '/monthly-expenses',
    body: { expense_name: 'COMESA card', funding_method: 'supplier_available_funds' },
  });
});

test('a COMESA card is not the insurance that the books have for its truck and month', async () => {
  const talk = startTalk('Accountant');
  const known = talk.side.records.monthlyExpenses.find(({ expense_name }) => expense_name === 'Truck insurance');
  const lines = `COMESA THIRD PARTY INSURANCE\nBIMA SALAMA INSURANCE\nCard No TZ 0771925\nRegistration ${known?.truck_registration_number}`;
  pictures.set('comesa.jpg', `${lines}\nDate of issue: ${known?.expense_date}\nTOTAL PAID TZS 348,100`);
  const { message } = await talk.handsOver(['comesa.jpg'], 'monthly expense comesa');
  expect(message).toContain('tayari imepost (mfumo/DONE): 0');
  // Who is paid from names no other cost.
  expect((await talk.says('toka salio la bima salama')).message).toMatch(/salio letu kwa Bima[\s\S]* · COMESA card · /);
  await talk.says('ndio');
  expect((await talk.handsOver(['comesa.jpg'], 'monthly expense')).message).toContain('tayari imepost (mfumo/DONE): 1');
});

test('what the books had paid before the day of a receipt is no payment of another sum', async () => {
  const talk = startTalk('Accountant');
  const known = talk.side.records.monthlyExpenses.find(
    ({ expense_name, unpaid_amount, expense_date }) =>
      expense_name === 'Truck insurance' &&
      !unpaid_amount &&
      expense_date < '2026-10-20' &&
      expense_date > '2026-10-01',
  );
  pictures.set(
    'later.jpg',
    `BIMA SALAMA INSURANCE\nPREMIUM RECEIPT No 118340\nDate 20/10/2026\nVehicle ${known?.truck_registration_number}\nMotor insurance 987,600.00\nTotal paid 987,600.00`,
  );
  const { message } = await talk.handsOver(['later.jpg'], 'bima', 'expense');
  expect(known).toBeDefined();
  expect(message).toContain('tayari imepost (mfumo/DONE): 0');
});

test('a second insurance may begin in the month of the first, and stays one when its payer is told', async () => {
  const talk = startTalk('Accountant');
  const known = talk.side.records.monthlyExpenses.find(({ expense_name }) => expense_name === 'Truck insurance');
  const lines = `MOTOR COVER NOTE\nBIMA SALAMA INSURANCE\nRegistration ${known?.truck_registration_number}`;
  const premium = `Premium receipt - RCT 0099163\nTotal premium TZS 987,600`;
  pictures.set('cover.jpg', `${lines}\nDate of issue: ${known?.expense_date}\n${premium}`);
  expect((await talk.handsOver(['cover.jpg'], 'bima', 'expense')).message).toContain(
    'Ipo kwenye mfumo kwa kiasi kingine',
  );
  await talk.says('mstari 1 ni gharama nyingine');
  const { message } = await talk.says('ilikatwa kwenye hela yetu ya Bima Salama');
  expect(message).toMatch(/zinaweza kuchapishwa: 1[\s\S]*salio letu kwa Bima Salama/);
});

test.each([
  ['', 1],
  // The account's money comes to the supplier's funds first.
  ['ndio ni hiyo hiyo, imelipwa toka operations', 2],
])('a receipt for what is owed offers its payment, and is done with then: "%s"', async (said, booked) => {
  const talk = startTalk('Accountant');
  const owed = talk.side.records.monthlyExpenses.find(
    ({ expense_name, unpaid_amount }) => expense_name === 'Truck insurance' && unpaid_amount > 0,
  );
  const plate = owed?.truck_registration_number;
  const lines = `BIMA SALAMA INSURANCE\nRECEIPT NO 20771\n${owed?.expense_date}\nREG ${plate}\nMOTOR INSURANCE`;
  pictures.set('owed.jpg', `${lines}\nTOTAL TZS ${owed?.amount.toLocaleString('en')}`);
  const [order = ''] = (await talk.handsOver(['owed.jpg'], 'bima', 'expense')).suggestions ?? [];
  expect(order).toBe(`lipa Truck insurance ya ${plate}`);
  await talk.says(said || order);
  await talk.says('ndio');
  expect(talk.side.bookings).toHaveLength(booked);
  expect(talk.session().expenseImport).toBeNull();
});

test('a cost without a truck keeps the account that was said when it is taken out of there instead', async () => {
  const talk = startTalk('Accountant');
  pictures.set('gate.jpg', 'ROAD TOLL\nReceipt No 4471\nDate: 2026-10-14\nTOTAL TSH 28,750.00');
  await talk.handsOver(['gate.jpg'], '', 'expense');
  const { suggestions } = await talk.says('imelipwa na petty cash tunduma');
  expect(suggestions?.at(-1)).toMatch(/^toa 28750 Petty cash Tunduma tarehe 2026-10-14 /);
});

test.each([
  ['dola', '', 'mstari 1 kiasi USD 180'],
  ['dola', '', 'mstari 1 kiasi 180.50'],
  // A photo has spoiled "USD".
  ['', 'usp', 'kiasi ni dola 180'],
])(
  'an amount is asked for and answered in the currency named by its user ("%s") or paper ("%s"): "%s"',
  async (said, printed, answer) => {
    const talk = startTalk('Accountant');
    const [trip] = trips(talk);
    const plate = trip?.truck_registration_number;
    const paper = `TRANSIT DESK\nDate: ${trip?.start_date}\nHorse: ${plate}\n| Currency Amount | 180.00|\n| Border clearance |${printed}`;
    pictures.set('border.jpg', `${paper}\n(Payable 1800)`);
    const { message, suggestions } = await talk.handsOver(['border.jpg'], `clearance ya ${plate} ${said}`, 'expense');
    expect(message).toContain('kiasi ni USD 180 au USD 1,800?');
    expect(suggestions?.[0]).toBe('mstari 1 kiasi USD 180');
    expect((await talk.says(answer)).message).toMatch(/\(USD 180[\s\S]*TZS 46\d,\d00/);
  },
);

test('a receipt whose day cannot be read says that it is booked as of today, until its user names the day', async () => {
  const talk = startTalk('Accountant');
  const now = businessDay();
  const isOpen = ({ start_date, end_date, status }: Route) =>
    start_date < now && (end_date ?? now) >= now && status !== 'closed';
  const plate = talk.side.records.routes.find(isOpen)?.truck_registration_number;
  pictures.set('dayless.jpg', `Receipt No 4471\n1°/1°/26\nGARI: ${plate}\nMAEGESHO\nJUMLA TZS 10,000`);
  const { message } = await talk.handsOver(['dayless.jpg'], '', 'expense');
  expect(message).toContain('Tarehe haikusomeka, nimeweka ya leo: mstari 1.');
  expect((await talk.says(`mstari 1 tarehe ${now}`)).message).not.toContain('haikusomeka');
});

test('a receipt of a trip that is over says so while its truck is on another one', async () => {
  const talk = startTalk('Accountant');
  const { routes } = talk.side.records;
  const now = businessDay();
  const over = trips(talk).find(({ truck_id, trip_id }) =>
    routes.some(
      (other) =>
        other.truck_id === truck_id &&
        other.trip_id !== trip_id &&
        other.status !== 'closed' &&
        other.start_date <= now,
    ),
  );
  pictures.set(
    'old.jpg',
    `Receipt No 4472\n${over?.start_date}\nGARI: ${over?.truck_registration_number}\nMAEGESHO\nJUMLA TZS 10,000`,
  );
  const { message } = await talk.handsOver(['old.jpg'], 'petty cash Dar', 'expense');
  expect(message).toMatch(/Safari ya mstari 1 imefungwa, na lori sasa liko safari \d+/);
  expect((await talk.says(`mstari 1 tarehe ${now}`)).message).not.toContain('imefungwa');
});

test('a receipt and the words beside it that differ in truck or amount are asked about', async () => {
  const talk = startTalk('Accountant');
  const [one, two] = talk.side.records.trucks.map((truck) => truck.registration_number);
  pictures.set('other.jpg', `Receipt No 2290\n${businessDay()}\nBorder clearance, truck ${one}\nTOTAL TZS 305,000`);
  const ofTruck = await talk.handsOver(['other.jpg'], `Kasumbalesa, gari ${two}`, 'expense');
  expect(ofTruck.message).toContain(`ni ya ${two} au ${one}?`);
  const ofAmount = await talk.handsOver(['other.jpg'], `clearance ${one} 350k`, 'expense');
  expect(ofAmount.message).toContain('TZS 305,000 au TZS 350,000?');
});

test.each([
  ['Rusumo border, October 2026', undefined],
  ['Rusumo services, October 2026', 'Rusumo Border Services'],
  ['Services office, Rusumo', undefined],
])('"%s" above costs names %s', (head, supplierLabel) => {
  const suppliers = [{ id: '1', supplier_name: 'Rusumo Border Services' }];
  expect(supplierOnPaper(suppliers, head).supplierLabel).toBe(supplierLabel);
});

test('lines that the total of their file does not prove wait until they do, or their user says that they are right', async () => {
  const talk = startTalk('Accountant');
  const [one] = trips(talk);
  const [day, truck] = [one?.start_date, one?.truck_registration_number];
  pdfs.set('road.pdf', `Petty cash Dar\n${truck}\n${day} Parking 11,100\n${day} Escort 22,200\nTotal 44,400`);
  await talk.handsOver(['road.pdf'], '', 'expense');
  expect((await talk.says('post zote')).message).toContain('zinaweza kuchapishwa: 0');
  expect((await talk.says('escort ni 33,300')).message).toContain('zinaweza kuchapishwa: 2');
  for (const said of ['mistari yote ni sahihi', 'jumla aliyoweka Juma sio sahihi, usiijali', 'jumla ni 33,300']) {
    await talk.handsOver(['road.pdf'], '', 'expense');
    expect((await talk.says(said)).message).toContain('zinaweza kuchapishwa: 2');
  }
});

test.each([
  ['mashine yao ina mwaka mbovu, ni kweli kabisa', /zinaweza kuchapishwa: 1/],
  ['gari liko Morogoro leo', /zinaweza kuchapishwa: 1/],
  ['parking iweke parking', /zinaweza kuchapishwa: 1/],
  ['iweke spare parts, cash dar', /Aina imewekwa: Spare parts/],
  ['mashine yao mbovu, ni ya akaunti nyingine', /ikuelewa/],
  ['ah kumbe Halima alishaweka. basi iache', /umefutwa|Imerukwa/],
])('what is said below a receipt holds it up only where it may change it: "%s"', async (said, told) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const truck = trip?.truck_registration_number;
  pictures.set('parking.jpg', `PARKING RECEIPT\n${truck}\nTSH 40,000\n${trip?.start_date}\nReceipt No 771203`);
  await talk.handsOver(['parking.jpg'], 'parking, petty cash Tunduma', 'expense');
  expect((await talk.says(said)).message).toMatch(told);
});

test.each([
  'nimerudishiwa na petty cash dar, na ile ada pia',
  'petty cash dar, ada nayo iwekwe kama inawezekana, kama sio achana nayo',
])('whoever says what has paid a slip, and wants its fee too, reads both above the yes: "%s"', async (said) => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  const sent = 'Imethibitishwa. Tsh150,000.00 imetumwa kwa JUMA SEIF';
  pictures.set(
    'fee.jpg',
    `DKL3P8Q1ZZ ${sent} tarehe ${trip?.start_date}. Ada Tsh 2,000.00. Salio lako ni Tsh 90,450.00.`,
  );
  await talk.handsOver(['fee.jpg'], `posho ya dereva, ${trip?.truck_registration_number}`, 'expense');
  const { message } = await talk.says(said);
  expect(message).toContain('Imelipwa kutoka Petty cash Dar es Salaam: TZS 152,000');
  await talk.says('ndio');
  expect((await talk.says('jumla imekuwa ngapi?')).message).toContain('TZS 152,000');
});

test('a cost that is far beyond what its till holds is pointed out above the yes', async () => {
  const talk = startTalk('Accountant');
  const [trip] = trips(talk);
  for (const account of talk.side.records.bankAccounts) account.current_balance = 1_540_000;
  const orderOf = (amount: string) =>
    `posho ya ${trip?.truck_registration_number} ${amount} kutoka petty cash dar tarehe ${trip?.start_date}`;
  const beyond = 'salio la Petty cash Dar es Salaam ni TZS 1,540,000 tu';
  expect((await talk.says(orderOf('4,000,000'))).message).toContain(beyond);
  await talk.says('ghairi');
  expect((await talk.says(orderOf('180,000'))).message).not.toContain(beyond);
});

test('the same cost is ordered for another truck, with what the words change', async () => {
  const talk = startTalk('Clerk');
  await talk.says('T 742 DZG kalipa parking chalinze elfu 10 kutoka petty cash dar');
  await talk.says('ndio');
  const next = await talk.says('na T 977 DCF pia hivo hivo');
  expect(next.message).toMatch(/kutoka Petty cash Dar es Salaam: TZS 10,000[\s\S]*T 977 DCF · Parking · TZS 10,000/);
  await talk.says('ndio');
  expect((await talk.says('and T 876 DPT, same thing but 15000')).message).toContain(
    'T 876 DPT · Parking · TZS 15,000',
  );
});

test("a till's own sheet was paid from that till, and a truck on no trip bears its cost itself once its user says so", async () => {
  const talk = startTalk('Accountant');
  const { bankAccounts, routes, trucks, monthlyExpenses } = talk.side.records;
  const till = bankAccounts.find(({ account_name }) => account_name === 'Petty cash Tunduma');
  if (!till) throw new Error('The books are empty.');
  till.current_balance = 800_000;
  const isUnderWay = ({ id }: { readonly id: string }) =>
    routes.some(
      (route) => route.truck_id === id && (route.status === 'open' || (route.end_date ?? '') >= businessDay()),
    );
  const [away, home] = [trucks.find(isUnderWay), trucks.find((truck) => !isUnderWay(truck))];
  const rows = [
    `MATUMIZI,,${businessDay()}`,
    'Gari,Maelezo,Kiasi',
    `${away?.registration_number},Posho,100000`,
    `${home?.registration_number},Posho,60000`,
    'Salio la jana,,800000',
    'Salio la leo,,640000',
  ];
  await talk.handsOver([new File([rows.join('\n')], 'leo.csv')], '', 'expense');
  const review = await talk.says('post zote');
  expect(review.message).toContain('Imelipwa kutoka Petty cash Tunduma: TZS 100,000');
  expect(review.suggestions).toContain('hazina safari');
  const count = monthlyExpenses.length;
  expect((await talk.says('hazina safari')).message).toContain('Imelipwa kutoka Petty cash Tunduma: TZS 160,000');
  await talk.says('ndio');
  expect(monthlyExpenses).toHaveLength(count + 1);
});

test('below "Posho", whatever a line names is why its driver got it, and a way from where his trip ends is that of the next one', async () => {
  const talk = startTalk('Accountant');
  const [one, another] = talk.side.records.routes.filter(
    ({ status, initial_location, final_location }) =>
      status === 'open' && final_location === 'Dar es Salaam' && initial_location !== 'Mwanza',
  );
  const rows = [
    'POSHO ZA MADEREVA - OFISI YA TUNDUMA',
    'Tarehe,Gari,Sababu,Kiasi',
    `${businessDay()},${one?.truck_registration_number},kusubiri border siku 2,61000`,
    `${businessDay()},${another?.truck_registration_number},Dar es Salaam - Mwanza,62000`,
  ];
  await talk.handsOver([new File([rows.join('\n')], 'leo.csv')], '', 'expense');
  const { message } = await talk.says('post zote');
  expect(message).toContain('Imelipwa kutoka Petty cash Tunduma: TZS 61,000');
  expect(message).toMatch(/Driver allowance · TZS 61,000[\s\S]*TZS 62,000.*hakuna route/);

  // What one driver has spent of his is none.
  const plate = one?.truck_registration_number;
  const spent = [
    'POSHO YA DEREVA',
    'Tarehe,Gari,Sababu,Kiasi',
    ...['Pancha,63000', 'Mizani,64000'].map((cost) => `${businessDay()},${plate},${cost}`),
  ];
  await talk.handsOver([new File([spent.join('\n')], 'safari.csv')], '', 'expense');
  expect((await talk.says('petty cash Tunduma')).message).toMatch(/Tyres · TZS 63,000[\s\S]*Road toll · TZS 64,000/);
});

test('an open order of the same shop, day and amount is named above the yes to what was bought for a truck', async () => {
  const talk = startTalk('Accountant');
  const { stockOrders, trucks } = talk.side.records;
  const order = stockOrders.find(
    ({ paid_amount, supplier }) => paid_amount === 0 && supplier.supplier_name === 'Gurudumu Tyres',
  );
  const rows = [
    'GURUDUMU TYRES',
    'Tarehe,Gari,Kifaa,Kiasi',
    `${order?.order_date},${trucks[0]?.registration_number},Tyre 12.00 R20,${order?.total_order_price}`,
  ];
  await talk.handsOver([new File([rows.join('\n')], 'gurudumu.csv')], '', 'expense');
  const { message } = await talk.says('post zote');
  expect(message).toContain(`Order ${order?.order_number} `);
});

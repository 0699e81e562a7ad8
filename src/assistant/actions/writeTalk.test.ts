import { isJsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';

import { startTalk, type Talk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

const posted = ({ side }: Talk, path: string) => side.bookings.filter((booking) => booking.path.startsWith(path));

test.each([
  ['mteja', '/customers', 'Mteja'],
  ['supplier', '/suppliers', 'Msambazaji'],
])('a new %s whose answer was lost is found by its name, and there once', async (entity, path, label) => {
  const talk = startTalk('Clerk');
  expect((await talk.says(`Ongeza ${entity} Velmora Haulage simu 0712345678`)).message).toContain('• Simu: 0712345678');
  talk.faults.add({ path, method: 'POST', fault: { kind: 'lost reply' } });
  expect((await talk.says('ndio')).message).toBe(`${label} "Velmora Haulage" ameongezwa kwa mafanikio.`);
  expect((await talk.says('ndio')).message).toMatch(/^Hakuna kitu kinachosubiri/);
  expect(posted(talk, path)).toHaveLength(1);
});

test('what is no name is kept apart, and a TIN may follow', async () => {
  const talk = startTalk('Clerk');
  const { message } = await talk.says('weka mteja mpya Songwe Spares, vipuri, namba 0754 221 908');
  expect(message).toContain('• Jina: Songwe Spares\n• Simu: 0754221908\n• Sijachukua: "vipuri"\n');
  expect((await talk.says('TIN yao 133-221-540')).message).toContain('• TIN: 133-221-540\n');
  expect((await talk.says('0754 221 909')).message).toContain('• Simu: 0754221909\n');
  await talk.says('ndio');
  expect(posted(talk, '/customers').map(({ body }) => body)).toMatchObject([
    { customer_name: 'Songwe Spares', tin: '133-221-540' },
  ]);
});

test('whoever was looked for in vain is added by "muongeze"', async () => {
  const talk = startTalk('Clerk');
  await talk.says('Tuna mteja anaitwa Tembo Beverages?');
  await talk.says('basi muongeze, wapo Iringa');
  await talk.says('ndiyo msajili');
  expect(posted(talk, '/customers')).toMatchObject([
    { body: { customer_name: 'Tembo Beverages', location: 'Iringa' } },
  ]);
  expect((await talk.says('nimekosea, futa hiyo')).message).toMatch(/^Sijabadilisha kitu.* Customers\.$/);
});

test('what nobody understands below a summary leaves it waiting, and a name ends before what is said behind it', async () => {
  const talk = startTalk('Clerk');
  await talk.says('new supplier: Tunduma Tyre Point, tyres, 0700998120 Tunduma');
  await talk.says('contact ni Isack Sanga, same number');
  expect((await talk.says('kampuni. hana email wala tin kwa sasa')).message).toContain('bado kinasubiri');
  const { message } = await talk.says('ndio');
  expect(message).toContain('• Mtu wa kuwasiliana: Isack Sanga\n');
  expect(message).toContain('• Sijachukua: "same number"\n');
  expect(posted(talk, '/suppliers')).toEqual([]);
  await talk.says('ndio');
  expect(posted(talk, '/suppliers')).toMatchObject([{ body: { contact_person_name: 'Isack Sanga' } }]);
});

test('while nobody knows whether it is stored, it waits; whoever leaves it is told', async () => {
  const talk = startTalk('Clerk');
  await talk.says('Ongeza mteja Velmora Haulage');
  // The list answers before the customer goes out, and not after.
  let reads = 0;
  const afterFirst = () => {
    reads += 1;
    return reads > 1;
  };
  talk.faults.add({ path: '/customers', method: 'GET', fault: { kind: 'status', status: 500 }, when: afterFirst });
  talk.faults.add({ path: '/customers', method: 'POST', fault: { kind: 'lost reply' } });
  expect((await talk.says('ndio')).message).toMatch(/^Haijulikani kama mteja "Velmora Haulage" amehifadhiwa/);
  talk.restart();
  expect((await talk.says('Fungua trucks')).message).toMatch(/huenda imerekodiwa/);
  talk.faults.clear();
  await talk.says('Ongeza mteja Velmora Haulage');
  expect((await talk.says('ndio')).message).toMatch(/ameongezwa kwa mafanikio/);
  expect(posted(talk, '/customers')).toHaveLength(1);
});

test.each([
  ['bado ipo Kabanga, hakuna kilichobadilika', 'Kabanga', 'hakuna kilichobadilika'],
  ['yupo Tunduma border, dereva mgonjwa', 'Tunduma border', 'dereva mgonjwa'],
  ['ipo Kabanga hakuna jipya', 'Kabanga', 'hakuna jipya'],
])('in "%s", what else is said is no part of the place', async (said, place, left) => {
  const { message, suggestions } = await startTalk('Tracking').says(`T 748 DUG ${said}`);
  expect(message).toContain(`Sijaelewa: "${left}"`);
  expect(suggestions).toEqual([`Sasisha position ya lori T 748 DUG kuwa ${place}`]);
});

test('a position goes out once, in the words of whoever may post it', async () => {
  const talk = startTalk('Tracking');
  const [, , route] = talk.side.records.routes.filter(({ status }) => status === 'open');
  const command = `Sasisha position ya lori ${route?.truck_registration_number} kuwa Morogoro Mjini`;
  talk.faults.add({ path: '/positions', fault: { kind: 'lost reply' } });
  expect((await talk.says(command)).message).toMatch(/^Haijulikani kama position "Morogoro Mjini" imefika/);
  talk.faults.clear();
  expect((await talk.says(command)).message).toMatch(/^Position imesasishwa: Morogoro Mjini \(/);
  expect(posted(talk, '/positions').map(({ body }) => body)).toMatchObject([
    { position: 'Morogoro Mjini', position_name: 'Morogoro Mjini', route_id: route?.id },
  ]);

  const told = await talk.says(`${route?.truck_registration_number} amefika Iringa`);
  const unsure = await talk.says(`Sasisha position ya ${route?.truck_registration_number} Iringa`);
  expect(unsure.suggestions).toEqual([`Sasisha position ya lori ${route?.truck_registration_number} kuwa Iringa`]);
  expect(told.suggestions).toEqual(unsure.suggestions);
  talk.faults.add({ path: '/reports/tracking', fault: { kind: 'status', status: 500 } });
  talk.faults.add({ path: '/tracking', fault: { kind: 'status', status: 500 } });
  expect((await talk.says(command)).message).toMatch(/^Sikuweza kusoma safari zilizo wazi/);
  expect(posted(talk, '/positions')).toHaveLength(1);
  expect((await startTalk('Viewer').says(command)).message).toBe('Huna ruhusa ya kusasisha position ya lori.');
});

test('where a truck was said to be waits for a yes, and can be put right', async () => {
  const talk = startTalk('Tracking');
  await talk.says('position ya 671 DXT weka Dar');
  for (const later of ['bado', 'subiri kwanza']) expect((await talk.says(later)).message).toMatch(/^Sawa, nasubiri\./);
  expect((await talk.says('hapana bado yupo Chalinze')).message).toContain('T 671 DXT: Chalinze');
  expect((await talk.says('samahani, bado hajafika huko, yupo Mlandizi')).message).toContain('T 671 DXT: Mlandizi');
  expect((await talk.says('ooh samahani ni Kibaha sio Mlandizi')).message).toContain('T 671 DXT: Kibaha');
  expect(posted(talk, '/positions')).toEqual([]);
  await talk.says('ndio');
  expect(posted(talk, '/positions')).toMatchObject([{ body: { position: 'Kibaha' } }]);
  expect((await talk.says('mpaka sasa umerekodi nini')).message).toContain('T 671 DXT: Kibaha');
});

test('a yes is for all trucks that were shown, and for none beside a word that may turn it round', async () => {
  const talk = startTalk('Tracking');
  await talk.says('T 671 DXT amefika Makambako, mzigo sio wetu');
  await talk.says('ndio');
  expect(posted(talk, '/positions')).toEqual([]);
  await talk.says('T 671 DXT amefika Makambako na T 617 DAR yupo Chalinze, update position zao');
  await talk.says('617 sio Chalinze ni Kibaha');
  await talk.says('ndio');
  expect(posted(talk, '/positions')).toMatchObject([
    { body: { position: 'Makambako' } },
    { body: { position: 'Kibaha' } },
  ]);
});

test('a yes may say what the truck does there; where that has changed, it is shown first', async () => {
  const talk = startTalk('Tracking');
  await talk.says('T 671 DXT amefika Iringa');
  await talk.says('ndio, anapumzika');
  await talk.says('T 617 DAR amefika Iringa');
  expect((await talk.says('ndio ameondoka sasa hivi anaelekea Dodoma')).message).toContain('T 617 DAR: Iringa(moving)');
  expect(posted(talk, '/positions')).toMatchObject([{ body: { position: 'Iringa' } }]);
});

test.each([
  ['positions za sasa hivi: 671 DXT Morogoro, 617 DAR ameshafika Iringa', ['Morogoro', 'Iringa'], 0],
  ['gari zilipo jana: T 671 DXT - Morogoro, T 617 DAR - Dodoma', ['Morogoro', 'Dodoma'], 1],
  ['Omary Lema kanipigia, yupo Singida anakunywa chai, update location yake', ['Singida'], 0],
  ['post T 671 DXT: Ndola yard, ameanza kushusha', ['Ndola yard(offloading)'], 0],
  ['Dereva ametuma ujumbe, wameanza kushusha. Gari ni T 671 DXT, liko Ndola', ['Ndola(offloading)'], 0],
  ['T 671 DXT amevuka Tunduma, na T 617 DAR bado yupo Dodoma', ['Tunduma(moving)', 'Dodoma'], 0],
  ['Juma anasema Tunduma imevukwa na T 671 DXT jana, sasisha tafadhali', ['Tunduma(moving)'], 1],
  ['Please update the tracking for T 671 DXT, the driver says that he is in Dodoma now', ['Dodoma'], 0],
  ['T 671 DXT kapita Iringa, yuko Makambako saa hii', ['Makambako'], 0],
  ['T 671 DXT passed Iringa and is in Dodoma now', ['Dodoma'], 0],
  ['T 671 DXT na T 617 DAR zote zishaingia Morogoro saa hii, rekebisha', ['Morogoro', 'Morogoro'], 0],
  // What is yet to come is no place where it is.
  [
    'Dereva wa 671 DXT anasema ameshapita Iringa na yupo Dodoma, kesho asubuhi anaendelea Arusha, weka kwenye mfumo',
    ['Dodoma'],
    0,
  ],
  ['T 671 DXT amemaliza kupakia Kigali anaanza safari kesho', ['Kigali'], 0],
  ['T 671 DXT imepita Iringa asubuhi hii, dereva anasema atalala Morogoro', ['Iringa(moving)'], 0],
  ['Tracking ya asubuhi\nT 671 DXT - Singida\nT 617 DAR - amefika Dar', ['Singida', 'Dar'], 0],
])('behind "%s", a yes posts %j', async (words, places, daysAgo) => {
  const talk = startTalk('Tracking');
  await talk.says(words);
  expect(posted(talk, '/positions')).toEqual([]);
  await talk.says('ndio');
  const position_date = addCalendarDays(businessDay(), -daysAgo);
  expect(posted(talk, '/positions')).toMatchObject(places.map((position) => ({ body: { position, position_date } })));
});

test.each([
  'T 671 DXT ameanza safari yuko Chalinze',
  'position 671 dxt chalinze',
  'position: 671 chalinze',
  'T671 imefika Chalinze',
  'sogeza 671 DXT mpaka Chalinze',
  'post T 671 DXT ipo Chalinze',
  'weka T 671 DXT ipo Chalinze leo',
  'na T 671 DXT sasa yuko Chalinze',
  'T 671 DXT now at Chalinze',
  "the driver of T 671 DXT just called me, he's at Chalinze now, can you update his position",
  'T 671 DXT imetoka Dar asubuhi na sasa inakaribia, weka position Chalinze',
  'Nimeongea na Esther kwa simu, anasema T 671 DXT imeshafika Chalinze na gari liko salama.',
])('"%s" tells where a truck is', async (words) => {
  const talk = startTalk('Tracking');
  expect((await talk.says(words)).suggestions?.[0]).toMatch(
    /^Sasisha position ya lori T 671 DXT kuwa chalinze( leo)?$/i,
  );
});

test('beside another truck, in a yard or behind a border: the town is that of the books, or of the other truck', async () => {
  const talk = startTalk('Tracking');
  for (const [words, shown] of [
    ['T 742 DZG ipo Morogoro, T 977 DCF ipo nayo', ['T 742 DZG: Morogoro (', 'T 977 DCF: Morogoro (']],
    ['T 506 DAK gari tupu sasa ipo yard', ['T 506 DAK: Dar es Salaam yard (']],
    ['T 810 DVD imevuka mpaka leo asubuhi', ['T 810 DVD: Kasumbalesa(moving) (']],
    ['T 810 DVD kavuka Kasumbalesa jana jioni, sasa yupo likasi anaelekea lubumbashi', ['T 810 DVD: likasi (']],
  ] as const) {
    const { message } = await talk.says(words);
    expect(shown.filter((part) => !message.includes(part))).toEqual([]);
    await talk.says('ghairi');
  }
});

/** What is said, and what is posted: the plate, the place and how many days ago. */
test.each([
  ['Sasisha position ya T 810 DVD kuwa Morogoro tafadhali', ['T 810 DVD Morogoro 0']],
  ['update position of T 810 DVD to Ndola town as of yesterday evening', ['T 810 DVD Ndola town 1']],
  ['Weka position ya T 810 DVD kuwa Morogoro na T 105 DYL kuwa Iringa', ['T 810 DVD Morogoro 0', 'T 105 DYL Iringa 0']],
  ['Sasisha position ya T 810 DVD, T 105 DYL kuwa Tunduma', ['T 810 DVD Tunduma 0', 'T 105 DYL Tunduma 0']],
  ['Sasisha position ya T 810 DVD kuwa Morogoro, dereva analala', []],
  ['Sasisha position ya T 810 DVD kuwa Morogoro kesho', []],
  ['Sasisha position ya T 810 DVD kuwa Morogoro?', []],
  ['t810dvd iko wap', []],
  ['Sasisha position ya T 810 DVD kuwa wpi', []],
])('"%s" posts %j', async (words, positions) => {
  const talk = startTalk('Tracking');
  const { message } = await talk.says(words);
  const { routes } = talk.side.records;
  const told = posted(talk, '/positions').map(({ body }) => {
    const sent = isJsonRecord(body) ? body : {};
    const route = routes.find(({ id }) => id === sent.route_id);
    const daysAgo = (Date.parse(businessDay()) - Date.parse(`${sent.position_date}`)) / 86_400_000;
    return `${route?.truck_registration_number} ${sent.position} ${daysAgo}`;
  });
  expect(told).toEqual(positions);
  if (/ wa?pi?$/.test(words)) expect(message).toMatch(/^Lori T 810 DVD\n/);
});

test.each([
  ['Ongeza mteja Jumbo namba 0712345678', { customer_name: 'Jumbo', phone_number: '0712345678' }],
  [
    'tengeneza customer anaitwa Rungwe Tea Packers, contact yake 0754318220',
    { customer_name: 'Rungwe Tea Packers', phone_number: '0754318220' },
  ],
  [
    'sajili supplier mpya Kimara Tyres 0788 001 122 Kimara tafadhali',
    { supplier_name: 'Kimara Tyres', phone_number: '0788001122', location: 'Kimara' },
  ],
  [
    'supplier mpya Chalinze Truck Wash, garage, simu 0713 660 145, chalinze',
    { supplier_name: 'Chalinze Truck Wash', supplier_type: 'Garage', phone_number: '0713660145', location: 'chalinze' },
  ],
  [
    'add supplier Kilwa Lubricants spare parts 0713 884 120',
    { supplier_name: 'Kilwa Lubricants', supplier_type: 'Spare parts', phone_number: '0713884120' },
  ],
  [
    'ongeza supplier Songwe Tyre House wapo Tunduma, ni wa tairi, 0767 310 442',
    { supplier_name: 'Songwe Tyre House', supplier_type: 'Tyres', phone_number: '0767310442', location: 'Tunduma' },
  ],
  [
    'kuna jamaa wa matairi pale Tunduma anaitwa Songwe Tyre Point tutaanza kuchukua kwake, muweke kwa suppliers',
    { supplier_name: 'Songwe Tyre Point', supplier_type: 'Tyres', location: 'Tunduma' },
  ],
  [
    'add supplier Same Auto Electric, ni garage ya Same Kilimanjaro, tel 0767112908',
    { supplier_name: 'Same Auto Electric', supplier_type: 'Garage', location: 'Same Kilimanjaro' },
  ],
  [
    'Ongeza supplier mpya anaitwa Makole Auto Electric, ni gereji ya umeme wa magari Dodoma',
    { supplier_name: 'Makole Auto Electric', supplier_type: 'Garage', location: 'Dodoma' },
  ],
  [
    'sajili mteja Ulanga Timber, Mahenge, 0755 111 222',
    { customer_name: 'Ulanga Timber', phone_number: '0755111222', location: 'Mahenge' },
  ],
  ['ongeza supplier Simba Spares', { supplier_name: 'Simba Spares', supplier_type: 'Spare parts' }],
  [
    'ongeza supplier wa mafuta Segera Fuel Point, wako Segera',
    { supplier_name: 'Segera Fuel Point', supplier_type: 'Fuel', location: 'Segera' },
  ],
  [
    'Ongeza mteja: Kilwa Salt Works, simu 0712 445 566, yupo Kilwa, VRN na email hana',
    { customer_name: 'Kilwa Salt Works', phone_number: '0712445566', location: 'Kilwa' },
  ],
  [
    'ongeza mteja Kilombero Rice Mills, kampuni, Ifakara, contact ni Salome Mgaya 0700812345',
    { customer_name: 'Kilombero Rice Mills', location: 'Ifakara', contact_person_name: 'Salome Mgaya' },
  ],
  [
    'add customer called Bahari Foods, email info@bahari.example, based in Mtwara',
    { customer_name: 'Bahari Foods', email: 'info@bahari.example', location: 'Mtwara' },
  ],
])('"%s" stores what was said', async (words, stored) => {
  const talk = startTalk('Clerk');
  await talk.says(words);
  await talk.says('ndio');
  expect(talk.side.bookings.map(({ body }) => body)).toMatchObject([stored]);
});

test('a refused customer waits on and can be put right; the trail has what was recorded, and nothing else', async () => {
  const talk = startTalk('Clerk');
  const [known] = talk.side.records.customers;
  await talk.says(`Ongeza mteja ${known?.customer_name} simu 0712345678`);
  expect((await talk.says('ndio')).message).toContain('Another customer has this name');
  expect((await talk.says('Shughuli za AI')).message).toMatch(/^Hakuna shughuli/);
  await talk.says('jina Velmora Foods');
  await talk.says('ndio');
  expect(posted(talk, '/customers')).toMatchObject([
    { body: { customer_name: 'Velmora Foods', phone_number: '0712345678' } },
  ]);
  await talk.says('Hamisha 300000 kutoka Gurudumu kwenda Kibaha');
  await talk.says('ndio');
  const trail = (await talk.says('Shughuli za AI')).message.split('\n').slice(1);
  expect(trail).toEqual([expect.stringContaining('TZS 300,000'), expect.stringContaining('Ongeza mteja')]);
});

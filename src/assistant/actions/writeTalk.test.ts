import { isJsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';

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
  expect((await talk.says('tin 133-221-540')).message).toContain('• TIN: 133-221-540\n');
  expect((await talk.says('0754 221 909')).message).toContain('• Simu: 0754221909\n');
  await talk.says('ndio');
  expect(posted(talk, '/customers').map(({ body }) => body)).toMatchObject([
    { customer_name: 'Songwe Spares', tin: '133-221-540' },
  ]);
});

test('while nobody knows whether it is stored, it waits; whoever leaves it is told', async () => {
  const talk = startTalk('Clerk');
  await talk.says('Ongeza mteja Velmora Haulage');
  // The customer list loads before the new customer is sent, but fails afterwards.
  let reads = 0;
  const afterFirst = () => {
    reads += 1;
    return reads > 1;
  };
  talk.faults.add({ path: '/customers', method: 'GET', fault: { kind: 'status', status: 500 }, when: afterFirst });
  talk.faults.add({ path: '/customers', method: 'POST', fault: { kind: 'lost reply' } });
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika kama mteja "Velmora Haulage" amehifadhiwa/);
  talk.restart();
  expect((await talk.says('Fungua trucks')).message).toMatch(/huenda imerekodiwa/);
  talk.faults.clear();
  await talk.says('Ongeza mteja Velmora Haulage');
  expect((await talk.says('ndio')).message).toMatch(/ameongezwa kwa mafanikio/);
  expect(posted(talk, '/customers')).toHaveLength(1);
});

test.each([
  ['bado ipo Kabanga, hakuna kilichobadilika', 'Kabanga', 'hakuna kilichobadilika'],
  ['yupo Tunduma border, foleni kubwa', 'Tunduma border', 'foleni kubwa'],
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
  expect((await talk.says(command)).message).toMatch(/^Hatuna uhakika kama position "Morogoro Mjini" imehifadhiwa/);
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
  await talk.says('T 671 DXT amefika Dar');
  for (const later of ['bado', 'subiri kwanza']) expect((await talk.says(later)).message).toMatch(/^Sawa, nasubiri\./);
  expect((await talk.says('hapana bado yupo Chalinze')).message).toContain('T 671 DXT: Chalinze');
  expect(posted(talk, '/positions')).toEqual([]);
  await talk.says('ndio');
  expect(posted(talk, '/positions')).toMatchObject([{ body: { position: 'Chalinze' } }]);
});

test.each([
  'T 671 DXT ameanza safari yuko Chalinze',
  'position 671 dxt chalinze',
  'sogeza 671 DXT mpaka Chalinze',
  'na T 671 DXT sasa yuko Chalinze',
])('"%s" tells where a truck is', async (words) => {
  const talk = startTalk('Tracking');
  expect((await talk.says(words)).suggestions?.[0]).toMatch(/^Sasisha position ya lori T 671 DXT kuwa chalinze$/i);
});

/** What the user says, and which positions are saved: plate, place and how many days ago. */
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
    'sajili supplier mpya Kimara Tyres 0788 001 122 Kimara tafadhali',
    { supplier_name: 'Kimara Tyres', phone_number: '0788001122', location: 'Kimara' },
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

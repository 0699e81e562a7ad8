import { read } from '@e965/xlsx';

import { storedFiles } from '../../../test/platform/fileStore';
import { printedDocuments, setHtmlPrinter } from '../../../test/platform/htmlPrinter';
import { sharedFiles } from '../../../test/platform/shareSheet';
import { startTalk, type Talk } from '../../../test/talk';
import { truckOwnerReportExportLabel } from '../../records/owners/ownerReportFigures';
import { handOverFile } from '../../reports/sharing/finishedFiles';

beforeEach(() => {
  jest.useFakeTimers();
  sharedFiles.length = 0;
});

const names = () => sharedFiles.map(({ location }) => location.replace('file:///cache/', '').replace(/-\d{13}/, ''));

/** The cells of the workbook that was shared last. */
function lastWorkbook(): string {
  const file = storedFiles.get(sharedFiles.at(-1)?.location ?? '');
  return JSON.stringify(read(file).Sheets);
}

function countReads({ faults }: Talk, path: string): () => number {
  let reads = 0;
  faults.add({
    path,
    fault: { kind: 'no connection' },
    when: () => {
      reads += 1;
      return false;
    },
  });
  return () => reads;
}

test('rows that were shown leave as they were read, in any format and after a restart', async () => {
  const talk = startTalk('Accountant');
  const reads = countReads(talk, '/customers');
  expect((await talk.says('Nipe data ya wateja Kopa')).message).toMatch(/^📊 Customers — Kopa — 1 mstari\n/);
  talk.restart();
  const read = reads();
  for (const words of ['Excel, pdf siwezi kuedit', 'CSV', 'PDF nimuonyeshe mteja']) await talk.says(words);
  expect([names(), reads()]).toEqual([['customers_Kopa.xlsx', 'customers_Kopa.csv', 'customers_Kopa.pdf'], read]);
  await talk.says('Toa trucks CSV');
  expect(names().at(-1)).toBe('trucks_data.csv');
  await talk.says('Orodha ya suppliers kwa excel');
  expect(names().at(-1)).toBe('suppliers_data.xlsx');
});

test('behind a question without an answer, no older list leaves before it is named', async () => {
  const talk = startTalk('Accountant');
  await talk.says('Nipe data ya wateja Kopa');
  await talk.says('ni nani aliyezisaini karatasi za forodha?');
  await talk.says('asante');
  expect((await talk.says('toa excel')).message).toMatch(/sikukijibu.*\n.*Customers — Kopa — 1 mstari/);
  expect(names()).toEqual([]);
  await talk.says('ndio');
  await talk.says('hawa jamaa wananichosha kweli');
  await talk.says('csv');
  expect(names()).toEqual(['customers_Kopa.xlsx', 'customers_Kopa.csv']);
});

test.each([
  [
    ['nani yuko kasumbalesa', 'na tunduma?', 'nitumie hiyo ya kasumbalesa kwa excel'],
    '5 mstari kutoka Safari zilizo wazi — Kasum',
  ],
  [['magari yanayorudi dar', 'la T 617 DAR limefika wapi', 'nipe hiyo orodha ya yanayorudi kwa pdf'], '12 mstari'],
  [['requests za madereva zinazosubiri kwa excel'], '14 mstari kutoka Maombi ya malipo'],
  [['requests za madereva zinazosubiri kwa excel'], '3 mstari kutoka Maombi ya diesel'],
])('%j hands out the list that the same words tell', async (turns, told) => {
  const talk = startTalk('Clerk');
  let message = '';
  for (const words of turns) ({ message } = await talk.says(words));
  expect(message).toContain(told);
  expect(sharedFiles).toHaveLength(1);
});

test('a preview tells what the file will hold, and a yes still knows who gets it', async () => {
  const talk = startTalk('Accountant');
  const paid = talk.side.records.invoices.filter(({ status }) => status === 'paid');
  const count = `${paid.length}`;
  expect((await talk.says('invoice zilizolipwa excel kwa WhatsApp')).message).toContain(`(paid) — ${count} row(s)`);
  const { message } = await talk.says('ndio');
  expect(message).toBe(`Exported ${count} invoice row(s) to Excel (paid). Pick WhatsApp on the share sheet.`);
  expect(sharedFiles.at(-1)?.dialogTitle).toMatch(/^WhatsApp — /);
  const [first] = paid;
  expect(lastWorkbook()).toContain(first?.invoice_number);
  expect((await talk.says('Bank details ya Kilimo TZS kwa WhatsApp')).message).toMatch(/^Nitatoa bank details PDF:/);
  await talk.says('ndio');
  expect(printedDocuments.at(-1)?.html).toContain('QIM TRANSPORT collections');
});

test('what comes in pages is counted whole, and never exported in part', async () => {
  const talk = startTalk('Admin');
  const { length } = talk.side.records.personalExpenses;
  const words = 'Toa personal expenses Excel';
  expect((await talk.says(words)).message).toContain(`${length} mstari`);
  const before = sharedFiles.length;
  let page = 0;
  talk.side.records.personalExpenses.push(...talk.side.records.personalExpenses, ...talk.side.records.personalExpenses);
  for (const [place, row] of talk.side.records.personalExpenses.entries()) {
    talk.side.records.personalExpenses[place] = { ...row, id: `${place}` };
  }
  talk.faults.add({
    path: '/personal-expenses',
    fault: { kind: 'status', status: 403 },
    when: () => {
      page += 1;
      return page > 1;
    },
  });
  await expect(talk.says(words)).rejects.toThrow('Not all rows of');
  expect(sharedFiles).toHaveLength(before);
});

test.each([
  ['Clerk', 'truck owner report Mariam', /^Truck owner report is available to Admin, Accountant and Truck owner only/],
  ['Truck Owner', 'truck owner report Juma', 'No truck owner matched "Juma". Try: Mariam Shayo'],
  [
    'Truck Owner',
    'Export all truck owners balance report PDF',
    /^All truck owners balance export is Admin and Accountant only/,
  ],
  ['Truck Owner', 'Nipe data ya wateja', 'Huna ruhusa ya Customers.'],
  ['Truck Owner', 'Export bank balance report PDF', 'Your role cannot access bank accounts.'],
])('%s hears of "%s" only what is theirs', async (role, words, answer) => {
  const { message, session } = await startTalk(role).says(words);
  expect(message).toEqual(answer instanceof RegExp ? expect.stringMatching(answer) : answer);
  expect([session.pendingAction, sharedFiles]).toEqual([null, []]);
});

test('a list is mailed once, and a lost answer is no failure', async () => {
  const talk = startTalk('Admin');
  const words = 'Nitumie invoice hazijalipwa kwa email';
  await talk.says(words);
  expect((await talk.says('ndio')).message).toMatch(/Emailed \d+ invoice row\(s\) \(unpaid\) to \S+ as Excel\.$/);
  talk.faults.add({ path: '/assistant/send-email', fault: { kind: 'lost reply' } });
  await talk.says(words);
  expect((await talk.says('ndio')).message).toMatch(/^Haijulikani kama barua pepe imetumwa/);
  expect(talk.side.bookings.filter(({ path }) => path === '/assistant/send-email')).toHaveLength(2);
});

test.each([
  'nitumie invoice za Twiga Tiles ambazo hazijalipwa kwenye email',
  'nitumie email ya magari yaliyoharibika',
  'Email me the open invoices of Twiga Tiles',
  'Send the October payroll to my email',
  'nipe invoice za Twiga Tiles pdf kwa email sasa hivi',
  'Nitumie ripoti ya truck owner Mariam Shayo kwa email',
])('"%s" is mailed only after a yes', async (words) => {
  const talk = startTalk('Admin');
  const mails = () => talk.side.bookings.filter(({ path }) => path.includes('email')).length;
  expect((await talk.says(words)).message).toContain('Thibitisha?');
  expect((await talk.says('asante sana')).message).toContain('Thibitisha?');
  expect(mails()).toBe(0);
  await talk.says('ndio');
  expect(mails()).toBe(1);
});

test.each([
  'tuma statement ya Jengo Cement kwa email yao',
  'watumie Jengo Cement list ya invoice zao ambazo hawajalipa, kwa ile email yao ya accounts, pdf',
  'Email the unpaid invoices of Jengo Cement to accounts@jengo.example',
])('"%s" is mailed to nobody, and its file is at hand', async (words) => {
  const talk = startTalk('Accountant');
  expect((await talk.says(words)).message).toContain('si kwa mtu mwingine');
  await talk.says('ndio');
  expect(talk.side.bookings).toEqual([]);
  await talk.says('Toa PDF');
  expect(names()).toEqual([expect.stringContaining('Jengo_Cement')]);
});

/** What is said, and the file that the last message hands out. */
test.each([
  ['Nipe data ya wateja / Routes bila invoice / toa Excel', 'routes_needing_invoice.xlsx'],
  ['Nipe data ya wateja / asante / tuma kwa whatsapp', 'customers_data.pdf'],
  ['Nipe data ya wateja / T 810 DVD iko wapi? / toa Excel', undefined],
  ['Nipe data ya wateja / what will the price of gold be / send me that list as pdf / yes', 'customers_data.pdf'],
  ['Nipe data ya wateja / Nani hajalipa / Export PDF', 'debtors_data.pdf'],
  ['Toa invoice za Twiga Tiles pdf / sio pdf, excel', 'invoices_Twiga_Tiles.xlsx'],
  ['invoice hazijalipwa / naomba excel yake', 'invoices_data.xlsx'],
  ['invoice hazijalipwa / great, put that in a pdf for me', 'invoices_data.pdf'],
  ['Kopa Ridge wanadaiwa / Mlima Steel nao / pdf ya list zao wote wawili', 'invoices_data.pdf'],
  // Of an owner, it is the whole account, and no profit of trucks.
  ['Ripoti ya Mariam Shayo ya mwezi huu / toa PDF', `${truckOwnerReportExportLabel('Mariam Shayo')}.pdf`],
  [
    'Ripoti ya Esther Swai ya mwezi uliopita / gari ipi ina faida zaidi / mpe PDF',
    `${truckOwnerReportExportLabel('Esther Swai')}.pdf`,
  ],
  ['Personal expense Esther Swai 50000 / ndio / tuma kwa whatsapp', 'Esther_Swai_50000.pdf'],
  ['Personal expense Esther Swai 50000 / ndio / Nipe data ya wateja / Export PDF', 'customers_data.pdf'],
])('%s', async (said, file) => {
  const talk = startTalk('Admin');
  for (const words of said.split(' / ')) {
    sharedFiles.length = 0;
    await talk.says(words);
  }
  expect(names()).toEqual(file ? [file] : []);
});

test('a file holds each part of the answer, also after a restart', async () => {
  const talk = startTalk('Accountant');
  await talk.says('how much does Mlima Steel owe us and when did they last pay');
  talk.restart();
  await talk.says('mpe excel');
  for (const part of ['Invoice hazijalipwa', 'Malipo yaliyopokelewa']) expect(lastWorkbook()).toContain(`"${part}`);
});

test('no file leaves with a reply that has no answer', async () => {
  const talk = startTalk('Accountant');
  await talk.says('invoice za Kopa');
  expect((await talk.says('list of trucks at the border in excel like that')).message).toMatch(/^Sijapata jibu/);
  expect(names()).toEqual([]);
});

test.each([
  // What each row shall tell, and which one comes first, names no other list.
  ['invoice za Kopa ambazo hazijalipwa / nitumie excel yenye salio la kila moja', '32 mstari kutoka Invoice hazijal'],
  ['safari zilizofungwa ambazo hazina invoice / excel pls, with truck customer na route', '17 mstari kutoka Going/re'],
  ['invoice za Kopa ambazo hazijalipwa / send me that list in excel oldest first', '32 mstari kutoka Invoice hazijal'],
  ['top 5 customers this year / iweke kwenye pdf nina kikao saa nane', '5 mstari kutoka Invoice — mwaka huu'],
  // The list that was told before the last one
  [
    'order za Fundi hazijalipwa / gharama zao za mwezi huu / send me those Fundi orders in excel',
    '4 mstari kutoka Order',
  ],
  // What each customer's come to, and then the invoices themselves
  ['top 5 wateja mwezi huu / excel ya invoice zao', '61 mstari kutoka Invoice — Mlima Steel & Pipes · Kopa Ridge'],
  ['wateja wanaodaiwa zaidi ya siku 30 / excel, invoice zao moja moja sio jumla', '58 mstari kutoka Invoice hazijal'],
  // What is only understood as a question
  ['safari zilizofungwa bila invoice / za december tu kwa excel', '7 mstari kutoka Going/return bila invoice'],
  // Two lists that went on with nothing
  [
    'which trucks have insurance ending in january / any on the road now with insurance already expired? / put both in one excel for the insurance people',
    '10 mstari kutoka Hati za bima — January 2027, na 5 mstari',
  ],
  [
    'bima zilizoisha / safari zilizo wazi / LATRA zilizoisha / weka zote zilizoisha kwenye excel moja nimpe Godfrey',
    '6 mstari kutoka Hati za bima, zilizoisha, na 11 mstari kutoka Hati za LATRA, zilizoisha — ime',
  ],
  [
    'diesel tuliyonunua Nuru Isaka december excel / na Tunduma / ziweke pamoja kwenye faili moja',
    '36 mstari kutoka Gharama za Diesel — Nuru Petroleum Isaka · December 2026, na 35 mstari',
  ],
  ['invoice za Mto Copper zote / excel of the unpaid ones only', 'Exported 12 invoice row(s) to Excel (unpaid, Mto'],
  ['statement ya Jengo Cement ya mwezi wa kumi na mbili kwa pdf', 'Jengo Cement Works · December 2026'],
  ['statement ya QIM collections since monday, pdf', '5 mstari kutoka Miamala — QIM TRANSPORT collections'],
  // Others are all of them.
  ['invoice za Kopa ambazo hazijalipwa / nipe excel ya wateja wote', '14 mstari kutoka Customers'],
])('%s', async (said, told) => {
  const talk = startTalk('Accountant');
  let message = '';
  for (const words of said.split(' / ')) ({ message } = await talk.says(words));
  expect(message).toContain(told);
});

test('a file tells the columns that were named, of each row', async () => {
  const talk = startTalk('Accountant');
  await talk.says(
    'excel ya matumizi yote ya jana kwa kila gari, iwe na aina ya matumizi, supplier na kama imelipwa au bado',
  );
  const sheet = lastWorkbook();
  for (const cell of ['T 355 DNJ', 'Border clearance', 'Rusumo Border Services', 'unpaid amount'])
    expect(sheet).toContain(`"${cell}"`);
  await talk.says('magari yaliyo border');
  await talk.says('excel with driver phone');
  expect(lastWorkbook()).toContain('"0700311856"');
});

test('a file gets the columns that are asked for right below it, and none is left out in silence', async () => {
  const talk = startTalk('Accountant');
  await talk.says('excel ya invoice za Twiga hazijalipwa');
  await talk.says('ongeza column ya dereva');
  expect(lastWorkbook()).toContain('"Agnes Mfinanga"');
  await talk.says('orodha ya wateja wanaodaiwa excel');
  await talk.says('weka na namba za simu');
  expect(lastWorkbook()).toContain('"0700100121"');
  expect((await talk.says('ongeza na idadi ya safari za kila gari hapo')).message).toMatch(/^Safu \(columns\)/);
  await talk.says('diesel ya december excel');
  expect((await talk.says('ongeza na matairi')).message).toMatch(/^✓ 156 mstari/);
  expect((await talk.says('sort by supplier')).message).toMatch(/^✓ 156 mstari/);
});

test('a file for each truck has its costs one by one, and what they come to', async () => {
  const talk = startTalk('Accountant');
  const both = '✓ 438 mstari kutoka Gharama — December 2026, na 56 mstari kutoka';
  expect((await talk.says('nahitaji expenses zote za december kwenye excel, kila gari')).message).toContain(both);
  await talk.says('which customer has most unpaid invoices older than 30 days');
  expect((await talk.says('send me all in excel, oldest first')).message).toMatch(/^✓ 58 mstari/);
});

test('behind other columns, "unpaid" is one, too, and chooses no rows', async () => {
  const talk = startTalk('Accountant');
  const table = 'excel of all expenses for december with truck no, supplier, amount and whats still unpaid';
  expect((await talk.says(table)).message).toMatch(/^✓ 438 mstari kutoka Gharama/);
  expect(names()).toEqual(['expenses_data.xlsx']);
});

test('a file of what was told holds just that, whatever it is wanted for', async () => {
  const talk = startTalk('Management');
  await talk.says("how much did mariam shayo's trucks make in december after expenses");
  const parts = 'send me the truck breakdown as pdf, she is coming to the office at 3';
  expect((await talk.says(parts)).message).toMatch(/^✓ 12 mstari kutoka Faida — Mariam Shayo/);
});

test('a file with a part of the rows says so', async () => {
  const talk = startTalk('Admin');
  await talk.says('Nipe data ya expenses');
  expect((await talk.says('toa Excel')).message).toMatch(/^✓ 500 kati ya \d{3} mstari/);
});

test('any answer can be mailed, in the format that was asked for', async () => {
  const talk = startTalk('Accountant');
  await talk.says('safari zilizochelewa');
  expect((await talk.says('nitumie kwa email')).message).toMatch(/^Kwa barua pepe: Nita-export Safari .* \(Excel\)/);
  await talk.says('sio excel, pdf');
  expect((await talk.says('ok asante')).message).toMatch(/^Bado sijafanya hivi/);
  expect((await talk.says('ndio')).message).toMatch(/^Nimetuma trips_data\.pdf kwa /);
  const [mail] = talk.side.bookings.filter(({ path }) => path === '/assistant/send-email');
  expect(mail?.body).toMatchObject({ attachments: [{ filename: 'trips_data.pdf', content_type: 'application/pdf' }] });
  expect(sharedFiles).toEqual([]);
});

test('no mail takes along what its user made elsewhere meanwhile', async () => {
  const talk = startTalk('Accountant');
  storedFiles.set('file:///cache/payroll.pdf', 'salaries');
  setHtmlPrinter(() => void handOverFile('file:///cache/payroll.pdf', {}));
  await talk.says('safari zilizochelewa');
  await talk.says('nitumie kwa email pdf');
  expect((await talk.says('ndio')).message).toContain('sijatuma barua pepe');
  setHtmlPrinter();
  expect(talk.side.bookings.filter(({ path }) => path === '/assistant/send-email')).toEqual([]);
  expect(names()).toContain('payroll.pdf');
});

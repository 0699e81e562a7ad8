import { read } from '@e965/xlsx';

import { storedFiles } from '../../../test/platform/fileStore';
import { printedDocuments, setHtmlPrinter } from '../../../test/platform/htmlPrinter';
import { sharedFiles } from '../../../test/platform/shareSheet';
import { startTalk, type Talk } from '../../../test/talk';
import { shareOrCollectFile } from '../../reports/sharing/shareOrCollectFile';

beforeEach(() => {
  jest.useFakeTimers();
  sharedFiles.length = 0;
});

const names = () => sharedFiles.map(({ location }) => location.replace('file:///cache/', '').replace(/-\d{13}/, ''));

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
  for (const words of ['Toa Excel', 'CSV', 'PDF tafadhali']) await talk.says(words);
  expect([names(), reads()]).toEqual([['customers_Kopa.xlsx', 'customers_Kopa.csv', 'customers_Kopa.pdf'], read]);
  await talk.says('Toa trucks CSV');
  expect(names().at(-1)).toBe('trucks_data.csv');
  await talk.says('Orodha ya suppliers kwa excel');
  expect(names().at(-1)).toBe('suppliers_data.xlsx');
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
  await expect(talk.says(words)).rejects.toThrow('Couldn’t load all rows of');
  expect(sharedFiles).toHaveLength(before);
});

test.each([
  [
    'Clerk',
    'truck owner report Mariam',
    /^Only administrators, accountants and truck owners can get truck owner reports/,
  ],
  ['Truck Owner', 'truck owner report Juma', 'No truck owner matched "Juma". Try: Mariam Shayo'],
  [
    'Truck Owner',
    'Export all truck owners balance report PDF',
    /^Only administrators and accountants can export the balances of all truck owners/,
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
  expect((await talk.says('ndio')).message).toMatch(/^Hatuna uhakika kama email imetumwa/);
  expect(talk.side.bookings.filter(({ path }) => path === '/assistant/send-email')).toHaveLength(2);
});

test.each([
  'nitumie invoice za Twiga Tiles ambazo hazijalipwa kwenye email',
  'nitumie email ya magari yaliyoharibika',
  'Email me the open invoices of Twiga Tiles',
  'nipe invoice za Twiga Tiles pdf kwa email sasa hivi',
  'Nitumie ripoti ya truck owner Mariam Shayo kwa email',
])('"%s" is mailed only after a yes', async (words) => {
  const talk = startTalk('Admin');
  const mails = () => talk.side.bookings.filter(({ path }) => path.includes('email')).length;
  expect((await talk.says(words)).message).toContain('Thibitisha?');
  expect(mails()).toBe(0);
  await talk.says('ndio');
  expect(mails()).toBe(1);
});

test('a mail never seems to go to the customer', async () => {
  const talk = startTalk('Accountant');
  const { message } = await talk.says('tuma statement ya Jengo Cement kwa email yao');
  expect(message).toContain('To: ndani ya kampuni, si kwa mteja');
});

/** What the user says, and which file the last message exports. */
test.each([
  ['Nipe data ya wateja / Routes bila invoice / toa Excel', 'routes_needing_invoice.xlsx'],
  ['Nipe data ya wateja / asante / tuma kwa whatsapp', 'customers_data.pdf'],
  ['Nipe data ya wateja / T 810 DVD iko wapi? / toa Excel', undefined],
  ['Nipe data ya wateja / Nani hajalipa / Export PDF', 'debtors_data.pdf'],
  ['Toa invoice za Twiga Tiles pdf / sio pdf, excel', 'invoices_Twiga_Tiles.xlsx'],
  ['invoice hazijalipwa / naomba excel yake', 'invoices_data.xlsx'],
  ['Toa wasambazaji karatasi', 'suppliers_data.xlsx'],
  ['Export cash withdraws CSV', 'banks_data.csv'],
  ['Nipe data ya personal expenses / toa Excel', 'personal_expenses_data.xlsx'],
  ['Nipe PDF ya akaunti ya Fuel float', 'bank_details_Ziwa_Commercial_Bank_Fuel_float_08206021411.pdf'],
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

test('a file with a part of the rows says so', async () => {
  const talk = startTalk('Admin');
  await talk.says('Nipe data ya expenses');
  expect((await talk.says('toa Excel')).message).toMatch(/^✓ 500 kati ya \d{3} mstari/);
});

test('any answer can be mailed, in the format that was asked for', async () => {
  const talk = startTalk('Accountant');
  await talk.says('safari zilizochelewa');
  expect((await talk.says('nitumie kwa email')).message).toMatch(/^Kwa email: Nita-export Safari .* \(Excel\)/);
  await talk.says('sio excel, pdf');
  expect((await talk.says('ndio')).message).toMatch(/^Nimetuma trips_data\.pdf kwa /);
  const [mail] = talk.side.bookings.filter(({ path }) => path === '/assistant/send-email');
  expect(mail?.body).toMatchObject({ attachments: [{ filename: 'trips_data.pdf', content_type: 'application/pdf' }] });
  expect(sharedFiles).toEqual([]);
});

test('no mail takes along what its user made elsewhere meanwhile', async () => {
  const talk = startTalk('Accountant');
  storedFiles.set('file:///cache/payroll.pdf', 'salaries');
  setHtmlPrinter(() => void shareOrCollectFile('file:///cache/payroll.pdf', {}));
  await talk.says('safari zilizochelewa');
  await talk.says('nitumie kwa email pdf');
  expect((await talk.says('ndio')).message).toContain('sijatuma email');
  setHtmlPrinter();
  expect(talk.side.bookings.filter(({ path }) => path === '/assistant/send-email')).toEqual([]);
  expect(names()).toContain('payroll.pdf');
});

/*
 * Drives the whole chat against the review service of the tests and checks what becomes of files
 * that wait for a word from their user. Each test opens its own chat, gives it made-up workbooks,
 * picture texts or PDF texts, and then talks to it. Time is faked, so after a file is handed over
 * the chat has to be settled before its state or last reply is read. Whether files still wait is
 * read from `held` in the chat's store, and what was booked from the service's `bookings`.
 */
import { utils, write } from '@e965/xlsx';

import { accountWithRole } from '../../../review-service/records/accounts';
import { issueToken } from '../../../review-service/sessionTokens';
import { fastForward } from '../../../test/fastForward';
import { storedTexts } from '../../../test/platform/keyValueStore';
import { pdfs } from '../../../test/platform/pdfText';
import { pictures } from '../../../test/platform/textRecognition';
import { startTalk } from '../../../test/talk';
import { createChat } from '../screen/chat';
import { createChatStorage } from '../screen/chatStorage';
import { buildAssistantUserContext } from '../turn/userContext';
import type { UploadedFile } from './upload';

// Timers stand still unless a test moves them, which is why `settled` advances the clock itself.
// The fixed day also puts the March rows below in the current month.
jest.useFakeTimers({ now: new Date('2026-03-10T09:00:00Z') });

type Rows = readonly (readonly (string | number)[])[];

/**
 * Each further argument becomes a sheet. They are appended without a name, so the library calls
 * them Sheet1, Sheet2 and so on, and "Karatasi Sheet2" below relies on that. The content travels
 * in `file`; `uri` stays empty.
 */
function workbook(name: string, ...sheets: readonly Rows[]): UploadedFile {
  const book = utils.book_new();
  for (const rows of sheets) utils.book_append_sheet(book, utils.aoa_to_sheet(rows.map((row) => [...row])));
  return { uri: '', name, kind: 'excel', file: new File([write(book, { type: 'array', bookType: 'xlsx' })], name) };
}

const expenses = workbook('march.xlsx', [
  ['Date', 'Expense type', 'Qty', 'Unit price', 'Total', 'Truck', 'Supplier'],
  ['2026-03-02', 'Diesel', 100, 3000, 300_000, 'T123ABC', 'PUMA'],
]);

/** The complete chat of an accountant, with the review service behind it. */
async function openChat() {
  // The storage is keyed by account and role, which are the same in each test, so what an earlier
  // test stored has to go before the chat opens.
  storedTexts.clear();
  const { side } = startTalk();
  const account = accountWithRole(side.records.accounts, 'Accountant');
  const context = buildAssistantUserContext({ ...account, role: account.role_name }, account.role_name);
  const user = { token: issueToken(account, 'live', 'chat'), roles: account.role_names, context };
  // Tabs and modules land in one list, in the order in which the chat opened them.
  const opened: string[] = [];
  const chat = createChat(user, createChatStorage(account.id, account.role_name), {
    openTab: (tab) => opened.push(tab),
    openModule: (id) => opened.push(id),
  });
  await fastForward(chat.open());
  // Moves the fake clock in steps of 50 ms until the chat is idle, then gives the text of its last
  // message, or an empty string if there is none.
  const settled = async () => {
    while (chat.store.getState().isBusy) await jest.advanceTimersByTimeAsync(50);
    return chat.store.getState().messages.at(-1)?.text ?? '';
  };
  // `send` is not awaited: `settled` looks at `isBusy` straight after it, so the chat has to be
  // busy by the time `send` returns.
  const say = (words: string) => {
    chat.send(words);
    return settled();
  };
  // Gives undefined, not an empty list, once no files are held; the tests use that to see that a
  // file is gone.
  const names = () => chat.store.getState().held?.files.map(({ name }) => name);
  return { chat, say, settled, side, opened, names };
}

test('a withdrawal is booked while a workbook waits; the workbook takes only words about it, and goes with "ghairi"', async () => {
  const { chat, say, settled, side, opened, names } = await openChat();
  const [account] = side.records.bankAccounts.filter(({ currency }) => currency === 'TZS');
  const summary = await say(`toa 50000 kutoka ${account?.bank_name} ${account?.account_name} maelezo chai`);
  expect(summary).toContain('50,000');
  chat.hold([expenses]);
  await settled();
  // Counted after the withdrawal was summed up, so the checks below see only what a yes adds:
  // nothing with the first, one booking with the second.
  const before = side.bookings.length;
  // The last reply asks about the file, so a yes only shows the withdrawal again.
  expect(await say('ndio')).toContain('50,000');
  expect(side.bookings).toHaveLength(before);
  await say('ndio');
  expect(side.bookings).toHaveLength(before + 1);
  expect(await say('asante')).toMatch(/^Karibu/);
  await say('Fungua trips');
  expect([opened, names()]).toEqual([['trips'], ['march.xlsx']]);
  // Words that tell what the workbook is for have it read, and from then on it is no longer held.
  expect(await say('diesel expense')).toContain('march.xlsx');
  expect(names()).toBeUndefined();
  // Drops what the reading left open, so that the next "ghairi" can only mean the workbook that is
  // held anew.
  await say('ghairi');
  chat.hold([expenses]);
  await settled();
  expect(await say('ghairi')).toBe('Sawa, nimeiacha: march.xlsx.');
  expect(names()).toBeUndefined();
  chat.hold([expenses]);
  await settled();
  // The only row of the workbook is diesel, so leaving diesel out leaves exactly 1 line unposted.
  expect(await say('weka zote isipokuwa diesel')).toContain('haitachapishwa: 1');
});

test('while a withdrawal asks for its account, a statement that waits for its customer takes no answer', async () => {
  const { chat, say, settled, side, names } = await openChat();
  const [customer] = side.records.customers;
  const statement = workbook('list.xlsx', [
    ['Date', 'Invoice No', 'Amount'],
    ['2026-03-02', 'INV-90001', 300_000],
    ['2026-03-03', 'INV-90002', 400_000],
  ]);
  // Handed over with its purpose but with no words, so all that is missing is the customer's name.
  chat.handOver('customer_invoice_statement', [statement], '');
  expect(await settled()).toContain('Ni mteja gani?');
  const question = await say('toa 50000 maelezo chai');
  // The first chip under the question about the withdrawal; pressing it is the same as sending its
  // text.
  const [chip = ''] = chat.store.getState().messages.at(-1)?.suggestions ?? [];
  expect([question, names()]).toEqual([expect.not.stringContaining('mteja'), ['list.xlsx']]);
  expect(await say(chip)).toContain('50,000');
  // This cancels the withdrawal alone. The statement outlives it, and the customer's name is then
  // taken as the answer to its earlier question.
  await say('ghairi');
  expect(names()).toEqual(['list.xlsx']);
  expect(await say(customer?.customer_name ?? '')).toContain('INV-90001');
  expect(names()).toBeUndefined();
});

test("a file called like a customer is the customer's statement; its other sheets are read when they are asked for", async () => {
  const { chat, say, settled, side, names } = await openChat();
  const [customer] = side.records.customers;
  // Both sheets look alike but for the invoice number, which therefore shows which of them a reply
  // was read from.
  const month = (number: string) => [
    ['Date', 'Invoice No', 'Amount'],
    ['2026-03-02', number, 300_000],
  ];
  chat.hold([workbook(`${customer?.customer_name}.xlsx`, month('INV-90001'), month('INV-90002'))]);
  expect(await settled()).toContain('statement ya invoice ya');
  const first = await say('kagua');
  expect(first).toContain('INV-90001');
  expect(first).not.toContain('INV-90002');
  expect(chat.store.getState().messages.at(-1)?.suggestions).toContain('Karatasi Sheet2');
  await say('asante');
  expect(await say('Karatasi Sheet2')).toContain('INV-90002');
  // The file is still held after both of its sheets were read, unlike one that was read whole.
  expect(names()).toHaveLength(1);
  await say('ghairi');
});

/**
 * The balances add up, with a credit raising and a debit lowering them: 900,000 + 50,000 =
 * 950,000, and 950,000 - 20,000 = 930,000.
 */
const BALANCES: Rows = [
  ['Date', 'Details', 'Debit', 'Credit', 'Balance'],
  ['2026-03-02', 'Diesel', 100_000, '', 900_000],
  ['2026-03-03', 'Payment', '', 50_000, 950_000],
  ['2026-03-04', 'Diesel', 20_000, '', 930_000],
];

test('a file whose name tells nothing is what stands in it, or whose account the answer names', async () => {
  const { chat, say, settled, side } = await openChat();
  // Puts the given lines above the same table, so that only they can tell the files apart, and
  // returns the purpose the chat suggests for it.
  const proposedFor = async (name: string, ...head: Rows) => {
    chat.hold([workbook(name, [...head, ...BALANCES])]);
    await settled();
    return chat.store.getState().held?.suggested;
  };
  const [account] = side.records.bankAccounts;
  const supplier = side.records.suppliers.find(({ supplier_name }) => supplier_name.includes(' '));
  expect([
    await proposedFor('a.xlsx', ['Account', account?.account_number ?? '']),
    await proposedFor('b.xlsx', [`${supplier?.supplier_name}, statement`]),
  ]).toEqual(['bank_statement', 'supplier_statement']);
  // Dropped instead of held: the account number in its first line is enough to have it read
  // without a question.
  chat.drop([workbook('d.xlsx', [[`Account ${account?.account_number}`], ...BALANCES])]);
  expect(await settled()).toContain('Bank reconciliation');
  // The statement was already read for this account.
  expect(await say(`${account?.bank_name}`)).toContain('Nimeshasoma d.xlsx');
  // Only the heading and one row, with no account named anywhere, so the account has to come from
  // the answer.
  chat.hold([workbook('c.xlsx', BALANCES.slice(0, 2))]);
  await settled();
  expect(await say(`${account?.bank_name} ${account?.account_name}`)).toContain('Bank reconciliation');
});

test("costs of a till's sheet are put in as such, and a question about costs is none of it", async () => {
  const { chat, say, settled, side } = await openChat();
  const till = side.records.bankAccounts.find(({ bank_name }) => bank_name === 'Cash')?.account_name ?? '';
  // The same file is dropped for both sentences. The first orders its costs to be put in; the
  // second only has the word "matumizi" in common with it and is answered from the month's costs.
  for (const [words, reply] of [
    ['weka matumizi haya', /^Expense file: till\.xlsx/],
    ['matumizi ya mwezi huu ni kiasi gani?', /^Gharama — mwezi huu/],
  ] as const) {
    chat.drop([workbook('till.xlsx', [[till], ...BALANCES])]);
    await settled();
    expect(await say(words)).toMatch(reply);
    // Clears what this round left open before the next one drops the file again.
    await say('ghairi');
  }
});

test('the second account of a bank file is read when its chip is pressed', async () => {
  const { chat, say, settled, side } = await openChat();
  const [first, second] = side.records.bankAccounts.filter(({ currency }) => currency === 'TZS');
  // One account's part of the file: its number, the headings and a single credit. The line's text,
  // KOPEL or DELTA, shows whose part was read.
  const account = (number = '', line = ''): Rows => [
    [`Account No: ${number}`],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['2026-03-02', line, '', 7000, 8000],
  ];
  // Both parts stand below each other on a single sheet, so it is not the sheets that part the
  // accounts.
  const statements = [...account(first?.account_number, 'KOPEL'), ...account(second?.account_number, 'DELTA')];
  chat.handOver('bank_statement', [workbook('march.xlsx', statements)], `${first?.account_number}`);
  expect(await settled()).toContain('KOPEL');
  // The chip for the other account is the last one, hence `slice(-1)`.
  const [chip = ''] = chat.store.getState().messages.at(-1)?.suggestions?.slice(-1) ?? [];
  expect(await say(chip)).toMatch(new RegExp(`${second?.account_number}[\\s\\S]*DELTA`));
});

test('a question right behind a picture of an invoice is asked of that one', async () => {
  const { chat, say, settled, side, names } = await openChat();
  // The number of an invoice that exists in the records, so the question can be answered for the
  // one in the picture.
  const number = side.records.invoices.at(-1)?.invoice_number ?? '';
  pictures.set('invoice.jpg', `HARBO LOGISTICS\nINVOICE ${number}\nTotal due TZS 900,000`);
  chat.hold([{ uri: 'invoice.jpg', name: 'invoice.jpg', kind: 'image' }]);
  await settled();
  expect(await say('imelipwa?')).toContain(`Invoice ${number}`);
  // A question is no word on what the picture is for, so it goes on waiting.
  expect(names()).toEqual(['invoice.jpg']);
});

test('the account that a picture was paid from is no request for its statement', async () => {
  const { chat, say, settled, side } = await openChat();
  const account = side.records.bankAccounts.find(({ currency }) => currency === 'TZS')?.account_name;
  pictures.set('shop.jpg', 'RECEIPT 5521\nDate 02/03/2026\nTOTAL 150,000.00');
  chat.hold([{ uri: 'shop.jpg', name: 'shop.jpg', kind: 'image' }]);
  await settled();
  // The words name only the account; the 150,000 can come from nowhere but the receipt's total.
  expect(await say(`toa ${account}`)).toMatch(/withdraw:[\s\S]*Kiasi: TZS 150,000/);
});

test('what is read from a photographed offer that was paid is booked with a yes, and never before', async () => {
  const { chat, say, settled, side } = await openChat();
  const truck = side.records.routes.find(({ status }) => /open/i.test(`${status}`))?.truck_registration_number;
  // The paper is only a quotation. That it was paid is said in the words beside it, "tumelipa".
  pictures.set('offer.jpg', `QUOTATION 458\nDate 10/03/2026\nVehicle ${truck}\nRepair 600,000\nTotal TZS 600,000`);
  const before = side.bookings.length;
  chat.handOver('expense', [{ uri: 'offer.jpg', name: 'offer.jpg', kind: 'image' }], `repair ya ${truck}, tumelipa`);
  expect(await settled()).toMatch(/600,000[\s\S]*Jibu \*\*ndio\*\*/);
  // Being told that it was paid brings up a summary to confirm, but the count of bookings must not
  // move before the yes.
  expect(side.bookings).toHaveLength(before);
  await say('ndio');
  expect(side.bookings).toHaveLength(before + 1);
});

test('a PDF of one payment to a supplier is asked about, and is no statement of theirs', async () => {
  const { chat, settled, side } = await openChat();
  const supplier = side.records.suppliers.find(({ supplier_name }) => supplier_name.includes(' '))?.supplier_name;
  // The slip names both a bank account and a supplier, either of which could make it look like a
  // statement.
  const head = `${side.records.bankAccounts[0]?.account_number}\nPaid to ${supplier}`;
  pdfs.set('slip.pdf', `${head}\nDate 02/03/2026\nAmount TZS 300,000\nRef 7700190`);
  // Two dated lines under the supplier's name, against the single payment above.
  pdfs.set('list.pdf', `${supplier}\n02/03/2026 T123ABC diesel 300,000\n03/03/2026 T123ABC diesel 200,000`);
  const readAtOnce = async (name: string) => {
    chat.drop([{ uri: name, name, kind: 'pdf' }]);
    await settled();
    // True if nothing is held any more, which means that the file was read without asking what it
    // is for.
    return chat.store.getState().held === null;
  };
  expect([await readAtOnce('slip.pdf'), await readAtOnce('list.pdf')]).toEqual([false, true]);
});

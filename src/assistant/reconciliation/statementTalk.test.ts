import { utils, write } from '@e965/xlsx';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { accountWithRole } from '../../../review-service/records/accounts';
import { issueToken } from '../../../review-service/sessionTokens';
import { fastForward } from '../../../test/fastForward';
import { startTalk, type Talk } from '../../../test/talk';
import { knownOfFiles } from '../uploads/heldFiles';

beforeAll(() => {
  jest.useFakeTimers();
});

type Row = readonly (string | number)[];

function sheet(...rows: readonly Row[]): File {
  const book = utils.book_new(utils.aoa_to_sheet(rows.map((row) => [...row])), 'Statement');
  return new File([write(book, { type: 'array', bookType: 'xlsx' })], 'march.xlsx');
}

function withAccount(talk: Talk, number: string, changes: object = {}) {
  const { bankAccounts } = talk.side.records;
  const [known] = bankAccounts;
  if (!known) throw new Error('There are no accounts.');
  const names = { account_name: `Collections ${number}`, bank_name: 'CRDB Bank', branch_name: null };
  bankAccounts.push({ ...known, ...names, id: number, account_number: number, currency: 'TZS', ...changes });
}

function booked({ side }: Talk, account: string): readonly string[] {
  return side.records.bankLines
    .filter(({ account_id }) => account_id === account)
    .map(({ date, direction, amount, description }) => `${date} ${direction} ${amount} ${description}`)
    .sort();
}

const hand = (talk: Talk, file: File) => talk.handsOver([file], 'Bank reconciliation', 'bank_statement');

test('what nothing proves is never posted before a person has said what it was, and what was left out comes back', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { currency: 'USD' });
  const file = sheet(
    ['Wallet', '0150 777'],
    ['Date', 'Narration', 'Amount', 'Fee', 'Balance'],
    ['02/03/2026', 'CHQ 12', '500.00', '2.00', '1,500.00'],
    ['03/03/2026', 'SWIFT USD FINAL SETTLEMENT', '250.50', '', '1,750.50'],
    ['04/03/2026', 'TO AGENT', '49.00', '1.00', '1,700.50'],
  );
  const read = await hand(talk, file);
  expect(read.message).toMatch(/^✅ Salio linalingana kwa mistari 4 kati ya 5\.[\s\S]*"02\/03\/2026 CHQ 12 500\.00/);
  await talk.says('Ruhusa yangu');

  const asked = await talk.says('Rekebisha mstari 3');
  expect(asked.message).toMatch(/TO AGENT[\s\S]*Mstari 3 ni nini\?/);
  const { suggestions = [] } = await talk.says('mstari 3 puuza');
  await talk.says('Ilinganisha salio');
  // The line is one, however much is said of it.
  expect(booked(talk, '0150777')).toEqual([
    '2026-03-02 debit 2 BANK CHARGES — Ada ya muamala CHQ 12',
    '2026-03-04 debit 1 BANK CHARGES — Ada ya muamala TO AGENT',
  ]);

  await talk.says(`hapana, ${suggestions.find((chip) => chip.startsWith('Rudisha'))}`);
  expect((await talk.says('Salio la QIM?')).message).toMatch(/^Salio la QIM: TZS/);
  await talk.says('Rekebisha mstari 1');
  await talk.says('imetoka');
  await hand(talk, file);
  await talk.says('Ilinganisha salio');
  expect(booked(talk, '0150777')).toEqual([
    '2026-03-02 debit 2 BANK CHARGES — Ada ya muamala CHQ 12',
    '2026-03-02 debit 500 CHQ 12',
    '2026-03-04 debit 1 BANK CHARGES — Ada ya muamala TO AGENT',
    '2026-03-04 debit 49 TO AGENT',
  ]);
});

test.each<[string, number, Row, Row]>([
  ['an overdraft that the file prints like money in the account', -700_000, ['Amount'], ['400,000.00', '600,000.00']],
  [
    "debits that came in, as in the company's own books",
    700_000,
    ['Debit', 'Credit'],
    ['400,000.00', '', '1,400,000.00'],
  ],
])('the books tell %s', async (_, current_balance, headings, line) => {
  const talk = startTalk();
  withAccount(talk, '0150777', { current_balance });
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', ...headings, 'Balance'],
    ['01/03/2026', 'B/F', ...headings.map(() => ''), '1,000,000.00'],
    ['02/03/2026', 'INTEREST', ...line],
  );
  expect((await hand(talk, file)).message).toContain('Credit benk isiyo kwenye mfumo — TZS 400,000');
});

test('a single "deposit" that was put with a supplier turns no statement round', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { current_balance: 700_000 });
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Amount', 'Balance'],
    ['01/03/2026', 'B/F', '', '1,000,000.00'],
    ['02/03/2026', 'NURU PETROLEUM TUNDUMA DEPOSIT', '400,000.00', '600,000.00'],
  );
  expect((await hand(talk, file)).message).toContain('Pesa kwa supplier Nuru Petroleum Tunduma — 400,000');
});

test('where nothing tells an overdraft from money, one answer tells it of all lines', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { current_balance: 0 });
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['01/03/2026', 'B/F', '', '', '1,000,000.00'],
    ['02/03/2026', 'SCRAP SALE', '400,000.00', '', '1,400,000.00'],
    ['03/03/2026', 'MAKAMBAKO', '', '300,000.00', '1,100,000.00'],
  );
  expect((await hand(talk, file)).message).toMatch(/overdraft, au debit ni pesa iliyoingia/);
  await talk.says('Ruhusa yangu');
  await talk.says('Ilinganisha salio');
  expect(booked(talk, '0150777')).toEqual([]);
  await talk.says('mstari 2 imetoka');
  await talk.says('Ilinganisha salio');
  expect(booked(talk, '0150777')).toEqual(['2026-03-02 credit 400000 SCRAP SALE', '2026-03-03 debit 300000 MAKAMBAKO']);
});

test('lines keep their numbers while others are left out, and a question changes none of them', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = [1, 2, 3, 4, 5, 6].map((each) => [`0${each}/03/2026`, `RENT ${each}`, 700_000 + each, '']);
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit', 'Credit'], ...lines));
  await talk.says('mstari 1 puuza');
  expect((await talk.says('mstari 2 ni ya nani?')).message).toMatch(/^2\. .*RENT 2/);
  await talk.says('mstari 3 na 5 puuza');
  await talk.says('post zote isipokuwa ya 6');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual(['2026-03-02 debit 700002 RENT 2', '2026-03-04 debit 700004 RENT 4']);
});

test('a yes below the answer to something else brings the summary back, and posts nothing', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['02/03/2026', 'RENT 1', 700_000]));
  await talk.says('post zote');
  await talk.says('Salio la QIM?');
  expect((await talk.says('ndio')).message).toContain('Mistari ya kuweka kwenye vitabu: **1**');
  expect(booked(talk, '0150777')).toEqual([]);
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toHaveLength(1);
});

test('a yes below a withdrawal that was ordered meanwhile is for the withdrawal', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['02/03/2026', 'RENT 1', 700_000]));
  await talk.says('post zote');
  await talk.says('toa cash 40000 kutoka Petty cash Tunduma');
  await talk.says('ndio');
  expect(talk.side.bookings).toMatchObject([{ body: { amount: 40_000 } }]);
  await talk.says('post zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toHaveLength(1);
});

test("'humo' is the account that was spoken of last, and not that of a file which waits behind it", async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['02/03/2026', 'CHQ 1', 700_000]));
  await talk.says('mstari 1 ni withdraw, kodi');
  await talk.says('salio la petty cash Tunduma?');
  expect((await talk.says('toa humo 4000, maji')).message).toContain('Petty cash Tunduma');
  await talk.says('ndio');
  expect((await talk.says('toa humo 5000, chai')).message).toContain('Petty cash Tunduma');
});

test('of two accounts in one sheet all are read, or the one that was asked for', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  withAccount(talk, '0150888', { currency: 'USD' });
  const headings = ['Date', 'Narration', 'Debit', 'Credit', 'Balance'];
  const file = sheet(
    ['Account No: 0150777'],
    headings,
    ['02/03/2026', 'FEE', 1000, '', 9000],
    ['Account No: 0150888'],
    headings,
    ['02/03/2026', 'KOPEL', '', 7000, 8000],
  );
  expect((await hand(talk, file)).message).toMatch(/Akaunti: \*\*0150777\*\*[\s\S]*Akaunti: \*\*0150888\*\*/);
  const chosen = await talk.handsOver([file], 'Bank reconciliation Collections 0150888', 'bank_statement');
  expect(chosen.message).toMatch(/Akaunti: \*\*0150888\*\*[\s\S]*KOPEL[\s\S]*akaunti nyingine: .*0150777/);
  expect(chosen.suggestions?.at(-1)).toMatch(/^Akaunti .*0150777/);
  const inDollars = await talk.handsOver([file], 'Bank reconciliation ya dola', 'bank_statement');
  expect(inDollars.message).toMatch(/Akaunti: \*\*0150888\*\*/);
});

test('the files of two accounts are read together, and one that goes on with an account waits', async () => {
  const talk = startTalk();
  withAccount(talk, '01507771234');
  withAccount(talk, '01508881234', { currency: 'USD' });
  const fileOf = (number: string, day: string) =>
    sheet(
      [`Account No: ${number}`],
      ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
      [day, 'FEE', 1000, '', 9000],
      [day, 'FEE', 1000, '', 8000],
    );
  const files = [fileOf('01507771234', '02/03/2026'), fileOf('01508881234', '02/03/2026')] as const;
  const again = fileOf('01507771234', '03/03/2026');
  const dropped = files.map((file) => ({ uri: '', name: file.name, file, kind: 'excel' as const }));
  const token = issueToken(accountWithRole(talk.side.records.accounts, 'Accountant'), 'live', 'files');
  const known = await fastForward(knownOfFiles(dropped, token));
  expect(known.holds).toBe('bank_statement');
  const read = await talk.handsOver([...files, again], '', 'bank_statement');
  expect(read.message).toMatch(/\*\*01507771234\*\*[\s\S]*\*\*01508881234\*\*[\s\S]*Inasubiri: march\.xlsx/);
  expect(read.waiting).toMatchObject([{ file: again }]);
});

test('one yes books what all accounts of a file lack, without those that were left out of each', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  withAccount(talk, '0150888', { currency: 'USD' });
  const route = talk.side.records.routes.find(({ status }) => status !== 'closed');
  const [customer] = talk.side.records.customers;
  if (!route || !customer) throw new Error('No trip is under way.');
  const { start_date: day, truck_registration_number: truck } = route;
  const headings = ['Date', 'Narration', 'Debit', 'Credit', 'Balance'];
  const file = sheet(
    ['Account No: 0150777'],
    headings,
    [day, 'STATIONERY', 1000, '', 99_000],
    [day, 'KOPEL', 500, '', 98_500],
    [day, `PARKING ${truck}`, 17_100, '', 81_400],
    ['Account No: 0150888'],
    headings,
    ['02/03/2026', 'TELEX', 20, '', 980],
    ['02/03/2026', customer.customer_name, '', 700, 1680],
  );
  await talk.handsOver([file], 'Bank reconciliation, akaunti zote', 'bank_statement');
  const left = await talk.says(`${customer.customer_name} na Kopel ziache, cheque zimerudi`);
  expect(left.message).toMatch(/TZS 1,000[\s\S]*USD 20|USD 20[\s\S]*TZS 1,000/);
  const bookedOfEach = () => ['0150777', '0150888'].map((number) => booked(talk, number).length);
  expect((await talk.says('post za dola kwanza')).message).not.toContain('TZS 1,000');
  await talk.says('ndio');
  expect(bookedOfEach()).toEqual([0, 1]);
  for (const words of ['post zote', 'ndio']) await talk.says(words);
  expect(bookedOfEach()).toEqual([2, 1]);
  const ofTruck = talk.side.records.expenses.find(({ total_amount }) => total_amount === 17_100);
  expect(ofTruck).toMatchObject({ route_id: route.id, status: 'paid' });
  // What was booked doesn't go away with a word.
  const { message } = await talk.says('ile ya stationery ifute kwanza, nataka nione risiti');
  expect(message).toMatch(/upo kwenye vitabu/);
});

test('a statement in another currency is never booked in shillings', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const file = sheet(
    ['Currency: KES'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['02/03/2026', 'FEE', 1000, '', 9000],
  );
  const read = await talk.handsOver([file], 'Bank reconciliation CRDB', 'bank_statement');
  expect(read).toMatchObject({ asksForName: true, message: expect.stringMatching(/^Statement ni ya KES/) });
});

test('a statement of Selcom is held against its own account, and opens nothing', async () => {
  const talk = startTalk();
  const payouts = talk.side.records.selcom.lines.filter(({ transaction_type }) => transaction_type === 'payout');
  const [known, other] = payouts;
  if (!known || !other) throw new Error('Selcom has paid nobody.');
  const file = sheet(
    ['SELCOM MERCHANT WALLET'],
    ['Date', 'Type', 'To', 'Reference', 'Amount'],
    [known.date, 'Payout', known.recipient ?? '', known.reference ?? '', known.amount],
    [known.date, 'Fee', '', known.reference ?? '', 1500],
    [known.date, 'Payout', 'KOPEL PR-0004', 'SLC1', 77_700],
  );
  const read = await hand(talk, file);
  expect(read.message).toMatch(/Mistari 1 kati ya 3[\s\S]*77,700 · Payout KOPEL[\s\S]*Ombi PR-0004 .*bado linasubiri/);
  expect(read.session.bankReconDraft).toBeNull();
  await talk.says('Fungua trips');
  for (const order of ['post zote', 'mstari 3 ni tozo', 'Ilinganisha salio'])
    expect((await talk.says(order)).message).toBe(read.message);
  expect((await talk.says('Bank reconciliation NMB')).message).toMatch(/^Pakia/);
});

test('the fee of a payout at Selcom is known by its reference, wherever the payout stands', async () => {
  const talk = startTalk();
  const known = talk.side.records.selcom.lines.find(({ transaction_type }) => transaction_type === 'payout');
  if (!known) throw new Error('Selcom has paid nobody.');
  const rows = [
    [known.date, 'SLC000000001', 'KOPEL', 77_700, 1500, 1_000_000],
    [known.date, known.reference ?? '', known.recipient ?? '', known.amount, 1500, 1_079_200],
  ];
  const file = sheet(['SELCOM'], ['Date', 'Reference', 'Recipient', 'Amount', 'Fee', 'Balance'], ...rows);
  expect((await hand(talk, file)).message).toMatch(/2 kati ya 4[\s\S]*77,700 · KOPEL[\s\S]*1,500 · .*KOPEL/);
});

test('of the accounts that the head of a statement may name, the one with its balance is meant', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'HARBO operations', bank_name: 'Benki ya Pwani' });
  withAccount(talk, '', { id: 'till', account_name: 'Petty cash Mbeya', bank_name: 'Cash', current_balance: 800_000 });
  const file = sheet(
    ['PWANI PESA', 'OFISI MBEYA HARBO'],
    ['Muda', 'Maelezo', 'Ingia', 'Toka', 'Salio'],
    ['02/03/2026', 'Kutoka benki HARBO 0150777', 500_000, '', 1_300_000],
    ['02/03/2026', 'Posho', '', 35_000, 1_265_000],
  );
  expect((await hand(talk, file)).message).toContain('Bank reconciliation — Cash · Petty cash Mbeya');
});

test("a till's own wallet at Selcom is held against the till", async () => {
  const file = sheet(
    ['SELCOM PESA BUSINESS'],
    ['Organisation:', 'HARBO LOGISTICS - PETTY CASH TUNDUMA'],
    ['Date', 'Details', 'Paid In', 'Withdrawn', 'Balance'],
    ['02/03/2026', 'Posho', '', 35_000, 965_000],
  );
  expect((await hand(startTalk(), file)).message).toContain('Bank reconciliation — Cash · Petty cash Tunduma');
});

test("a telephone's money is that of the till which its user names, and cash that stays there is booked nowhere", async () => {
  const talk = startTalk();
  withAccount(talk, 'mbeya', { account_name: 'Petty cash Mbeya', bank_name: 'Cash', account_number: null });
  const file = sheet(
    ['M-PESA STATEMENT'],
    ['HARBO LOGISTICS LTD', '255700600001'],
    ['Date', 'Details', 'Paid in', 'Withdrawn', 'Balance'],
    ['02/03/2026', 'Cash deposit at agent 220871', 800_000, '', 812_000],
    ['02/03/2026', 'Pay bill LUKU 0142', '', 100_000, 712_000],
    ['03/03/2026', 'Kutoa pesa kwa wakala 220871', '', 300_000, 412_000],
    ['03/03/2026', 'Pay wakala wa forodha', '', 60_000, 352_000],
  );
  expect((await hand(talk, file)).message).toContain('inatoka akaunti gani?');
  const { message } = await talk.handsOver([file], 'petty cash Mbeya', 'bank_statement');
  expect(message).toContain('jumla **TZS 160,000** kutoka Cash · Petty cash Mbeya');
  await talk.says('ndio');
  expect(booked(talk, 'mbeya')).toEqual([
    '2026-03-02 debit 100000 Pay bill LUKU 0142',
    '2026-03-03 debit 60000 Pay wakala wa forodha',
  ]);
});

test.each([
  [
    'hela imehamia Msimbazi, weka huko',
    ['2026-03-04 credit 500000 Uuzaji wa chuma', '2026-03-04 debit 5000 BANK CHARGES — LEDGER FEE'],
  ],
  ['weka tu ile 495,000 iliyoingia Msimbazi', ['2026-03-04 credit 495000 SWEEP TO 0150888']],
  ['hiyo ledger fee iingize kwanza, imetoka Msimbazi', ['2026-03-03 debit 5000 BANK CHARGES — LEDGER FEE']],
  // Which one, nobody can tell.
  ['hiyo iingize kwanza, imetoka Msimbazi', []],
])('what still reaches a closed account is booked where and as its user says: "%s"', async (said, entries) => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Arusha', status: 'inactive' });
  withAccount(talk, '0150888', { account_name: 'Msimbazi' });
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['02/03/2026', 'Uuzaji wa chuma', '', 500_000, 500_000],
    ['03/03/2026', 'LEDGER FEE', 5000, '', 495_000],
    ['04/03/2026', 'SWEEP TO 0150888', 495_000, '', 0],
  );
  await hand(talk, file);
  for (const order of ['post zote', 'ndio'])
    expect((await talk.says(order)).message).toContain('Akaunti hii imefungwa kwenye vitabu');
  for (const words of [said, 'ndio']) await talk.says(words);
  expect(booked(talk, '0150777')).toEqual([]);
  expect(booked(talk, '0150888')).toEqual(entries);
});

test('whoever names the account of a statement puts it right where the books have its lines there', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Malima operations', bank_name: 'Malima' });
  const till = talk.side.records.bankAccounts.find(({ account_name: name }) => name === 'Petty cash Tunduma');
  const known = talk.side.records.bankLines.filter(
    ({ account_id: id, direction }) => id === till?.id && direction === 'debit',
  );
  const lines = known.slice(-2).map(({ date, amount }): Row => [date, 'SENT TO AGENT', Number(amount)]);
  await hand(talk, sheet(['Malima wallet'], ['Date', 'Narration', 'Debit'], ...lines));
  const { message } = await talk.says('ni petty cash ya Tunduma');
  expect(message).toMatch(/^✓ Statement ni ya .*Petty cash Tunduma, si ya .*Malima operations/);
});

test('a weekday is that of the line, and not of this week', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  // A Wednesday, three weeks before the Tuesday on which it is read.
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['04/03/2026', 'CHQ 1', 700_000]));
  expect((await talk.says('mstari 1 ilikuwa jumanne')).message).toContain('2026-03-03');
});

test.each([
  ['Juma na Asha ziko sawa, weka zote', 3],
  ['ya Asha iache, weka zote', 2],
  ['leave out the bank charges and post the others', 3],
  ['weka zote, ya Mwanaidi iache', 0],
])('"%s" sums up %d lines', async (words, count) => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = ['JUMA', 'ASHA', 'NEEMA'].map((name, at) => [`0${at + 1}/03/2026`, `CHQ ${name}`, 700_000 + at]);
  await hand(
    talk,
    sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines, ['04/03/2026', 'SMS FEE', 900]),
  );
  const summed = /vitabu: \*\*(\d+)\*\*/.exec((await talk.says(words)).message)?.[1];
  // The fee is one more, where nobody leaves it out.
  expect(Number(summed ?? 0)).toBe(count > 0 && !words.includes('charges') ? count + 1 : count);
});

test.each([
  ['ile 700,001 mbona kubwa hivi', /CHQ ASHA/],
  ['mstari 2', /Mstari 2 ni nini/],
])(
  'a line of which "%s" was said, and nothing that is understood, is booked only by its number',
  async (said, asked) => {
    const talk = startTalk();
    withAccount(talk, '0150777');
    const lines = ['JUMA', 'ASHA'].map((name, at) => [`0${at + 2}/03/2026`, `CHQ ${name}`, 700_000 + at]);
    await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
    expect((await talk.says(said)).message).toMatch(asked);
    expect((await talk.says('post zote')).message).toMatch(/vitabu: \*\*1\*\*[\s\S]*CHQ ASHA[\s\S]*"weka mstari 2"/);
    await talk.says('ndio');
    expect((await talk.says('ndio')).message).toMatch(/^Hakuna kingine kinachosubiri ndio\.[\s\S]*CHQ ASHA/);
    await talk.says('weka mstari 2');
    expect(booked(talk, '0150777')).toEqual(['2026-03-02 debit 700000 CHQ JUMA', '2026-03-03 debit 700001 CHQ ASHA']);
  },
);

test('money that left the account is a transfer to the one that it came to', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = [
    ['02/03/2026', 'OPENING', '', 900_000],
    ['02/03/2026', 'CHEQUE 000418', 200_000, 700_000],
    ['03/03/2026', 'CASH WITHDRAWAL E NYONI', 350_000, 350_000],
  ];
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit', 'Balance'], ...lines));
  expect((await talk.says('cheque 418 imeingia')).message).toContain('Sijabadilisha kitu');
  const told = await talk.says('cheque 000418 iliingia petty cash Dar');
  expect(told.message).toContain('Uhamisho kwenda Cash · Petty cash Dar es Salaam');
  const other = await talk.says('350,000 ya Emmanuel imeenda petty cash Tunduma');
  expect(other.message).toContain('Uhamisho kwenda Cash · Petty cash Tunduma');
});

test('whoever is named by more than one word has got the money of a cheque, and a kind of cost names nobody', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = ['000418', '000419'].map((number, at) => ['02/03/2026', `CHEQUE ${number}`, 200_000 + at]);
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
  const named = await talk.says('cheque 418 ilikuwa ya Bima Salama, bima za magari');
  expect(named.message).toContain('Pesa kwa supplier Bima Salama Insurance');
  expect((await talk.says('cheque 419 ni bima za magari')).message).toContain('Umesema ni "bima za magari"');
});

test.each([
  ['hakuna wa kuacha', 2],
  ['ya Juma iache, namuuliza boss nani alilipa', 1],
])('nothing is booked before it is known what shall be left out: "%s"', async (answer, count) => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = ['JUMA', 'ASHA'].map((name, at) => [`0${at + 2}/03/2026`, `CHQ ${name}`, 700_000 + at]);
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
  for (const words of ['ya Mwanaidi puuza', 'post zote', 'ndio', 'ruhusa yangu na post zote']) await talk.says(words);
  expect(booked(talk, '0150777')).toEqual([]);
  for (const words of [answer, 'post zote', 'ndio']) await talk.says(words);
  expect(booked(talk, '0150777')).toHaveLength(count);
});

test.each(['tulizama kidogo jana, leo imerudi', 'hizo 25 za benki ya katikati zibaki kwenye invoice'])(
  '"%s" changes no line, and holds none back',
  async (remark) => {
    const talk = startTalk();
    withAccount(talk, '0150777');
    const lines = ['JUMA', 'ASHA'].map((name, at) => [
      addCalendarDays(businessDay(), -at),
      `CHQ ${name}`,
      700_000 + at,
    ]);
    await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
    for (const words of ['post zote', remark, 'post zote', 'ndio']) await talk.says(words);
    expect(booked(talk, '0150777')).toHaveLength(2);
  },
);

test('what was bought names no supplier who is called so', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const line = ['02/03/2026', 'TT MKUKI ENERGIES CHALINZE', 900_000];
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], line));
  await talk.says('ya mkuki ni diesel');
  expect((await talk.says('post zote')).message).toContain('Topup Mkuki Energies Chalinze');
});

test('what came in was a transfer, a sale or change, as its user tells it', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = [
    ['02/03/2026', 'CASH IN AGENT SAIDI', 500_000],
    ['02/03/2026', 'CASH DEP J. MWINYI', 480_000],
    ['02/03/2026', 'RECEIVED HAMISI', 50_000],
  ];
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Credit'], ...lines));
  const { message } = await talk.says('the 500k Saidi put in came from Petty cash Dar');
  expect(message).toContain('Uhamisho kutoka Cash · Petty cash Dar es Salaam');
  const told = ['480 ya Juma aliuza chuma chakavu', 'hapana, sio chuma chakavu, ni matairi ya zamani'];
  for (const words of [...told, 'Hamisi karudisha chenji ya posho', 'weka zote', 'ndio']) await talk.says(words);
  expect(booked(talk, '0150777')).toEqual(
    expect.arrayContaining([
      '2026-03-02 credit 480000 matairi ya zamani — CASH DEP J. MWINYI',
      '2026-03-02 credit 50000 karudisha chenji ya posho — RECEIVED HAMISI',
    ]),
  );
});

test('a line comes back with what it was', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['02/03/2026', 'CHQ JUMA', 700_000]));
  await talk.says('ya Juma iache');
  await talk.says('hapana irudishe ya Juma, ni kodi ya ghala');
  await talk.says('weka zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual(['2026-03-02 debit 700000 kodi ya ghala — CHQ JUMA']);
});

test('a line that is put off is booked by no yes until it is taken up again, and a sigh is no text of a charge', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['01/03/2026', 'Opening balance', '', '', 1_000_000],
    ['02/03/2026', 'CHQ JUMA STATIONERY', 70_000, '', 930_000],
    ['03/03/2026', 'TRANSFER CHARGE', 1_180, '', 928_820],
  );
  await hand(talk, file);
  await talk.says('makato ya bank yamezidi jamani');
  await talk.says('ya Juma toa kwanza, nampigia simu');
  for (const words of ['post zote', 'ndio', 'ndio', 'ndio']) await talk.says(words);
  const charge = '2026-03-03 debit 1180 BANK CHARGES — TRANSFER CHARGE';
  expect(booked(talk, '0150777')).toEqual([charge]);
  expect((await talk.says('linganisha tena')).message).toContain('CHQ JUMA');
  for (const words of ['weka mstari 1', 'ndio']) await talk.says(words);
  expect(booked(talk, '0150777')).toHaveLength(2);
});

test('one of two suppliers of a name is asked about, and who gives leave to post what is summed up has posted it', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = [
    ['02/03/2026', 'TRANSFER TO MKUKI', 700_000],
    ['03/03/2026', 'LUKU', 50_000],
    ['04/03/2026', 'SHOP 12', 9_500],
    ['NURU TUNDUMA'],
    ['05/03/2026', 'advance', 80_000],
  ];
  const read = await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
  expect(read.message).toContain('ni ya supplier gani: Mkuki Energies Chalinze au Mkuki Energies Makambako?');
  expect(read.message).toContain('Pesa kwa supplier Nuru Petroleum Tunduma — 80,000');
  expect((await talk.says('mstari 1 ni malipo mengine')).message).toContain('ni ya supplier gani');
  await talk.says('mstari wa Mkuki ni wa Makambako');
  await talk.says('mstari 2 ni umeme wa ofisi, 3 ni maji');
  // It is still theirs, whatever it is called.
  await talk.says('mstari 4 ni advance ya mafuta');
  await talk.says('post zote');
  await talk.says('Ruhusa yangu');
  expect(booked(talk, '0150777')).toEqual([
    expect.stringContaining('2026-03-02 debit 700000'),
    '2026-03-03 debit 50000 umeme wa ofisi — LUKU',
    '2026-03-04 debit 9500 maji — SHOP 12',
    expect.stringContaining('2026-03-05 debit 80000'),
  ]);
  expect(talk.side.bookings.filter(({ path }) => path === '/supplier-topups')).toHaveLength(2);
});

test('whose money lines were may be said beside the file', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = ['02/03/2026', '04/03/2026'].map((day, at) => [day, 'TRF MKUKI ENERGIES', 700_000 + at]);
  const file = sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines);
  const read = await talk.handsOver([file], 'statement ya benki. za mkuki zote mbili ni Makambako', 'bank_statement');
  expect(read.message.match(/Pesa kwa supplier Mkuki Energies Makambako/g)).toHaveLength(2);
});

test('what is said of lines beside their file holds, and an exchange is never a plain withdrawal', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { currency: 'USD' });
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Out', 'Balance'],
    ['02/03/2026', 'INSURANCE EXCESS', 450, 9000],
    ['02/03/2026', 'FX TO OPERATIONS @2600', 1000, 8000],
    ['02/03/2026', 'CONVERSION', 500, 7500],
  );
  const words = 'Bank reconciliation. Usiweke ya insurance, nitaiandika mwenyewe';
  await talk.handsOver([file], words, 'bank_statement');
  await talk.says('post zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual([expect.stringMatching(/debit 1000 /)]);
  const told = await talk.says('we sold the 500 at 2,610 and the shillings came into HARBO LOGISTICS operations');
  expect(told.message).toContain('Uhamisho kwenda');
});

test('the file names its account, and dollars reach a supplier at the rate that is said', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Border float', currency: 'USD' });
  const [supplier] = talk.side.records.suppliers;
  const file = sheet(
    ['Date', 'Details', 'Out', 'Balance'],
    ['01/03/2026', 'BORDER FLOAT OPENING', '', 1000],
    ['02/03/2026', `TT ${supplier?.supplier_name}`, 400, 600],
  );
  const read = await talk.handsOver([file], 'za wiki hii, ya nani hajui', 'bank_statement');
  expect(read.message).toMatch(/Border float[\s\S]*400 × 2,600 = TZS 1,040,000/);
  await talk.says('post zote');
  expect((await talk.says('rate 2,650')).message).toContain('rate 2,650');
  await talk.says('ndio');
  const [topup] = talk.side.records.bankLines.filter(({ account_id }) => account_id === '0150777');
  expect(topup).toMatchObject({ category: 'supplier_topup', amount: 400, destination_amount: 1_060_000 });
});

test('dollars stay dollars with a supplier who keeps some', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { currency: 'USD' });
  const [supplier] = talk.side.records.suppliers;
  if (!supplier) throw new Error('There are no suppliers.');
  supplier.available_amount_usd = 100;
  const lines = [['02/03/2026', `TT ${supplier.supplier_name}`, 400]] as const;
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
  await talk.says('post zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual([expect.stringContaining('2026-03-02 debit 400')]);
  expect(supplier.available_amount_usd).toBe(500);
});

test('who names a line that is settled reads why, and what was left out is in no books', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = [
    ['02/03/2026', 'CHQ MSHUMAA', 700_000, ''],
    ['02/03/2026', 'REVERSAL CHQ MSHUMAA', '', 700_000],
    ['03/03/2026', 'STATIONERY', 40_000, ''],
    ['03/03/2026', 'TELEX', 20_000, ''],
  ] as const;
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit', 'Credit'], ...lines));
  expect((await talk.says('mstari 2 puuza')).message).toMatch(/^Mstari 2 \(REVERSAL.*unafutana/);
  await talk.says('mstari 4 puuza');
  await talk.says('post zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual(['2026-03-03 debit 40000 STATIONERY']);
  expect((await talk.says('mstari 3 ni chai')).message).toMatch(/^Mstari 3 \(STATIONERY.*kwenye vitabu/);
  expect((await talk.says('Onyesha mistari')).message).toMatch(/isipokuwa uliyoacha \(4\) na inayofutana \(1, 2\)/);
});

test('what a till has paid for a truck is a cost of its trip, and one yes books it with all other lines', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Petty cash Mbeya', bank_name: 'Cash' });
  const route = talk.side.records.routes.find(({ status }) => status !== 'closed');
  if (!route) throw new Error('No trip is under way.');
  const { start_date: day, truck_registration_number: truck } = route;
  await hand(
    talk,
    sheet(
      ['Account No: 0150777'],
      ['Date', 'Narration', 'Out', 'Balance'],
      [day, 'OPENING', '', 900_000],
      [day, `Parking ${truck.replace(/^T /, '')}`, 17_100, 882_900],
      [day, 'Stationery', 40_000, 842_900],
      [day, 'JOHN', 30_300, 812_600],
      [day, 'WAKALA 20817', 300_300, 512_300],
    ),
  );
  expect((await talk.says('salio lilifika chini kabisa ngapi?')).message).toContain('TZS 512,300');
  await talk.says(`ya John ni posho ya dereva wa ${truck}`);
  await talk.says('ile ya parking ni parking ya usiku');
  const { message } = await talk.says(`mstari 4 ni diesel ya ${truck}, lita 100`);
  expect(message).toMatch(/Imelipwa kutoka Petty cash Mbeya: TZS 347,700[\s\S]*100L/);
  await talk.says('ndio');
  const booked = talk.side.records.expenses.filter(({ total_amount }) =>
    [17_100, 30_300, 300_300].includes(total_amount),
  );
  expect(booked).toMatchObject(Array.from(booked, () => ({ route_id: route.id, status: 'paid' })));
  expect(booked.map(({ item_number }) => item_number).sort()).toEqual([1, 1, 100]);
});

test('a truck, a driver or a station that is told of a cost is in it afterwards, and what is more than one cost waits', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Fuel float Mbeya', bank_name: 'Cash' });
  const { routes, trucks } = talk.side.records;
  const route = routes.find(({ status }) => status !== 'closed');
  const truck = trucks.find(({ registration_number: plate }) => plate === route?.truck_registration_number);
  if (!route || !truck) throw new Error('No trip is under way.');
  Object.assign(truck, { driver_name: 'Zena Kihiyo' });
  const [plate, day] = [truck.registration_number, route.start_date];
  const lines = [
    [day, `MKUKI ENERGIES CHALINZE ${plate} 100 L`, 310_300],
    [day, 'ZENA K', 40_300],
    [day, `DIESEL ${plate} 50 L`, 155_300],
  ];
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
  await talk.says('dizeli ya Mkuki ilikuwa Makambako siyo Chalinze');
  await talk.says("Zena is Zena Kihiyo, that's her allowance");
  await talk.says(`mstari 3 ni lita 30, na zingine 20 zilikuwa za ${plate}`);
  const { message } = await talk.says('Onyesha zitakazowekwa');
  expect(message).toMatch(/Supplier: Mkuki Energies Makambako[\s\S]*TZS 350,600[\s\S]*Driver allowance · TZS 40,300/);
  expect(message).toMatch(/3\. .*"weka mstari 3"/);
});

test("what a wallet has sent to a truck's driver is his allowance, whatever its fee might be the price of", async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Petty cash Mbeya', bank_name: 'Cash' });
  const { routes, trucks } = talk.side.records;
  const route = routes.find(({ status }) => status !== 'closed');
  const truck = trucks.find(({ registration_number: plate }) => plate === route?.truck_registration_number);
  if (!route || !truck) throw new Error('No trip is under way.');
  Object.assign(truck, { driver_name: 'Ibrahim Urio' });
  const plate = truck.registration_number.replace(/^T /, '');
  const digits = Number(plate.slice(0, 3));
  // One digit of the plate, misread, would make it fuel at the price of the fee.
  const litres = digits - (digits % 10) + ((digits + 1) % 10);
  const lines = [
    [route.start_date, `Umetuma I URIO ${plate}`, litres * 1500, 1500],
    [route.start_date, `Umetuma JUMA HASSAN ${plate}`, 45_000, 500],
  ];
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit', 'Fee'], ...lines));
  const { message } = await talk.says('post zote');
  expect(message).toMatch(/ · Driver allowance · TZS [\d,]+ · [\s\S]*aina haijulikani \("Umetuma JUMA HASSAN/);
});

test('what an account in dollars has paid for a truck is a cost in dollars, with its litres, and "yake" names the truck again', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { currency: 'USD' });
  const route = talk.side.records.routes.find(({ status }) => status !== 'closed');
  const day = route?.start_date ?? '';
  const cards = [
    [day, 'CARD KAPIRI STOP', 25],
    [day, 'CARD NDOLA PARKING', 27],
  ];
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...cards));
  await talk.says(`Kapiri ni dizeli ya ${route?.truck_registration_number}, lita 20. Parking nayo ni yake`);
  await talk.says('post zote');
  await talk.says('ndio');
  const costs = talk.side.records.expenses.filter(({ total_amount_usd: total }) => total === 25 || total === 27);
  expect(costs).toMatchObject(Array.from(cards, () => ({ route_id: route?.id, status: 'paid' })));
  expect(costs.map(({ item_number }) => item_number).sort()).toEqual([1, 20]);
  expect(booked(talk, '0150777')).toHaveLength(2);
});

test('what is said of all lines, and stands in each of them, holds none back; else "post zote" tells why they wait', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Salaries', bank_name: 'Pwani' });
  const lines = [
    ['02/03/2026', 'SAL MAR ASHA KIMARO', 700_000],
    ['02/03/2026', 'SAL MAR PETER CHACHA', 800_000],
  ];
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
  expect((await talk.says('hii ni mishahara ya machi')).message).toMatch(/\*\*2\*\*, jumla \*\*TZS 1,500,000/);
  await talk.says('hii ni mishahara ya februari');
  expect((await talk.says('Onyesha zitakazowekwa')).message).toMatch(/PETER CHACHA.*"weka mstari 2"/);
});

test('what else waits on a statement is told beside its costs of trucks', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Petty cash Mbeya', bank_name: 'Cash' });
  const route = talk.side.records.routes.find(({ status }) => status !== 'closed');
  if (!route) throw new Error('No trip is under way.');
  const { start_date: day, truck_registration_number: truck } = route;
  const lines = [
    [day, `Kuosha gari ${truck}`, 17_100],
    [day, 'CHEQUE 000117', 10_000],
  ];
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
  await talk.says('post zote');
  expect((await talk.says('ndio')).message).toMatch(/CHEQUE 000117[\s\S]*imefanikiwa 1 /);
  expect((await talk.says('ndio')).message).toMatch(/^Mstari unaohitaji ukaguzi.*\n2\. .*CHEQUE 000117/);
});

test('a truck or a supplier above its lines tells whose they are, and an advance to nobody waits', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Petty cash Mbeya', bank_name: 'Cash' });
  const route = talk.side.records.routes.find(({ status }) => status !== 'closed');
  if (!route) throw new Error('No trip is under way.');
  const day = route.start_date;
  const lines = [
    [day, 'OPENING', '', 900_000],
    ['', route.truck_registration_number],
    [day, 'parking', 17_100, 882_900],
    [day, 'posho', 30_300, 852_600],
    [day, 'PUMP 120 LTS @3,090', 370_800, 481_800],
  ];
  const headings = ['Date', 'Narration', 'Out', 'Balance'];
  await hand(talk, sheet(['Account No: 0150777'], headings, ...lines));
  // Litres at their price are fuel, and no pump.
  expect((await talk.says('post zote')).message).toMatch(/Petty cash Mbeya: TZS 418,200[\s\S]* · 120L · TZS 370,800/);

  const inDoubt = [
    [day, 'advance', 100_000, 800_000],
    ['', 'NURU PETROLEUM TUNDUMA'],
    [day, 'advance', 200_000, 600_000],
  ];
  const read = await hand(talk, sheet(['Account No: 0150777'], headings, ...lines.slice(0, 1), ...inDoubt));
  expect(read.message.match(/ni ya nini\?/g)).toHaveLength(2);
});

test('a yes is for what was summed up last, and the withdrawal from before waits on', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Petty cash Mbeya', bank_name: 'Cash' });
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['04/03/2026', 'SMS FEE', 900]));
  await talk.says('toa 15000 Petty cash Mbeya, chakula cha wageni');
  await talk.says('post zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual(['2026-03-04 debit 900 BANK CHARGES — SMS FEE']);
  expect((await talk.says('ndio')).message).toMatch(/15,000/);
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toHaveLength(2);
});

test('a row without an amount is no part of the next one, and an order among the talk is a new one', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const file = sheet(
    ['ACCT', 'DATE', 'NARRATION', 'DRCR', 'AMT'],
    ['0150777', '02/03/2026', 'JENGO CEMENT', 'C', ''],
    ['0150777', '', 'CHQ 000421 OFFICE RENT', 'D', 700_000],
    ['0150777', '04/03/2026', 'BANK CHARGES', 'D', 1500],
  );
  expect((await hand(talk, file)).message).toMatch(/haimo:\n• .*JENGO CEMENT C\n/);
  await talk.says('post zote');
  // Nobody books it anyway: "bank" leaves out no charge.
  expect((await talk.says('jengo iache, bank watanipa kiasi')).message).toMatch(/^Sawa\. Hiyo si mstari/);
  for (const [order, summary] of [
    [
      'kabla hatujaendelea, dereva wa T 948 DHV amepewa posho 30,000 petty cash Tunduma, iandike',
      /Posho T 948 DHV[\s\S]*TZS 30,000/,
    ],
    [
      'btw I gave the driver of T 948 DHV 25,000 for parking from petty cash Tunduma, put it in',
      /Parking T 948 DHV[\s\S]*TZS 25,000/,
    ],
    ['one sec - Halima took 60,000 from petty cash Tunduma for stationery, record that first', /Kiasi: TZS 60,000/],
    [
      'ngoja kabla ya kupost. CEO amechukua 400,000 cash kutoka petty cash Tunduma, andika hiyo withdrawal kwanza',
      /Kiasi: TZS 400,000[\s\S]*Maelezo: CEO/,
    ],
    [
      'rent ni ya ofisi. Pia mlinzi kapewa 25,000 ya chakula petty cash Tunduma, nimeshampa',
      /^✓ [^\n]*OFFICE RENT[\s\S]*Kiasi: TZS 25,000[\s\S]*Maelezo: mlinzi, chakula/,
    ],
    // An amount of the statement's, which has left another account
    ['nimempa fundi wa umeme 700,000 kutoka petty cash Tunduma ya nyaya', /Kiasi: TZS 700,000[\s\S]*nyaya/],
  ] as const) {
    expect((await talk.says(order)).message).toMatch(summary);
    await talk.says('ghairi');
  }
  await talk.says('post zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual([
    '2026-03-02 debit 700000 ofisi — CHQ 000421 OFFICE RENT',
    '2026-03-04 debit 1500 BANK CHARGES — BANK CHARGES',
  ]);
});

test('an amount that the balances disprove is booked once its user has said that it is right', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['02/03/2026', 'Opening balance', '', '', 1_000_000],
    ['02/03/2026', 'CHQ 000501 RENT', 300_000, '', 700_000],
    ['03/03/2026', 'CHQ 000502 GENERATOR', 45_000, '', 250_000],
    ['04/03/2026', 'CHQ 000503 STATIONERY', 20_000, '', 230_000],
    ['05/03/2026', 'CHQ 000504 WATER', 30_000, '', 200_000],
  );
  await hand(talk, file);
  expect((await talk.says('post zote')).message).toMatch(/GENERATOR.*halilingani.*"weka mstari 2"/);
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toHaveLength(3);
  await talk.says('weka mstari 2');
  await talk.says('ndio');
  expect(booked(talk, '0150777')[1]).toContain('debit 45000');
});

test('each clause is about the line that it names: by "laki", by what was asked before it, never by the new kind', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['02/03/2026', 'Opening balance', '', '', 1_000_000],
    ['02/03/2026', 'SENT TO HAMISI T 810 DVD', 60_000, '', 940_000],
    ['03/03/2026', 'CASH OUT AGENT 5512', 100_000, '', 840_000],
    ['04/03/2026', 'PARKING T 948 DHV', 25_000, '', 815_000],
  );
  await hand(talk, file);
  await talk.says('mstari 1 ni nini?');
  const { message } = await talk.says("that's his allowance, and the cash out was parking for T 948 DHV");
  expect(message).toMatch(/Mstari 1 .*T810DVD[\s\S]*Mstari 2 .*T948DHV/);
  expect((await talk.says('ile laki ni posho ya T 810 DVD')).message).toMatch(/Mstari 2 .*T810DVD/);
  expect((await talk.says("the 60,000 is parking. leave the cash out, I'll ask")).message).toMatch(
    /Mstari 2 .*umeuacha kwanza/,
  );
});

test('an order to post is carried out whatever is told with it, and a mere tale takes no line away', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['02/03/2026', 'Opening balance', '', '', 1_000_000],
    ['02/03/2026', 'SAL MAR JOHN', 60_000, '', 940_000],
    ['03/03/2026', 'SAL MAR ASHA', 50_000, '', 890_000],
    ['04/03/2026', 'CHQ 000503', 20_000, '', 870_000],
  );
  await hand(talk, file);
  await talk.says('mishahara imeanza kutoka');
  const { message } = await talk.says('cheque ni ya maji ya ofisi. Sasa post zilizobaki');
  expect(message).toMatch(/maji ya ofisi[\s\S]*Mistari ya kuweka kwenye vitabu: \*\*3\*\*/);
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toHaveLength(3);
});

test("a till's book names trucks by their letters alone, and where several have them, their user is asked", async () => {
  const talk = startTalk();
  const plates = ['T 103 DNG', 'T 202 DMW', 'T 550 DMW'];
  for (const [at, registration_number] of plates.entries()) {
    Object.assign(talk.side.records.trucks[at] ?? {}, { registration_number });
  }
  withAccount(talk, '0150888');
  const { message } = await hand(
    talk,
    sheet(
      ['Cash book', '0150888'],
      ['Tarehe', 'Maelezo', 'Kuingia', 'Kutoka', 'Baki'],
      ['02/03/2026', 'salio', '', '', 500_000],
      ['02/03/2026', 'parking siku 2 DNG', '', 30_000, 470_000],
      ['02/03/2026', 'posho DMW', '', 50_000, 420_000],
      ['02/03/2026', 'nauli ya Dar', '', 20_000, 400_000],
    ),
  );
  expect(message).toMatch(
    /T 103 DNG 30,000 — gharama ya lori[\s\S]*posho DMW 50,000 — ya lori gani[\s\S]*nauli ya Dar\./,
  );
});

/*
 * Plays whole conversations about a bank statement: a test builds a spreadsheet, hands it over,
 * says a few sentences, and then checks the replies and what was booked. Every test starts its own
 * talk and adds its accounts to that talk's records before the file arrives, because the statement
 * is matched to an account on arrival. The sentences build on each other, so their order is part
 * of what is tested: a yes, a permission or a line number means something only after what came
 * before it.
 */
import { utils, write } from '@e965/xlsx';

import { startTalk, type Talk } from '../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

type Row = readonly (string | number)[];

/**
 * Writes real xlsx bytes, so the reading of the file is tested too. Strings become text cells and
 * numbers become number cells, which is why some tests write '400,000.00' and others 700_000.
 */
function sheet(...rows: readonly Row[]): File {
  const book = utils.book_new(utils.aoa_to_sheet(rows.map((row) => [...row])), 'Statement');
  return new File([write(book, { type: 'array', bookType: 'xlsx' })], 'march.xlsx');
}

/**
 * Copies the first account of the records, so that fields a test doesn't care about are filled.
 * `changes` comes last and wins over the defaults, such as TZS as the currency. The account number
 * is also the id, which lets `booked` find the account's lines by it.
 */
function withAccount(talk: Talk, number: string, changes: object = {}) {
  const { bankAccounts } = talk.side.records;
  const [known] = bankAccounts;
  if (!known) throw new Error('There are no accounts.');
  const names = { account_name: `Collections ${number}`, bank_name: 'CRDB Bank', branch_name: null };
  bankAccounts.push({ ...known, ...names, id: number, account_number: number, currency: 'TZS', ...changes });
}

/**
 * Sorting makes the result independent of the order of posting. It sorts text, not amounts: the
 * date comes first, then "credit" before "debit", and then the digits from the left.
 */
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
  // The three rows give five lines, because each fee becomes a line right after its payment: CHQ
  // 12 is 1, its fee 2, the SWIFT payment 3, TO AGENT 4 and its fee 5. The balances prove the
  // later rows: 1,500.00 + 250.50 = 1,750.50, and 1,750.50 - 49.00 - 1.00 = 1,700.50. No balance
  // stands before CHQ 12, so its side stays unknown.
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

  const asked = await talk.says('Rekebisha mstari 4');
  expect(asked.message).toMatch(/TO AGENT[\s\S]*Mstari 4 ni nini\?/);
  const { suggestions = [] } = await talk.says('mstari 4 puuza');
  await talk.says('Ilinganisha salio');
  // The SWIFT payment is posted once, although the report has a hint about it.
  expect(booked(talk, '0150777')).toEqual([
    '2026-03-02 debit 2 BANK CHARGES — Ada ya muamala CHQ 12',
    '2026-03-03 credit 250.5 SWIFT USD FINAL SETTLEMENT',
    '2026-03-04 debit 1 BANK CHARGES — Ada ya muamala TO AGENT',
  ]);

  await talk.says(`hapana, ${suggestions[0]}`);
  expect((await talk.says('Salio la QIM?')).message).toMatch(/^Salio la QIM: TZS/);
  await talk.says('Rekebisha mstari 1');
  await talk.says('imetoka');
  // The same file comes a second time. The answers given so far have to survive this, and the
  // three lines that are already booked mustn't be booked again. The exact list below would show
  // either mistake.
  await hand(talk, file);
  await talk.says('Ilinganisha salio');
  expect(booked(talk, '0150777')).toEqual([
    '2026-03-02 debit 2 BANK CHARGES — Ada ya muamala CHQ 12',
    '2026-03-02 debit 500 CHQ 12',
    '2026-03-03 credit 250.5 SWIFT USD FINAL SETTLEMENT',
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
  // In both files the 400,000 looks like money out, once because the balance falls and once
  // because it stands under Debit. The books decide against that. In the first case their -700,000
  // and the file's closing 600,000 have opposite signs, so the sides are swapped and the line
  // becomes a credit.
  const talk = startTalk();
  withAccount(talk, '0150777', { current_balance });
  // The B/F row is there for its balance: the movement of the next row can be checked against
  // 1,000,000.
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', ...headings, 'Balance'],
    ['01/03/2026', 'B/F', ...headings.map(() => ''), '1,000,000.00'],
    ['02/03/2026', 'KOPEL', ...line],
  );
  expect((await hand(talk, file)).message).toContain('Credit benk isiyo kwenye mfumo — TZS 400,000');
});

test('a single "deposit" that was put with a supplier turns no statement round', async () => {
  const talk = startTalk();
  // The word "deposit" hints at money in, while the balance falls by 400,000. One such hint is
  // below LEAST_VOICES, so the balance of the books is heard before it: 700,000 and 600,000 have
  // the same sign, and the line stays money out.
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
  // With 0 in the books, the product of both closing balances is 0 and tells nothing. The
  // narrations give no hint either, so the user has to be asked.
  withAccount(talk, '0150777', { current_balance: 0 });
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['01/03/2026', 'B/F', '', '', '1,000,000.00'],
    ['02/03/2026', 'KOPEL', '400,000.00', '', '1,400,000.00'],
    ['03/03/2026', 'MAKAMBAKO', '', '300,000.00', '1,100,000.00'],
  );
  expect((await hand(talk, file)).message).toMatch(/overdraft, au debit ni pesa iliyoingia/);
  await talk.says('Ruhusa yangu');
  // Even with permission to post, nothing may be booked while the sides are open.
  await talk.says('Ilinganisha salio');
  expect(booked(talk, '0150777')).toEqual([]);
  await talk.says('mstari 2 imetoka');
  await talk.says('Ilinganisha salio');
  expect(booked(talk, '0150777')).toEqual([
    '2026-03-02 credit 400000 Mapokezi benk TZS 400,000',
    '2026-03-03 debit 300000 MAKAMBAKO',
  ]);
});

test('lines keep their numbers while others are left out, and a question changes none of them', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  // Each amount ends in the number of its line, so a booked amount shows which line was posted.
  const lines = [1, 2, 3, 4, 5, 6].map((each) => [`0${each}/03/2026`, `CHQ ${each}`, 700_000 + each, '']);
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit', 'Credit'], ...lines));
  await talk.says('mstari 1 puuza');
  expect((await talk.says('mstari 2 ni ya nani?')).message).toMatch(/^2\. .*CHQ 2/);
  await talk.says('mstari 3 na 5 puuza');
  await talk.says('Ruhusa yangu');
  await talk.says('post zote isipokuwa ya 6');
  expect(booked(talk, '0150777')).toEqual(['2026-03-02 debit 700002 CHQ 2', '2026-03-04 debit 700004 CHQ 4']);
});

test('a yes below the answer to something else brings the summary back, and posts nothing', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['02/03/2026', 'CHQ 1', 700_000]));
  await talk.says('post zote');
  await talk.says('Salio la QIM?');
  // The question came between the summary and this yes, so the yes only shows the summary again.
  // The next one, given right below it, posts.
  expect((await talk.says('ndio')).message).toContain('Mistari ya kuweka kwenye vitabu: **1**');
  expect(booked(talk, '0150777')).toEqual([]);
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toHaveLength(1);
});

test('a yes below a withdrawal that was ordered meanwhile is for the withdrawal', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['02/03/2026', 'CHQ 1', 700_000]));
  await talk.says('post zote');
  await talk.says('toa cash 40000 kutoka Petty cash Tunduma');
  await talk.says('ndio');
  // For arrays, `toMatchObject` also compares the length, so this proves that the withdrawal is
  // the only booking so far and that the statement line still waits.
  expect(talk.side.bookings).toMatchObject([{ body: { amount: 40_000 } }]);
  await talk.says('post zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toHaveLength(1);
});

test('of two accounts in one sheet the one that was asked for is read', async () => {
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
  const read = await hand(talk, file);
  // The message names no account, so the reply lists both and asks. Reading just the first section
  // would leave the second one unnoticed.
  expect(read).toMatchObject({ asksForName: true, message: expect.stringMatching(/akaunti 2: .*0150777, .*0150888/) });
  const chosen = await talk.handsOver([file], 'Bank reconciliation Collections 0150888', 'bank_statement');
  expect(chosen.message).toMatch(/Akaunti: \*\*0150888\*\*[\s\S]*KOPEL[\s\S]*akaunti nyingine: .*0150777/);
  expect(chosen.suggestions?.at(-1)).toMatch(/^Akaunti .*0150777/);
  // "Ya dola" (the dollar one) is enough, because only one of the two accounts is in USD.
  const inDollars = await talk.handsOver([file], 'Bank reconciliation ya dola', 'bank_statement');
  expect(inDollars.message).toMatch(/Akaunti: \*\*0150888\*\*/);
});

test('a statement in another currency is never booked in shillings', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const file = sheet(
    ['Currency: KES'],
    ['Date', 'Narration', 'Debit', 'Credit', 'Balance'],
    ['02/03/2026', 'FEE', 1000, '', 9000],
  );
  // The words name the bank of the TZS account, but the currency in the file's head counts for
  // more: the reply asks for an account instead of reading the 1000 as shillings.
  const read = await talk.handsOver([file], 'Bank reconciliation CRDB', 'bank_statement');
  expect(read).toMatchObject({ asksForName: true, message: expect.stringMatching(/^Statement ni ya KES/) });
});

test('a statement of Selcom is held against its own account, and opens nothing', async () => {
  const talk = startTalk();
  const payouts = talk.side.records.selcom.lines.filter(({ transaction_type }) => transaction_type === 'payout');
  const [known, other] = payouts;
  if (!known || !other) throw new Error('Selcom has paid nobody.');
  // The first payout is copied from the records, so it has to be found there. The second has a
  // reference and amount of its own and has to be reported as the one that doesn't match.
  const file = sheet(
    ['SELCOM MERCHANT WALLET'],
    ['Date', 'Type', 'To', 'Reference', 'Amount', 'Fee'],
    [known.date, 'Payout', known.recipient ?? '', known.reference ?? '', known.amount, 1500],
    [known.date, 'Payout', 'KOPEL', 'SLC1', 77_700, 1500],
  );
  const read = await hand(talk, file);
  expect(read.message).toMatch(/Mistari 1 kati ya 2[\s\S]*77,700 · KOPEL/);
  // This comparison only reports. A draft left open would make later sentences count as orders
  // about statement lines.
  expect(read.session.bankReconDraft).toBeNull();
});

test('a weekday is that of the line, and not of this week', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  // The line is from a Wednesday, three weeks before the test's today.
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['04/03/2026', 'CHQ 1', 700_000]));
  // "Jumanne" is Tuesday, and the Tuesday next to Wednesday 4 March is the 3rd.
  expect((await talk.says('mstari 1 ilikuwa jumanne')).message).toContain('2026-03-03');
});

test.each([
  ['Juma na Asha ziko sawa, weka zote', 3],
  ['ya Asha iache, weka zote', 2],
  ['leave out the bank charges and post the others', 3],
  ['weka zote, ya Mwanaidi iache', 0],
])('"%s" sums up %d lines', async (words, count) => {
  // Saying that two lines are fine leaves nothing out, so the first sentence keeps all three. No
  // line fits the name in the last sentence, and then nothing is summed up: posting everything
  // would include the line the user wanted to keep out.
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = ['JUMA', 'ASHA', 'NEEMA'].map((name, at) => [`0${at + 1}/03/2026`, `CHQ ${name}`, 700_000 + at]);
  await hand(
    talk,
    sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines, ['04/03/2026', 'SMS FEE', 900]),
  );
  // Without a summary in the reply there is no match, and the count falls back to 0.
  const summed = /vitabu: \*\*(\d+)\*\*/.exec((await talk.says(words)).message)?.[1];
  // The SMS fee is one more line, unless the message leaves out the charges.
  expect(Number(summed ?? 0)).toBe(count > 0 && !words.includes('charges') ? count + 1 : count);
});

test('a line comes back with what it was', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['02/03/2026', 'CHQ JUMA', 700_000]));
  await talk.says('ya Juma iache');
  // One sentence both brings the line back and says what it was for. The explanation has to end up
  // in the booked description, before the bank's own text.
  await talk.says('hapana irudishe ya Juma, ni kodi ya ghala');
  await talk.says('weka zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual(['2026-03-02 debit 700000 kodi ya ghala — CHQ JUMA']);
});

test('one of two suppliers of a name is asked about, and who gives leave to post what is summed up has posted it', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const lines = [
    ['02/03/2026', 'MKUKI ENERGIES', 700_000],
    ['03/03/2026', 'LUKU', 50_000],
    ['04/03/2026', 'SHOP 12', 9_500],
  ];
  const read = await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ...lines));
  expect(read.message).toContain('ni ya supplier gani: Mkuki Energies Chalinze au Mkuki Energies Makambako?');
  await talk.says('mstari wa Mkuki ni wa Makambako');
  await talk.says('mstari 2 ni umeme wa ofisi, 3 ni maji');
  await talk.says('post zote');
  // The summary is already on screen, so the permission works like a yes and posts at once.
  await talk.says('Ruhusa yangu');
  expect(booked(talk, '0150777')).toEqual([
    expect.stringContaining('2026-03-02 debit 700000'),
    '2026-03-03 debit 50000 umeme wa ofisi — LUKU',
    '2026-03-04 debit 9500 maji — SHOP 12',
  ]);
  expect(talk.side.bookings.filter(({ path }) => path === '/supplier-topups')).toHaveLength(1);
});

test('the file names its account, and dollars reach a supplier at the rate that is said', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Border float', currency: 'USD' });
  const [supplier] = talk.side.records.suppliers;
  // There is no row with an account number, and the message names no account. Only the words
  // "BORDER FLOAT" in the opening row lead to the account.
  const file = sheet(
    ['Date', 'Details', 'Out', 'Balance'],
    ['01/03/2026', 'BORDER FLOAT OPENING', '', 1000],
    ['02/03/2026', `TT ${supplier?.supplier_name}`, 400, 600],
  );
  const read = await talk.handsOver([file], 'za wiki hii, ya nani hajui', 'bank_statement');
  expect(read.message).toMatch(/Border float[\s\S]*400 × 2,600 = TZS 1,040,000/);
  await talk.says('post zote');
  // The new rate replaces the 2,600 of the first reply before anything is posted: 400 × 2,650 =
  // 1,060,000. The amount that leaves the account stays 400 dollars.
  expect((await talk.says('rate 2,650')).message).toContain('rate 2,650');
  await talk.says('ndio');
  const [topup] = talk.side.records.bankLines.filter(({ account_id }) => account_id === '0150777');
  expect(topup).toMatchObject({ category: 'supplier_topup', amount: 400, destination_amount: 1_060_000 });
});

test('what a till has paid for a truck follows as a cost of its trip', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Petty cash Mbeya', bank_name: 'Cash' });
  const route = talk.side.records.routes.find(({ status }) => status !== 'closed');
  if (!route) throw new Error('No trip is under way.');
  // Day and truck come from a trip that isn't closed, so the parking fee in the file can be tied
  // to that trip.
  const { start_date: day, truck_registration_number: truck } = route;
  await hand(
    talk,
    sheet(
      ['Account No: 0150777'],
      ['Date', 'Narration', 'Out', 'Balance'],
      [day, 'OPENING', '', 900_000],
      [day, `Parking ${truck}`, 17_100, 882_900],
      [day, 'Stationery', 40_000, 842_900],
    ),
  );
  await talk.says('post zote');
  // The first yes posts the statement, and its reply sums up the parking fee as a cost of the
  // trip. That cost needs a yes of its own.
  expect((await talk.says('ndio')).message).toMatch(/Imelipwa kutoka Petty cash Mbeya: TZS 17,100/);
  await talk.says('ndio');
  const booked = talk.side.records.expenses.filter(({ total_amount }) => total_amount === 17_100);
  expect(booked).toMatchObject([{ route_id: route.id, status: 'paid' }]);
});

test.each([
  'Bank reconciliation. Usiweke ya insurance, nitaiandika mwenyewe',
  'Bank reconciliation. Weka zote isipokuwa ya insurance',
  'Bank reconciliation, skip the insurance one',
])('lines that were left out beside the file stay out: "%s"', async (words) => {
  const talk = startTalk();
  withAccount(talk, '0150777');
  const file = sheet(
    ['Account No: 0150777'],
    ['Date', 'Narration', 'Out', 'Balance'],
    ['02/03/2026', 'INSURANCE EXCESS', 450_000, 9_000_000],
    ['03/03/2026', 'MAKAMBAKO', 300_000, 8_700_000],
  );
  // The words arrive together with the file, before the user has seen any numbers, so the line is
  // found by its name. The omission may be a sentence of its own or, as in the third text, a
  // clause after a comma.
  await talk.handsOver([file], words, 'bank_statement');
  await talk.says('Ruhusa yangu');
  await talk.says('Ilinganisha salio');
  expect(booked(talk, '0150777')).toEqual(['2026-03-03 debit 300000 MAKAMBAKO']);
});

test('a yes is for what was summed up last, and the withdrawal from before waits on', async () => {
  const talk = startTalk();
  withAccount(talk, '0150777', { account_name: 'Petty cash Mbeya', bank_name: 'Cash' });
  await hand(talk, sheet(['Account No: 0150777'], ['Date', 'Narration', 'Debit'], ['04/03/2026', 'SMS FEE', 900]));
  // The withdrawal is ordered before the statement is summed up, the reverse of the earlier test,
  // so the first yes belongs to the statement.
  await talk.says('toa 15000 Petty cash Mbeya, chakula cha wageni');
  await talk.says('post zote');
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toEqual(['2026-03-04 debit 900 BANK CHARGES — SMS FEE']);
  // The withdrawal wasn't lost: this yes brings its 15,000 back, and after the next one the
  // account has two lines, the fee and the withdrawal.
  expect((await talk.says('ndio')).message).toMatch(/15,000/);
  await talk.says('ndio');
  expect(booked(talk, '0150777')).toHaveLength(2);
});

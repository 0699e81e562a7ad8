import { changeBook } from '../../../review-service/records/bankBook';
import { pdfs } from '../../../test/platform/pdfText';
import { pictures } from '../../../test/platform/textRecognition';
import { startTalk, type Talk } from '../../../test/talk';
import { createPaidInvoiceFinder } from './paidInvoices';

beforeAll(() => {
  jest.useFakeTimers();
});

const day = (number: number) => `2026-03-${String(number).padStart(2, '0')}`;

/** Adds a bank account that has no entries yet. */
function newAccount({ side }: Talk, currency: 'TZS' | 'USD' = 'TZS') {
  const [known] = side.records.bankAccounts;
  if (!known) throw new Error('There are no accounts.');
  const names = { account_name: 'Collections', bank_name: 'CRDB Bank', branch_name: null };
  const account = { ...known, ...names, id: 'crdb', account_number: '0150777', currency };
  side.records.bankAccounts.push({ ...account, current_balance: 50_000_000 });
}

function enter(
  { side }: Talk,
  id: string,
  date: string,
  amount: number,
  description = 'BANK CHARGES — LEDGER FEE',
  account = 'crdb',
) {
  const [like] = side.records.bankLines;
  if (!like) throw new Error('The books are empty.');
  changeBook(side.records, (lines) =>
    lines.push({
      ...like,
      ...{ id: `line-${id}`, reference: id, account_id: account, date, created_at: `${date}T10:00:00Z`, description },
      ...{ direction: amount < 0 ? 'debit' : 'credit', amount: Math.abs(amount), links: {}, supplier_id: null },
      ...{ category: amount < 0 ? 'withdraw' : 'deposit', posted: true, status: 'completed', recipient: '' },
    }),
  );
}

/** Each line has a day, a text and an amount, below 0 for money out. */
function statement(
  lines: readonly (readonly [number, string, number])[],
  { number = '0150777', opening = 1_000_000 } = {},
): string {
  let balance = opening;
  const money = (amount: number) => amount.toLocaleString('en-US', { minimumFractionDigits: 2 });
  const rows = lines.map(([date, narration, amount]) => {
    balance += amount;
    return `${day(date)} ${narration} ${money(Math.abs(amount))} ${money(balance)}`;
  });
  return ['CRDB BANK PLC', `Account No: ${number}`, `Opening Balance ${money(opening)}`, ...rows].join('\n');
}

function entriesOf({ side }: Talk): readonly string[] {
  const own = side.records.bankLines.filter(({ account_id }) => account_id === 'crdb');
  return own.map(({ date, direction, amount }) => `${date} ${direction === 'debit' ? -amount : amount}`).sort();
}

const FEES = Array.from({ length: 12 }, (_, index) => index + 1);

test('fees of each day are posted once, through a lost answer and a restart, and what is there twice goes', async () => {
  const talk = startTalk();
  newAccount(talk);
  pdfs.set('march.pdf', statement([...FEES, 5].sort((a, b) => a - b).map((date) => [date, 'LEDGER FEE', -1000])));
  // The fee of the 2nd was booked a day late.
  for (const [id, date] of Object.entries({ a: 3, b: 3, c: 8 })) enter(talk, id, day(date), -1000);

  const read = await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  expect(read.message).toMatch(/Akaunti: \*\*0150777\*\*[\s\S]*Imelingana: 3\n• Bank charges: 10\n/);
  // The answer for the first of the two fees on the 5th gets lost.
  let posted = 0;
  talk.faults.add({
    path: '/cash-withdraw',
    method: 'POST',
    fault: { kind: 'lost reply' },
    when: () => ++posted === 3,
  });
  talk.faults.add({
    path: '/cash-withdraw',
    method: 'GET',
    fault: { kind: 'status', status: 500 },
    when: () => posted >= 3,
  });
  expect((await talk.says('Post bank charges')).message).toMatch(
    /✓ Bank charge[\s\S]*❔ Bank charge.*hatuna uhakika.* baada ya saa \d\d:\d\d tu/,
  );
  talk.restart();
  const before = entriesOf(talk);
  expect((await talk.says('Post bank charges')).message).toMatch(
    /^Sikuweza kufungua orodha ya cash withdraws, kwa hiyo hakuna/,
  );
  expect(entriesOf(talk)).toEqual(before);
  talk.faults.clear();
  await talk.says('Post bank charges');

  await talk.says('Ruhusa yangu');
  await talk.handsOver(['march.pdf'], '', 'bank_statement');
  const count = talk.side.bookings.length;
  expect((await talk.says('Ilinganisha salio')).message).toContain('Withdraws (kutoa): **0**');
  expect(talk.side.bookings).toHaveLength(count);
  // A colleague books the fee of the 8th twice more. The fees of the 20th aren't on the statement.
  for (const [id, date] of Object.entries({ g: 8, h: 8, i: 20, j: 20 })) enter(talk, id, day(date), -1000);
  expect((await talk.says('Safisha duplicate')).message).toContain('Imefutwa: deposits **0**, withdraws **2**');
  const fees = [...FEES, 5, 20, 20].map((date) => `${day(date)} -1000`).sort();
  // The fees of the 2nd and the 3rd are both booked on the 3rd.
  expect(entriesOf(talk)).toEqual(fees.map((fee) => (fee === `${day(2)} -1000` ? `${day(3)} -1000` : fee)).sort());
});

test.each([
  ['on the first day', 1, 1_000_000, 'Sijafuta hizi'],
  // A clerk who books each fee a day late catches up on the 8th with two.
  ['where the balances agree', 8, 49_999_000, 'hakuna kilichofutwa'],
])('a fee of the day before the statement stays, %s', async (_, date, opening, reply) => {
  const talk = startTalk();
  newAccount(talk);
  pdfs.set(
    'march.pdf',
    statement(
      FEES.map((each) => [each, 'LEDGER FEE', -1000]),
      { opening },
    ),
  );
  for (const each of [...FEES, date]) enter(talk, `${each}-${entriesOf(talk).length}`, day(each), -1000);
  await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  await talk.says('Ruhusa yangu');
  expect((await talk.says('Safisha duplicate')).message).toContain(reply);
  expect(entriesOf(talk)).toHaveLength(FEES.length + 1);
});

const LINES = [
  [3, 'IB FT FROM KOPEL MINING TO HARBO', 1_180_000],
  [4, 'CASH CHEQUE 0012', -300_000],
  [5, 'EXCISE ON CHEQUE BOOK', -9_000],
  [6, 'IB FT FROM ZIRA TO HARBO', 250_000],
] as const;

test('two accountants who post the same statement at once book each line once, and again what was deleted', async () => {
  const talk = startTalk();
  newAccount(talk);
  // Each day has two equal fees.
  const fees = [...FEES, ...FEES].map((date) => [date, 'LEDGER FEE', -1000] as const);
  const lines = [...LINES, ...fees].toSorted(([a], [b]) => a - b);
  const booked = lines.map(([date, , amount]) => `${day(date)} ${amount}`).sort();
  pdfs.set('march.pdf', statement(lines));
  const begin = async (accountant: Talk) => {
    await accountant.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
    await accountant.says('Ruhusa yangu');
  };
  await begin(talk);
  // The two accountants share only the server.
  await jest.isolateModulesAsync(async () => {
    (await import('../../../test/platform/pdfText')).pdfs.set('march.pdf', statement(lines));
    const other = (await import('../../../test/talk')).startTalk('Accountant', talk.side);
    await begin(other);
    for (let round = 0; round < 3; round += 1) {
      await Promise.all([talk, other].map((accountant) => accountant.says('Ilinganisha salio')));
      expect(entriesOf(talk)).toEqual(booked);
      changeBook(talk.side.records, (rows) => {
        const left = rows.filter(({ account_id, date }) => account_id !== 'crdb' || date > day(5));
        rows.splice(0, rows.length, ...left);
      });
    }
    // A corrected entry must not be posted again.
    await talk.says('Ilinganisha salio');
    changeBook(talk.side.records, (rows) => {
      const at = rows.findIndex(({ account_id, amount }) => account_id === 'crdb' && amount === 300_000);
      const [cheque] = rows.splice(at, 1);
      if (cheque) rows.push({ ...cheque, amount: 350_000 });
    });
    expect((await other.says('Ilinganisha salio')).message).toContain('(tayari)');
    expect(entriesOf(talk)).toHaveLength(booked.length);
  });
});

async function reconcile(): Promise<Talk> {
  const talk = startTalk();
  newAccount(talk);
  pdfs.set('march.pdf', statement(LINES));
  await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  await talk.says('Ruhusa yangu');
  return talk;
}

test('a line is known by its words, and one that topped up a supplier is booked as that, once', async () => {
  const talk = await reconcile();
  const { message } = await talk.says('hiyo ya cheque 0012 ni topup ya Gurudumu');
  expect(message).toMatch(/Kwenda supplier: Gurudumu Tyres\nKiasi: TZS 300,000/);
  await talk.says('ya ZIRA usiiweke');
  // The top-up is posted with the other waiting lines.
  await talk.says('Ilinganisha salio');
  expect(talk.side.bookings.filter(({ path }) => path === '/supplier-topups')).toHaveLength(1);
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).toEqual([`${day(3)} 1180000`, `${day(4)} -300000`, `${day(5)} -9000`]);
});

test('of two equal lines the one that was left out never takes the entry of the other', async () => {
  const talk = startTalk();
  newAccount(talk);
  pdfs.set(
    'twins.pdf',
    statement([
      [3, 'TT UMOJA', 680_000],
      [3, 'TT PWANI', 680_000],
      [4, 'TRANSFER 0177', -900_000],
    ]),
  );
  await talk.handsOver(['twins.pdf'], 'Bank reconciliation', 'bank_statement');
  await talk.says('Ruhusa yangu');
  await talk.says('usiweke ya umoja');
  expect((await talk.says('hiyo 900,000 ni uhamisho kwenda akaunti ya operations')).message).toContain(
    'Cash Transfers',
  );
  await talk.says('Ilinganisha salio');
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).toEqual([`${day(3)} 680000`]);
});

test('of two equal deposits the one that was explained is booked once, and the other one waits on', async () => {
  const talk = startTalk();
  newAccount(talk);
  const [customer] = talk.side.records.customers;
  if (customer) talk.side.records.customers.push({ ...customer, id: 'kopel', customer_name: 'Kopel Mining' });
  pdfs.set(
    'equal.pdf',
    statement([
      [3, 'CASH 88', 680_000],
      [3, 'CASH 88', 680_000],
      [4, 'TRANSFER 0177', -900_000],
    ]),
  );
  await talk.handsOver(['equal.pdf'], 'Bank reconciliation', 'bank_statement');
  await talk.says('Ruhusa yangu');
  await talk.says('mstari 2 ni Kopel Mining');
  await talk.says('Weka deposits za wateja');
  expect(entriesOf(talk)).toEqual([`${day(3)} 680000`]);
  expect((await talk.says('Onyesha mistari')).message).toMatch(/^1\. .*CASH 88/m);
});

test('what the user says of a line holds, and a payment that is cancelled gives its line back', async () => {
  const talk = await reconcile();
  const { invoices } = talk.side.records;
  const [known] = invoices;
  if (!known) throw new Error('There are no invoices.');
  const amounts = { total_amount: 1_000_000, unpaid_amount: 1_000_000, paid_amount: 0, unpaid_amount_usd: 0 };
  invoices.push({ ...known, ...amounts, id: 'k7', invoice_number: 'INV-3017', invoice_type: 'tzs', status: 'open' });

  const lines = (await talk.says('Onyesha mistari')).message;
  const numberOf = (text: string, list = lines) => new RegExp(`(\\d+)\\. .*${text}`).exec(list)?.[1];
  expect((await talk.says(`mstari ${numberOf('250,000')} ni bank charge`)).message).toContain('ni pesa iliyoingia');
  await talk.says(`mstari ${numberOf('250,000')} puuza`);
  const started = await talk.says(`mstari ${numberOf('1,180,000')} ni INV-3017`);
  expect(started.message).toMatch(/Invoice: INV-3017[\s\S]*Kiasi: TZS 1,000,000[\s\S]*Tarehe: 2026-03-03/);
  expect((await talk.says('ghairi')).message).toMatch(/^Malipo yameghairiwa[\s\S]*Mstari wa benk umerudi/);
  const again = (await talk.says('Onyesha mistari')).message;
  await talk.says(`mstari ${numberOf('1,180,000', again)} ni malipo ya invoice INV-3017`);
  expect((await talk.says('ndio')).message).toMatch(/^Malipo yamerekodiwa[\s\S]*Bank reconciliation inaendelea/);

  // The assistant has asked nothing since, so this yes posts nothing.
  const count = talk.side.bookings.length;
  expect((await talk.says('ndio')).message).toMatch(/^Ninasubiri maamuzi yako/);
  expect(talk.side.bookings).toHaveLength(count);
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).toEqual([`${day(3)} 1180000`, `${day(4)} -300000`, `${day(5)} -9000`]);
});

test.each([
  'ndio, lakini subiri',
  'ilinganisha salio lakini si zote',
  'weka deposits ni nini?',
  "don't post bank charges",
  'mstari 2 sio bank charge',
])('"%s" posts nothing, and neither does a yes after it to what was no question', async (words) => {
  const talk = await reconcile();
  await talk.says(words);
  await talk.says('salio la QIM?');
  await talk.says('ndio');
  expect(entriesOf(talk)).toEqual([]);
});

test('a yes posts only what was summed up right before it, and "endelea" the rest', async () => {
  const talk = await reconcile();
  const summary = /^Bank charges za kuweka kwenye vitabu: \*\*1\*\*, jumla \*\*TZS 9,000\*\*/;
  expect((await talk.says('ndio')).message).toMatch(summary);
  await talk.says('Salio la QIM?');
  await talk.says('ndio');
  await talk.says('Linganisha tena');
  expect((await talk.says('ndio')).message).toMatch(summary);
  await talk.says('Onyesha mistari');
  expect((await talk.says('ndio')).message).toMatch(summary);
  expect(entriesOf(talk)).toEqual([]);
  await talk.says('ndio');
  await talk.says('ndio');
  expect(entriesOf(talk)).toEqual([`${day(5)} -9000`]);
  await talk.says('Linganisha tena');
  expect((await talk.says('ndio')).message).toMatch(/^Deposits za wateja [\s\S]*ZIRA/);
  expect(entriesOf(talk)).toHaveLength(1);
  await talk.says('endelea');
  expect(entriesOf(talk)).toHaveLength(LINES.length);
});

test('dollars are booked with their cents, and what stands in the books just before the statement is left', async () => {
  const talk = startTalk();
  newAccount(talk, 'USD');
  enter(talk, 'early', day(3), -250.5, 'CASH CHEQUE');
  pdfs.set(
    'march.pdf',
    statement([
      [4, 'CASH CHEQUE 0012', -250.5],
      [5, 'LEDGER FEE', -12.25],
    ]),
  );
  await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  await talk.says('Ruhusa yangu');
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).toEqual([`${day(3)} -250.5`, `${day(5)} -12.25`]);
  await talk.says('ya cheque haijarekodiwa, iweke');
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).toEqual([`${day(3)} -250.5`, `${day(4)} -250.5`, `${day(5)} -12.25`]);
});

test('an equal payment of another day that was for something else is no match before a person says so', async () => {
  const talk = startTalk();
  newAccount(talk);
  enter(talk, 'tyres', day(3), -3_600_000, 'Gurudumu Tyres');
  enter(talk, 'scrap', day(4), 370_000, 'Sale of used tyres');
  const lines = [
    [2, 'LEDGER FEE', -1000],
    [6, 'KODI YA OFISI ROBO 4', -3_600_000],
    [6, 'CASH DEPOSIT', 370_000],
  ] as const;
  pdfs.set('march.pdf', statement(lines, { opening: 9_000_000 }));
  const read = await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  expect(read.message).toMatch(/Imelingana: 1\n[\s\S]*1\. .*KODI YA OFISI.*Gurudumu Tyres/);
  await talk.says('Ruhusa yangu');
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).not.toContain(`${day(6)} -3600000`);
  await talk.says('mstari 1 ni Gurudumu');
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).not.toContain(`${day(6)} -3600000`);
  await talk.says('mstari 1 ni kodi ya ofisi');
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).toContain(`${day(6)} -3600000`);
});

test('a slip of a charge is booked once: as a withdrawal, or with the line that it explains', async () => {
  const talk = await reconcile();
  pictures.set(
    'fee.jpg',
    'CRDB BANK\nDate 2026-03-05\nAmount: TZS 9,000\nRef No 111222333\nNarration: cheque book fee',
  );
  const { message, suggestions = [] } = await talk.handsOver(['fee.jpg']);
  expect(message).toMatch(/Kiasi: TZS 9,000\nTarehe: 2026-03-05[\s\S]*Maelezo: BANK CHARGES/);
  expect((await talk.says(suggestions.at(-1) ?? '')).message).toContain('Cash withdraw iliyo kwenye slip imefungwa');
  await talk.says('Post bank charges');
  expect(entriesOf(talk)).toEqual([`${day(5)} -9000`]);
});

test('the number in the statement decides about the account', async () => {
  const talk = startTalk();
  newAccount(talk);
  pdfs.set('march.pdf', statement(LINES));
  const other = await talk.handsOver(['march.pdf'], 'Bank reconciliation Kilimo Savings', 'bank_statement');
  expect(other).toMatchObject({ asksForName: true, session: { bankReconDraft: null } });
  expect(other.message).toMatch(/ni ya \*\*CRDB Bank · Collections\*\*.*umetaja \*\*Kilimo Savings Bank/);
  pdfs.set('march.pdf', statement(LINES, { number: '' }).replace('CRDB BANK PLC', ''));
  const unknown = await talk.handsOver(['march.pdf'], 'Bank reconciliation ABSA', 'bank_statement');
  expect(unknown).toMatchObject({ asksForName: true, message: expect.stringMatching(/^Sikupata akaunti ya benk/) });
});

test('a transfer to another account and a paid order are booked on both their sides, once', async () => {
  const talk = startTalk();
  newAccount(talk);
  const { bankAccounts, stockOrders, suppliers } = talk.side.records;
  const [operations] = bankAccounts;
  const order = stockOrders.find(({ unpaid_amount }) => unpaid_amount > 0);
  if (!operations || !order) throw new Error('The books are empty.');
  const owed = order.unpaid_amount;
  const funds = suppliers.find(({ id }) => id === order.supplier_id)?.available_amount;
  const lines = [
    [5, `TRF TO ${operations.account_number}`, -50_000],
    [6, `TRF ${order.order_number}`, -owed],
  ] as const;
  pdfs.set('march.pdf', statement(lines, { opening: 90_000_000 }));
  // The order to post came with the file.
  const read = await talk.handsOver(['march.pdf'], 'weka hizi', 'bank_statement');
  expect(read.message).toMatch(/Uhamisho kwenda[\s\S]*Ruhusa yangu[\s\S]*Jibu \*\*ndio/);
  await talk.says('ndio');
  await talk.says('post zote');
  expect(entriesOf(talk)).toEqual([`${day(5)} -50000`, `${day(6)} -${owed}`]);
  const arrived = talk.side.records.bankLines.filter(
    ({ account_id, category, amount }) =>
      account_id === operations.id && category === 'transfer_in' && amount === 50_000,
  );
  expect(arrived).toHaveLength(1);
  expect(order.unpaid_amount).toBe(0);
  expect(suppliers.find(({ id }) => id === order.supplier_id)?.available_amount).toBe(funds);
});

test('a line that is explained while all are summed up changes the summary', async () => {
  const talk = startTalk();
  newAccount(talk);
  pdfs.set('march.pdf', statement(LINES));
  await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  expect((await talk.says('weka zote')).message).toContain('kuweka kwenye vitabu: **4**');
  expect((await talk.says('ya ZIRA iache kwanza')).message).toContain('kuweka kwenye vitabu: **3**');
  await talk.says('ndio, post zote');
  expect(entriesOf(talk)).toEqual([`${day(3)} 1180000`, `${day(4)} -300000`, `${day(5)} -9000`]);
});

test('what its module books, and what came back, is never posted as a payment; nor is one held to be that of another customer', async () => {
  const talk = startTalk();
  newAccount(talk);
  const [one, other] = talk.side.records.customers.map(({ customer_name }) => customer_name);
  const [operations] = talk.side.records.bankAccounts;
  enter(talk, 'a', day(3), 700_000, other);
  // The other account already has its part of the transfer as a plain deposit.
  enter(talk, 'b', day(5), 50_000, 'Deposit', operations?.id);
  pdfs.set(
    'march.pdf',
    statement([
      [5, `TRF TO ${operations?.account_number}`, -50_000],
      [5, 'TRF GURUDUMU SO-0122', -60_000],
      [5, 'TRF IRINGA GARAGE', -70_000],
      [6, 'REVERSAL TRF IRINGA GARAGE', 70_000],
      [6, `EFT ${one}`, 700_000],
    ]),
  );
  await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  // The assistant asks for permission, and a yes gives it.
  await talk.says('Ilinganisha salio');
  const done = (await talk.says('ndio')).message;
  expect(done).toMatch(/zinakusubiri[\s\S]*Cash Transfers[\s\S]*Order Payments/);
  expect(entriesOf(talk)).toEqual([`${day(3)} 700000`, `${day(6)} 700000`]);
});

test('lines that name the invoice that they pay, or a supplier, are booked as that, once they were summed up', async () => {
  const talk = startTalk();
  newAccount(talk);
  const { invoices, suppliers } = talk.side.records;
  const names = suppliers.map(({ supplier_name: name }) => name).filter((name) => name.split(' ').length > 2);
  const [earlier, supplier] = names.sort();
  const [known] = invoices;
  const amounts = { total_amount: 1_000_000, unpaid_amount: 1_000_000, paid_amount: 0, unpaid_amount_usd: 0 };
  if (known)
    invoices.push({ ...known, ...amounts, id: 'k7', invoice_number: 'HL-3017', invoice_type: 'tzs', status: 'open' });
  pdfs.set(
    'march.pdf',
    statement([
      [5, 'EFT INV HL3017', 1_180_000],
      [6, `TRF ${supplier}`, -60_000],
    ]),
  );
  await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  const summary = await talk.says('Weka malipo yaliyotajwa');
  expect([summary.message, entriesOf(talk)]).toEqual([expect.stringMatching(/Invoice HL-3017[\s\S]*Topup/), []]);
  await talk.says('ndio');
  expect(entriesOf(talk)).toEqual([`${day(5)} 1180000`, `${day(6)} -60000`]);

  // A later file of the same day has the same amount for somebody else, too.
  pdfs.set(
    'more.pdf',
    statement([
      [6, `TRF ${supplier}`, -60_000],
      [6, `TRF ${earlier}`, -60_000],
    ]),
  );
  await talk.handsOver(['more.pdf'], 'Bank reconciliation', 'bank_statement');
  await talk.says('Weka malipo yaliyotajwa');
  await talk.says('ndio');
  expect(entriesOf(talk)).toEqual([`${day(5)} 1180000`, `${day(6)} -60000`, `${day(6)} -60000`]);
});

test('what only a person can tell is never posted with the rest', async () => {
  const talk = startTalk();
  newAccount(talk);
  const { invoices } = talk.side.records;
  const known = invoices.find(({ invoice_type: type }) => type === 'tzs');
  const amounts = { total_amount: 1_234_000, unpaid_amount: 1_234_000, paid_amount: 0, unpaid_amount_usd: 0 };
  for (const number of ['HL-3017', 'HL-3018'])
    if (known)
      invoices.push({ ...known, ...amounts, id: number, invoice_number: number, invoice_date: day(1), status: 'open' });
  enter(talk, 'a', day(5), -90_000, 'Posho ya dereva');
  pdfs.set(
    'march.pdf',
    statement([
      // The customer has two invoices that this payment fits.
      [4, `EFT ${known?.customer_name}`, 1_234_000],
      // The books already have a part of this withdrawal.
      [5, 'WITHDRAW AT AGENT 551204', -120_000],
      [6, 'TRANSFER TO 255765004417 - JOSEPH M', -70_000],
      [7, 'JUMA SCHOOL FEES', -150_000],
    ]),
  );
  const read = await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  expect(read.message).toMatch(
    /charges: 0\n[\s\S]*HL-3017 au HL-3018[\s\S]*siku hiyo vitabu vina 90,000[\s\S]*ni ya nini/,
  );
  await talk.says('Ruhusa yangu');
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).toEqual([`${day(5)} -90000`, `${day(7)} -150000`]);
  const partly = await talk.says('mstari 2 ni chai 30,000 tu, 90,000 ipo tayari');
  expect(partly.suggestions?.[0]).toBe('Rudisha mstari 2');
  await talk.says('mstari 3 ni wiring ya ofisi');
  expect((await talk.says('ok sasa ingiza zile za CRDB')).message).toContain('Jibu **ndio**');
  await talk.says('Ilinganisha salio');
  expect(entriesOf(talk)).toEqual([`${day(5)} -90000`, `${day(6)} -70000`, `${day(7)} -150000`]);
});

test('one sum of the bank may be several entries of the books, and the other way round', async () => {
  const talk = startTalk();
  newAccount(talk);
  const { invoices } = talk.side.records;
  const known = invoices.find(({ invoice_type: type }) => type === 'tzs');
  for (const [number, amount] of Object.entries({ 'HL-3017': 700_000, 'HL-3018': 234_000 })) {
    const amounts = { total_amount: amount, unpaid_amount: amount, paid_amount: 0, unpaid_amount_usd: 0 };
    if (known) invoices.push({ ...known, ...amounts, id: number, invoice_number: number, status: 'open' });
  }
  enter(talk, 'fees', day(5), -5900);
  const lines = [
    [4, `EFT ${known?.customer_name} HL-3017 & HL-3018`, 934_000],
    [5, 'LEDGER FEE', -5000],
    [5, 'VAT ON FEE', -900],
    [6, 'CASH CHEQUE 0012', -300_000],
  ] as const;
  pdfs.set('march.pdf', statement(lines));
  await talk.handsOver(['march.pdf'], 'Bank reconciliation', 'bank_statement');
  // A yes permits posting for the listed lines.
  const asked = await talk.says('weka zote isipokuwa ya cheque');
  expect(asked.message).toMatch(/Ruhusa yangu[\s\S]*\*\*2\*\*, jumla \*\*TZS 934,000/);
  await talk.says('ndio');
  const booked = [`${day(4)} 234000`, `${day(4)} 700000`, `${day(5)} -5900`];
  expect(entriesOf(talk)).toEqual(booked);
  await talk.says('post zote');
  expect(entriesOf(talk)).toEqual([...booked, `${day(6)} -300000`]);
});

test('a payment in dollars is booked in shillings, too', () => {
  const owed = { invoice_type: 'usd', unpaid_amount: 2_600_000, unpaid_amount_usd: 1000, invoice_number: 'HL-3019' };
  const read = createPaidInvoiceFinder([{ ...owed, id: 'u' }], { currency: 'USD', accountLabel: '' }, () => '');
  const paid = (credit: number) => read({ id: '', date: '', narration: 'SWIFT HL-3019', debit: 0, credit }).invoices[0];
  expect(paid(1000)).toMatchObject({ amount: 2_600_000, amountUsd: 1000 });
  expect(paid(250)).toMatchObject({ amount: 650_000, amountUsd: 250 });
});

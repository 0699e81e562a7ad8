/*
 * Checks how one bank line, or a user's reply about it, turns into a transfer between own accounts
 * or a payment of supplier orders. asOwnMovement works from the narration alone, while
 * transferSaid puts the reply in front of it. Both end in the same step for the rate and the
 * converted amount. Where something stays open, the tests expect no transfer, or "unknown" for a
 * reply.
 */
import { asOwnMovement, transferSaid } from './ownTransfers';

/**
 * The two tills differ only in their place, so "petty cash" alone fits both and can't pick one.
 */
const ACCOUNTS = [
  { id: 'float', bank_name: 'Ziwa Commercial Bank', account_name: 'Fuel float', currency: 'TZS' },
  { id: 'dar', bank_name: 'Cash', account_name: 'Petty cash Dar es Salaam', currency: 'TZS' },
  { id: 'tunduma', bank_name: 'Cash', account_name: 'Petty cash Tunduma', currency: 'TZS' },
];
/**
 * A withdrawal by default. Tests of incoming money must set debit to 0 as well, since the code
 * takes the debit first and reads the direction from it.
 */
const LINE = { id: 'a', number: 9, date: '2026-10-19', narration: 'CHQ 000112 BEARER', debit: 180_000, credit: 0 };

// "Cash" that doesn't follow "petty" is blanked before accounts are scored, so cash for stationery
// names no till, and the answer is null. A tie between the tills gives "unknown".
it.each([
  ['cash ya stationery ofisi', null],
  ['cash tulinunua karatasi', null],
  ['imeenda petty cash', 'unknown'],
  ['cash ya Tunduma', 'tunduma'],
  ['ilienda petty cash dar', 'dar'],
])('"%s" names the account %s', (said, account) => {
  const found = transferSaid(said, LINE, { accountId: 'float', currency: 'TZS' }, ACCOUNTS);
  expect(found === null || found === 'unknown' ? found : found.id).toBe(account);
});

// A place alone, "Pwani" or "Dar", is too little to tell where a till's money came from; the word
// for operations decides it.
it.each([
  ['Imetoka Dar (operations)', 'operations'],
  ['Received from operations', 'operations'],
  ['Cash from bank (Pwani ops)', 'operations'],
  ['Received from Pwani', undefined],
  ['Chenji kutoka Dar', undefined],
])('"%s", in a till, came from %s', (narration, account) => {
  const operations = { id: 'operations', bank_name: 'Benki ya Pwani', account_name: 'HARBO LOGISTICS operations' };
  const bankLine = { ...LINE, narration, debit: 0, credit: 2_000_000 };
  const books = { accounts: [...ACCOUNTS, operations], orders: [], suppliers: [] };
  const till = { accountId: 'tunduma', currency: 'TZS' as const };
  expect(asOwnMovement({ status: 'unmatched_bank', note: '', bankLine }, till, books).transfer?.id).toBe(account);
});

it('money that a till has banked goes to the account that is called so', () => {
  const operations = { id: 'operations', bank_name: 'Benki ya Pwani', account_name: 'HARBO LOGISTICS operations' };
  const books = { accounts: [...ACCOUNTS, operations], orders: [], suppliers: [] };
  const bankLine = { ...LINE, narration: 'Banked to Pwani ops' };
  const till = { accountId: 'tunduma', currency: 'TZS' as const };
  expect(asOwnMovement({ status: 'unmatched_bank', note: '', bankLine }, till, books).transfer?.id).toBe('operations');
});

// The place fills a till only where cash goes to its office; rent for an office in the same town
// stays an ordinary payment.
it.each([
  ['CASH TO TUNDUMA OFFICE (E. NYONI)', 'tunduma'],
  ['CASH FOR DAR OFFICE', 'dar'],
  ['OFFICE RENT DAR', undefined],
])('"%s", out of a bank, fills the till %s', (narration, account) => {
  const books = { accounts: ACCOUNTS, orders: [], suppliers: [] };
  const finding = { status: 'unmatched_bank' as const, note: '', bankLine: { ...LINE, narration } };
  expect(asOwnMovement(finding, { accountId: 'float', currency: 'TZS' }, books).transfer?.id).toBe(account);
});

it.each([
  ['Transfer from QIM TRANSPORT KSB', 'collections'],
  ['TRF FROM QIM TRANSPORT LTD', 'collections'],
  ['Kupokea: QIM TRANSPORT BANK', 'collections'],
  ['TRF FROM QIM TRANSPORT NMB', undefined],
  ['JOHN MWITA QIM TRANSPORT FREIGHT', undefined],
  ['Transfer from QIM TRANSPORT USD @2,600', 'dollars'],
])('"%s" names the holder of %s', (narration, account) => {
  const atKilimo = { bank_name: 'Kilimo Savings Bank' };
  const accounts = [
    ...ACCOUNTS,
    { ...atKilimo, id: 'collections', account_name: 'QIM TRANSPORT collections', currency: 'TZS' },
    { ...atKilimo, id: 'dollars', account_name: 'QIM TRANSPORT dollars', currency: 'USD' },
  ];
  const bankLine = { ...LINE, narration, debit: 0, credit: 2_600_000 };
  const books = { accounts, orders: [], suppliers: [] };
  const float = { accountId: 'float', currency: 'TZS' as const };
  expect(asOwnMovement({ status: 'unmatched_bank', note: '', bankLine }, float, books).transfer?.id).toBe(account);
});

// The mark "uhamisho" is set together with isDoubtful, and that keeps isPlainWithdrawal from
// taking the line for an office bill.
it.each(['OWN ACCOUNT TRANSFER', 'INTERNAL TRANSFER FUEL FLOAT', 'TRF TO KILIMO SAVINGS BANK'])(
  '"%s", without the other account, is no plain withdrawal',
  (narration) => {
    const collections = {
      id: 'collections',
      bank_name: 'Kilimo Savings Bank',
      account_name: 'QIM TRANSPORT collections',
    };
    const books = { accounts: [...ACCOUNTS, collections], orders: [], suppliers: [] };
    const finding = { status: 'unmatched_bank' as const, note: '', bankLine: { ...LINE, narration } };
    const { near, transfer } = asOwnMovement(finding, { accountId: 'float', currency: 'TZS' }, books);
    expect([near, transfer]).toEqual(['uhamisho', undefined]);
  },
);

// A stated rate is tried first. Else each figure is tried as the dollars on the other side:
// 10,400,000 / 4,000 = 2,600. In "kwa 4,000 USD" the currency after the figure keeps it from being
// read as a rate. With no figure at all, the reply stays "unknown".
it.each([
  ['ilitoka akaunti ya dollars kwa 2,600', 2600],
  ['ilitoka akaunti ya dollars USD 4,000', 2600],
  ['ilitoka akaunti ya dollars kwa 4,000 USD', 2600],
  ['ilitoka akaunti ya dollars', undefined],
])('"%s" tells the rate %s', (said, rate) => {
  const dollars = {
    id: 'dollars',
    bank_name: 'Benki ya Pwani',
    account_name: 'HARBO LOGISTICS dollars',
    currency: 'USD',
  };
  const line = { ...LINE, narration: 'FOREX SALE', debit: 0, credit: 10_400_000 };
  const found = transferSaid(said, line, { accountId: 'float', currency: 'TZS' }, [...ACCOUNTS, dollars]);
  expect(found).toEqual(rate ? expect.objectContaining({ id: 'dollars', amount: 4000, rate }) : 'unknown');
});

// Here the statement's own account is the one named. Neither case may yield a transfer, as the
// money would go from the account to itself.
it.each([
  ['Settlement to 01891625371', true],
  ['TRF A/C 01891625371 RENT', undefined],
])('"%s", on the list of that very account, waits and moves nothing: %s', (narration, isDoubtful) => {
  const own = {
    id: 'own',
    bank_name: 'Kilimo Savings Bank',
    account_name: 'Collections',
    account_number: '01891625371',
  };
  const books = { accounts: [...ACCOUNTS, own], orders: [], suppliers: [] };
  const found = asOwnMovement(
    { status: 'unmatched_bank', note: '', bankLine: { ...LINE, narration } },
    { accountId: 'own', currency: 'TZS' },
    books,
  );
  expect([found.isDoubtful, found.transfer]).toEqual([isDoubtful, undefined]);
});

// No word such as "rate" stands here, so a bare figure counts only between 2,100 and 3,500. The
// dot in "2.605" is read as a thousands mark, and a figure right after "REF" is passed over. The
// account number is too long to be taken for a rate.
it.each([
  ['Change USD/TZS cours 2600', 2600],
  ['FX SALE 2.605', 2605],
  ['FX SALE REF 2471', undefined],
])('"%s" tells the rate %s', (words, rate) => {
  const operations = { id: 'operations', account_name: 'HARBO LOGISTICS operations', account_number: '06619236980' };
  const books = { accounts: [{ bank_name: 'Pwani', currency: 'TZS', ...operations }], orders: [], suppliers: [] };
  const bankLine = { ...LINE, narration: `${words} to 06619236980`, debit: 1000 };
  const dollars = { accountId: 'dollars', currency: 'USD' as const };
  expect(asOwnMovement({ status: 'unmatched_bank', note: '', bankLine }, dollars, books).transfer?.rate).toBe(rate);
});

// Both orders count only where their debts add up to the payment: 1,280,000 + 1,450,000 =
// 2,730,000. With "ref 0099" the sum misses 1,280,000, so the first order is taken, and it owes
// just that. At 3,000,000 the first order owes less than was paid, so no supplier is set.
it.each([
  ['SO-0098 na SO-0099 pamoja', 2_730_000, ['SO-0098', 'SO-0099']],
  ['SO-0098/0099', 2_730_000, ['SO-0098', 'SO-0099']],
  ['SO-0098, ref 0099', 1_280_000, ['SO-0098']],
  // Nobody knows what the rest was for.
  ['SO-0098 na SO-0099', 3_000_000, undefined],
])('"%s", %d, pays the orders %j', (narration, debit, numbers) => {
  const orders = [
    { id: '98', order_number: 'SO-0098', supplier_id: 'k', unpaid_amount: 1_280_000 },
    { id: '99', order_number: 'SO-0099', supplier_id: 'k', unpaid_amount: 1_450_000 },
  ];
  const books = { accounts: ACCOUNTS, orders, suppliers: [{ id: 'k', name: 'Kibaha Tyre Centre' }] };
  const finding = { status: 'unmatched_bank' as const, note: '', bankLine: { ...LINE, narration, debit } };
  const { supplier } = asOwnMovement(finding, { accountId: 'float', currency: 'TZS' }, books);
  // Orders are also left out for a part payment, so undefined here doesn't by itself prove that no
  // supplier was found.
  expect(supplier?.orders?.map(({ number }) => number)).toEqual(numbers);
});

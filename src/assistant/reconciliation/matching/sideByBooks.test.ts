/*
 * Hands whole statement files to a talk and reads from its reply which way money was taken to have
 * gone. The first group has running balances, where only the first row lacks one before it. The
 * others have no balances, so invoices and suppliers in the records must tell. A row that nothing
 * settles has to end in a question.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

// With 800,000 in the books, 300,000 - (800,000 - 270,000) = -230,000: exactly the first amount,
// so it went out. With 370,000 the same sum gives +200,000, which came in. With 0 it gives
// 570,000, which fits no side, so a fee must tell or the user is asked.
test.each([
  [
    'what the books have before the first line',
    800_000,
    'AMANI,230000,570000\n02/03/2026,ZAINABU,270000,300000',
    /debit TZS 230,000/,
  ],
  [
    'what came in first',
    370_000,
    'AMANI,200000,570000\n02/03/2026,ZAINABU,270000,300000',
    /AMANI 200,000 — ni ya nani/,
  ],
  [
    'a fee, taken for what is sent',
    0,
    'AMANI,230000,570000\n02/03/2026,fee,3000,567000\n02/03/2026,ZAINABU,270000,297000\n02/03/2026,fee,3000,294000',
    /debit TZS 230,000/,
  ],
  ['nothing else', 0, 'AMANI,230000,570000\n02/03/2026,ZAINABU,270000,300000', /Iliingia au ilitoka\? TZS 230,000/],
])('which way the first line went is told by %s', async (_case, balance, lines, told) => {
  const talk = startTalk();
  const [known] = talk.side.records.bankAccounts;
  if (!known) throw new Error('There are no accounts.');
  const names = { id: 'wallet', account_name: 'Wallet', account_number: '0150777' };
  // The number matches the file's head, and the balance is what the books hold for that account.
  talk.side.records.bankAccounts.push({ ...known, ...names, current_balance: balance });
  const file = new File([`Account No: 0150777\nDate,Name,Amount,Balance\n02/03/2026,${lines}`], 'wallet.csv');
  const { message } = await talk.handsOver([file], 'Bank reconciliation', 'bank_statement');
  expect(message).toMatch(told);
});

// The notes prove the sides: an invoice is matched by its credit, and a supplier's topup needs a
// debit. The last row names neither, so it stays open.
test('a list that tells no side has what was paid for our invoices, and what our suppliers got', async () => {
  const talk = startTalk();
  const { bankAccounts, invoices, suppliers } = talk.side.records;
  const invoice = invoices.find(({ status, invoice_type }) => status === 'open' && invoice_type === 'tzs');
  const supplier = suppliers.find(({ supplier_name }) => supplier_name.split(' ').length > 2);
  const lines = [
    `A/C ${bankAccounts[0]?.account_number}`,
    'Date,Name,Amount',
    `02/03/2026,${invoice?.customer_name} ${invoice?.invoice_number},${invoice?.unpaid_amount}`,
    `03/03/2026,${supplier?.supplier_name},170000`,
    '04/03/2026,AMANI,40000',
  ];
  const { message } = await talk.handsOver([new File([lines.join('\n')], 'list.csv')], '', 'bank_statement');
  expect(message).toContain(`Malipo ya invoice ${invoice?.invoice_number}`);
  expect(message).toContain(`Pesa kwa supplier ${supplier?.supplier_name}`);
  expect(message).toContain('Iliingia au ilitoka? TZS 40,000');
});

// Each row must name an invoice of ours and have no balance or credit; arePaidInvoices then puts
// them all on the credit side.
test('invoices of ours below "Customer payments" were paid to us', async () => {
  const talk = startTalk();
  const { bankAccounts, invoices } = talk.side.records;
  const invoice = invoices.find(({ status, invoice_type }) => status === 'open' && invoice_type === 'tzs');
  const lines = [
    'CUSTOMER PAYMENTS',
    `A/C ${bankAccounts[0]?.account_number}`,
    'Date,Name,Amount',
    `02/03/2026,${invoice?.customer_name} ${invoice?.invoice_number},${invoice?.unpaid_amount}`,
  ];
  const { message } = await talk.handsOver([new File([lines.join('\n')], 'list.csv')], '', 'bank_statement');
  expect(message).toContain(`Malipo ya invoice ${invoice?.invoice_number}`);
});

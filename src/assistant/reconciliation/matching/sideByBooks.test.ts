import { startTalk } from '../../../../test/talk';

beforeAll(() => {
  jest.useFakeTimers();
});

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
  talk.side.records.bankAccounts.push({ ...known, ...names, current_balance: balance });
  const file = new File([`Account No: 0150777\nDate,Name,Amount,Balance\n02/03/2026,${lines}`], 'wallet.csv');
  const { message } = await talk.handsOver([file], 'Bank reconciliation', 'bank_statement');
  expect(message).toMatch(told);
});

import { formatMyLoanSummary } from './loanStatement';

it.each([
  [{ remaining: 0, balance: 90_000 }, 'TZS 0'],
  [{ recoverable: false, balance: 90_000 }, 'TZS 0'],
  [{ balance: 90_000 }, 'TZS 90,000'],
  [undefined, 'TZS 0'],
])('owes of a loan with the statement %j %s', (statement, owed) => {
  expect(formatMyLoanSummary({ statement }, (_sw, en) => en)).toMatch(new RegExp(`recoverable outstanding ${owed}$`));
});

/*
 * Runs nameTold on words a user may write beside a bank statement and compares the name it returns
 * with the expected account, or with undefined where no account is named.
 */
import { accountWithRole } from '../../../../review-service/records/accounts';
import { issueToken } from '../../../../review-service/sessionTokens';
import { fastForward } from '../../../../test/fastForward';
import { startTalk } from '../../../../test/talk';
import { nameTold } from './nameTold';

jest.useFakeTimers();

test.each([
  ['usd account of harbo. most are posted, the 10k went to operations', 'HARBO LOGISTICS dollars'],
  ['hii line tunaitumia kama petty cash ya dar, ile laki 3 ni cash ya humo humo', 'Petty cash Dar es Salaam'],
  ['matumizi ya jana na leo, petty cash dar', 'Petty cash Dar es Salaam'],
  ['sio ya kilimo, ni fuel float', 'Fuel float'],
  ['nimelipa haya mbeya', undefined],
])('whose statement it is, "%s" tells as %s', async (words, name) => {
  const { side } = startTalk('Accountant');
  const token = issueToken(accountWithRole(side.records.accounts, 'Accountant'), 'live', 'names');
  // Optional chaining turns a null result into undefined, which is what the last row expects.
  expect((await fastForward(nameTold(words, 'bank_statement', token)))?.name).toBe(name);
});

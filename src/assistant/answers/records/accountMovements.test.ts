/*
 * Adds up the incoming shilling payments in the test records without transfers, includes Selcom's
 * incoming lines, and expects the assistant's answer to the same question to contain that sum.
 */
import { startTalk } from '../../../../test/talk';

test('what only changes the account has neither come in nor gone out', async () => {
  jest.useFakeTimers();
  const talk = startTalk('CEO');
  const { bankAccounts, bankLines, selcom } = talk.side.records;
  const since = bankLines.at(-60)?.date ?? '';
  // Dollar accounts stay out of the sum, because the answer gives each currency separately and
  // joins them with "+".
  const inShillings = bankAccounts.flatMap(({ id, currency }) => (currency === 'TZS' ? id : []));
  const received = bankLines.filter(
    ({ account_id, date, direction, category }) =>
      inShillings.includes(account_id) && date >= since && direction === 'credit' && !category.startsWith('transfer'),
  );
  const atSelcom = selcom.lines.filter(({ date, direction }) => date >= since && direction === 'in');
  const sum = [...received, ...atSelcom].reduce((all, { amount }) => all + amount, 0);
  const { message } = await talk.says(`pesa iliyoingia benki zote tangu ${since}`);
  expect(message).toContain(`TZS ${sum.toLocaleString('en')} +`);
});

import { currentDialog } from '@/platform/dialogs';

import { closeTestLists, openTestList } from '../../../../test/openTestList';
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { type Answer, answerRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { changeMonthlyPaymentDraft, monthlyPaymentForms, recordMonthlyExpensePayment } from './monthlyExpensePayment';

beforeAll(() => jest.useFakeTimers());
afterEach(closeTestLists);

const LOST = new TransportFailure('ERR_NETWORK', 'Network Error');

it.each([
  ['pays again under the same key what is not in the books', 0, 2],
  ["does not take a colleague's part payment for its own", 40_000, 2],
  ['never pays twice what is in the books', 50_000, 1],
  ['never pays more than a colleague has left unpaid', 70_000, 1],
])('after a lost answer, and once the list could be read, %s', async (id, paid_amount, payments) => {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  const expense = { id, supplier_id: 's', amount: 100_000, paid_amount: 0 };
  const keys: (string | undefined)[] = [];
  let rows: Answer = { data: { data: [expense] } };
  answerRequests(({ method, headers }) => {
    if (method === 'GET') return rows;
    keys.push(headers['Idempotency-Key']);
    return LOST;
  });
  const list = openTestList({ endpoint: '/monthly-expenses' });
  const settle = () => jest.advanceTimersByTimeAsync(300_000);
  const press = async () => {
    const [row = expense] = list.rows('loaded');
    recordMonthlyExpensePayment(list, row, list.reload);
    await settle();
    for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
      const [ok] = dialog.choices;
      if (ok) dialog.answer(ok);
      await settle();
    }
  };
  await settle();
  changeMonthlyPaymentDraft(list, expense, { amount: '50,000' });
  rows = LOST;
  await press();
  // The payment is still unconfirmed, so this press only reloads the list.
  await press();
  expect(keys).toHaveLength(1);
  rows = { data: { data: [{ ...expense, paid_amount }] } };
  await press();
  expect(keys).toHaveLength(payments);
  expect(new Set(keys).size).toBe(1);
});

it("removes the server's message about the amount as soon as the user changes it", async () => {
  const expense = { id: 'a', supplier_id: 's', amount: 100_000, paid_amount: 0 };
  answerRequests(({ method }) =>
    method === 'GET' ? { data: { data: [expense] } } : { status: 422, data: { errors: { amount_paid: ['Too much'] } } },
  );
  const list = openTestList({ endpoint: '/monthly-expenses' });
  await jest.advanceTimersByTimeAsync(1000);
  recordMonthlyExpensePayment(list, expense, list.reload);
  await jest.advanceTimersByTimeAsync(1000);
  const errors = () => monthlyPaymentForms.getForm(list, 'a').state.errors;
  expect(errors()).toEqual({ amount: 'Too much' });
  changeMonthlyPaymentDraft(list, expense, { amount: '50,000' });
  expect(errors()).toEqual({});
});

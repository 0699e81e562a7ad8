import { act, renderHook } from '@testing-library/react-native';
import { useState } from 'react';

import { submitOnce } from '@/core/http/submissionMemory';
import { type ExpensePaymentDraft, emptyExpensePayment } from '@/records/funding/expensePaymentDraft';

import { answerRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { parseSupplierSelectedBalance } from '../supplier-funds/supplierSelectedBalance';
import { buildExpenseFunding, type ExpenseFacts } from './expenseFunding';
import { useExpenseFunding } from './useExpenseFunding';

const ACCOUNT = { id: 'A', name: 'Float', kind: 'bank', currency: 'TZS', available: 9_000 } as const;

/** A form that keeps the draft in its state, like all forms that use this hook. */
function openForm(first: ExpenseFacts, started: Partial<ExpensePaymentDraft> = {}, formKey = '') {
  const hook = renderHook(
    (facts: ExpenseFacts) => {
      const [draft, onChange] = useState<ExpensePaymentDraft>({
        ...emptyExpensePayment('2026-03-02'),
        intent: 'record_payment',
        ...started,
      });
      return {
        draft,
        ...useExpenseFunding({ token: null, draft, onChange, sources: [ACCOUNT], facts, isShown: true, formKey }),
      };
    },
    { initialProps: first },
  );
  return { ...hook, change: (facts: ExpenseFacts) => hook.rerender(facts), now: () => hook.result.current };
}

it('lets the next supplier follow an emptied one, and leaves a chosen source alone', () => {
  const { change, now } = openForm({ expenseSupplierId: 'S' });
  change({});
  change({ expenseSupplierId: 'T' });
  expect(now().draft.sourceId).toBe('T');

  act(() => now().chooseChannel('bank'));
  expect([now().draft.sourceId, now().isChanging]).toEqual(['', true]);
  change({ expenseSupplierId: 'S' });
  expect(now().draft).toMatchObject({ funding: 'bank', sourceId: '' });
});

it('follows an amount that was emptied and typed anew, also while the cost was unpaid', () => {
  const { change, now } = openForm({ expenseAmount: '10,000' });
  for (const expenseAmount of ['1', '', '2', '25,000']) change({ expenseAmount });
  expect(now().draft.amount).toBe('25,000');

  act(() => now().chooseIntent('unpaid'));
  change({ expenseAmount: '30,000' });
  expect(now().draft.amount).toBe('25,000');
  act(() => now().chooseIntent('request_payment'));
  expect(now().draft.amount).toBe('30,000');
});

it('dates a payment today in a form that stayed open overnight, although the cost was unpaid until then', () => {
  jest.useFakeTimers({ now: Date.parse('2026-12-31T23:30:00+03:00') });
  const { now } = openForm({}, { intent: 'unpaid', payDate: '2026-12-31' });
  act(() => jest.advanceTimersByTime(60 * 60 * 1000));
  act(() => now().chooseIntent('record_payment'));
  expect(now().draft.payDate).toBe('2027-01-01');
  jest.useRealTimers();
});

it('keeps the payment date overnight while the expense is unconfirmed, so that a retry is the same payment', async () => {
  jest.useFakeTimers({ now: Date.parse('2026-12-31T23:30:00+03:00') });
  answerRequests(() => new TransportFailure('ERR_NETWORK', 'Network Error'));
  void submitOnce('token', { path: '/expenses', content: {}, form: 'exp-key' });
  const { now } = openForm({}, { payDate: '2026-12-31' }, 'key');
  await act(() => jest.advanceTimersByTimeAsync(60 * 60 * 1000));
  expect(now().draft.payDate).toBe('2026-12-31');
  jest.useRealTimers();
});

it('starts from supplier funds when a request over Selcom becomes a recorded payment', () => {
  const { now } = openForm({ expenseSupplierId: 'S' }, { intent: 'request_payment', funding: 'selcom_disbursement' });
  act(() => now().chooseIntent('record_payment'));
  expect(now().draft).toMatchObject({ funding: 'supplier_available_funds', sourceId: 'S' });
});

it('warns of a shilling account in a dollar expense', () => {
  const { now } = openForm({ expenseCurrency: 'usd', expenseAmount: '5' }, { funding: 'bank', sourceId: 'A' });
  expect(now().reason).toBe('Float is TZS; this expense is USD.');
});

it("holds a dollar expense against the supplier's dollars, whatever there is in shillings", () => {
  const balanceRaw = { available_amount: 900_000, available_amount_usd: 40 };
  const balance = parseSupplierSelectedBalance({ supplierId: 'S', balanceRaw });
  const draft = { ...emptyExpensePayment('2026-03-02'), sourceId: 'S' };
  const facts = { expenseCurrency: 'usd', expenseAmount: '500' };
  expect(buildExpenseFunding(draft, [], facts, balance).reason).toMatch('40');
});

import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { PayrollEmployeeCard } from '@/hr/payroll/summary/PayrollEmployeeCard';
import { readPayrollPlanRow } from '@/records/payroll/planRow';

import { answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { PaymentReceipts } from './PaymentReceipts';
import { PaymentReview } from './PaymentReview';
import { calculatePaymentState } from './payrollPaymentInternals';
import { createPayrollPaymentViewModel } from './payrollPaymentViewModel';
import { readSalaryBatchAnswer } from './salaryBatch';

const TARGET = {
  month: '2027-03',
  payrollMonth: 'March 2027',
  installmentDueOn: '2027-03-15',
  periodStart: '2027-03-01',
  periodEnd: '2027-03-31',
  rows: [],
  chosen: [],
};

const OF_INSTALLMENTS = [
  ['15th', 'fifteenth', '15th'],
  ['Month end', 'second', 'Second installment'],
  ['Monthly', 'monthly', 'Monthly'],
] as const;

it.each(OF_INSTALLMENTS)('the receipt of the installment "%s" is its own', async (installment, view) => {
  answerRequests(() => ({ data: {} }));
  const viewModel = createPayrollPaymentViewModel(
    'token',
    { ...TARGET, installment },
    { onMessage() {}, async onRecorded() {} },
  );
  const state = viewModel.store.getState();
  render(
    <PaymentReceipts
      view={{ viewModel, state, recordedIds: ['e1'] }}
      people={[]}
      token="token"
      query="month=2027-03"
    />,
  );
  fireEvent.press(screen.getByRole('button', { name: 'PDF payment receipt' }));
  await waitFor(() => expect(sentRequests).toHaveLength(1));
  expect(sentRequests[0]?.url).toContain(`format=pdf&view=${view}&employee_ids=e1`);
});

it.each([
  [false, 'Review. Not recorded yet.'],
  [true, 'Review'],
])('while it is open whether salaries are recorded (%s), their review says "%s"', (isUnclear, words) => {
  const target = { ...TARGET, installment: '15th' } as const;
  const viewModel = createPayrollPaymentViewModel('token', target, { onMessage() {}, async onRecorded() {} });
  const preview = { answer: readSalaryBatchAnswer({}), reviewed: '', words: '' };
  const state = { ...viewModel.store.getState(), preview };
  const idle = { busy: false, isRecording: false, recorded: '', recordedIds: [], said: { text: '', isGood: true } };
  render(<PaymentReview view={{ ...idle, viewModel, state, payment: calculatePaymentState(state), isUnclear }} />);
  screen.getByText(words);
});

it.each(OF_INSTALLMENTS)('a card of the payroll opens the receipt of "%s" too', (installment, _view, label) => {
  const paid = OF_INSTALLMENTS.map(([, , each]) => ({ label: each, amount: 100, paid: 100, remaining: 0 }));
  const row = readPayrollPlanRow({ employeeId: 'e1', stage: 'paid', calculated: true, installments: paid });
  const onSlip = jest.fn();
  const facts = { row, installment, secondOn: '', checked: false, isOld: false, isReturnedTo: false };
  const presses = { onReturned() {}, onCheck() {}, onPay() {}, onFix() {}, onSlip };
  render(<PayrollEmployeeCard {...facts} {...presses} />);
  fireEvent.press(screen.getByRole('button', { name: 'Paid / View receipt' }));
  expect(onSlip).toHaveBeenCalledWith(row, label);
});

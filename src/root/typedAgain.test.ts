import { confirmAndPost, type SendOnce } from '@/assistant/money/confirmAndPost';
import { newSubmissionId } from '@/core/http/submissionKey';
import { createLoadingWaitViewModel } from '@/driver/money/loadingWaitViewModel';
import { createPersonalFinanceRecord } from '@/finance/personal/forms/personalActions';
import { openPersonalForm } from '@/finance/personal/forms/personalForms';
import { movementForms, submitBankFlowCreate } from '@/finance/treasury/movements/accountFlows';
import {
  accountTransferForms,
  cashMovementFormId,
  cashMovementForms,
  openAccountTransferForm,
  openCashMovementForm,
  submitAccountTransfer,
  submitCashMovement,
} from '@/finance/treasury/movements/accountMoney';
import { createEmployeeLoansViewModel } from '@/hr/loans/employeeLoansViewModel';
import { typedPayRequest } from '@/hr/self-service/typedPayRequest';
import { currentDialog } from '@/platform/dialogs';
import { buildPersonalSubmission } from '@/records/expenses/personal/savePersonalRecord';
import { saveWithdrawal } from '@/records/treasury/saveCashEntry';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';

import { closeTestLists, openTestList } from '../../test/openTestList';
import { setBuildConfig } from '../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../test/platform/httpTransport';

const DAY = '2026-03-05';
const uuid = (end: number) => `6f1c2d3e-0000-4000-8000-00000000000${end}`;
const choice = (end: number) => ({ id: uuid(end), label: `Choice ${end}` });
const OWNER = uuid(4);
const MOVED = { amount: 50_000, date: DAY };
const ACCOUNT = { id: uuid(1), currency: 'TZS', account_name: 'Till' };

jest.mock('@/core/navigation/navigationRef', () => ({}));
beforeAll(() => jest.useFakeTimers({ now: new Date(`${DAY}T12:00:00`) }));
beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));
afterEach(closeTestLists);

const settle = () => jest.advanceTimersByTimeAsync(120_000);

function closeDialogs(): void {
  for (let dialog = currentDialog(); dialog; dialog = currentDialog()) {
    dialog.choices.filter(({ tone }) => tone === 'cancel').forEach(dialog.answer);
  }
}

/** Fills the form in the row of a bank account. Returns how to send it. */
function fromRow(target: 'cash' | 'bank' | 'supplier') {
  const list = openTestList({ endpoint: '/bank-accounts' });
  if (target === 'cash') {
    openCashMovementForm(list, 'withdraw', ACCOUNT);
    cashMovementForms
      .getForm(list, cashMovementFormId('withdraw', ACCOUNT))
      .updateDraft({ amount: '50,000', notes: 'Fuel' });
    return () => submitCashMovement(list, 'withdraw', ACCOUNT);
  }
  openAccountTransferForm(list, ACCOUNT);
  const typed = { target, amount: '50,000', note: 'Fuel', toAccount: choice(2), supplier: choice(3) };
  accountTransferForms.getForm(list, ACCOUNT.id).updateDraft(typed);
  return () => submitAccountTransfer(list, ACCOUNT);
}

/** Fills the form above a list, such as that of all withdrawals. Returns how to send it. */
function fromModule(endpoint: string) {
  const list = openTestList({ endpoint });
  const [account, fromAccount] = [choice(1), choice(1)];
  const others = { toAccount: choice(2), supplier: choice(3), method: 'cash' };
  movementForms
    .getForm(list, NEW_RECORD_ID)
    .updateDraft({ amount: '50,000', date: DAY, note: 'Diesel', account, fromAccount, ...others });
  return () => submitBankFlowCreate(list);
}

function ownersCost() {
  const list = openTestList({ endpoint: '/personal-expenses' });
  openPersonalForm(list, {
    owner_id: OWNER,
    supplier_id: uuid(3),
    amount: '50,000',
    recordDate: DAY,
    description: 'Fuel',
  });
  return () => createPersonalFinanceRecord(list);
}

const byChat = (post: (sendOnce: SendOnce) => Promise<unknown>) => () => () =>
  confirmAndPost({ token: 'token', id: newSubmissionId() }, post);

const withdrawalByChat = byChat(({ book }) =>
  book('Till', (form) =>
    saveWithdrawal('token', form, { ...MOVED, account_id: ACCOUNT.id, method: 'bank', notes: 'Via Assistant' }),
  ),
);

const ownersCostByChat = byChat(({ id, submit }) => {
  const body = { owner_id: OWNER, amount: MOVED.amount, expense_date: DAY, description: 'Via Assistant' };
  return submit(buildPersonalSubmission('token', { kind: 'expenses', id, body, wasSent: false }));
});

it.each([
  ['a withdrawal', () => fromRow('cash'), () => fromModule('/cash-withdraw')],
  ['a withdrawal, by chat', () => fromRow('cash'), withdrawalByChat],
  ['a transfer', () => fromRow('bank'), () => fromModule('/cash-transfer')],
  ['a top-up', () => fromRow('supplier'), () => fromModule('/supplier-topups')],
  ["an owner's cost, by chat", ownersCost, ownersCostByChat],
])('%s that had no answer goes out from elsewhere only as another one', async (_what, first, second) => {
  let isLost = true;
  answerRequests(({ method }) => {
    if (method === 'GET') return { data: { data: [] } };
    return isLost ? { status: 502 } : { data: { data: { id: 'new' } } };
  });
  const writes = () => sentRequests.filter(({ method }) => method === 'POST').length;
  void first()();
  await settle();
  closeDialogs();
  isLost = false;
  const lost = writes();
  expect(lost).toBeGreaterThan(0);

  const send = second();
  for (const [label, more] of [['Cancel', 0] as const, ['Record another', 1] as const]) {
    void send();
    await settle();
    const question = currentDialog();
    expect(question?.title).toBe('Recorded before?');
    question?.choices.filter((choice) => choice.label === label).forEach(question.answer);
    await settle();
    expect(writes()).toBe(lost + more);
    closeDialogs();
  }
});

interface Retry {
  readonly what: string;
  /** Returns what types the amount and sends the form. */
  open(): (amount: string) => unknown;
  /** The change makes it another record, and not a correction of the first one. */
  readonly isAnother?: true;
}

it.each<Retry>([
  {
    what: 'a loan with another amount',
    open() {
      const viewModel = createEmployeeLoansViewModel(
        'token',
        'e1',
        () => {},
        () => {},
      );
      return (principal) => {
        viewModel.store.setState({ terms: { principal, changesDeduction: true, deduction: '5,000', errors: {} } });
        return viewModel.saveLoan();
      };
    },
  },
  {
    what: 'a withdrawal with another amount',
    open() {
      const list = openTestList({ endpoint: '/cash-withdraw' });
      const form = movementForms.getForm(list, NEW_RECORD_ID);
      form.updateDraft({ date: DAY, account: choice(5), method: 'cash' });
      return (amount) => {
        form.updateDraft({ amount });
        return submitBankFlowCreate(list);
      };
    },
  },
  {
    what: 'a request to HR with another amount',
    open() {
      const request = typedPayRequest('token');
      const own = { getLoaded: () => [], reload: async () => {}, formatRequest: () => '' };
      return (amount) => {
        request.updateDraft({ amount, reason: 'School' });
        return request.send({}, own, (_, en) => en);
      };
    },
  },
  {
    what: 'waiting for other days',
    isAnother: true,
    open() {
      const viewModel = createLoadingWaitViewModel('token');
      return (amount) => {
        viewModel.fill({ locationId: 'port', from: DAY, to: amount === '50,000' ? DAY : '2026-03-07' });
        return viewModel.request({ saved_destination_id: 'd1' }, (_, en) => en);
      };
    },
  },
])('after a lost answer, $what gets the right key', async ({ open, isAnother }) => {
  answerRequests(({ method }) => (method === 'GET' ? { data: { data: [] } } : { status: 502 }));
  const send = open();
  for (const amount of ['50,000', '60,000']) {
    void send(amount);
    await settle();
    closeDialogs();
  }
  const keys = sentRequests.flatMap(({ method, headers }) => (method === 'POST' ? headers['Idempotency-Key'] : []));
  expect(keys.length).toBeGreaterThan(1);
  expect(new Set(keys).size).toBe(isAnother ? 2 : 1);
});

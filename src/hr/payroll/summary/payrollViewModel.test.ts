/*
 * Tests the payroll view model against simulated HTTP answers, from loading a month to the
 * requests that its actions send. Most of the risk lies in timing and in mixing up people: late
 * answers, a date changed during a request, or an amount typed for someone else. The tests
 * therefore hold answers back, change the state in between, and check both the resulting state and
 * the bodies that were sent. `planOf` builds the answers, and `rowAt` takes rows from the loaded
 * plan as a card would.
 */
import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { shiftMonth } from './payrollMonths';
import { openCorrection, openEmployeePayment, tick } from './payrollSelection';
import { getSecondInstallmentDate, getSelectedPayrollPlan } from './payrollState';
import { createPayrollViewModel } from './payrollViewModel';

beforeEach(() => setBuildConfig({ settings: {} }));

/**
 * Both employees are alike except for their id, so a request that names the wrong one can be told
 * only by that id.
 */
const rows = ['e1', 'e2'].map((employeeId) => ({
  employeeId,
  employeeName: employeeId,
  employeeCode: employeeId,
  stage: 'approved',
  calculated: true,
  installments: [{ label: 'Second installment', amount: 100, paid: 0, remaining: 100 }],
}));

function monthOf(url: string): string {
  // The base is there because `URL` can't parse a relative path without one.
  return new URL(url, 'http://server').searchParams.get('month') ?? '';
}

function planOf(month: string, plan: object = {}) {
  // `plan` is spread last, so a test can override any default field, including the rows.
  const data = { rows, periodStart: `${month}-01`, periodId: 'p', periodStatus: 'reviewed', ...plan };
  return { data: { success: true, data } };
}

function openViewModel() {
  const line = jest.fn();
  const viewModel = createPayrollViewModel('token', '2027-03', line);
  return { viewModel, line, state: viewModel.store.getState };
}

/** Waits for a condition, because the client sends its requests one after another. */
async function until(isSo: () => boolean): Promise<void> {
  // Has no time limit of its own. If the condition never comes true, the test fails through Jest's
  // timeout.
  while (!isSo()) await new Promise((resolve) => setTimeout(resolve, 5));
}

it('shows the month that was chosen last, whichever answer comes last, and works on no other', async () => {
  const answers = new Map<string, () => void>();
  answerRequests(async ({ url }) => {
    const month = monthOf(url);
    // Months after the first one wait until the test releases them. Comparing as text works
    // because the year comes first and the month has two digits.
    if (month > '2027-03') await new Promise<void>((resolve) => answers.set(month, resolve));
    return planOf(month);
  });
  const { viewModel, line, state } = openViewModel();
  await viewModel.load();
  viewModel.change((now) => tick(now, rowAt(state(), 0)));
  // Set by hand, to show that choosing another month also drops an approval that was waiting for
  // confirmation.
  viewModel.store.setState({ pending: 'approved' });
  viewModel.chooseMonth('2027-04');
  viewModel.chooseMonth('2027-05');
  await until(() => answers.size === 2);
  // The old plan is still shown while both requests run, but the selection made in it is already
  // gone.
  expect(state()).toMatchObject({ selected: [], pending: null, plan: { value: { month: '2027-03' } } });
  // The plan in the state belongs to March and the chosen month is May, so this must be refused
  // before anything is posted.
  await viewModel.prepare(true);
  expect(line).toHaveBeenLastCalledWith(expect.stringMatching(/still loading/), true);
  expect(sentRequests.some(({ method }) => method === 'POST')).toBe(false);
  // The later choice is answered first. The April answer then arrives last and must not replace
  // May.
  answers.get('2027-05')?.();
  await until(() => state().reading === 1);
  answers.get('2027-04')?.();
  await until(() => state().reading === 0 && state().plan.value?.month !== '2027-03');
  expect(getSelectedPayrollPlan(state())?.month).toBe('2027-05');
});

it('keeps the plan when it cannot be read again, and says why', async () => {
  answerRequests(({ url }) => planOf(monthOf(url)));
  const { viewModel, state } = openViewModel();
  await viewModel.load();
  // The second read fails, yet the value of the first one must remain beside the failed status.
  answerRequests(() => ({ status: 403 }));
  await viewModel.load();
  expect(state().plan).toMatchObject({ status: 'failed', value: { month: '2027-03' } });
});

it("lets the plan's second date count, unless another was chosen since it was asked for", async () => {
  answerRequests(({ url }) => planOf(monthOf(url), { secondInstallmentOn: '2027-03-28' }));
  const { viewModel, state } = openViewModel();
  // Nothing is loaded yet, so this is the default date for the month.
  expect(getSecondInstallmentDate(state())).toBe('2027-03-31');
  viewModel.store.setState({ secondDate: { day: '2027-03-20' } });
  await viewModel.load();
  // The plan was asked for with the 20th and answered with the 28th. The answer wins, because
  // `askedWith` is still the same object as the user's choice.
  expect(getSecondInstallmentDate(state())).toBe('2027-03-28');
  const reading = viewModel.load();
  // Must run before the answer is awaited. The plan then carries the older choice in `askedWith`,
  // so the 25th wins over its date.
  viewModel.store.setState({ secondDate: { day: '2027-03-25' } });
  await reading;
  expect(getSecondInstallmentDate(state())).toBe('2027-03-25');
});

it('sends a typed value for no other employee than the one it was typed for', async () => {
  answerRequests(({ url }) => planOf(monthOf(url)));
  const { viewModel, line, state } = openViewModel();
  await viewModel.load();
  const type = (amount: string, note: string) =>
    viewModel.change(() => ({ correction: { field: 'loan', amount, note } }));
  viewModel.change((now) => openCorrection(now, rowAt(state(), 0)));
  type('1,500', 'Owner said so');
  viewModel.change((now) => openEmployeePayment(now, rowAt(state(), 1)));
  // Moving from e1 to e2 clears the amount and the note but keeps the field.
  expect(state().correction).toEqual({ field: 'loan', amount: '', note: '' });
  await viewModel.saveCorrection();
  expect(line).toHaveBeenLastCalledWith('Enter the owner-confirmed amount. Nothing was invented.', true);
  type('1,500', 'Owner said so');
  await viewModel.saveCorrection();
  const sent = sentRequests.find(({ method }) => method === 'POST');
  // The typed "1,500" is sent as the number 1500, and for e2, who became current through the
  // payment.
  expect(sent?.body).toMatchObject({ employee_id: 'e2', field: 'loan', value: 1500, month: '2027-03' });
  expect(state().correction.amount).toBe('');
});

// Only e2 is ticked although both rows are drafts, so e1 must appear in neither request. The
// payslip is read without a POST and is checked by its URL.
it('works on nobody but whom the user has chosen', async () => {
  const drafts = rows.map((row) => ({ ...row, stage: 'calculated' }));
  answerRequests(({ url }) => planOf(monthOf(url), { rows: drafts, periodStatus: 'approved' }));
  const { viewModel, state } = openViewModel();
  await viewModel.load();
  viewModel.change((now) => tick(now, rowAt(state(), 1)));
  await viewModel.prepare(false);
  await viewModel.approveLines();
  await viewModel.openSlip(rowAt(state(), 1), 'Second installment');
  const sent = sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => body);
  expect(sent).toEqual([
    expect.objectContaining({ employee_ids: ['e2'], all_ready: false }),
    expect.objectContaining({ employee_ids: ['e2'] }),
  ]);
  const slip = sentRequests.find(({ url }) => url.includes('/payslip'))?.url ?? '';
  expect(slip).toMatch(/\/hr\/employees\/e2\/payslip\?.*installment=Second\+installment/);
});

// Both cases cross the turn of the year, where the year must change along with the month.
it.each([
  ['2027-01', -1, '2026-12'],
  ['2026-12', 1, '2027-01'],
])('goes from %s by %s to %s', (month, by, next) => {
  expect(shiftMonth(month, by)).toBe(next);
});

/**
 * Throws for a missing row, so that a wrong setup fails here and not later inside an action.
 */
function rowAt({ plan }: ReturnType<ReturnType<typeof openViewModel>['state']>, place: number) {
  const row = plan.value?.rows[place];
  if (!row) throw new Error('The plan has no such row.');
  return row;
}

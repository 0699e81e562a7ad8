import { payrollCardAction, payrollCardInstallments } from './installmentCells';
import { installmentReconciliation } from './installmentReconciliation';
import { payClass, payExclusion, selectedPayRows } from './payEligibility';
import { mergePayFacts, payFactFromPlanRow, readRosterPayFact } from './payFacts';
import { payrollHeadcount } from './payrollHeadcount';
import { installmentScope, monthlyNetScopes } from './payrollScopes';
import { readPayrollPlanRow } from './planRow';

const DUE = { fifteenth: '2027-03-15', monthEnd: '2027-03-31' };

/** An approved salary of 450,000, split into 200,000 and 250,000. */
function row(fields: object = {}, first: object = {}, second: object = {}) {
  return readPayrollPlanRow({
    employeeId: 'e1',
    employeeCode: 'HB-1',
    employeeName: 'Asha Juma',
    monthlyNet: 450_000,
    schedule: 'split',
    stage: 'approved',
    calculated: true,
    installments: [
      { label: '15th', amount: 200_000, paid: 0, remaining: 200_000, ...first },
      { label: 'Second installment', amount: 250_000, paid: 0, remaining: 250_000, ...second },
    ],
    ...fields,
  });
}

const HELD = { flags: ['TEMPORARILY OUT: PENDING IDENTITY CONFIRMATION'] };

it.each([
  ['unpaid', '', row()],
  ['partial', '', row({}, { paid: 50_000, remaining: 150_000 })],
  ['paid', 'No positive outstanding', row({}, { paid: 200_000, remaining: 0 })],
  ['blocked', 'No positive outstanding', row({ monthlyNet: 250_000 }, { amount: 0, remaining: 0 })],
  ['blocked', 'Temporarily excluded by owner', row(HELD)],
  ['blocked', 'Test payroll', row({ flags: [...HELD.flags, 'Disposable QA'] })],
  ['blocked', 'Installment amounts are missing', row({}, { amount: null })],
  // The month-end amount is wrong, so the 15th can't be paid either.
  ['blocked', 'Installment total does not match', row({}, {}, { amount: 240_000 })],
  ['planned', 'Planned only', row({ calculated: false, stage: 'salary_configured' })],
  ['calculated', 'Prepared as reviewed', row({ stage: 'reviewed' })],
  ['other', 'Installment amounts are missing', row({ schedule: 'monthly', installments: [{ label: 'Monthly' }] })],
])('takes an installment as %s: "%s"', (expected, reason, employee) => {
  const said = payExclusion(employee, '15th');
  expect([payClass(employee, '15th'), reason ? said.startsWith(reason) : said]).toEqual([expected, reason ? true : '']);
});

it('pays what is left of those who can be paid, in the order in which they were chosen', () => {
  const part = row({ employeeId: 'e2' }, { paid: 50_000, remaining: 150_000 });
  const paid = selectedPayRows([row(), row({ employeeId: 'e3', ...HELD }), part], ['e2', 'gone', 'e3', 'e1'], '15th');
  expect(paid.map(({ employeeId, due, remaining }) => [employeeId, due, remaining])).toEqual([
    ['e2', 200_000, 150_000],
    ['e1', 200_000, 200_000],
  ]);
});

it.each([
  ['approved', 460_000, /This approved plan was not rewritten/, 260_000],
  ['calculated', 460_000, /The difference 10,000 is unscheduled, not paid/, 260_000],
  ['calculated', 150_000, /The difference 300,000 is/, undefined],
  ['calculated', 450_000, /^$/, undefined],
])('holds the installments of a %s line against a net of %s', (stage, monthlyNet, warning, monthEnd) => {
  const reconciliation = installmentReconciliation(row({ stage, monthlyNet }));
  expect(reconciliation.warning).toMatch(warning);
  expect(reconciliation.proposed?.monthEnd).toBe(monthEnd);
});

it('offers what can be done with each installment in the employee list', () => {
  const actions = (employee: ReturnType<typeof row>, canPay = true) => {
    const fact = payFactFromPlanRow(employee);
    return payrollCardInstallments(fact, DUE).map((cell) => [cell.label, payrollCardAction(canPay, fact, cell).label]);
  };
  expect(actions(row({}, { paid: 200_000 }), false)).toEqual([
    ['15th', 'Receipt'],
    ['Month-end', 'Pay not permitted'],
  ]);
  expect(actions(row({ monthlyNet: 460_000 }))[0]).toEqual(['15th', 'Does not match take-home']);
  expect(actions(row({ monthlyNet: 460_000, stage: 'calculated' }))[0]).toEqual(['15th', 'Pay']);
  expect(actions(row(HELD))[0]).toEqual(['15th', 'Identity review']);
  expect(actions(row({ installments: [{ label: 'Monthly', amount: 500_000 }] }))).toEqual([
    ['15th', 'Zero'],
    ['Monthly', 'Pay'],
  ]);
});

it('lets the plan say the amounts, and the workbook who is in it', () => {
  const roster = readRosterPayFact({ employeeId: 'e1', fifteenth: 150_000, monthEnd: 1, linked: false, place: 'Yard' });
  const merged = mergePayFacts(
    new Map([['e1', payFactFromPlanRow(row({}, { amount: null }))]]),
    new Map([
      ['e1', roster],
      ['e9', readRosterPayFact({ employeeId: 'e9', fifteenth: 0, gross: 300_000 })],
    ]),
  );
  expect(merged.get('e1')).toMatchObject({ fifteenth: null, monthEnd: 250_000, linked: false, place: 'Yard' });
  expect(merged.get('e9')?.fifteenth).toBeNull();
});

it('keeps test employees out of the totals of a month', () => {
  const rows = [
    row(),
    row({ monthlyNet: null }, {}, { label: 'Month end', amount: null }),
    row({ employeeName: 'QA test' }),
  ];
  expect(installmentScope(rows, 'Second installment')).toMatchObject({
    scheduled: 2,
    positive: 1,
    zero: 1,
    amount: 250_000,
    qaAmount: 250_000,
  });
  expect(monthlyNetScopes(rows)).toMatchObject({ genuine: 450_000, qa: 450_000 });
});

it('counts people, not names', () => {
  const people = [
    { employeeId: 'a', employeeName: 'Asha Juma', employeeCode: 'HB-1', remaining: 100 },
    { employeeId: 'b', employeeName: ' ASHA JUMA ', remaining: 50 },
    { employeeId: 'a', employeeName: 'Asha Juma', employeeCode: 'HB-1', remaining: 100 },
  ];
  expect(payrollHeadcount(people)).toMatchObject({ employees: 2, payableAmount: 150, uniqueNames: 1 });
  expect(payrollHeadcount(people).copy).toContain(
    '1 extra employees share a name and are not removed: Asha Juma (HB-1, b).',
  );
});

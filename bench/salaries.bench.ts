import type { SalaryBatchResult } from '@/hr/salary-payments/recordSalaries';
import { isReadyItem, type SalaryBatch } from '@/hr/salary-payments/salaryBatch';

import { type Installment, type PayrollPeriod, paidOf } from '../review-service/records/hrPayroll';
import { createSeed } from '../review-service/records/seed';
import type { ReviewService } from '../review-service/startReviewService';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const PEOPLE = 500;
const SPEED = 200;
const MOST_PRESSES = 60;

const bench: Bench = async () => {
  const { service, headers } = await startSession();
  const { recordSalaries, reviewSalaries, resolveUnconfirmedSalaries } = await import(
    '@/hr/salary-payments/recordSalaries'
  );
  const { loadUnconfirmedSubmissions } = await import('@/core/http/submissionMemory');
  const token = headers.Authorization.replace('Bearer ', '');
  const { period, installments } = fillPeriod(service);
  const account = service.live.records.bankAccounts.at(-1);
  if (!account) throw new Error('The service has no accounts.');
  account.current_balance = 1e12;
  const found = { wronglyDone: 0, wronglyOpen: 0, undone: 0, presses: 0 };
  makeRequestsFail(service, createSeed('live').dice('bad line'));

  const batchOf = (employeeId: string, amount: number, remaining: number): SalaryBatch & object => ({
    confirm: false,
    period_start: `${period.month}-01`,
    period_end: period.secondInstallmentOn,
    installment: 'Monthly',
    paid_on: period.secondInstallmentOn,
    batch_reference: `HIST-${period.month}-MONTH`,
    receipt: null,
    payouts: [{ employee_id: employeeId }],
    amounts: [{ employee_id: employeeId, amount, expected_remaining: remaining }],
    ...{ method: 'bank', funding_kind: 'bank', funding_id: account.id, selection: 'one', employee_ids: [employeeId] },
  });

  await withFastClock(SPEED, async () => {
    for (const [place, [employeeId, installment]] of installments.entries()) {
      const parts = place % 3 === 0 ? 2 : 1;
      const amount = installment.amount / parts;
      for (let part = 0; part < parts; part += 1) {
        let isShown = false;
        for (let tries = 0; tries < MOST_PRESSES && !isShown; tries += 1) {
          const batch = batchOf(employeeId, amount, installment.amount - part * amount);
          const review = await reviewSalaries(token, batch).catch(() => null);
          if (!review) continue;
          found.presses += 1;
          // A payment whose answer was lost has to be settled before the next one is recorded.
          const [open] = await loadUnconfirmedSubmissions();
          // The app may have found an earlier try in the books by itself. Then the review offers nothing to record.
          const isSettled = !open && !review.items.some(isReadyItem);
          const press = () =>
            open
              ? resolveUnconfirmedSalaries(token, open, ({ status }) => status)
              : recordSalaries(token, { batch, title: 'A salary', wordsOf: ({ status }) => status });
          const [end] = isSettled ? [null] : await Promise.all([press(), press()]);
          isShown = isSettled || isDone(end);
          const isBooked = paidOf(installment) === (part + 1) * amount;
          if (isShown && !isBooked) found.wronglyDone += 1;
          if (end?.status === 'refused' && isBooked) found.wronglyOpen += 1;
        }
        if (!isShown) found.undone += 1;
      }
    }
  });
  await service.close();

  const twice = installments.filter(([, installment]) => paidOf(installment) > installment.amount);
  return {
    title: `Salaries: ${PEOPLE} recorded over a bad connection, a third of them in parts`,
    lines: [
      ['booked twice', String(twice.length)],
      ['shown as recorded, but not booked', String(found.wronglyDone)],
      ['shown as not recorded, but booked', String(found.wronglyOpen)],
      ['given up', String(found.undone)],
      ['presses in all', String(found.presses)],
    ],
  };
};

function isDone(end: SalaryBatchResult | null): boolean {
  return end?.status === 'recorded' || end?.status === 'found';
}

/** Fills a month in which everybody gets the whole salary in one installment. */
function fillPeriod({ live }: ReviewService) {
  const { hr } = live.records;
  const period = hr.periods.find(({ step }) => step === 'approved');
  const [employee] = hr.employees;
  const [line] = period?.lines ?? [];
  if (!period || !employee || !line) throw new Error('The service has no payroll.');
  const people = Array.from({ length: PEOPLE }, (_, index) => ({
    ...employee,
    id: `person-${index}`,
    full_name: `Person ${index}`,
  }));
  hr.employees.push(...people);
  const installments = people.map(({ id }, index): readonly [string, Installment] => {
    const amount = 400_000 + index * 1000;
    return [id, { label: 'Monthly', dueOn: period.secondInstallmentOn, amount, payments: [] }];
  });
  const lines = installments.map(([employeeId, installment]) => ({
    ...line,
    employeeId,
    installments: [installment],
    status: 'approved' as const,
  }));
  const filled: PayrollPeriod = { ...period, lines };
  hr.periods.splice(hr.periods.indexOf(period), 1, filled);
  return { period: filled, installments };
}

export default bench;

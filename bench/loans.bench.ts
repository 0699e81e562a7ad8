import type { FundingSource } from '@/records/funding/fundingSources';

import { createSeed } from '../review-service/records/seed';
import { makeRequestsFail, runInParallel } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const LOANS = 200;
const SPEED = 100;
const MOST_PRESSES = 60;

const bench: Bench = async () => {
  const { service, headers } = await startSession();
  const { createAdditionalLoanViewModel, findLoanToDisburse } = await import('@/hr/loans/additionalLoanViewModel');
  const token = headers.Authorization.replace('Bearer ', '');
  const { hr, bankAccounts, bankLines } = service.live.records;
  const [like] = hr.employees;
  const account = bankAccounts.find(({ currency, status }) => currency === 'TZS' && status === 'active');
  if (!like || !account) throw new Error('The service has no employees or no account.');
  account.current_balance = 1e12;
  const people = Array.from({ length: LOANS }, (_, index) => ({ ...like, id: `person-${index}`, truckId: null }));
  hr.employees.push(...people);
  makeRequestsFail(service, createSeed('live').dice('bad line'));

  const shown = await withFastClock(SPEED, () =>
    runInParallel(LOANS, 10, async (index) => {
      const viewModel = createAdditionalLoanViewModel(token, `person-${index}`, () => {});
      const { getState, setState } = viewModel.store;
      const { id, account_name: name } = account;
      const funding: FundingSource = { id, name, kind: 'bank', currency: 'TZS', available: 1e12 };
      /** Double-taps until the page says that the step is done. */
      const pressUntil = async (press: () => Promise<void>, isDone: () => boolean) => {
        for (let count = 0; count < MOST_PRESSES && !isDone(); count += 1) await Promise.all([press(), press()]);
        return isDone();
      };
      await viewModel.load();
      const terms = { principal: String(100_000 + index), changesDeduction: true, deduction: '10,000', errors: {} };
      setState({ terms });
      const isApproved = await pressUntil(viewModel.approve, () => getState().terms.principal === '');
      while (!findLoanToDisburse(getState())) await viewModel.load();
      const isPaid = await pressUntil(
        () => {
          setState({ funding });
          return viewModel.disburse();
        },
        () => !findLoanToDisburse(getState()),
      );
      return { isApproved, isPaid };
    }),
  );
  await service.close();

  const loansOf = people.map(({ id }) => hr.loans.filter(({ employeeId }) => employeeId === id));
  const payouts = bankLines.filter(({ recipient }) => recipient === 'Loans');
  const count = (test: (index: number) => boolean) => String(people.filter((_, index) => test(index)).length);
  return {
    title: `Loans: ${LOANS} approved and paid out over a bad connection`,
    lines: [
      ['booked twice', count((index) => (loansOf[index]?.length ?? 0) > 1)],
      ['paid out twice', String(Math.max(0, payouts.length - LOANS))],
      [
        'shown as paid out, but not booked',
        count((index) => !!shown[index]?.isPaid && !loansOf[index]?.[0]?.disbursedOn),
      ],
      ['given up', count((index) => !shown[index]?.isApproved || !shown[index]?.isPaid)],
    ],
  };
};

export default bench;

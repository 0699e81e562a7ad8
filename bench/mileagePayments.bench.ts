import { createSeed } from '../review-service/records/seed';
import { makeRequestsFail, runInParallel } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const REQUESTS = 200;
const SPEED = 100;

const bench: Bench = async () => {
  const { service, headers } = await startSession('Accountant');
  const { createMileageApprovalsViewModel } = await import('@/hr/shell/mileage-approvals/mileageApprovalsViewModel');
  const token = headers.Authorization.replace('Bearer ', '');

  const { mileage } = service.live.records.hr;
  const [first] = mileage;
  if (!first) throw new Error('The service has no mileage.');
  const stages = Array.from({ length: REQUESTS }, (_, index) => ({
    ...first,
    id: `bench-${index}`,
    name: `Stage ${index}`,
    amount: 100_000 + index,
    status: 'approved' as const,
    payments: [],
  }));
  mileage.push(...stages);

  const dice = createSeed('live').dice('bad line');
  const message = 'An unexpected error occurred.';
  service.faults.add({
    method: 'POST',
    path: '/mileage/requests',
    fault: { kind: 'broke down', message },
    when: () => dice.happens(0.1),
  });
  makeRequestsFail(service, dice);
  const paid = await withFastClock(SPEED, () =>
    runInParallel(REQUESTS, 10, async (index) => {
      const { id, name, amount } = stages[index] ?? first;
      let told = '';
      const viewModel = createMileageApprovalsViewModel(token, { status: 'approved', noticedId: id }, (sentence) => {
        told = sentence;
      });
      const request = { id, status: 'approved', stageName: name, amount, facts: [] };
      /** Presses "Pay" until the app says that the amount is paid. */
      const pay = async (typed: string) => {
        for (let count = 1; count < 60; count += 1) {
          await viewModel.openPayment(request);
          if (viewModel.store.getState().preview.value?.isPaid) return true;
          viewModel.store.setState({ amount: typed });
          if ((await viewModel.pay()) && told.startsWith('Paid')) return true;
        }
        return false;
      };
      const isPartShown = await pay('40,000');
      return { isPartShown, isRestShown: await pay('') };
    }),
  );
  await service.close();

  const booked = stages.map(({ id }) => mileage.find((stage) => stage.id === id)?.payments ?? []);
  const sums = booked.map((payments) => payments.reduce((sum, { amount }) => sum + amount, 0));
  const count = (test: (index: number) => boolean) => String(stages.filter((_, index) => test(index)).length);
  const isShown = (index: number) => paid[index]?.isPartShown === true && paid[index].isRestShown;
  return {
    title: `Mileage: ${REQUESTS} requests paid in two parts over a bad connection, each part repeated until it is shown as paid`,
    lines: [
      [
        'paid twice',
        count((index) => (booked[index]?.length ?? 0) > 2 || (sums[index] ?? 0) > (stages[index]?.amount ?? 0)),
      ],
      ['shown as paid but not booked', count((index) => isShown(index) && sums[index] !== stages[index]?.amount)],
      ['shown as unpaid but booked', count((index) => !isShown(index) && sums[index] === stages[index]?.amount)],
      ['paid in two parts', count((index) => booked[index]?.length === 2)],
    ],
  };
};

export default bench;

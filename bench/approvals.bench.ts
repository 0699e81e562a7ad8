import { randomUUID } from 'node:crypto';

import type { ApprovalItem } from '@/finance/approvals/approvalItem';

import type { PaymentRequest } from '../review-service/records/paymentRequests';
import { createSeed } from '../review-service/records/seed';
import type { ReviewService } from '../review-service/startReviewService';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const REQUESTS = 500;
const SPEED = 200;
const MOST_PRESSES = 60;

/** One press of a manager, with its expected result on the screen and in the books. */
interface Wish {
  readonly press: string;
  isShown(item: ApprovalItem): boolean;
  isBooked(request: PaymentRequest): boolean;
}

const RAISED: Wish = {
  press: 'Increase +100',
  isShown: ({ requested }) => requested % 1000 !== 0,
  isBooked: ({ approved_amount }) => approved_amount % 1000 !== 0,
};
const APPROVED: Wish = {
  press: 'Approve',
  isShown: ({ currentStatus }) => currentStatus !== 'waiting_approval',
  isBooked: ({ is_approved }) => is_approved,
};
const SETTLED: Wish = {
  press: 'Settle from supplier available funds',
  isShown: ({ outstanding }) => outstanding === 0,
  isBooked: ({ approved_amount, paid_amount }) => paid_amount >= approved_amount,
};

const bench: Bench = async () => {
  const { service, headers } = await startSession();
  const { createApprovalsViewModel } = await import('@/finance/approvals/approvalsViewModel');
  const { visibleApprovalItems } = await import('@/finance/approvals/approvalsState');
  const { createPayoutSettleViewModel } = await import('@/finance/approvals/payoutSettleViewModel');
  const { getAvailableDecisions } = await import('@/finance/approvals/approvalDecisions');
  const token = headers.Authorization.replace('Bearer ', '');
  const requests = fillInbox(service);
  const dice = createSeed('live').dice('manager');
  const found = { wronglyDone: 0, wronglyOpen: 0, undone: 0, presses: 0 };
  makeRequestsFail(service, createSeed('live').dice('bad line'));

  await withFastClock(SPEED, async () => {
    let viewModel = createApprovalsViewModel(token, () => {});
    await viewModel.load();
    const shown = (id: string) => visibleApprovalItems(viewModel.store.getState()).find((item) => item.id === id);

    async function press(item: ApprovalItem, wish: Wish): Promise<unknown> {
      if (wish === SETTLED && item.category === 'owner_payout') {
        const details = {
          detailsRequired: item.lacksPayoutDetails,
          requiresExternalPayout: item.payoutDestination !== '',
        };
        const calls = { onDone: () => {}, loadRequestStatus: () => viewModel.loadRequestStatus(item), tell: () => {} };
        const panel = createPayoutSettleViewModel({ token, requestId: item.id, ...details, ...calls });
        panel.change({ funding: 'owner_ledger', isLedgerConfirmed: true });
        await Promise.all([panel.settle(), panel.settle()]);
        return viewModel.load();
      }
      const decision = getAvailableDecisions(item).find(({ label }) => label.startsWith(wish.press));
      return decision
        ? Promise.all([viewModel.decide(item, decision), viewModel.decide(item, decision)])
        : viewModel.load();
    }

    for (const request of requests) {
      const wishes = request.type === 'owner_payout' ? [RAISED, APPROVED, SETTLED] : [APPROVED, SETTLED];
      for (const wish of request.type === 'mileage_overstay' ? [APPROVED] : wishes) {
        for (let tries = 0; tries < MOST_PRESSES; tries += 1) {
          // Sometimes the app restarts in between.
          if (dice.happens(0.02)) {
            viewModel = createApprovalsViewModel(token, () => {});
            await viewModel.load();
          }
          const item = shown(request.id);
          if (item && wish.isShown(item)) break;
          found.presses += 1;
          await (item ? press(item, wish) : viewModel.load());
          const now = shown(request.id);
          // If the reload failed, the screen says so. That isn't a wrong status.
          if (!now || viewModel.store.getState().inbox.status !== 'ready') continue;
          if (wish.isShown(now) && !wish.isBooked(request)) found.wronglyDone += 1;
          if (!wish.isShown(now) && wish.isBooked(request)) found.wronglyOpen += 1;
        }
        if (!wish.isBooked(request)) found.undone += 1;
      }
    }
  });
  await service.close();

  const twice = requests.filter(({ approved_amount, paid_amount }) => {
    return approved_amount % 1000 > 100 || paid_amount > approved_amount;
  });
  return {
    title: `Approvals: ${REQUESTS} requests decided and settled over a bad connection`,
    lines: [
      ['booked twice', String(twice.length + repeated(service))],
      ['shown as done, but not booked', String(found.wronglyDone)],
      ['shown as not done, but booked', String(found.wronglyOpen)],
      ['given up', String(found.undone)],
      ['presses in all', String(found.presses)],
    ],
  };
};

function fillInbox({ live }: ReviewService): readonly PaymentRequest[] {
  const { paymentRequests, suppliers } = live.records;
  const [first] = paymentRequests;
  const [supplier] = suppliers;
  if (!first || !supplier) throw new Error('The service has no requests.');
  supplier.available_amount = 1e12;
  const types = ['owner_payout', 'supplier_payment', 'mileage_overstay', 'owner_payout', 'supplier_payment'] as const;
  const requests = Array.from({ length: REQUESTS }, (_, index) => ({
    ...first,
    id: randomUUID(),
    type: types[index % types.length] ?? 'owner_payout',
    reference: `PR-${index}`,
    approved_amount: 10_000 + index * 1000,
    is_approved: false,
    supplier_id: supplier.id,
  }));
  paymentRequests.splice(0, paymentRequests.length, ...requests);
  return paymentRequests.slice();
}

/** How often a step of a request was booked a second time. */
function repeated({ live }: ReviewService): number {
  const steps = live.bookings
    .filter(({ path }) => /approve-only|decide|\/settle$/.test(path))
    .map(({ path, body }) => `${path} ${JSON.stringify(body)}`);
  return steps.length - new Set(steps).size;
}

export default bench;

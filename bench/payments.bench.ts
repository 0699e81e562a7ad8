import { randomUUID } from 'node:crypto';

import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import type { PaymentQueueItem } from '@/finance/payments/queue/queueItem';

import type { PaymentRequest } from '../review-service/records/paymentRequests';
import { createSeed } from '../review-service/records/seed';
import type { ReviewService } from '../review-service/startReviewService';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const ITEMS = 500;
const SPEED = 200;
const EXECUTE = ['/payments/selcom/settlement/execute', '/requests-approvals/awaiting-payment/execute'];

/** Selcom payments go out one by one. Payments recorded in the books go in batches, some of them in parts. */
const bench: Bench = async () => {
  const { service, headers } = await startSession();
  const { createPaymentViewModel } = await import('@/finance/payments/workspace/paymentViewModel');
  const { visiblePaymentItems } = await import('@/finance/payments/workspace/paymentState');
  const { typedOrFullAmount } = await import('@/finance/payments/queue/queueTotals');
  const { resendSubmission } = await import('@/core/http/submissionMemory');
  const { readPaymentVerdict } = await import('@/records/payouts/payAttempt');
  const { buildPaymentReview } = await import('@/finance/payments/workspace/review/paymentReview');

  const owed = fillQueue(service);
  const dice = createSeed('live').dice('clerk');
  const token = headers.Authorization.replace('Bearer ', '');
  const account = service.live.records.bankAccounts.find(({ currency }) => currency === 'TZS');
  if (!account) throw new Error('The service has no account.');

  const found = { twice: 0, paidNotBooked: 0, notSentButBooked: 0 };
  let presses = 0;
  /** The requested amounts of each payment whose answer was lost, by the payment's key. */
  const waiting = new Map<string, readonly Asked[]>();
  makeRequestsFail(service, createSeed('live').dice('bad line'));

  await withFastClock(SPEED, async () => {
    for (const tab of ['requests', 'orders'] as const) {
      let viewModel = createPaymentViewModel();
      const still = async () => {
        while (viewModel.store.getState().running || viewModel.store.getState().loading) await wait(20);
      };
      const open = async () => {
        viewModel = createPaymentViewModel();
        await viewModel.start(token);
        await viewModel.chooseTab(tab);
      };
      await open();
      for (let round = 0; round < 4_000; round += 1) {
        await still();
        // Sometimes the clerk reloads the page in the middle of a payment.
        if (dice.happens(0.05)) await open();
        viewModel.newPayment();
        const [unanswered] = viewModel.store.getState().open.filter(({ resend }) => resend === 'anywhere');
        if (unanswered) {
          await settle(unanswered);
          continue;
        }
        const items = visiblePaymentItems(viewModel.store.getState());
        const pending = viewModel.store.getState().queue.filter((item) => item.lastAttempt?.result === 'pending');
        if (items.length === 0 && pending.length === 0) {
          await viewModel.load();
          if (visiblePaymentItems(viewModel.store.getState()).length === 0 && !viewModel.store.getState().message)
            break;
          continue;
        }
        const [first] = pending;
        const asked = first ? askedFor([first]) : await pay(items);
        if (first) await viewModel.checkStatus([first.id]);
        await still();
        const sent = viewModel.store.getState().open.find(({ resend }) => resend === 'anywhere');
        // Just before it sends a payment, the app leaves out what has been paid since the queue was loaded.
        const isSent = ({ id }: Asked) => sent?.records.some((name) => name.endsWith(id));
        if (sent) waiting.set(sent.key, asked.filter(isSent));
        else judge(asked);
      }

      async function settle(sent: UnconfirmedSubmission): Promise<void> {
        presses += 1;
        const { status } = await resendSubmission(token, sent, readPaymentVerdict);
        await viewModel.load();
        for (const { id, amount, before } of waiting.get(sent.key) ?? []) {
          const booked = (owed.get(id)?.paid() ?? 0) - before;
          if (booked > amount) found.twice += 1;
          if (status === 'booked' && booked === 0) found.paidNotBooked += 1;
          if (status === 'refused' && booked > 0) found.notSentButBooked += 1;
        }
      }

      async function pay(items: readonly PaymentQueueItem[]): Promise<readonly Asked[]> {
        const fromBooks = tab === 'orders' || dice.happens(0.3);
        const chosen = items.slice(0, fromBooks ? dice.whole(1, 6) : 1);
        for (const item of chosen) {
          viewModel.toggle(item);
          if (fromBooks && dice.happens(0.2)) viewModel.typeAmount(item, String(Math.ceil(item.outstanding / 2)));
        }
        const asked = askedFor(chosen, fromBooks);
        if (!viewModel.paySelected()) return [];
        if (fromBooks) {
          viewModel.payFrom('cash_bank');
          viewModel.chooseSource(account?.id ?? '', 'Account');
        }
        for (let press = 0; press < 12; press += 1) {
          await still();
          const { view, result } = viewModel.store.getState();
          if (view.at !== 'review' || result) break;
          presses += 1;
          if (buildPaymentReview(viewModel.store.getState()).canConfirm) {
            await Promise.all([viewModel.confirm(), viewModel.confirm()]);
          } else await viewModel.runPreview();
        }
        return asked;
      }

      /** The amount to pay for each item, and what had been paid on it before. Selcom ignores typed amounts. */
      function askedFor(items: readonly PaymentQueueItem[], fromBooks = false): readonly Asked[] {
        const typed = fromBooks ? viewModel.store.getState().typed : {};
        return items.map((item) => {
          return { id: item.id, amount: typedOrFullAmount(item, typed), before: owed.get(item.id)?.paid() ?? 0 };
        });
      }

      /** Compares the result on the screen with the books. */
      function judge(asked: readonly Asked[]): void {
        const { result, queue } = viewModel.store.getState();
        for (const { id, amount, before } of asked) {
          const debt = owed.get(id);
          if (!debt) continue;
          const booked = debt.paid() - before;
          const item = queue.find((one) => one.id === id);
          const shown = result?.value.rows.find((row) => row.id === id)?.result ?? item?.lastAttempt?.result;
          const isOfferedAgain = shown === undefined && item !== undefined && item.paid < debt.paid();
          if (booked > amount) found.twice += 1;
          // A status check may report an earlier payment, so that an item paid in full is no error.
          if (shown === 'completed' && booked === 0 && debt.paid() < debt.amount) found.paidNotBooked += 1;
          if (booked > 0 && (shown === 'not_sent' || shown === 'failed' || isOfferedAgain)) found.notSentButBooked += 1;
        }
      }
    }
  });
  await service.close();

  const all = [...owed.values()];
  return {
    title: `Payments: ${ITEMS} items over a bad connection, paid until the queue is empty`,
    lines: [
      ['paid in full', String(all.filter(({ paid, amount }) => paid() === amount).length)],
      ['paid twice', String(found.twice + resent(service))],
      ['shown as paid, but not booked', String(found.paidNotBooked)],
      ['shown as not sent, but booked', String(found.notSentButBooked)],
      ['presses on "Confirm payment" and the preview', String(presses)],
    ],
  };
};

interface Asked {
  readonly id: string;
  readonly amount: number;
  readonly before: number;
}

interface Debt {
  readonly amount: number;
  paid(): number;
}

function fillQueue({ live }: ReviewService): ReadonlyMap<string, Debt> {
  const { paymentRequests, stockOrders, selcom, bankAccounts, ownerRequests, waitRequests, hr } = live.records;
  const [request] = paymentRequests;
  const [order] = stockOrders;
  if (!request || !order) throw new Error('The service has nothing to pay.');
  selcom.available = 1e12;
  for (const account of bankAccounts) account.current_balance = 1e12;
  const providers: readonly PaymentRequest['provider'][] = ['accepts', 'takes time', 'accepts', 'accepts'];
  const requests = Array.from({ length: ITEMS / 2 }, (_, index) => ({
    ...request,
    id: randomUUID(),
    approved_amount: 10_000 + index,
    provider: providers[index % providers.length] ?? 'accepts',
  }));
  const orders = Array.from({ length: ITEMS / 2 }, (_, index) => ({
    ...order,
    id: randomUUID(),
    total_order_price: 20_000 + index,
    unpaid_amount: 20_000 + index,
    paid_amount: 0,
  }));
  // The review service would add these requests to the queue by itself.
  for (const asked of [ownerRequests, waitRequests, hr.payRequests, hr.mileage]) asked.length = 0;
  paymentRequests.splice(0, paymentRequests.length, ...requests);
  stockOrders.splice(0, stockOrders.length, ...orders);
  return new Map<string, Debt>([
    ...requests.map((one) => [one.id, { amount: one.approved_amount, paid: () => one.paid_amount }] as const),
    ...orders.map((one) => [one.id, { amount: one.total_order_price, paid: () => one.paid_amount }] as const),
  ]);
}

/** How many payments were sent to the provider a second time. */
function resent({ live }: ReviewService): number {
  const sends = live.bookings.filter(({ path }) => path === EXECUTE[1]).map(({ body }) => JSON.stringify(body));
  return sends.length - new Set(sends).size;
}

function wait(ms: number): Promise<void> {
  return new Promise((resolve) => {
    setTimeout(resolve, ms);
  });
}

export default bench;

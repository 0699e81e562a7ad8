import { createSeed } from '../review-service/records/seed';
import { makeRequestsFail, runInParallel } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const PAYMENTS = 300;
const INVOICES = 120;
const SPEED = 100;

const bench: Bench = async () => {
  const { service, headers } = await startSession();
  const { bookInvoicePayment } = await import('@/records/invoices/payments/bookInvoicePayment');
  const token = headers.Authorization.replace('Bearer ', '');

  const { records } = service.live;
  const account = records.bankAccounts.find(({ currency }) => currency === 'TZS');
  const invoices = records.invoices.filter(({ status }) => status === 'open').slice(0, INVOICES);
  if (!account) throw new Error('The service has no account.');

  const dice = createSeed('live').dice('bad line');
  const payment = { path: '/transactions', method: 'POST' };
  const message = 'An unexpected error occurred.';
  service.faults.add({ ...payment, fault: { kind: 'broke down', message }, when: () => dice.happens(0.1) });
  service.faults.add({ ...payment, fault: { kind: 'status', status: 500, message }, when: () => dice.happens(0.1) });
  makeRequestsFail(service, dice);
  const tries = await withFastClock(SPEED, () =>
    runInParallel(PAYMENTS, 10, async (index) => {
      const place = Math.floor(index / 2) % invoices.length;
      const fields = {
        payment_type_id: 'bank',
        account_id: account.id,
        payment_date: '2026-03-05',
        description: `Payment ${index}`,
        // On every other invoice, all payments look like duplicates.
        amount_paid: 1_000 + (place % 2) * index,
        amount_paid_usd: 0,
      };
      const invoiceId = invoices[place]?.id ?? '';
      for (let count = 1; count < 50; count += 1) {
        const form = `form ${index}`;
        const booked = await bookInvoicePayment(token, invoiceId, { fields, file: null, form }).catch(() => null);
        if (booked && !booked.isEarlier) return { count, isRecorded: true };
      }
      return { count: 50, isRecorded: false };
    }),
  );
  await service.close();

  const booked = tries.map(
    (_, index) => records.invoicePayments.filter(({ description }) => description === `Payment ${index}`).length,
  );
  const unbooked = tries.filter(({ isRecorded }, index) => isRecorded && booked[index] === 0);
  return {
    title: `Customers' payments: ${PAYMENTS} on ${invoices.length} invoices over a bad connection, each resent until it is recorded`,
    lines: [
      ['booked once', String(booked.filter((count) => count === 1).length)],
      ['booked twice or more', String(booked.filter((count) => count > 1).length)],
      ['shown as recorded but not booked', String(unbooked.length)],
      ['never shown as recorded', String(tries.filter(({ isRecorded }) => !isRecorded).length)],
      ['attempts in all', String(tries.reduce((total, { count }) => total + count, 0))],
    ],
  };
};

export default bench;

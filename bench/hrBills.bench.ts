import { createSeed } from '../review-service/records/seed';
import { makeRequestsFail } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const BILLS = 300;
const SPEED = 200;
const MOST_PRESSES = 60;
const PAID = /^Payment recorded|this payment was recorded/;
const UNCLEAR = /not sure|couldn't|not known|try again/i;

const bench: Bench = async () => {
  const { service, headers } = await startSession();
  const { createObligationsViewModel } = await import('@/hr/bills/obligationsViewModel');
  const token = headers.Authorization.replace('Bearer ', '');
  const { hr, bankAccounts } = service.live.records;
  const [account] = bankAccounts;
  const [like] = hr.bills.bills.filter(({ kind }) => kind === 'personal_expense');
  if (!account || !like) throw new Error('The service has nothing to pay.');
  account.current_balance = 1e12;
  const bills = Array.from({ length: BILLS }, (_, at) => ({
    ...like,
    id: `bill-${at}`,
    amount: 100_000 + at * 1000,
    payments: [],
  }));
  hr.bills.bills.splice(0, hr.bills.bills.length, ...bills);
  const found = { wronglyPaid: 0, wronglyOpen: 0, undone: 0, presses: 0 };

  let said = '';
  const viewModel = createObligationsViewModel(token, true, (text) => {
    said = text;
  });
  await viewModel.load();
  viewModel.form.change({
    source: {
      id: account.id,
      name: account.account_name,
      kind: 'bank',
      currency: 'TZS',
      available: account.current_balance,
    },
    reference: 'BILLS',
  });
  makeRequestsFail(service, createSeed('live').dice('bad line'));

  await withFastClock(SPEED, async () => {
    for (const [place, bill] of bills.entries()) {
      const parts = place % 3 === 0 ? 2 : 1;
      for (let part = 1; part <= parts; part += 1) {
        const booked = () => bill.payments.reduce((sum: number, { amount }: { amount: number }) => sum + amount, 0);
        let isShown = false;
        for (let tries = 0; tries < MOST_PRESSES && !isShown; tries += 1) {
          viewModel.form.change({ selected: new Set([bill.id]) });
          if (parts === 2) viewModel.typeAmount(bill.id, String(bill.amount / 2));
          await viewModel.form.review();
          isShown = PAID.test(said);
          if (!isShown && viewModel.store.getState().review) {
            found.presses += 1;
            await Promise.all([viewModel.form.confirm(), viewModel.form.confirm()]);
            isShown = PAID.test(said);
          }
          const isBooked = booked() >= (part * bill.amount) / parts;
          if (isShown && !isBooked) found.wronglyPaid += 1;
          if (!isShown && isBooked && !UNCLEAR.test(said)) found.wronglyOpen += 1;
        }
        if (!isShown) found.undone += 1;
      }
    }
  });
  await service.close();

  const twice = bills.filter(
    ({ amount, payments }) => payments.reduce((sum: number, paid: { amount: number }) => sum + paid.amount, 0) > amount,
  );
  return {
    title: `HR bills: ${BILLS} paid over a bad connection, a third of them in parts`,
    lines: [
      ['paid twice', String(twice.length)],
      ['shown as paid, but not booked', String(found.wronglyPaid)],
      ['shown as unpaid, but booked', String(found.wronglyOpen)],
      ['given up', String(found.undone)],
      ['presses in all', String(found.presses)],
    ],
  };
};

export default bench;

import { currentDialog, subscribeDialogs } from '@/platform/dialogs';

import { createSeed } from '../review-service/records/seed';
import { makeRequestsFail, runInParallel } from './badConnection';
import { withFastClock } from './fastClock';
import type { Bench } from './figures';
import { startSession } from './startSession';

const MOVEMENTS = 2_500;
const SPEED = 100;
const ENDPOINTS = [
  '/cash-deposit',
  '/cash-withdraw',
  '/cash-transfer',
  '/supplier-topups',
  '/balance-transfer',
] as const;

/** Each clerk presses again until the form is empty, and sometimes types everything again in a new tab. */
const bench: Bench = async () => {
  const { service } = await startSession();
  const { submitBankFlowCreate, movementForms } = await import('@/finance/treasury/movements/accountFlows');
  const { submitBalanceTransfer, transferForms } = await import('@/finance/treasury/transfers/balanceTransferForm');
  const { openTestList } = await import('../test/openTestList');

  const { records } = service.live;
  subscribeDialogs(() => {
    const dialog = currentDialog();
    const last = dialog?.choices.at(-1);
    if (last) queueMicrotask(() => dialog?.answer(last));
  });

  const [from, to] = records.bankAccounts.filter(({ currency }) => currency === 'TZS');
  const [giver, taker] = records.suppliers;
  if (!from || !to || !giver || !taker) throw new Error('The service has no accounts or suppliers.');
  const choice = (id: string) => ({ id, label: id });
  const balances = () => [from.current_balance, to.current_balance, giver.available_amount, taker.available_amount];
  const before = balances();

  const dice = createSeed('live').dice('clerk');
  makeRequestsFail(service, createSeed('live').dice('bad line'));
  const presses = await withFastClock(SPEED, () =>
    runInParallel(MOVEMENTS, 10, async (index) => {
      const endpoint = ENDPOINTS[index % ENDPOINTS.length] ?? '/cash-deposit';
      const shared = { amount: String(1_000 + index), date: '2026-03-05', note: `Movement ${index}` };
      const isTransfer = endpoint === '/balance-transfer';
      const fillIn = () => {
        const opened = openTestList({ endpoint });
        if (isTransfer)
          transferForms.getForm(opened, '').updateDraft({ ...shared, from: choice(giver.id), to: choice(taker.id) });
        else {
          const accounts = { account: choice(from.id), fromAccount: choice(from.id), toAccount: choice(to.id) };
          movementForms
            .getForm(opened, '')
            .updateDraft({ ...shared, ...accounts, supplier: choice(taker.id), method: 'cash' });
        }
        return opened;
      };
      let list = fillIn();
      const isDone = () => (isTransfer ? transferForms : movementForms).getForm(list, '').state.draft.amount === '';
      let count = 0;
      while (!isDone() && count < 50) {
        count += 1;
        await (isTransfer ? submitBalanceTransfer(list, null) : submitBankFlowCreate(list));
        if (isDone() || !dice.happens(0.5)) continue;
        list.close();
        list = fillIn();
      }
      const isConfirmed = isDone();
      list.close();
      return { count, isConfirmed };
    }),
  );
  const after = balances();
  await service.close();

  const booked = Array.from({ length: MOVEMENTS }, (_, index) => {
    const isThis = ({ description }: { readonly description: string | null }) => description === `Movement ${index}`;
    const references = records.bankLines.filter(isThis).map(({ reference }) => reference);
    return new Set(references).size + records.balanceTransfers.filter(isThis).length;
  });
  const sum = (endpoints: readonly string[]) =>
    booked.reduce((total, _, index) => {
      return endpoints.includes(ENDPOINTS[index % ENDPOINTS.length] ?? '') ? total + 1_000 + index : total;
    }, 0);
  const expected = [
    sum(['/cash-deposit']) - sum(['/cash-withdraw', '/cash-transfer', '/supplier-topups']),
    sum(['/cash-transfer']),
    -sum(['/balance-transfer']),
    sum(['/balance-transfer', '/supplier-topups']),
  ];
  const isEven = expected.every((moved, index) => (after[index] ?? 0) - (before[index] ?? 0) === moved);
  return {
    title: `Treasury: ${MOVEMENTS} movements over a bad connection, each resent until it is confirmed`,
    lines: [
      ['booked once', String(booked.filter((count) => count === 1).length)],
      ['booked twice or more', String(booked.filter((count) => count > 1).length)],
      [
        'reported as booked, but not in the books',
        String(presses.filter(({ isConfirmed }, index) => isConfirmed && booked[index] === 0).length),
      ],
      [
        'in the books, but not reported',
        String(presses.filter(({ isConfirmed }, index) => !isConfirmed && booked[index] !== 0).length),
      ],
      ['presses in all', String(presses.reduce((total, { count }) => total + count, 0))],
      ['balances agree with what was typed', isEven ? 'yes, to the shilling' : 'NO'],
    ],
  };
};

export default bench;

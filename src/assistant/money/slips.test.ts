/*
 * Feeds two slips one after the other into each money conversation and checks the open draft that
 * results. Each turn starts from the session the previous slip left, so the second slip meets a
 * draft already filled by the first.
 */
import { emptyAssistantSession } from '../turn/session';
import { createTurn } from '../turn/turn';
import { personalFinanceConversation } from './personal/personalFinanceConversation';
import { supplierTopupConversation } from './topup/supplierTopupConversation';
import { cashWithdraw } from './withdrawal/cashWithdraw';

/**
 * The two disagree on the beneficiary: the top-up case expects Gurudumu from the first, not QIM,
 * while the amounts become 200,000 + 300,000 = 500,000.
 */
const SLIPS = [
  {
    amount: 200_000,
    reference: 'A1',
    date: '2026-05-20',
    bankName: 'CRDB',
    beneficiary: 'Gurudumu',
    narration: 'Tairi',
  },
  { amount: 300_000, reference: 'B2', transactionKind: 'withdraw', rawText: 'Umetoa kwa mpesa', beneficiary: 'QIM' },
] as const;

test.each([
  [
    personalFinanceConversation,
    { amount: 500_000, reference: 'A1, B2', date: '2026-05-20', description: 'Tairi', kind: 'expense' },
  ],
  [cashWithdraw, { amount: 500_000, reference: 'B2', date: '2026-05-20', accountLabel: 'CRDB', method: 'mobile' }],
  [
    supplierTopupConversation,
    { amount: 500_000, fromAccountLabel: 'CRDB', supplierLabel: 'Gurudumu', description: 'Tairi' },
  ],
])('slips add up in %#, and fill only what is empty', (conversation, filled) => {
  const options = { token: 'a.token', role: 'Admin', showAllModules: false };
  let session = emptyAssistantSession();
  for (const slip of SLIPS) {
    // A null result keeps the session as it was.
    session = conversation.takeSlip?.(createTurn('', session, options), slip, 'slip.jpg') ?? session;
  }
  expect(conversation.openIn(session)).toMatchObject(filled);
});

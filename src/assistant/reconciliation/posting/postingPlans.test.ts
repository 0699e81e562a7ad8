/*
 * Checks how many postings come back when two bank lines pay one invoice that owes 2,700,000:
 * 1,500,000 and 1,200,000 fill it exactly, while a second 1,500,000 would bring it to 3,000,000.
 */
import { planNamed } from './postingPlans';

const paying = (amount: number, at: number) => ({
  ...({ status: 'unmatched_bank', note: '', isDoubtful: true } as const),
  bankLine: { id: `${at}`, number: at + 1, date: '2026-12-28', narration: 'HL-0271', debit: 0, credit: amount },
  invoices: [{ id: 'a', number: 'HL-0271', party: 'Twiga Tiles', amount, received: amount, owed: 2_700_000 }],
});

test.each([
  ['both parts', [1_500_000, 1_200_000], 2],
  ['no more than it owes', [1_500_000, 1_500_000], 1],
])('an invoice is paid by several lines: %s', (_, amounts, count) => {
  expect(planNamed(amounts.map(paying), 'TZS').postings).toHaveLength(count);
});

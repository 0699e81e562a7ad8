/*
 * Runs the whole advice message against faked HTTP answers and checks parts of the resulting
 * Swahili text. Each case names the addresses that matter, and one fallback answers the rest. The
 * first test covers the reply when nothing needs attention, the second the order and choice of
 * warnings about supplier balances.
 */
import { type Answer, answerAddresses } from '../../../../test/platform/httpTransport';
import { buildProactiveAlertsMessage } from './healthAdvice';

const rows = (data: unknown): Answer => ({ data: { data } });
const refused: Answer = { status: 403, data: {} };
const nothing = rows([]);

/** Each question gets a token of its own, so that nothing comes from the cache. */
let users = 0;
function advise(answers: Readonly<Record<string, Answer>>, otherwise = nothing): Promise<string> {
  answerAddresses(answers, otherwise);
  users += 1;
  return buildProactiveAlertsMessage(`token ${users}`);
}

test('all is well only when all was read; what a role may not read leaves the sentence', async () => {
  expect(await advise({})).toContain('kawaida: invoice, order, installment, lori, na hati ziko sawa.');
  expect(await advise({ '/trucks/documents': refused, '/stock-orders': refused })).toContain(
    'kawaida: invoice, installment, na lori ziko sawa.',
  );
  // Refusing everything leaves no subject to vouch for, so the text is empty. A 422 isn't a
  // refusal, and with no advice to show it rejects.
  expect(await advise({}, refused)).toBe('');
  await expect(advise({ '/reports/expenses': { status: 422, data: { message: 'Down.' } } })).rejects.toThrow();
});

test('orders that the funds do not cover come before funds that are low', async () => {
  // The limit itself isn't low: 1,999,999 is reported and 2,000,000 isn't. A missing balance isn't
  // taken for zero.
  const balances = rows([
    { supplier_name: 'Low', available_balance: 1_999_999 },
    { supplier_name: 'Enough', available_balance: 2_000_000 },
    { supplier_name: 'Unknown' },
    { supplier_name: 'Below', available_balance: -5 },
  ]);
  const order = { supplier_name: 'Enough', unpaid_amount: 2_500_000, order_date: '2026-01-01' };
  const low = await advise({ '/supplier-balances': balances });
  expect(low).toMatch(
    /1\. Salio limeenda hasi\nBelow: TZS -5\n[\s\S]*2\. Salio la supplier liko chini\nLow: TZS 1,999,999\n/,
  );
  // The shortfall replaces the warning about low funds, although Low still has 1,999,999.
  const short = await advise({ '/supplier-balances': balances, '/stock-orders': rows([order]) });
  expect(short).toContain('Salio halitoshi kulipa order\nEnough: salio TZS 2,000,000, order TZS 2,500,000\n');
  expect(short).not.toContain('liko chini');
});

import type { AccountCurrency } from '@/records/treasury/accountCurrency';

import { buildCashEditDraft } from './cashCorrections';
import {
  buildMovementBody,
  calculateMovementExchange,
  emptyMovementDraft,
  type MovementKind,
  validateBankFlowFields,
  validateMovement,
} from './moneyMovements';

const CURRENCIES: Readonly<Record<string, AccountCurrency>> = { usd: 'USD', tzs: 'TZS', other: 'TZS' };
const at = (id: string) => ({ id, label: id });

it.each<readonly [MovementKind, string, string, string, string, object | readonly string[]]>([
  [
    'transfer',
    'usd',
    'tzs',
    '500',
    '2,650.5',
    { exchange_type: 'USD_TO_TZS', converted_amount: 1_325_250, rate: 2651 },
  ],
  ['transfer', 'tzs', 'usd', '265,000', '2650', { exchange_type: 'TZS_TO_USD', converted_amount: 100, rate: 2650 }],
  ['transfer', 'tzs', 'usd', '1,000', '2500', ['amount']],
  ['transfer', 'tzs', 'usd', '1,000', '', ['exchangeRate']],
  ['transfer', 'tzs', 'other', '1,000', '', { exchange_type: 'TZS_TO_TZS' }],
  ['transfer', 'tzs', 'unknown', '1,000', '2500', {}],
  ['topup', 'usd', '', '10', '3', { exchange_type: 'USD_TO_TZS', converted_amount: 30, rate: 3 }],
  ['topup', 'usd', '', '10', '0', ['exchangeRate']],
  ['topup', 'tzs', '', '10', '3', {}],
])('changes the money of a %s from %s to %s: %s at "%s"', (kind, from, to, amount, exchangeRate, outcome) => {
  const draft = {
    ...emptyMovementDraft,
    ...{ amount, exchangeRate, date: '2026-03-05' },
    ...{ fromAccount: at(from), toAccount: at(to), supplier: at('s') },
  };
  const exchange = calculateMovementExchange(kind, draft, (id) => CURRENCIES[id] ?? null);
  const errors = Object.keys(validateMovement(kind, draft, exchange));
  const { exchange_type, converted_amount, rate } = buildMovementBody(kind, draft, exchange);
  const fields = Object.entries({ exchange_type, converted_amount, rate }).filter(([, value]) => value !== undefined);
  expect(errors.length > 0 ? errors : Object.fromEntries(fields)).toEqual(outcome);
});

it.each([
  ['', '', { amount: 'Amount must be greater than 0.', date: 'Date is required.' }],
  ['12,5.0,0', '05/03/2026', { amount: 'Amount must be greater than 0.', date: 'Use YYYY-MM-DD.' }],
  ['50,000', '2026-02-31', { date: 'Invalid date.' }],
  ['50,000', '2026-02-28', {}],
])('checks the amount "%s" of the day "%s"', (amount, date, errors) => {
  expect(validateBankFlowFields({ amount, date })).toEqual(errors);
});

it('fills the form of a deposit; its own id is no reference', () => {
  const deposit = { id: 'd1', amount: '1500.75', date: '2026-03-05T08:00:00Z', reference: 'd1', notes: 'Tyres' };
  expect(buildCashEditDraft(deposit)).toEqual({
    amount: '1,501',
    date: '2026-03-05',
    status: 'open',
    note: 'Tyres',
    reference: '',
  });
});

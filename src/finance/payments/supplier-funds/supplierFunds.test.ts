import { parseSupplierSelectedBalance } from './supplierSelectedBalance';
import { buildTransferBalancePreview } from './transferPreview';

const parse = (balanceRaw: unknown, summaryRaw?: unknown) =>
  parseSupplierSelectedBalance({ supplierId: '1', balanceRaw, summaryRaw, fallbackName: ' Depot ' });

it('reads a balance wherever it stands, and never a missing figure as 0', () => {
  const reply = {
    available_amount: '1,250,000',
    available_amount_usd: ' ',
    supplier: { name: 'Mkuki', available_amount: 7, total_balance: 9_000_000 },
    allow_negative_expense_payments: 1,
  };
  expect(parse(reply, { expense_unpaid: 'none', unpaid_amount: 0 })).toMatchObject({
    name: 'Mkuki',
    status: 'ready',
    tzs: { available: 1_250_000, deposited: 9_000_000 },
    usd: { available: null, deposited: null },
    unpaidDebtTzs: 0,
    unpaidDebtStatus: 'ready',
    allowNegativeExpensePayments: true,
  });
  expect(parse({ name: 'Mkuki' }, [])).toMatchObject({ unpaidDebtTzs: null, unpaidDebtStatus: 'unavailable' });
  for (const empty of [{}, [], 'none']) expect(parse(empty)).toMatchObject({ name: 'Depot', status: 'unavailable' });
});

it('previews a transfer only when both balances are known', () => {
  const [from, to] = [parse({ available_amount: 1000 }), parse({ available_amount: 0 })];
  const after = (sides: Partial<Parameters<typeof buildTransferBalancePreview>[0]>) =>
    buildTransferBalancePreview({ from, to, amount: 1500, ...sides })?.map((line) => line.after) ?? null;
  expect(after({})).toEqual([-500, 1500]);
  expect([after({ amount: 0 }), after({ currency: 'USD' }), after({ to: parse({}) })]).toEqual([null, null, null]);
});

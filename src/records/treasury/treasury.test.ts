import { normalizeInvoicePayBankLedgerCurrency } from '../invoices/invoiceMoney';
import { normalizeBankAccountListCurrency } from './accountCurrency';
import {
  pickAuthorisedSupplierNameFromTransfer,
  readBalanceTransferSupplierId,
  sortBalanceTransferLedgerRowsDesc,
  sumBalanceTransferAmounts,
} from './balanceTransfers';
import { bankAccountCurrencyById, formatBankAccountListBalance } from './bankAccountLabels';
import { cashTransferListSecondaryLabel } from './cashTransfers';
import { collectBalanceTransferSupplierIds, stampBalanceTransferAuthorisedNames } from './transferSuppliers';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';

it('reads who gives and who gets a transferred balance', () => {
  const transfer = { from_supplier_id: 0, supplier_to: { uuid: UUID, name: 'N/A' }, to_supplier_name: 'Pwani Fuel' };
  expect(readBalanceTransferSupplierId(transfer, 'from')).toBe('0');
  expect(readBalanceTransferSupplierId(transfer, 'to')).toBe(UUID);
  expect(pickAuthorisedSupplierNameFromTransfer(transfer, 'to')).toBe('Pwani Fuel');
  expect(pickAuthorisedSupplierNameFromTransfer({ from_supplier_name: UUID }, 'from')).toBe('');
});

it('writes known names into a transfer', () => {
  const names = new Map([['42', 'Pwani Fuel']]);
  const transfer = { to_id: '42', from_supplier: { id: 1, name: 'Unknown' } };
  expect(stampBalanceTransferAuthorisedNames(transfer, names)).toEqual({
    ...transfer,
    to_supplier_name: 'Pwani Fuel',
    to_supplier: { id: '42', supplier_name: 'Pwani Fuel', name: 'Pwani Fuel' },
  });
  expect(stampBalanceTransferAuthorisedNames(transfer)).toBe(transfer);
  expect(collectBalanceTransferSupplierIds([transfer, {}, transfer])).toEqual(['1', '42']);
});

it('orders transfers by time and misses none in their sum', () => {
  const [old, odd, fresh] = [
    { date: '2026-01-01', amount: 1000 },
    { date: 'soon', amount: '2500' },
    { created_at: 'soon', date: '2026-03-01', total_amount: '1,000' },
  ];
  expect(sortBalanceTransferLedgerRowsDesc([old, odd, fresh])).toEqual([fresh, old, odd]);
  expect(sumBalanceTransferAmounts([old, odd, fresh])).toBe(4500);
});

it.each([
  ['US$', 'USD', 'USD'],
  ['Usd account', 'USD', 'USD'],
  ['Tsh', 'TZS', 'TZS'],
  ['EUR', null, 'TZS'],
  [null, null, 'TZS'],
])('reads the currency %p', (currency, listed, paidFrom) => {
  expect(normalizeBankAccountListCurrency({ account_currency: currency })).toBe(listed);
  expect(normalizeInvoicePayBankLedgerCurrency(currency)).toBe(paidFrom);
});

it('shows a balance in the currency of its account', () => {
  expect(formatBankAccountListBalance({ balance: '1,250.5', currency: 'usd' })).toBe('USD 1,250.5');
  expect(formatBankAccountListBalance({ current_balance: '-', balance: 5 })).toBe('');
  expect(bankAccountCurrencyById([{ account_id: 7, currency: 'usd' }], ' 7 ')).toBe('USD');
  expect(bankAccountCurrencyById([{}], ' ')).toBeNull();
});

it('names each fact of an account once', () => {
  const transfer = {
    from_account_name: 'CRDB',
    from_bank_name: 'CRDB',
    from_account_currency: 'USD',
    from_account_balance: '2,400',
    transfer_date: '2026-03-05',
    notes: 'x'.repeat(61),
  };
  expect(cashTransferListSecondaryLabel(transfer)).toBe(
    `From: CRDB · USD · Bal USD 2,400 · 2026-03-05 · ${'x'.repeat(57)}…`,
  );
});

import { getCashTransferVoucherModel } from './cashTransferVoucher';

it.each([
  [
    { from_account_name: 'Petty cash', to_account: { bank_name: 'CRDB' }, amount: 250_000, notes: 'x'.repeat(61) },
    ['Petty cash', 'CRDB', 'TZS 250,000', '—', 'x'.repeat(61)],
  ],
  [
    { from_bank_name: 'NMB', from_account_number: '0123', total_amount: 1200.6, transfer_date: '2026-03-05T23:00:00Z' },
    ['NMB · 0123', '—', 'TZS 1,201', '2026-03-05', null],
  ],
  [{ amount: '', total_amount: 5 }, ['—', '—', '—', '—', null]],
  [{ amount: 900.5, from_account_currency: 'USD', converted_amount: 2_340_000 }, ['—', '—', 'USD 900.50', '—', null]],
])('reads %j', (transfer, texts) => {
  const { fromAccount, toAccount, amountStr, transferDate, description } = getCashTransferVoucherModel(transfer);
  expect([fromAccount, toAccount, amountStr, transferDate, description]).toEqual(texts);
});

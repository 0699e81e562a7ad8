import {
  bankAccountCustomerDetailFileSlug,
  bankAccountCustomerDetailRows,
  buildBankAccountCustomerDetailModel,
  buildBankAccountDetailSnapModel,
} from './bankDetails';
import { buildBankAccountCustomerDetailHtml } from './bankDetailsHtml';

it('tells customers where to pay, and never what is on the account', () => {
  const account = {
    account_name: 'Harbo & "Sons"',
    account_number: 150_223,
    swift_bic: 'pwan tztz',
    currency: 'Usd',
    current_balance: 987_654,
  };
  const detail = buildBankAccountCustomerDetailModel(account);
  expect(bankAccountCustomerDetailRows(detail).map(({ label, value }) => `${label}: ${value}`)).toEqual([
    'Account name: Harbo & "Sons"',
    'Bank: —',
    'Branch: —',
    'Account number: 150223',
    'SWIFT/BIC: PWAN TZTZ',
    'Currency: USD',
  ]);
  const html = buildBankAccountCustomerDetailHtml(detail);
  expect(html).toContain('<h1>Harbo &amp; &quot;Sons&quot;</h1>');
  expect(html).not.toContain('987');
  expect(buildBankAccountDetailSnapModel({ ...account, total_deposits: 0 }, ' ')).toMatchObject({
    accountTitle: 'Harbo & "Sons"',
    currentBalance: 'USD 987,654.00',
    totalDeposits: 'USD 0.00',
    totalWithdrawals: '—',
  });
});

it('names the file for the account', () => {
  expect(['NMB Main / TZS', ' ** ', null].map(bankAccountCustomerDetailFileSlug)).toEqual([
    'bank-details-NMB-Main-TZS',
    'bank-details-account',
    'bank-details-account',
  ]);
});

import {
  type BankAccountForm,
  bankAccountWritePayload,
  buildBankAccountForm,
  emptyBankAccountForm,
  validateBankAccountFields,
} from './bankAccountForm';

const FILLED = { ...emptyBankAccountForm, bank_name: 'Benki', account_name: 'Ops', account_number: '0150/7-A b' };

it.each<readonly [Partial<BankAccountForm>, readonly string[]]>([
  [{}, []],
  [{ bank_name: ' ', account_name: '', account_number: '' }, ['bank_name', 'account_name', 'account_number']],
  [{ account_number: '-15' }, ['account_number']],
  [{ account_number: '1'.repeat(256) }, ['account_number']],
  [{ currency: 'usd', swift_bic: 'pwan tz tz', iban: 'gb33 bukb 2020 1555 5555 55' }, []],
  [{ currency: 'EUR', swift_bic: 'PWANTZTZ0', iban: 'GB3BUKB20201555' }, ['currency', 'swift_bic', 'iban']],
  [{ branch_code: '01 4' }, ['branch_code']],
  [{ initial_balance: '1.250.000' }, ['initial_balance']],
])('checks an account with %j', (change, wrong) => {
  expect(Object.keys(validateBankAccountFields({ ...FILLED, ...change })).sort()).toEqual([...wrong].sort());
});

it('never turns a dollar account into shillings, nor sends an opening balance with an edit', () => {
  const form = buildBankAccountForm({ ...FILLED, currency: null, account_currency: 'US$', initial_balance: 900 });
  const body = bankAccountWritePayload(form);
  expect(body).toMatchObject({ currency: 'USD', swift_bic: null });
  expect(body).not.toHaveProperty('initial_balance');
  expect(bankAccountWritePayload(form, 0)).toHaveProperty('initial_balance', 0);
});

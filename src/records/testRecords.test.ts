import { setBuildConfig } from '../../test/platform/buildConfig';

// The module reads these settings while it loads.
setBuildConfig({
  settings: {
    qaRecordExemptions: 'PAY-Ref-1, ',
    qaRecordExtraMarkers: 'EMP.77',
    disposableQaBalanceTransferIds: 'bt-1,bt-2',
    disposableQaSupplierIds: 's-1, s-2',
  },
});
const records: typeof import('./testRecords') = require('./testRecords');

it.each([
  ['Fuel, qa run', true],
  ['AQUA QAT QA_X', false],
  ['XQA-VUZAZO', true],
  ['Selfemp 4', true],
  ['paid to emp.77', true],
  ['paid to EMP-77', false],
  ['QA PAY-Ref-1', false],
  ['QA pay-ref-1', true],
  [undefined, false],
])('tells the test record %j', (text, isTest) => {
  expect(records.isDisposableQaRecord(text)).toBe(isTest);
});

it('looks at the flags and names of a record', () => {
  const rows = [
    { is_test: 1 },
    { is_test: '1' },
    { account_name: 'Disposable QA' },
    { truck: { registration_number: 'SELFDRV1' } },
  ];
  expect(rows.map(records.isOperationalQaRecord)).toEqual([true, false, true, true]);
});

it.each([
  [{ transfer_id: 'bt-2' }, true],
  [{ id: 'BT-2' }, false],
  [{ from_supplier_id: 's-1', toSupplierId: 's-2' }, true],
  [{ from_supplier_id: 's-1', to_supplier_id: 'real' }, false],
  [{ description: '', notes: ' QA CLEANUP REVERSE TRANSFER OF 12' }, true],
  [{ description: 'see qa cleanup reverse transfer of 12' }, false],
  [{ description: 'x qa-e-xfer' }, true],
  [null, false],
])('tells the test transfer %j', (row, isTest) => {
  expect(records.isDisposableQaBalanceTransferRow(row)).toBe(isTest);
});

it('tells demo trucks', () => {
  const rows = [{ registration_name: ' fixture demo' }, { plate: 'syn-qa-7' }, { registration_number: 'XSYN-QA-7' }];
  expect(rows.map(records.isFixtureTruckRecord)).toEqual([true, true, false]);
});

it('knows the list of bank accounts by its endpoint', () => {
  const endpoints = ['/Bank-Accounts/?page=2', '/bank-accounts', ' /bank-accounts', '/bank-accounts/5'];
  expect(endpoints.map(records.isBankAccountDirectoryEndpoint)).toEqual([true, true, false, false]);
});

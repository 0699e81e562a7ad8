import {
  isBalanceReportExportAction,
  isBankBalanceReportRequest,
  isSupplierBalanceReportRequest,
  parseExportBankBalanceReport,
  parseExportSupplierBalanceReport,
} from './balanceReportRequest';
import {
  parseEmailInvoicesRequest,
  parseEmailTruckOwnerReport,
  parseExportTruckOwnerReport,
} from './ownerReportRequest';
import { invoiceFilterFromText, reportFormatFromText } from './reportFormats';
import { isTruckLocationQuery, parseTruckLocationPlateQuery } from './truckLocationRequest';

test.each([
  ['Lori T 123 ABC iko wapi?', true, 'T 123 ABC'],
  ['Where is truck T123ABC', true, 'T123ABC'],
  ['gari iko wapi', true, null],
  ['lori t 1 2 3 abc wapi', true, 'T 123 ABC'],
  ['T 123 ABC', false, 'T 123 ABC'],
])('"%s" asks for a truck: %s, plate %s', (text, asks, plate) => {
  expect([isTruckLocationQuery(text), parseTruckLocationPlateQuery(text)]).toEqual([asks, plate]);
});

test('formats and filters', () => {
  const formats = ['picha pdf', 'excel picha', 'comma-separated', 'picha', 'orodha'].map(reportFormatFromText);
  expect(formats).toEqual(['pdf', 'xlsx', 'csv', 'picture', 'pdf']);
  const filters = ['invoice zilizolipwa', 'paid and unpaid', 'balance due', 'invoices', 'not yet paid', 'not settled'];
  expect(filters.map(invoiceFilterFromText)).toEqual(['paid', 'unpaid', 'unpaid', 'all', 'unpaid', 'unpaid']);
});

test.each([
  ['Alpha Beta report', 'Alpha Beta', 'pdf', 'owner'],
  ['ripoti ya Alpha Beta', 'Alpha Beta', 'pdf', 'owner'],
  ['truck owner report Alpha Beta pdf', 'Alpha Beta', 'pdf', 'owner'],
  ['Export truck owner report ya Tuvi Excel', 'Tuvi', 'xlsx', 'owner'],
  ['TRUCK OWNER REPORT Tony Mushi', 'Tony Mushi', 'pdf', 'owner'],
  ['Export truck owners balance report PDF', '', 'pdf', 'all_balances'],
])('"%s" wants the report of "%s"', (text, ownerQuery, format, scope) => {
  expect(parseExportTruckOwnerReport(text)).toEqual({ ownerQuery, format, scope });
});

test.each(['Alpha report', 'Alpha Beta Gamma Delta Epsilon Zeta Eta report', 'NMB report', 'habari'])(
  '"%s" is no report of an owner',
  (text) => {
    expect(parseExportTruckOwnerReport(text)).toBeNull();
  },
);

test('"nipe" and "nitumie" ask for a mail', () => {
  const text = 'nipe ripoti ya truck owner ya Alpha Beta excel';
  expect(parseExportTruckOwnerReport(text)).toBeNull();
  expect(parseEmailTruckOwnerReport(text)).toMatchObject({ ownerQuery: 'Alpha Beta', format: 'xlsx' });
  expect(parseEmailTruckOwnerReport('Nitumie ripoti ya truck owner Tuvi')).toEqual({
    ownerQuery: 'Tuvi',
    format: 'pdf',
  });
  expect(parseEmailInvoicesRequest('email unpaid invoice list')).toEqual({ filter: 'unpaid', format: 'xlsx' });
  expect(parseEmailInvoicesRequest('email invoice pdf')).toEqual({ filter: 'all', format: 'pdf' });
  expect(parseEmailInvoicesRequest('email invoices')).toBeNull();
});

test.each([
  ['Export bank balance report for NMB', { bankQuery: 'NMB', format: 'pdf', scope: 'account' }],
  ['Export bank balance report NMB TZS PDF', { bankQuery: 'nmb tzs', format: 'pdf', scope: 'account' }],
  ['bank statement zote pdf', { bankQuery: '', format: 'pdf', scope: 'all' }],
  ['send bank details to customer', null],
  ['export supplier balance report QIM', null],
])('"%s" of a bank', (text, request) => {
  expect(parseExportBankBalanceReport(text)).toEqual(request);
});

test('reports of suppliers leave transfers alone', () => {
  expect(parseExportSupplierBalanceReport('Export supplier balance report QIM picha')).toEqual({
    supplierQuery: 'qim',
    format: 'picture',
    scope: 'supplier',
  });
  const transfer = 'hamisha salio kutoka Nuvik kwenda Mirlo';
  expect(isSupplierBalanceReportRequest(transfer) || isBankBalanceReportRequest(transfer)).toBe(false);
  expect(isSupplierBalanceReportRequest('supplier balance kutoka Nuvik kwenda Mirlo')).toBe(true);
  expect(isBalanceReportExportAction({ kind: 'export_bank_pdf' })).toBe(false);
});

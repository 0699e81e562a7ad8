/** The code that builds and shares the ZIP, loaded with the first export. */
export { bytesToBase64 } from '@/reports/writers/base64';
export { shareReportXlsxZip, shareReportXlsxZipByEmail } from '@/reports/writers/workbookShare';
export { buildReportXlsxZipBytes } from '@/reports/writers/workbookZip';
export { buildFinancialExportRegistrationWorkbook } from './registrationWorkbook';

/** This code is loaded only when the user starts the first export. */
export { sharePurchaseOrderPdf } from '@/reports/documents/documentPdfs';
export {
  buildOrderPaymentOnlySections,
  buildOrderPaymentWithOrderSections,
} from '@/reports/orders/orderPaymentSections';
export { buildPaidOrdersVoucher, paidOrderVoucherLine } from '@/reports/orders/paidOrdersVoucher';
export { buildSingleStockOrderSections } from '@/reports/orders/purchaseOrderSections';
export { safeExportFileBase } from '@/reports/writers/exportNames';
export { shareReportPdf } from '@/reports/writers/reportPdf';
export { shareReportXlsx } from '@/reports/writers/workbookShare';

import type { Row } from './row';

/**
 * What the buttons of a row do. Each has one owner; where no kind has brought it yet, its button is not
 * drawn.
 */
export type RowActionName =
  | 'openTransactionDetailModal'
  | 'openBankAccountQuickDeposit'
  | 'openBankAccountQuickWithdraw'
  | 'openBankAccountTransfer'
  | 'openInvoicePayment'
  | 'exportProfessionalInvoicePdf'
  | 'toggleInvoiceSelected'
  | 'toggleSupplierPaySelected'
  | 'openBalanceTransferDetailModal'
  | 'startBankFlowEdit'
  | 'deleteBankFlow'
  | 'exportBalanceTransferPdf'
  | 'exportBalanceTransferExcel'
  | 'exportBalanceTransferVoucherImage'
  | 'exportCashTransferVoucherImage';

export type ListRowActionHandlers = { readonly [Name in RowActionName]?: (row: Row) => void };

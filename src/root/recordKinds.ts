import { masterDataKind } from '@/administration/master-data/masterDataKind';
import { userKind } from '@/administration/users/userKind';
import { figureKind } from '@/dashboard/figures/figureKind';
import { customerKind } from '@/finance/customers/customerKind';
import { debtKind } from '@/finance/debts/list/debtKind';
import { expenseKind } from '@/finance/expenses/list/expenseKind';
import { financialExportKind } from '@/finance/expenses/list/financialExportKind';
import { indirectExpenseKind } from '@/finance/expenses/list/indirectExpenseKind';
import { invoiceKind } from '@/finance/invoices/list/invoiceKind';
import { orderKind, orderPaymentKind } from '@/finance/orders/list/orderKinds';
import { stockKind } from '@/finance/orders/list/stockKind';
import { otherPersonalKind, personalKind } from '@/finance/personal/list/personalKind';
import { registrationNameKind } from '@/finance/registration-names/registrationNameKind';
import { registrationSalesKind } from '@/finance/registration-sales/registrationSalesKind';
import { supplierBalanceKind } from '@/finance/suppliers/list/supplierBalanceKind';
import { supplierKind } from '@/finance/suppliers/list/supplierKind';
import { expensePayKind } from '@/finance/suppliers/payments/expensePayKind';
import { balanceTransferKind } from '@/finance/treasury/list/balanceTransferKind';
import { bankAccountKind } from '@/finance/treasury/list/bankAccountKind';
import { bankFlowKind } from '@/finance/treasury/list/bankFlowKind';
import { transactionKind } from '@/finance/treasury/list/transactionKind';
import { trackingKind } from '@/fleet/tracking/list/trackingKind';
import { trackingSummaryKind } from '@/fleet/tracking/list/trackingSummaryKind';
import { tripKind } from '@/fleet/trips/list/tripKind';
import { truckKind } from '@/fleet/trucks/list/truckKind';
import { trailerKind } from '@/fleet/trucks/trailers/trailerKind';
import type { RecordKind } from '@/resource-list/contract/recordKind';

/**
 * Every kind of record that the generic list shows, in the order in which they take their places. An endpoint may
 * fit several: where a place has room for one, it belongs to the first of them that fills it.
 */
export const recordKinds: readonly RecordKind[] = [
  supplierKind,
  supplierBalanceKind,
  userKind,
  customerKind,
  personalKind,
  otherPersonalKind,
  balanceTransferKind,
  bankFlowKind,
  bankAccountKind,
  registrationNameKind,
  masterDataKind,
  financialExportKind,
  expenseKind,
  indirectExpenseKind,
  expensePayKind,
  invoiceKind,
  truckKind,
  trailerKind,
  orderKind,
  orderPaymentKind,
  stockKind,
  transactionKind,
  registrationSalesKind,
  debtKind,
  figureKind,
  tripKind,
  trackingKind,
  trackingSummaryKind,
];

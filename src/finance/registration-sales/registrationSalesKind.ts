import { fetchProfitLossByRegistrationReport } from '@/core/server-calls/profitLossReport';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';

import { RegistrationSalesSummary } from './RegistrationSalesSummary';
import { buildRegistrationSalesLines, invoicedAmountInPeriod } from './registrationSales';
import { registrationSalesExports } from './registrationSalesExports';

const source: ListSource = {
  async fetch({ token, path }) {
    const { rows } = await fetchProfitLossByRegistrationReport(token, path);
    return { rows, extent: 'whole' };
  },
};

/** The list of registration names with the sales, costs and profit of their trips. */
export const registrationSalesKind: RecordKind = {
  source: () => source,
  // No `meta` line, because the first of the `lines` already names the truck.
  card: { header: (row) => ({ meta: '', lines: buildRegistrationSalesLines(row) }) },
  summary: RegistrationSalesSummary,
  money: invoicedAmountInPeriod,
  exports: registrationSalesExports,
};

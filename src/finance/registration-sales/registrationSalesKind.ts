import { fetchProfitLossByRegistrationReport } from '@/core/server-calls/profitLossReport';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';

import { RegistrationSalesSummary } from './RegistrationSalesSummary';
import { invoicedInPeriod, salesLines } from './registrationSales';
import { registrationSalesExports } from './registrationSalesExports';

const source: ListSource = {
  async fetch({ token, path }) {
    const { rows } = await fetchProfitLossByRegistrationReport(token, path);
    return { rows, extent: 'whole' };
  },
};

/** What the trips of each registration name sold, spent and earned. */
export const registrationSalesKind: RecordKind = {
  source: () => source,
  // The line below the title begins with the truck.
  card: { header: (row) => ({ meta: '', lines: salesLines(row) }) },
  summary: RegistrationSalesSummary,
  money: invoicedInPeriod,
  exports: registrationSalesExports,
};

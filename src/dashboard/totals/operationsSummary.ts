import { formatDeviceNumber } from '@/core/money/moneyText';
import type { ModulesRouteParams } from '@/navigation/workspace/moduleTab';

import type { DashboardData } from '../load/dashboardData';

export interface OperationsSummaryCard {
  readonly key: string;
  readonly title: string;
  readonly value: string;
  /** The list that a press on the card opens. */
  readonly opens?: ModulesRouteParams;
}

/** Returns "—" if the number isn't loaded. */
export function formatCountOrDash(count: number | null | undefined): string {
  return (count ?? null) === null ? '—' : formatDeviceNumber(count ?? 0, 0, 3);
}

export function buildOperationsSummaryCards(data: DashboardData): readonly OperationsSummaryCard[] {
  const { operationalCounts: counts, transferActivityCount, transfers, creditors } = data;
  const sample = transfers?.length ? `${formatCountOrDash(transfers.length)} (sample)` : '—';
  return [
    { key: 'inv-all', title: 'Invoices (jumla)', value: formatCountOrDash(counts.totalInvoices) },
    {
      key: 'inv-unpaid',
      title: 'Invoices ambazo hazijalipwa',
      value: formatCountOrDash(counts.unpaidInvoices),
      opens: { openModuleId: 'invoices', openInvoiceFilter: 'unpaid' },
    },
    {
      key: 'routes-no-inv',
      title: 'Going/return bila invoice',
      value: formatCountOrDash(data.routesWithoutInvoiceCount),
      opens: { openModuleId: 'routes-needing-invoice' },
    },
    { key: 'exp-cnt', title: 'Gharama (expenses) zilizopakiwa', value: formatCountOrDash(counts.totalExpenses) },
    { key: 'routes-all', title: 'Routes (routes + tracking)', value: formatCountOrDash(counts.totalRoutes) },
    { key: 'routes-act', title: 'Open routes (status open)', value: formatCountOrDash(counts.activeRoutes) },
    { key: 'trips-cnt', title: 'Trips (idadi ya safari)', value: formatCountOrDash(counts.totalTrips) },
    {
      key: 'xfer-cnt',
      title: 'Muhamala (transfers, nk.)',
      value: transferActivityCount === null ? sample : formatCountOrDash(transferActivityCount),
    },
    {
      key: 'sup-cred',
      title: 'Suppliers / truck owners',
      value: `${formatCountOrDash(counts.totalSuppliers)} / ${formatCountOrDash(creditors?.length)}`,
    },
  ];
}

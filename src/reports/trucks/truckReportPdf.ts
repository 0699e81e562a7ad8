/*
 * Turns one truck's report into a landscape PDF and passes it on for sharing. The master rows are
 * built first, in steps driven by `runInSlices`, and then cut into sections. The period facts go
 * before them, the rollups and the transactions after them. `title`, `fileBase` and `transactions`
 * are split off from the input, and what remains is the report that the row builder reads.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import { shareReportPdf } from '@/reports/writers/reportPdf';

import { tripReportMasterRowsToPdfSections } from './reportTable';
import { periodMetaRows, type TruckRecords } from './truckPeriod';
import { buildTripReportStyleMasterRows } from './truckReportRows';
import { transactionsTableRows } from './truckTables';
import type { TruckReport } from './truckWorkbook';

export interface TruckReportPdfInput extends TruckReport, Pick<TruckRecords, 'transactions'> {
  readonly title: string;
  readonly fileBase: string;
}

export async function shareTruckDetailPdf({
  title,
  fileBase,
  transactions,
  ...report
}: TruckReportPdfInput): Promise<void> {
  const { reportPeriod: period } = report;
  const masterRows = await runInSlices(buildTripReportStyleMasterRows(report));
  // A rollup's first row is its header, so the filter below needs at least 2 rows. Without a
  // period both lists are empty and drop out.
  const rollups = [
    { heading: 'Jedwali la ziada — jumla kwa safari (ndani ya kipindi)', rows: period?.tripRollupRows ?? [] },
    { heading: 'Jedwali la ziada — jumla kwa route (ndani ya kipindi)', rows: period?.routeRollupRows ?? [] },
  ];
  const sections = [
    ...(period ? [{ heading: 'Kipindi cha ripoti (tarehe ulizochagua)', rows: periodMetaRows(period) }] : []),
    ...tripReportMasterRowsToPdfSections(masterRows),
    ...rollups.filter(({ rows }) => rows.length > 1),
    { heading: `Transactions (${transactions.length})`, rows: transactionsTableRows(transactions) },
  ];
  await shareReportPdf(title, sections, fileBase, { landscape: true, compactUuids: true });
}

/*
 * Hands the posting report, or the records of one user, to `shareFile` in the chosen format. CSV
 * is a single text, so the parts of the report are written below one another there, while the
 * other formats get a list of tables with headings. Both functions return the promise of
 * `shareFile`, so the caller can wait for it and handle its failure.
 */
import { safeExportFileBase } from '@/reports/writers/exportNames';
import { formatQuotedCsv } from '@/resource-list/exports/exportParts';

import { type FileFormat, shareFile } from '../shareFile';
import type { WhoPostedRecord } from './postedRecordKinds';
import type { WhoPostedUser } from './posters';
import type { WhoPostedState } from './postingHistoryState';
import {
  buildPostedRecordTable,
  buildWhoPostedExportTables,
  formatWhoPostedFilterNote,
  POSTED_RECORD_COLUMNS,
  type WhoPostedReportData,
} from './whoPostedExport';

export function exportWhoPostedReport(
  format: FileFormat,
  report: WhoPostedReportData,
  state: WhoPostedState,
): Promise<void> {
  const { summary, details } = buildWhoPostedExportTables(report);
  // Empty notes are dropped, so they leave no blank row in the file.
  const notes = [formatWhoPostedFilterNote(state), report.gap].filter(Boolean);
  // A chosen user without a label is called "mtu mmoja", Swahili for "one person".
  const title = state.user.id ? `Who Posted — ${state.user.label || 'mtu mmoja'}` : 'Who Posted Report';
  if (format === 'csv') {
    // The empty strings become blank lines that separate the notes, the summary and the details.
    const parts = [...notes, '', 'SUMMARY', formatQuotedCsv(summary), '', 'DETAILS', formatQuotedCsv(details)];
    return shareFile(format, { title, csv: parts.join('\n') });
  }
  return shareFile(format, {
    title,
    fileBase: 'who-posted-visible',
    tables: [
      { heading: 'Upeo wa ripoti / Filter', sheet: 'Filter', rows: notes.map((note) => ['Maelezo', note]) },
      { heading: 'Summary', rows: summary },
      { heading: 'Details', rows: details },
    ],
  });
}

export function exportPostedRecordsOfUser(
  format: FileFormat,
  user: WhoPostedUser,
  records: readonly WhoPostedRecord[],
): Promise<void> {
  const { fullName } = user;
  // The `User` heading belongs to the `[fullName]` passed with the records. Change both together,
  // or the headings no longer fit the columns.
  const rows = [['User', ...POSTED_RECORD_COLUMNS], ...buildPostedRecordTable(user, records, [fullName])];
  if (format === 'csv') return shareFile(format, { title: `Posted Records - ${fullName}`, csv: formatQuotedCsv(rows) });
  return shareFile(format, {
    title: `Posted records — ${fullName}`,
    fileBase: safeExportFileBase(fullName),
    tables: [{ heading: 'Records', rows }],
  });
}

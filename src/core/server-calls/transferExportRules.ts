export const BALANCE_TRANSFER_EXPORT_PAGE_SIZE = 200;
export const BALANCE_TRANSFER_EXPORT_MAX_PAGES = 250;

/** The state of an export after one of its pages. */
export interface ExportPageReport {
  readonly pageIndex: number;
  readonly returned: number;
  readonly pageLimit: number;
  /** How many transfers match, according to the server. */
  readonly matched: number | null;
  /** How many rows were loaded so far, without duplicates. */
  readonly fetched: number;
  readonly complete: boolean;
}

export interface ExportPageDecision {
  readonly stop: boolean;
  readonly truncated: boolean;
  readonly hitPageCap: boolean;
}

export interface ExportFigures {
  readonly fetched: number;
  readonly matched: number | null;
  readonly truncated: boolean;
  readonly uniqueIds: number;
}

export type ExportVerdict = { readonly ok: true } | { readonly ok: false; readonly message: string };

export function shouldStopBalanceTransferExport(report: ExportPageReport): ExportPageDecision {
  const { pageIndex, returned, pageLimit, matched, fetched, complete } = report;
  const isShort = matched !== null && Number.isFinite(matched) && fetched < matched;
  if (complete) return { stop: true, truncated: isShort, hitPageCap: false };
  if (returned <= 0) return { stop: true, truncated: false, hitPageCap: false };
  if (returned < pageLimit) return { stop: true, truncated: isShort, hitPageCap: false };
  if (matched !== null && fetched >= matched) return { stop: true, truncated: false, hitPageCap: false };
  const hitPageCap = pageIndex + 1 >= BALANCE_TRANSFER_EXPORT_MAX_PAGES;
  return { stop: hitPageCap, truncated: hitPageCap, hitPageCap };
}

/** Allows a file only if it contains every matching transfer exactly once. */
export function balanceTransferExportOutcome({ fetched, matched, truncated, uniqueIds }: ExportFigures): ExportVerdict {
  const total = knownTotal(matched);
  if (uniqueIds !== fetched) {
    return refuse(
      `Export pagination was not stable (${uniqueIds} unique of ${fetched} loaded). The file was not written.`,
    );
  }
  if (truncated) return refuse(balanceTransferExportTruncationCopy(fetched, matched));
  if (total === null) return refuse('Export cannot confirm the server matching total. The file was not written.');
  if (fetched !== matched) {
    return refuse(
      `Export loaded ${fetched} of ${total} matching transfers. Counts do not match, so the file was not written.`,
    );
  }
  return { ok: true };
}

function refuse(message: string): ExportVerdict {
  return { ok: false, message };
}

function knownTotal(matched: number | null | undefined): number | null {
  return typeof matched === 'number' && Number.isFinite(matched) && matched >= 0 ? Math.round(matched) : null;
}

export function balanceTransferExportTruncationCopy(fetched: number, matched?: number | null): string {
  const total = knownTotal(matched) ?? 'an unknown matching total';
  return `Export loaded ${fetched} of ${total} matching transfers and stopped at the ${BALANCE_TRANSFER_EXPORT_MAX_PAGES}-page cap. Narrow the supplier or date filters, then export again. Results were not truncated silently.`;
}

/** For the line below the list. */
export function balanceTransferHistoryCopy(
  shown: number,
  matched: number | null | undefined,
  complete: boolean,
): string {
  const rows = Math.max(0, Math.round(shown));
  const total = knownTotal(matched);
  if (total === null) return `Showing ${rows} on this page. Matching total is not available.`;
  if (complete && rows >= total) return `${total} matching transfers (all loaded)`;
  return `Showing ${rows} of ${total} matching transfers`;
}

import { pause } from '@/core/actions/abortableWait';
import { parseApiError } from '@/core/http/errorSentences';
import { isMissingRouteLikeError } from '@/core/http/errorTests';
import { requestFirstKnownAddress } from '@/core/http/requestFirstKnownAddress';
import { createSessionCheck } from '@/core/http/sessionEpoch';

const PAUSE_MS = 320;
/** Shown if the server knows none of the addresses. */
const TOO_OLD = 'The server may be too old for this report. Ask your administrator to update it.';

/** Thrown if an address answers with something else than the report. Then the next address is tried. */
export class UnexpectedReportError extends Error {}

interface AddressOptions {
  /** Which errors lead to the next address. */
  readonly shouldTryNext?: (error: unknown) => boolean;
  readonly signal?: AbortSignal;
}

/**
 * Older and newer servers have a report at different addresses, so this tries them all. If none has it, throws the last
 * error.
 */
export async function fetchReportFromAnyAddress<Report>(
  addresses: readonly [string, ...string[]],
  fetchReport: (address: string) => Promise<Report>,
  { shouldTryNext = isMissingRouteLikeError, signal }: AddressOptions = {},
): Promise<Report> {
  const assertSessionLasts = createSessionCheck();
  const isPassedOver = (error: unknown) => error instanceof UnexpectedReportError || shouldTryNext(error);
  try {
    return await requestFirstKnownAddress(addresses, isPassedOver, async (address) => {
      if (address !== addresses[0]) await pause(PAUSE_MS, signal);
      assertSessionLasts();
      return fetchReport(address);
    });
  } catch (error) {
    if (error instanceof UnexpectedReportError || !isMissingRouteLikeError(error)) throw error;
    throw new Error(`${parseApiError(error, 'Request failed')}\n\n${TOO_OLD}`);
  }
}

/** The invoice report returns another report if `mode` names it. */
export function buildInvoiceReportPath(query: string, mode: string): string {
  const filters = new URLSearchParams(query);
  filters.set('mode', mode);
  return `/reports/invoices?${filters}`;
}

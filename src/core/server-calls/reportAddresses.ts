import { pause } from '@/core/actions/abortableWait';
import { parseApiError } from '@/core/http/errorSentences';
import { isMissingRouteLikeError } from '@/core/http/errorTests';
import { firstKnownRoute } from '@/core/http/firstKnownRoute';
import { sessionCheck } from '@/core/http/sessionEpoch';

const PAUSE_MS = 320;
/** When no address is known to the server. */
const TOO_OLD = 'The server may be too old for this report. Ask your administrator to update it.';

/** An address answered with something other than the report. The next one may have it. */
export class OtherAnswerError extends Error {}

interface AddressOptions {
  /** Which failures lead to the next address. */
  readonly leadsOn?: (error: unknown) => boolean;
  readonly signal?: AbortSignal;
}

/** Asks for a report where servers of different ages have it. The last address decides how a search ends. */
export async function askForReport<Report>(
  addresses: readonly [string, ...string[]],
  ask: (address: string) => Promise<Report>,
  { leadsOn = isMissingRouteLikeError, signal }: AddressOptions = {},
): Promise<Report> {
  const assertSessionLasts = sessionCheck();
  const isPassedOver = (error: unknown) => error instanceof OtherAnswerError || leadsOn(error);
  try {
    return await firstKnownRoute(addresses, isPassedOver, async (address) => {
      if (address !== addresses[0]) await pause(PAUSE_MS, signal);
      assertSessionLasts();
      return ask(address);
    });
  } catch (error) {
    if (error instanceof OtherAnswerError || !isMissingRouteLikeError(error)) throw error;
    throw new Error(`${parseApiError(error, 'Request failed')}\n\n${TOO_OLD}`);
  }
}

/** The invoice report, asked to answer as another report. */
export function invoiceReportAddress(query: string, mode: string): string {
  const filters = new URLSearchParams(query);
  filters.set('mode', mode);
  return `/reports/invoices?${filters}`;
}

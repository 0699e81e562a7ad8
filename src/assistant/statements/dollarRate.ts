import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';

import { isPlausibleDollarRate, loadLastDollarRate } from '../lists/lastDollarRate';
import { readYesOrNo } from '../reading/readYesOrNo';
import { isOnlyBookingRequest } from '../uploads/fileBookingRequest';
import { isNextInvoiceRequest } from './invoiceListReplies';
import { type CustomerStatementDraft, findInvoiceNumbersByStatus } from './statementDraft';

const RATE =
  /^\W*(?:(?:kurs|kursi|rate|exchange(?: rate)?|kiwango|tumia|dola(?: moja)?|usd|1 usd|ni|ya|kwa|at)\W+)*([\d,]+(?:\.\d+)?)(?:\s*(?:tzs|tsh|shilingi|\/=))?\W*$/i;
/** Reads the shillings per dollar, as in "dola moja ni 2600" (one dollar is 2600). */
export function readRate(words: string): number | null {
  const rate = Number(RATE.exec(words.trim())?.[1]?.replaceAll(',', ''));
  return isPlausibleDollarRate(rate) ? rate : null;
}

/**
 * Reads the answer to the question about the exchange rate. A yes accepts the proposed one, but "endelea" (continue)
 * asks for the next invoice.
 */
export function readRateAnswer(words: string, { askedRate }: CustomerStatementDraft): number | null {
  if (askedRate === undefined || isNextInvoiceRequest(words)) return null;
  if (askedRate > 0 && (readYesOrNo(words) === 'yes' || isOnlyBookingRequest(words))) return askedRate;
  return readRate(words);
}

function unrated(draft: CustomerStatementDraft): readonly number[] {
  const missing = findInvoiceNumbersByStatus(draft, 'not_posted');
  return draft.lines.flatMap(({ invoiceNumber, amount, amountUsd, parts }) =>
    amountUsd && !amount && !parts && missing.includes(invoiceNumber) ? amountUsd : [],
  );
}

/** The books need invoices in dollars in shillings, too. One question is enough for all of them. */
export async function askForStatementRate(token: string, draft: CustomerStatementDraft) {
  const amounts = unrated(draft);
  if (amounts.length === 0) return null;
  const askedRate = await loadLastDollarRate(token);
  const sum = formatMoneyWhole(
    amounts.reduce((all, amount) => all + amount, 0),
    'USD',
  );
  const last =
    askedRate > 0
      ? ` Rate ya mwisho kwenye mfumo ni ${formatWithCents(askedRate)}: jibu **ndio** kuitumia, au andika nyingine.`
      : '';
  const message = `Invoice ${amounts.length} ni za dola (${sum}), na mfumo unahitaji pia shilingi. Dola moja ni shilingi ngapi?${last}`;
  return { message, draft: { ...draft, askedRate } };
}

export function convertDollarLines(
  { askedRate: _, ...draft }: CustomerStatementDraft,
  rate: number,
): CustomerStatementDraft {
  const lines = draft.lines.map((line) =>
    line.amountUsd && !line.amount ? { ...line, amount: Math.round(line.amountUsd * rate) } : line,
  );
  return { ...draft, lines };
}

import type { DualAmount } from '@/records/invoices/invoiceBalance';

/** The most that can be paid on an invoice. `rate` is TZS for 1 USD, if the invoice has both amounts. */
export interface InvoicePaymentLimit extends DualAmount {
  readonly id: string;
  readonly rate: number | null;
}

export type AmountsByInvoice = ReadonlyMap<string, DualAmount>;

/** Splits a whole number in proportion to `caps`. What remains after rounding down goes to the largest fractions. */
export function splitIntegerTotalAcrossCaps(total: number, caps: readonly number[]): readonly number[] {
  const limits = caps.map((cap) => Math.max(0, Math.round(cap)));
  const sum = limits.reduce((all, cap) => all + cap, 0);
  const target = Math.min(Math.max(0, Math.round(total)), sum);
  if (target === 0) return limits.map(() => 0);
  // BigInt avoids rounding errors, which could change the order of equal fractions.
  const shares = limits.map((cap) => BigInt(cap) * BigInt(target));
  const amounts = shares.map((share) => Number(share / BigInt(sum)));
  const fractions = shares.map((share) => share % BigInt(sum));
  const rest = target - amounts.reduce((all, amount) => all + amount, 0);
  const byFraction = fractions
    .map((fraction, place) => ({ fraction, place }))
    .sort((a, b) => (a.fraction === b.fraction ? a.place - b.place : a.fraction > b.fraction ? -1 : 1));
  const raised = new Set(byFraction.slice(0, rest).map(({ place }) => place));
  return amounts.map((amount, place) => (raised.has(place) ? amount + 1 : amount));
}

/**
 * Divides a total among invoices. USD come first, and each invoice gets the matching TZS at its own rate. The remaining
 * TZS go to invoices without USD. Without a USD total, the USD amounts follow from the TZS.
 */
export function splitTotalAmongInvoices(caps: readonly InvoicePaymentLimit[], total: DualAmount): AmountsByInvoice {
  const dollars = splitIntegerTotalAcrossCaps(
    total.usd,
    caps.map(({ usd }) => usd),
  );
  const worth = caps.map(({ rate }, place) => Math.round((dollars[place] ?? 0) * (rate ?? 0)));
  const shillings = splitIntegerTotalAcrossCaps(
    worth.reduce((left, amount) => left - amount, total.tzs),
    caps.map(({ tzs, usd }) => (total.usd > 0 && usd > 0 ? 0 : tzs)),
  );
  return new Map(
    caps.map(({ id, rate }, place) => {
      const tzs = (worth[place] ?? 0) + (shillings[place] ?? 0);
      const following = total.usd > 0 || rate === null ? 0 : Math.round(tzs / rate);
      return [id, { tzs, usd: (dollars[place] ?? 0) + following }];
    }),
  );
}

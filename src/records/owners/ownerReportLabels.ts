import { isYesValue } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';

const TOLERANCE = 0.005;
const AMOUNT = new Intl.NumberFormat('en-US', { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** Formats amounts in owner reports as "1,234,567.50" on every device. */
export function formatAmount(amount: unknown): string {
  return AMOUNT.format(amountOrZero(amount));
}

export function invoicePaymentStatus(paid: unknown, unpaid: unknown): 'PAID' | 'UNPAID' | 'PARTIALLY PAID' {
  if (amountOrZero(unpaid) <= TOLERANCE) return 'PAID';
  return amountOrZero(paid) > TOLERANCE ? 'PARTIALLY PAID' : 'UNPAID';
}

/** Whether a truck is on a trip. The status of a trip itself has its own `tripStatusLabel`, in `fleet/trips/`. */
export function tripStatusLabel(isOnTrip: unknown): 'ON TRIP' | 'NOT ON TRIP' {
  return isYesValue(isOnTrip) ? 'ON TRIP' : 'NOT ON TRIP';
}

/** The value of an owner's trucks or trailers. If none are recorded, it's unknown and not 0. */
export function valuationDisplay(count: unknown, value: unknown) {
  const recordedCount = amountOrZero(count);
  if (recordedCount <= 0) return { recordedCount: 0, text: 'NOT RECORDED', swahili: 'Haijawekwa' };
  return { recordedCount, text: `TZS ${formatAmount(value)}`, swahili: '' };
}

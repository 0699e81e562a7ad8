import { parseApiError } from '@/core/http/errorSentences';
import { isUnclearWriteError } from '@/core/http/unclearWrite';

import type { Booked } from './postOnce';

/** How a kind books one of several payments: null where it turned out to be paid. */
interface PayOne<Payment> {
  readonly pay: (payment: Payment) => Promise<Booked | null>;
  readonly nameOf: (payment: Payment) => string;
  /** For a failure without words of its own. */
  readonly failed: string;
}

interface Paid<Payment> {
  readonly paid: readonly Payment[];
  readonly refused: readonly Payment[];
  /** What became of those that aren't booked now. */
  readonly told: string;
}

/** Each payment of a yes for itself: one that is refused keeps none of the others back. */
export async function payEach<Payment>(
  payments: readonly Payment[],
  { pay, nameOf, failed }: PayOne<Payment>,
): Promise<Paid<Payment>> {
  const [paid, refused]: [Payment[], Payment[]] = [[], []];
  const told: string[] = [];
  for (const payment of payments) {
    try {
      const booked = await pay(payment);
      if (!booked) told.push(`${nameOf(payment)}: imeshalipwa tayari, hakuna kilichorekodiwa sasa.`);
      else if (booked.isEarlier) told.push(`${nameOf(payment)}: vitabu vina malipo ya awali, ya sasa hayajarekodiwa.`);
      else paid.push(payment);
    } catch (error) {
      // Nobody knows what became of it: nothing else goes out before that is settled.
      if (isUnclearWriteError(error)) throw error;
      refused.push(payment);
      told.push(`✗ ${nameOf(payment)} haijalipwa: ${parseApiError(error, failed)}`);
    }
  }
  return { paid, refused, told: told.join('\n') };
}

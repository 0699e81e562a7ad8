import type { Seed } from './seed';

/** The company's account at Selcom, as the provider and the books see it, in TZS. */
export interface SelcomAccount {
  available: number;
  books: number;
  /** When the provider was last asked. */
  checkedAt: string;
}

export function seedSelcomAccount(seed: Seed): SelcomAccount {
  return { available: 38_450_000, books: 38_600_000, checkedAt: `${seed.daysAgo(1)}T06:10:00.000Z` };
}

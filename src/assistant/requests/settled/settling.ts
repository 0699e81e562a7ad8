import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import type { Meaning } from '../meanings';

/** A word that means something else beside others. */
export interface Settling {
  readonly written: RegExp;
  /** Among what else the message says. */
  readonly isSo: (says: ReadonlySet<Meaning>) => boolean;
  readonly drops?: Meaning;
  readonly adds?: Meaning;
}

export const ASKS: readonly Meaning[] = ['which', 'who', 'count', 'amount'];

/** Each of them tells how much of it is paid. */
export const PAYABLE: readonly Meaning[] = [
  ...(['invoices', 'orders', 'monthly', 'serviced', 'weighed', 'expenses', 'rent', 'office'] as const),
  ...COST_TYPES,
];

export const KINDS_OF_PAPER: readonly Meaning[] = ['comesa', 'latra', 'insurance', 'inspection', 'nssf', 'escort'];

export const saysAny = (says: ReadonlySet<Meaning>, words: readonly Meaning[]) => words.some((word) => says.has(word));

export const saysOnly = (says: ReadonlySet<Meaning>, words: readonly Meaning[]) =>
  [...says].every((said) => words.includes(said));

import { amountOrZero, roundToCents } from '@/core/money/amounts';
import { compareTexts } from '@/core/text/compareTexts';

/** The first line that fits the name of an expense type decides its category. */
const CATEGORIES: readonly (readonly [words: RegExp, category: string])[] = [
  [/^$|^uncategorized$/, 'Uncategorized'],
  [/diesel|fuel|mafuta|petrol|gasoil|gas oil/, 'Diesel / Fuel'],
  [/mileage|allowance|driver/, 'Driver Mileage / Allowance'],
  [/border/, 'Border Expenses'],
  [/repair|mechanical|hydraulic|spare|garage|service|maintenance/, 'Repairs / Mechanical'],
  [/tyre|tire/, 'Tyres'],
  [/document|insurance|permit|licence|license|comesa/, 'Documents'],
  [/park/, 'Parking'],
  [/road|trip|toll|bridge/, 'Road/Trip Expenses'],
];

export interface ExpenseTypeTotals {
  readonly truck?: string | null;
  readonly typeName?: string | null;
  readonly count?: unknown;
  readonly amount?: unknown;
}

export interface ExpenseBreakdownEntry {
  readonly truck: string;
  readonly category: string;
  readonly transactions: number;
  readonly amount: number;
}

export function mapExpenseCategory(typeName: string | null | undefined): string {
  const name = (typeName ?? '').trim().toLowerCase();
  return CATEGORIES.find(([words]) => words.test(name))?.[1] ?? 'Other Expenses';
}

/** The costs of each truck by category. */
export function groupExpenseBreakdown(rows: readonly ExpenseTypeTotals[]): readonly ExpenseBreakdownEntry[] {
  const entries = new Map<string, ExpenseBreakdownEntry>();
  for (const { truck: plate, typeName, count, amount } of rows) {
    const truck = plate?.trim() || '—';
    const category = mapExpenseCategory(typeName);
    const key = JSON.stringify([truck, category]);
    const before = entries.get(key);
    entries.set(key, {
      truck,
      category,
      transactions: (before?.transactions ?? 0) + amountOrZero(count),
      amount: (before?.amount ?? 0) + amountOrZero(amount),
    });
  }
  return [...entries.values()].sort((a, b) => compareTexts(a.truck, b.truck) || compareTexts(a.category, b.category));
}

/** True if a breakdown adds up to the total beside it, apart from rounding. */
export function amountsMatch(a: unknown, b: unknown): boolean {
  return Math.abs(roundToCents(amountOrZero(a) - amountOrZero(b))) < 0.02;
}

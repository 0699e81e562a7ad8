import { joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** One amount for each currency. Never add them together. */
export type CurrencyAmounts = Readonly<Record<string, unknown>>;

/** A counter of the day's work with money. */
export interface DailyWorkCard {
  readonly count: number;
  readonly amountByCurrency?: CurrencyAmounts;
  readonly hidden?: boolean;
  /** The server has no figure for this counter. */
  readonly unavailable?: boolean;
}

interface DailyWorkState {
  readonly loading: boolean;
  readonly failed: boolean;
  readonly error: string;
  readonly row: DailyWorkCard | null;
}

/** While the counter reloads, its old figures stay. */
export function dailyWorkCardLine({ loading, failed, error, row }: DailyWorkState): string {
  const hasFigures = row !== null && !row.unavailable;
  if (loading && !hasFigures) return 'Loading…';
  if (!row && !failed) return 'Loading…';
  if (!hasFigures || (failed && !loading)) return error.trim() || 'Unavailable';
  return `${row.count} · ${formatMoneyByCurrency(row.amountByCurrency)}`;
}

export function formatMoneyByCurrency(amounts: CurrencyAmounts | null | undefined, unavailable = false): string {
  if (unavailable) return 'Unavailable';
  const texts = Object.entries(amounts ?? {}).map(([currency, value]) => {
    const amount = amountValue(value);
    return amount > 0 && formatMoneyWhole(amount, currency);
  });
  return joinFilled(texts, ' · ') || 'TZS 0';
}

export function operationalTotalsQaNote(includesTestRecords: boolean): string {
  return includesTestRecords
    ? 'Showing test records. These stay out of Home operational totals.'
    : 'Training and test records are excluded from these operational totals. Open Request payment and include test records to review them.';
}

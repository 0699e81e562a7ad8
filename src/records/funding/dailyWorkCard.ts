import { joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** Amounts by currency, in the server's order. They are never added together. */
export type CurrencyAmounts = Readonly<Record<string, unknown>>;

/** One counter of the day's money work. */
export interface DailyWorkCard {
  readonly count: number;
  readonly amountByCurrency?: CurrencyAmounts;
  /** The server asks not to show it. */
  readonly hidden?: boolean;
  /** The server has no figure for it. */
  readonly unavailable?: boolean;
}

interface DailyWorkState {
  readonly loading: boolean;
  readonly failed: boolean;
  /** What went wrong; may be empty. */
  readonly error: string;
  readonly row: DailyWorkCard | null;
}

/** A counter in one line. During a reload the figures from before stay. */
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

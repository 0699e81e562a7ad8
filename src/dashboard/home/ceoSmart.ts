import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { type ModuleId, readModuleId } from '@/core/navigation/moduleIds';
import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';

export const CEO_PERIOD_OPTIONS = [
  { value: 'today', label: 'Today' },
  { value: 'this_week', label: 'This week' },
  { value: 'this_month', label: 'This month' },
  { value: 'previous_month', label: 'Previous month' },
  { value: 'custom', label: 'Custom' },
] as const;

export interface CeoPeriod {
  readonly preset: (typeof CEO_PERIOD_OPTIONS)[number]['value'];
  /** Dates as YYYY-MM-DD, used only for the custom period. */
  readonly from: string;
  readonly to: string;
}

export interface CeoSmartFigure {
  readonly id: string;
  readonly label: string;
  readonly text: string;
  readonly isNegative: boolean;
  /** For example "cash · verified". */
  readonly statusLabel: string;
  readonly incompleteReason: string;
  readonly openModuleId?: ModuleId;
}

export interface CeoAccount {
  readonly id: string;
  readonly name: string;
  readonly title: string;
  readonly detail: string;
}

/** The server's figures for one period. The app doesn't add anything up itself. */
export interface CeoSmartDashboardPayload {
  readonly figures: readonly CeoSmartFigure[];
  readonly accounts: readonly CeoAccount[];
  /** The period and the time of counting. Empty if the server doesn't send them. */
  readonly source: string;
}

/** Figures that count things, not money. */
const COUNTED: ReadonlySet<string> = new Set([
  'pending_salaries',
  'pending_approvals',
  'awaiting_loading',
  'awaiting_unloading',
  'idle_trucks',
]);

/** Null if the custom period is incomplete or reversed. */
export function buildCeoSmartPath({ preset, from, to }: CeoPeriod): string | null {
  const query = new URLSearchParams({ preset, include_indirect_expenses: 'true' });
  if (preset === 'custom') {
    if (!from || !to || from > to) return null;
    query.set('from', from);
    query.set('to', to);
  }
  return `/dashboard/ceo-smart?${query}`;
}

export function readCeoSmartDashboard(answer: unknown): CeoSmartDashboardPayload | null {
  if (!isJsonRecord(answer)) return null;
  const accounts = nestedRecord(answer, 'accounts');
  const range = nestedRecord(answer, 'range');
  const from = fieldText(range?.from);
  const countedAt = fieldText(answer.countedAt);
  return {
    figures: readRecords(answer.figures).map(readFigure),
    accounts: [...readRecords(accounts?.tzs), ...readRecords(accounts?.usd)].map(readAccount),
    source:
      from &&
      `${from} to ${fieldText(range?.to)}${countedAt && `. Counted ${formatShortDateTime(parseTime(countedAt))}`}`,
  };
}

function readFigure(figure: JsonRecord): CeoSmartFigure {
  const id = fieldText(figure.id);
  const amount = amountOrZero(figure.amount);
  return {
    id,
    label: fieldText(figure.label),
    text: COUNTED.has(id) ? formatWhole(amount) : formatMoneyWhole(amount, fieldText(figure.currency)),
    isNegative: amount < 0,
    statusLabel: `${fieldText(figure.class)} · ${figure.verified === true ? 'verified' : 'provisional'}`,
    incompleteReason: fieldText(figure.incompleteReason),
    openModuleId: readModuleId(figure.openModuleId),
  };
}

function readAccount(account: JsonRecord): CeoAccount {
  const name = fieldText(account.name);
  const currency = fieldText(account.currency);
  const balance = formatMoneyWhole(amountOrZero(account.balance), currency);
  return {
    id: fieldText(account.id),
    name,
    title: `${name} · ${fieldText(account.kind)} · ${currency}`,
    detail: `${fieldText(account.bankName)} ${fieldText(account.accountLabel)} · ${balance}`,
  };
}

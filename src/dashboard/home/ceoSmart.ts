import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { nestedRecord } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import { readableMoment } from '@/core/time/businessTime';

export const CEO_PERIODS = [
  { value: 'today', label: 'Today' },
  { value: 'this_week', label: 'This week' },
  { value: 'this_month', label: 'This month' },
  { value: 'previous_month', label: 'Previous month' },
  { value: 'custom', label: 'Custom' },
] as const;

export interface CeoPeriod {
  readonly preset: (typeof CEO_PERIODS)[number]['value'];
  /** As YYYY-MM-DD; only the custom period has days of its own. */
  readonly from: string;
  readonly to: string;
}

export interface CeoSmartFigure {
  readonly id: string;
  readonly label: string;
  readonly text: string;
  readonly isNegative: boolean;
  /** Such as "cash · verified". */
  readonly standing: string;
  readonly incompleteReason: string;
  readonly openModuleId: string;
}

export interface CeoAccount {
  readonly id: string;
  readonly name: string;
  readonly title: string;
  readonly detail: string;
}

/** What the server has counted for one period. The app adds nothing up. */
export interface CeoSmartDashboardPayload {
  readonly figures: readonly CeoSmartFigure[];
  readonly accounts: readonly CeoAccount[];
  /** Empty when the server names no period. */
  readonly source: string;
}

/** Numbers of things, not of money. */
const COUNTED: ReadonlySet<string> = new Set([
  'pending_salaries',
  'pending_approvals',
  'awaiting_loading',
  'awaiting_unloading',
  'idle_trucks',
]);

/** Null for a custom period that can't be: nothing is asked for it. */
export function ceoSmartPath({ preset, from, to }: CeoPeriod): string | null {
  const query = new URLSearchParams({ preset, include_indirect_expenses: 'true' });
  if (preset === 'custom') {
    if (!from || !to || from > to) return null;
    query.set('from', from);
    query.set('to', to);
  }
  return `/dashboard/ceo-smart?${query}`;
}

export function readCeoSmart(answer: unknown): CeoSmartDashboardPayload | null {
  if (!isJsonRecord(answer)) return null;
  const accounts = nestedRecord(answer, 'accounts');
  const range = nestedRecord(answer, 'range');
  const from = fieldText(range?.from);
  const countedAt = fieldText(answer.countedAt);
  return {
    figures: recordsIn(answer.figures).map(readFigure),
    accounts: [...recordsIn(accounts?.tzs), ...recordsIn(accounts?.usd)].map(readAccount),
    source:
      from && `${from} to ${fieldText(range?.to)}${countedAt && `. Counted ${readableMoment(Date.parse(countedAt))}`}`,
  };
}

function readFigure(figure: JsonRecord): CeoSmartFigure {
  const id = fieldText(figure.id);
  const amount = readableAmount(figure.amount);
  return {
    id,
    label: fieldText(figure.label),
    text: COUNTED.has(id) ? formatWhole(amount) : formatMoneyWhole(amount, fieldText(figure.currency)),
    isNegative: amount < 0,
    standing: `${fieldText(figure.class)} · ${figure.verified === true ? 'verified' : 'provisional'}`,
    incompleteReason: fieldText(figure.incompleteReason),
    openModuleId: fieldText(figure.openModuleId),
  };
}

function readAccount(account: JsonRecord): CeoAccount {
  const name = fieldText(account.name);
  const currency = fieldText(account.currency);
  const balance = formatMoneyWhole(readableAmount(account.balance), currency);
  return {
    id: fieldText(account.id),
    name,
    title: `${name} · ${fieldText(account.kind)} · ${currency}`,
    detail: `${fieldText(account.bankName)} ${fieldText(account.accountLabel)} · ${balance}`,
  };
}

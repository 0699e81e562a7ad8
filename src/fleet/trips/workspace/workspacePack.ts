import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';

import { readServerNumber } from './scopedMoney';
import { presentTimelineEvent, type TimelineEventLine } from './timeline';
import {
  expenseRecordFromTripAction,
  partitionTripWorkspaceActions,
  presentTripAction,
  type TripActionLine,
  timelineDetails,
} from './workspaceActions';

/** The server's summary of a trip, as texts for the screen. */
export interface WorkspacePackTexts {
  readonly routes: readonly JsonRecord[];
  readonly expenses: readonly (TripActionLine & { readonly record: JsonRecord })[];
  readonly gps: readonly TripActionLine[];
  readonly documents: readonly TripActionLine[];
  readonly other: readonly TripActionLine[];
  readonly timeline: readonly TimelineEventLine[];
  readonly details: readonly string[];
  readonly invoices: string;
  readonly money: readonly MoneyLine[];
  readonly overheadNote: string;
}

interface MoneyLine {
  readonly label: string;
  readonly value: string;
}

type FormatMoney = (amount: number) => string;

const NO_OVERHEAD = 'Monthly salary is not copied onto this trip.';

export function presentWorkspacePack(pack: JsonRecord, formatMoney: FormatMoney): WorkspacePackTexts {
  const groups = partitionTripWorkspaceActions(readRecords(pack.actions));
  const present = (actions: readonly JsonRecord[]) =>
    actions.map((action, place) => presentTripAction(action, place, formatMoney));
  const expenses = present(groups.expenses).map((line, place) => ({
    ...line,
    record: expenseRecordFromTripAction(groups.expenses[place] ?? {}),
  }));
  const [gps, documents, other] = [present(groups.gps), present(groups.documents), present(groups.other)];
  const timeline = readRecords(pack.timeline).map(presentTimelineEvent);
  const finance = isJsonRecord(pack.finance) ? pack.finance : {};
  return {
    routes: readRecords(pack.routes),
    expenses,
    gps,
    documents,
    other,
    timeline,
    details: timelineDetails(timeline, [...expenses, ...other, ...gps, ...documents]),
    invoices: `Invoiced (route-linked, TZS): ${moneyOr(finance.invoiced, formatMoney)} · Outstanding: ${moneyOr(finance.outstanding, formatMoney)}`,
    money: moneyLines(finance, formatMoney),
    overheadNote: fieldText(finance.overheadNote) || fieldText(pack.overheadNote) || NO_OVERHEAD,
  };
}

function moneyLines(finance: JsonRecord, formatMoney: FormatMoney): readonly MoneyLine[] {
  const tzs = (label: string, value: unknown) => ({ label, value: moneyOr(value, formatMoney) });
  const usd = (label: string, value: unknown) => ({
    label,
    value: moneyOr(value, (amount) => formatMoney(amount).replace('TZS', 'USD')),
  });
  const recorded = tzs('Route-linked expenses (TZS): ', finance.recordedExpenses);
  const hasUsd = [finance.invoicedUsd, finance.recordedExpensesUsd].some(
    (value) => value !== undefined && value !== null,
  );
  return [
    tzs('Invoiced (TZS): ', finance.invoiced),
    tzs('Receipts (TZS): ', finance.receipts),
    tzs('Outstanding (TZS): ', finance.outstanding),
    finance.totalsReady === false
      ? { ...recorded, value: `${recorded.value} — loading, not a genuine zero` }
      : recorded,
    tzs('Paid expenses (TZS): ', finance.paidExpenses),
    tzs('Direct profit (TZS): ', finance.directProfit),
    ...(hasUsd
      ? [
          usd('Invoiced (USD): ', finance.invoicedUsd),
          usd('Route-linked expenses (USD): ', finance.recordedExpensesUsd),
        ]
      : []),
  ];
}

/** If the server doesn't send an amount, it's unknown, not 0. */
function moneyOr(value: unknown, formatMoney: FormatMoney): string {
  const amount = readServerNumber(value);
  return amount === null ? '—' : formatMoney(amount);
}

/*
 * Looks for unusual costs, repeated payments, long delays and expiring papers, and reports them as
 * Swahili bullet lines. Five sources are loaded together, and one that fails becomes null and is
 * named in `unavailable` instead of stopping the rest. Small helpers then turn each source into
 * finished lines, with pauses between the heavy steps. The answer picks the sections that have
 * lines, shortens them and adds a warning about unread sources. The same day constants set the
 * periods searched and the periods named in the titles.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { fetchCorridorExpenseAnomaliesReport } from '@/core/server-calls/corridorAnomalies';
import type { CorridorAnomalyReport } from '@/core/server-calls/corridorRecogniser';
import { businessDay } from '@/core/time/businessTime';
import { pauseForTaps } from '@/platform/pauseForTaps';
import { documentTruckPlate, type TruckDocument } from '@/records/trucks/truckDocument';

import { expiresSoon, isExpired } from '../logistics/truckDocuments';
import { COST_HISTORY_DAYS } from '../logistics/zambiaCosts';
import { ANSWER_SOURCE_NAMES, unreadSourcesWarning } from '../reading/answerSources';
import { truncateLines, tzs } from '../reading/answerTexts';
import {
  loadAllTruckDocuments,
  loadInvoicePayments,
  loadOpenRoutes,
  loadRecentExpenses,
  type RecentCosts,
} from '../reading/companyLists';
import { isoDaysAgo } from '../reading/days';
import { LONG_DELAY_DAYS, type RouteFacts, routeAgeDays } from '../reading/routeFacts';
import {
  findDuplicateExpenses,
  findDuplicatePayments,
  findFuelAnomalies,
  findMissingCostTypes,
} from '../trip-costs/costDetectors';
import { corridorNormalTypes, type RouteGroups } from '../trip-costs/routeGroups';
import { corridorKey } from '../trip-costs/tripCost';

/** Complete lists of what looks wrong. Answers show only the first lines and say how many more there are. */
export interface SmartAlerts {
  /**
   * Taken from the corridor report, one line for each of its rows.
   */
  readonly tripCosts: readonly string[];
  readonly fuel: readonly string[];
  /**
   * One line for each open trip that lacks usual costs, not one for each cost.
   */
  readonly missing: readonly string[];
  readonly duplicateExpenses: readonly string[];
  readonly duplicatePayments: readonly string[];
  readonly longDelays: readonly string[];
  /**
   * Expired papers come first, then those about to expire.
   */
  readonly documents: readonly string[];
  /** Names of the lists that couldn't be loaded. */
  readonly unavailable: readonly string[];
}

/**
 * Applies to fuel and to repeated expenses.
 */
const RECENT_DAYS = 30;
const REPORT_DAYS = 45;
const PAYMENT_DAYS = 120;
/** Number of lists that the alerts are based on. If all of them fail, we can't say that nothing looks wrong. */
const LISTS = 5;

/** Never throws: `unavailable` names the lists that couldn't be loaded. */
export async function computeSmartAlerts(token: string): Promise<SmartAlerts> {
  // Read once, so that the periods and ages below agree even if midnight passes while the lists
  // load.
  const today = businessDay();
  const since = isoDaysAgo(today, RECENT_DAYS);
  const report = `/reports/corridor-expense-anomalies?from=${isoDaysAgo(today, REPORT_DAYS)}&high_ratio=1.8`;
  // Turns a rejection into null, so that `Promise.all` still delivers the lists that did load.
  const orNull = <Rows>(reading: Promise<Rows>) => reading.catch(() => null);
  // Expenses are loaded for the whole cost history and not just for the recent days, because the
  // groups of past trips serve for comparison. `since` later narrows down what is reported.
  const [anomalies, expenses, payments, papers, routes] = await Promise.all([
    orNull(fetchCorridorExpenseAnomaliesReport(token, report, { timeoutMs: 90_000, priority: true })),
    orNull(loadRecentExpenses(token, isoDaysAgo(today, COST_HISTORY_DAYS))),
    orNull(loadInvoicePayments(token)),
    orNull(loadAllTruckDocuments(token)),
    orNull(loadOpenRoutes(token)),
  ]);
  // Each entry is a name or false. A list that loaded but is empty is truthy, so it doesn't count
  // as unread.
  const unread = [
    !anomalies && 'gharama za safari (corridor report)',
    !expenses && 'expenses (mafuta, duplicate, gharama zilizosahaulika)',
    !payments && 'malipo ya invoice',
    !papers && ANSWER_SOURCE_NAMES.papers,
    !routes && ANSWER_SOURCE_NAMES.openRoutes,
  ];
  // Each step goes through thousands of costs, so the app gets time to handle taps in between.
  await pauseForTaps();
  const fuel = expenses ? fuelLines(expenses, since) : [];
  await pauseForTaps();
  // Without the routes there are no open trips to check, so this stays empty and `unavailable`
  // names the reason.
  const missing = expenses ? forgottenLines(routes ?? [], expenses.groups, today) : [];
  await pauseForTaps();
  const duplicateExpenses = expenses ? doubleExpenseLines(expenses, since) : [];
  await pauseForTaps();
  return {
    tripCosts: anomalies ? tripCostLines(anomalies) : [],
    fuel,
    missing,
    duplicateExpenses,
    duplicatePayments: findDuplicatePayments(payments ?? [], isoDaysAgo(today, PAYMENT_DAYS)).map(
      ({ count, sample: { invoiceNumber, amount, currency, day } }) =>
        `• Invoice ${invoiceNumber || '—'} · ${formatMoneyWhole(amount, currency)} mara ${count} tarehe ${day}`,
    ),
    longDelays: longDelayLines(routes ?? [], today),
    documents: paperLines(papers ?? []),
    unavailable: unread.filter((name) => name !== false),
  };
}

function tripCostLines({ rows }: CorridorAnomalyReport): readonly string[] {
  return rows.map((row) => {
    // A ratio of zero leaves out the bracketed part of the line. A ratio of 1.84 is shown as
    // "x1.8".
    const ratio = amountOrZero(row.ratio_vs_median);
    const facts = [
      fieldText(row.truck_registration_number) || 'Lori',
      fieldText(row.route_number) || 'route',
      fieldText(row.corridor_label),
      tzs(amountOrZero(row.expense_tzs_route)),
    ];
    return `• ${facts.join(' · ')}${ratio ? ` (x${ratio.toFixed(1)} ya kawaida)` : ''}`;
  });
}

function fuelLines({ groups }: RecentCosts, sinceIso: string): readonly string[] {
  // Passes all the groups, so that older trips can still take part in the comparison while
  // `sinceIso` limits the findings.
  return findFuelAnomalies(groups, { sinceIso }).map(
    ({ route, litres, peerMedian, ratio }) =>
      `• ${route.truck || 'Lori'} · ${route.corridorLabel} · diesel ${Math.round(litres)} L (kawaida ~${Math.round(peerMedian)} L, x${ratio.toFixed(1)})`,
  );
}

function doubleExpenseLines({ costs }: RecentCosts, since: string): readonly string[] {
  // Drops old costs before the search, so both records of a pair must lie in the period. Days are
  // compared as text, which works for ISO dates: "2026-01-31" sorts before "2026-02-01". The first
  // day of the period is included.
  return findDuplicateExpenses(costs.filter(({ day }) => day >= since)).map(
    ({ count, amount, sample: { truck, type, day } }) =>
      `• ${truck || 'Lori'} · ${type || 'Expense'} · ${tzs(amount)} mara ${count} tarehe ${day}`,
  );
}

/** Usual costs that nobody has recorded yet for open trips. */
function forgottenLines(routes: readonly RouteFacts[], groups: RouteGroups, today: string): readonly string[] {
  // An empty array drops the route, and a string adds one line.
  return routes.flatMap((route) => {
    const corridor = corridorKey(route.from, route.to);
    // Trips younger than two days are skipped, since their costs may not have been written down
    // yet. Without a corridor key there is nothing to compare the trip with.
    if (!corridor || routeAgeDays(route, today) < 2) return [];
    const missing = findMissingCostTypes(corridorNormalTypes(groups, corridor, route.id), groups.get(route.id));
    // Names at most four cost types to keep the line short; a trip that lacks six shows the first
    // four.
    return missing.length > 0
      ? `• ${route.truck || 'Lori'} · ${route.to || '—'}: ${missing.slice(0, 4).join(', ')}`
      : [];
  });
}

function longDelayLines(routes: readonly RouteFacts[], today: string): readonly string[] {
  return routes.flatMap((route) => {
    const age = routeAgeDays(route, today);
    // A trip exactly at the limit is listed, which matches the "+" in the section title.
    if (age < LONG_DELAY_DAYS) return [];
    return `• ${route.customer || 'Mteja'} · ${route.truck || 'Lori'} → ${route.to || '—'} · siku ${age}`;
  });
}

function paperLines(papers: readonly TruckDocument[]): readonly string[] {
  const subjectOf = (paper: TruckDocument) => `${documentTruckPlate(paper) || 'Lori'} · ${paper.typeName || 'Hati'}`;
  // Expired papers go first because the answer shows only the first lines. With eight expired
  // ones, those about to expire fall outside the limit.
  return [
    ...papers.filter(isExpired).map((paper) => `• ${subjectOf(paper)} iliisha ${paper.expiryDate}`),
    ...papers.filter(expiresSoon).map((paper) => `• ${subjectOf(paper)} siku ${Math.round(paper.daysLeft)} zimebaki`),
  ];
}

/**
 * The order here is the order in the answer. The last value is the number of lines passed to
 * `truncateLines`. `unavailable` has no section, since it becomes the warning at the end.
 */
const SECTIONS: readonly (readonly [keyof SmartAlerts, title: string, most: number])[] = [
  ['tripCosts', `Gharama ya safari juu ya kawaida (siku ${REPORT_DAYS}):`, 5],
  ['fuel', `Diesel zaidi ya kawaida (siku ${RECENT_DAYS}):`, 5],
  ['missing', 'Gharama za kawaida hazijaandikwa (safari wazi):', 6],
  ['duplicateExpenses', `Expenses zinazoonekana mara mbili (siku ${RECENT_DAYS}):`, 6],
  ['duplicatePayments', `Malipo ya invoice yaliyorudiwa (siku ${PAYMENT_DAYS}):`, 5],
  ['longDelays', `Mizigo iliyochelewa sana (siku ${LONG_DELAY_DAYS}+):`, 6],
  ['documents', 'Hati zimeisha / zinaisha:', 6],
];

export async function answerSmartAlerts(token: string): Promise<string> {
  const alerts = await computeSmartAlerts(token);
  // A section without lines loses its title too. The empty string separates it from the next one.
  const found = SECTIONS.flatMap(([list, title, most]) =>
    alerts[list].length > 0 ? [title, ...truncateLines(alerts[list], most), ''] : [],
  );
  // The all-clear sentence needs no findings and at least one list that loaded. With all five
  // unavailable, only the heading and the warning remain. Trimming removes the blank line that the
  // last section leaves at the end.
  return [
    'Smart alerts — kutoka data ya mfumo:',
    '',
    ...found,
    ...(found.length === 0 && alerts.unavailable.length < LISTS
      ? ['Sijaona kitu kisicho cha kawaida kwenye data iliyopo.']
      : []),
    ...(alerts.unavailable.length > 0 ? [unreadSourcesWarning(alerts.unavailable)] : []),
  ]
    .join('\n')
    .trim();
}
